#pragma once

#include <array>
#include <string>
#include <vector>

#include "base/client.h"
#include "graphics/image.h"

class Canvas;
struct Skill;
struct SkillTemplate;

// The skills that the player has at hand: ten slots in two rows at the lower left.
// The server keeps two of these bars. A layout holds the template id of each slot, -1 for an empty one.
class SkillBar {
 public:
  static SkillBar& instance() { return perClient<SkillBar>(); }

  using Slots = std::array<Skill*, 10>;
  Slots keySkills{};                    // those on the digit keys
  Slots touchSkills{};                  // those on touch buttons; the automatic attack chooses from them
  Slots& shown() { return keySkills; }  // the one that the player sees, taps and uses by digits
  const Slots& shown() const { return keySkills; }

  void setKeySkills(const std::vector<int>& layout);  // an empty layout: the default one
  void setTouchSkills(const std::vector<int>& layout);
  static void setCurrentSkill(const std::vector<int>& layout);
  void sendKeySkills() const;
  void sendTouchSkills() const;
  void showKeySlotMenu(const SkillTemplate& tmpl);

  // Where it lies on the screen.
  static constexpr int ROW_LENGTH = 5, ICON_SIZE = 27;
  int x = 0, y = 0, slotSize = 0;
  int slotX(int slot) const { return x + slotSize * (slot % ROW_LENGTH); }
  int slotY(int slot) const { return slot < ROW_LENGTH ? y : y - 32; }

  int selected = -1, hovered = -1;  // slots
  bool isHidden() const;            // nothing to choose from: only the first slot is filled
  Skill* takeTap();                 // the skill whose slot was tapped
  void paint(Canvas& g) const;
  static const ImagePtr& slotImage(bool isLit);
};
