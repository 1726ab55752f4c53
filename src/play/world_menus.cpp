/*
 * Builds the commands of the player, death and NPC menus and the timed questions, and sends what
 * is chosen to the server. Choices run later than they are built, so they mostly carry ids and not
 * objects, and those about a player look that player up again. Server questions, challenges and
 * trade invitations all pass through showPrompt(), which keeps one open prompt in timedPrompt;
 * tapInvitation() and answerNewest() perform its accept command.
 */
#include <algorithm>

#include "net/clan_role.h"
#include "net/fight_mode.h"
#include "net/npc_id.h"
#include "net/requests/request_service.h"
#include "net/skill_kind.h"
#include "net/task_id.h"
#include "net/team_flag.h"
#include "net/trade_step.h"
#include "panel/panel_screen.h"
#include "play/info_ticker.h"
#include "play/timed_prompt.h"
#include "play/world_screen.h"
#include "texts/text_table.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"
#include "world/char/clan.h"
#include "world/char/own_char.h"
#include "world/map_things.h"
#include "world/npc/npc_char.h"
#include "world/skill/skill.h"
#include "world/talk/menu_question.h"
#include "world/talk/private_chat.h"
#include "world/tasks/task.h"

// Menus, questions and invitations, and what their choices do.

namespace {

// What is asked of another player, and the answer.
enum Step { ASK = 0, ACCEPT = 1 };

// Stands in the first argument of answerQuestion(), where showServerPrompt() sends 1 for yes and 2
// for no.
constexpr int INVITE_TO_CLAN = 0;

RequestService& requests() { return RequestService::instance(); }
GameCanvas& canvas() { return GameCanvas::instance(); }

// An NPC that asked about an item on the ground picks it up on a yes.
void answerNpc(int templateId, int itemId, int choice) {
  MenuQuestion::instance().drop();
  // Item id 0 means an ordinary menu, whose choice goes to the server as it is. With an item only
  // choice 0, the yes, sends something; any other just drops the question.
  if (itemId == 0) {
    requests().npcOption(templateId, choice);
  } else if (choice == 0) {
    requests().pickItem(itemId);
  }
}

// The commands about one player. They do nothing when that player has left meanwhile.
class PlayerMenu {
 public:
  PlayerMenu(std::vector<CommandPtr>& commands, const Char& player)
      : commands_(commands), id_(player.charId) {
    // The list belongs to the panel and is only borrowed, so creating a PlayerMenu already removes
    // the commands of the player before.
    commands_.clear();
  }

  template <class Request>
  void add(const std::string& caption, Request request) {
    // Copies the id and captures nothing of this object, because the commands stay in the panel's
    // list after the PlayerMenu is gone.
    commands_.push_back(std::make_shared<Command>(caption, [id = id_, request] {
      if (MapThings::instance().findChar(id)) request(id);
    }));
  }

 private:
  std::vector<CommandPtr>& commands_;
  const int id_;
};

}  // namespace

void WorldScreen::openPlayerMenu() {
  const CharPtr player = Char::getOwnChar().focus.character.lock();
  if (!player) return;
  buildPlayerMenu();
  PanelScreen& panel = PanelScreen::instance();
  panel.targetChar = player;
  panel.open(PanelScreen::TYPE_COMMANDS);
  panel.show();
  requests().viewPlayer(player->charId);
  requests().requestPlayerActions(player->charId);
}

void WorldScreen::buildPlayerMenu() {
  // Striking and held keys end here before any check, so they do so even when no player is in
  // focus.
  Char::getOwnChar().goesOnStriking = false;
  canvas().clearKeyHold();
  const OwnChar& own = Char::getOwnChar();
  const CharPtr player = own.focus.character.lock();
  if (!player || player->charId < 0 || own.charId < 0) return;
  auto& commands = PanelScreen::instance().commandList;
  // A filled list for the same player is kept. Tasks, clan and skill levels are therefore looked
  // at only when the list is built, not each time it is opened.
  if (!commands.empty() && menuPlayer_ == player) return;
  menuPlayer_ = player;
  PlayerMenu menu(commands, *player);

  const TextTable& texts = TextTable::instance();
  const auto& captions = texts.charMenuActions;
  // Indexes into captions: FIGHT 0, SPAR 1, FRIEND 3 and INVITE 4, so they must keep step with the
  // order of that text list.
  enum { FIGHT, SPAR, FRIEND = 3, INVITE };
  const int taskId = own.currentTaskId();
  const bool isDead = player->state == CharState::Dead;
  if (taskId >= TaskId::COMPANY) {
    menu.add(captions[FRIEND], [](int id) { KnownPeople::instance().befriend(id); });
    menu.add(texts.tradeCaption, [](int id) { requests().trade(TradeStep::INVITE, id); });
  }
  if (own.clan && own.clanPosition <= ClanRole::DEPUTY && player->clanId == -1) {
    menu.add(captions[INVITE], [](int id) { requests().answerQuestion(INVITE_TO_CLAN, id, -1, -1); });
  }
  if (taskId >= TaskId::DUELS && !player->isDown()) {
    menu.add(captions[FIGHT], [](int id) { requests().answerInvite(ASK, FightMode::DUEL, id); });
  }
  if (taskId >= TaskId::DUELS && !isDead && own.clan && own.clan->id == player->clanId) {
    menu.add(captions[SPAR], [](int id) { requests().answerInvite(ASK, FightMode::TRAINING, id); });
  }
  if (!own.charClass) return;
  for (const SkillTemplate* tmpl : own.charClass->templates) {
    Skill* const skill = own.skillOfTemplate(*tmpl);
    if (!skill || tmpl->kind != SkillKind::FOR_OTHERS || skill->level <= 0) continue;
    // The id only serves the check in add() that the player is still there; the skill is not told
    // it. The plain pointer must stay valid as long as the command is in the list.
    menu.add(tmpl->name, [skill](int) { instance().focusActions.useSkillNow(skill); });
  }
}

void WorldScreen::openMainPanel() {
  PanelScreen::instance().open(PanelScreen::TYPE_CHARACTER);
  PanelScreen::instance().show();
}

void WorldScreen::showDeathMenu() {
  const auto& captions = TextTable::instance().deathMenu;
  // The choices begin at caption 1, and the first has no action, so taking it sends no request.
  canvas().menu->show({std::make_shared<Command>(captions[1], nullptr),
                       std::make_shared<Command>(captions[2], [] { requests().returnTownDead(); }),
                       std::make_shared<Command>(captions[3], [] { requests().reviveHere(); })});
}

NpcPtr WorldScreen::makeTutor() {
  // Keeps the index into the faces within three rows: a race of 5 would take row 2.
  const int race = std::clamp(Char::getOwnChar().race, 0, 2);
  return std::make_shared<NpcChar>(NpcId::TUTOR, 0, -100, -100, NpcId::TUTOR,
                                   InfoTicker::info().faces[race][2]);
}

void WorldScreen::showNpcMenu(const std::vector<std::string>& texts, const NpcPtr& npc) {
  std::vector<CommandPtr> commands;
  for (const std::string& text : texts) {
    // Counted before the command is added, so the first text is choice 0, which answerNpc() takes
    // as the yes for an item.
    const int choice = static_cast<int>(commands.size());
    commands.push_back(std::make_shared<Command>(
        text, [id = npc->templateId(), item = npc->confirmItemId, choice] { answerNpc(id, item, choice); }));
  }
  canvas().menu->show(std::move(commands));
}

void WorldScreen::showPrompt(const std::string& text, const std::string& yes, const std::string& no,
                             std::function<void(bool)> answer) {
  const auto command = [&answer](const std::string& caption, bool isYes) {
    // Holds its own copy of answer, because the reference in the outer lambda ends with this call
    // while the command lives on.
    return std::make_shared<Command>(caption, [answer, isYes] {
      // Emptied before the answer runs, so that a prompt opened by the answer is not wiped out
      // again.
      instance().timedPrompt = nullptr;
      answer(isYes);
    });
  };
  timedPrompt = std::make_shared<TimedPrompt>(text, command(yes, true), command(no, false));
}

void WorldScreen::showServerPrompt(const std::string& text, int first, int second) {
  const TextTable& texts = TextTable::instance();
  showPrompt(text, texts.captionYes, texts.captionNo, [first, second](bool isYes) {
    canvas().closeQuestion();
    // first and second go back as they came; -1 fills the place that carries a player's id in a
    // clan invitation.
    requests().answerQuestion(isYes ? 1 : 2, -1, first, second);
  });
}

void WorldScreen::showChallengeInvite(int charId, const std::string& text, int kind) {
  if (!MapThings::instance().findChar(charId) || (kind != FightMode::DUEL && kind != FightMode::TRAINING))
    return;
  const TextTable& texts = TextTable::instance();
  showPrompt(text, texts.captionOk, texts.captionClose, [charId, kind](bool isYes) {
    // A no sends nothing; it only closes the prompt, unlike in showServerPrompt(), where both
    // answers are sent.
    if (!isYes) return;
    canvas().closeQuestion();
    requests().answerInvite(ACCEPT, kind, charId);
    if (kind == FightMode::DUEL) Char::getOwnChar().reportPlace();
  });
}

void WorldScreen::showTradeInvite(int charId) {
  const CharPtr inviter = MapThings::instance().findChar(charId);
  if (!inviter) return;
  const TextTable& texts = TextTable::instance();
  showPrompt(inviter->name + texts.wantsToTrade, texts.captionYes, texts.captionNo, [charId](bool isYes) {
    if (!isYes) return;
    canvas().closeQuestion();
    requests().trade(TradeStep::ACCEPT_INVITATION, charId);
  });
}

void WorldScreen::setHeadIcon(int charId, int flag) {
  const auto& icons = instance().flagImages;
  // Searched from the back, so the entry added last wins among equal keys. The flag is narrowed to
  // a signed byte to match: 200 is looked up as -56.
  const auto found = std::find_if(icons.rbegin(), icons.rend(), [flag](const HeadIconEntry& icon) {
    return icon.key == static_cast<int8_t>(flag);
  });
  // Without the picture it is only requested and the character keeps its icon, so this has to be
  // called again once the entry is there.
  if (found == icons.rend()) return requests().npcService(FlagStep::PICTURE, flag);
  if (const CharPtr character = MapThings::instance().findAnyChar(charId))
    character->flagIcon = found->imageId;
}

// True while the finger is on the button, so that nothing under it is pressed.
bool WorldScreen::tapInvitation() {
  // A copy of the pointer, because accept empties timedPrompt and could otherwise destroy the
  // command while it is running.
  const auto prompt = timedPrompt;
  if (!prompt || prompt->isNew()) return false;
  if (prompt->accept->takeTap()) {
    prompt->accept->perform();
    return true;
  }
  // A click on the prompt beside its accept button neither accepts nor declines; it is just
  // swallowed.
  if (canvas().isClickIn(prompt->x, prompt->y, prompt->width, prompt->height)) {
    canvas().clearPointerEvents();  // who taps the question must not be led away
    return true;
  }
  return prompt->accept->focused && canvas().pointerClick;
}
