#pragma once
#include "engine/core/event.h"
#include "game/world/heroes/heroes_data.h"

namespace world {

struct HeroSkinSave {
  world::HeroType HeroType = world::HeroType::Painter;
  std::string ScenarioSkinId, EquippedSkinId;  // what the story and what the player last put on
  std::vector<std::string> AcquiredSkins;
};
struct HeroSkinsSave {
  std::optional<std::vector<HeroSkinSave>> HeroSkins;
};
struct HeroSkinsData {
  std::map<HeroType, HeroSkinSave> HeroSkins;
  HeroSkinSave& GetOrCreateHeroSkinData(HeroType hero);
  HeroSkinsSave Save() const;
  void Restore(const HeroSkinsSave& save);
};

// What the people wear, and what the player has for them. "Default" is what they came in.
class HeroSkinsController {
public:
  engine::Event<HeroType, std::string> SkinAcquired;

  explicit HeroSkinsController(HeroSkinsData& data) : data(data) {}

  void AcquireSkin(HeroType hero, const std::string& skinId);
  bool IsSkinAcquired(HeroType hero, const std::string& skinId) const;

  // In the room the player's choice wins, in scenes that of the story; each stands in for the other.
  std::string CurrentSkin(HeroType hero) const;
  std::string CurrentScenarioSkin(HeroType hero) const;
  std::string CurrentEquippedSkin(HeroType hero) const;
  bool IsCurrentSkin(HeroType hero, const std::string& skinId) const { return CurrentSkin(hero) == skinId; }
  bool IsCurrentScenarioSkin(HeroType hero, const std::string& id) const { return CurrentScenarioSkin(hero) == id; }
  bool IsCurrentEquippedSkin(HeroType hero, const std::string& id) const { return CurrentEquippedSkin(hero) == id; }
  void SetScenarioSkin(HeroType hero, const std::string& skinId);
  void SetEquippedSkin(HeroType hero, const std::string& skinId);
  std::vector<HeroType> SavedHeroes() const;

private:
  HeroSkinsData& data;
  const HeroSkinSave* Find(HeroType hero) const;
};

// PainterDefaultSkin: under this name it is loaded, shown and counted everywhere.
std::string FullSkinName(HeroType hero, const std::string& skinId);
std::string SkinBanner(HeroType hero, const std::string& skinId);

}  // namespace world
