/*
 * Holds where the player is, what he is previewing and which places he knows of, and moves him
 * between them. A change is checked first, announced while the old place still counts, written to
 * the data and then carried out by the steps of Moment::LocationChanged, for which the task waits.
 * PreviewLocationCommand wraps a preview so that it ends with the command.
 */
#include "game/world/rooms/locations.h"

#include "engine/async/waits.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/sections.h"
#include "game/platform/warm_up.h"

namespace world {

SERVICE(LocationsController)
REFLECT(LocationDef, void, Id, Template, Restriction, Name, Icon, Banner, Hint)
REFLECT(LocationsDef, void, Locations)
SECTION(LocationsDef, "Locations")
REFLECT(LocationsSave, void, CurrentLocation, ExploredLocations)
SAVED_SECTION(LocationsData, "Locations")

REQUIRED_RESOURCES("Location", []() -> std::vector<std::string> {
  if (auto* location = Get<LocationsController>().GetViewingLocationDef()) return {location->Template};
  return {};
})

const LocationDef* LocationsDef::GetLocation(std::string_view id) const {
  auto found = std::ranges::find(Locations, id, &LocationDef::Id);
  return found == Locations.end() ? nullptr : &*found;
}

LocationsSave LocationsData::Save() const {
  // The preview isn't saved, so a loaded game starts at the current place.
  return {CurrentLocation, {ExploredLocations.begin(), ExploredLocations.end()}};
}
void LocationsData::Restore(const LocationsSave& save) {
  // A save without a place leaves everything as it is, the default Home included.
  if (save.CurrentLocation.empty()) return;
  CurrentLocation = save.CurrentLocation;
  ExploredLocations = {save.ExploredLocations.begin(), save.ExploredLocations.end()};
}

std::vector<const LocationDef*> LocationsController::GetNewUnexploredLocations() const {
  std::vector<const LocationDef*> found;
  // A place without a condition was open from the start and never counts as new.
  for (auto& location : def.Locations)
    if (!location.Restriction.empty() && !data.ExploredLocations.contains(location.Id) &&
        model::IsPasses(location.Restriction))
      found.push_back(&location);
  return found;
}
void LocationsController::MarkLocationsAsExplored() {
  // The list is complete before the first insertion, so marking doesn't disturb the search.
  for (auto* location : GetNewUnexploredLocations()) data.ExploredLocations.insert(location->Id);
}

const LocationDef& LocationsController::Known(std::string_view id) const {
  if (auto* location = def.GetLocation(id)) return *location;
  throw std::out_of_range("Неизвестная локация");
}

Task<> LocationsController::ChangeLocation(std::string id) {
  if (id == data.CurrentLocation) throw std::logic_error("Попытка сменить локацию на текущую");
  // Both checks come before the event and the write; a refused change leaves no trace.
  if (!model::IsPasses(Known(id).Restriction)) throw std::runtime_error("Локация недоступна");
  // Listeners still read the old place from the data here.
  BeforeLocationChanged();
  data.CurrentLocation = id;
  // Someone who has been there needn't be told that the place is open.
  data.ExploredLocations.insert(id);
  co_await Reach(Moment::LocationChanged);
}

Task<> LocationsController::PreviewLocation(std::string id) {
  if (id == GetViewingLocation()) throw std::logic_error("Попытка сделать предпросмотр текущей локации");
  if (data.PreviewLocation) throw std::logic_error("Уже какая-то локация находится на предпросмотре");
  // Called only for its exception. The condition isn't asked, so a closed place can be previewed.
  Known(id);
  BeforeLocationChanged();
  data.PreviewLocation = id;
  co_await Reach(Moment::LocationChanged);
}

Task<> LocationsController::CancelPreview() {
  if (!data.PreviewLocation) throw std::logic_error("Нет локации на предпросмотре");
  // The viewed place falls back to the current one, which the preview never touched.
  data.PreviewLocation.reset();
  co_await Reach(Moment::LocationChanged);
}

Task<> GoTo(std::string locationId) {
  auto& locations = Get<LocationsController>();
  // ChangeLocation throws for the place the player is already in, so that case is sorted out here.
  if (locationId != locations.GetCurrentLocation()) co_await locations.ChangeLocation(std::move(locationId));
}

Task<> PreviewLocationCommand::Execute() {
  auto& locations = Get<LocationsController>();
  // Already in view: the flag stays false, and the command has nothing to undo later.
  if (locationId == locations.GetViewingLocation()) co_return;
  // Set before the wait, so a command that dies while the room is still changing goes back as
  // well.
  needToCancel = true;
  co_await locations.PreviewLocation(locationId);
}
// A frame later: a game that ends shows no other place.
static Task<> GoBack(LocationsController& locations) {
  co_await NextFrame();
  co_await locations.CancelPreview();
}
PreviewLocationCommand::~PreviewLocationCommand() {
  // Find gives null where Get couldn't serve, as when the controller is no longer there.
  auto* locations = needToCancel ? Find<LocationsController>() : nullptr;
  // A destructor can't wait, so the way back runs detached and holds the controller, not the dying
  // command.
  if (locations) Detach(GoBack(*locations));
}
Task<> PreviewLocationCommand::Abort() {
  // The flag is taken back first; otherwise the destructor would cancel again, and CancelPreview
  // throws without a preview.
  if (std::exchange(needToCancel, false)) co_await Get<LocationsController>().CancelPreview();
}

// A place may have left the game since the player was there. Whatever is asked for or begins now counts on where he is.
AT(Init, Before("Saving"), "Locations", [] {
  auto& data = Get<LocationsData>();
  auto& def = Get<LocationsDef>();
  // Without a Home in the definitions, the unknown id is kept.
  if (!def.GetLocation(data.CurrentLocation) && def.GetLocation("Home")) data.CurrentLocation = "Home";
})

struct LocationRestrictionDef : model::RestrictionDef {
  std::string LocationId;
  // Compares with the current place, so a mere preview doesn't make this pass.
  bool IsPasses() const override { return Get<LocationsController>().GetCurrentLocation() == LocationId; }
};
REFLECT(LocationRestrictionDef, model::RestrictionDef, LocationId)

}  // namespace world
