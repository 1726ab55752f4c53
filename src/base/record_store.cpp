/*
 * Turns record names into files and back. A name becomes an encoded path in fileName and pathOf,
 * then save or load works on that path, and an empty path means failure at every step. Texts take
 * the form that DataWriter writes and DataReader reads. Writes through writeCounted draw on one
 * sum that both clients share, while the player's own settings go straight to
 * engine::writeDurableFile. The bulk deletions list a folder and match encoded file names, not
 * record names.
 */
#include "base/record_store.h"

#include <algorithm>

#include "base/bad_input.h"
#include "base/client.h"
#include "base/data_reader.h"
#include "base/data_writer.h"
#include "base/log_wrapper.h"
#include "base/process.h"
#include "engine/files.h"
#include "engine/secrets.h"

namespace {

// Without a data folder the second client gets an empty folder as well, because "/second" alone
// would lie at the root of the disk.
std::string folderOf(bool secondClient) {
  const std::string& folder = engine::dataFolder();
  return folder.empty() || !secondClient ? folder : folder + "/second";
}

// Names come from the server too: in a file name every unusual byte stands as "%" and two hex digits.
std::string fileName(const std::string& name) {
  // "%" is not among the plain characters, so it is encoded too and two different names can't end
  // in the same file.
  constexpr std::string_view plain = "ABCDEFGHIJKLMNOPQRSTUVWXYZabcdefghijklmnopqrstuvwxyz0123456789._-";
  constexpr std::string_view digits = "0123456789ABCDEF";
  // Both consist of plain characters only but would mean a folder. The empty result makes pathOf
  // refuse them.
  if (name == "." || name == "..") return {};
  std::string result;
  for (char c : name) {
    // Without the cast a char above 127 could be negative and give an index outside the digits.
    const auto byte = static_cast<uint8_t>(c);
    if (plain.find(c) != plain.npos) {
      result += c;
    } else {
      // A "/" is byte 47, that is 2 * 16 + 15, and becomes "%2F", so a name can't lead into
      // another folder.
      result += {'%', digits[byte >> 4], digits[byte & 15]};
    }
  }
  return result;
}

// Empty when there is no such place.
std::string pathOf(const std::string& folder, const std::string& name) {
  const std::string file = fileName(name);
  return folder.empty() || file.empty() ? std::string() : folder + "/" + file;
}

using Write = bool (*)(const std::string& path, ByteView bytes);

// Kept by perProcess and not by perClient, so that two clients together can't store twice the
// limit.
struct Downloaded {
  size_t bytes = 0;
};

// No server can fill the disk: a run stores only so much, and an empty file counts as one block.
template <Write write>
bool writeCounted(const std::string& path, ByteView bytes) {
  // As even an empty file costs 4096 bytes, a run can write at most 122070 files.
  constexpr size_t mostOfARun = 500'000'000, leastOfAFile = 4096;
  size_t& sum = perProcess<Downloaded>().bytes;
  const size_t size = std::max(bytes.size(), leastOfAFile);
  // The sum grows only after a write that worked. Writing the same record again counts again, and
  // deleting gives nothing back.
  if (sum + size > mostOfARun || !write(path, bytes)) return false;
  sum += size;
  return true;
}
constexpr Write writeDownload = writeCounted<engine::writeFile>;

// Downloads count, as they can be fetched again. What the player has chosen is written without a limit.
bool save(const std::string& folder, const std::string& name, ByteView bytes, Write write = writeDownload) {
  const std::string path = pathOf(folder, name);
  // The order matters: no folder is made for a refused name, and the folder has to exist before
  // the write.
  return !path.empty() && engine::makeFolder(folder) && write(path, bytes);
}

// A text that can't be encoded gives nothing. The callers then skip the write, which is why the
// old file survives.
std::optional<Bytes> textRecord(const std::string& name, std::string_view text) {
  try {
    DataWriter out;
    out.writeUTF(text);
    return out.bytes();
  } catch (const BadInput& error) {
    LogWrapper::trace("record " + name + " keeps its old text: " + error.what());
    return std::nullopt;
  }
}

std::optional<Bytes> load(const std::string& folder, const std::string& name) {
  const std::string path = pathOf(folder, name);
  return path.empty() ? std::nullopt : engine::readFile(path);
}

// A damaged record looks like a missing one to the caller; only the trace tells them apart.
std::optional<std::string> textOf(const std::string& name, std::optional<Bytes> record) {
  if (!record) return std::nullopt;
  try {
    return DataReader(std::move(*record)).readUTF();
  } catch (const BadInput& error) {
    LogWrapper::trace("record " + name + " is damaged: " + error.what());
    return std::nullopt;
  }
}

bool isZoom(char c) { return c >= '1' && c <= '4'; }

bool isResource(std::string_view name) {
  // The size is checked before name[1] is read. "x2" and whatever follows it matches, "x5" does
  // not.
  return name == "ResVersion" || (name.size() > 1 && name[0] == 'x' && isZoom(name[1]));
}

bool isDownload(std::string_view name) {
  // VTlink2 is a server list in spite of its prefix, and deleteServerLists takes care of it.
  if (name.starts_with("VT")) return name != "VTlink2";
  if (name == "ImageSource" || isResource(name)) return true;
  // Pictures may have their zoom in front: "2Small7" is tested as "Small7". Only the local view
  // gets shorter.
  if (!name.empty() && isZoom(name[0])) name.remove_prefix(1);
  return name.starts_with("Small") || name.starts_with("bgItem") || name.starts_with("ImgByName_");
}

constexpr std::string_view SERVER_RECORD = "ServerData";

std::string serverRecord(const std::string& server, const std::string& name) {
  return std::string(SERVER_RECORD) + ":" + server + ":" + name;
}

// The ":" after this prefix stands as "%3A" in a file name, so the comparison must stop before it.
bool isServerRecord(std::string_view name) { return name.starts_with(SERVER_RECORD); }

bool isServerList(std::string_view name) { return name == "VTlink2" || name == "AdminLink"; }

void deleteThose(bool (*isMeant)(std::string_view), const std::string& folder) {
  // With an empty folder the paths below would start at the root of the disk.
  if (folder.empty()) return;
  for (const std::string& file : engine::listFiles(folder)) {
    if (isMeant(file)) engine::deleteFile(folder + "/" + file);
  }
}

// The first client deletes those of the second one, too.
void deleteInBoth(bool (*isMeant)(std::string_view)) {
  deleteThose(isMeant, RecordStore::folder());
  // The second client clears only its own folder and leaves the first one's alone.
  if (!Client::current().isSecond()) deleteThose(isMeant, folderOf(true));
}

// Secrets are stored without a folder, so the prefix alone keeps those of the two clients apart.
std::string secretName(const std::string& name) {
  return (Client::current().isSecond() ? "second-" : "") + name;
}

}  // namespace

std::string RecordStore::folder() { return folderOf(Client::current().isSecond()); }

bool RecordStore::saveBytes(const std::string& name, ByteView bytes) { return save(folder(), name, bytes); }

// Durable, yet counted against the limit of the run, unlike the settings and texts below.
bool RecordStore::saveDurably(const std::string& name, ByteView bytes) {
  return save(folder(), name, bytes, writeCounted<engine::writeDurableFile>);
}

std::optional<Bytes> RecordStore::loadBytes(const std::string& name) { return load(folder(), name); }

bool RecordStore::saveInt(const std::string& name, int value) {
  // Only the lowest 8 bits are kept: 200 is stored as byte 200 and comes back as -56.
  return save(folder(), name, Bytes{static_cast<uint8_t>(value)}, engine::writeDurableFile);
}

int RecordStore::loadInt(const std::string& name) {
  const auto bytes = loadBytes(name);
  // The cast to int8_t brings the sign back. A stored -1 can't be told from a missing or empty
  // record.
  return bytes && !bytes->empty() ? static_cast<int8_t>(bytes->front()) : -1;
}

bool RecordStore::saveString(const std::string& name, std::string_view text) {
  const auto bytes = textRecord(name, text);
  return bytes && save(folder(), name, *bytes, engine::writeDurableFile);
}

std::optional<std::string> RecordStore::loadString(const std::string& name) {
  return textOf(name, loadBytes(name));
}

bool RecordStore::saveShared(const std::string& name, std::string_view text) {
  const auto bytes = textRecord(name, text);
  // Always the first client's folder, whichever client is running; loadShared has to use the same
  // one.
  return bytes && save(folderOf(false), name, *bytes, engine::writeDurableFile);
}

std::optional<std::string> RecordStore::loadShared(const std::string& name) {
  return textOf(name, load(folderOf(false), name));
}

void RecordStore::deleteRecord(const std::string& name) {
  const std::string path = pathOf(folder(), name);
  if (!path.empty()) engine::deleteFile(path);
}

void RecordStore::deleteDownloads() { deleteInBoth(isDownload); }

void RecordStore::deleteServerRecords() { deleteInBoth(isServerRecord); }

void RecordStore::deleteServerLists() { deleteInBoth(isServerList); }

void RecordStore::deleteResources() { deleteThose(isResource, folder()); }

bool RecordStore::saveForServer(const std::string& server, const std::string& name, ByteView bytes) {
  constexpr int mostRecords = 200;
  const std::string record = serverRecord(server, name);
  // A record that exists may be replaced even at the limit; only a new name has to find room.
  if (!loadBytes(record)) {
    // The listed names are encoded, so the prefix must be too. With the empty name it ends in
    // "%3A", which keeps server "ab" out of the count for server "a".
    const std::string all = fileName(serverRecord(server, ""));
    const auto files = engine::listFiles(folder());
    const auto isOfServer = [&](const std::string& file) { return file.starts_with(all); };
    if (std::ranges::count_if(files, isOfServer) >= mostRecords) return false;
  }
  return saveBytes(record, bytes);
}

std::optional<Bytes> RecordStore::loadForServer(const std::string& server, const std::string& name) {
  return loadBytes(serverRecord(server, name));
}

std::optional<std::string> RecordStore::loadSecret(const std::string& name) {
  const auto secret = engine::loadSecret(secretName(name));
  // The plain record counts only while there is no protected one.
  return secret ? secret : loadString(name);
}

bool RecordStore::saveSecret(const std::string& name, const std::string& text) {
  if (!engine::saveSecret(secretName(name), text)) {
    LogWrapper::error("could not protect " + name);
    return false;
  }
  // The plain copy goes only after the protected one is stored, so a failure above doesn't lose
  // the password.
  deleteRecord(name);
  return true;
}

bool RecordStore::saveBytesSecond(const std::string& name, ByteView bytes) {
  // In the second client this reports success although nothing is written.
  return Client::current().isSecond() || save(folderOf(true), name, bytes);
}

void RecordStore::saveIntSecond(const std::string& name, int value) {
  saveBytesSecond(name, Bytes{static_cast<uint8_t>(value)});
}

void RecordStore::saveStringSecond(const std::string& name, std::string_view text) {
  if (const auto bytes = textRecord(name, text)) saveBytesSecond(name, *bytes);
}

bool RecordStore::saveMusic(const std::string& name, ByteView bytes) {
  // Songs keep their name unencoded, so separators are refused here. The length 3 is needed to
  // include the zero byte, at which a plain literal would end.
  const bool plain = !name.empty() && name != "." && name != ".." &&
                     name.find_first_of(std::string_view("/\\\0", 3)) == name.npos;
  if (!plain || engine::dataFolder().empty()) return false;
  const std::string folder = musicFolder();
  // A song that is already there is not overwritten, and a new one counts as a download.
  return std::ranges::count(engine::listFiles(folder), name) == 0 &&
         writeDownload(folder + "/" + name, bytes);
}

std::string RecordStore::musicFolder() {
  const std::string folder = engine::dataFolder() + "/music";
  if (!engine::dataFolder().empty()) engine::makeFolder(folder);
  return folder;
}
