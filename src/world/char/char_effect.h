#pragma once

#include <string>

struct CharEffectTemplate {
  enum Kind { REFILL = 0, HEALING = 4, HIDDEN = 11, HIDDEN_REFILL = 12, POISON = 13, OTHER_HEALING = 17 };

  int id = 0;
  int type = -1;
  int iconId = 0;
  std::string name;

  static const CharEffectTemplate& find(int id);  // made on first use
};

// Something that works on a character for a time.
struct CharEffect {
  CharEffect(int templateId, int start, int millis, int param)
      : tmpl(&CharEffectTemplate::find(templateId)), start(start), seconds(millis / 1000), param(param) {}

  const CharEffectTemplate* tmpl;
  int start;
  int seconds;
  int param;
};
