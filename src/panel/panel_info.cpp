/*
 * Turns a chosen row into marked-up text and shows it in a popup beside the panel, with an icon or
 * a standing character. The show methods for items, skills, clans and people each build one string
 * and pass it to show, which notes the picture and lets layOut wrap the text, size the box and
 * store it as the panel's infoPopup. paint later draws that popup and the picture. layOut makes a
 * new popup and clears the comparison, so values that belong to one box must be set after show.
 */
#include "panel/panel_info.h"

#include <algorithm>
#include <cstdlib>

#include "base/game_util.h"
#include "clan/clan_book.h"
#include "clan/clan_member.h"
#include "clan/clan_message.h"
#include "collection/info_entry.h"
#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "graphics/text_font.h"
#include "net/item_type.h"
#include "net/option_id.h"
#include "net/skill_kind.h"
#include "panel/panel_lists.h"
#include "panel/panel_screen.h"
#include "texts/amounts.h"
#include "texts/field.h"
#include "texts/text_table.h"
#include "texts/times.h"
#include "ui/game_canvas.h"
#include "ui/menu.h"
#include "ui/text_markup.h"
#include "world/char/clan.h"
#include "world/char/clan_icon.h"
#include "world/char/own_char.h"
#include "world/item/item.h"
#include "world/skill/skill.h"
#include "world/talk/chat_popup.h"
#include "world/talk/speech_line.h"

namespace {
constexpr int BOX_WIDTH = 180, LINE_HEIGHT = 12;
constexpr int LEAST_TOP = 10;

// The name in the colour of its grade, with its upgrade behind it.
std::string itemName(const Item& item) {
  // An upgrade option that is present with value 0 still prints [+0], because the test is for
  // presence. Upgrade 5 with grade 3 gives "|8|1|Name [+5]"; a grade outside 1 to 4 falls back to
  // colour 0.
  const auto upgrade = item.optionValue(OptionId::UPGRADE);
  const std::string name = item.tmpl->name + (upgrade ? " [+" + std::to_string(*upgrade) + "]" : "");
  static constexpr const char* gradeColours[] = {"0", "0", "2", "8", "7"};
  const int grade = item.optionValue(OptionId::GRADE).value_or(0);
  return std::string("|") + gradeColours[grade >= 1 && grade <= 4 ? grade : 0] + "|1|" + name;
}

// Gives a line with its own leading line break, or an empty string, so showItem can append the
// result unchecked. Upgrade and grade are already in the name, and the two star options go to the
// popup as numbers.
std::string optionLine(const ItemStat& option) {
  const int id = option.id();
  if (!option.tmpl || id == OptionId::UPGRADE || id == OptionId::STARS || id == OptionId::STAR_PLACES ||
      id == OptionId::GRADE)
    return "";
  // A name that starts with $ marks an on/off option: 1 and 0 differ in colour, and another value
  // gives no line.
  if (option.tmpl->name.starts_with('$')) {
    if (option.param != 0 && option.param != 1) return "";
    return (option.param == 1 ? "\n|1|1|" : "\n|0|1|") + option.plainText();
  }
  const std::string text = option.valueText();
  return text.empty() ? "" : "\n|1|1|" + text;
}

// A required power of 0 or 1 counts as no requirement. With 1000 required, a player with 400 gets
// two lines in colour 3, the need and the own power; one with 1000 gets just the need, in colour
// 6.
std::string requirement(const Item& item) {
  const TextTable& texts = TextTable::instance();
  const int64_t required = item.tmpl->powerRequired, own = Char::getOwnChar().power;
  if (required <= 1) return "";
  const std::string needs = field(texts.requiredPower, std::to_string(required));
  if (own >= required) return "\n|6|1|" + needs;
  return "\n|3|1|" + needs + "\n|3|1|" + field(texts.yourPower, std::to_string(own));
}

std::string beansAndCapsules(const ClanMember& member) {
  const TextTable& texts = TextTable::instance();
  return "\n|5|" + field(texts.capsulesGiven, std::to_string(member.clanCapsules)) + "\n|5|" +
         field(texts.ownCapsules, std::to_string(member.personalCapsules)) + "\n|4|" +
         field(texts.beansGiven, std::to_string(member.beansGiven)) + texts.timesSuffix + "\n|4|" +
         field(texts.beansReceived, std::to_string(member.beansReceived)) + texts.timesSuffix;
}

CharPtr lookOf(const ClanMember& member) {
  return InfoEntry::makeLook(member.head, member.body, member.leg, -1);
}
}  // namespace

void PanelInfo::showItem(Item& item) {
  const TextTable& texts = TextTable::instance();
  if (!item.tmpl) return;
  std::string text;
  if (item.tmpl->race != Char::getOwnChar().race) {
    // The range check guards the index into this array, so an item of race 3 or -1 gets no race
    // note.
    const std::string* const races[] = {&texts.forRace0, &texts.forRace1, &texts.forRace2};
    if (item.tmpl->race >= 0 && item.tmpl->race < 3) text += "|7|1|" + *races[item.tmpl->race];
  }
  text += itemName(item);
  for (const ItemStat& option : item.options) text += optionLine(option);
  text += requirement(item);
  item.refreshCompareValue();
  if (!item.tmpl->description.empty()) text += "\n--\n|6|" + item.tmpl->description;
  if (!item.extraText.empty()) text += "\n--\n|2|" + item.extraText;
  const int places = item.optionValue(OptionId::STAR_PLACES).value_or(0);
  // The stars reach the popup as numbers and not as text, so the text is lengthened here for them.
  if (places > 0) text += "\n\n";
  show(text, item.tmpl->iconId);
  // This and the star values have to follow show: layOut sets betterBy_ to 0 and replaces the
  // popup. The compare value was refreshed above, and a hat gets 0, which draws no comparison.
  betterBy_ = item.isType(ItemType::HAT) ? 0 : item.compareValue;
  panel_.infoPopup->starSlots = places;
  panel_.infoPopup->filledStars = item.optionValue(OptionId::STARS).value_or(0);
}

// Either pointer may be null. Both set shows the present level and the next; learnt alone says the
// top level is reached; next alone tells what learning it takes. With neither, the name and
// description remain.
void PanelInfo::showSkill(const SkillTemplate& tmpl, const Skill* learnt, const Skill* next) {
  const TextTable& texts = TextTable::instance();
  const auto effect = [&](const Skill& skill) {
    return GameUtil::replace(tmpl.nextLevelText, "#", std::to_string(skill.damage));
  };
  const auto cost = [&](const Skill& skill) {
    return texts.kiCost + std::to_string(skill.manaCost) + (tmpl.subType == SkillCost::PERCENT ? "%" : "");
  };
  const auto cooldown = [&](const Skill& skill) {
    return field(texts.cooldownWord, skill.cooldownText() + "s");
  };
  const auto potential = [&](const Skill& skill) {
    return shortMoney(skill.powerRequired) + " " + texts.potentialWord;
  };

  std::string text = "|0|" + tmpl.name;
  for (const std::string& line : tmpl.description) text += "\n|4|" + line;
  text += "\n--";
  if (learnt) {
    text += "\n|2|" + field(texts.skillLevel, std::to_string(learnt->level)) + "\n|5|" + effect(*learnt) +
            "\n|5|" + cost(*learnt) + "\n|5|" + cooldown(*learnt) + "\n--";
    if (!next) {
      text += "\n|0|" + texts.maxLevelReached;
    } else {
      if (tmpl.kind != SkillKind::AIMED) text += "\n|1|" + texts.nextLevelNeedsPrefix + potential(*next);
      text += "\n|4|" + effect(*next);
    }
  } else if (next) {
    text += "\n|2|" + texts.notLearned + "\n|1|" + texts.toLearnNeeds + potential(*next) + "\n|4|" +
            effect(*next) + "\n|4|" + cost(*next) + "\n|4|" + cooldown(*next);
  }
  show(text, -1);
}

void PanelInfo::showClan(const Clan& clan) {
  const TextTable& texts = TextTable::instance();
  std::string text = "|0|" + clan.name;
  // The slogan is split here so that each piece can carry its own colour mark; layOut wraps the
  // result once more to the width of the box.
  for (const std::string& line : TextFont::smallLime().splitToWidth(clan.slogan, panel_.contentWidth - 60)) {
    text += "\n|2|" + line;
  }
  text += "\n--\n|7|" + field(texts.clanLeader, clan.leaderName) + "\n|1|" +
          field(texts.powerPoints, clan.power) + "\n|4|" +
          field(texts.clanMember, std::to_string(clan.memberCount) + "/" + std::to_string(clan.maxMembers)) +
          (clan.level > 0 ? "\n|4|" + field(texts.levelWord, std::to_string(clan.level)) : "") + "\n|4|" +
          texts.foundedOn + dayText(clan.foundedDate);
  // An unknown icon, or one without parts, becomes -1, which paint takes as no picture.
  const ClanIconPtr icon = ClanIcon::find(clan.iconId);
  show(text, icon && !icon->parts.empty() ? icon->parts[0] : -1);
}

void PanelInfo::showClanMember(const ClanMember& member) {
  const TextTable& texts = TextTable::instance();
  static constexpr const char* roleColours[] = {"7", "1", "0"};
  // Role 0 takes colour 7, role 1 colour 1 and role 2 colour 0; the check keeps other roles out of
  // the array and gives them colour 2.
  const char* const colour = member.role >= 0 && member.role < 3 ? roleColours[member.role] : "2";
  show("|0|1|" + member.name + "\n|" + colour + "|1|" + ClanMember::roleText(member.role) + "\n|2|1|" +
           field(texts.powerWord, member.powerText) + "\n--" + beansAndCapsules(member) + "\n|6|" +
           field(texts.joinedOn, member.joinedText),
       lookOf(member));
}

void PanelInfo::showClanMessage(const ClanMessage& message) {
  // The message has the sender's name and role, but gifts and looks come from the member list. If
  // the id is not found there, the box leaves out the gifts and the character.
  const auto& members = ClanBook::instance().members;
  const auto sender = std::find_if(members.begin(), members.end(), [&](const ClanMember& member) {
    return member.memberId == message.senderId;
  });
  std::string text = "|0|" + message.senderName + "\n|1|" + ClanMember::roleText(message.senderRole);
  if (sender != members.end()) text += beansAndCapsules(*sender);
  text += "\n--";
  for (const std::string& line : message.lines) text += "\n" + line;
  if (sender != members.end()) {
    show(text, lookOf(*sender));
  } else {
    show(text, -1);
  }
}

void PanelInfo::showRanked(const RankEntry& entry) {
  show("|0|1|" + entry.name + "\n|1|Top " + std::to_string(entry.rank) + "\n|1|" + entry.info + "\n|2|" +
           entry.info2,
       InfoEntry::makeLook(entry.head, entry.body, entry.leg, -1));
}

void PanelInfo::showFriend(const SpeechLine& entry) {
  const TextTable& texts = TextTable::instance();
  const std::string prefix = texts.powerWord + ": ";  // some servers send it with the word
  const std::string power = entry.text.starts_with(prefix) ? entry.text : prefix + entry.text;
  show("|0|1|" + entry.sender->name + "\n" +
           (entry.connected ? "|4|1|" + texts.onlineWord : "|3|1|" + texts.offlineWord) + "\n--\n|5|" + power,
       entry.sender);
}

void PanelInfo::showMessage(const SpeechLine& entry) {
  // The third part is what gets shown: "a|b|c" prints c. With fewer parts the box has just the
  // name and the rule. The sender must be set, since its name is read.
  const auto fields = GameUtil::split(entry.text, "|");
  show("|0|1|" + entry.sender->name + "\n\n--" + (fields.size() > 2 ? "\n|5|" + fields[2] : ""),
       entry.sender);
}

void PanelInfo::show(const std::string& text, int icon) {
  icon_ = icon;
  // paint prefers a character to an icon, so one left from an earlier row would hide this icon.
  character_ = nullptr;
  layOut(text);
}

void PanelInfo::show(const std::string& text, CharPtr character) {
  character_ = std::move(character);
  layOut(text);
}

// The box ends where the row's menu begins; for a long text the menu moves down.
void PanelInfo::layOut(const std::string& text) {
  // Without this, the arrow of the item shown before would appear beside the next icon.
  betterBy_ = 0;
  const GameCanvas& canvas = GameCanvas::instance();
  const auto popup = std::make_shared<ChatPopup>();
  popup->width = BOX_WIDTH;
  // With the frame at 300 and 176 wide, x is 300 - 4 - 5 = 291.
  popup->x = panel_.frameX == 0 ? 3 : panel_.frameX - std::abs(BOX_WIDTH - panel_.frameWidth) - 5;
  popup->lines = wrapMarked(text, BOX_WIDTH - 10);
  popup->textOffset = -3;
  // Ten lines want 12 * 10 + 18 = 138 pixels. On a canvas 200 high the box is cut to 120, becomes
  // scrollable and can scroll by the remaining 18.
  const int wanted = LINE_HEIGHT * static_cast<int>(popup->lines.size()) + 18;
  popup->height = std::min(wanted, canvas.height - 80);
  popup->scrollable = popup->height < wanted;
  popup->maxScroll = wanted - popup->height;
  // The menu's top is read here once, so it has to be settled before a show method is called. A
  // box of 120 with the menu at 100 pushes the menu to 130 and starts at 10, which keeps its upper
  // edge on the screen.
  canvas.menu->top = std::max(canvas.menu->top, popup->height + LEAST_TOP);
  popup->y = canvas.menu->top - popup->height;
  panel_.infoPopup = popup;
}

void PanelInfo::paint(Canvas& g) const {
  // infoPopup must be set when this is called; changing the tab clears it. The popup is painted
  // first so that the picture lies on top of it.
  ChatPopup& popup = *panel_.infoPopup;
  popup.paint(g);
  if (character_) {
    character_->updateBackItem();  // the panel's own update rests while the row's menu is open
    character_->paintBody(g, popup.x + 20, popup.y + 40, 1, 0, true);
  } else if (icon_ != -1) {
    SmallImageTable::paint(g, icon_, popup.x + 13, popup.y + 11, 0, Canvas::HCENTER | Canvas::VCENTER);
    paintComparison(g, popup.x + 13, popup.y + 11);
  }
}

// Better or worse than what the player wears.
void PanelInfo::paintComparison(Canvas& g, int x, int y) const {
  // Both 0 and -1 draw nothing. Otherwise the arrow and the colour carry the sign and the number
  // loses it: -25 is a down arrow with a red 25.
  if (betterBy_ == 0 || betterBy_ == -1) return;
  const PanelScreen::Shared& images = PanelScreen::shared();
  g.drawImage(betterBy_ > 0 ? images.upArrowImage : images.downArrowImage, x - 7, y + 13,
              Canvas::HCENTER | Canvas::VCENTER);
  const TextFont& font = betterBy_ > 0 ? TextFont::mediumGreen() : TextFont::mediumRed();
  font.drawString(g, std::to_string(std::abs(betterBy_)), x + 1, y + 8);
}
