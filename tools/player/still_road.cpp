#include <set>

#include "engine/render/renderer.h"
#include "engine/scene/scene.h"
#include "tools/player/command.h"

namespace {

// Everything that can be seen, and where it is.
std::map<Renderer*, std::pair<Vec3, Vec3>> Places() {
  std::map<Renderer*, std::pair<Vec3, Vec3>> all;
  for (auto* renderer : Scene::All<Renderer>())
    if (renderer->IsVisible()) {
      auto box = renderer->WorldBounds();
      all[renderer] = {box.min, box.max};
    }
  return all;
}

// Nobody touches the screen for so long: then nothing on it moves for ten seconds. What ticks may.
const ::Command still("still SECONDS", [](TestGame& game, Words& words) {
  game.Advance(words.Number());
  std::set<std::string> moved;
  auto before = Places();
  for (int i = 0; i < 100; ++i) {
    game.Advance(.1);
    auto now = Places();
    for (auto& [renderer, place] : now)
      if (auto old = before.find(renderer); old != before.end() && old->second != place)
        moved.insert(renderer->Object().Path());
    before = std::move(now);
  }
  if (moved.empty()) return;
  std::string names;
  for (auto& name : moved) names += "\n  " + name;
  throw std::runtime_error("these go on moving:" + names);
});

}  // namespace
