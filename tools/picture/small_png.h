#pragma once
#include <string>

#include "engine/render/texture.h"

namespace painting {

// An opaque image with the 256 colours that suit it best: a quarter of a plain PNG, and read in half the time.
std::string ToSmallPng(engine::Texture& image);

}  // namespace painting
