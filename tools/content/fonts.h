#pragma once
#include "tools/content/files.h"

// Takes fonts from the system's packages. That for Chinese, Japanese and Korean is cut up: the font "Signs" has what
// the texts in the index need, "Signs/4E" all from U+4E00 to U+4EFF: players' names may need it, and newer texts.
void BuildFonts(const fs::path& target, Index& index);
