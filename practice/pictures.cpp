/*
 * Serves picture files from a folder with one subfolder per zoom, and derives from file sizes the
 * check bytes and the version that clients compare. The request handlers take the zoom from the
 * visitor, read the file through Pictures and append it to the reply as a block. Files are read
 * from disk on each call and nothing is cached here, so replaced pictures show up in the next
 * answer.
 */
#include "practice/pictures.h"

#include <algorithm>
#include <charconv>
#include <filesystem>
#include <fstream>

#include "base/size_check.h"
#include "engine/files.h"
#include "net/download_step.h"
#include "practice/game.h"

namespace practice {

namespace {

constexpr int HIGHEST_ID = 7701;  // no picture has this number or a higher one

// A missing picture becomes a block of length 0, so the packet keeps its shape.
Packet& addBlock(Packet& packet, const std::optional<Bytes>& bytes) {
  return bytes ? packet.block(*bytes) : packet.int32(0);
}

}  // namespace

std::string Pictures::pathOf(int zoom, const std::string& path) const {
  return folder_ + "/x" + std::to_string(zoom) + path;
}

std::optional<Bytes> Pictures::file(int zoom, const std::string& path) const {
  // A path with two dots in a row could lead out of the zoom's folder, so it is treated as a
  // missing file.
  if (path.find("..") != std::string::npos) return {};
  return engine::readFile(pathOf(zoom, path));
}

int Pictures::framesOf(const std::string& name) const {
  std::ifstream list(folder_ + "/named.txt");
  std::string known;
  // The list holds pairs of a name and a number, separated by white space, so a name can't contain
  // any. Reading stops at the first pair that doesn't parse, and a missing list gives 0.
  for (int frames = 0; list >> known >> frames;) {
    if (known == name) return frames;
  }
  return 0;
}

Packet Pictures::checks(ServerCommand command, int zoom, const std::string& prefix) const {
  const std::filesystem::path pictures = pathOf(zoom, prefix);
  // The prefix is split into a folder and the start of a file name: "/SmallImage/Small" gives
  // "Small". "/mapBackGround/" gives an empty start, which every name in that folder matches.
  const std::string start = pictures.filename();
  std::vector<int> checks;
  std::error_code missing;
  // With the error code, a missing folder gives an empty loop instead of an exception.
  for (const auto& file : std::filesystem::directory_iterator(pictures.parent_path(), missing)) {
    const std::string name = file.path().filename();
    if (!name.starts_with(start)) continue;
    // from_chars leaves the id untouched when no digits follow, so such a file is skipped below.
    // "Small12.png" gives 12, as parsing stops at the dot.
    int id = HIGHEST_ID;
    std::from_chars(name.data() + start.size(), name.data() + name.size(), id);
    if (id >= HIGHEST_ID) continue;
    // Files come in no particular order, so the list only grows. After ids 3 and 1 it has four
    // entries, and those of 0 and 2 remain 0.
    checks.resize(std::max<size_t>(checks.size(), id + 1));
    checks[id] = sizeCheck(file.file_size());
  }
  Packet packet(command);
  // Small pictures always get an entry for each id below the limit, padded with zeros; decorations
  // end at the highest id found.
  packet.int16(command == ServerCommand::SMALL_IMAGE_CHECKS ? HIGHEST_ID : static_cast<int>(checks.size()));
  if (command == ServerCommand::SMALL_IMAGE_CHECKS) checks.resize(HIGHEST_ID);
  for (const int check : checks) packet.byte(check);
  return packet;
}

std::vector<std::string> Pictures::downloads(int zoom) const {
  std::vector<std::string> paths;
  for (int sheet = 0; sheet < 5; sheet++) {
    const std::string path = "/img/Big" + std::to_string(sheet) + ".png";
    if (std::filesystem::exists(pathOf(zoom, path))) paths.push_back(path);
  }
  return paths;
}

int Pictures::downloadVersion(int zoom) const {
  int version = 1;
  for (const std::string& path : downloads(zoom)) {
    // Sizes of 1000 and 500 give 1 * 31 + 1000 = 1031, then 1031 * 31 + 500 = 32461. Only lengths
    // count, so a file replaced by one of equal length leaves the version as it was.
    version = (version * 31 + static_cast<int>(std::filesystem::file_size(pathOf(zoom, path)))) % 1000000;
  }
  return version;
}

// First the client hears the version; then it asks for the number of files, the files, and says that it has
// them.
void answerResource(Visitor& visitor, const Request& request) {
  const Pictures& pictures = visitor.game.pictures;
  const std::vector<std::string> paths = pictures.downloads(visitor.zoom);
  const int64_t action = request.number("action");
  if (action == DownloadStep::COUNT)
    visitor.send(Packet(ServerCommand::RESOURCE, 1).int16(static_cast<int>(paths.size())));
  if (action == DownloadStep::SONGS) {
    constexpr int end = 5;  // the client waits for it
    visitor.send(Packet(ServerCommand::RESOURCE, end));
    if (visitor.hero) visitor.hero->inform("Máy chủ chưa có bài nhạc nào");
  }
  if (action != DownloadStep::FILES) return;
  for (const std::string& path : paths) {
    Packet file(ServerCommand::RESOURCE, 2);
    // The name goes out without its extension: "/img/Big0.png" becomes "/img/Big0".
    file.text(path.substr(0, path.rfind('.')));
    visitor.send(addBlock(file, pictures.file(visitor.zoom, path)));
  }
  // The version closes the series, after the last file.
  visitor.send(Packet(ServerCommand::RESOURCE, 3).int32(pictures.downloadVersion(visitor.zoom)));
}

void sendSmallImage(Visitor& visitor, const Request& request) {
  const int64_t id = request.number("imageId");
  Packet packet(ServerCommand::SMALL_IMAGE);
  packet.int32(id);
  visitor.send(addBlock(
      packet, visitor.game.pictures.file(visitor.zoom, "/SmallImage/Small" + std::to_string(id) + ".png")));
}

// Hats, auras and mounts. One that is not there is answered as well, so that the client stops asking for a
// while.
void sendNamedPicture(Visitor& visitor, const Request& request) {
  const std::string name = request.text("name");
  Packet packet(ServerCommand::IMAGE_BY_NAME);
  packet.text(name).byte(visitor.game.pictures.framesOf(name));
  visitor.send(addBlock(packet, visitor.game.pictures.file(visitor.zoom, "/named/" + name + ".png")));
}

void sendDecoration(Visitor& visitor, const Request& request) {
  const int64_t id = request.number("bgId");
  Packet packet(ServerCommand::BG_ITEM_DATA);
  packet.int16(static_cast<int>(id));
  visitor.send(addBlock(
      packet, visitor.game.pictures.file(visitor.zoom, "/mapBackGround/" + std::to_string(id) + ".png")));
}

}  // namespace practice
