/*
 * Turns events of the game into sound numbers with a volume and hands them to SoundFunc, which
 * decides whether they are heard. Most cues pass through count, which also moves a counter that
 * cueEveryFifteenth reads. The on/off choice is stored in the record store and read back by start.
 */
#include "sound/sound_cues.h"

#include "base/game_util.h"
#include "base/record_store.h"
#include "sound/sound_func.h"

static constexpr const char* RECORD = "isPlaySound";

void SoundCues::start() {
  // -1 stands for no stored choice, and isOn then keeps its default.
  if (const int stored = RecordStore::loadInt(RECORD); stored != -1) isOn = stored == 1;
  if (isOn) loadClips();
}

void SoundCues::turn() {
  isOn = !isOn;
  RecordStore::saveInt(RECORD, isOn ? 1 : 0);
  RecordStore::saveIntSecond(RECORD, isOn ? 1 : 0);
  isOn ? loadClips() : stopAllSounds();
}

void SoundCues::loadClips() { SoundFunc::instance().init(MUSIC_COUNT, EFFECT_COUNT); }

void SoundCues::stopAllSounds() {
  // The player is shared by all clients, so one that is not shown must not silence the one that
  // is.
  if (SoundFunc::instance().isShown()) SoundFunc::instance().stopAllSounds();
}

void SoundCues::play(int effect, float volume) { SoundFunc::instance().playSound(effect, volume); }

void SoundCues::count(int effect, float volume) {
  // Counts the cue even when the sound is off and nothing is heard.
  cueCount_++;
  play(effect, volume);
}

void SoundCues::cueHit(bool kick, float volume) {
  // Two of the three outcomes choose the medium sound, one the low.
  const bool isMedium = GameUtil::randomBelow(3) != 0;
  if (kick) {
    count(isMedium ? MEDIUM_KICK : LOW_KICK, volume);
  } else {
    count(isMedium ? MEDIUM_PUNCH : LOW_PUNCH, volume);
  }
}

void SoundCues::cueEveryFifteenth() {
  // The counter is shared with count, so this plays only when its own step lands on a multiple of
  // 15. If a footstep makes it 15, this call makes it 16 and stays silent.
  if (++cueCount_ % 15 == 0) play(TRAIDAT_RULO, 0.5f);
}

void SoundCues::cueAirShip() {
  // The counter starts at 1, so the first call makes it 2 and plays, the second makes it 3 and is
  // silent.
  if (++airShipCalls_ % 2 == 0) SoundFunc::instance().playMusic(AIR_SHIP, 0.3f);
}

void SoundCues::cueFootstep(float volume) { count(MOVE, volume); }
void SoundCues::cueKiRun() { count(KHICHAY, 0.2f); }
// playMusic takes 0.3 off the volume, so this tune plays at its floor of 0.01.
void SoundCues::cueRainLoop() { SoundFunc::instance().playMusic(RAIN, 0.3f); }
void SoundCues::cueHpUp() { play(HP_UP, 0.5f); }
void SoundCues::cueFlashSkill() { count(SOLVEKAN, 0.5f); }
void SoundCues::cueCharge() { count(OLVREN_CHARGE, 0.3f); }
void SoundCues::cueGong() { count(GONG, 0.2f); }
void SoundCues::cueGetItem() { count(GET_ITEM, 0.3f); }
void SoundCues::cueBigExplode() { count(BIG_EXPLODE, 0.5f); }
void SoundCues::cueExplode() { count(EXPLODE_1, 0.5f); }
void SoundCues::cueProjectileHit() { count(EXPLODE_1, 0.5f); }
void SoundCues::cueWaveEarth() { count(TRAIDAT_RULO, 1.0f); }
void SoundCues::cueWaveOlvren() { count(OLVREN_RULO, 0.3f); }
void SoundCues::cueLaserOlvren() { count(OLVREN_LAZER, 0.3f); }
void SoundCues::cueWaveTekkar() { count(TEKKAR_RULO, 0.3f); }
void SoundCues::cueProjectile(int kind) { count(kind == 13 ? NORMAL_RULO : TEKKAR_RULO, 0.1f); }
void SoundCues::cueStepQuiet() { count(MOVE, 0.1f); }
void SoundCues::cueStep() { count(MOVE, 0.2f); }
void SoundCues::cuePanelOpen() { count(PANEL_OPEN, 0.5f); }
void SoundCues::cueButtonClick() { count(BUTTON_CLICK, 0.5f); }
void SoundCues::cueFly() { count(FLY, 0.2f); }
void SoundCues::cueButtonClose() { count(BUTTON_CLOSE, 0.5f); }
void SoundCues::cuePanelClick() { count(PANEL_CLICK, 0.5f); }
void SoundCues::cueEatBean() { count(EAT_PEAN, 0.5f); }
void SoundCues::cueOpenDialog() { play(OPEN_DIALOG, 0.5f); }
void SoundCues::cueRevive() { count(HOISINH, 0.5f); }
void SoundCues::cueRadarClick() { play(RADAR_CLICK, 0.5f); }
void SoundCues::cueRadarItem() { play(RADAR_ITEM, 0.5f); }
