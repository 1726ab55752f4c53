// What NPCs and the server say and ask.

#include <algorithm>
#include <string>
#include <vector>

#include "automation/server_words.h"
#include "automation/travel/travel_controller.h"
#include "dispatch/dispatch_util.h"
#include "dispatch/handlers.h"
#include "net/npc_id.h"
#include "net/requests/request_service.h"
#include "net/session/message.h"
#include "panel/crystallizing.h"
#include "panel/panel_screen.h"
#include "play/info_ticker.h"
#include "play/world_screen.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "ui/input_dialog.h"
#include "ui/menu.h"
#include "ui/message_dialog.h"
#include "world/char/own_char.h"
#include "world/item/item.h"
#include "world/map_things.h"
#include "world/npc/npc_char.h"
#include "world/talk/menu_question.h"
#include "world/talk/npc_talk.h"
#include "world/talk/server_text.h"

namespace {

// Shows what NPCs and the server say or ask, and ties buttons to the requests that answer them.
// The handlers for NPC talk read the message, find the NPC by template or as the player's focus,
// and fill a menu or popup. Their commands carry plain numbers rather than the NPC: choose looks
// up the focused one when the button is pressed and does nothing if it is gone. A speaker who
// isn't found is replaced by makeAbsentNpc, which reads from the same message and so has to come
// after the other fields.
constexpr int LONG_LIFE = 100000;  // steps: until the player closes it

// All texts are created before the first is read, so count has to be limited by the caller, as
// onNpcSayOptions does with checkedCount.
std::vector<std::string> readTexts(ByteReader& in, size_t count) {
  std::vector<std::string> texts(count);
  for (auto& text : texts) text = in.readUTF();
  return texts;
}

// Somebody who isn't on this map speaks all the same.
NpcPtr makeAbsentNpc(int templateId, int x, int y, ByteReader& in) {
  const OwnChar& me = Char::getOwnChar();
  const int avatar = InfoTicker::info().faces[me.race][2];
  // Guards the template table: with 40 templates, 39 is known, while 40 and -3 give an NPC with
  // template id -1.
  const bool isKnown =
      templateId >= 0 && templateId < static_cast<int>(NpcChar::shared().npcTemplates.size());
  auto npc = std::make_shared<NpcChar>(isKnown ? templateId : -1, 0, x, y, isKnown ? templateId : 0, avatar);
  // The message may end with a face of its own, which replaces the one picked by race; whatever
  // stands before it must have been read by now.
  if (in.available() >= 2) npc->avatarId = in.readShort();
  if (templateId == NpcId::TUTOR) npc->charId = NpcId::TUTOR;
  return npc;
}

// The words may stand in any order, but they are compared exactly, upper and lower case included.
bool containsAll(const std::string& text, std::initializer_list<const char*> words) {
  return std::ranges::all_of(words, [&](const char* word) { return text.find(word) != std::string::npos; });
}

// The smith refuses because the item has all the stars that it can have: the automatic upgrade is done.
void checkCrystallizing(int templateId, const std::string& text, const std::vector<std::string>& options) {
  if (templateId != NpcId::CRYSTAL_SMITH || !containsAll(text, {"tối đa", "sao pha lê", "đạt"})) return;
  // The words in the text don't settle it alone: itemIsFull is called only when the smith still
  // lists an option with "Nâng cấp".
  const bool offersUpgrade =
      std::ranges::any_of(options, [](const auto& option) { return containsAll(option, {"Nâng cấp"}); });
  if (offersUpgrade) Crystallizing::instance().itemIsFull();
}

// While the server thinks, an empty popup stands over the NPC.
void choose(int choice, int option) {
  const NpcPtr npc = Char::getOwnChar().focus.npc.lock();
  if (!npc || !npc->tmpl) return;
  constexpr int popupSteps = 100;
  // The popup gets 100 steps instead of the LONG_LIFE of a real question, so an answer that never
  // comes doesn't leave it standing.
  MenuQuestion::instance().show("", popupSteps, npc);
  RequestService::instance().menu(npc->tmpl->id, choice, option);
}

CommandPtr plainChoice(const std::string& caption, int choice) {
  return std::make_shared<Command>(caption, [choice] { choose(choice, 0); });
}

// An entry of the NPC's own menu: the texts behind its caption are a menu of their own.
CommandPtr menuChoice(const std::vector<std::string>& texts, int choice) {
  // texts[0] must exist. For {"Shop", "Buy", "Sell"} at choice 2, Shop only opens the inner menu,
  // and Sell then sends choice 2 with option 1.
  if (texts.size() < 2) return plainChoice(texts[0], choice);
  return std::make_shared<Command>(texts[0], [texts, choice] {
    if (!Char::getOwnChar().focus.npc.lock()) return;
    std::vector<CommandPtr> options;
    for (size_t i = 1; i < texts.size(); i++) {
      const int option = static_cast<int>(i) - 1;
      options.push_back(std::make_shared<Command>(texts[i], [choice, option] { choose(choice, option); }));
    }
    emptyMenu().show(std::move(options));
  });
}

}  // namespace

void onNpcSay(Message& message) {
  ByteReader& in = message.reader();
  const int templateId = in.readShort();
  const std::string text = in.readUTF();
  server_words::hearDialog(text);  // some servers let the shopkeeper refuse
  NpcPtr npc = MapThings::instance().findNpc(templateId);
  if (!npc) npc = makeAbsentNpc(templateId, 0, 0, in);
  NpcTalk::instance().show(text, npc);
  PanelScreen::instance().hide();
}

void onNpcSayOptions(Message& message) {
  ByteReader& in = message.reader();
  const int templateId = in.readShort();
  const std::string text = in.readUTF();
  const auto options = readTexts(in, in.checkedCount(in.readByte(), 2));
  NpcPtr npc = Char::getOwnChar().focus.npc.lock();
  checkCrystallizing(templateId, text, options);
  // The player may have somebody else in focus than the speaker, so the template ids are compared
  // before the focused NPC is used.
  if (!npc || npc->templateId() != templateId) npc = makeAbsentNpc(templateId, -100, 100, in);
  emptyMenu();
  TravelController::instance().onNpcMenu();
  WorldScreen::instance().showNpcMenu(options, npc);
  MenuQuestion::instance().show(text, LONG_LIFE, npc);
}

// Speech over an NPC's head, without a box.
void onNpcBubble(Message& message) {
  const auto npc = MapThings::instance().findNpc(message.reader().readShort());
  const std::string text = message.reader().readUTF();
  if (npc) npc->say(text);
}

void onOpenUiMenu(Message& message) {
  ByteReader& in = message.reader();
  std::vector<CommandPtr> commands;
  // The number of a choice is its place in the list, taken before the entry is added. With three
  // captions from the message, the first entry of the NPC's template gets 3, and empty entries use
  // up no number.
  const auto place = [&] { return static_cast<int>(commands.size()); };
  while (in.available() > 0) commands.push_back(plainChoice(in.readUTF(), place()));
  const auto npc = Char::getOwnChar().focus.npc.lock();
  if (!npc) return;
  TravelController::instance().onNpcMenu();
  if (npc->tmpl) {
    for (const auto& entry : npc->tmpl->menus) {
      if (!entry.empty()) commands.push_back(menuChoice(entry, place()));
    }
  }
  emptyMenu().show(std::move(commands));
}

void onServerMenu(Message& message) {
  ByteReader& in = message.reader();
  // A text that isn't used, read to reach the count.
  in.readUTF();
  std::vector<CommandPtr> commands;
  for (int left = in.readByte(); left > 0; left--) {
    const std::string caption = in.readUTF();
    // The server names the id here, so the position doesn't matter and no focused NPC is needed.
    const int id = in.readShort();
    commands.push_back(
        std::make_shared<Command>(caption, [id] { RequestService::instance().serverMenu(id); }));
  }
  emptyMenu().showLocked(std::move(commands));
}

void onServerMenuOne(Message& message) { emptyMenu().show({plainChoice(message.reader().readUTF(), 0)}); }

void onInputPrompt(Message& message) {
  const std::string title = message.reader().readUTF();
  const int id = message.reader().readShort();
  const auto answer = [id] {
    GameCanvas& canvas = GameCanvas::instance();
    // The field is read when the player agrees, and before endDlg closes the dialog it belongs to.
    RequestService::instance().answerPrompt(id, canvas.inputDlg->textField.getText());
    canvas.endDlg();
  };
  const std::string& caption = TextTable::instance().captionAgree;
  GameCanvas::instance().inputDlg->show(title, std::make_shared<Command>(caption, answer),
                                        InputField::INPUT_ANY);
}

void onPanelConfirm(Message& message) {
  ByteReader& in = message.reader();
  const int kind = in.readByte(), index = in.readShort();
  GameCanvas::instance().startYesNoDlg(in.readUTF(), [=] {
    constexpr int confirmed = 1;
    GameCanvas::instance().endDlg();
    RequestService::instance().sellItem(confirmed, kind, index);
  });
  // What lies there now is meant.
  const auto thing = [=] {
    const ItemPtr item = Char::getOwnChar().itemAt(kind, index);
    return item ? item->templateId() : -1;
  };
  // asked is fixed now, while thing() looks again at each call. The request names just a place, so
  // if template 12 lay there and 30 does later, isMeant returns false; an empty place counts as
  // -1.
  GameCanvas::instance().msgDlg->isMeant = [=, asked = thing()] { return thing() == asked; };
}

// A long text with a face beside it, and perhaps a link.
void onNpcPopup(Message& message) {
  ByteReader& in = message.reader();
  GameCanvas::instance().endDlg();
  GameCanvas::instance().waitingPicture = false;  // it would hide why a login is refused
  const int avatarId = in.readShort();
  const std::string text = in.readUTF();
  const int buttons = in.readByte();
  if (buttons == 1) {
    // Kept in a variable because the link comes before the last text, and two reads among the
    // arguments could run in either order.
    const std::string url = in.readUTF();
    ServerText::instance().showWithLink(text, avatarId, url, in.readUTF());
  } else {
    ServerText::instance().show(text, avatarId);
  }
}

void onPlayerInvite(Message& message) {
  ByteReader& in = message.reader();
  const int kind = in.readByte(), charId = in.readInt();
  // Dropped, but it stands between charId and the text.
  in.readInt();
  WorldScreen::instance().showChallengeInvite(charId, in.readUTF(), kind);
}

void onYesNoQuestion(Message& message) {
  ByteReader& in = message.reader();
  const std::string text = in.readUTF();
  const int first = in.readInt();
  WorldScreen::instance().showServerPrompt(text, first, in.readInt());
}

// A question whose answer the server doesn't want to know.
void onServerConfirm(Message& message) {
  ByteReader& in = message.reader();
  auto& canvas = GameCanvas::instance();
  // The menu goes even when the byte below means that no question is shown.
  canvas.menu->drop();
  if (in.readByte() != 0) return;
  const auto close = [] { GameCanvas::instance().endDlg(); };
  canvas.startYesNoDlg(in.readUTF(), close, close);
  canvas.msgDlg->center = std::make_shared<Command>("", close);  // the middle key answers too
}
