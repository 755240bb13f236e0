#pragma once
#include "engine/async/task.h"
#include "game/model/rewards.h"
#include "game/world/heroes/heroes_data.h"

// What hangs in the wardrobe, and how one comes by it.
namespace world {

enum class WardrobeType { Painter, Builder, Minion };
std::optional<WardrobeType> GetWardrobeType(HeroType hero);  // only the two who live here have one

// Who is on the stage, in what, and with which pet.
struct WardrobeLook {
  std::optional<HeroType> Hero;
  std::optional<std::string> Skin;  // none: what he wears anyway
  std::string Minion;               // the pet's view; none: nobody is beside him
};

struct WardrobeItemContentDef {
  virtual ~WardrobeItemContentDef() = default;
  virtual std::string FullName() const = 0;  // in reports; with "Banner" that of its picture
  virtual void Equip() const = 0;
  virtual bool IsEquipped() const = 0;
  virtual bool IsAcquired() const = 0;
  virtual WardrobeLook Look() const = 0;
  virtual void ReportUnlocked() const = 0;
  virtual void ReportChanged() const = 0;
};

// How the player gets something. A new way is a struct below this one, in the file of whatever gives it.
struct WardrobeItemAcquireDef {
  std::string CantAcquireMessage;
  model::Restrictions AcquireRestriction;

  virtual ~WardrobeItemAcquireDef() = default;
  virtual std::string GetAcquireText() const = 0;
  virtual std::string GetAcquireIcon() const { return ""; }
  virtual engine::Task<bool> Acquire() const = 0;        // over when its own windows are closed
  virtual bool IsDirectAcquire() const { return true; }  // else the wardrobe has to close first
  virtual bool IsAnnounced() const { return true; }      // as soon as it can be had
};

struct HeroSkinRewardDef : model::RewardDef {
  HeroType Hero{};
  std::string SkinId;
  bool EquipImmediately = false;
  std::string GetDefaultIconName() const override;
  std::string GetRewardEffectTarget() const override { return "MainScreen/WardrobeButton"; }
};

struct WardrobeItemDef {
  std::string Id;
  std::shared_ptr<WardrobeItemContentDef> Content;
  std::string Name, LockedMessage, DetailedLockedMessage;
  model::Restrictions Restriction;  // opens it; if it has to be acquired, opens the way to that
  bool IsHidden = false;
  model::Restrictions ShowRestriction;
  std::shared_ptr<WardrobeItemAcquireDef> Acquire;
  bool IsDisplayedFirst = false;

  bool CanShow() const { return !IsHidden && model::IsPasses(ShowRestriction); }
  bool CanAcquire() const { return Acquire && model::IsPasses(Acquire->AcquireRestriction); }
  bool NeedToShowAvailable() const;
  bool NeedToAnimateAvailable() const { return !Restriction.empty() && NeedToShowAvailable(); }
};

struct WardrobeDef {
  WardrobeType Type{};
  std::vector<WardrobeItemDef> Items;
  const WardrobeItemDef* GetItem(std::string_view id) const;
  std::string EquippedItemId() const;
};

struct WardrobesDef {
  model::Restrictions Restriction;
  std::vector<WardrobeDef> Wardrobes;
  const WardrobeDef* GetWardrobe(WardrobeType type) const;
};

// Over when the player has read that it is his, or at once when it isn't.
engine::Task<bool> BuySkin(std::string productId);
std::string SkinPrice(std::string_view productId);

}  // namespace world
