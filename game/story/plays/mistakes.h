#pragma once
#include <string>
#include <vector>

namespace story {

// What is wrong in a play, each with its line.
struct Mistakes {
  std::string file;
  int line = 0;  // that is being read
  std::vector<std::string> all{};
  void Add(const std::string& what) { all.push_back(file + ":" + std::to_string(line) + ": " + what); }
};

}  // namespace story
