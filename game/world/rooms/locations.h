#pragma once
#include <set>

#include "engine/async/task.h"
#include "game/model/restrictions.h"

// The house and the places beside it. One is the current one; another may be looked at for a while.
namespace world {

struct LocationDef {
  std::string Id, Template;  // the room's view
  model::Restrictions Restriction;
  std::string Name, Icon, Banner, Hint;
};
struct LocationsDef {
  std::vector<LocationDef> Locations;
  const LocationDef* GetLocation(std::string_view id) const;
};

struct LocationsSave {
  std::string CurrentLocation;
  std::vector<std::string> ExploredLocations;
};
struct LocationsData {
  std::string CurrentLocation = "Home";
  std::optional<std::string> PreviewLocation;
  std::set<std::string> ExploredLocations;  // the player knows that they are open
  LocationsSave Save() const;
  void Restore(const LocationsSave& save);
};

// What is to be seen changes in the steps of Moment::LocationChanged, and is there when these tasks are over.
class LocationsController {
public:
  engine::Event<> BeforeLocationChanged;  // people still stand where they were

  LocationsController(LocationsDef& def, LocationsData& data) : def(def), data(data) {}

  const std::string& GetCurrentLocation() const { return data.CurrentLocation; }
  const LocationDef* GetCurrentLocationDef() const { return def.GetLocation(data.CurrentLocation); }
  const std::string& GetViewingLocation() const {
    return data.PreviewLocation ? *data.PreviewLocation : data.CurrentLocation;
  }
  const LocationDef* GetViewingLocationDef() const { return def.GetLocation(GetViewingLocation()); }
  const LocationDef* GetLocationDef(std::string_view id) const { return def.GetLocation(id); }
  const std::vector<LocationDef>& GetLocations() const { return def.Locations; }

  std::vector<const LocationDef*> GetNewUnexploredLocations() const;  // that conditions have opened
  void MarkLocationsAsExplored();

  // They throw, inside the task, when there is nothing to change or the place is closed.
  engine::Task<> ChangeLocation(std::string id);
  engine::Task<> PreviewLocation(std::string id);
  engine::Task<> CancelPreview();

private:
  const LocationDef& Known(std::string_view id) const;
  LocationsDef& def;
  LocationsData& data;

public:
  engine::Scope scope;
};

// To a place, wherever the player is. Over at once when that is here.
engine::Task<> GoTo(std::string locationId);

// Shows a place until it dies, and the one before it again if it was another.
class PreviewLocationCommand {
public:
  explicit PreviewLocationCommand(std::string locationId) : locationId(std::move(locationId)) {}
  PreviewLocationCommand(const PreviewLocationCommand&) = delete;
  ~PreviewLocationCommand();
  engine::Task<> Execute();
  engine::Task<> Abort();

private:
  std::string locationId;
  bool needToCancel = false;

public:
  engine::Scope scope;
};

}  // namespace world
