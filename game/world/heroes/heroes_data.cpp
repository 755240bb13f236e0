/*
 * Converts the heroes' state between the maps used in play and the lists of a save, and makes a
 * hero usable as a reward and as a condition. The reflection entries name the fields of the
 * definitions and saves. Reward and restriction both ask HeroesController, so they share the one
 * set of acquired heroes.
 */
#include "game/world/heroes/heroes_data.h"

#include "engine/core/text.h"
#include "game/model/sections.h"
#include "game/world/heroes/heroes_controller.h"

namespace world {

using model::RestrictionDef, model::RewardDef;

REFLECT_ENUM(HeroType, Painter, Builder, Postman, Cat, Critic, Mason, Florist, Farmer, Mayor, Santa, Parrot, DeWitt,
             Dog, CatMom, RabbitDad, RabbitMom, BorderCollie, Corgi, Pug, Spitz, Teresa, Buck, Karen, Narrator, Margo,
             Vic)
REFLECT(HeroLocation, void, Restriction)
REFLECT(HeroDef, void, Id, Name, Template, PreviewTemplate, Locations)
REFLECT(HeroesDef, void, Heroes)
SECTION(HeroesDef, "Heroes")

REFLECT(LocationPosition, void, Location, Position, Rotation)
REFLECT(HeroSave, void, Type, Positions)
REFLECT(HeroesSave, void, Heroes, AcquiredHeroes)
SAVED_SECTION(HeroesData, "Heroes")

HeroesSave HeroesData::Save() const {
  // Both lists are set even when they are empty, so restoring such a save replaces everything.
  HeroesSave save{std::vector<HeroSave>(), std::vector(AcquiredHeroes.begin(), AcquiredHeroes.end())};
  for (auto& [type, positions] : Heroes) {
    auto& hero = save.Heroes->emplace_back(HeroSave{type, {}});
    // The map's key isn't written, since each position carries its location itself. Restore builds
    // the key from that.
    for (auto& [location, position] : positions) hero.Positions.push_back(position);
  }
  return save;
}

void HeroesData::Restore(const HeroesSave& save) {
  // A list that is present but empty clears the set; only a missing one leaves it alone.
  if (save.AcquiredHeroes) AcquiredHeroes = {save.AcquiredHeroes->begin(), save.AcquiredHeroes->end()};
  if (!save.Heroes) return;
  Heroes.clear();
  // If a save names the same hero and location twice, the later position wins.
  for (auto& hero : *save.Heroes)
    for (auto& position : hero.Positions) Heroes[hero.Type][position.Location] = position;
}

// ---- a hero as a reward ----

std::string HeroRewardDef::GetDefaultIconName() const { return ToLower(EnumName(Hero)); }
REFLECT(HeroRewardDef, RewardDef, Hero)
struct HeroRewardApplier : model::RewardApplier<HeroRewardDef> {
  explicit HeroRewardApplier(HeroesController& heroes) : heroes(heroes) {}
  void Apply(const HeroRewardDef& reward, model::ResourceChangedReason) override { heroes.AcquireHero(reward.Hero); }
  // False for a hero who is already acquired; AcquireHero would ignore him as well.
  std::optional<bool> IsNeeded(const HeroRewardDef& reward) override { return !heroes.IsHeroAcquired(reward.Hero); }
  HeroesController& heroes;
};
REWARD_APPLIER(HeroRewardApplier)

struct HeroAcquiredRestrictionDef : RestrictionDef {
  HeroType Hero = HeroType::Painter;
  // Asked anew at each call, so the answer changes as soon as the hero is acquired.
  bool IsPasses() const override { return Get<HeroesController>().IsHeroAcquired(Hero); }
};
REFLECT(HeroAcquiredRestrictionDef, RestrictionDef, Hero)

}  // namespace world
