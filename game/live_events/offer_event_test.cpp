/*
 * Follows offers from their content to the thanks after a purchase. The first two tests run on the
 * small Content below and look at single objects: what a window shows, and which messages a kind
 * sends. The other two start a TestGame and buy LostProperty, once with a store answer that the
 * test holds back, and once by tapping through the windows, with the analytics reports collected
 * by Reports.
 */
#include "game/live_events/offer_event.h"

#include <gtest/gtest.h>

#include "engine/assets/asset.h"
#include "engine/assets/template.h"
#include "game/analytics/analytics.h"
#include "game/foundation/events_manager.h"
#include "game/live_events/testing.h"
#include "game/model/economy/purchases.h"
#include "game/testing.h"
#include "game/ui/tween_nodes/tween_node.h"

namespace live_events {
namespace {

// Two gold rewards show that the first amount counts, and only one has the Main tag. The offer
// called Unknown names a product that isn't in the list, which its window must refuse.
const std::string Content = R"({
  "InApps": {"Products": [{"Id": "basket", "Cost": 499, "Sku": {"Android": ["basket"]}, "Rewards": [
    {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 30, "Tags": ["Main"]},
    {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 40},
    {"$Type": "OverEnergyRewardDef", "Amount": 5}]}]},
  "Events": {"Schema": {"$Type": "ParallelNodeDef", "Id": "Root", "Children": [
      {"$Type": "EventNodeDef", "EventId": "Offer"}, {"$Type": "EventNodeDef", "EventId": "Unknown"}]},
    "Events": [
      {"Id": "Offer", "Event": {"$Type": "OfferEventDef", "ProductId": "basket", "Window": "None", "Discount": 50}},
      {"Id": "Unknown", "Event": {"$Type": "OfferEventDef", "ProductId": "none"}}]}})";

TEST(OfferEvents, ShowWhatIsInThem) {
  TestEvents game(Content);
  auto offer = game.Events().GetEvent<OfferEventData>();
  {
    OfferEventWindow window(offer);
    EXPECT_EQ(window.GoldReward, 30);
    EXPECT_EQ(window.EnergyReward, 5);
    EXPECT_EQ(window.MainReward, 30);
    EXPECT_EQ(window.Rewards.Count(), 3);
    // The two without the Main tag: 40 gold and 5 energy.
    EXPECT_EQ(window.MinorRewards.Count(), 2);
    EXPECT_EQ(window.Rewards[2]->Icon, "Icons/Rewards/energy");
    EXPECT_EQ(window.Cost, "4.99 €");
    // Plain division would give 4.99 / 0.5 = 9.98; PriceBefore makes 9.99 of it.
    EXPECT_EQ(window.OriginalCost, "9.99 €");
    offer->EndTime = 5;
    // The window holds a pointer to the property of the run, so a later change shows without an
    // update.
    EXPECT_EQ(*window.EndTime, 5);
    offer->EndTime = -1;
  }
  EXPECT_EQ(offer->PopupCounter, 1);
  // The exception comes from RewardsOf, while the contents of the window are built.
  EXPECT_THROW(OfferEventWindow(std::static_pointer_cast<OfferEventData>(game.Events().GetEvent("Unknown"))),
               std::out_of_range);
  game.Events().MakeEndless("Offer");  // which saves
  game.Pass(.1);
  game.Restart();
  // Asked for anew, as the offer above belongs to the time before the restart. The count comes
  // back from the saved state.
  EXPECT_EQ(game.Events().GetEvent<OfferEventData>()->PopupCounter, 1);
}

TEST(OfferEvents, TellTheirViewsWhatWasBought) {
  auto content = Content;
  // 13 is the length of OfferEventDef. Only the first match is replaced, so Unknown stays a plain
  // offer.
  content.replace(content.find("OfferEventDef"), 13, "GoldFlashSalesEventDef");
  TestEvents game(content);
  std::string heard;
  // Reads the fields by their reflected names, and never waits, so that the text is complete when
  // the loop below ends.
  auto hear = [&](const Value& message) -> Task<> {
    ui::TweenArgs taken{message};
    heard += taken.GetString("RewardIdx") + ":" + taken.GetString("Amount") + " ";
    co_return;
  };
  auto hearing = Get<EventsManager>().Subscribe("GoldFlashSalesPurchased", hear, 0);
  auto* product = Get<model::InAppsController>().FindProductById("basket");
  // Calls Celebrate on the data directly, without the pause that the window puts in front.
  for (auto& step : game.Events().GetEvent<OfferEventData>()->Celebrate(product->Rewards)) Detach(step());
  EXPECT_EQ(heard, "0:30 1:40 2:5 ");
}

TEST(OfferEvents, AreThankedForAlsoWhenTheirWindowHasClosed) {
  TestGame game;
  game.Advance(.5);
  Completion<bool> till;
  // The store doesn't answer until the test completes it, which leaves time to close the window in
  // between.
  Get<model::InAppService>().Ask = [&](model::ProductMetadata) -> Task<bool> { co_return co_await till; };
  auto& events = Get<EventsController>();
  events.RunAnyway("LostProperty");
  auto window = ui::Make<OfferEventWindow>(std::static_pointer_cast<OfferEventData>(events.GetEvent("LostProperty")));
  window->SetActive(true);
  window->OnPurchaseButtonClick();
  // Lets go of the test's own pointer as well, so the test doesn't keep the window alive for the
  // purchase.
  std::exchange(window, nullptr)->Destroy();
  game.Advance(.5);
  till.Complete(true);
  game.WaitFor("RewardedPurchaseSuccessWindow");
}

struct Reports : analytics::IAnalyticsProvider {
  // Static, because the provider itself is handed over to the controller and the text is read
  // after it has been replaced.
  inline static std::string sent;
  void SendEvent(const std::string& id, const analytics::EventParams& params) override {
    if (id != "OfferView") return;
    for (auto* name : {"PopupCounter", "Result", "ProductId"}) sent += analytics::TextOf(*params.Find(name));
    sent += " ";
  }
};

TEST(OfferEvents, AreSoldInTheirWindow) {
  std::vector<std::unique_ptr<analytics::IAnalyticsProvider>> providers;
  providers.push_back(std::make_unique<Reports>());
  analytics::AnalyticsController::SetProviders(std::move(providers));
  Reports::sent.clear();
  {
    // The game ends with this block, before the providers are taken away and the reports compared.
    TestGame game({.View = "Gallery/Events", .Events = true});
    game.Tap("Running/LostProperty");
    game.Tap("LostProperty/Close");
    game.Advance(1);
    game.Tap("Running/LostProperty");
    game.Tap("LostProperty/Buy");
    game.WaitFor("StoreWindow/Buy");
    game.Advance(1);
    game.Key("Escape");
    game.Tap("PurchaseFailedWindow/Pay");
    game.Advance(1);
    EXPECT_TRUE(game.Find("LostProperty/Buy"));  // it stays open
    game.Tap("LostProperty/Buy");
    game.WaitFor("StoreWindow/Buy");
    game.Advance(1);
    // The run ends while the store is still open. SalesWindow sees that a purchase is being
    // processed and doesn't close.
    Get<EventsController>().GetEvent("LostProperty")->EndTime = 1;
    Get<EventsController>().UpdateExisting();  // whoever pays as it ends is thanked all the same
    game.Tap("StoreWindow/Buy");
    game.WaitFor("RewardedPurchaseSuccessWindow/Rewards/2");
    game.Advance(1);
    EXPECT_FALSE(game.Find("LostProperty"));
    // Goes through the game's own content: each icon and offer window that is named must load.
    for (auto& record : Get<EventsDef>().Events) {
      EXPECT_TRUE(record->Icon.empty() || LoadNow<Template>(record->Icon)) << record->Id;
      auto* offer = dynamic_cast<OfferEventDef*>(record->Event.get());
      if (offer && !offer->Window.empty()) EXPECT_TRUE(LoadNow<Template>(offer->Window)) << record->Id;
    }
  }
  analytics::AnalyticsController::SetProviders({});
  // One report for each window, sent as it goes. The second was opened once and tried twice; the
  // success has replaced the failure.
  EXPECT_EQ(Reports::sent, "1None 2Successfullost_property ");
}

}  // namespace
}  // namespace live_events
