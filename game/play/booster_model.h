#pragma once
#include "game/binding/context.h"
#include "game/binding/property.h"
#include "game/model/rewards.h"

namespace paint_screen {
struct Level;
}

// What boosters there are, and how many the player has. Each has a file of its own in game/level_parts/boosters/.
namespace play {

class BaseTool;

enum class BoosterType { Search, Brush, Bucket, Bomb, Glitter, Firework, Bottle, UnexpectedGift, Flask, NoAds, GoldX2 };

struct BoosterData;

struct BoosterPack {
  int Amount = 1, Cost = 1;  // in gold
};

struct BoosterDef {
  bool IsEnabled = false;
  std::string Id;
  BoosterType Type{};
  std::string Name, Description, Hint;  // keys of texts; the hint is shown while it waits for a touch
  std::string Icon;
  BoosterPack GoldPack;
  model::Restrictions Restriction;      // locked until they pass
  model::Restrictions ShowRestriction;  // a locked one is shown when there are some and they pass
  int UnlockLevel = 0;                  // as its hint says
  std::string ItemTemplate;             // the view of its button
  bool ShowArrow = false;               // points at the button until it was used once
  std::string RestoreAdPlacement;       // an ad that brings more of it, in place of the shop
  virtual ~BoosterDef() = 0;
  virtual std::unique_ptr<BaseTool> MakeTool(paint_screen::Level& level) const;  // null when it has none
  BoosterData& Owned() const;                                                    // what each use takes one of
};
bool CanShow(const BoosterDef& def);

struct BoostersDef {
  std::vector<std::shared_ptr<BoosterDef>> Boosters;
  bool IsShowBoosterHint = false;  // a word about them to those who paint slowly
  // Null when there is none. Whoever keeps it still has it after the definitions were exchanged.
  std::shared_ptr<BoosterDef> Find(BoosterType type) const;
};

// What one picture is played with. Its mutators change this, and nothing that other pictures use.
struct RuntimeCoreDef {
  std::vector<std::shared_ptr<BoosterDef>> Boosters;  // whoever changes one puts a copy in its place
  bool IsFirstStart = false;                          // of this picture: what it gives, it gives once
};

struct BoosterData : Context {
  BoosterType Type;
  Property<int> Amount;

  explicit BoosterData(BoosterType type) : Type(type) {}
  void Add(int delta) { Amount += delta; }
  std::string ToString() const;
};

struct BoosterSave {
  BoosterType Type{};
  int Amount = 0;
};
struct BoostersSave {
  std::vector<BoosterSave> Boosters;
};

class BoostersData {
public:
  BoosterData& GetBooster(BoosterType type);  // the same one for the whole run
  BoostersSave Save() const;
  void Restore(const BoostersSave& save);

private:
  std::vector<std::shared_ptr<BoosterData>> boosters;
};

struct BoosterRewardDef : model::RewardDef {
  play::BoosterType BoosterType{};
  std::string GetRewardType() const override;
  std::string GetDefaultIconName() const override;
  std::string GetGroupId() const override;
  std::string ToString() const override;
};

}  // namespace play
