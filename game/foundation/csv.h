#pragma once
#include <string>
#include <string_view>
#include <vector>

namespace foundation {

// Rows of columns, parted by commas. Columns between quotes may hold commas, line breaks and doubled quotes; empty
// lines are no rows.
std::vector<std::vector<std::string>> ParseCsv(std::string_view text);

}  // namespace foundation
