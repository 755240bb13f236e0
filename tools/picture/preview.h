#pragma once
#include <string>

#include "game/painting/packed_image.h"

namespace painting {

// How a picture hangs in the library before anybody has painted: thin outlines, a touch of its colours, and one stroke
// of a brush with them in full, which isn't the same in each. A PNG.
std::string DrawPreview(const PackedSegmentedImage2& image, const std::string& name);

}  // namespace painting
