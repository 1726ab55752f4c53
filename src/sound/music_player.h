#pragma once

#include <string>
#include <vector>

#include "base/client.h"

// The player's own songs, from the music folder. Only the first client has them.
class MusicPlayer {
 public:
  static MusicPlayer& instance() { return perClient<MusicPlayer>(); }

  std::vector<std::string> musicClips;  // paths
  bool musicLoading = false;            // the server was asked for songs
  int currentTrack = -1;

  void loadMusicList();
  void toggle();
  void playCurrent();
  void step(int by);  // to another song, around at the ends
};
