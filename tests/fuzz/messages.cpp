// Feeds a client that stands in the world with whatever a server could send: a row of messages, each with its
// command, the length of its payload in two bytes, and the payload.
//
//   mkdir corpus && build-fuzz/vantaro-fuzz corpus
//
// What the practice server said on the way into the world becomes the first of the corpus.

#include <algorithm>
#include <fstream>

#include "base/byte_reader.h"
#include "support/playing_test.h"

namespace {

struct World : PlayingTest {
  void TestBody() override {}
  using PlayingTest::hear;
  using PlayingTest::heard;
  using PlayingTest::steps;
};

World* world = nullptr;  // for the whole run

void writeSeeds(const std::string& folder) {
  for (const auto& [kind, payload] : world->heard) {
    const size_t length = std::min<size_t>(payload.size(), 0xFFFF);
    const char head[] = {static_cast<char>(kind.first), static_cast<char>(length >> 8),
                         static_cast<char>(length)};
    std::ofstream file(folder + "/said_" + std::to_string(static_cast<int>(kind.first)) + "_" +
                       std::to_string(kind.second));
    file.write(head, sizeof head).write(reinterpret_cast<const char*>(payload.data()), length);
  }
}

}  // namespace

extern "C" int LLVMFuzzerInitialize(int* count, char*** arguments) {
  world = new World;
  const auto corpus =
      std::find_if(*arguments + 1, *arguments + *count, [](const char* a) { return *a != '-'; });
  if (corpus != *arguments + *count && std::filesystem::is_directory(*corpus)) writeSeeds(*corpus);
  return 0;
}

extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
  ByteReader in(Bytes(data, data + size));
  while (in.available() >= 3) {
    const ServerCommand command{in.readByte()};
    const size_t length = in.readUnsignedShort();
    world->hear(command, in.readBytes(std::min(length, in.available())));
  }
  world->steps(1);
  return 0;
}
