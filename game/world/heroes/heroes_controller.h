#pragma once
#include "engine/async/task.h"
#include "engine/scene/node.h"
#include "game/world/heroes/heroes_data.h"

namespace world {

struct HeroView;
class HeroSkinsController;
class LocationsController;

// Who is in the place that the player looks at, and where.
class HeroesController {
public:
  // Far out: whoever never stood in a place comes to its nearest edge.
  static constexpr engine::Vec3 HeroSpawnPoint{0, 0, -1000};

  engine::Event<> VisibilityUpdated;  // people have come or gone

  HeroesController(HeroesData& data, HeroesDef& def, LocationsController& locations, HeroSkinsController& skins);
  ~HeroesController();

  const std::vector<HeroDef>& GetHeroesDef() const { return def.Heroes; }
  const HeroDef* GetHeroDef(HeroType type) const;
  HeroView* GetHeroView(HeroType type) const;  // null when nobody sees that one
  std::vector<const HeroDef*> GetAvailableHeroes() const;
  bool IsHeroAcquired(HeroType type) const { return data.AcquiredHeroes.contains(type); }
  void AcquireHero(HeroType type);

  // All stand below it. It is where the place is: positions are measured from there.
  engine::Node& Root() const { return *root; }

  void EnableVisibility() { isVisibilityEnabled = true; }
  void DisableVisibility() { isVisibilityEnabled = false; }
  void UpdateVisibility(bool isSetAi);  // one after the other: a call during a run makes it run once more

  void SavePositions();
  void SavePosition(const HeroView& view);
  void RestorePositions();
  void RestorePosition(HeroView& view);

  void SetAi(bool isEnabled);
  void Rest();
  void SetEnabled(bool isEnabled, const std::vector<HeroView*>& exceptions = {});
  void ClearSockets();

  void RestoreSkins();
  void RestoreSkin(HeroType type);
  void RestoreScenarioSkins();
  void RestoreScenarioSkin(HeroType type);
  void RestoreEquippedSkin(HeroType type);
  void SetHeroSkin(HeroType type, const std::string& skinId);

private:
  HeroesData& data;
  HeroesDef& def;
  LocationsController& locations;
  HeroSkinsController& skins;
  engine::Ref<engine::Node> root;
  std::map<HeroType, engine::Ref<HeroView>> instantiatedHeroes;
  std::map<HeroType, std::string> placedIn;  // whose positions they have: a save while the next place loads is of that
  bool isVisibilityEnabled = false;
  std::optional<bool> wanted;  // the update that is still to come
  bool isUpdating = false;
  std::vector<engine::Subscription> subscriptions;

  engine::Task<> Update();
  engine::Task<> UpdateHero(const HeroDef& hero, const std::string& location, bool isSetAi);
  template <class Call>
  void Each(const Call& call) const;

public:
  engine::Scope scope;
};

}  // namespace world
