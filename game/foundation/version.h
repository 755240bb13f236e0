#pragma once
#include <charconv>
#include <string_view>
#include <vector>

namespace foundation {

// "1.10.2" as {1, 10, 2}, so that 1.10 is newer than 1.9. What is no number counts as 0.
inline std::vector<int> ParseVersion(std::string_view version) {
  std::vector<int> parts;
  while (!version.empty()) {
    auto part = version.substr(0, version.find('.'));
    part.remove_prefix(std::min(part.find_first_not_of(' '), part.size()));
    std::from_chars(part.data(), part.data() + part.size(), parts.emplace_back());
    version.remove_prefix(std::min(version.find('.'), version.size() - 1) + 1);
  }
  while (!parts.empty() && parts.back() == 0) parts.pop_back();  // 2.0 is 2
  return parts;
}

}  // namespace foundation
