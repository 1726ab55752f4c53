/*
 * Works out what a skill costs and whether it is ready, writes its numbers as text, paints its
 * icon, and keeps each client's skills and templates. Cooling is computed from lastUseTime
 * whenever it is asked for, so no timer has to run. The cost and the icon read tmpl unchecked, so
 * a skill needs its template first.
 */
#include "world/skill/skill.h"

#include <algorithm>
#include <deque>
#include <unordered_map>

#include "base/client.h"
#include "base/clock.h"
#include "graphics/anchor.h"
#include "graphics/canvas.h"
#include "graphics/small_image_table.h"
#include "graphics/text_font.h"
#include "net/skill_id.h"
#include "net/skill_kind.h"
#include "ui/game_canvas.h"

int64_t Skill::cost(int64_t maxMp) const {
  // Multiplied before dividing, so small percentages survive: 5 percent of 1250 is 6250 / 100,
  // rounded down to 62.
  return tmpl->subType == SkillCost::PERCENT ? manaCost * maxMp / 100 : manaCost;
}

// A skill that uses up all mana asks for at least 1 point.
int64_t Skill::neededMp(int64_t maxMp) const { return tmpl->subType == SkillCost::ALL ? 1 : cost(maxMp); }

bool Skill::isCooling() const { return Clock::currentTimeMillis() - lastUseTime < cooldown; }

bool Skill::needsPlayer() const {
  constexpr int held[] = {SkillId::SPHERE, SkillId::BEAM, SkillId::EXPLOSION, SkillId::CHAINS};
  return tmpl->kind == SkillKind::FOR_OTHERS || tmpl->kind == SkillKind::AIMED ||
         std::ranges::count(held, tmpl->templateId);
}

std::string Skill::percentText() const {
  if (percentTenths >= 1000) return "MAX";
  const int tenth = percentTenths % 10;
  // 455 gives "45.5%" and 450 gives "45%".
  return std::to_string(percentTenths / 10) + (tenth == 0 ? "" : "." + std::to_string(tenth)) + "%";
}

std::string Skill::cooldownText() const {
  const std::string seconds = std::to_string(cooldown / 1000);
  const int rest = cooldown % 1000;
  if (rest == 0) return seconds;
  if (rest % 100 == 0) return seconds + "." + std::to_string(rest / 100);
  // A rest below 100 needs the zero in front: 1050 gives "1.05" and 1250 gives "1.25". Single
  // milliseconds are dropped.
  return seconds + (rest < 100 ? ".0" : ".") + std::to_string(rest / 10);
}

static void paintSeconds(Canvas& g, int x, int y, int64_t millis) {
  int64_t tenths = millis / 100;
  const int64_t rest = millis % 100;
  // Rounds to tenths, with an exact half going to the even one: 1250 gives 1.2 and 1350 gives 1.4.
  if (rest > 50 || (rest == 50 && tenths % 2 == 1)) tenths++;
  const std::string text = std::to_string(tenths / 10) + "." + std::to_string(tenths % 10);
  TextFont::smallWhite().drawStringOutlined(g, text, x + 1, y - 5, TextFont::CENTER);
}

void Skill::paintIcon(int x, int y, Canvas& g) {
  constexpr int size = 20;
  SmallImageTable::paint(g, tmpl->iconId, x, y, 0, Anchor::CENTER);
  const int64_t elapsed = Clock::currentTimeMillis() - lastUseTime;
  if (elapsed >= cooldown) {
    triedWhileCooling = false;
    return;
  }
  const bool blinks = triedWhileCooling && GameCanvas::instance().gameTick % 6 >= 3;
  g.setColorAlpha(blinks ? 0x0D613E : 0x298861, blinks ? 1 : 0.7f);
  // The cover shrinks from the top: after 2500 of 10000 milliseconds 5 of the 20 rows are free and
  // the lower 15 still covered.
  const int done = static_cast<int>(elapsed * size / cooldown);
  g.fillRect(x - size / 2, y - size / 2 + done, size, size - done);
  paintSeconds(g, x, y, cooldown - elapsed);
}

namespace {

// Everything ever added stays: others point into it.
struct Skills {
  std::unordered_map<int, Skill*> byId;
  std::deque<std::unique_ptr<Skill>> skills;
  std::deque<std::unique_ptr<SkillTemplate>> templates;
};

}  // namespace

Skill* SkillTable::add(std::unique_ptr<Skill> skill) {
  auto& table = perClient<Skills>();
  Skill* added = table.skills.emplace_back(std::move(skill)).get();
  // An id added again points to the new skill, while the old one stays alive in the deque for
  // those who still hold it. count() therefore counts ids, not objects.
  return table.byId[added->id] = added;
}

Skill* SkillTable::find(int id) {
  const auto& byId = perClient<Skills>().byId;
  const auto found = byId.find(id);
  return found == byId.end() ? nullptr : found->second;
}

SkillTemplate* SkillTable::keep(std::unique_ptr<SkillTemplate> tmpl) {
  return perClient<Skills>().templates.emplace_back(std::move(tmpl)).get();
}

size_t SkillTable::count() { return perClient<Skills>().byId.size(); }
