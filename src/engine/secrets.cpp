#include "engine/secrets.h"

#include <libsecret/secret.h>

#include <cstdlib>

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

// Without a session bus there is no key service, and asking for one would only wait.
bool hasKeyService() { return !window().settings.headless && std::getenv("DBUS_SESSION_BUS_ADDRESS"); }

std::string privateFile(const std::string& name) { return dataFolder() + "/secrets/" + name; }

}  // namespace

std::optional<std::string> loadSecret(const std::string& name) {
  if (hasKeyService()) {
    gchar* found = secret_password_lookup_sync(&schema(), nullptr, nullptr, "name", name.c_str(), "folder",
                                               dataFolder().c_str(), nullptr);
    if (found) {
      std::string text(found);
      secret_password_free(found);
      return text;
    }
  }
  const auto bytes = readFile(privateFile(name));
  if (!bytes) return std::nullopt;
  return std::string(bytes->begin(), bytes->end());
}

bool saveSecret(const std::string& name, const std::string& text) {
  if (hasKeyService()) {
    GError* error = nullptr;
    if (text.empty()) {
      secret_password_clear_sync(&schema(), nullptr, &error, "name", name.c_str(), "folder", dataFolder().c_str(),
                                 nullptr);
    } else {
      const std::string label = "Vantaro: " + name;
      secret_password_store_sync(&schema(), SECRET_COLLECTION_DEFAULT, label.c_str(), text.c_str(), nullptr, &error,
                                 "name", name.c_str(), "folder", dataFolder().c_str(), nullptr);
    }
    if (!error) {
      deleteFile(privateFile(name));
      return true;
    }
    logError(std::string("The key service did not answer: ") + error->message);
    g_error_free(error);
  }
  if (text.empty()) return deleteFile(privateFile(name));
  makeFolder(dataFolder() + "/secrets");
  return writePrivateFile(privateFile(name), {reinterpret_cast<const uint8_t*>(text.data()), text.size()});
}

}  // namespace engine
