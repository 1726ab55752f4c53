/*
 * Checks that songs, rain and short sounds start, stop and give way to each other, by asking the
 * player or the engine what is playing after each act. The tests on `Sounds` work on the sound
 * singletons of a whole client, by direct calls, chat words or a tap in the options. `Heard` adds
 * a world, where packets are handed straight to the client. Short sounds go through isHeard(),
 * which silences the channels, makes the event happen and looks at the channels at once.
 */
#include "sound/sound_func.h"

#include "base/record_store.h"
#include "engine/audio.h"
#include "panel/panel_screen.h"
#include "play/mod/chat_words.h"
#include "practice/packet.h"
#include "sound/music_player.h"
#include "sound/sound_cues.h"
#include "support/world_test.h"
#include "texts/text_table.h"
#include "ui/menu.h"
#include "world/char/own_char.h"
#include "world/effects/effect_skill.h"
#include "world/effects/effect_sprite.h"
#include "world/effects/screen_effects.h"
#include "world/map/transport.h"
#include "world/talk/npc_talk.h"

namespace {

struct Sounds : ClientTest {};

TEST_F(Sounds, SongsPlayUntilTheyAreStopped) {
  SoundFunc& player = SoundFunc::instance();
  // An empty list is accepted and leaves no track on.
  player.playTrack({}, 0);
  EXPECT_FALSE(player.isTrackOn());
  // The real song is looked up beside the test's own binary, so the current folder does not
  // matter; /proc/self/exe ties this to Linux.
  const std::vector<std::string> songs = {
      "missing.mp3", std::filesystem::read_symlink("/proc/self/exe").parent_path() / "res/music/0.wav"};
  player.playTrack(songs, 0);
  EXPECT_FALSE(player.isTrackOn());
  // Index 99 lies past the end of the two songs and is taken as index 1. Index 0 above names a
  // missing file and starts nothing.
  player.playTrack(songs, 99);  // the last one
  EXPECT_TRUE(player.isTrackOn());
  // The song outlives this call and needs stopTrack() to end.
  player.stopAllSounds();
  EXPECT_TRUE(player.isBackgroundPlaying());
  player.stopTrack();
  EXPECT_FALSE(player.isTrackOn() || player.isBackgroundPlaying());
}

TEST_F(Sounds, SwitchedOffTheyEndTheRain) {
  ASSERT_TRUE(waitUntil([] { return TextTable::instance().isLoaded; }));
  SoundCues::instance().cueRainLoop();
  EXPECT_TRUE(SoundFunc::instance().isBackgroundPlaying());
  PanelScreen::instance().open(PanelScreen::TYPE_OPTIONS);
  PanelScreen::instance().show();
  steps(20);
  // Tapping the ticked row switches the sound off. The texts must be loaded by now, since the tap
  // looks for the painted caption.
  tap("[x]   " + TextTable::instance().soundCaption);
  steps(20);
  EXPECT_FALSE(SoundFunc::instance().isBackgroundPlaying());
}

TEST_F(Sounds, APauseIsOneForTheRainToo) {
  ASSERT_TRUE(waitUntil([] { return TextTable::instance().isLoaded; }));
  SoundFunc& player = SoundFunc::instance();
  SoundCues::instance().cueRainLoop();
  // Pause, go on, pause again: the loop leaves the rain paused, so the cue after it has to start
  // it afresh.
  for (const bool goesOn : {false, true, false}) {
    player.togglePause();
    EXPECT_EQ(player.isBackgroundPlaying(), goesOn);
  }
  SoundCues::instance().cueRainLoop();  // in the next rain
  EXPECT_TRUE(player.isBackgroundPlaying());
}

bool isAnythingHeard() {
  for (int channel = 0; channel < 8; channel++)
    if (engine::isChannelPlaying(channel)) return true;
  return false;
}

// A short sound may be over before a busy machine looks: then it is made again.
bool isHeard(
    const std::function<void()>& happen, const std::function<void()>& end = [] {}) {
  bool isHeard = false;
  for (int i = 0; i < 5 && !isHeard; i++) {
    // Silence comes first, or a sound left from the last try would count for this one.
    engine::stopAllChannels();
    EXPECT_FALSE(isAnythingHeard());
    happen();
    // The look comes before end(), which closes what the event opened and could change what is
    // heard.
    isHeard = isAnythingHeard();
    end();
  }
  return isHeard;
}

TEST_F(Sounds, GreatEffectsAreHeard) {
  ASSERT_TRUE(waitUntil([] { return TextTable::instance().isLoaded; }));
  const auto aim = std::make_shared<EffectSprite>();
  const auto skill = [&](int kind, int updates) {
    // Copies kind, updates and aim: the returned function runs after this call's parameters are
    // gone.
    return [=] {
      EffectSkill effect(kind, 0, 0, std::make_shared<Char>(), aim, 1, 1000, 0, 0);
      // The canvas time is set to the effect's creation, so the updates begin at age zero.
      GameCanvas::instance().timeNow = effect.createdAt;
      for (int i = 0; i < updates; i++) effect.update();
    };
  };
  // The number is how many updates come before the look. With 0 the sound must come from the
  // constructor; the missiles get one update and the sparkles twelve.
  const std::pair<const char*, std::function<void()>> effects[] = {
      {"a beam", skill(EffectSkill::Dawn, 0)},
      {"missiles", skill(EffectSkill::Seeds, 1)},
      {"a sphere", skill(EffectSkill::SteamBall, 0)},
      {"a glow", skill(EffectSkill::Glow25, 0)},
      {"sparkles", skill(EffectSkill::Sparkles, 12)},
      {"an explosion", [] { ScreenEffects::instance().wave.start(); }},
  };
  for (const auto& [what, begin] : effects) EXPECT_TRUE(isHeard(begin)) << what;
}

// A second of silence.
Bytes song() {
  constexpr int frames = 40, frameSize = 417;
  Bytes file;
  // Each frame is 4 leading bytes and 413 zeros, which makes 40 x 417 = 16680 bytes in all.
  for (int i = 0; i < frames; i++) {
    file.insert(file.end(), {0xFF, 0xFB, 0x90, 0});
    file.resize(file.size() + frameSize - 4);
  }
  return file;
}

TEST_F(Sounds, TheSongsOfTheFolderFollowEachOther) {
  for (const char* name : {"a.mp3", "b.MP3", "c.mp3", "cover.jpg"}) RecordStore::saveMusic(name, song());
  MusicPlayer& player = MusicPlayer::instance();
  SoundFunc& sounds = SoundFunc::instance();
  player.loadMusicList();
  // Four files give three songs: the ending counts in capitals too, and the picture is left out.
  EXPECT_EQ(player.musicClips.size(), 3u);
  SoundCues::instance().loadClips();
  SoundCues::instance().cueRainLoop();
  // The rain loop has channel 0, apart from the song, so it can be asked for by itself while
  // isBackgroundPlaying() answers for either.
  const auto rains = [] { return engine::isChannelPlaying(0); };
  EXPECT_TRUE(rains());
  player.toggle();
  EXPECT_TRUE(sounds.isTrackOn() && sounds.isBackgroundPlaying());
  SoundCues::instance().cueRainLoop();  // on the next map
  EXPECT_FALSE(rains());
  player.currentTrack = 1;
  // From track 1 the words lead to 2, 0, 2 and 1: going on from the last song wraps to the first,
  // and going back from the first wraps to the last.
  const std::pair<const char*, int> words[] = {{"nsong", 2}, {"nsong", 0}, {"psong", 2}, {"psong", 1}};
  for (const auto& [word, track] : words) {
    // With the old song stopped, isSongPlaying() below shows that the word has started one and not
    // just moved the number.
    engine::stopSong();  // it has ended
    ModController::instance().performWord(word);
    EXPECT_EQ(player.currentTrack, track) << word;
    EXPECT_TRUE(engine::isSongPlaying()) << word;
  }
  for (const bool goesOn : {false, true}) {
    ModController::instance().performWord("pause");
    EXPECT_EQ(sounds.isBackgroundPlaying(), goesOn);
    EXPECT_FALSE(rains());
    // The rain is cued during the pause, and the second round shows that it stays silent when the
    // song comes back.
    if (!goesOn) SoundCues::instance().cueRainLoop();
  }
  player.toggle();
  EXPECT_FALSE(sounds.isTrackOn() || sounds.isBackgroundPlaying());
}

struct Heard : WorldTest {};

TEST_F(Heard, WhatHappensCanBeHeard) {
  using practice::Packet;
  TextTable::instance().load(0);
  SoundCues::instance().loadClips();
  const auto hearOf = [](const Packet& packet) { hear(packet.command(), packet.payload()); };
  const auto row = std::make_shared<Command>("OK", [] {});
  // Each event sets up its own start, as isHeard() may repeat it: hp and mp go back to 50 every
  // time, so that the 60 of the packet is a rise. Walking is not heard at once, so that event
  // makes steps until a channel plays.
  const std::pair<const char*, std::function<void()>> events[] = {
      {"a button", [&] { row->perform(); }},
      {"a menu",
       [&] {
         canvas.menu->show({row, row});
       }},
      {"a talk", [&] { NpcTalk::instance().show("Chào con", nullptr); }},
      {"a panel",
       [&] { PanelScreen::instance().open(PanelScreen::TYPE_OPTIONS), PanelScreen::instance().show(); }},
      {"steps", [&] { hold("right"), stepsUntil(isAnythingHeard); }},
      {"more life",
       [&] { own.hp = 50, hearOf(Packet(ServerCommand::SUB_COMMAND, CharSub::ME_HP).amount(60)); }},
      {"more KI",
       [&] { own.mp = 50, hearOf(Packet(ServerCommand::SUB_COMMAND, CharSub::ME_KI).amount(60)); }},
      {"a craft", [&] { Transport(own.x, GROUND, 0, 1, true, false, 1); }},
      {"a companion", [&] { hearOf(Packet(ServerCommand::COMPANION_MOB, 0).int32(1).int16(2).amount(100)); }},
      {"and how it appears", [&] { hearOf(Packet(ServerCommand::COMPANION_MOB, 4).int32(1)); }},
  };
  // Runs after every try of every event, whatever it opened: a key still held or a menu still open
  // would reach into the next one.
  const auto end = [&] {
    release("right");
    canvas.menu->drop();
    NpcTalk::instance().drop();
    PanelScreen::instance().hideNow();
  };
  for (const auto& [name, happen] : events) EXPECT_TRUE(isHeard(happen, end)) << name;
}

}  // namespace
