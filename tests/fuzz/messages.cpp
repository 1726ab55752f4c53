// Feeds a whole client with whatever a server could send: a row of messages, each with its command, the length
// of its payload in two bytes, and the payload.

#include <cstdlib>
#include <filesystem>

#include "core/client_tab.h"
#include "core/program.h"
#include "engine/run.h"
#include "net/dispatch/message_dispatcher.h"
#include "net/session/message.h"

namespace {

struct World {
  World() {
    engine::Settings settings;
    settings.headless = settings.fixedSize = true;
    std::string folder = (std::filesystem::temp_directory_path() / "vantaro-fuzz-XXXXXX").string();
    settings.dataFolder = mkdtemp(folder.data());
    engine::start(settings);
    program = std::make_unique<Program>();
    for (int i = 0; i < 10; i++) engine::stepProgram(*program, 1);
  }
  std::unique_ptr<Program> program;
};

}  // namespace

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  static World* world = new World;  // for the whole run
  ByteReader in(ByteView(data, size));
  ClientTab::getInstance().forShown([&] {
    while (in.available() >= 3) {
      const int command = in.readByte();
      const size_t length = in.readUnsignedShort();
      Message message(command, in.readBytes(std::min(length, in.available())));
      MessageDispatcher::getInstance().onMessage(message);
    }
  });
  engine::stepProgram(*world->program, 1);
  return 0;
}
