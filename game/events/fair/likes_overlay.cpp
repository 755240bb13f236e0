#include "game/events/fair/fair.h"
#include "game/events/over_wardrobe.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/meta/events/event_window.h"

// What likes are for, and how many there are, wherever they are spent.
namespace events {
namespace {

struct FairEventInfoWindow : meta::EventWindow<FairEventData> {
  const bool IsTimerVisible = !Def<FairEventDef>().HideTimer;
};
REFLECT(FairEventInfoWindow, ui::Window, Event, IsTimerVisible)

struct LikesOverlayContext : Context, LikesPurse {};
REFLECT(LikesOverlayContext, Context, Likes, OnLikesClick)

struct LikesOverlayResolver : OverWardrobe {
  LikesOverlayResolver() : OverWardrobe("LikesOverlay") {}
  std::shared_ptr<Context> MakeModel() const override {
    return meta::FindEvent<FairEventData>() ? std::make_shared<LikesOverlayContext>() : nullptr;
  }
};
SERVICE(LikesOverlayResolver)
AT(Init, After("MainScreen"), "LikesOverlay", [] { Get<ui::WindowManager>().AddResolver(Get<LikesOverlayResolver>()); })

}  // namespace

LikesPurse::LikesPurse() {
  auto& likes = Get<model::ResourcesController>().GetResource(model::ResourceType::Likes).Amount;
  Likes = likes;
  changed = likes.OnChange.Subscribe([this, &likes] { Likes = likes; });
}
void LikesPurse::OnLikesClick() {
  if (meta::FindEvent<FairEventData>()) ui::Make<FairEventInfoWindow>()->SetActive(true);
}

}  // namespace events
