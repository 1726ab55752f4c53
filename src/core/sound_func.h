#pragma once

#include <memory>
#include <string>
#include <vector>

namespace engine {
class Sound;
}

// The one player of the process for effects, music and the player's own songs. Only the shown client is heard.
class SoundFunc {
 public:
  static constexpr int AIR_SHIP = 0;  // the one tune that plays once instead of looping

  static SoundFunc& getInstance();

  void init(int musicCount, int effectCount);  // loads all clips, the first time
  // `client`: 0 the first, 1 the second.
  void playSound(int effect, float volume, int client);
  void playMusic(int music, float volume, int client);
  void stopAllSounds();
  void stopBackground();
  bool isBackgroundPlaying() const;

  // The songs of the music player.
  void playTrack(int index);
  void stopTrack();
  void togglePause();

 private:
  bool isHeard(int client) const;

  std::vector<std::shared_ptr<engine::Sound>> clips_;  // music first, then effects
  int musicCount_ = 0;
  int backgroundChannel_ = -1;
};
