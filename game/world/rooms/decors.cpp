/*
 * Decides which decorations are present, from their conditions and from direct orders, and keeps
 * the result in a saved reactive dictionary. UpdateDecors goes through the definitions at Init,
 * once the location step has run, and again at QuitCore after the pets. Whoever subscribes to the
 * dictionary learns of the changes from it.
 */
#include "game/world/rooms/decors.h"

#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/sections.h"
#include "game/platform/warm_up.h"
#include "game/world/rooms/locations.h"

namespace world {

SERVICE(DecorsController)
REFLECT(DecorDef, void, Id, Location, Template, DefaultVisibility, Restriction)
REFLECT(DecorsDef, void, Decors)
SECTION(DecorsDef, "Decors")
REFLECT(DecorData, void, Id, IsVisible)
REFLECT(DecorsSave, void, Decors)
SAVED_SECTION(DecorsData, "Decors")

const DecorDef* DecorsDef::GetDecor(std::string_view decorId) const {
  auto found = std::ranges::find(Decors, decorId, &DecorDef::Id);
  return found == Decors.end() ? nullptr : &*found;
}

DecorsSave DecorsData::Save() const {
  DecorsSave save;
  for (auto& [id, decor] : Decors.Items()) save.Decors.push_back(decor);
  return save;
}
void DecorsData::Restore(const DecorsSave& save) {
  // Restoring replaces the state, so entries absent from the save must not linger.
  Decors.Clear();
  for (auto& decor : save.Decors) Decors.Set(decor.Id, decor);
}

void DecorsController::UpdateDecors() {
  for (auto& decor : def.Decors) {
    if (decor.Restriction.empty()) {
      // Only a missing entry is filled in. A decoration that SetDecorVisible has hidden keeps its
      // entry with false, so it stays hidden here.
      if (decor.DefaultVisibility && !data.Decors.Find(decor.Id)) data.Decors.Set(decor.Id, {decor.Id, true});
    } else if (IsPasses(decor.Restriction)) {
      // Where there is a condition, it overrules what was set by hand: a hidden decoration is
      // shown again at the next update.
      data.Decors.Set(decor.Id, {decor.Id, true});
    } else {
      data.Decors.Remove(decor.Id);
    }
  }
}
void DecorsController::SetDecorVisible(const std::string& decorId, bool isVisible) {
  // An unknown id fails here, before it can get into the saved data.
  if (!def.GetDecor(decorId)) throw std::out_of_range("Нет декора с Id=" + decorId);
  data.Decors.Set(decorId, {decorId, isVisible});
}
std::vector<const DecorDef*> DecorsController::GetVisibleDecor(std::string_view locationId) const {
  std::vector<const DecorDef*> found;
  for (auto& decor : def.Decors)
    if (decor.Location == locationId && data.Decors.Find(decor.Id)) found.push_back(&decor);
  return found;
}

REQUIRED_RESOURCES("Decors", [] {
  std::vector<std::string> keys;
  // Counts on the viewed place, so during a preview its decorations are the ones made ready.
  for (auto* decor : Get<DecorsController>().GetVisibleDecor(Get<LocationsController>().GetViewingLocation()))
    keys.push_back(decor->Template);
  return keys;
})
AT(Init, After("Location"), "Decors", [] { Get<DecorsController>().UpdateDecors(); })
AT(QuitCore, After("Minions"), "Decors", [] { Get<DecorsController>().UpdateDecors(); })

}  // namespace world
