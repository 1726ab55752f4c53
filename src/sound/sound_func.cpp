/*
 * Loads clips on demand and plays them through the engine, with one looping channel for tunes and
 * one song stream for the player's own music. Starting a track first clears both, and a tune does
 * not start while either is sounding. trackOn_ remembers that a track was started, apart from
 * whether the engine still plays it.
 */
#include "sound/sound_func.h"

#include <algorithm>

#include "base/client.h"
#include "base/resource_loader.h"
#include "engine/audio.h"

void SoundFunc::init(int musicCount, int effectCount) {
  musicCount_ = musicCount;
  // Resizing keeps clips that are already loaded, so a second client calling this with the same
  // counts costs no reloading.
  clips_.resize(musicCount + effectCount);
}

const SoundFunc::Clip& SoundFunc::clip(int index) {
  std::optional<Clip>& clip = clips_[index];
  if (!clip) {
    const bool isMusic = index < musicCount_;
    // Effects are numbered from 0 again: with 3 tunes, index 4 is read from sound/1.
    const std::string name = std::to_string(isMusic ? index : index - musicCount_);
    clip = engine::loadSound(ResourceLoader::FOLDER + ((isMusic ? "/music/" : "/sound/") + name));
  }
  return *clip;
}

void SoundFunc::playClip(int index, float volume) {
  // Before init the list is empty, so the index check turns every clip away.
  if (isHeard() && index < static_cast<int>(clips_.size())) engine::playSound(clip(index), volume, false);
}

void SoundFunc::playSound(int effect, float volume) {
  if (effect >= 0) playClip(musicCount_ + effect, volume);
}

void SoundFunc::playMusic(int music, float volume) {
  if (music < 0 || music >= musicCount_) return;
  // Tunes are played softer than asked, but not below 0.01: 0.5 becomes 0.2.
  volume = std::max(volume - 0.3f, 0.01f);
  // Played like an effect, so it neither takes the loop channel nor waits for a running tune.
  if (music == AIR_SHIP) return playClip(music, volume + 0.2f);
  if (!isHeard() || isBackgroundPlaying()) return;
  engine::stopChannel(loopChannel_);  // a paused one
  loopChannel_ = engine::playSound(clip(music), volume, true);
}

void SoundFunc::stopAllSounds() {
  engine::stopAllChannels();
  loopChannel_ = -1;
}

void SoundFunc::stopBackground() {
  engine::stopChannel(loopChannel_);
  loopChannel_ = -1;
  engine::stopSong();
}

bool SoundFunc::isBackgroundPlaying() const {
  const bool isLoopOn = engine::isChannelPlaying(loopChannel_) && !engine::isChannelPaused(loopChannel_);
  return isLoopOn || (engine::isSongPlaying() && !engine::isSongPaused());
}

void SoundFunc::playTrack(const std::vector<std::string>& songs, int index) {
  if (songs.empty() || Client::current().isSecond() || !isHeard() || trackOn_) return;
  stopBackground();
  // The clamp turns the starting index of -1 into the first song. trackOn_ takes the engine's
  // answer, so a failed start can be tried again.
  trackOn_ = engine::playSong(songs[std::clamp(index, 0, static_cast<int>(songs.size()) - 1)], 0.4f);
}

void SoundFunc::stopTrack() {
  // A track whose song has ended is still on, so the flag is checked as well as the sound.
  if (isBackgroundPlaying() || trackOn_) stopBackground();
  trackOn_ = false;
}

void SoundFunc::togglePause() {
  // A paused song comes first, since resuming it must also end a tune that took its place.
  if (engine::isSongPaused()) {
    engine::stopChannel(loopChannel_);  // a tune that has begun meanwhile
    loopChannel_ = -1;
    engine::resumeSong();
  } else if (engine::isSongPlaying()) {
    engine::pauseSong();
  } else if (engine::isChannelPaused(loopChannel_)) {
    engine::resumeChannel(loopChannel_);
  } else {
    engine::pauseChannel(loopChannel_);
  }
}
