/*
 * Turns the downloaded records of body parts, effects, arrows, darts and skill animations into
 * tables kept in the world's shared state. Each reader hands readTemplates a function for one
 * entry, and readTemplates supplies the count, the loop and the handling of failures. The finished
 * table goes through replace, which sets the old one aside, except for body parts, which are moved
 * straight in. Nothing shared changes until reading is over, so a record that gives no table
 * leaves the previous one in use.
 */
#include <optional>

#include "base/bad_input.h"
#include "base/data_reader.h"
#include "base/log_wrapper.h"
#include "base/record_store.h"
#include "graphics/small_image_table.h"
#include "net/dispatch/game_data_handshake.h"
#include "world/skill/skill.h"
#include "world/world_screen.h"

namespace {

// Something in a record that the next download would not cure, so the rest of it is left out in peace.
class UnknownEntry : public std::runtime_error {
 public:
  using std::runtime_error::runtime_error;
};

// Reads a record of templates, as far as it goes; none when there is nothing in it. One that ends early or is missing
// is fetched again at the next login.
template <class T, class Read>
std::optional<std::vector<T>> readTemplates(const std::string& record, size_t leastEntrySize, Read read) {
  // Entries read before a failure stay here. An unknown entry keeps them and asks for no new
  // download, while damage marks the general data for one and gives up the table only if nothing
  // was read.
  std::vector<T> fresh;
  try {
    DataReader in(RecordStore::loadBytes(record).value_or(Bytes()));
    const size_t count = in.checkedCount(in.readShort(), leastEntrySize);
    for (size_t i = 0; i < count; i++) read(in, fresh, count);
  } catch (const UnknownEntry& error) {
    LogWrapper::error(record + ": " + error.what());
  } catch (const BadInput& error) {
    LogWrapper::error(record + " is damaged: " + error.what());
    GameDataHandshake::getInstance().markDamaged(GameDataHandshake::General);
    if (fresh.empty()) return std::nullopt;
  }
  return fresh;
}

// What still plays goes on pointing into the old table, so that one is kept.
template <class T>
void replace(std::vector<T>& table, std::optional<std::vector<T>> fresh) {
  if (!fresh) return;
  // Moving a vector hands over its storage, so pointers to the old entries stay valid inside the
  // retired table. This has to happen before the new one is moved in.
  WorldScreen::shared().retiredTemplates.push_back(std::make_shared<std::vector<T>>(std::move(table)));
  table = std::move(*fresh);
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
  // One byte for the pose and twelve shorts: 1 + 12 * 2 = 25.
  constexpr size_t frameSize = 25;
  std::vector<SkillAnimFrame> frames(in.checkedCount(in.readByte(), frameSize));
  for (SkillAnimFrame& f : frames) {
    f.pose = in.readByte();
    for (int* field : {&f.effect1, &f.effect1Dx, &f.effect1Dy, &f.effect2, &f.effect2Dx, &f.effect2Dy, &f.effect3,
                       &f.effect3Dx, &f.effect3Dy, &f.throwId, &f.throwDx, &f.throwDy}) {
      *field = in.readShort();
    }
  }
  return frames;
}

}  // namespace

void WorldScreen::reloadParts() {
  readPart();
  SmallImageTable::reloadParts();
}

void WorldScreen::readPart() {
  auto fresh = readTemplates<BodyPart>("VT_part", 9, [](DataReader& in, auto& table, size_t) {
    BodyPart part(in.readByte());
    // The images come from the kind alone, so an unknown kind has no known length and the entries
    // after it cannot be found either.
    if (part.images.empty()) throw UnknownEntry("a body part of kind " + std::to_string(part.type));
    for (PartImage& image : part.images) {
      image.imageId = in.readShort();
      image.dx = in.readByte();
      image.dy = in.readByte();
    }
    table.push_back(std::move(part));
  });
  if (fresh) shared().partTemplates = std::move(*fresh);  // each selection of a character reads it anew
}

void WorldScreen::readEffect() {
  replace(shared().effectTemplates, readTemplates<EffectAnim>("VT_effect", 3, [](DataReader& in, auto& table, size_t) {
    EffectAnim effect;
    effect.id = in.readShort();
    effect.frames.resize(in.checkedCount(in.readByte(), 4));
    for (EffectAnimFrame& frame : effect.frames) {
      frame.imageId = in.readShort();
      frame.dx = in.readByte();
      frame.dy = in.readByte();
    }
    table.push_back(std::move(effect));
  }));
}

void WorldScreen::readArrow() {
  replace(shared().arrowTemplates, readTemplates<ArrowStyle>("VT_arrow", 8, [](DataReader& in, auto& table, size_t) {
    ArrowStyle arrow;
    arrow.id = in.readShort();
    for (int& image : arrow.images) image = in.readShort();
    table.push_back(arrow);
  }));
}

void WorldScreen::readDart() {
  // 20 bytes is a dart with six empty lists: four shorts, then six counts of two bytes, 8 + 12.
  replace(shared().dartTemplates, readTemplates<DartTemplate>("VT_dart", 20, [](DataReader& in, auto& table, size_t) {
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
    // Both have the same layout, so swapping these two lines would go unnoticed while reading.
    dart.headImages2 = readShortLists(in);
    dart.headImages = readShortLists(in);
    table.push_back(std::move(dart));
  }));
}

void WorldScreen::readSkill() {
  replace(shared().skillPaints, readTemplates<SkillAnimation>("VT_skill", 7, [](DataReader& in, auto& table, size_t count) {
    constexpr int lastEntry = 1111, usualHit = 80;
    SkillAnimation skill;
    const int id = in.readShort();
    // The id 1111 stands for the last entry: with a count of 60 it becomes 59.
    skill.id = id == lastEntry ? static_cast<int>(count) - 1 : id;
    const int hit = in.readShort();
    skill.hitEffect = hit < 1 ? usualHit : hit;
    skill.flag = in.readByte();
    skill.frames = readSkillFrames(in);
    skill.altFrames = readSkillFrames(in);

    // Entries are placed by id, not appended, so the table needs its full size before the first
    // one. Ids that never come keep a default animation, and a repeated id overwrites the earlier
    // one.
    table.resize(std::max(table.size(), SkillTable::count()));
    if (skill.id < 0 || skill.id >= static_cast<int>(table.size())) {
      throw UnknownEntry("a skill with the id " + std::to_string(skill.id));
    }
    table[skill.id] = std::move(skill);
  }));
}
