/*
 * Runs the life of a level's parts. They are listed before a picture opens, then made, started one
 * after another, told how the game ended, and taken down from last to first. A part that throws
 * while being made, started or told is logged, and the others go on.
 */
#include "game/paint_screen/level.h"

#include "game/platform/asset_service.h"

namespace paint_screen {

REFLECT_ENUM(GameEndReason, LevelCompleted, LevelAborted, LevelSkipped, LevelFailed)

static foundation::Lineup<detail::ListedPart>& ListedParts() {
  // Made at first use: LEVEL_PART adds parts from other files during static initialization, whose
  // order between files is not fixed.
  static foundation::Lineup<detail::ListedPart> parts;
  return parts;
}

bool detail::AddLevelPart(const ListedPart& part, foundation::Place place) {
  return ListedParts().Add(part.name, place, part);
}

Node& Level::Panel(std::string_view name) const {
  if (auto* panel = Screen.Find("Panels")->Find(name)) return *panel;
  throw std::out_of_range("The painting screen has no panel " + std::string(name));
}

Node& Level::AddItem(std::string_view panel, const std::string& view) const {
  return platform::AssetService::GetAssetInstanceSync(view, &Panel(panel));
}

// One that fails is left out: the picture can be painted without it.
void Level::MakeParts() {
  for (auto& listed : ListedParts().All()) {
    try {
      Parts.push_back(listed.make(*this));
    } catch (...) {
      LogCurrentException(listed.name);
    }
  }
}

Task<> Level::Start() {
  for (std::size_t i = 0; i < Parts.size(); ++i) {
    try {
      co_await Parts[i]->Start();
    } catch (...) {
      LogCurrentException("level");
    }
  }
}

void Level::Tell(GameEndReason reason) {
  for (auto& part : Parts) {
    try {
      part->OnGameEnded(reason);
    } catch (...) {
      LogCurrentException("level");
    }
  }
}

void Level::End() {
  MustSave();  // while all parts that remember something are there
  scope.End();
  while (!Parts.empty()) {
    // The scope ends while the part still exists, so what runs in it doesn't meet a half-destroyed
    // object.
    Parts.back()->scope.End();
    Parts.pop_back();
  }
}

}  // namespace paint_screen
