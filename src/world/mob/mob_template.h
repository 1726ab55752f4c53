#pragma once

#include <memory>
#include <string>

class EffectData;

// One kind of mob, with the pictures that all mobs of the kind share.
struct MobTemplate {
  int id = 0;
  int moveKind = 0;  // a MobMove
  std::string templateName;
  int baseHp = 0;
  int roamRange = 0;  // pixels to either side of where it appeared
  int moveSpeed = 0;
  int projectileStyle = 0;
  std::shared_ptr<EffectData> spriteData;  // none until it is needed
};
