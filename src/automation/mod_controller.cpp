/*
 * Carries out two sorts of command: numbered actions on the stored accounts and the server
 * address, and words typed in the chat. perform picks the action by its id and unpacks the
 * parameter by the type which that action expects. Chat tries the switches, the fixed words and
 * then the prefixes, and reports whether the line was a command. The results are kept in
 * RecordStore, ModSettings and ServerProfile.
 */
#include "automation/mod_controller.h"

#include <algorithm>

#include "app/game_canvas.h"
#include "automation/mod_settings.h"
#include "automation/notice.h"
#include "automation/numbers.h"
#include "automation/switches.h"
#include "base/game_util.h"
#include "base/record_store.h"
#include "net/requests/request_service.h"
#include "net/session/server_profile.h"
#include "sound/music_player.h"
#include "sound/sound_func.h"
#include "texts/text_table.h"
#include "ui/login/account_list.h"
#include "ui/login/login_screen.h"
#include "ui/login/server_list.h"

namespace {

// Must follow the bar in the typed address, exactly and to the end, for the address to be stored.
constexpr const char* DEBUG_WORD = "vtro";

bool isSecondClient() { return Client::current().isSecond(); }

// Makes the chosen account the stored one and closes the list. The name and the password go
// through different calls of the store, so code that reads them back has to keep to the same pair.
void useAccount(const ActionParam& param) {
  const Account* account = paramAs<Account>(param);
  // A parameter of another type leaves everything as it was, the open list included.
  if (!account) return;
  RecordStore::saveString("acc", account->username);
  RecordStore::saveSecret("pass", account->password);
  GameCanvas& canvas = GameCanvas::getInstance();
  // The fields are refilled just while the login screen is the one in view; elsewhere the account
  // is stored and nothing more.
  if (canvas.loginScreen && canvas.currentScreen == canvas.loginScreen.get())
    canvas.loginScreen->refillFields();
  AccountList::getInstance().listOpen = false;
}

void changeAddress(const ActionParam& param) {
  const std::string* text = paramAs<std::string>(param);
  // A missing text gives npos as well, so the test below stops before it follows the null pointer.
  const size_t separator = text ? text->find('|') : std::string::npos;
  if (separator != std::string::npos && text->substr(separator + 1) == DEBUG_WORD) {
    // "host,1234" before the bar becomes "host:1234" and is stored as "IP:host:1234:0,0,0". The
    // comma is turned into a colon because commas separate the last numbers of the entry.
    const std::string address = GameUtil::replace(text->substr(0, separator), ",", ":");
    ServerList::getInstance().storeCustomServerList("IP:" + address + ":0,0,0");
  }
  GameCanvas::getInstance().askForRestart(TextTable::getInstance().errorRestart);
}

}  // namespace

// The ids have to match those given to the commands that lead here; an id without a case does
// nothing.
void ModController::perform(int actionId, const ActionParam& param) {
  AccountList& accounts = AccountList::getInstance();
  switch (actionId) {
    case 101:
      accounts.listOpen = true;
      return;
    case 102:
      return useAccount(param);
    case 103:
      // The declaration in the condition skips the removal when the parameter holds no account.
      if (const Account* account = paramAs<Account>(param)) accounts.removeAccount(*account);
      return;
    case 104:
      accounts.listOpen = false;
      return;
    case 109:
      return changeAddress(param);
  }
}

// --- chat words

namespace {

// The same text once more ends the repeated chat.
void setRepeatedChat(std::string& text, bool& on, const std::string& wanted, const char* record,
                     const char* name) {
  // Needs the old text, hence the assignment comes after it. Only the same text while the chat is
  // on gives false; a new text, or any text while it is off, gives true.
  on = !(on && text == wanted);
  text = wanted;
  // Stores the text alone; whether the chat is on isn't part of this record.
  RecordStore::saveString(record, wanted);
  notify(std::string(name) + switchText(on) + (on ? ", gõ lại để tắt" : ""));
}

void changeZone(const std::string& text) {
  const int zone = parseInt(text).value_or(-1);
  // Both ends count, so 0 and 127 are sent. The -1 for unreadable text falls outside and nothing
  // is sent.
  if (zone >= 0 && zone <= 127) RequestService::instance().changeZone(zone);
}

bool performMusicWord(std::string_view line) {
  // Leaves the music to the first client; for the second the word stays unhandled.
  if (isSecondClient()) return false;
  if (line == "nsong") {
    MusicPlayer::getInstance().step(1);
  } else if (line == "psong") {
    MusicPlayer::getInstance().step(-1);
  } else if (line == "pause") {
    SoundFunc::getInstance().togglePause();
  } else {
    return false;
  }
  return true;
}

// What a tester needs; no help tells of it.
bool performDebugWord(std::string_view line) {
  if (isSecondClient()) return false;
  if (line == "_rint_") {
    // Takes effect through a restart, so the new value is saved first and the player is asked
    // afterwards.
    ServerProfile::intAmounts = !ServerProfile::intAmounts;
    ModSettings::getInstance().saveSettings();
    GameCanvas::getInstance().askForRestart(TextTable::getInstance().errorRestart);
  } else if (line == "debug") {
    ServerProfile::debugMode = !ServerProfile::debugMode;
    notify(std::string("Debugging Mode: ") + (ServerProfile::debugMode ? "ON" : "OFF"));
  } else {
    return false;
  }
  return true;
}

}  // namespace

bool ModController::Chat(const std::string& line) {
  if (line.empty()) return false;
  // Finds a switch by its full word, so a line with an argument can't match unless a switch has
  // that very text.
  const auto each = std::ranges::find(switches(), std::string_view(line), &Switch::chatWord);
  if (each != switches().end()) {
    each->press();
    return true;
  }
  if (performMusicWord(line) || performDebugWord(line)) return true;
  ModSettings& settings = ModSettings::getInstance();
  // Captures the line by reference and is used just within this call; "s 3" with the prefix "s "
  // gives "3".
  const auto argument = [&](std::string_view prefix) { return GameUtil::replace(line, prefix, ""); };
  if (line.starts_with("k ")) {
    changeZone(argument("k "));
  } else if (line.starts_with("s ")) {
    settings.setGameSpeed(argument("s "));
  } else if (line.starts_with("c ")) {
    settings.setRunSpeed(argument("c "));
  } else if (line.starts_with("atc ")) {
    setRepeatedChat(settings.autoChatText, settings.autoChatOn, argument("atc "), "ModAutoChat",
                    "Tự động chat ");
  } else if (line.starts_with("atctg ")) {
    setRepeatedChat(settings.worldChatText, settings.worldChatOn, argument("atctg "), "ModAutoChatTG",
                    "Tự động chat thế giới ");
  } else {
    // Tells the caller that the line was no command, so nothing was changed by it.
    return false;
  }
  return true;
}
