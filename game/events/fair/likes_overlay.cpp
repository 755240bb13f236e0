/*
 * Puts a count of the player's likes over the wardrobe and explains what they are for. The
 * resolver gives a model while a fair event is found, and the purse in it copies the Likes
 * resource on each change. A click leads to the info window, which shows a sample of what the
 * stalls hold.
 */
#include "game/events/fair/fair.h"
#include "game/events/over_wardrobe.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/meta/events/event_window.h"

// What likes are for, and how many there are, wherever they are spent.
namespace events {
namespace {

struct FairSample : Context {
  const std::string Thing;
  explicit FairSample(std::string thing) : Thing(std::move(thing)) {}
};
REFLECT(FairSample, Context, Thing)

struct FairEventInfoWindow : meta::EventWindow<FairEventData> {
  const bool IsTimerVisible = !Def<FairEventDef>().HideTimer;
  Collection<FairSample> Samples;  // some of each stall, by turns

  FairEventInfoWindow() : EventWindow("UI/FairEventInfoWindow/FairEventInfoWindow") {
    constexpr std::size_t FromEach = 4;
    std::vector<std::vector<FairGood>> stalls;
    for (auto category : {FairCategory::Skins, FairCategory::SlotItems, FairCategory::Levels, FairCategory::Minions})
      stalls.push_back(Get<FairController>().GetGoods(category));
    // Goes by rank first and by stall second, so the kinds alternate and short stalls drop out
    // early. Stalls of 5, 1, 0 and 2 goods add 3, 2, 1 and 1 samples: seven in all.
    for (std::size_t i = 0; i < FromEach; ++i)
      for (auto& goods : stalls)
        if (i < goods.size()) Samples.Add(std::make_shared<FairSample>(goods[i].Picture));
  }
};
REFLECT(FairEventInfoWindow, ui::Window, Event, IsTimerVisible, Samples)

struct LikesOverlayContext : Context, LikesPurse {};
REFLECT(LikesOverlayContext, Context, Likes, OnLikesClick)

struct LikesOverlayResolver : OverWardrobe {
  LikesOverlayResolver() : OverWardrobe("LikesOverlay") {}
  std::shared_ptr<Context> MakeModel() const override {
    return meta::FindEvent<FairEventData>() ? std::make_shared<LikesOverlayContext>() : nullptr;
  }
};
SERVICE(LikesOverlayResolver)
AT(Init, 325, "LikesOverlay", [] { Get<ui::WindowManager>().AddResolver(Get<LikesOverlayResolver>()); })

}  // namespace

LikesPurse::LikesPurse() {
  auto& likes = Get<model::ResourcesController>().GetResource(model::ResourceType::Likes).Amount;
  Likes = likes;
  // The callback keeps this and a reference to the amount, so both must outlive the subscription.
  changed = likes.OnChange.Subscribe([this, &likes] { Likes = likes; });
}
void LikesPurse::OnLikesClick() {
  // Asked again at the click, because the overlay's model was made earlier.
  if (meta::FindEvent<FairEventData>()) ui::Make<FairEventInfoWindow>()->SetActive(true);
}

}  // namespace events
