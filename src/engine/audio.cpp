#include "engine/audio.h"

#include <SDL_mixer.h>

#include <algorithm>

#include "engine/files.h"
#include "engine/window.h"

namespace engine {
namespace {

class Clip : public Sound {
 public:
  explicit Clip(Mix_Chunk* chunk) : chunk_(chunk) {}
  ~Clip() override {
    if (window().hasSound) Mix_FreeChunk(chunk_);
  }
  Mix_Chunk* chunk() const { return chunk_; }

 private:
  Mix_Chunk* chunk_;
};

struct FreeSong {
  void operator()(Mix_Music* song) const { Mix_FreeMusic(song); }
};
std::unique_ptr<Mix_Music, FreeSong>& song() {
  static std::unique_ptr<Mix_Music, FreeSong> song;
  return song;
}

bool hasDevice() { return window().hasSound; }
int mixerVolume(float volume) { return static_cast<int>(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME); }

}  // namespace

std::shared_ptr<Sound> loadSound(const std::string& path) {
  if (!hasDevice()) return nullptr;
  for (const char* ending : {".ogg", ".wav", ".mp3"}) {
    const auto file = readResource(path + ending);
    if (!file) continue;
    Mix_Chunk* chunk = Mix_LoadWAV_RW(SDL_RWFromConstMem(file->data(), static_cast<int>(file->size())), 1);
    if (chunk) return std::make_shared<Clip>(chunk);
  }
  return nullptr;
}

int playSound(const std::shared_ptr<Sound>& sound, float volume, bool loop) {
  if (!sound || !hasDevice()) return -1;
  const int channel = Mix_PlayChannel(-1, static_cast<const Clip&>(*sound).chunk(), loop ? -1 : 0);
  if (channel >= 0) Mix_Volume(channel, mixerVolume(volume));
  return channel;
}

void stopChannel(int channel) {
  if (channel >= 0 && hasDevice()) Mix_HaltChannel(channel);
}
void pauseChannel(int channel) {
  if (channel >= 0 && hasDevice()) Mix_Pause(channel);
}
void resumeChannel(int channel) {
  if (channel >= 0 && hasDevice()) Mix_Resume(channel);
}
bool isChannelPlaying(int channel) { return channel >= 0 && hasDevice() && Mix_Playing(channel); }
bool isChannelPaused(int channel) { return isChannelPlaying(channel) && Mix_Paused(channel); }
void stopAllChannels() {
  if (hasDevice()) Mix_HaltChannel(-1);
}

bool playSong(const std::string& path, float volume) {
  if (!hasDevice()) return false;
  song().reset(Mix_LoadMUS(path.c_str()));
  setSongVolume(volume);
  return song() && Mix_PlayMusic(song().get(), 0) == 0;
}
void pauseSong() { Mix_PauseMusic(); }
void resumeSong() { Mix_ResumeMusic(); }
void stopSong() { song().reset(); }
bool isSongPlaying() { return song() && Mix_PlayingMusic(); }
bool isSongPaused() { return song() && Mix_PausedMusic(); }
void setSongVolume(float volume) {
  if (hasDevice()) Mix_VolumeMusic(mixerVolume(volume));
}

}  // namespace engine
