#pragma once
#include "engine/render/texture.h"
#include "game/painting/level_saver.h"

namespace painting {

// A small image of a picture as far as it is painted; what is still blank has a touch of its colour. Costs some
// milliseconds.
struct Preview {
  std::shared_ptr<Texture> Image;
  std::vector<Color> Colors;  // those with most regions first
};
Preview DrawPreview(const Node& picture, const std::optional<DrawingImageSave>& save, Int2 size);

}  // namespace painting
