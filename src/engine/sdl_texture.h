/*
 * Gives code that draws with SDL the SDL_Texture for a Texture.
 */
#pragma once

#include <SDL.h>

#include "engine/texture.h"

namespace engine {

SDL_Texture* sdlTexture(const Texture& texture, bool mirrored = false);

}  // namespace engine
