/*
 * Declares the offers of five days and, for each, a way to get its clothes from the wardrobe.
 * OfferedClothesDef looks for a running event of its Kind each time it is asked: with one, the
 * wardrobe opens the offer's window, without one it sells the skin by ProductId. The data class
 * also puts the rewards of an offer in order for showing.
 */
#include "game/live_events/events_controller.h"
#include "game/live_events/offer_kind.h"
#include "game/model/economy/purchases.h"
#include "game/platform/localization.h"
#include "game/world/wardrobe/wardrobe_defs.h"

// Clothes that are offered for a few days hang in the wardrobe, too. While the offer runs, the way there leads to it;
// else they are bought on their own.
namespace offers {
namespace {

using live_events::EventsController, live_events::OfferEventData;

struct DayOfferData : live_events::CountedOfferData {
  std::int64_t LastShowTime = 0;  // older states have one
  using CountedOfferData::CountedOfferData;

  // By who wears them, what the player lacks first; then all else.
  void Arrange(model::Rewards& rewards) const override {
    // Keys compare from left to right: clothes (0) before the rest (1), then by hero, then false
    // before true, so what is lacking leads within each hero. All the rest share one key, and the
    // stable sort leaves them in the order of the content.
    std::ranges::stable_sort(rewards, {}, [](const model::Reward& reward) {
      auto* clothes = dynamic_cast<const world::HeroSkinRewardDef*>(reward.get());
      return clothes ? std::tuple(0, clothes->Hero, Get<model::RewardsController>().IsAlreadyApplied(*clothes))
                     : std::tuple(1, world::HeroType(), false);
    });
  }
};
REFLECT(DayOfferData, live_events::CountedOfferData, LastShowTime)
OFFER_KIND(Day16OfferEvent, "Day16Offers", ShowDay16OfferWindowActionDef, "Показать Day16 оффер", DayOfferData)
OFFER_KIND(Day17OfferEvent, "Day17Offers", ShowDay17OfferWindowActionDef, "Показать Day17 оффер", DayOfferData)
OFFER_KIND(Day18OfferEvent, "Day18Offers", ShowDay18OfferWindowActionDef, "Показать Day18 оффер", DayOfferData)
OFFER_KIND(Day19OfferEvent, "Day19Offers", ShowDay19OfferWindowActionDef, "Показать Day19 оффер", DayOfferData)
OFFER_KIND(Day20OfferEvent, "Day20Offers", ShowDay20OfferWindowActionDef, "Показать Day20 оффер", DayOfferData)

struct OfferedClothesDef : world::WardrobeItemAcquireDef {
  std::string ProductId;
  int RewardIdx = 0;

  std::string GetAcquireText() const override {
    return Offer() ? platform::Localize("ui.common.get") : world::SkinPrice(ProductId);
  }
  bool IsDirectAcquire() const override { return !Offer(); }
  Task<bool> Acquire() const override {
    // Held through the wait, since the event may be over by the time the window closes.
    auto offer = Offer();
    if (!offer) co_return co_await world::BuySkin(ProductId);
    if (!Get<model::InAppsController>().IsReady()) co_return false;
    auto window = offer->Def().MakeWindow(offer);
    window->SetActive(true);
    // The exchange leaves the coroutine without a pointer of its own; the temporary lets go of the
    // window once the wait is over.
    co_await std::exchange(window, nullptr)->WhenDestroyed();
    // The window gives no answer itself. Closing it without completing the offer leaves no
    // completion in the history, and this returns false.
    co_return Get<EventsController>().History().IsCompleted(offer->RecordDef->Id);
  }
  // Has to be the type name of the event's definition, as content writes it in "$Type".
  virtual const char* Kind() const = 0;  // of the offers that have them
  std::shared_ptr<OfferEventData> Offer() const {
    return std::dynamic_pointer_cast<OfferEventData>(Get<EventsController>().GetEventOfType(Kind()));
  }
};

// OFFERED_CLOTHES(16) makes WardrobeDay16Def, whose Kind is "Day16OfferEventDef". The fields are
// inherited from OfferedClothesDef, but are listed for each day, as that struct isn't reflected.
#define OFFERED_CLOTHES(Day)                                                 \
  struct WardrobeDay##Day##Def : OfferedClothesDef {                         \
    const char* Kind() const override { return "Day" #Day "OfferEventDef"; } \
  };                                                                         \
  REFLECT(WardrobeDay##Day##Def, world::WardrobeItemAcquireDef, ProductId, RewardIdx)
OFFERED_CLOTHES(16)
OFFERED_CLOTHES(17)
OFFERED_CLOTHES(18)
OFFERED_CLOTHES(19)
OFFERED_CLOTHES(20)

}  // namespace
}  // namespace offers
