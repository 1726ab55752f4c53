#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "base/process.h"
#include "sound/sound_cues.h"

namespace engine {
class Sound;
}

// The one player of the process for effects, background tunes and the player's own songs. A client is heard
// while it is shown and has its sound on. Tunes and songs share one place: only one of them plays.
class SoundFunc {
 public:
  static constexpr int AIR_SHIP = 0;  // the one tune that plays once instead of looping

  static SoundFunc& instance() { return perProcess<SoundFunc>(); }

  // Says whether the current client is on the screen.
  std::function<bool()> isShown = [] { return false; };
  bool isHeard() const { return isShown() && SoundCues::instance().isOn; }

  void init(int musicCount, int effectCount);  // nothing is heard before
  void playSound(int effect, float volume);
  void playMusic(int music, float volume);  // goes on with the tune that already plays
  void stopAllSounds();                     // the player's songs go on
  void stopBackground();
  bool isBackgroundPlaying() const;

  // The first client's music player; an index beyond the songs gives the last one.
  void playTrack(const std::vector<std::string>& songs, int index);
  void stopTrack();
  void togglePause();                          // of the song, else of the tune
  bool isTrackOn() const { return trackOn_; }  // until it is stopped, even when the song has ended

 private:
  using Clip = std::shared_ptr<engine::Sound>;
  const Clip& clip(int index);
  void playClip(int index, float volume);

  std::vector<std::optional<Clip>> clips_;  // music first, then effects; each is read when it is first heard
  int musicCount_ = 0;
  int loopChannel_ = -1;
  bool trackOn_ = false;
};
