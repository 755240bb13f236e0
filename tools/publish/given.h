#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/core/json.h"

// What players may have by some content: all that its definitions and pictures name, and what counts by its place, as
// the second room of a pack.
class Given {
public:
  void Add(const std::string& path, const std::string& text);
  // What they would lose by the newer one, and the file that has it.
  std::map<std::string, std::string> MissingIn(const Given& newer) const;

private:
  void AddPlaces(const std::string& path, const std::string& where, const engine::Json& json);
  std::map<std::string, std::string> names;                                        // and the file
  std::map<std::pair<std::string, std::string>, std::vector<std::string>> places;  // by name and file
};
