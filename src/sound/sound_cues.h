/*
 * Numbers the tunes and effects and offers a named cue for each occasion in the game. The numbers
 * are more than labels: SoundFunc builds the file name of a clip from them. State is held per
 * client, while the player behind it is shared.
 */
#pragma once

#include "base/client.h"

// One operation for each sound of the game.
class SoundCues {
 public:
  static SoundCues& instance() { return perClient<SoundCues>(); }

  // AIR_SHIP must stay 0 to match SoundFunc::AIR_SHIP. The others name their files too: RAIN is 1
  // and is read from music/1.
  enum Music { AIR_SHIP, RAIN, TAITAONANGLUONG, MUSIC_COUNT };
  // clang-format off
  enum Effect {
    // The position is the file name, so MOVE is sound/1. An entry put in the middle shifts the
    // files of all that follow; new ones belong just before EFFECT_COUNT.
    GET_ITEM, MOVE, LOW_PUNCH, LOW_KICK, FLY, JUMP, PANEL_OPEN, BUTTON_CLOSE, BUTTON_CLICK, MEDIUM_PUNCH,
    MEDIUM_KICK, PANEL_CLICK, EAT_PEAN, OPEN_DIALOG, NORMAL_RULO, OLVREN_RULO, TEKKAR_RULO, EXPLODE_1, EXPLODE_2,
    TRAIDAT_RULO, HP_UP, SOLVEKAN, HOISINH, GONG, KHICHAY, BIG_EXPLODE, OLVREN_LAZER, OLVREN_CHARGE, RADAR_CLICK,
    RADAR_ITEM, FIREWORK, RULOX10_0, RULOX10_1, DESTROY_0, DESTROY_1, MIRVASH_0, MIRVASH_1, MIRVASH_2, DESTROY_2,
    EFFECT_COUNT
  };
  // clang-format on

  bool isOn = true;  // the player's choice, kept for the next start
  void start();
  void turn();  // on or off

  void loadClips();
  void stopAllSounds();

  static constexpr float EFFECT_VOLUME = 0.5f;
  void play(int effect, float volume = EFFECT_VOLUME);

  void cueHpUp();
  void cueHit(bool kick, float volume = 0.1f);
  void cueFlashSkill();
  void cueRainLoop();
  void cueCharge();
  void cueGong();
  void cueGetItem();
  void cueBigExplode();
  void cueExplode();
  void cueProjectileHit();
  void cueWaveEarth();
  void cueWaveOlvren();
  void cueLaserOlvren();
  void cueWaveTekkar();
  void cueProjectile(int kind);
  void cueFootstep(float volume);
  void cueKiRun();
  void cueStepQuiet();
  void cueStep();
  void cuePanelOpen();
  void cueButtonClick();
  void cueFly();
  void cueButtonClose();
  void cuePanelClick();
  void cueEatBean();
  void cueOpenDialog();
  void cueRevive();
  void cueEveryFifteenth();
  void cueRadarClick();
  void cueRadarItem();
  void cueAirShip();  // every second call

 private:
  void count(int effect, float volume);

  // Moved by count and by cueEveryFifteenth alike.
  int cueCount_ = 0;
  int airShipCalls_ = 1;
};
