#include "world/game_tables.h"

#include <optional>

#include "base/bad_input.h"
#include "base/data_reader.h"
#include "base/log_wrapper.h"
#include "base/record_store.h"
#include "graphics/small_image_table.h"
#include "world/skill/skill.h"

namespace {

// An entry that makes no sense here. Another download would bring the same one, so none is asked for; the
// rest of the record is left out.
class UnknownEntry : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

template <class T>
void append(T entry, std::vector<T>& table, size_t) {
  table.push_back(std::move(entry));
}

// Reads a record of templates, as far as it goes; none when there is nothing in it. One that ends early or is
// missing is fetched again at the next login.
template <class T>
std::optional<std::vector<T>> readTemplates(const std::string& record, size_t leastEntrySize,
                                            T (*read)(DataReader&),
                                            void (*place)(T, std::vector<T>&, size_t) = append) {
  std::vector<T> fresh;
  try {
    DataReader in(RecordStore::loadBytes(record).value_or(Bytes()));
    const size_t count = in.checkedCount(in.readShort(), leastEntrySize);
    for (size_t i = 0; i < count; i++) place(read(in), fresh, count);
  } catch (const UnknownEntry& error) {
    LogWrapper::error(record + ": " + error.what());
  } catch (const BadInput& error) {
    LogWrapper::error(record + " is damaged: " + error.what());
    GameTables::instance().damaged();
    if (fresh.empty()) return std::nullopt;
  }
  if (fresh.empty()) GameTables::instance().damaged();  // a server may have none, or the record is all zeros
  return fresh;
}

std::vector<int16_t> readShorts(DataReader& in) {
  std::vector<int16_t> values(in.checkedCount(in.readShort(), 2));
  for (int16_t& value : values) value = in.readShort();
  return values;
}

std::vector<std::vector<int16_t>> readShortLists(DataReader& in) {
  std::vector<std::vector<int16_t>> lists(in.checkedCount(in.readShort(), 2));
  for (auto& list : lists) list = readShorts(in);
  return lists;
}

std::vector<SkillAnimFrame> readSkillFrames(DataReader& in) {
  constexpr size_t frameSize = 25;
  std::vector<SkillAnimFrame> frames(in.checkedCount(in.readByte(), frameSize));
  for (SkillAnimFrame& f : frames) {
    f.pose = in.readByte();
    for (int* field : {&f.effect1, &f.effect1Dx, &f.effect1Dy, &f.effect2, &f.effect2Dx, &f.effect2Dy,
                       &f.effect3, &f.effect3Dx, &f.effect3Dy, &f.throwId, &f.throwDx, &f.throwDy}) {
      *field = in.readShort();
    }
  }
  return frames;
}

BodyPart readPart(DataReader& in) {
  BodyPart part(in.readByte());
  if (part.images.empty()) throw UnknownEntry("a body part of kind " + std::to_string(part.type));
  for (PartImage& image : part.images) {
    image.imageId = in.readShort();
    image.dx = in.readByte();
    image.dy = in.readByte();
  }
  return part;
}

EffectAnim readEffect(DataReader& in) {
  EffectAnim effect;
  effect.id = in.readShort();
  effect.frames.resize(in.checkedCount(in.readByte(), 4));
  for (EffectAnimFrame& frame : effect.frames) {
    frame.imageId = in.readShort();
    frame.dx = in.readByte();
    frame.dy = in.readByte();
  }
  return effect;
}

ArrowStyle readArrow(DataReader& in) {
  ArrowStyle arrow;
  arrow.id = in.readShort();
  for (int& image : arrow.images) image = in.readShort();
  return arrow;
}

DartTemplate readDart(DataReader& in) {
  constexpr int fractions = 256;
  DartTemplate dart;
  dart.id = in.readShort();
  dart.subSteps = in.readShort();
  dart.startSpeed = in.readShort() * fractions;
  dart.sparkChance = in.readShort();
  dart.trailImages = readShorts(in);
  dart.oldTrailImages = readShorts(in);
  dart.sparkImages = readShorts(in);
  dart.sparkImages2 = readShorts(in);
  dart.headImages2 = readShortLists(in);
  dart.headImages = readShortLists(in);
  return dart;
}

SkillAnimation readSkill(DataReader& in) {
  constexpr int usualHit = 80;
  SkillAnimation skill;
  skill.id = in.readShort();
  const int hit = in.readShort();
  skill.hitEffect = hit < 1 ? usualHit : hit;
  skill.flag = in.readByte();
  skill.frames = readSkillFrames(in);
  skill.altFrames = readSkillFrames(in);
  return skill;
}

// Skills stand at the place of their id.
void placeSkill(SkillAnimation skill, std::vector<SkillAnimation>& table, size_t count) {
  constexpr int lastEntry = 1111;
  if (skill.id == lastEntry) skill.id = static_cast<int>(count) - 1;
  table.resize(std::max(table.size(), SkillTable::count()));
  if (skill.id < 0 || skill.id >= std::ssize(table)) {
    throw UnknownEntry("a skill with the id " + std::to_string(skill.id));
  }
  table[skill.id] = std::move(skill);
}

}  // namespace

// Animations that still play point into the old table, so it is kept.
template <class T>
void GameTables::replace(std::vector<T>& table, std::optional<std::vector<T>> fresh) {
  if (!fresh) return;
  retired_.push_back(std::make_shared<std::vector<T>>(std::move(table)));
  table = std::move(*fresh);
}

// The old table isn't kept: nobody has a pointer into it.
void GameTables::loadParts() {
  if (auto fresh = readTemplates<BodyPart>("VT_part", 9, readPart)) parts = std::move(*fresh);
  if (!SmallImageTable::reloadParts()) damaged();
}

void GameTables::loadAnimations() {
  replace(darts, readTemplates<DartTemplate>("VT_dart", 20, readDart));
  replace(effects, readTemplates<EffectAnim>("VT_effect", 3, readEffect));
  replace(arrows, readTemplates<ArrowStyle>("VT_arrow", 8, readArrow));
  replace(skillAnimations, readTemplates<SkillAnimation>("VT_skill", 7, readSkill, placeSkill));
}
