/*
 * Turns a typed line into an order by trying four vocabularies in turn: the switches, the music
 * words, the debug words and finally the words that take a value. The first three must match the
 * whole line, the last only its beginning. A line that fits none gives false and changes nothing.
 * The words with a value hand the trimmed rest to a plain function, which sets, stores or sends
 * it. The help is put together from the tables that are searched, so a new entry there works and
 * is explained at once.
 */
#include "play/mod/chat_words.h"

#include <algorithm>

#include "automation/mod_settings.h"
#include "automation/numbers.h"
#include "base/process.h"
#include "base/record_store.h"
#include "client/game_app.h"
#include "engine/platform.h"
#include "engine/utf8.h"
#include "net/requests/request_service.h"
#include "panel/panel_lists.h"
#include "play/mod/shortcut_keys.h"
#include "play/mod/switches.h"
#include "sound/music_player.h"
#include "sound/sound_func.h"
#include "texts/mod_texts.h"
#include "texts/text_table.h"
#include "world/talk/notice.h"

namespace {

bool isSecondClient() { return Client::current().isSecond(); }

// The same text once more ends the repeated chat, and so does none.
void setRepeatedChat(std::string& text, bool& on, const std::string& wanted, const char* record,
                     const char* name, const char* help) {
  // While the chat is off, an empty text shows the help and leaves the stored text alone.
  if (wanted.empty() && !on) return notify(help);
  // Has to be worked out before the old text is overwritten. With "hi" running, "hi" turns the
  // chat off and "ho" goes on with the new text. The text is kept when it goes off, so "hi" a
  // third time turns it on again.
  on = !wanted.empty() && !(on && text == wanted);
  text = wanted;
  RecordStore::saveString(record, wanted);
  notify(std::string(name) + ModTexts::state(on) + (on ? ", gõ lại để tắt" : ""));
}

void repeatChat(const std::string& text) {
  ModSettings& settings = ModSettings::instance();
  setRepeatedChat(settings.autoChatText, settings.autoChatOn, text, "ModAutoChat", "Tự động chat ",
                  "Chat atc X để cài nội dung chat");
}

void repeatWorldChat(const std::string& text) {
  ModSettings& settings = ModSettings::instance();
  setRepeatedChat(settings.worldChatText, settings.worldChatOn, text, "ModAutoChatTG",
                  "Tự động chat thế giới ", "Chat atctg X để cài nội dung chat thế giới");
}

void changeZone(const std::string& text) {
  // What isn't a number becomes -1 and fails the range check, so nothing is sent.
  const int zone = parseInt(text).value_or(-1);
  if (zone >= 0 && zone <= 127) RequestService::instance().changeZone(zone);
}

struct MusicWord {
  std::string_view word;
  const char* help;
  void (*act)();
};
constexpr MusicWord MUSIC_WORDS[] = {
    {"nsong", "Bài hát tiếp theo", [] { MusicPlayer::instance().step(1); }},
    {"psong", "Bài hát trước", [] { MusicPlayer::instance().step(-1); }},
    {"pause", "Tạm dừng nhạc", [] { SoundFunc::instance().togglePause(); }},
};

struct ValueWord {
  std::string_view word;  // up to the value
  const char* help;
  void (*act)(const std::string& value);
  bool takesText = false;  // else only a number makes it an order: "k biết" is chat
};
constexpr ValueWord VALUE_WORDS[] = {
    {"k ", "Chuyển khu X", changeZone},
    {"s ", "Tốc độ game X", [](const std::string& value) { ModSettings::instance().setGameSpeed(value); }},
    {"c ", "Tốc độ chạy X", [](const std::string& value) { ModSettings::instance().setRunSpeed(value); }},
    {"atc ", "Tự động chat nội dung X", repeatChat, true},
    {"atctg ", "Tự động chat thế giới nội dung X", repeatWorldChat, true},
};

// What a tester needs; no help tells of it.
bool performDebugWord(std::string_view line) {
  if (isSecondClient()) return false;
  MachineSettings& machine = MachineSettings::instance();
  if (line == "_rint_") {
    // This setting is stored and followed by a request to restart; the debug mode below only
    // changes in memory here.
    machine.intAmounts = !machine.intAmounts;
    ModSettings::instance().saveSettings();
    GameApp::instance().askForRestart(TextTable::instance().errorRestart);
  } else if (line == "debug") {
    machine.debugMode = !machine.debugMode;
    notify(std::string("Debugging Mode: ") + (machine.debugMode ? "ON" : "OFF"));
  } else {
    return false;
  }
  return true;
}

}  // namespace

bool ModController::performWord(const std::string& line) {
  if (line.empty()) return false;
  const auto each = std::ranges::find(switches(), std::string_view(line), &Switch::chatWord);
  if (each != switches().end()) {
    each->press();
    return true;
  }
  const auto song = std::ranges::find(MUSIC_WORDS, std::string_view(line), &MusicWord::word);
  // In the second client these words are no order, and the help leaves them out.
  if (song != std::end(MUSIC_WORDS) && !isSecondClient()) {
    song->act();
    return true;
  }
  if (performDebugWord(line)) return true;
  // The added space lets a bare word match its entry: "atc" becomes "atc ". "atctg hi" can't match
  // "atc ", since a "t" stands where the space should be.
  const std::string spaced = line + " ";  // "atc" alone is an order, too
  const auto begins = [&](const ValueWord& each) { return spaced.starts_with(each.word); };
  const auto valued = std::ranges::find_if(VALUE_WORDS, begins);
  if (valued == std::end(VALUE_WORDS)) return false;
  const std::string value = trim(spaced.substr(valued->word.size()));
  if (!valued->takesText && !parseInt(value)) return false;
  valued->act(value);
  return true;
}

std::string ModController::help() const {
  std::string help;
  const auto add = [&](std::string_view word, const char* text) {
    help += (help.empty() ? "- " : "\n- ") + std::string(word) + ": " + text;
  };
  for (const Switch& each : switches()) {
    // A switch without a help text still works as a chat word but stays unlisted.
    if (each.help) add(each.chatWord, each.help);
  }
  for (const MusicWord& each : MUSIC_WORDS) {
    if (!isSecondClient()) add(each.word, each.help);
  }
  for (const ValueWord& each : VALUE_WORDS) add(std::string(each.word) + "X", each.help);
  return help;
}

void ModController::showHelp() const {
  auto& notices = PanelLists::instance().notices;
  notices.clear();
  notices.push_back({-1, "Lệnh chat", help(), true});
  // The keys are explained only where the device isn't a phone.
  if (!engine::phone().isPhone) notices.push_back({-2, ModTexts::SHORTCUTS, shortcutHelp(), true});
}
