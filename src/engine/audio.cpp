/*
 * Plays decoded clips on mixer channels and one streamed song, guarded by two flags in the window:
 * hasSound and isSoundStuck. Opening and closing the device run in a thread of their own with a
 * time limit, while the playing calls run in the caller's thread. An opening that times out leaves
 * hasSound false, so no clip or song starts. The stuck flag then stays set until endStuckSound has
 * waited for that thread.
 */
#include "engine/audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <chrono>
#include <functional>
#include <future>
#include <thread>
#include <utility>

#include "engine/files.h"
#include "engine/window.h"

namespace engine {
namespace {

class Clip : public Sound {
 public:
  explicit Clip(Mix_Chunk* chunk) : chunk_(chunk) {}
  ~Clip() override {
    // Once closeSound has cleared the flag, a clip that is still held must not call into the
    // mixer.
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
// 0.5 gives 64 of 128; 1.7 is cut to 1 and gives 128.
int mixerVolume(float volume) { return static_cast<int>(std::clamp(volume, 0.f, 1.f) * MIX_MAX_VOLUME); }

// The end of what the sound service was last asked for.
std::future<void>& soundWork() {
  // This future comes from a packaged_task, so replacing it does not block as one from std::async
  // would.
  static std::future<void> work;
  return work;
}

// A sound service that hangs must not hold the player: what has not ended in time goes on in its own thread.
bool doInTime(std::function<void()> work) {
  std::packaged_task<void()> task([work = std::move(work)] {
    work();
    SDL_TLSCleanup();  // SDL knows only the ends of its own threads
  });
  // Taken before the task moves into the thread, which leaves `task` empty.
  soundWork() = task.get_future();
  std::thread(std::move(task)).detach();
  return soundWork().wait_for(std::chrono::seconds(2)) == std::future_status::ready;
}

}  // namespace

void openSound(int samples) {
  Window& w = window();
  // `samples` is captured by value because the thread may outlive this call.
  w.isSoundStuck = !doInTime([samples] {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0 && Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, samples) == 0) {
      Mix_AllocateChannels(32);
    }
  });
  // Mix_QuerySpec tells how often the device is open, so a failed opening gives 0. It is not asked
  // while the thread still hangs.
  w.hasSound = !w.isSoundStuck && Mix_QuerySpec(nullptr, nullptr, nullptr) != 0;
}

void closeSound() {
  Window& w = window();
  // Cleared before the work starts, so a second call returns at once.
  if (!std::exchange(w.hasSound, false)) return;
  w.isSoundStuck = !doInTime([] {
    Mix_HaltChannel(-1);
    Mix_CloseAudio();
  });
}

bool endStuckSound() {
  if (!std::exchange(window().isSoundStuck, false)) return false;
  // Waits without a limit, as closing must not run beside the late work.
  soundWork().wait();
  Mix_CloseAudio();  // it may have been opened too late
  return true;
}

std::shared_ptr<Sound> loadSound(const std::string& path) {
  if (!hasDevice()) return nullptr;
  for (const char* ending : {".ogg", ".wav", ".mp3"}) {
    const auto file = readResource(path + ending);
    if (!file) continue;
    // The clip is decoded completely here, so `file` may end with this pass of the loop. The 1
    // makes the mixer free the SDL_RWops, also on failure.
    Mix_Chunk* chunk = Mix_LoadWAV_RW(SDL_RWFromConstMem(file->data(), static_cast<int>(file->size())), 1);
    if (chunk) return std::make_shared<Clip>(chunk);
  }
  return nullptr;
}

int playSound(const std::shared_ptr<Sound>& sound, float volume, bool loop) {
  if (!sound || !hasDevice()) return -1;
  // The cast is unchecked: the sound must be a Clip, as loadSound makes them.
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
  // The new song is loaded before the old one is freed. A failed load leaves no song, and playSong
  // returns false.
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
