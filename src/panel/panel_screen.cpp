/*
 * Runs a panel from show() until it has closed. In each step updateSelection() serves the page,
 * then the delay after opening, the sliding, the scrolling and the chosen row. Closing takes
 * several steps: slideOut() leaves the page and raises a flag, slide() moves the panel out, and
 * finishClosing() hides it and runs the action that was waiting. hideNow() does without the motion
 * and the action. The main and the second panel are separate objects with common state in
 * shared().
 */
#include "panel/panel_screen.h"

#include <cstdlib>
#include <utility>

#include "automation/mod_actions.h"
#include "base/client.h"
#include "base/drop_oldest.h"
#include "base/process.h"
#include "clan/clan_icon_dialog.h"
#include "clan/clan_message.h"
#include "panel/combine_effect.h"
#include "panel/panel_prompts.h"
#include "sound/sound_cues.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"
#include "world/char/own_char.h"
#include "world/item/item.h"
#include "world/talk/speech_line.h"

namespace {
// Counted down by updateMotion(); until it reaches 0, goBack() and hide() don't close the panel.
constexpr int OPEN_DELAY = 20;
constexpr size_t MOST_MESSAGES = 20;  // of people whom the player knows, and as many of others
}  // namespace

PanelScreen::Shared& PanelScreen::shared() { return perClient<Shared>(); }

PanelScreen& PanelScreen::instance() { return madeOnFirstUse(shared().main); }

void PanelScreen::loadImages() {
  const auto load = [](const char* name) { return Image::loadX4(std::string("/mainImage/") + name); };
  Shared& images = shared();
  images.moneyImage = load("myTexture2dimgMoney.png");
  images.goldBarImage = load("thoivang.png");
  images.gemImage = load("myTexture2dimgDiamond.png");
  images.lockedGemImage = load("luongkhoa.png");
  images.upArrowImage = load("myTexture2dup.png");
  images.downArrowImage = load("myTexture2ddown.png");
  images.newImage = load("new.png");
  images.ticketImage = load("ticket12.png");
}

PanelScreen::PanelScreen() : info(*this), closeCommand(std::make_shared<Command>("", [this] { goBack(); })) {
  closeCommand->image = Image::loadX4("/mainImage/myTexture2dbtX.png");
  closeCommand->closeStyle = true;
  closeCommand->playsClickSound = false;
}

PanelScreen::~PanelScreen() = default;

bool PanelScreen::isMain() const { return shared().main.get() == this; }

void PanelScreen::openClanIconChooser(const std::string& newClanName) {
  if (!iconDialog) iconDialog = std::make_shared<ClanIconDialog>();
  iconDialog->clanName = newClanName;
  iconDialog->show();
  PanelPrompts::instance().hide();
}

// Needs the frame that open() has laid out, to place the close button.
void PanelScreen::show() {
  closeCommand->x = frameX + frameWidth - 21;
  closeCommand->y = 3;
  openDelay = OPEN_DELAY;
  isShown = true;
  closing = closeAsked_ = false;
  afterClose_ = nullptr;
  SoundCues::instance().cuePanelOpen();
}

// Trades and other pages wait in separate slots, so neither pushes out the other; within a slot
// the newer request replaces the older.
void PanelScreen::showForServer(Type wanted) {
  (wanted == TYPE_TRADE ? login().waitingTrade : login().waitingPage) = wanted;
  showWaitingPage();
}

void PanelScreen::showWaitingPage() {
  std::optional<Type>& next = login().waitingTrade ? login().waitingTrade : login().waitingPage;
  // During a trade only another trade may come up; otherwise a page waits until the player has
  // finished writing.
  const bool mustWait = isTrading() ? next != TYPE_TRADE : PanelPrompts::isPlayerWriting();
  if (!next || mustWait) return;
  open(*std::exchange(next, std::nullopt));
  show();
}

void PanelScreen::goBack() {
  if (isLeaving()) return;
  const auto second = shared().second;  // keeps it until the end: it may be this one
  if (openDelay > 0) {
    // The action is dropped, not put off: it won't run when the panel closes later.
    afterClose_ = nullptr;
    return;
  }
  GameCanvas::instance().clickIsDone();
  if (afterClose_) {
    slideOut();
  } else {
    page().goBack();
  }
}

void PanelScreen::hide() {
  closing = false;
  if (openDelay == 0) hideNow();
}

void PanelScreen::hideNow() {
  if (isShown) GameCanvas::instance().clickIsDone();
  const auto second = shared().second;  // keeps it until the end: it may be this one
  leave();
  closed();
  forgetPerson();
}

// Returns null while the panel has only just opened. Otherwise the result stores the action and
// goes back; since afterClose_ is then set, goBack() closes the panel instead of asking the page,
// and the action runs once the panel has slid out.
std::function<void()> PanelScreen::closingThen(std::function<void()> action) {
  if (openDelay > SHOWN_BEFORE) return nullptr;
  return [this, action = std::move(action)] {
    afterClose_ = action;
    goBack();
  };
}

std::function<void()> PanelScreen::closingAndGo(std::function<void()> go) {
  return closingThen([go = std::move(go)] {
    // Asked when the panel has closed, as he may have died since choosing.
    if (Char::getOwnChar().isDead()) return;
    go();
  });
}

void PanelScreen::closeForServer() {
  // A request within the opening delay is remembered, and updateMotion() carries it out when the
  // delay ends.
  closeAsked_ = openDelay > 0;
  if (!closeAsked_) goBack();
}

// Every page is left through here. What lies over it ends; the kind settles what it has begun, such as a
// trade, when another kind comes or the panel closes.
void PanelScreen::leave(std::optional<Type> next) {
  // Runs before the caller changes type, which settle() still reads. Opening the same kind again
  // settles nothing, so a trade that reopens isn't cancelled.
  if (isOpen() && next != type) settle();
  PanelPrompts::instance().hide();
  closeRowMenu();
  infoPopup = nullptr;
  GameCanvas::instance().clearPointerEvents();
  GameCanvas::instance().clearKeyPressed();
  listPressed = false;
  dropChoice();
  if (isMain()) {
    CombineEffect::instance().end();
    iconDialog = nullptr;
    Char::getOwnChar().triedOn = {-1, -1, -1, -1};
  }
  if (!isMain() && next) return;  // the second panel opens its first page
  // This can destroy the second panel while one of its own methods runs, hence the local copies in
  // goBack() and hideNow().
  shared().second = nullptr;
  shared().secondFocused = false;
}

// A menu whose entry is just being performed closes by itself.
void PanelScreen::closeRowMenu() {
  Menu& menu = *GameCanvas::instance().menu;
  const CommandPtr first = shared().rowMenu.lock();
  // The menu also serves others, so it is dropped only if its first command is the one that
  // showRowMenu() noted.
  if (first && !menu.commands.empty() && menu.commands.front() == first && !menu.isPerforming()) menu.drop();
}

void PanelScreen::slideOut() {
  leave();
  closing = true;
}

void PanelScreen::updateSelection() {
  keepInList();
  page().update();
  if (iconDialog && iconDialog->showing) {
    iconDialog->update();
    return;
  }
  updateMotion();
  updateChoice();
  for (const ClanMessagePtr& message : ClanMessage::shared().board) message->updateAge();
  if (isMain()) CombineEffect::instance().update();
}

void PanelScreen::updateMotion() {
  if (openDelay > 0 && --openDelay == 0 && closeAsked_) goBack();
  slide();
  const int gone = contentWidth - 10;
  if (slideTarget >= gone && slideOffset >= gone) finishClosing();
  updateScroll();
}

// Each step covers about half of the way left: from 172 to 0 the offset goes to 86, 43, 22, 12 and
// then 6, which is less than 10 away and snaps to 0. A press on the list holds the motion.
void PanelScreen::slide() {
  if (slideTarget != slideOffset && !listPressed) {
    const int step = slideFraction_ + 4 * (slideTarget - slideOffset);
    slideOffset += step >> 3;
    slideFraction_ = step & 15;
  }
  if (std::abs(slideTarget - slideOffset) < 10) slideOffset = slideTarget;
  if (std::exchange(closing, false)) slideTarget = contentWidth;
  if (MachineSettings::instance().hideNotch) slideOffset = slideTarget;
}

// The automation rolls for an innate skill only while the panel is open.
void PanelScreen::closed() {
  isShown = false;
  if (isMain()) ModActions::instance().endRoll();
}

void PanelScreen::finishClosing() {
  closed();
  // Taken out before it runs, so that it can open or close panels itself. The person is forgotten
  // afterwards, as the action may still look at targetChar.
  if (const auto action = std::exchange(afterClose_, nullptr)) action();
  forgetPerson();
}

void PanelScreen::forgetPerson() {
  commandList.clear();
  targetChar = nullptr;
}

void PanelScreen::showRowMenu(std::vector<CommandPtr> commands) {
  if (!commands.empty()) shared().rowMenu = commands.front();
  GameCanvas::instance().menu->showAt(std::move(commands), frameX,
                                      contentY + rowTop(selectedRow) + rowHeight - scrollY);
}

void PanelScreen::showItemMenu(const ItemPtr& item, std::vector<CommandPtr> commands) {
  Char::getOwnChar().triedOn.change(item->preview);
  showRowMenu(std::move(commands));
  info.showItem(*item);
}

void PanelScreen::addMessage(std::shared_ptr<SpeechLine> line) {
  auto& messages = login().messages;
  messages.insert(messages.begin(), std::move(line));
  const auto isOther = [known = messages.front()->isFromKnown](const auto& each) {
    return each->isFromKnown != known;
  };
  // Messages from known people and from others are counted apart. With 20 from known people and 3
  // others, one more from a known person makes 24 - 3 = 21, which is over the limit.
  const size_t others = std::ranges::count_if(messages, isOther);
  if (messages.size() - others > MOST_MESSAGES) dropOldest(messages, isOther);
}
