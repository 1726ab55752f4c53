/*
 * Lists the mp3 files of the music folder and chooses which of them SoundFunc plays. The list is
 * empty until loadMusicList has run.
 */
#include "sound/music_player.h"

#include "base/game_util.h"
#include "base/record_store.h"
#include "engine/files.h"
#include "engine/utf8.h"
#include "sound/sound_func.h"

void MusicPlayer::loadMusicList() {
  musicClips.clear();
  const std::string folder = RecordStore::musicFolder();
  for (const std::string& name : engine::listFiles(folder)) {
    if (toLower(name).ends_with(".mp3")) musicClips.push_back(folder + "/" + name);
  }
}

void MusicPlayer::toggle() {
  SoundFunc& player = SoundFunc::instance();
  if (player.isTrackOn()) return player.stopTrack();
  currentTrack = GameUtil::randomBelow(static_cast<int>(musicClips.size()));
  player.playTrack(musicClips, currentTrack);
}

void MusicPlayer::playCurrent() {
  // Needed first, because playTrack does nothing while a track is still on.
  SoundFunc::instance().stopTrack();
  SoundFunc::instance().playTrack(musicClips, currentTrack);
}

void MusicPlayer::step(int by) {
  if (musicClips.empty()) return;
  const int count = static_cast<int>(musicClips.size());
  // Adding count keeps the sum from going negative: with 5 songs, a step of -1 from 0 gives (0 - 1
  // + 5) % 5 = 4.
  currentTrack = (currentTrack + by + count) % count;
  playCurrent();
}
