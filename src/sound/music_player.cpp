#include "sound/music_player.h"

#include "automation/notice.h"
#include "base/game_util.h"
#include "base/record_store.h"
#include "base/utf8.h"
#include "engine/files.h"
#include "net/requests/request_service.h"
#include "sound/sound_func.h"

void MusicPlayer::loadMusicList() {
  musicClips.clear();
  const std::string folder = RecordStore::musicFolder();
  for (const std::string& name : engine::listFiles(folder)) {
    if (toLower(name).ends_with(".mp3")) musicClips.push_back(folder + "/" + name);
  }
}

void MusicPlayer::toggle() {
  constexpr int songs = 4;
  if (musicLoading) return notify("Đang tải danh sách nhạc, vui lòng chờ");
  if (musicClips.empty()) {
    musicLoading = true;
    RequestService::instance().requestResource(songs);
    return notify("Đã yêu cầu tải nhạc");
  }
  SoundFunc& player = SoundFunc::getInstance();
  if (player.isTrackOn()) {
    player.stopTrack();
  } else {
    currentTrack = GameUtil::randomBelow(static_cast<int>(musicClips.size()));
    player.playTrack(musicClips, currentTrack);
  }
  notify(std::string("Đã ") + (player.isTrackOn() ? "bật" : "tắt") + " trình phát nhạc");
}

void MusicPlayer::playCurrent() {
  SoundFunc::getInstance().stopTrack();
  SoundFunc::getInstance().playTrack(musicClips, currentTrack);
}

void MusicPlayer::step(int by) {
  if (musicClips.empty()) return;
  const int count = static_cast<int>(musicClips.size());
  currentTrack = (currentTrack + by + count) % count;
  playCurrent();
}
