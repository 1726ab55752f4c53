#include "sound/sound_func.h"

#include "panel/panel_screen.h"
#include "sound/sound_cues.h"
#include "support/client_test.h"
#include "texts/text_table.h"

namespace {

struct Sounds : ClientTest {};

TEST_F(Sounds, SongsPlayUntilTheyAreStopped) {
  SoundFunc& player = SoundFunc::instance();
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

TEST_F(Sounds, SwitchedOffTheyEndTheRain) {
  ASSERT_TRUE(waitUntil([] { return TextTable::instance().isLoaded; }));
  SoundCues::instance().cueRainLoop();
  EXPECT_TRUE(SoundFunc::instance().isBackgroundPlaying());
  PanelScreen::instance().openOptions();
  PanelScreen::instance().show();
  steps(20);
  tap("[x]   " + TextTable::instance().soundCaption);
  steps(20);
  EXPECT_FALSE(SoundFunc::instance().isBackgroundPlaying());
}

TEST_F(Sounds, APauseIsOneForTheRainToo) {
  ASSERT_TRUE(waitUntil([] { return TextTable::instance().isLoaded; }));
  SoundFunc& player = SoundFunc::instance();
  SoundCues::instance().cueRainLoop();
  for (const bool goesOn : {false, true, false}) {
    player.togglePause();
    EXPECT_EQ(player.isBackgroundPlaying(), goesOn);
  }
  SoundCues::instance().cueRainLoop();  // in the next rain
  EXPECT_TRUE(player.isBackgroundPlaying());
}

}  // namespace
