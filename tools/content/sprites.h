#pragma once
#include "tools/content/files.h"

// Bakes the drawings of content/art and packs them into pages. Only what has changed is drawn anew.
void BuildSprites(const fs::path& art, const fs::path& target, Index& index);
