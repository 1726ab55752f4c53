#include "sound/sound_func.h"

#include "app/main.h"
#include "support/client_test.h"

namespace {

struct Sounds : ClientTest {};

TEST_F(Sounds, SongsPlayUntilTheyAreStopped) {
  SoundFunc& player = SoundFunc::getInstance();
  player.playTrack({}, 0);
  EXPECT_FALSE(player.isTrackOn());
  const std::vector<std::string> songs = {"missing.mp3", std::filesystem::read_symlink("/proc/self/exe").parent_path() /
                                                             "res/music/0.wav"};
  player.playTrack(songs, 0);
  EXPECT_FALSE(player.isTrackOn());
  player.playTrack(songs, 99);  // the last one
  EXPECT_TRUE(player.isTrackOn());
  player.stopAllSounds();
  EXPECT_TRUE(player.isBackgroundPlaying());
  player.stopTrack();
  EXPECT_FALSE(player.isTrackOn() || player.isBackgroundPlaying());
}

}  // namespace
