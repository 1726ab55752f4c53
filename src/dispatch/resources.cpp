// Pictures and tables that the client downloads, and what the server says about them.

#include <charconv>
#include <string>

#include "base/byte_block.h"
#include "base/guarded.h"
#include "base/record_store.h"
#include "client/game_app.h"
#include "dispatch/dispatch_util.h"
#include "dispatch/handlers.h"
#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "login/connection_watch.h"
#include "login/game_data_handshake.h"
#include "login/loading_screen.h"
#include "login/login_menu_screen.h"
#include "login/saved_account.h"
#include "login/way_in.h"
#include "net/download_step.h"
#include "net/requests/request_service.h"
#include "net/session/message.h"
#include "net/session/session.h"
#include "sound/music_player.h"
#include "texts/text_table.h"
#include "ui/game_canvas.h"
#include "world/map/bg_item.h"
#include "world/map/tile_map.h"

namespace {

// Starting again helps only where something can be kept.
void askForRestart(const std::string& text, bool canSave) {
  canSave ? GameApp::instance().askForRestart(text) : SavedAccount::tellNothingSaved();
}

// -1 without a complete set.
int storedResourceVersion() {
  // from_chars writes to version only when it succeeds, so a missing record or text that doesn't
  // begin with a number leaves -1.
  const std::string text = RecordStore::loadString("ResVersion").value_or("");
  int version = -1;
  std::from_chars(text.data(), text.data() + text.size(), version);
  return version;
}

// Whoever plays has to leave the world first, for the server, too.
void showMenu() {
  if (isPlaying()) {
    // This branch just raises a flag and doesn't open the menu itself.
    ConnectionWatch::instance().mustLogOut = true;
  } else {
    LoginMenuScreen::showLoginMenu();
  }
}

// Compares the server's version with the stored one. With 5 stored, an offer of 5 loads the
// sheets, and an offer of 6 leads to the download screen, or out of the world first if the player
// is in it.
void offerPictures(ByteReader& in) {
  PictureDownload& download = PictureDownload::instance();
  if (download.missingVersion) return;  // the player has been asked
  const int offered = in.readInt();
  // The second test matters because -1 is also what storedResourceVersion gives when there is no
  // set; without it an offer of -1 would pass for a match.
  if (offered == storedResourceVersion() && offered != -1) {
    SmallImageTable::loadSheets();
    if (LoadingScreen::isCurrent()) LoginMenuScreen::showLoginMenu();  // the player can begin
    return;
  }
  // Has to come before missingVersion is set, or the check at the top would swallow that next
  // offer.
  if (isPlaying()) return showMenu();  // the next greeting says it again
  download.missingVersion = offered;
  LoginMenuScreen::showDownload();
}

// Until all files are there, there is no set.
void startDownload(ByteReader& in) {
  PictureDownload& download = PictureDownload::instance();
  // Replaces the whole state, so failure flags and the count of received files start afresh.
  // missingVersion is carried over because finishDownload saves it as the new version.
  download = {.missingVersion = download.missingVersion, .isRunning = true, .filesExpected = in.readShort()};
  // Gone before the first file arrives: a download that breaks off then leaves
  // storedResourceVersion at -1 instead of the old number over a mixture of old and new files.
  RecordStore::deleteRecord("ResVersion");
  if (isLeadingClient()) RecordStore::saveStringSecond("ResVersion", "");
  RequestService::instance().requestResource(DownloadStep::FILES);
}

void receiveFile(ByteReader& in) {
  PictureDownload& download = PictureDownload::instance();
  // Counted before the file is read, so one that fails is counted as well.
  download.filesReceived++;
  GameCanvas::instance().endDlg();

  const bool isWhole = guarded("resource file", [&] {
    const std::string path = in.readUTF();
    // The record name is made of the zoom and the bare file name: at zoom 2, "a/b/7.png" becomes
    // "x27.png". Without a slash find_last_of gives npos, and npos + 1 wraps to 0, which keeps the
    // whole path.
    const std::string record =
        "x" + std::to_string(Canvas::shared().zoom) + path.substr(path.find_last_of('/') + 1);
    const Bytes file = in.readBytes(in.checkedCount(in.readInt(), 1));
    // The second copy is tried only if the first was saved. The flag stays set once a save has
    // failed, whatever later files do.
    download.isDiskFull |=
        !RecordStore::saveBytes(record, file) || !RecordStore::saveBytesSecond(record, file);
  });
  // Stays set too, so a single bad file is enough for finishDownload to refuse the set.
  download.fileFailed |= !isWhole || download.isDiskFull;
  if (download.fileFailed) askForRestart(TextTable::instance().errorRestart, !download.isDiskFull);
}

// Either stores the version, which makes the set count as complete, or gives up without it. After
// a failure missingVersion is kept, so the download screen still has a version to fetch.
void finishDownload() {
  PictureDownload& download = PictureDownload::instance();
  if (download.fileFailed) {
    download.isRunning = false;
    LoginMenuScreen::showDownload();
    return askForRestart(TextTable::instance().errorRestart, !download.isDiskFull);
  }
  const std::string version = std::to_string(*download.missingVersion);
  RecordStore::saveString("ResVersion", version);
  if (isLeadingClient()) RecordStore::saveStringSecond("ResVersion", version);
  RequestService::instance().requestResource(DownloadStep::DONE);
  GameCanvas::instance().endDlg();
  SmallImageTable::reloadSheets();
  // Comes after the version has been saved from it. Clearing missingVersion also lets
  // offerPictures listen to the next offer.
  download = {};
  goOn();
}

void receiveSong(ByteReader& in) {
  const std::string name = in.readUTF();
  const auto song = readOptionalBlock(in);
  // The block may be absent; the player hears of a song only once it is stored.
  if (song && RecordStore::saveMusic(name, *song)) tellPlayer("Download " + name + " success!");
}

void finishSongs() {
  auto& player = MusicPlayer::instance();
  player.loadMusicList();
  // From here on onResource drops song messages, until musicLoading is set again.
  player.musicLoading = false;
  tellPlayer("Download music success!");
}

// The bytes become signed: 200 turns into -56. Whatever is compared with these checks has to be
// signed in the same way.
std::vector<int8_t> readChecks(ByteReader& in) {
  const Bytes bytes = in.readBytes(in.checkedCount(in.readShort(), 1));
  return {bytes.begin(), bytes.end()};
}

}  // namespace

// Sorts resource messages by kind: 0 offers a version, 1 to 3 start, fill and finish a picture
// download, 4 and 5 bring songs and end them. Other kinds fall through the switch without effect.
void onResource(Message& message) {
  ByteReader& in = message.reader();
  const int kind = in.readByte();
  if (kind == 0 && message.isDownload) return;  // which version counts, the game server says
  const bool isDownload = kind >= 1 && kind <= 3;
  // What still comes of a download that was called off would make half a set.
  if (isDownload && !PictureDownload::instance().isRunning) return;
  const bool isOfSongs = kind == 4 || kind == 5;
  if (isOfSongs && !(isLeadingClient() && MusicPlayer::instance().musicLoading)) return;
  switch (kind) {
    case 0:
      return offerPictures(in);
    case 1:
      return startDownload(in);
    case 2:
      return receiveFile(in);
    case 3:
      return finishDownload();
    case 4:
      return receiveSong(in);
    case 5:
      return finishSongs();
  }
}

void onClientType(Message& message) {
  const int type = message.reader().readByte();
  GameApp::instance().typeForServer = type;  // as long as this server is connected
  // The type above is kept in any case; what follows touches the stored records and waits for an
  // accepted login.
  if (!GameDataHandshake::instance().isLoginAccepted()) return;
  // Asks whether the record exists, not whether it holds a number. Without it, files that are
  // still stored belong to no complete set and are deleted.
  const bool hasResources = RecordStore::loadString("ResVersion").has_value();
  if (!hasResources) RecordStore::deleteDownloads();
  RecordStore::saveInt("clienttype", type);
  // The result doubles as a test of the storage: if this small number can't be saved,
  // askForRestart tells the player so instead of offering a restart.
  const bool canSave = RecordStore::saveInt("lastZoomlevel", Canvas::shared().zoom);
  if (!hasResources) askForRestart(TextTable::instance().restartToUpdate, canSave);
}

void onOpenServerList(Message&) {
  GameCanvas::instance().endDlg();
  showMenu();
}

void onSmallImageChecks(Message& message) { SmallImageTable::announce(readChecks(message.reader())); }

void onBgItemChecks(Message& message) { BgItem::shared().sizeChecks = readChecks(message.reader()); }

void onTileTypes(Message& message) {
  ByteReader& in = message.reader();
  std::vector<std::vector<TileMap::TileRule>> sets(in.checkedCount(in.readByte(), 1));
  for (auto& rules : sets) {
    // A rule takes at least 5 bytes, 4 for the flag and 1 for the number of its tiles.
    rules.resize(in.checkedCount(in.readByte(), 5));
    for (TileMap::TileRule& rule : rules) {
      rule.flag = in.readInt();
      rule.tiles.resize(in.checkedCount(in.readByte(), 1));
      for (int& tile : rule.tiles) tile = in.readByte();
    }
  }
  // Replaced in one go after everything has been read, so an exception on the way leaves the old
  // rules in place.
  TileMap::instance().tileRules = std::move(sets);
}
