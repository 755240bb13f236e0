#include "game/foundation/container.h"
#include "game/library/owned/start_game_window.h"
#include "game/offers/subscription/subscription.h"

// Before a picture that begins with an ad: regular guests see none.
namespace offers {
namespace {

struct SubscriptionPanel : library::StartGamePanel, SubscriptionOffered {
  SubscriptionPanel() : StartGamePanel("UI/StartGameWindowUI1/SubscriptionPanel") {}
  void OnClick() { Get<SubscriptionController>().ShowSubscriptionWindow("StartGameWindow"); }
};
REFLECT(SubscriptionPanel, library::StartGamePanel, IsOffered, OnClick)

START_GAME_PANEL("Subscription", [](auto& window) {
  bool isTime = window.HasAd && Get<SubscriptionController>().IsShowBannerBeforeStartLevel();
  return isTime ? std::make_shared<SubscriptionPanel>() : nullptr;
})

}  // namespace
}  // namespace offers
