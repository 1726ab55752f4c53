/*
 * Clients are served on threads of their own while one game thread owns the world. An accept loop
 * for each of the two ports starts a thread per connection, which reads and parses frames and
 * queues closures through post; gameLoop runs these in order, between ticks. Visitors and saved
 * state change on that one thread once it runs, so the game has no lock, and mutex_ guards the
 * queue, the guests and the records that tests read. The destructor has to join the threads before
 * it saves.
 */
#include "practice/server.h"

#include <algorithm>
#include <future>
#include <random>
#include <stdexcept>

#include "engine/files.h"
#include "engine/platform.h"
#include "practice/saving.h"

namespace practice {

namespace {

constexpr size_t MOST_REMEMBERED = 5000;

// The length runs from 1 to 127, so a key is never empty: a draw of 0 gives 1, 126 gives 127 and
// 127 gives 1 again.
Bytes randomKey() {
  std::random_device random;
  Bytes key(1 + random() % 127);
  for (uint8_t& byte : key) byte = static_cast<uint8_t>(random());
  return key;
}

std::unique_ptr<engine::TcpListener> listen(int port) {
  auto listener = engine::listenTcp(port);
  if (!listener) throw std::runtime_error("port " + std::to_string(port) + " is taken");
  return listener;
}

}  // namespace

Server::Server(ServerOptions options)
    : options_(std::move(options)), game_(std::make_unique<Game>(options_.resources)) {
  load();
  // load puts a text it can't read aside before this writes over the file; a save that fails here
  // stops the start.
  save();
  // The order counts: port() reads the first entry and greet names the second. Both are in place
  // before a thread starts, and a taken port throws while there is none to join.
  listeners_.push_back(listen(options_.port));
  listeners_.push_back(listen(0));
  threads_.emplace_back([this] { gameLoop(); });
  threads_.emplace_back([this] { acceptLoop(*listeners_[0], Connection::Kind::main); });
  threads_.emplace_back([this] { acceptLoop(*listeners_[1], Connection::Kind::second); });
}

// Closing the listeners ends the accept loops, and joining those first means that guests_ can't
// grow while its threads are joined. A client accepted in between meets stopping_. Work still
// queued is dropped, and the save comes when no thread of the server is left.
Server::~Server() {
  for (auto& listener : listeners_) listener->close();
  {
    std::lock_guard lock(mutex_);
    stopping_ = true;
    for (Guest& guest : guests_) guest.connection->close();
    wake_.notify_all();
  }
  for (std::thread& thread : threads_) thread.join();
  for (Guest& guest : guests_) guest.thread.join();
  saveInPlay();
}

void Server::load() {
  const auto text = options_.saveFile.empty() ? std::nullopt : engine::readFile(options_.saveFile);
  if (!text) return;
  try {
    readText(std::string(text->begin(), text->end()), game_->accounts, game_->clans, game_->market);
    wearSigns(*game_);
  } catch (const std::runtime_error& fault) {
    options_.log(options_.saveFile + ", " + fault.what() + "; kept as .broken");
    engine::writeDurableFile(options_.saveFile + ".broken", *text);
  }
}

void Server::save() {
  if (options_.saveFile.empty()) return;
  const std::string text = toText(game_->accounts, game_->clans, game_->market);
  const auto* bytes = reinterpret_cast<const uint8_t*>(text.data());
  if (!engine::writeDurableFile(options_.saveFile, {bytes, text.size()}))
    throw std::runtime_error("can't write " + options_.saveFile);
}

// Used on the game thread and in the destructor, where an escaping exception would end the whole
// process.
void Server::saveInPlay() {
  try {
    save();
  } catch (const std::runtime_error& fault) {
    options_.log(fault.what());
  }
}

std::string Server::serverList() const { return "Luyện tập:127.0.0.1:" + std::to_string(port()) + ":0,0,0"; }

void Server::acceptLoop(engine::TcpListener& listener, Connection::Kind kind) {
  while (auto stream = listener.accept()) {
    std::lock_guard lock(mutex_);
    if (stopping_) return stream->close();
    // Ended threads are joined at the next arrival. This can hold the mutex, because gone is set
    // as the last step of a guest's thread, after its last post.
    for (auto guest = guests_.begin(); guest != guests_.end();) {
      if (!guest->gone) {
        ++guest;
        continue;
      }
      guest->thread.join();
      guest = guests_.erase(guest);
    }
    // A list, so that the reference the thread keeps stays valid while other guests come and go.
    Guest& guest = guests_.emplace_back();
    guest.connection = std::make_shared<Connection>(std::move(stream), kind, delay);
    guest.thread = std::thread([this, &guest] {
      serve(guest.connection);
      guest.connection->close();
      guest.gone = true;
    });
  }
}

// False when there is nothing more to say to this client.
bool Server::greet(Connection& connection, Door manner) {
  Connection::Greeting greeting{randomKey(), "127.0.0.1", listeners_[1]->port()};
  // Port 0 stands for no second connection; a client that is itself the second must not be sent to
  // open another.
  if (connection.kind == Connection::Kind::second || manner == Door::withoutSecond) greeting.secondPort = 0;
  switch (manner) {
    case Door::silent:
      return true;
    case Door::emptyKey:
      connection.send(Packet(ServerCommand::KEY_EXCHANGE).byte(0).text("").int32(0).byte(0));
      return true;
    case Door::cutKey:
      connection.send(Packet(ServerCommand::KEY_EXCHANGE).byte(20).bytes(Bytes(5)));
      return true;
    case Door::keyAlone:
      connection.sendKeyAlone(greeting.key);
      return true;
    case Door::keyTwice:
      connection.sendKey(greeting);
      [[fallthrough]];
    default:
      connection.sendKey(greeting);
      return true;
  }
}

void Server::serve(const ConnectionPtr& connection) {
  const Door manner = door;
  if (manner == Door::hangsUp) return;
  if (manner == Door::keyUnasked) greet(*connection, manner);

  auto visitor = std::make_unique<Visitor>(*game_, connection);
  Visitor* const seat = visitor.get();
  // std::function wants something it can copy, which a unique_ptr isn't, hence the shared wrapper.
  // The queue keeps order, so the visitor joins the game before its first request is answered and
  // leaves after its last; the bare pointer seat relies on that.
  post([this, arriving = std::make_shared<std::unique_ptr<Visitor>>(std::move(visitor))] {
    game_->visitors.push_back(std::move(*arriving));
  });
  while (std::optional<Frame> frame = connection->receive()) {
    if (frame->command != RequestCommand::KEY_EXCHANGE) {
      handle(*seat, *frame);
    } else if (manner != Door::keyUnasked) {
      greet(*connection, manner);
    }
  }
  post([this, seat] {
    const bool played = seat->account;
    game_->remove(*seat);
    if (played) saveInPlay();
  });
}

void Server::handle(Visitor& visitor, const Frame& frame) {
  try {
    const Request request = readRequest(frame.command, frame.payload);
    options_.log(request.toString());
    // Queued before it is recorded: once waitFor has seen a request, a call to with runs behind
    // its answer. post locks mutex_ itself, so it can't move below the lock.
    post([this, &visitor, request] {
      game_->answer(visitor, request);
      if (request.name == "createCharacter") saveInPlay();
    });
    std::lock_guard lock(mutex_);
    counts_[request.name]++;
    requests_.push_back(request);
    if (requests_.size() > MOST_REMEMBERED) requests_.pop_front();
    heard_.notify_all();
  } catch (const MalformedRequest& fault) {
    options_.log(std::string("refused ") + fault.what());
    post([&visitor, text = std::string(fault.what())] { visitor.showDialog(text); });
    std::lock_guard lock(mutex_);
    refusals_.push_back(fault.what());
    heard_.notify_all();
  }
}

void Server::post(std::function<void()> work) {
  std::lock_guard lock(mutex_);
  work_.push_back(std::move(work));
  wake_.notify_one();
}

void Server::gameLoop() {
  constexpr Millis tick = 100, minute = 60'000;
  constexpr std::chrono::milliseconds glance(10);  // at a clock that a test may have put forward
  Millis next = 0, nextSave = engine::epochMillis() + minute;
  std::unique_lock lock(mutex_);
  while (true) {
    const auto hasWork = [this] { return stopping_ || !work_.empty(); };
    // An empty world stands still.
    if (game_->visitors.empty()) {
      wake_.wait(lock, hasWork);
    } else {
      wake_.wait_for(lock, glance, hasWork);
    }
    if (stopping_) return;
    std::function<void()> work;
    // A due tick goes before the queue, and one piece of work is done per round. A tick that
    // starts at 1000 and ends at 1250 sets the next to 1350, which leaves 100 ms for clients.
    if (engine::epochMillis() >= next) {
      work = [this, &next, &nextSave] {
        game_->tick(engine::epochMillis());
        if (engine::epochMillis() >= nextSave) {
          saveInPlay();
          nextSave = engine::epochMillis() + minute;
        }
        next = engine::epochMillis() + tick;  // however long that took, clients get their turn
      };
    } else if (!work_.empty()) {
      work = std::move(work_.front());
      work_.pop_front();
    } else {
      continue;
    }
    lock.unlock();
    work();
    lock.lock();
  }
}

// Waiting lets the closure hold references to this frame. Never call it on the game thread, which
// would wait for itself.
void Server::with(const std::function<void(Game&)>& work) {
  std::promise<void> done;
  post([&] {
    work(*game_);
    done.set_value();
  });
  done.get_future().wait();
}

void Server::sendToAll(const Packet& packet) {
  with([&](Game& game) {
    for (auto& visitor : game.visitors) {
      if (visitor->connection->kind == Connection::Kind::main) visitor->send(packet);
    }
  });
}

void Server::hangUp() {
  std::lock_guard lock(mutex_);
  for (Guest& guest : guests_) guest.connection->close();
}

std::vector<Request> Server::requests() {
  std::lock_guard lock(mutex_);
  return {requests_.begin(), requests_.end()};
}

Request Server::last(const std::string& name) {
  std::lock_guard lock(mutex_);
  const auto found = std::find_if(requests_.rbegin(), requests_.rend(),
                                  [&](const Request& request) { return request.name == name; });
  return found == requests_.rend() ? Request() : *found;
}

std::vector<std::string> Server::refusals() {
  std::lock_guard lock(mutex_);
  return refusals_;
}

bool Server::waitFor(const std::string& name, int count, std::chrono::milliseconds most) {
  std::unique_lock lock(mutex_);
  // counts_ isn't trimmed with requests_, so requests long forgotten still count; a name not yet
  // heard starts at 0.
  return heard_.wait_for(lock, most, [&] { return counts_[name] >= count; });
}

}  // namespace practice
