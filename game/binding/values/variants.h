#pragma once
#include <string>

#include "engine/assets/asset.h"
#include "engine/render/texture.h"

namespace binding {

// What a view shows for one text that a value may have.
struct ColorVariant {
  std::string Value;
  engine::Color Color;
};

struct ImageVariant {
  std::string Value;
  engine::Asset<engine::Sprite> Sprite;
};

}  // namespace binding
