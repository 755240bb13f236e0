#include "game/story/plays/places.h"

namespace story {

Node* FindBelow(Node& top, std::string_view name) {
  if (top.Name == name) return &top;
  for (auto& child : top.Children())
    if (auto* found = FindBelow(*child, name)) return found;
  return nullptr;
}

// With which the names of its slots begin: "Home", and "Seven" in NumberSeven.
static std::string LastWord(const std::string& name) {
  return name.substr(std::min(name.find_last_of("ABCDEFGHIJKLMNOPQRSTUVWXYZ"), name.size()));
}

Node* FindPlace(Node& room, const std::string& name) {
  auto slash = name.find('/');
  auto whole = name.substr(0, slash), inRoom = LastWord(room.Name) + whole;
  Node* spots = FindBelow(room, "Spots");
  for (Node* top : {spots, &room})
    for (auto* wanted : {&inRoom, &whole}) {
      Node *found = top ? FindBelow(*top, *wanted) : nullptr, *spot = nullptr;
      if (!found || slash == name.npos) {
        if (found) return found;
        continue;
      }
      auto part = name.substr(slash + 1);  // first of the thing that stands there now
      found->EachBelow([&](Node& node) { spot = !spot && node.Name == part ? &node : spot; });
      if (!spot) spot = FindBelow(*found, part);
      if (spot) return spot;
    }
  return nullptr;
}

}  // namespace story
