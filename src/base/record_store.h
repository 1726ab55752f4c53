#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/bytes.h"

// What a client keeps between two runs: named records, one file each. The second client has its own
// folder inside the first one's. Whatever saves says whether it could.
class RecordStore {
 public:
  static bool saveBytes(const std::string& name, ByteView bytes);
  static bool saveDurably(const std::string& name, ByteView bytes);  // on the disk before what is saved later
  static std::optional<Bytes> loadBytes(const std::string& name);    // nothing when there is no such record
  static bool saveInt(const std::string& name, int value);           // one byte: -128 to 127
  static int loadInt(const std::string& name);                       // -1 when there is no such record
  static bool saveString(const std::string& name, std::string_view text);
  static std::optional<std::string> loadString(const std::string& name);
  static std::string folder();  // where they lie
  static void deleteRecord(const std::string& name);
  // What the server sends again: game data, pictures, their versions. The first client deletes those of the
  // second one, too.
  static void deleteDownloads();
  static void deleteResources();  // of these, only what this client got with the resource download
  // What a server keeps with the client. It has a limited number of records, each under its own name.
  static bool saveForServer(const std::string& server, const std::string& name, ByteView bytes);
  static std::optional<Bytes> loadForServer(const std::string& server, const std::string& name);
  static void deleteServerRecords();
  static void deleteServerLists();  // that servers have sent; the built-in one is left

  // One record for both clients.
  static bool saveShared(const std::string& name, std::string_view text);
  static std::optional<std::string> loadShared(const std::string& name);

  // Passwords, in protected storage; a plain record of that name is still read.
  static std::optional<std::string> loadSecret(const std::string& name);
  static bool saveSecret(const std::string& name, const std::string& text);

  // The first client also writes a few records for the second; in the second client these do nothing.
  static bool saveBytesSecond(const std::string& name, ByteView bytes);
  static void saveIntSecond(const std::string& name, int value);
  static void saveStringSecond(const std::string& name, std::string_view text);

  // False for anything but a plain file name, and for a song that the player has.
  static bool saveMusic(const std::string& name, ByteView bytes);
  static std::string musicFolder();  // made when it is missing
};
