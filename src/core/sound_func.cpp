/*
 * Plays clips and songs through the engine, and starts them only while the current client is the
 * active tab and sound is switched on. Music and effects share one list with the music first, so
 * an effect's number is shifted by the music count, which init sets. A looping clip and a running
 * song both count as background, and playMusic starts no second loop over either.
 */
#include "core/sound_func.h"

#include <algorithm>

#include "core/client_tab.h"
#include "core/game_canvas.h"
#include "core/main.h"
#include "engine/audio.h"

bool SoundFunc::isHeard() {
  return ClientTab::getInstance().isActive(Client::current()) && GameCanvas::getInstance().isPlaySound;
}

void SoundFunc::init(int musicCount, int effectCount) {
  // A second load would append every clip again.
  if (!clips_.empty()) return;
  musicCount_ = musicCount;
  const auto load = [&](const char* folder, int count) {
    for (int i = 0; i < count; i++) clips_.push_back(engine::loadSound(Main::res + (folder + std::to_string(i))));
  };
  load("/music/", musicCount);
  load("/sound/", effectCount);
}

void SoundFunc::playClip(size_t index, float volume) {
  if (isHeard() && index < clips_.size()) engine::playSound(clips_[index], volume, false);
}

void SoundFunc::playSound(int effect, float volume) {
  if (effect >= 0) playClip(musicCount_ + effect, volume);
}

void SoundFunc::playMusic(int music, float volume) {
  if (music < 0 || music >= musicCount_) return;
  // Music is 0.3 quieter than asked, but at least 0.01: 0.8 becomes 0.5, and 0.2 becomes 0.01. The
  // tune that plays once gets 0.2 back, so 0.8 ends at 0.7.
  volume = std::max(volume - 0.3f, 0.01f);
  if (music == AIR_SHIP) return playClip(music, volume + 0.2f);
  if (isHeard() && !isBackgroundPlaying()) loopChannel_ = engine::playSound(clips_[music], volume, true);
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
  return engine::isChannelPlaying(loopChannel_) || (engine::isSongPlaying() && !engine::isSongPaused());
}

void SoundFunc::playTrack(const std::vector<std::string>& songs, int index) {
  if (songs.empty() || Client::current().isSecond() || !isHeard() || trackOn_) return;
  stopBackground();
  // An index out of range goes to the nearest end: with 3 songs, 7 plays the last.
  trackOn_ = engine::playSong(songs[std::clamp(index, 0, static_cast<int>(songs.size()) - 1)], 0.4f);
}

void SoundFunc::stopTrack() {
  if (isBackgroundPlaying() || trackOn_) stopBackground();
  trackOn_ = false;
}

void SoundFunc::togglePause() {
  if (engine::isSongPaused()) {
    engine::resumeSong();
  } else {
    engine::pauseSong();
  }
}
