#pragma once

#include <SDL.h>

#include <string>
#include <vector>

#include "engine/geometry.h"
#include "engine/renderer.h"
#include "engine/run.h"
#include "engine/typing.h"

// What the engine's own sources share. The game never includes this.
namespace engine {

struct Window {
  Settings settings;
  SDL_Window* window = nullptr;
  SDL_Surface* memory = nullptr;  // what is drawn on when there is no window
  SDL_Renderer* renderer = nullptr;
  int width = 0, height = 0;
  int largestTexture = 8192;
  bool isSoftware = false;   // the processor draws
  int unpackedPictures = 0;  // since the start

  bool drawing = true;       // without a window only the frames that someone looks at are drawn
  bool recordTexts = false;  // for scripts that look for a text
  std::vector<TextPlace> texts, spareTexts;  // the spare ones lend their memory to the next frame
  DrawCounts counts;

  bool clipOn = false;
  SDL_Rect clip{};
  int viewOffsetX = 0, viewOffsetY = 0;

  bool hasSound = false;      // its service has answered in time
  bool isSoundStuck = false;  // a thread still waits for that service, inside SDL

  Typing typing;

  int frameRate = 0;
  int gameSpeed = 1;
  bool quit = false;
};

Window& window();

// The sound device, of audio.cpp. Its service may hang: then it is left alone after two seconds.
void openSound(int samples);
void closeSound();
// Waits for the thread that is still opening or closing the sound; false when there is none. Left alone, it
// would go on inside SDL after SDL has ended, or close the sound of the next start.
bool endStuckSound();

// Draws into memory of this size instead of a window.
void useMemory(int width, int height);

// Between these two everything drawn belongs to one frame.
void beginFrame();
void endFrame();

}  // namespace engine
