/*
 * Checks what the record store keeps in the data folder and what it refuses. Values are written
 * and read through the client that is current, and the calls ending in Second write for the second
 * client from outside its scope. The tests also look at the files themselves, to see names, rights
 * and counts that a read would hide.
 */
#include "base/record_store.h"

#include "base/process.h"
#include "engine/files.h"
#include "support/client_test.h"

namespace fs = std::filesystem;

namespace {

class Records : public EngineTest {
 protected:
  Process process;
  Client first{1}, second{2};
  Client::Scope scope{first};

  // Folders are searched too, but a link to a folder is neither counted nor entered.
  int fileCount() const {
    int count = 0;
    for (const auto& entry : fs::recursive_directory_iterator(dataFolder())) count += entry.is_regular_file();
    return count;
  }
};

const Bytes PICTURE{1, 2, 3};

}  // namespace

TEST_F(Records, KeepEachKindOfValue) {
  EXPECT_FALSE(RecordStore::loadBytes("VTmap"));
  EXPECT_FALSE(RecordStore::loadString("acc"));
  // A missing number reads as -1, so a stored -1 can't be told from none.
  EXPECT_EQ(RecordStore::loadInt("check"), -1);

  RecordStore::saveBytes("VTmap", PICTURE);
  EXPECT_EQ(RecordStore::loadBytes("VTmap"), PICTURE);
  RecordStore::saveString("acc", "Bang chủ");
  EXPECT_EQ(RecordStore::loadString("acc"), "Bang chủ");
  // A text begins with its length in two bytes, the high one first. "Bang chủ" takes 10 bytes in
  // UTF-8, because its last letter needs three.
  EXPECT_EQ(RecordStore::loadBytes("acc")->at(1), 10);
  const auto rights = std::filesystem::status(dataFolder() + "/acc").permissions();
  EXPECT_EQ(rights & (std::filesystem::perms::group_all | std::filesystem::perms::others_all),
            std::filesystem::perms());
  RecordStore::saveString("acc", "");
  EXPECT_EQ(RecordStore::loadString("acc"), "");
  // A number is kept as one signed byte: 128 comes back as -128 and 255 as -1.
  const std::pair<int, int> numbers[] = {{127, 127}, {128, -128}, {255, -1}, {-5, -5}};
  for (const auto& [saved, loaded] : numbers) {
    RecordStore::saveInt("check", saved);
    EXPECT_EQ(RecordStore::loadInt("check"), loaded);
  }
  RecordStore::saveBytes("check", {});
  EXPECT_EQ(RecordStore::loadInt("check"), -1);
}

TEST_F(Records, DamagedTextsReadAsNone) {
  // The length promises 9 bytes, but only one follows.
  RecordStore::saveBytes("acc", Bytes{0, 9, 'a'});
  EXPECT_FALSE(RecordStore::loadString("acc"));
  RecordStore::saveString("acc", "before");
  EXPECT_FALSE(RecordStore::saveString("acc", std::string(40'000, 'x')));  // no reader could take it
  EXPECT_EQ(RecordStore::loadString("acc"), "before");
}

TEST_F(Records, NamesFromTheServerStayInTheFolder) {
  for (const char* name : {"../../GameVersion", "a/b", "..", ".", "", "/etc/x", "bí mật"}) {
    const bool saved = RecordStore::saveBytes(name, PICTURE);
    // Saving must report the truth: a refused name also reads as none, and an accepted one gives
    // the same bytes back.
    EXPECT_EQ(saved, RecordStore::loadBytes(name) == PICTURE) << name;
  }
  EXPECT_EQ(fileCount(), 4);
  EXPECT_FALSE(fs::exists(dataFolder() + "/../../GameVersion"));

  for (const char* song : {"../x.mp3", "a\\b.mp3", "..", ""})
    EXPECT_FALSE(RecordStore::saveMusic(song, PICTURE));
  EXPECT_TRUE(RecordStore::saveMusic("Bài hát.mp3", PICTURE));
  EXPECT_TRUE(fs::exists(RecordStore::musicFolder() + "/Bài hát.mp3"));
  EXPECT_FALSE(RecordStore::saveMusic("Bài hát.mp3", PICTURE)) << "it may be the player's own";
}

TEST_F(Records, DownloadsLeaveRoomOnTheDisk) {
  const Bytes block(125'000'000);
  // All four blocks go to the same record, so the limit counts the bytes written, 500,000,000
  // here, and not the size of the files. After that even 3 bytes are refused as a download, while
  // the player's own text still fits.
  for (int i = 0; i < 4; i++) EXPECT_TRUE(RecordStore::saveBytes("5", block));
  EXPECT_FALSE(RecordStore::saveBytes("6", PICTURE));
  EXPECT_TRUE(RecordStore::saveString("acc", "Bang chủ"));
}

TEST_F(Records, OnlyDownloadsAreDeleted) {
  for (const char* name : {"VTmap", "VT_part", "x2Big0", "2Small315", "2bgItem15", "2ImgByName_banner_3",
                           "ImageSource", "ResVersion"}) {
    RecordStore::saveBytes(name, PICTURE);
  }
  // "VTlink2" begins like the downloads "VTmap" and "VT_part" but has to stay, so those two
  // letters alone don't decide.
  const char* kept[] = {"acc", "VTlink2", "svselect", "ModSettings", "xmap", "lastZoomlevel"};
  for (const char* name : kept) RecordStore::saveBytes(name, PICTURE);
  RecordStore::saveMusic("song.mp3", PICTURE);
  RecordStore::saveBytesSecond("VTmap", PICTURE);
  // This entry is named like a download but is a link to a folder elsewhere, which the deletion
  // has to cope with.
  fs::create_symlink("/etc", dataFolder() + "/VTfolder");

  RecordStore::deleteDownloads();
  EXPECT_EQ(fileCount(), static_cast<int>(std::size(kept)) + 1);
  for (const char* name : kept) EXPECT_TRUE(RecordStore::loadBytes(name)) << name;
}

TEST_F(Records, EachClientHasItsOwn) {
  RecordStore::saveInt("svselect", 1);
  RecordStore::saveIntSecond("svselect", 2);
  EXPECT_EQ(RecordStore::loadInt("svselect"), 1);
  // The inner scope makes the second client current, and the first one is current again when it
  // ends.
  const Client::Scope inSecond(second);
  EXPECT_EQ(RecordStore::loadInt("svselect"), 2);
  RecordStore::saveStringSecond("acc", "nobody");  // the second client writes for nobody else
  EXPECT_FALSE(RecordStore::loadString("acc"));
}

TEST_F(Records, EachClientHasItsOwnPassword) {
  RecordStore::saveSecret("pass", "first");
  {
    const Client::Scope inSecond(second);
    EXPECT_EQ(RecordStore::loadSecret("pass").value_or(""), "");
    RecordStore::saveSecret("pass", "second");
    EXPECT_EQ(RecordStore::loadSecret("pass"), "second");
  }
  EXPECT_EQ(RecordStore::loadSecret("pass"), "first");
}

TEST_F(Records, PasswordsAreNotInTheRecords) {
  // A password may still lie in a plain record. It is read from there while no secret is stored,
  // and saving a secret removes the record.
  RecordStore::saveString("pass", "from an old version");
  EXPECT_EQ(RecordStore::loadSecret("pass"), "from an old version");
  RecordStore::saveSecret("pass", "hunter2");
  EXPECT_EQ(RecordStore::loadSecret("pass"), "hunter2");
  EXPECT_FALSE(RecordStore::loadBytes("pass"));
  RecordStore::saveSecret("pass", "");
  RecordStore::saveString("pass", "from an old version");
  // An empty password must remove the plain record as well, or the old password would come back at
  // the next load.
  RecordStore::saveSecret("pass", "");
  EXPECT_EQ(RecordStore::loadSecret("pass").value_or(""), "");
}
