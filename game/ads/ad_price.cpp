#include "engine/ui/text.h"
#include "game/model/economy/resources.h"
#include "game/model/economy/subscription.h"
#include "game/platform/localized_views.h"

// What stands on buttons that an ad or a ticket pays for.
namespace ads {
namespace {

// Whoever has paid for no adverts gets it at once, and sees no sign of an ad.
struct OnlyWithAds : Component {
  void OnStart() override {
    if (model::HasSubscription()) Object().SetActive(false);
  }
};
REFLECT(OnlyWithAds, Component)

// "Watch an ad", below it, is "Free" for them.
struct FreeWithoutAds : Component {
  void OnStart() override {
    if (!model::HasSubscription()) return;
    for (auto* text : Object().AllBelow<platform::LocalizeText>(true))
      if (text->Key == "ui.common.watchad") text->Show("ui.common.free");
  }
};
REFLECT(FreeWithoutAds, Component)

// How many tickets the player has.
struct AdTicketCount : Component {
  void OnStart() override {
    auto* resources = Find<model::ResourcesController>();
    if (!resources) return;
    auto& amount = resources->GetResource(model::ResourceType::AdTicket).Amount;
    auto show = [this, &amount] { Get<Text>()->Value = std::to_string(amount.Value()); };
    changed = amount.OnChange.Subscribe(show);
    show();
  }

private:
  Subscription changed;
};
REFLECT(AdTicketCount, Component)

}  // namespace
}  // namespace ads
