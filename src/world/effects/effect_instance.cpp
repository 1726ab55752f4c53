/*
 * Plays one animation on shared sprite data, at a fixed point or with a character. A constructor
 * takes the data from the cache or loads it; if the file is missing, an empty entry is cached and
 * the server is asked, and the effect waits until receiveTemplate() fills that same entry. Each
 * update then advances a step, picks the frame and, at the end of the sequence, lets reachEnd()
 * decide by mode, loops and hold whether to repeat or finish.
 */
#include "world/effects/effect_instance.h"

#include <algorithm>
#include <cstdlib>

#include "base/game_util.h"
#include "graphics/canvas.h"
#include "graphics/effect_data.h"
#include "net/requests/request_service.h"
#include "sound/sound_cues.h"
#include "world/char/own_char.h"
#include "world/map/tile_map.h"

namespace {

constexpr int SIDE_EFFECT = 78;                 // stands beside its owner
// Id 42 shows frames 0 and 1, id 46 frames 8 and 9.
constexpr int GLOW_FIRST = 42, GLOW_LAST = 46;  // five pairs of frames of one set of sprites
constexpr int GLOW_FILE = 106;

bool isGlow(int id) { return id >= GLOW_FIRST && id <= GLOW_LAST; }
int fileOf(int id) { return isGlow(id) ? GLOW_FILE : id; }

// A count of one means that the cache holds the last pointer and no effect uses the data.
bool isUnused(const std::shared_ptr<EffectData>& cached) { return cached.use_count() == 1; }

// Makes room among the oldest. Effects that still play, or wait for their sprites, keep theirs.
void cache(std::shared_ptr<EffectData> data) {
  constexpr size_t most = 10, dropped = 5;
  auto& all = EffectInstance::shared().templateCache;
  all.push_back(std::move(data));
  if (TileMap::instance().showsDuels() || all.size() <= most) return;
  size_t left = dropped;
  // Goes from the oldest on. The eleventh entry makes up to five unused ones leave; the new entry
  // is spared because loadTemplate() still holds it. The counter is captured by reference, so
  // copies of the predicate share it.
  std::erase_if(all, [&left](const auto& old) { return left > 0 && isUnused(old) && left--; });
}

// The sprites of an effect; empty ones, with a request to the server, when their file is missing.
std::shared_ptr<EffectData> loadTemplate(int id) {
  auto data = std::make_shared<EffectData>();
  data->dataId = id;
  const int file = fileOf(id);
  const std::string folder = "/effectdata/" + std::to_string(file);
  const std::string path = "/x" + std::to_string(Canvas::shared().zoom) + folder + "/data";
  const bool logged = file >= 101 && file <= 199;
  if (logged ? data->loadFromResourceLogged(path) : data->loadFromResource(path)) {
    data->image = Image::loadX4(folder + "/img.png");
  } else {
    // Asks for the file, not the id, since the glow ids share one.
    RequestService::instance().requestEffectData(file);
  }
  // Cached even while empty, so that the answer finds it and further effects with this id don't
  // ask again.
  cache(data);
  return data;
}

// Effects at fixed places are many and short: the sprites of the last twenty stay.
void rememberRecent(int id) {
  constexpr size_t most = 20;
  auto& recent = EffectInstance::shared().recentTemplateIds;
  if (recent.size() > most) {
    // Data that an effect still uses stays in the cache, but its id leaves this list all the same.
    EffectInstance::removeTemplate(recent.front());
    recent.erase(recent.begin());
  }
  recent.push_back(id);
}

}  // namespace

std::shared_ptr<EffectData> EffectInstance::findTemplate(int id) {
  const auto& all = shared().templateCache;
  const auto found = std::ranges::find_if(all, [id](const auto& data) { return data->dataId == id; });
  return found == all.end() ? nullptr : *found;
}

void EffectInstance::removeTemplate(int id) {
  std::erase_if(shared().templateCache,
                [id](const auto& data) { return data->dataId == id && isUnused(data); });
}

void EffectInstance::receiveTemplate(int fileId, ByteView bytes, int format, const ImagePtr& image) {
  for (const auto& data : shared().templateCache) {
    // One answer fills all waiting entries of the file, such as several glow ids. Entries that
    // already have a picture are left alone.
    if (fileOf(data->dataId) != fileId || data->image) continue;
    if (format == 0) {
      data->loadFromBytes(bytes);
    } else {
      data->loadVariant(bytes, format);
    }
    data->image = image;
  }
}

EffectInstance::EffectInstance(int id, Mode mode, int layer, int loops, int hold, int transform)
    : id(id),
      mode(id == SIDE_EFFECT ? BesideOwner : mode),
      x(0),
      y(0),
      loops(loops),
      hold(hold),
      layer(layer),
      transform(transform),
      data_(findTemplate(id)) {}

EffectInstance::EffectInstance(int id, int x, int y, int layer, int loops, int hold)
    : EffectInstance(id, Once, layer, loops, hold, 0) {
  this->x = x;
  this->y = y;
  if (data_) return;
  data_ = loadTemplate(id);
  // Reached only when the data had to be loaded; a cache hit doesn't renew the id's place.
  rememberRecent(id);
}

EffectInstance::EffectInstance(int id, const CharPtr& owner, int layer, int loops, int hold, int alwaysShown,
                               int offsetX, int offsetY)
    : EffectInstance(id, OnOwner, layer, loops, hold, -1) {
  this->owner = owner;
  this->alwaysShown = alwaysShown;
  this->offsetX = offsetX;
  this->offsetY = offsetY;
  if (!data_) data_ = loadTemplate(id);
}

void EffectInstance::playFixedCycle() {
  constexpr int length = 10;
  // Id 44 shows frame 4 for five updates, then frame 5 for five.
  frame = (id - GLOW_FIRST) * 2 + (step_ < length / 2 ? 0 : 1);
  step_ = (step_ + 1) % length;
}

void EffectInstance::update() {
  // Glows leave here, so they neither follow an owner nor finish by themselves.
  if (isGlow(id)) return playFixedCycle();
  // No step is lost while the sprites are on their way; the effect starts once they are here.
  if (!data_->image) return;
  const CharPtr character = owner.lock();
  // Relies on OnOwner and BesideOwner being the last modes.
  if (mode >= OnOwner) {
    if (!character) {
      finished = true;
      return;
    }
    follow(*character);
  }
  const auto& steps = mode == BesideOwner ? data_->actionSequence(character->state) : data_->getSequence();
  const int length = static_cast<int>(steps.size());
  // Put off until now because the length is known only with the sprites, and loopStart and loopEnd
  // are set after construction.
  if (!started_) start(length);
  advance(length);
  constexpr int bangFirst = 62, bangLast = 65;
  if (id >= bangFirst && id <= bangLast && step_ == length / 2) {
    SoundCues::instance().play(SoundCues::FIREWORK);
  }
  // The step may stand at the length while an owner's effect holds its end; the frame then stays
  // as it was.
  if (step_ >= 0 && step_ < length) frame = steps[step_];
  visible_ = true;
  if (step_ >= length - 1) reachEnd();
}

// Not all effects of a kind go in step.
void EffectInstance::start(int length) {
  started_ = true;
  if (mode == UntilNear) {
    step_ = GameUtil::randomRange(loopStart, loopEnd);
  } else if (length > 1 && mode != Once) {
    step_ = GameUtil::randomBelow(length - 1);
  }
}

void EffectInstance::follow(const Char& character) {
  x = character.x;
  y = character.y;
  if (mode != BesideOwner) return;
  const bool facesRight = character.direction == 1;
  transform = facesRight ? 0 : 1;
  x += facesRight ? -15 : 15;
  y -= character.transformKind == 0 ? 25 : 35;
}

bool EffectInstance::isPlayerNear() const {
  constexpr int reach = 50;
  const OwnChar& player = Char::getOwnChar();
  return std::abs(player.x - x) <= reach && std::abs(player.y - y) <= reach;
}

void EffectInstance::advance(int length) {
  // Looks only strictly inside the loop. With a loop from 4 to 9, steps 4 to 8 repeat; when the
  // player is near, the step jumps to 9 and runs on to the end of the sequence.
  if (mode == UntilNear && step_ > loopStart && step_ < loopEnd && isPlayerNear()) {
    step_ = loopEnd;
    playingOut_ = true;
  }
  if (mode == UntilNear && !playingOut_) {
    if (++step_ == loopEnd) step_ = loopStart;
  } else if (step_ < length) {
    step_++;
  }
  // Here the counter counts updates, so the picture may flip every `hold` updates, even in the
  // middle of a play.
  if (mode == RandomMirror && countPlay()) mirrorAtRandom();
}

bool EffectInstance::countPlay() {
  // What is counted depends on the caller: updates in advance(), updates on the last frame for an
  // owner's effect, whole plays otherwise. A hold of 0 or less never matches.
  if (++plays_ != hold) return false;
  plays_ = 0;
  return true;
}

void EffectInstance::mirrorAtRandom() { transform = GameUtil::randomBelow(2); }

void EffectInstance::reachEnd() {
  const bool endsWithOwner = mode == OnOwner || mode == BesideOwner;
  // Hides just this last step; the next update makes the effect visible again.
  if (mode == UntilNear || mode == OnceThenBlank) visible_ = false;
  const bool staysWithOwner = endsWithOwner && loops == -1;
  if (hold == -1 && !staysWithOwner) finished = true;
  // RandomMirror returns here before loops is looked at, so only a hold of -1 finishes it.
  if (mode == RandomMirror || staysWithOwner) {
    step_ = 0;
    return;
  }
  if (endsWithOwner) {  // the last frame stays until the repetition is over
    // With 8 steps and hold 5, the end is reached at step 7 and the frame stays for five updates
    // before step 0 and the next round.
    if (!countPlay()) return;
    step_ = 0;
    if (loops-- == 1) finished = true;
    return;
  }
  if (mode == Once && loops == 1) visible_ = false;
  playingOut_ = false;
  step_ = 0;
  if (!countPlay()) return;
  if (loops == -1) {
    if (hold > 1) mirrorAtRandom();
  } else if (loops-- == 1) {
    finished = true;
  }
}

void EffectInstance::paint(Canvas& g) const { paintAt(g, offsetX, offsetY); }

void EffectInstance::paintAt(Canvas& g, int originX, int originY) const {
  if (visible_ && data_->image) data_->paint(g, frame, originX + x, originY + y, transform, layer);
}
