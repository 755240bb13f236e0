/*
 * Keeps which pets the player has and which one is selected, and puts the selected one's view into
 * the world to go with its owner. MinionsController changes the saved data and raises events.
 * MinionsViewController hears these and the heroes' visibility, compares the pet that should be
 * out with the one that is out or loading, and replaces it if they differ. Loading takes time, so
 * its result is checked against the newest wish before anything is shown. From StartCore to
 * QuitCore the view side is switched off.
 */
#include "game/world/minions/minions.h"

#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/section_files.h"
#include "game/model/sections.h"
#include "game/platform/asset_service.h"
#include "game/platform/warm_up.h"
#include "game/world/heroes/hero_view.h"

namespace world {

using model::RestrictionDef;
SERVICE(MinionsController)
SERVICE(MinionsViewController)
REFLECT(MinionDef, void, Id, Owner, Template)
REFLECT(MinionsDef, void, Minions)
SECTION(MinionsDef, "Minions")
SECTION_FILES(.Section = "Minions", .Folder = "miniondefs", .Keys = {{"Minions", "Id"}})
REFLECT(MinionsSave, void, SelectedMinion, AcquiredMinions)
SAVED_SECTION(MinionsData, "Minions")
REFLECT(MinionView, Component)

REQUIRED_RESOURCES("Minion", []() -> std::vector<std::string> {
  if (auto* minion = Get<MinionsController>().GetSelectedMinion()) return {minion->Template};
  return {};
})
AT(Init, After("Heroes"), "Minions", [] { Get<MinionsViewController>().Activate(); })
AT(StartCore, "Minions", [] { Get<MinionsViewController>().Deactivate(); })
AT(QuitCore, After("Heroes"), "Minions", [] { Get<MinionsViewController>().Activate(); })

void MinionsData::Restore(const MinionsSave& save) {
  SelectedMinion = save.SelectedMinion;
  // A save without the list leaves the acquired set as it is, while an empty list clears it.
  if (save.AcquiredMinions) AcquiredMinions = {save.AcquiredMinions->begin(), save.AcquiredMinions->end()};
}

const MinionDef* MinionsController::GetDef(std::string_view minionId) const {
  auto found = std::ranges::find(defs.Minions, minionId, &MinionDef::Id);
  return found == defs.Minions.end() ? nullptr : &*found;
}
bool MinionsController::IsAcquired(const std::string& minionId) const {
  return !minionId.empty() && data.AcquiredMinions.contains(minionId);
}
void MinionsController::AcquireMinion(const std::string& minionId) {
  if (minionId.empty()) return;
  // A second acquisition leaves the set unchanged but still raises the event.
  data.AcquiredMinions.insert(minionId);
  MinionAcquired();
}
void MinionsController::SelectMinion(const std::string& minionId) {
  data.SelectedMinion = minionId;
  MinionSelected();
}

struct IsMinionAcquiredRestrictionDef : RestrictionDef {
  std::string MinionId;
  bool IsPasses() const override { return Get<MinionsController>().IsAcquired(MinionId); }
};
REFLECT(IsMinionAcquiredRestrictionDef, RestrictionDef, MinionId)

// ---- the one that is out ----

MinionsViewController::MinionsViewController(MinionsController& minions, HeroesController& heroes)
    : minions(minions), heroes(heroes) {
  subscriptions.push_back(minions.MinionSelected.Subscribe([this] { Update(); }));
  // The owner can appear or vanish with no new selection, and the pet has to come and go with him.
  subscriptions.push_back(heroes.VisibilityUpdated.Subscribe([this] { Update(); }));
}

void MinionsViewController::Activate() {
  isActive = true;
  Update();
}

void MinionsViewController::Deactivate() {
  isActive = false;
  RemoveCurrentMinion();
}

void MinionsViewController::RemoveCurrentMinion() {
  // Makes a load under way stale: Spawn finds its id no longer here and drops the result.
  coming.clear();
  // The Ref isn't reset by hand; Update relies on its being empty once the object is gone.
  if (spawnedMinion) spawnedMinion->Object().DestroyNow();
}

void MinionsViewController::Update() {
  if (!isActive) return;
  auto* wanted = minions.GetSelectedMinion();
  auto* owner = wanted ? heroes.GetHeroView(wanted->Owner) : nullptr;
  // No selection, no def and no view of the owner all end as an empty id, which means nobody is to
  // be out.
  auto id = owner ? wanted->Id : "";
  // A pet that is out or on its way is left alone, so repeated visibility events don't restart it.
  if ((spawnedMinion ? spawnedMinion->Id : coming) == id) return;
  RemoveCurrentMinion();
  if (!id.empty()) Detach(Spawn(id));
}

Task<> MinionsViewController::Spawn(std::string id) {
  coming = id;
  auto view = co_await Load<Template>(minions.GetDef(id)->Template);
  auto* def = minions.GetDef(id);
  auto* owner = def ? heroes.GetHeroView(def->Owner) : nullptr;
  // The wish or the owner may have gone during the load. If A is wanted, dropped and wanted again,
  // two loads run: the first to finish clears coming, so the second finds it empty and leaves
  // without a twin.
  if (coming != id || !view || !owner) co_return;
  coming.clear();
  // The pet hangs on the heroes' root and not on its owner, whom it only gets as a target.
  auto* minion = Instantiate(*view->Root, &heroes.Root(), {.AtOrigin = true}).Get<MinionView>();
  if (!minion) throw std::runtime_error(def->Template + " has no MinionView");
  minion->Initialize(id, owner->Object());
  spawnedMinion = minion;
}

}  // namespace world
