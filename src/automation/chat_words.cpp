/*
 * Carries out a chat line that is a command and tells by its result whether it was one. A line is
 * compared with the words of the switches first, then with the fixed music and debug words, and
 * last with the prefixes that take an argument. Changes go to ModSettings, the sound classes,
 * ServerProfile or straight to the server.
 */
#include "automation/chat_words.h"

#include <algorithm>

#include "app/game_app.h"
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

namespace {

bool isSecondClient() { return Client::current().isSecond(); }

// The same text once more ends the repeated chat.
void setRepeatedChat(std::string& text, bool& on, const std::string& wanted, const char* record,
                     const char* name) {
  // Compares with the old text, so it must come before the assignment below. While "a" is
  // repeated, "a" turns the chat off, but "b" keeps it on with the new text.
  on = !(on && text == wanted);
  text = wanted;
  RecordStore::saveString(record, wanted);
  notify(std::string(name) + switchText(on) + (on ? ", gõ lại để tắt" : ""));
}

void changeZone(const std::string& text) {
  // Text that is no number becomes -1 and fails the range test, so it is ignored like 128 would
  // be, without a notice.
  const int zone = parseInt(text).value_or(-1);
  if (zone >= 0 && zone <= 127) RequestService::instance().changeZone(zone);
}

bool performMusicWord(std::string_view line) {
  // In the second client these words aren't commands: false lets performWord go on to the
  // prefixes.
  if (isSecondClient()) return false;
  if (line == "nsong") {
    MusicPlayer::instance().step(1);
  } else if (line == "psong") {
    MusicPlayer::instance().step(-1);
  } else if (line == "pause") {
    SoundFunc::instance().togglePause();
  } else {
    return false;
  }
  return true;
}

// What a tester needs; no help tells of it.
bool performDebugWord(std::string_view line) {
  if (isSecondClient()) return false;
  if (line == "_rint_") {
    ServerProfile::intAmounts = !ServerProfile::intAmounts;
    // The flipped flag is saved before the restart is asked for, as a restart would otherwise lose
    // it.
    ModSettings::instance().saveSettings();
    GameApp::instance().askForRestart(TextTable::instance().errorRestart);
  } else if (line == "debug") {
    ServerProfile::debugMode = !ServerProfile::debugMode;
    notify(std::string("Debugging Mode: ") + (ServerProfile::debugMode ? "ON" : "OFF"));
  } else {
    return false;
  }
  return true;
}

}  // namespace

bool ModController::performWord(const std::string& line) {
  if (line.empty()) return false;
  // The whole line must equal the word. Switches come first, so one that took "pause" as its word
  // would hide the music command.
  const auto each = std::ranges::find(switches(), std::string_view(line), &Switch::chatWord);
  if (each != switches().end()) {
    each->press();
    return true;
  }
  if (performMusicWord(line) || performDebugWord(line)) return true;
  ModSettings& settings = ModSettings::instance();
  const auto argument = [&](std::string_view prefix) { return GameUtil::replace(line, prefix, ""); };
  // The space belongs to the prefix: "k 5" leaves "5", while "k5" is no command. It also keeps
  // "atc " and "atctg " apart, whatever the order of the tests.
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
    return false;
  }
  return true;
}
