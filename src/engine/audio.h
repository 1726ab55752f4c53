#pragma once

#include <memory>
#include <string>

#include "engine/bytes.h"

// Sound. Without a sound device everything here does nothing.
namespace engine {

class Sound {
 public:
  virtual ~Sound() = default;
};

// A packaged clip, path without ending; null when it is missing.
std::shared_ptr<Sound> loadSound(const std::string& path);
// Plays once or for ever on a free channel; the channel, or -1.
int playSound(const std::shared_ptr<Sound>& sound, float volume, bool loop);
void stopChannel(int channel);
void pauseChannel(int channel);
void resumeChannel(int channel);
bool isChannelPlaying(int channel);  // or paused
bool isChannelPaused(int channel);
void stopAllChannels();

// One song at a time, streamed from a file of the data folder.
bool playSong(const std::string& path, float volume);
void pauseSong();
void resumeSong();
void stopSong();
bool isSongPlaying();
bool isSongPaused();
void setSongVolume(float volume);

}  // namespace engine
