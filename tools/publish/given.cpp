/*
 * Collects the names in a set of content and the order of its counted lists, then tells what a
 * newer set would take away. Add fills both maps from one file at a time, and MissingIn compares
 * two objects that have been filled.
 */
#include "tools/publish/given.h"

#include <algorithm>
#include <regex>

using engine::Json;

void Given::Add(const std::string& path, const std::string& text) {
  static const std::regex id(R"re("Id"\s*:\s*"([^"]+)")re");
  if (path.ends_with(".picture")) names.emplace(path, path);
  if (!path.starts_with("definitions/")) return;
  for (std::sregex_iterator at(text.begin(), text.end(), id), end; at != end; ++at) names.emplace((*at)[1], path);
  AddPlaces(path, "", engine::ParseJson(text));
}

// Pictures of packs, counted through all rooms, steps of offers, levels of passes.
void Given::AddPlaces(const std::string& path, const std::string& where, const Json& json) {
  if (json.is_array())
    for (auto& item : json.get_array()) {
      auto* id = engine::FindMember(item, "Id");
      // Without an Id the name stays the same, so lists of such siblings join under one key.
      AddPlaces(path, id && id->is_string() ? where + "/" + std::string(id->get_string()) : where, item);
    }
  if (!json.is_object()) return;
  for (auto& [key, member] : json.get_object()) {
    auto name = where + "/" + std::string(key);
    AddPlaces(path, name, member);
    if (!member.is_array() || (key != "Parts" && key != "Steps" && key != "Rewards")) continue;
    auto& list = places[{name, path}];
    // A copy, since erase changes it: {"Level": 1, "Gold": 7} is kept as {"Gold": 7}, and a reward
    // without a Level is left out.
    for (auto item : member.get_array()) {
      if (auto* pictures = engine::FindMember(item, "Levels"))
        for (auto& picture : pictures->as_array()) list.push_back(engine::Write(picture));
      else if (key == "Steps" || (item.is_object() && item.get_object().erase("Level")))
        list.push_back(engine::Write(item));
    }
  }
}

// An item has moved if its old place no longer has it and its new one did not have it before. From
// 5, 7, 5 to 5, 5, 5 nothing moves; to 7, 5, 5 the first 5 does.
static bool IsReordered(const std::vector<std::string>& before, const std::vector<std::string>& now) {
  auto isAt = [](auto& list, std::size_t place, auto& item) { return place < list.size() && list[place] == item; };
  for (std::size_t from = 0; from < before.size(); ++from)
    for (std::size_t to = 0; to < now.size(); ++to)
      if (before[from] == now[to] && !isAt(now, from, now[to]) && !isAt(before, to, now[to])) return true;
  return false;
}

std::map<std::string, std::string> Given::MissingIn(const Given& newer) const {
  auto missing = names;
  // The file does not matter here: an Id may move to another one.
  std::erase_if(missing, [&](auto& name) { return newer.names.contains(name.first); });
  for (auto& [place, list] : places)
    if (auto now = newer.places.find(place); now != newer.places.end() && IsReordered(list, now->second))
      missing.emplace(place.first + ", whose order has changed", place.second);
  return missing;
}
