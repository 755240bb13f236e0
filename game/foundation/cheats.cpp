#include "game/foundation/cheats.h"

#include <sstream>

#include "game/foundation/service.h"

namespace foundation {

SERVICE(CheatsData)

namespace {

struct Row {
  std::vector<std::string> tags;
  std::vector<Cheat> (*make)();
};
auto& Rows() {  // of one place by their tags
  static std::multimap<std::pair<int, std::string>, Row> rows;
  return rows;
}

}  // namespace

bool AddCheats(int place, const std::string& tags, std::vector<Cheat> (*row)()) {
  auto& added = Rows().emplace(std::pair(place, tags), Row{{}, row})->second;
  std::istringstream all(tags);
  for (std::string tag; std::getline(all, tag, '|');) added.tags.push_back(tag);
  return true;
}

std::vector<Cheat> GetCheats() {
  std::vector<Cheat> all;
  for (auto& [place, row] : Rows()) {
    try {
      for (auto& cheat : row.make()) {
        cheat.Tags = row.tags;
        all.push_back(std::move(cheat));
      }
    } catch (...) {
      LogCurrentException("The commands of " + row.tags[0]);
    }
  }
  return all;
}

}  // namespace foundation
