/*
 * Keeps the bean count and countdown of a tree between messages from the server. Each update takes
 * off the elapsed seconds, asks the server for news when the time is up, refreshes the info box
 * and drops one bean if a harvest is running. takeCount(), restartCountdown() and startHarvest()
 * bring in the server's values and set refreshText so that the box is laid out again.
 */
#include "world/npc/bean_tree.h"

#include <algorithm>

#include "graphics/anchor.h"
#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "graphics/text_font.h"
#include "net/anim_id.h"
#include "net/requests/request_service.h"
#include "net/task_id.h"
#include "net/tree_step.h"
#include "sound/sound_cues.h"
#include "texts/text_table.h"
#include "texts/times.h"
#include "ui/command.h"
#include "ui/game_canvas.h"
#include "world/char/own_char.h"
#include "world/effects/anim_effect.h"
#include "world/map/hint_popup.h"
#include "world/tasks/task.h"

namespace {

struct Pictures {
  ImagePtr bean = Image::loadX4("/mainImage/myTexture2dhatdau.png");
};

}  // namespace

BeanTree::BeanTree(int index, int state, int x, int y, int templateId, int avatarId)
    : NpcChar(index, state, x, y, templateId, avatarId) {}

void BeanTree::setUp() {
  infoBox_ = std::make_shared<HintPopup>("", 0, 0);
  infoBox_->groundY = y;
  // Choosing the box only sends the harvest request; the count here changes once startHarvest() or
  // takeCount() is called.
  infoBox_->command =
      std::make_shared<Command>("", [] { RequestService::instance().requestMagicTree(TreeStep::HARVEST); });
  HintPopup::add(infoBox_);
}

void BeanTree::startHarvest(int beansLeft, int seconds) {
  secondsLeft = seconds;
  second_.start();
  refreshText = true;
  // If there are no beans to drop, the new count is taken over at once. Otherwise harvestOne()
  // counts down to it.
  if (beansLeft >= beans)
    beans = beansLeft;
  else
    harvesting_ = true;
  beansAfterHarvest_ = beansLeft;
}

void BeanTree::takeCount(int beansNow, int most, int seconds) {
  beans = beansNow;
  maxBeans = most;
  harvesting_ = false;
  restartCountdown(seconds);
}

void BeanTree::restartCountdown(int seconds) {
  secondsLeft = seconds;
  second_.start();
  refreshText = true;
}

bool BeanTree::isGrowing() const { return beans < maxBeans || upgrading; }

void BeanTree::update() {
  secondsLeft = std::max(0, secondsLeft - second_.take());
  updateRequest();
  if (infoBox_) updateInfoBox();
  if (harvesting_) harvestOne();
  NpcChar::update();
}

// Whenever a countdown has run out, the server knows more.
void BeanTree::updateRequest() {
  // This has to come before upgrading is cleared: a full tree counts as growing only through that
  // flag, so the end of its upgrade would go unasked.
  if (secondsLeft == 0 && isGrowing()) requestPending_ = true;
  if (secondsLeft == 0) upgrading = false;
  // The delay counts only while a request is pending, and the request goes out on the twentieth
  // such update. A tree still short of beans at 0 seconds then asks again every 20 updates until a
  // new countdown arrives.
  if (!requestPending_ || ++requestDelay_ < 20) return;
  requestDelay_ = 0;
  requestPending_ = false;
  RequestService::instance().requestMagicTree(TreeStep::LOOK);
}

void BeanTree::updateInfoBox() {
  const Task* const task = getOwnChar().task.get();
  // The box stays hidden through steps 0 to 3 of the first lesson.
  const bool isTooEarly = task && task->taskId == TaskId::FIRST_LESSON && task->step < 4;
  infoBox_->visible = !isTooEarly && !harvesting_;
  const TextTable& texts = TextTable::instance();
  const std::string time = remainingText(secondsLeft);
  const std::string count = std::to_string(beans) + "/" + std::to_string(maxBeans);
  if (refreshText) {
    refreshText = false;
    const int top = y - SmallImageTable::sizeOf(treeImageId).height - 20;
    if (isGrowing() || harvesting_)
      infoBox_->setLines({upgrading ? texts.beanUpgrading : count, time}, x, top);
    else
      infoBox_->setLines({texts.beanHarvestable, count}, x, top);
  }
  // While the tree grows, the time is the last line of the box and is replaced on each update
  // without a new layout. For a full tree the last line is the count, which must stay.
  if (isGrowing() && !infoBox_->lines.empty()) infoBox_->lines.back() = time;
}

// One bean a step drops from the tree.
void BeanTree::harvestOne() {
  // Places fill from index 0, so the bean that falls is the last one painted. With 0 beans the
  // unsigned value wraps to a huge number and the range check skips the effect.
  const size_t top = beans - 1;
  if (top < beanPlaces.size()) {
    const SmallImageTable::Size size = SmallImageTable::sizeOf(treeImageId);
    AnimEffect::atPoint(AnimId::FALLING_BEAN, x + beanPlaces[top].x - size.width / 2,
                        y + beanPlaces[top].y - size.height, 1);
  }
  --beans;
  if (everyNth(2)) SoundCues::instance().cueHpUp();
  // With 7 beans and 4 to remain, three updates bring the count to 6, 5 and 4, and the third ends
  // the harvest.
  if (beans > beansAfterHarvest_) return;
  refreshText = true;
  harvesting_ = false;
}

void BeanTree::paint(Canvas& g) {
  if (treeImageId == 0) return;
  SmallImageTable::paint(g, treeImageId, x, y, 0, Anchor::BOTTOM_CENTER);
  const SmallImageTable::Size size = SmallImageTable::sizeOf(treeImageId);
  // The tree is anchored at its bottom centre, while bean places count from its top left corner.
  const int left = x - size.width / 2, top = y - size.height;
  paintFocusArrow(g, x, top - 1);
  const TextFont& font = TextFont::smallYellow();
  font.drawStringOutlined(g, name, x, top - (isFocused() ? 20 : 17), TextFont::CENTER);
  // A negative count is raised to 0 before the cast, since it would otherwise become a huge
  // unsigned number.
  const size_t shown = std::min(static_cast<size_t>(std::max(0, beans)), beanPlaces.size());
  for (size_t i = 0; i < shown; ++i)
    g.drawImage(perClient<Pictures>().bean, left + beanPlaces[i].x, top + beanPlaces[i].y);
  paintTaskMarker(g, x + size.width / 2 + 5, y - 15);
}
