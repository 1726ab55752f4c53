/*
 * Holds the data of one collection card and prepares what the radar paints of it. The description
 * and options become a ready text block, which has to be built anew whenever something it shows
 * changes. Picture and sparkles are worked out while painting, from the game tick and a little
 * state in the card.
 */
#include "collection/info_entry.h"

#include <algorithm>
#include <array>
#include <utility>

#include "base/client.h"
#include "base/clock.h"
#include "base/game_util.h"
#include "graphics/canvas.h"
#include "graphics/effect_data.h"
#include "graphics/text_font.h"
#include "texts/text_table.h"
#include "ui/game_canvas.h"
#include "world/char/char.h"
#include "world/effects/effect_image.h"
#include "world/mob/mob.h"
#include "world/talk/chat_popup.h"

namespace {
// Indexed by the game tick: each of the two frames stays for five ticks.
constexpr std::array FRAMES = {0, 0, 0, 0, 0, 1, 1, 1, 1, 1};
constexpr int RETRY_MILLIS = 1500;
constexpr int LINE_HEIGHT = 12;
constexpr int TEXT_WIDTH = 120, TEXT_HEIGHT = 70;  // that the book shows at once

const EffectImage& sparkleStrip() {
  struct Strip {
    EffectImage image{Image::loadX4("/radar/23.png"), 11, 11};
  };
  return perClient<Strip>().image;
}
}  // namespace

void InfoEntry::init(int newId, int newNumber, int newIconId, int newRarity, bool withLook, int mobTemplateId,
                     const std::string& newName, const std::string& newDescription, CharPtr newLook,
                     std::vector<ItemStat> newOptions) {
  id = newId;
  number = newNumber;
  iconId = newIconId;
  rarity = newRarity;
  hasLook = withLook;
  name = newName;
  description = newDescription;
  look = std::move(newLook);
  options = std::move(newOptions);
  // An id without a template leaves mob as it is, so a new card has none and paintPicture needs a
  // look.
  if (Mob::findTemplate(mobTemplateId)) {
    Mob::Record record;
    record.templateId = mobTemplateId;
    mob = Mob::createMob(record);
  }
  // Comes last, since the text is made from the description, options, level and state.
  buildTextBlock();
}

void InfoEntry::setLevel(int newLevel) {
  // The level decides the colours of the options, which are baked into the text block. The same
  // goes for the state, but not for the progress, which the text doesn't show.
  level = newLevel;
  buildTextBlock();
}

void InfoEntry::setState(int newState) {
  state = newState;
  buildTextBlock();
}

void InfoEntry::setProgress(int newProgress, int needed) {
  progress = newProgress;
  progressNeeded = needed;
}

CharPtr InfoEntry::makeLook(int head, int body, int leg, int bag) {
  const auto look = std::make_shared<Char>();
  look->outfit = {head, body, leg, bag};
  return look;
}

InfoEntryPtr InfoEntry::find(const std::vector<InfoEntryPtr>& list, int id) {
  const auto found =
      std::find_if(list.begin(), list.end(), [&](const InfoEntryPtr& entry) { return entry->id == id; });
  return found == list.end() ? nullptr : *found;
}

// The options by the level from which they count, up to the first level that has none.
std::string InfoEntry::describe() const {
  const TextTable& texts = TextTable::instance();
  std::string text = "\n|6|" + description + "\n--";
  // Ends at the first step without a visible option, so a gap hides what lies behind it: with
  // options for levels 0, 1 and 3, the last is not listed. An option with an empty value doesn't
  // fill a gap.
  for (int step = 0;; step++) {
    std::string group;
    for (const ItemStat& option : options) {
      const std::string value = option.valueText();
      if (option.requiredLevel != step || value.empty()) continue;
      group += std::string("\n|") + optionColour(option) + "|1|" + value;
    }
    if (group.empty()) return text;
    const std::string heading =
        step == 0 ? texts.captionUnlock : texts.captionUse + " Lv." + std::to_string(step);
    text += "\n|6|2|--" + heading + "--" + group;
  }
}

// Green for what counts now, red for what doesn't.
char InfoEntry::optionColour(const ItemStat& option) const {
  // At level 0 nothing counts. From level 1 on, options for level 0 count even on an inactive
  // card, the others only on an active one: at level 2 and state 0, an option for level 1 is still
  // red.
  const bool counts =
      level > 0 && (option.requiredLevel == 0 || (state != 0 && level >= option.requiredLevel));
  return counts ? '1' : '2';
}

void InfoEntry::buildTextBlock() {
  textBlock = std::make_shared<ChatPopup>();
  textBlock->width = TEXT_WIDTH;
  textBlock->lines = TextFont::smallWhite().splitToWidth(describe(), TEXT_WIDTH - 8);
  textBlock->height = LINE_HEIGHT * static_cast<int>(textBlock->lines.size());
  textBlock->textOffset = -14;  // hides most of the blank first line
  // Nine lines are 108 high, which leaves 38 to scroll; up to five lines fit without scrolling.
  textBlock->maxScroll = std::max(0, textBlock->height - TEXT_HEIGHT);
}

void InfoEntry::paintPicture(Canvas& g, int x, int y) {
  const int frame = FRAMES[GameCanvas::instance().gameTick % FRAMES.size()];
  // A card marked as having a look but without one falls through to its mob.
  if (hasLook && look) {
    look->paintBody(g, x, y, 1, frame, true);
  } else if (mob && mob->sprites()) {
    // Painting runs far more often than data can arrive, so loading is tried again only after
    // RETRY_MILLIS. The first try comes at once, as the retry time starts at 0.
    mob->sprites()->paint(g, frame, x, y, 0, 0);
  } else if (mob && Clock::currentTimeMillis() > mobRetryTime_) {
    mobRetryTime_ = Clock::currentTimeMillis() + RETRY_MILLIS;
    mob->loadTemplateData();
  }
}

void InfoEntry::refillSparkles() {
  // A new batch starts only when the last sparkle of the old one is gone.
  if (progress != progressNeeded || !sparkles_.empty()) return;
  const int count = GameUtil::randomRange(1, 5);
  for (int i = 0; i < count; i++) {
    sparkles_.push_back(
        {GameUtil::randomRange(5, 25), GameUtil::randomRange(5, 25), i * GameUtil::randomRange(0, 8)});
  }
}

void InfoEntry::paintSparkles(Canvas& g, int x, int y) {
  refillSparkles();
  const EffectImage& strip = sparkleStrip();
  // One value more than there are frames marks the end of a round: with 4 frames the values are 0
  // to 4, three ticks each, and at 4 the started sparkles are removed.
  const int frame = GameCanvas::instance().gameTick / 3 % (strip.frameCount + 1);
  std::erase_if(sparkles_, [&](Sparkle& sparkle) {
    // The delay is counted in paints. A sparkle still waiting survives the end of the round, and
    // one that starts late joins at the frame the others have reached.
    if (sparkle.waited < sparkle.delay) {
      sparkle.waited++;
      return false;
    }
    if (frame == strip.frameCount) return true;
    strip.paintFrame(frame, x + sparkle.dx, y + sparkle.dy, 0, Canvas::HCENTER | Canvas::VCENTER, g);
    return false;
  });
}
