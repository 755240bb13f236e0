#pragma once
#include <string>
#include <vector>

#include "engine/async/task.h"

namespace world {

// Shows new pieces in their places, one after the other, while the player only looks on.
engine::Task<> AutoPreviewItems(std::vector<std::string> itemIds, float before = 1.2f, float after = 2.5f);

}  // namespace world
