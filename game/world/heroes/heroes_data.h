#pragma once
#include <map>
#include <set>

#include "engine/core/math.h"
#include "engine/core/ordered_map.h"
#include "game/model/restrictions.h"
#include "game/model/rewards.h"

// The people of the house, as the rules have them and as the player's state does.
namespace world {

enum class HeroType {
  Painter,
  Builder,
  Postman,
  Cat,
  Critic,
  Mason,
  Florist,
  Farmer,
  Mayor,
  Santa,
  Parrot,
  DeWitt,
  Dog,
  CatMom,
  RabbitDad,
  RabbitMom,
  BorderCollie,
  Corgi,
  Pug,
  Spitz,
  Teresa,
  Buck,
  Karen,
  Narrator,
  Margo,
  Vic
};

struct HeroLocation {
  model::Restrictions Restriction;
};
struct HeroDef {
  HeroType Id = HeroType::Painter;
  std::string Name;  // its key
  std::string Template, PreviewTemplate;
  engine::OrderedMap<std::string, HeroLocation> Locations;  // by their ids: nobody goes elsewhere
};
struct HeroesDef {
  std::vector<HeroDef> Heroes;
};

// Where somebody last stood in a place, as measured there.
struct LocationPosition {
  std::string Location;
  engine::Vec3 Position, Rotation;  // angles in degrees
};
struct HeroSave {
  HeroType Type = HeroType::Painter;
  std::vector<LocationPosition> Positions;
};
struct HeroesSave {
  std::optional<std::vector<HeroSave>> Heroes;
  std::optional<std::vector<HeroType>> AcquiredHeroes;
};

struct HeroesData {
  std::map<HeroType, std::map<std::string, LocationPosition>> Heroes;
  std::set<HeroType> AcquiredHeroes;
  HeroesSave Save() const;
  void Restore(const HeroesSave& save);  // what it lacks stays
};

struct HeroRewardDef : model::RewardDef {
  HeroType Hero = HeroType::Painter;
  std::string GetDefaultIconName() const override;
};

}  // namespace world
