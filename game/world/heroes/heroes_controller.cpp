/*
 * Keeps a view for the heroes who live in the viewed location, all below one root node, and writes
 * where they stand into the saved data. A request through UpdateVisibility starts Update, which
 * goes through the defined heroes one at a time and lets UpdateHero remove or load each. placedIn
 * remembers which location a view's coordinates belong to, so positions have to be saved before
 * RestorePosition ties the view to the next location. The moments registered below and the
 * subscriptions in the constructor set these steps off as locations and saves come and go.
 */
#include "game/world/heroes/heroes_controller.h"

#include "engine/scene/scene.h"
#include "engine/space/collider.h"
#include "engine/space/world_picture.h"
#include "game/analytics/resources.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/platform/asset_service.h"
#include "game/platform/warm_up.h"
#include "game/state/game_state_controller.h"
#include "game/world/camera/world_camera.h"
#include "game/world/heroes/hero_skins.h"
#include "game/world/heroes/hero_sockets.h"
#include "game/world/heroes/hero_view.h"
#include "game/world/rooms/location_manager.h"
#include "game/world/rooms/locations.h"

namespace world {

SERVICE(HeroesController)

REQUIRED_RESOURCES("Heroes", [] {
  std::vector<std::string> keys;
  for (auto* hero : Get<HeroesController>().GetAvailableHeroes()) keys.push_back(hero->Template);
  return keys;
})
AT(Init, After("Lessons"), "Heroes", [] { Get<HeroesController>().EnableVisibility(); })
AT(QuitCore, After("RequiredResources"), "Heroes", [] { Get<HeroesController>().SetAi(true); })
AT(Prepare, "Heroes", [] { Get<HeroesController>().Rest(); })
AT(QuitCore, Before("Curtain"), "HeroesRest", [] { Get<HeroesController>().Rest(); })
AT(StartCore, "Heroes", [] { Get<HeroesController>().SavePositions(); })

HeroesController::HeroesController(HeroesData& data, HeroesDef& def, LocationsController& locations,
                                   HeroSkinsController& skins)
    : data(data), def(def), locations(locations), skins(skins), root(Scene::Root().AddChild("Heroes")) {
  root->SetPosition(WorldPlace);
  auto& rooms = Get<LocationManager>();
  subscriptions.push_back(rooms.LocationUnloaded.Subscribe([this] { SetEnabled(false); }));
  // Heroes who stay are switched on and moved here. Those who still have to load are placed by
  // UpdateHero when they arrive, so nothing here waits for the update.
  subscriptions.push_back(rooms.LocationLoaded.Subscribe([this] {
    Get<WorldCamera>().Get<Picker>()->Ignores = root;  // whoever stands before a thing is not in the finger's way
    SetEnabled(true);
    UpdateVisibility(true);
    RestorePositions();
  }));
  // At this moment placedIn still names the place that is being left, and the positions go there.
  subscriptions.push_back(locations.BeforeLocationChanged.Subscribe([this] { SavePositions(); }));
  if (auto* states = Find<state::GameStateController>())
    subscriptions.push_back(states->BeforeSave.Subscribe([this] { SavePositions(); }));
}

HeroesController::~HeroesController() {
  // The reference is empty if the scene has already destroyed the node.
  if (root) root->DestroyNow();
}

template <class Call>
void HeroesController::Each(const Call& call) const {
  // Goes over a copy of the map, so the call may add or remove heroes meanwhile. Views that are
  // gone leave an empty reference, which is skipped.
  for (auto& [type, view] : std::map(instantiatedHeroes))
    if (view) call(*view);
}

const HeroDef* HeroesController::GetHeroDef(HeroType type) const {
  // The pointer leads into def.Heroes and holds only as long as that vector isn't changed.
  auto found = std::ranges::find(def.Heroes, type, &HeroDef::Id);
  return found == def.Heroes.end() ? nullptr : &*found;
}

HeroView* HeroesController::GetHeroView(HeroType type) const {
  auto found = instantiatedHeroes.find(type);
  return found == instantiatedHeroes.end() ? nullptr : found->second.Get();
}

static bool LivesIn(const HeroDef& hero, const std::string& location) {
  // A location that the hero doesn't list counts as a no, before any restriction is asked.
  auto* here = hero.Locations.Find(location);
  return here && model::IsPasses(here->Restriction);
}

std::vector<const HeroDef*> HeroesController::GetAvailableHeroes() const {
  std::vector<const HeroDef*> available;
  for (auto& hero : def.Heroes)
    if (LivesIn(hero, locations.GetViewingLocation())) available.push_back(&hero);
  return available;
}

void HeroesController::AcquireHero(HeroType type) {
  // A hero who is there already is neither reported nor looked for a second time.
  if (!data.AcquiredHeroes.insert(type).second) return;
  analytics::TrackReceive(EnumName(type), 1, analytics::ResourceChangedReason::HeroAcquired);
  UpdateVisibility(true);
}

// ---- who is there ----

void HeroesController::UpdateVisibility(bool isSetAi) {
  if (!isVisibilityEnabled) return;
  // Only the latest request is kept: true and then false, before a pass takes them, leave false.
  wanted = isSetAi;
  if (!isUpdating) Detach(Update());
}

// Runs passes until no request is left. If a request comes while the second of five heroes loads,
// the loop stops after that hero and begins again at the first, with the new flag and location.
Task<> HeroesController::Update() {
  isUpdating = true;
  while (wanted) {
    // Emptied before the pass begins, so that whatever is found in it afterwards is a new request.
    bool isSetAi = *std::exchange(wanted, std::nullopt);
    // One copy for the whole pass. UpdateHero holds a reference to it across its wait, and it
    // lives here until that is over.
    auto location = locations.GetViewingLocation();
    for (std::size_t i = 0; i < def.Heroes.size() && !wanted; ++i)
      co_await Guard(UpdateHero(def.Heroes[i], location, isSetAi));
  }
  // Cleared before the event, so that a listener who asks for another update starts a new run.
  isUpdating = false;
  VisibilityUpdated();
}

Task<> HeroesController::UpdateHero(const HeroDef& hero, const std::string& location, bool isSetAi) {
  auto type = hero.Id;
  auto* view = GetHeroView(type);
  bool isThere = LivesIn(hero, location);
  if (!isThere && view) {
    // Has to come before the node is destroyed, since the position is read from it.
    SavePosition(*view);
    view->Object().DestroyNow();
    instantiatedHeroes.erase(type);
  }
  // Whoever is here already keeps his AI as it is: isSetAi counts only for those who are loaded
  // now.
  if (!isThere || view || !root) co_return;
  Node* node = co_await platform::AssetService::GetAssetInstance(hero.Template, *root, {.AtOrigin = true});
  view = node ? node->Get<HeroView>() : nullptr;
  if (!view) co_return;
  instantiatedHeroes[type] = view;
  RestorePosition(*view);
  view->SetAi(isSetAi);
  // Detached, so the next hero doesn't wait for this one's skin.
  Detach(view->SetSkin(skins.CurrentSkin(type)));
}

// ---- where they are ----

void HeroesController::SavePositions() {
  Each([&](HeroView& view) { SavePosition(view); });
}

void HeroesController::SavePosition(const HeroView& view) {
  // The place is taken from placedIn and not from the viewed location. If Stop is viewed but the
  // hero was last placed in Home, his position is saved for Home. Without an entry he was never
  // placed, and there is nothing to save.
  auto found = placedIn.find(view.Type);
  if (found == placedIn.end()) return;
  auto& node = view.Object();
  data.Heroes[view.Type][found->second] = {found->second, node.LocalPosition(), node.LocalRotation().ToEuler()};
}

void HeroesController::RestorePositions() {
  Each([&](HeroView& view) { RestorePosition(view); });
}

void HeroesController::RestorePosition(HeroView& view) {
  auto& positions = data.Heroes[view.Type];
  // From here on SavePosition writes to this location, so whatever belongs to the former one must
  // have been saved by now.
  auto& location = placedIn[view.Type] = locations.GetViewingLocation();
  auto found = positions.find(location);
  if (found == positions.end()) view.SetOrientation(HeroSpawnPoint, {});
  else view.SetOrientation(found->second.Position, found->second.Rotation);
}

// ---- all of them ----

void HeroesController::SetAi(bool isEnabled) {
  Each([&](HeroView& view) { view.SetAi(isEnabled); });
}

void HeroesController::Rest() {
  Each([](HeroView& view) { view.Rest(); });
}

void HeroesController::SetEnabled(bool isEnabled, const std::vector<HeroView*>& exceptions) {
  auto location = locations.GetViewingLocation();
  Each([&](HeroView& view) {
    // Exceptions keep the state they have, whether the others are switched on or off.
    if (std::ranges::count(exceptions, &view)) return;
    // A view without a definition isn't taken for one who leaves, and follows isEnabled alone.
    auto* hero = GetHeroDef(view.Type);
    bool isLeaving = hero && !LivesIn(*hero, location);  // still here from the last place
    view.Object().SetActive(isEnabled && !isLeaving);
  });
}

void HeroesController::ClearSockets() {
  Each([](HeroView& view) {
    if (auto* sockets = view.Get<HeroSockets>()) sockets->Clear();
  });
}

void HeroesController::RestoreSkins() {
  Each([&](HeroView& view) { RestoreSkin(view.Type); });
}
void HeroesController::RestoreScenarioSkins() {
  Each([&](HeroView& view) { RestoreScenarioSkin(view.Type); });
}
void HeroesController::RestoreSkin(HeroType type) { SetHeroSkin(type, skins.CurrentSkin(type)); }
void HeroesController::RestoreScenarioSkin(HeroType type) { SetHeroSkin(type, skins.CurrentScenarioSkin(type)); }
void HeroesController::RestoreEquippedSkin(HeroType type) { SetHeroSkin(type, skins.CurrentEquippedSkin(type)); }
void HeroesController::SetHeroSkin(HeroType type, const std::string& skinId) {
  // Without a view nothing happens here: a hero who is loaded later gets his current skin from
  // UpdateHero.
  if (auto* view = GetHeroView(type)) Detach(view->SetSkin(skinId));
}

}  // namespace world
