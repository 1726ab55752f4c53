#pragma once

#include <string>
#include <vector>

#include "core/client.h"

// The player's own songs, from the music folder. Only the first client plays them.
class MusicPlayer {
 public:
  static MusicPlayer& getInstance() { return perClient<MusicPlayer>(); }

  std::vector<std::string> musicClips;  // paths
  bool musicLoading = false;            // a download was asked for
  int currentTrack = -1;

  void loadMusicList();
  void toggle();
  void playCurrent();
  void step(int by);
};
