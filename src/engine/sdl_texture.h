#pragma once

#include <SDL.h>

#include "engine/texture.h"

namespace engine {

SDL_Texture* sdlTexture(const Texture& texture);
// Takes a picture in any format; null above the renderer's largest size.
TexturePtr textureOf(SDL_Surface* surface);

}  // namespace engine
