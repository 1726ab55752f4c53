/*
 * Plays the practice server's protocol by hand: raw clients send requests message by message and
 * compare the answers field by field, while a server runs inside the test. The login tests walk
 * from the first description of the client to a new character, and through the refusals that come
 * as dialogs or results. The server tests open a second connection on the port named in the key
 * message, and start two servers in turn on one save file. Requests and expected answers follow
 * the order of the dialogue, because hear() waits for one kind of message and its fields are read
 * in sequence.
 */
#include <gtest/gtest.h>
#include <unistd.h>

#include <filesystem>

#include "engine/files.h"
#include "net/clan_role.h"
#include "practice/raw_client.h"
#include "practice/server.h"

using namespace std::string_literals;

namespace {

// The leading byte of ACCOUNT picks the request: 2 describes the client here, 0 logs in and 1
// registers further down.
void describe(RawClient& client) {
  client.say(RequestCommand::ACCOUNT, i8(2), i8(4), i8(1), i8(0), 1024, 600, i8(1), i8(1),
             "Pc platform xxx|5.0.0"s);
}

// Kind 1 goes with the guest names, which may come with an empty password, and kind 0 with
// accounts that have a password of their own.
void logIn(RawClient& client, const std::string& account, const std::string& password, int kind) {
  client.say(RequestCommand::ACCOUNT, i8(0), account, password, "5.0.0"s, i8(kind));
}

}  // namespace

TEST(PracticeLogin, NewcomerGetsAnAccountTheDataAndACharacter) {
  practice::Server server;
  RawClient client(server.port());
  describe(client);
  EXPECT_EQ(client.hear(ServerCommand::RESOURCE).reader().readByte(), 0);

  client.say(RequestCommand::GUEST_ACCOUNT, ""s, i8(1));
  Message invitation = client.hear(ServerCommand::QUICK_ACCOUNT);
  logIn(client, invitation.reader().readUTF(), "", 1);

  Message versions = client.hear(ServerCommand::NOT_MAP);
  ASSERT_EQ(versions.reader().readByte(), 4);
  // Both reads advance the same reader. The declarators are evaluated from left to right, so the
  // data version comes first and the map version second.
  const int8_t dataVersion = versions.reader().readByte(), mapVersion = versions.reader().readByte();

  client.say(RequestCommand::GAME_DATA);
  Message data = client.hear(ServerCommand::GAME_DATA);
  EXPECT_EQ(data.reader().readByte(), dataVersion);
  // Each of the six blocks carries its own length, so they can be skipped without knowing their
  // contents. A wrong length would shift the later reads and leave bytes over at the end.
  for (int block = 0; block < 6; block++) {
    const int length = data.reader().readInt();
    ASSERT_GT(length, 1);
    data.reader().readBytes(length);
  }
  EXPECT_EQ(data.reader().available(), 0u);

  client.say(RequestCommand::NOT_MAP, i8(6));
  Message maps = client.hear(ServerCommand::NOT_MAP);
  EXPECT_EQ(maps.reader().readByte(), 6);
  EXPECT_EQ(maps.reader().readByte(), mapVersion);

  client.say(RequestCommand::SELECT_CHAR);
  client.hear(ServerCommand::OPEN_CREATE_CHAR);
  client.say(RequestCommand::NOT_MAP, i8(2), "Gió Nhẹ"s, i8(0), i8(30));
  Message list = client.hear(ServerCommand::CHAR_LIST);
  EXPECT_EQ(list.reader().readByte(), 1);
  list.reader().readInt();
  EXPECT_EQ(list.reader().readUTF(), "Gió Nhẹ");
  EXPECT_EQ(server.refusals(), std::vector<std::string>{});
}

TEST(PracticeLogin, RefusesWithAReason) {
  practice::Server server;
  RawClient client(server.port());
  const auto dialog = [&] { return client.hear(ServerCommand::SERVER_DIALOG).reader().readUTF(); };

  logIn(client, "thu@vantaro.vn", "sai", 0);
  EXPECT_EQ(dialog(), "Sai tài khoản hoặc mật khẩu");
  // The i8(9) is one byte more than a chat holds. The server names the surplus and keeps the
  // connection, since the next requests are still answered.
  client.say(RequestCommand::CHAT, "một"s, i8(9));
  EXPECT_EQ(dialog(), "chat: text is followed by 1 bytes too many");

  client.say(RequestCommand::ACCOUNT, i8(1), "thu@vantaro.vn"s, "x"s);
  Message taken = client.hear(ServerCommand::REGISTER_RESULT);
  EXPECT_FALSE(taken.reader().readBoolean());

  logIn(client, "thu@vantaro.vn", "123456", 0);
  EXPECT_EQ(client.hear(ServerCommand::NOT_MAP).reader().readByte(), 4);
  // "Gió" has three characters, fewer than the five that the expected reason asks for.
  client.say(RequestCommand::NOT_MAP, i8(2), "Gió"s, i8(0), i8(30));
  EXPECT_EQ(dialog(), "Tên nhân vật phải có từ 5 đến 15 ký tự");
}

TEST(PracticeServer, SecondConnectionHasItsOwnKeyAndFrames) {
  practice::Server server;
  RawClient main(server.port());
  Message key = main.hear(ServerCommand::KEY_EXCHANGE);  // its connection has read the key itself
  key.reader().readUTF();
  const int secondPort = key.reader().readInt();
  EXPECT_TRUE(key.reader().readBoolean());

  RawClient second(secondPort, false);
  for (RawClient* client : {&main, &second}) {
    client->say(RequestCommand::NOT_MAP, i8(8));
    // One request brings four answers, and their types have to arrive in exactly this order on
    // both connections.
    for (int type : {0, 1, 100, 2}) {
      Message items = client->hear(ServerCommand::NOT_MAP);
      EXPECT_EQ(items.reader().readByte(), 8);
      items.reader().readByte();
      EXPECT_EQ(items.reader().readByte(), type);
    }
  }
}

TEST(PracticeServer, CharactersOutliveTheServer) {
  // The process id keeps test runs that share the temporary folder from using each other's file.
  const auto file =
      std::filesystem::temp_directory_path() / ("practice-" + std::to_string(getpid()) + ".txt");
  constexpr int32_t resident = 1;
  int32_t id = 0;
  // Server and client live for one round, so the second round meets a new server that knows just
  // what the file holds.
  for (const bool again : {false, true}) {
    practice::ServerOptions options;
    options.saveFile = file;
    practice::Server server(options);
    RawClient client(server.port());
    logIn(client, "khach9", "a", 1);
    if (!again) client.say(RequestCommand::NOT_MAP, i8(2), "Bền \"Bỉ\""s, i8(2), i8(27));
    client.say(RequestCommand::SELECT_CHAR);
    Message list = client.hear(ServerCommand::CHAR_LIST);
    ASSERT_EQ(list.reader().readByte(), 1);
    if (!again) id = list.reader().readInt();
    server.with([&](practice::Game& game) {
      practice::Character& who = game.accounts.find("khach9")->characters.at(0);
      EXPECT_EQ(who.id, id);
      EXPECT_EQ(who.name, "Bền \"Bỉ\"");
      // A new character starts with 5 pieces. The first round lowers them to 3, and the second
      // must read 3 from the file.
      EXPECT_EQ(who.bag[0].quantity, again ? 3 : 5);
      who.bag[0].quantity = 3;
      if (!again) {
        practice::Clan& founded = game.clans.found("Hội \"Cối Xay\"", 2, id, 1000);
        founded.slogan = "Quay đều";
        founded.members.push_back({resident, ClanRole::MEMBER, 1000});
      }
      if (!again) game.market.add({id, {18, 4, {{48, 100}}}, true, 7, true});
      const practice::Listing& offer = game.market.all().front();
      EXPECT_TRUE(offer.seller == id && offer.forGems && offer.sold && offer.price == 7);
      EXPECT_EQ(offer.thing.quantity, 4);
      const practice::Clan* clan = game.clans.of(id);
      ASSERT_TRUE(clan);
      EXPECT_EQ(clan->name + ": " + clan->slogan, "Hội \"Cối Xay\": Quay đều");
      EXPECT_EQ(clan->members[0].joined, 1000);
      // The file is read while the server still runs, so saving can't depend on an orderly
      // shutdown.
      const Bytes saved = engine::readFile(file).value();
      EXPECT_NE(std::string(saved.begin(), saved.end()).find("Bền"), std::string::npos)
          << "even if killed now";
      if (again) {
        EXPECT_EQ(game.world.find(resident)->clan, clan->id) << "nobody invites it once more";
      }
    });
  }
  std::filesystem::remove(file);
  practice::ServerOptions folder;
  // A folder can't be written as a save file, and the constructor must say so before anybody
  // plays.
  folder.saveFile = std::filesystem::temp_directory_path();
  EXPECT_THROW(practice::Server{folder}, std::runtime_error) << "nobody shall play in vain";
}
