#include "sound/sound_func.h"

#include "engine/audio.h"
#include "panel/panel_screen.h"
#include "sound/sound_cues.h"
#include "support/client_test.h"
#include "texts/text_table.h"
#include "world/char/own_char.h"
#include "world/effects/effect_skill.h"
#include "world/effects/effect_sprite.h"
#include "world/effects/screen_effects.h"
#include "world/map/transport.h"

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

TEST_F(Sounds, GreatEffectsAreHeard) {
  ASSERT_TRUE(waitUntil([] { return TextTable::instance().isLoaded; }));
  const auto aim = std::make_shared<EffectSprite>();
  const auto skill = [&](int kind, int updates) {
    return [=] {
      EffectSkill effect(kind, 0, 0, std::make_shared<Char>(), aim, 1, 1000, 0, 0);
      GameCanvas::instance().timeNow = effect.createdAt;
      for (int i = 0; i < updates; i++) effect.update();
    };
  };
  const std::pair<const char*, std::function<void()>> effects[] = {
      {"a beam", skill(EffectSkill::Beam, 0)},
      {"missiles", skill(EffectSkill::Volley, 1)},
      {"a sphere", skill(EffectSkill::Sphere, 0)},
      {"a glow", skill(EffectSkill::Glow25, 0)},
      {"sparkles", skill(EffectSkill::Sparkles, 12)},
      {"an explosion", [] { ScreenEffects::instance().wave.start(); }},
  };
  const auto isAnythingHeard = [] {
    for (int channel = 0; channel < 8; channel++)
      if (engine::isChannelPlaying(channel)) return true;
    return false;
  };
  for (const auto& [what, begin] : effects) {
    engine::stopAllChannels();
    EXPECT_FALSE(isAnythingHeard());
    begin();
    EXPECT_TRUE(isAnythingHeard()) << what;
  }
}

}  // namespace
