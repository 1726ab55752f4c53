/*
 * Turns binary animation data into parts, frames and a sequence, and draws single frames from
 * them. The loaders differ only in where the bytes come from and in the two flags they hand to
 * read, which first throws away the former content. Parts have to be read before frames, because
 * measure looks them up to get the size of frame 0. dataId is consulted during loading, while
 * image is needed only by paint.
 */
#include "graphics/effect_data.h"

#include <algorithm>
#include <cstdlib>

#include "base/bad_input.h"
#include "base/debug_log.h"
#include "base/resource_loader.h"
#include "graphics/anchor.h"
#include "graphics/canvas.h"

bool EffectData::loadFromResource(const std::string& path) {
  const auto in = ResourceLoader::open(path);
  if (in) read(std::move(*in), false, dataId > 200);
  // Only the reader was moved from, not the pointer, so this still tells whether the file was
  // there.
  return in != nullptr;
}

bool EffectData::loadFromResourceLogged(const std::string& path) {
  const auto in = ResourceLoader::open(path);
  if (!in) return false;
  read(std::move(*in), false, false);
  DebugLog::log("size IMG==========" + std::to_string(parts.size()));
  return true;
}

void EffectData::loadFromBytes(ByteView bytes) { read(ByteReader(bytes), false, dataId > 200); }

void EffectData::loadVariant(ByteView bytes, int flag) { read(ByteReader(bytes), flag != 1, false); }

void EffectData::read(ByteReader in, bool wideParts, bool cutsOrder) {
  parts.clear();
  frames.clear();
  sequence.clear();
  actions = {};
  try {
    for (int left = in.readByte(); left > 0; left--) {
      ImageHolder part;
      part.id = in.readByte();
      part.x = wideParts ? in.readShort() : in.readUnsignedByte();
      part.y = wideParts ? in.readShort() : in.readUnsignedByte();
      part.w = in.readUnsignedByte();
      part.h = in.readUnsignedByte();
      parts.push_back(part);
    }
    // All frames exist before the first is read, so those that broken data never reaches stay
    // empty and paint nothing.
    frames.resize(in.checkedCount(in.readShort(), 1));
    for (EffectFrame& frame : frames) readFrame(in, frame);
    for (size_t left = in.checkedCount(in.readShort(), 2); left > 0; left--)
      sequence.push_back(in.readShort());
    if (cutsOrder) cutActions();
  } catch (const BadInput& error) {
    DebugLog::log("effect " + std::to_string(dataId) + ": " + error.what());
  }
}

void EffectData::readFrame(ByteReader& in, EffectFrame& frame) {
  for (int left = in.readByte(); left > 0; left--) {
    const int dx = in.readShort(), dy = in.readShort();
    frame.placements.push_back({dx, dy, in.readByte()});
  }
  // The vector no longer grows here, so the first frame can be told by its address.
  if (&frame == &frames.front()) measure(frame);
}

// The box around the origin and everything of the frame.
void EffectData::measure(const EffectFrame& frame) {
  // Starting at 0 keeps the origin in the box: a single part of width 10 at dx 5 gives a width of
  // 15.
  int left = 0, right = 0, top = 0, bottom = 0;
  for (const auto& placement : frame.placements) {
    if (placement.partId < 0 || placement.partId >= static_cast<int>(parts.size())) {
      throw BadInput("a frame with an unknown part");
    }
    const ImageHolder& part = parts[placement.partId];
    left = std::min(left, placement.dx);
    right = std::max(right, placement.dx + part.w);
    top = std::min(top, placement.dy);
    bottom = std::max(bottom, placement.dy + part.h);
  }
  width = right - left;
  height = bottom - top;
}

// A value below 0 ends the order of one action: -500 that of action 0, -501 that of action 1, and so on.
void EffectData::cutActions() {
  constexpr int firstMark = 500, commonAction = 2;
  Sequence running;
  for (const int value : sequence) {
    if (value >= 0) {
      running.push_back(static_cast<int16_t>(value));
      continue;
    }
    // The order 3, 4, -500, 5, -502 gives {3, 4} to action 0 and {5} to action 2, while -516 would
    // mean action 16 and is refused.
    const size_t action = std::abs(value + firstMark);
    if (action >= actions.size()) throw BadInput("an unknown action");
    actions[action] = std::move(running);
    // A moved-from vector has no promised content, so it is emptied before the next action.
    running.clear();
  }
  for (Sequence& action : actions) {
    // If action 2 is empty as well, the rest stay empty and actionSequence falls back to frame 0.
    if (action.empty()) action = actions[commonAction];
  }
}

const EffectData::Sequence& EffectData::actionSequence(int action) const {
  // Static, because the caller gets a reference that must outlive the call.
  static const Sequence firstFrame{0};
  const Sequence& found = actions[action >= 0 && action < static_cast<int>(actions.size()) ? action : 0];
  return found.empty() ? firstFrame : found;
}

const ImageHolder* EffectData::findPart(int id) const {
  // The id is cut to a signed byte, so 200 looks for -56.
  const auto found = std::ranges::find(parts, static_cast<int8_t>(id), &ImageHolder::id);
  return found == parts.end() ? nullptr : &*found;
}

void EffectData::paint(Canvas& g, int frame, int x, int y, int direction, int layer) const {
  struct Way {
    int transform, sign, anchor;
  };
  const Way ways[] = {{0, 1, 0}, {0, 1, 0}, {2, -1, Anchor::TOP_RIGHT}, {7, -1, Anchor::CENTER}};
  if (direction < -1 || direction > 2 || frame < 0 || frame >= static_cast<int>(frames.size())) return;
  // Directions -1 and 0 have equal rows and differ only in the lift below. With x 100 and dx 5 a
  // part goes to 105 for these two, and to 95 for 1 and 2.
  const Way& way = ways[direction + 1];
  const bool isLifted = direction != -1 && layer >= 1 && layer <= 3;
  if (isLifted) y -= Canvas::shared().spriteOffsetY;
  for (const auto& placement : frames[frame].placements) {
    const ImageHolder* part = findPart(placement.partId);
    // measure checks the parts of frame 0 only, so a later frame may name one that does not exist.
    if (!part) continue;
    g.drawRegion(image, part->x, part->y, part->w, part->h, way.transform, x + way.sign * placement.dx,
                 y + placement.dy, way.anchor);
  }
}
