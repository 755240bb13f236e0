/*
 * Keeps, for each hero, the skin set by the story, the one set by the player and the list of those
 * acquired, and works out which is worn. Setters and AcquireSkin create a hero's record on first
 * use; the getters go through Find and create none. HeroSkinsData turns the records into a save
 * and back. The resource list and the two conditions at the end ask the controller, so they follow
 * the same rules.
 */
#include "game/world/heroes/hero_skins.h"

#include "game/foundation/service.h"
#include "game/model/sections.h"
#include "game/platform/warm_up.h"

namespace world {

using model::RestrictionDef;
SERVICE(HeroSkinsController)
REFLECT(HeroSkinSave, void, HeroType, ScenarioSkinId, EquippedSkinId, AcquiredSkins)
REFLECT(HeroSkinsSave, void, HeroSkins)
SAVED_SECTION(HeroSkinsData, "HeroSkins")

namespace {

const std::string Default = "Default";

// An empty id and "Default" both mean that nothing was chosen, so either lets the other choice
// through.
bool IsSet(const std::string& skinId) { return !skinId.empty() && skinId != Default; }

std::string Choose(const std::string& first, const std::string& second) {
  return IsSet(first) ? first : IsSet(second) ? second : Default;
}

}  // namespace

// These two skins also cover CurrentSkin, which equals the equipped one if that is set and the
// scenario one otherwise. With "Winter" equipped and no scenario skin both are "Winter", and the
// key is listed twice.
REQUIRED_RESOURCES("HeroSkins", [] {
  std::vector<std::string> keys;
  auto& skins = Get<HeroSkinsController>();
  for (auto hero : skins.SavedHeroes())
    for (auto& skin : {skins.CurrentScenarioSkin(hero), skins.CurrentEquippedSkin(hero)})
      keys.push_back(FullSkinName(hero, skin));
  return keys;
})

HeroSkinSave& HeroSkinsData::GetOrCreateHeroSkinData(HeroType hero) {
  // An existing record is left untouched; a new one carries its hero inside too, because Restore
  // takes the map key from there.
  return HeroSkins.try_emplace(hero, HeroSkinSave{hero, {}, {}, {}}).first->second;
}

HeroSkinsSave HeroSkinsData::Save() const {
  // The list is present even when it is empty. Restore tells the two apart: an absent list leaves
  // the data alone, an empty one clears it.
  HeroSkinsSave save{std::vector<HeroSkinSave>()};
  for (auto& [hero, skins] : HeroSkins) save.HeroSkins->push_back(skins);
  return save;
}

void HeroSkinsData::Restore(const HeroSkinsSave& save) {
  if (!save.HeroSkins) return;
  HeroSkins.clear();
  for (auto& skins : *save.HeroSkins) HeroSkins[skins.HeroType] = skins;
}

const HeroSkinSave* HeroSkinsController::Find(HeroType hero) const {
  auto found = data.HeroSkins.find(hero);
  return found == data.HeroSkins.end() ? nullptr : &found->second;
}

void HeroSkinsController::AcquireSkin(HeroType hero, const std::string& skinId) {
  auto& acquired = data.GetOrCreateHeroSkinData(hero).AcquiredSkins;
  if (std::ranges::count(acquired, skinId)) return;
  // Stored before the event goes out, so a listener that asks IsSkinAcquired gets true. A skin
  // already in the list returns earlier and raises no event.
  acquired.push_back(skinId);
  SkinAcquired(hero, skinId);
}

bool HeroSkinsController::IsSkinAcquired(HeroType hero, const std::string& skinId) const {
  auto* skins = Find(hero);
  return skins && std::ranges::count(skins->AcquiredSkins, skinId);
}

std::string HeroSkinsController::CurrentSkin(HeroType hero) const {
  auto* skins = Find(hero);
  return skins ? Choose(skins->EquippedSkinId, skins->ScenarioSkinId) : Default;
}
std::string HeroSkinsController::CurrentScenarioSkin(HeroType hero) const {
  auto* skins = Find(hero);
  return skins ? Choose(skins->ScenarioSkinId, skins->EquippedSkinId) : Default;
}
std::string HeroSkinsController::CurrentEquippedSkin(HeroType hero) const {
  auto* skins = Find(hero);
  // Unlike the two getters above, this doesn't fall back on the other choice: with only a scenario
  // skin set it answers "Default".
  return skins && !skins->EquippedSkinId.empty() ? skins->EquippedSkinId : Default;
}

// Neither setter asks whether the skin was acquired. An empty id or "Default" takes the choice
// back.
void HeroSkinsController::SetScenarioSkin(HeroType hero, const std::string& skinId) {
  data.GetOrCreateHeroSkinData(hero).ScenarioSkinId = skinId;
}
void HeroSkinsController::SetEquippedSkin(HeroType hero, const std::string& skinId) {
  data.GetOrCreateHeroSkinData(hero).EquippedSkinId = skinId;
}

std::vector<HeroType> HeroSkinsController::SavedHeroes() const {
  std::vector<HeroType> heroes;
  for (auto& [hero, skins] : data.HeroSkins) heroes.push_back(hero);
  return heroes;
}

std::string FullSkinName(HeroType hero, const std::string& skinId) {
  return EnumName(hero) + (skinId.empty() ? Default : skinId) + "Skin";
}
std::string SkinBanner(HeroType hero, const std::string& skinId) { return FullSkinName(hero, skinId) + "Banner"; }

// ---- conditions ----

// Worn now, whoever put it on.
struct HeroSkinAcquiredRestrictionDef : RestrictionDef {
  HeroType Hero = HeroType::Painter;
  std::string SkinId;
  // CurrentSkin answers "Default" and not an empty string when nothing is chosen, so SkinId has to
  // be "Default" to test for that.
  bool IsPasses() const override { return Get<HeroSkinsController>().IsCurrentSkin(Hero, SkinId); }
};
REFLECT(HeroSkinAcquiredRestrictionDef, RestrictionDef, Hero, SkinId)

struct HeroSkinPurchasedRestrictionDef : RestrictionDef {
  HeroType Hero = HeroType::Painter;
  std::string SkinId;
  // Asks for possession, not wear: "Default" passes only once it has been acquired like any other
  // skin.
  bool IsPasses() const override { return Get<HeroSkinsController>().IsSkinAcquired(Hero, SkinId); }
};
REFLECT(HeroSkinPurchasedRestrictionDef, RestrictionDef, Hero, SkinId)

}  // namespace world
