#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <vector>

#include "base/client.h"
#include "world/char/body_part.h"
#include "world/effects/effect_anim.h"
#include "world/pointers.h"
#include "world/shots/arrow_style.h"
#include "world/shots/dart_template.h"
#include "world/skill/skill.h"
#include "world/skill/skill_animation.h"

struct ItemStatTemplate;

// What the server's game data say about the kinds of things in the world.
struct GameTables {
  static GameTables& instance() { return perClient<GameTables>(); }

  // From the stored records; a broken one keeps what was read.
  void loadParts();
  void loadAnimations();
  std::function<void()> damaged = [] {};  // a record ended early; the program says what then

  // None for an unknown id.
  const BodyPart* part(int id) const { return entry(parts, id); }
  const ArrowStyle* arrow(int id) const { return entry(arrows, id); }
  const DartTemplate* dart(int id) const { return entry(darts, id); }
  const SkillAnimation* skillAnimation(int id) const { return entry(skillAnimations, id); }
  const EffectAnim* effect(int id) const { return entry(effects, id - 1); }  // numbered from 1

  std::vector<BodyPart> parts;
  std::vector<EffectAnim> effects;
  std::vector<ArrowStyle> arrows;
  std::vector<DartTemplate> darts;
  std::vector<SkillAnimation> skillAnimations;
  std::vector<std::shared_ptr<CharClass>> charClasses;
  std::vector<SkillOptionTemplate> skillOptions;
  std::vector<std::shared_ptr<const ItemStatTemplate>> itemOptions;
  std::vector<int64_t> levelExp;  // power at which each level begins

 private:
  template <class T>
  static const T* entry(const std::vector<T>& table, int id) {
    return id >= 0 && id < std::ssize(table) ? &table[id] : nullptr;
  }
  template <class T>
  void replace(std::vector<T>& table, std::optional<std::vector<T>> fresh);

  std::vector<std::shared_ptr<void>> retired_;  // what still plays points into them
};
