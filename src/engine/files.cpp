/*
 * Reads whole files into memory and replaces files in one step. Both ways of writing go through
 * replaceFile, which fills a new file beside the target and renames it over the old one. Failures
 * come back as false, nothing or an empty list, without a reason.
 */
#include "engine/files.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <fstream>

#include "engine/window.h"

namespace engine {
namespace {

namespace fs = std::filesystem;

// One write may take only part of the bytes, so the view shrinks by what was taken until it is
// empty.
bool writeAll(int file, ByteView bytes) {
  while (!bytes.empty()) {
    const ssize_t written = ::write(file, bytes.data(), bytes.size());
    if (written <= 0) return false;
    bytes = bytes.subspan(written);
  }
  return true;
}

// Readable by this user alone, wherever the folder lies: the name of a quick-play account
// is all that its login needs.
bool replaceFile(const std::string& path, ByteView bytes, bool isDurable) {
  constexpr mode_t mode = 0600;
  const std::string fresh = path + "." + std::to_string(::getpid()) + ".new";  // the game may run twice
  // O_NOFOLLOW makes the opening fail when a link lies at this name.
  const int file = ::open(fresh.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_NOFOLLOW, mode);
  if (file < 0) return false;
  // The mode given to open counts only for a file it creates, so fchmod also covers one left from
  // an earlier run. fsync must come before the rename, or the new name could outlive a crash
  // without its content.
  const bool written =
      ::fchmod(file, mode) == 0 && writeAll(file, bytes) && (!isDurable || ::fsync(file) == 0);
  const bool closed = ::close(file) == 0;
  if (written && closed && std::rename(fresh.c_str(), path.c_str()) == 0) return true;
  ::unlink(fresh.c_str());
  return false;
}

}  // namespace

std::optional<Bytes> readFile(const std::string& path) {
  std::error_code error;
  // A folder can also be opened as a stream on Linux, but has no usable size.
  if (!fs::is_regular_file(path, error)) return std::nullopt;
  std::ifstream file(path, std::ios::binary | std::ios::ate);
  if (!file) return std::nullopt;
  // The stream was opened at its end, so its position is the size. An empty file gives empty
  // bytes, not nothing.
  Bytes bytes(static_cast<size_t>(file.tellg()));
  file.seekg(0).read(reinterpret_cast<char*>(bytes.data()), static_cast<std::streamsize>(bytes.size()));
  if (!file) return std::nullopt;
  return bytes;
}

std::optional<Bytes> readResource(const std::string& path) {
  return readFile(window().settings.resourceFolder + "/" + path);
}

const std::string& dataFolder() { return window().settings.dataFolder; }

bool writeFile(const std::string& path, ByteView bytes) { return replaceFile(path, bytes, false); }

bool writeDurableFile(const std::string& path, ByteView bytes) { return replaceFile(path, bytes, true); }

bool deleteFile(const std::string& path) { return ::unlink(path.c_str()) == 0; }

bool makeFolder(const std::string& path) {
  std::error_code error;
  // create_directories returns true only when it made the folder; one that was there keeps its
  // rights.
  if (fs::create_directories(path, error)) fs::permissions(path, fs::perms::owner_all, error);
  return fs::is_directory(path, error);
}

std::vector<std::string> listFiles(const std::string& folder) {
  std::vector<std::string> names;
  std::error_code error;
  for (fs::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
    if (entry->is_regular_file(error)) names.push_back(entry->path().filename().string());
  }
  std::ranges::sort(names);
  return names;
}

}  // namespace engine
