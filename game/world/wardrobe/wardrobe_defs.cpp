/*
 * Describes to the reflection system what can hang in a wardrobe, and implements the two kinds of
 * content, skins and minions, and two ways of getting an item, by purchase or by a free claim.
 * Content objects keep no state of their own: whether something is acquired or equipped is asked
 * of the skins or minions controller each time. The wardrobe works through the base types, so the
 * concrete ones can stay in this file and be known by their reflected names.
 */
#include "game/world/wardrobe/wardrobe_defs.h"

#include "game/analytics/analytics.h"
#include "game/analytics/resources.h"
#include "game/foundation/container.h"
#include "game/model/economy/purchases.h"
#include "game/model/section_files.h"
#include "game/model/sections.h"
#include "game/platform/localization.h"
#include "game/rewards/confirmations.h"
#include "game/world/heroes/hero_skins.h"
#include "game/world/heroes/heroes_controller.h"
#include "game/world/minions/minions.h"

namespace world {

using analytics::ResourceChangedReason;
REFLECT_ENUM(WardrobeType, Painter, Builder, Minion)
REFLECT(WardrobeItemContentDef, void)
REFLECT(WardrobeItemAcquireDef, void, CantAcquireMessage, AcquireRestriction)
REFLECT(WardrobeItemDef, void, Id, Content, Name, LockedMessage, DetailedLockedMessage, Restriction, IsHidden,
        ShowRestriction, Acquire, IsDisplayedFirst)
REFLECT(WardrobeDef, void, Type, Items)
REFLECT(WardrobesDef, void, Restriction, Wardrobes)
SECTION(WardrobesDef, "Wardrobe")
// A new edition of an event replaces what it names again.
SECTION_FILES(.Section = "Wardrobe", .Keys = {{"Wardrobes", "Type"}, {"Wardrobes.Array.Items", "Id"}},
              .Whole = "Wardrobes.Array.Items.Array")
SECTION_FILES(.Section = "Wardrobe", .Folder = "wardrobeitemdefs", .Keys = {{"Wardrobes", "Type"}})

std::optional<WardrobeType> GetWardrobeType(HeroType hero) {
  if (hero == HeroType::Painter) return WardrobeType::Painter;
  if (hero == HeroType::Builder) return WardrobeType::Builder;
  return {};
}

bool WardrobeItemDef::NeedToShowAvailable() const {
  // Still true once the item is owned, and true as well while AcquireRestriction fails: it tells
  // that the offer is open, not that it can be taken now.
  return Acquire && Acquire->IsAnnounced() && CanShow() && model::IsPasses(Restriction);
}

const WardrobeItemDef* WardrobeDef::GetItem(std::string_view id) const {
  // The result points into Items, so it holds only as long as that vector isn't changed. The same
  // goes for GetWardrobe.
  auto found = std::ranges::find(Items, id, &WardrobeItemDef::Id);
  return found == Items.end() ? nullptr : &*found;
}
std::string WardrobeDef::EquippedItemId() const {
  auto worn = std::ranges::find_if(Items, [](auto& item) { return item.Content && item.Content->IsEquipped(); });
  // When nothing in the list is worn, the answer is "Default", the id that UpdateItems leaves out.
  return worn == Items.end() ? "Default" : worn->Id;
}

const WardrobeDef* WardrobesDef::GetWardrobe(WardrobeType type) const {
  auto found = std::ranges::find(Wardrobes, type, &WardrobeDef::Type);
  return found == Wardrobes.end() ? nullptr : &*found;
}

// ---- what it is ----

struct WardrobeSkinChanged {
  std::string SkinId;
  HeroType HeroId{};
};
REFLECT(WardrobeSkinChanged, void, SkinId, HeroId)

struct WardrobeSkinDef : WardrobeItemContentDef {
  HeroType Hero = HeroType::Painter;
  std::string Id;

  std::string FullName() const override { return FullSkinName(Hero, Id); }
  void Equip() const override {
    // The choice is set first and then the hero is told to restore his skin, in the same order as
    // when a skin reward is put on at once.
    Get<HeroSkinsController>().SetEquippedSkin(Hero, Id);
    Get<HeroesController>().RestoreSkin(Hero);
  }
  bool IsEquipped() const override { return Get<HeroSkinsController>().IsCurrentEquippedSkin(Hero, Id); }
  bool IsAcquired() const override { return Get<HeroSkinsController>().IsSkinAcquired(Hero, Id); }
  // No pet is named, so the room clears away the one that stood there; a skin being given is what
  // tells it that this is about clothes.
  WardrobeLook Look() const override { return {.Hero = Hero, .Skin = Id}; }
  void ReportUnlocked() const override {
    analytics::TrackReceive("skin", 1, ResourceChangedReason::WardrobeSkinUnlocked, FullName());
  }
  void ReportChanged() const override {
    analytics::Send(WardrobeSkinChanged{FullName(), Hero}, {.Attribution = {.Token = "skinon"}});
  }
};
REFLECT(WardrobeSkinDef, WardrobeItemContentDef, Hero, Id)

struct WardrobeMinionChanged {
  std::string Id;
};
REFLECT(WardrobeMinionChanged, void, Id)

struct WardrobeMinionDef : WardrobeItemContentDef {
  std::string Id;  // none: no pet
  std::string PreviewTemplate;

  // The item for having no pet has an empty id, and reports of a change need a name for it.
  std::string FullName() const override { return Id.empty() ? "NoMinion" : Id; }
  void Equip() const override { Get<MinionsController>().SelectMinion(Id); }
  bool IsEquipped() const override {
    auto* selected = Get<MinionsController>().GetSelectedMinion();
    // With no minion selected, it is the item with the empty id that counts as equipped.
    return selected ? selected->Id == Id : Id.empty();
  }
  bool IsAcquired() const override { return Get<MinionsController>().IsAcquired(Id); }
  WardrobeLook Look() const override {
    // Skin stays unset, by which the room knows that the look is about the pet. Hero is set only
    // if the minion has a definition; without it, whoever is on the stage remains there.
    WardrobeLook look{.Minion = PreviewTemplate};
    if (auto* minion = Get<MinionsController>().GetDef(Id)) look.Hero = minion->Owner;
    return look;
  }
  void ReportUnlocked() const override {
    analytics::TrackReceive("minion", 1, ResourceChangedReason::WardrobeMinionUnlocked, Id);
  }
  void ReportChanged() const override {
    analytics::Send(WardrobeMinionChanged{FullName()}, {.Attribution = {.Token = "petout"}});
  }
};
REFLECT(WardrobeMinionDef, WardrobeItemContentDef, Id, PreviewTemplate)

// ---- how one gets it ----

std::string SkinPrice(std::string_view productId) {
  auto product = Get<model::InAppsController>().GetProductMetadata(productId);
  // A product without metadata gives an empty text, so the caller has to cope with a button that
  // has no price.
  return product ? model::PriceText(product->LocalizedPrice, product->IsoCurrencyCode) : "";
}

// The id is taken by value because the purchase goes on after the call has returned, when a
// caller's string might be gone.
Task<bool> BuySkin(std::string productId) {
  return rewards::BuyAndShow(std::move(productId), rewards::PurchaseWindowType::Skin);
}

struct SkinPurchaseDef : WardrobeItemAcquireDef {
  std::string ProductId;
  std::string GetAcquireText() const override { return SkinPrice(ProductId); }
  Task<bool> Acquire() const override { return BuySkin(ProductId); }
};
REFLECT(SkinPurchaseDef, WardrobeItemAcquireDef, ProductId)

struct SkinFreeClaimDef : WardrobeItemAcquireDef {
  model::Reward Reward;
  std::string ButtonText;
  std::string GetAcquireText() const override { return platform::Localize(ButtonText); }
  Task<bool> Acquire() const override {
    // The reward is applied at once, with no window to wait for. Without a Reward nothing happens
    // and the answer is false, so the caller doesn't take it for acquired.
    if (Reward) Get<model::RewardsController>().Apply(*Reward, ResourceChangedReason::WardrobeSkinUnlocked);
    co_return Reward != nullptr;
  }
};
REFLECT(SkinFreeClaimDef, WardrobeItemAcquireDef, Reward, ButtonText)

}  // namespace world
