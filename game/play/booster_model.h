#pragma once
#include "game/binding/context.h"
#include "game/binding/property.h"
#include "game/model/rewards.h"

// What boosters there are, what they can do, and how many the player has.
namespace play {

enum class BoosterType { Search, Brush, Bucket, Bomb, Glitter, Firework, Bottle, UnexpectedGift, Flask, NoAds, GoldX2 };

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
  virtual ~BoosterDef() = 0;
};
bool CanShow(const BoosterDef& def);

// Lengths are in widths of the picture.
struct SearchBoosterDef : BoosterDef {
  bool ShowHint = false;                  // an arrow points at it when nothing was painted for a while
  float HintDelay = 0, HintCooldown = 0;  // in seconds
};
struct BrushBoosterDef : BoosterDef {
  float Radius = .03f;
  int SegmentCount = 15;             // regions that one brush paints
  bool DynamicSegmentCount = false;  // by the size of the picture: one in so many, but no fewer
  float SegmentCountCoeff = 20;
  int SegmentCountMin = 15;
  int GetSegmentCount(int ofPicture) const;
};
struct BucketBoosterDef : BoosterDef {};
struct BombBoosterDef : BoosterDef {
  float Radius = .14f;
};

struct BoostersDef {
  std::vector<std::shared_ptr<BoosterDef>> Boosters;
  BoosterDef* Find(BoosterType type) const;  // null when there is none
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
