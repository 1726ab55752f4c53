#include "engine/secrets.h"

#include <libsecret/secret.h>

#include <chrono>
#include <condition_variable>
#include <cstdlib>
#include <mutex>
#include <thread>

#include "engine/files.h"
#include "engine/platform.h"
#include "engine/window.h"

namespace engine {
namespace {

const SecretSchema& schema() {
  static const SecretSchema schema = {
      "game.vantaro.Password",
      SECRET_SCHEMA_NONE,
      {{"name", SECRET_SCHEMA_ATTRIBUTE_STRING}, {"folder", SECRET_SCHEMA_ATTRIBUTE_STRING}}};
  return schema;
}

bool keyServiceAnswers = true;

// Without a session bus there is no key service, and asking for one would only wait.
bool hasKeyService() {
  return keyServiceAnswers && !window().settings.headless && std::getenv("DBUS_SESSION_BUS_ADDRESS");
}

// One question to the key service. The game stands still until the answer comes: a service that doesn't
// answer within two seconds isn't asked again.
class Question {
 public:
  Question() {
    timer_ = std::thread([this] {
      constexpr auto longestAnswer = std::chrono::seconds(2);
      std::unique_lock hold(lock_);
      if (answered_.wait_for(hold, longestAnswer, [this] { return isAnswered_; })) return;
      keyServiceAnswers = false;
      g_cancellable_cancel(cancellable);
    });
  }
  ~Question() {
    {
      std::lock_guard hold(lock_);
      isAnswered_ = true;
    }
    answered_.notify_all();
    timer_.join();
    g_object_unref(cancellable);
    if (error) g_error_free(error);
  }
  Question(const Question&) = delete;
  Question& operator=(const Question&) = delete;

  GCancellable* const cancellable = g_cancellable_new();
  GError* error = nullptr;

 private:
  std::mutex lock_;
  std::condition_variable answered_;
  bool isAnswered_ = false;
  std::thread timer_;
};

std::string privateFile(const std::string& name) { return dataFolder() + "/secrets/" + name; }

}  // namespace

// The private file exists only while the key service has failed to take the newest text: so it comes first.
std::optional<std::string> loadSecret(const std::string& name) {
  if (const auto bytes = readFile(privateFile(name))) return std::string(bytes->begin(), bytes->end());
  if (!hasKeyService()) return std::nullopt;
  Question question;
  gchar* found = secret_password_lookup_sync(&schema(), question.cancellable, &question.error, "name",
                                             name.c_str(), "folder", dataFolder().c_str(), nullptr);
  if (!found) return std::nullopt;
  std::string text(found);
  secret_password_free(found);
  return text;
}

bool saveSecret(const std::string& name, const std::string& text) {
  if (hasKeyService()) {
    Question question;
    if (text.empty()) {
      secret_password_clear_sync(&schema(), question.cancellable, &question.error, "name", name.c_str(),
                                 "folder", dataFolder().c_str(), nullptr);
    } else {
      const std::string label = "Vantaro: " + name;
      secret_password_store_sync(&schema(), SECRET_COLLECTION_DEFAULT, label.c_str(), text.c_str(),
                                 question.cancellable, &question.error, "name", name.c_str(), "folder",
                                 dataFolder().c_str(), nullptr);
    }
    if (!question.error) {
      deleteFile(privateFile(name));
      return true;
    }
    logError(std::string("The key service did not answer: ") + question.error->message);
  }
  makeFolder(dataFolder() + "/secrets");
  return writeDurableFile(privateFile(name), {reinterpret_cast<const uint8_t*>(text.data()), text.size()});
}

void checkSessionBus() {
  Question question;
  if (GDBusConnection* bus = g_bus_get_sync(G_BUS_TYPE_SESSION, question.cancellable, &question.error)) {
    g_object_unref(bus);
  }
  // Without an address the library would look for the same bus at its usual place.
  if (g_cancellable_is_cancelled(question.cancellable))
    g_setenv("DBUS_SESSION_BUS_ADDRESS", "unix:path=/dev/null", TRUE);
}

}  // namespace engine
