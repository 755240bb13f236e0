#pragma once
#include <memory>

#include "engine/render/draw_list.h"

namespace engine {

class RenderTexture;

// Draws over a whole image, or a part of it, with a shader that reads another one: `uv` goes from 0 to 1, over all of
// it or the place where the other one lies.
void DrawOver(RenderTexture& to, const Material& material, const std::shared_ptr<Texture>& main, PixelRect part = {},
              PixelRect place = {});

}  // namespace engine
