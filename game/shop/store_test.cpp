/*
 * Plays the shop inside a test game with live events on and checks what a player meets there:
 * broken cards, tabs and scrolling, gifts, ads, purchases and offers that end. The Store fixture
 * opens the window and reads back its card ids and its selected tab. The tests drive it by taps on
 * view paths or by calling the cards' methods, then let game time pass so that animations and the
 * one-second refresh can catch up before they look.
 */
#include "game/shop/store_window.h"

#include <gtest/gtest.h>

#include "engine/core/testing.h"
#include "game/ads/ads_controller.h"
#include "game/binding/values/command_bindings.h"
#include "game/foundation/list_utils.h"
#include "game/library/packs/shelf.h"
#include "game/live_events/events_controller.h"
#include "game/meta/main_screen/event_bar.h"
#include "game/model/economy/purchases.h"
#include "game/rewards/confirmations.h"
#include "game/shop/daily_gifts.h"
#include "game/testing.h"

namespace shop {
namespace {

// Fails while the shop asks what is there, so GetStoreElements has to catch it, before a window is
// involved.
struct BrokenStoreElementDef : StoreElementDef {
  StoreElements GetElements() const override { throw std::runtime_error("this shelf is broken"); }
};
REFLECT(BrokenStoreElementDef, StoreElementDef)
struct CardDef : StoreElementDef {};
REFLECT(CardDef, StoreElementDef)
struct BrokenStoreElement : GlobalStorePageElement {
  // Fails one step later than BrokenStoreElementDef: the card's data is fine, but making its model
  // throws inside GlobalStoreWindow::AddPage.
  explicit BrokenStoreElement(const StoreElementData& data) : GlobalStorePageElement(data) {
    throw std::runtime_error("this card is broken");
  }
};
STORE_ELEMENT(BrokenStoreElement)

struct Store {
  TestGame game{{.Events = true}};
  std::shared_ptr<GlobalStoreWindow> window;

  Store() { game.Advance(.1); }
  void Open(std::string start = {}) {
    window = ui::Make<GlobalStoreWindow>("Test", std::move(start));
    window->SetActive(true);
    // ScrollToStart waits two frames before it goes to the start page, so without this pause no
    // tab would be selected yet.
    game.Advance(1);
  }
  void Close() {
    window->OnCloseButtonClick();
    game.Advance(1);
  }
  // Each id is followed by a space. Tests search for "Day16 " with that space, so an id that
  // merely begins with Day16 doesn't match.
  std::string Cards() {
    std::string ids;
    for (auto page : window->Pages)
      for (auto card : page->Items) ids += card->Id + " ";
    return ids;
  }
  std::string Tab() {
    for (auto tab : window->Tabs)
      if (tab->IsSelected) return tab->Id;
    return "";
  }
  // The index counts the cards that are on the page now. The result is null if there is no Daily
  // page or the card is of another type.
  std::shared_ptr<DailyElement> Gift(int index) {
    for (auto page : window->Pages)
      if (page->Id == "Daily") return std::dynamic_pointer_cast<DailyElement>(page->Items[index]);
    return nullptr;
  }
};

// Puts the card at the front, so the working cards come after the broken ones and show that the
// loop goes on past a failure.
void Add(StorePageDef& page, std::shared_ptr<StoreElementDef> element, const char* id, const char* model) {
  element->Id = id;
  element->ElementClassName = model;
  element->ElementTemplate = "UI/Common/Drop";
  page.Elements.insert(page.Elements.begin(), std::move(element));
}

}  // namespace

TEST(GlobalStore, WhatIsBrokenCostsOneCardAndTheRefreshGoesOn) {
  Store test;
  auto& pages = Get<GlobalStoreDef>().Pages;
  // Four faults on one page: Shelf throws when asked for its cards, Card throws when its model is
  // made, Stranger names a model that was never registered, and the null stands for an element of
  // unknown kind, which is skipped without a log.
  Add(pages[1], std::make_shared<BrokenStoreElementDef>(), "Shelf", "GoldStoreElement");
  Add(pages[1], std::make_shared<CardDef>(), "Card", "BrokenStoreElement");
  Add(pages[1], std::make_shared<CardDef>(), "Stranger", "NobodysElement");
  pages[1].Elements.push_back(nullptr);
  auto& cooldowns = Get<model::CooldownsDef>().Cooldowns;
  // Without this cooldown UpdateFreeDailyReward throws in each pass of the loop. The updates
  // counted below show that OnElementsUpdates is still raised after it.
  std::erase_if(cooldowns, [](auto& entry) { return entry.first == GlobalStoreController::DayLimit; });
  ExpectLog("this shelf is broken");
  ExpectLog("this card is broken");
  ExpectLog("nobody knows NobodysElement");
  ExpectLog("Can't find cooldown with id FreeDailyRewardCooldownDayLimit");
  int updates = 0;
  Get<GlobalStoreController>().OnElementsUpdates.Always([&] { ++updates; });
  Get<GlobalStoreController>().Initialize();
  // The loop waits one second before each pass, so 3.5 seconds hold passes at about 1, 2 and 3.
  test.game.Advance(3.5);
  EXPECT_GE(updates, 3);
  test.Open();
  EXPECT_EQ(test.Cards(),
            "Welcome Soup DoorstepEnergy AdGiftEnergy GoldBundles EnergyBundles AdTickets Clothes Subscription NoAds ");
}

TEST(GlobalStore, OpensWhereItWasAskedToAndKnowsWhatWasSeen) {
  Store test;
  auto& store = Get<GlobalStoreController>();
  // IsFree reads a flag that is worked out in this call. Without it the answer would hang on
  // whether the loop has made a pass yet.
  store.GetStoreElements();
  EXPECT_TRUE(store.IsFree());
  test.Open(GlobalStoreWindow::Energy);
  EXPECT_EQ(test.Tab(), "Resources");
  EXPECT_TRUE(test.game.Find("Pages/Resources/EnergyBundles/Packs/0/Buy"));
  EXPECT_FALSE(test.game.Find("Pages/Resources/GoldBundles/Packs/1/Buy"))
      << "gold stands before the energy that was asked for";
  Get<model::ResourcesController>().Add(model::ResourceType::Gold, 5000, {});
  auto has = [] { return Get<model::ResourcesController>().Get(model::ResourceType::Energy); };
  int energy = has();
  auto& buy = *test.game.Find("Pages/Resources/EnergyBundles/Packs/0/Buy")->Get<binding::OnClickBinding>();
  // No time passes between the two clicks, so the second one arrives while the first purchase is
  // still being dealt with. One pack brings 100.
  for (int tap = 0; tap < 2; ++tap) buy.Click();
  EXPECT_EQ(has(), energy + 100) << "once, however quick the second tap is";
  test.game.Tap("RewardedPurchaseSuccessWindow/Take");
  test.game.Advance(1);
  test.window->Tabs[0]->OnClick();
  test.game.Advance(1);
  EXPECT_EQ(test.Tab(), "Offers");
  // The first page begins at the margin of 36, and GoToPage takes that margin off again: 36 - 36 =
  // 0.
  EXPECT_FLOAT_EQ(test.window->ScrollPosition.Value()->x, 0);
  // A drag is no GoToPage, so isGoing is false and OnScrollPositionChanged picks the tab.
  test.game.Drag({1700, 500}, {500, 500}, .5);
  test.game.Advance(1);
  EXPECT_NE(test.Tab(), "Offers") << "the tab follows the finger: " << test.window->ScrollPosition.Value()->x << " "
                                  << test.window->PagesWidth.Value();
  test.Close();
  // No page has this id, so the strip isn't moved, and SelectTab finds no match and leaves all
  // tabs unselected.
  test.Open("Nowhere/Nothing");
  EXPECT_EQ(test.Tab(), "");
}

// A purchase must outlive the card that began it. The card is taken off the page while the payment
// window is open, then the payment is cancelled, and the window that reports the failure still has
// to come.
TEST(GlobalStore, ACardMayGoWhileTheTillSaysNo) {
  Store test;
  test.Open();
  test.game.Tap("Pages/Offers/Soup/Buy");
  test.game.WaitFor("StoreWindow/Buy");
  for (auto card : test.window->Pages[0]->Items)
    if (card->Id == "Soup") test.window->OnElementDispose(*card);
  test.game.Advance(1);
  test.game.Key("Escape");
  test.game.Tap("PurchaseFailedWindow/Pay");
}

TEST(GlobalStore, GiftsComeOneAfterTheOtherAndNeverTwice) {
  Store test;
  Get<GlobalStoreController>().Initialize();
  test.Open();
  auto& resources = Get<model::ResourcesController>();
  int gold = resources.Get(model::ResourceType::Gold), energy = resources.Get(model::ResourceType::Energy);
  auto gift = test.Gift(0);
  // Two takes and an ad click in a row, with no time between them, must add up to a single gift of
  // 30 energy.
  for (int i = 0; i < 2; ++i) gift->OnGetClick();
  gift->OnAdClick();
  EXPECT_EQ(resources.Get(model::ResourceType::Energy), energy + 30);
  EXPECT_TRUE(gift->IsAcquired);
  auto& store = Get<GlobalStoreController>();
  test.game.Advance(2);
  EXPECT_FALSE(store.IsFree()) << "the next one can't be taken yet";
  // Three hours and two seconds, so that the wait for the next gift is just over. The same card
  // object then offers that gift, which is why IsAcquired turns false again.
  test.game.Away(3 * 3600 + 2);
  test.game.Advance(2);  // the shop stays open
  EXPECT_TRUE(store.IsFree());
  EXPECT_FALSE(gift->IsAcquired);
  gift->OnGetClick();
  EXPECT_EQ(resources.Get(model::ResourceType::Gold), gold + 30);
  test.game.Away(20 * 3600);  // the next day begins with the first one
  test.game.Advance(2);
  EXPECT_EQ(gift->RewardAmount, 30);
  EXPECT_FALSE(gift->IsAcquired);
}

TEST(GlobalStore, AnAdGiftNeedsItsAd) {
  Store test;
  auto status = ads::AdStatus::Aborted;
  // The lambda holds status by reference, so setting the variable further down changes how later
  // ads end.
  Get<ads::AdProvider>().Play = [&](ads::AdType, std::string) -> Task<ads::AdResult> {
    co_return ads::AdResult{.Status = status};
  };
  test.Open();
  auto& resources = Get<model::ResourcesController>();
  int energy = resources.Get(model::ResourceType::Energy);
  auto gift = test.Gift(1);
  // Neither way may pay out: a plain take is not enough for an ad gift, and the ad that follows is
  // aborted. LeftAd stays at 3, so an aborted ad uses up no try.
  gift->OnGetClick();
  gift->OnAdClick();
  test.game.Advance(1);
  EXPECT_EQ(resources.Get(model::ResourceType::Energy), energy);
  EXPECT_EQ(gift->LeftAd, 3);
  status = ads::AdStatus::Viewed;
  // Four tries with three ads left: 3 * 30 = 90 energy, and the fourth brings nothing.
  for (int i = 0; i < 4; ++i) {
    gift->OnAdClick();
    test.game.Advance(1);
  }
  EXPECT_EQ(resources.Get(model::ResourceType::Energy), energy + 90);
  EXPECT_EQ(gift->LeftAd, 0);
  EXPECT_TRUE(gift->IsAcquired);
}

TEST(GlobalStore, WhatHasEndedOrIsHisAlreadyLeavesTheOpenShop) {
  Store test;
  auto& events = Get<live_events::EventsController>();
  events.RunAnyway("Day16Offer");    // clothes and gold
  events.RunAnyway("TobisToolbox");  // neither
  test.Open("Offers");
  EXPECT_NE(test.Cards().find("Day16 "), std::string::npos);
  EXPECT_NE(test.Cards().find("TobisToolbox "), std::string::npos);
  EXPECT_EQ(test.Cards().find("Clothes "), std::string::npos) << "nobody pays more for them alone";
  auto& inApps = Get<model::InAppsController>();
  EXPECT_TRUE(inApps.IsWorthBuying("skin_baker"));

  // Bought past the shop's own cards, so no card tells the window to remove it. The open shop has
  // to notice in a later refresh, through RemoveEnded.
  Detach(rewards::BuyAndShow("skin_baker", rewards::PurchaseWindowType::Skin));
  test.game.Tap("StoreWindow/Buy");
  test.game.Tap("SkinPurchaseSuccessWindow/Pay");
  test.game.Advance(2);
  EXPECT_FALSE(events.GetEvent("Day16Offer"));
  EXPECT_EQ(test.Cards().find("Day16 "), std::string::npos);
  for (auto* product : {"skin_baker", "clothes_baker"}) EXPECT_FALSE(inApps.IsWorthBuying(product)) << product;
  // The product is owned by now, so the purchase ends in a notice, and its result is false.
  auto buying = rewards::BuyProduct("skin_baker", rewards::PurchaseWindowType::Default);
  test.game.Tap("NothingNewWindow/Pay");
  EXPECT_FALSE(buying.Take());
  test.game.Advance(1);

  // An end time of 1 lies long in the past, so UpdateExisting ends the event at once. The wait of
  // 1.5 seconds then covers at least one pass of the loop.
  events.GetEvent("TobisToolbox")->EndTime = 1;
  events.UpdateExisting();
  test.game.Advance(1.5);
  EXPECT_EQ(test.Cards().find("TobisToolbox "), std::string::npos);
  EXPECT_TRUE(test.game.Find("GlobalStoreWindow")) << "only the card goes";
}

// Of all offers that run, home shows one. Packs hang on their shelf in the library.
TEST(GlobalStore, HasACardForEachOfferThatHomeLeavesOut) {
  Store test;
  auto& events = Get<live_events::EventsController>();
  auto end = [&](live_events::IEventData& event) {
    event.EndTime = 1;
    events.UpdateExisting();
  };
  auto countCards = [] {
    for (auto& page : Get<GlobalStoreController>().GetStoreElements())
      if (page.Id == "Offers") return std::ssize(page.Elements);
    // Typed to match std::ssize above: both returns of a lambda without a declared return type
    // must have the same type.
    return std::ptrdiff_t{0};
  };
  // Clears the field first, so that each count below sees the cards of one event alone.
  for (auto& running : events.GetEvents<live_events::IEventData>()) end(*running);
  for (auto& record : Get<live_events::EventsDef>().Events) {
    if (dynamic_cast<const library::IPackOffer*>(record->Event.get())) continue;
    events.RunAnyway(record->Id);
    auto event = events.GetEvent(record->Id);
    // An event with an item on the home screen is left unchecked here. The others must bring
    // exactly one card to the Offers page.
    if (!meta::EventBarComponent::HasItem(*event)) EXPECT_EQ(countCards(), 1) << record->Id;
    end(*event);
  }
}

TEST(GlobalStore, PricesPromiseAReceiptAsLongAsItIsWorthSomething) {
  Store test;
  auto& events = Get<live_events::EventsController>();
  events.RunAnyway("Receipts");
  test.Open("Resources");
  test.game.WaitFor("GoldBundles/Packs/0/Buy/Receipt");
  events.GetEvent("Receipts")->EndTime = 1;
  events.UpdateExisting();
  // A tenth of a second is less than the loop's pause, so the price has to drop its receipt
  // without waiting for the shop's refresh.
  test.game.Advance(.1);
  EXPECT_FALSE(test.game.Find("GoldBundles/Packs/0/Buy/Receipt"));
}

TEST(GlobalStore, WhatIsSoldOnceLeavesTheShop) {
  Store test;
  test.Open("Decor");
  test.game.Tap("Pages/Decor/Clothes/0/Buy");
  test.game.Tap("StoreWindow/Buy");
  test.game.Tap("RewardedPurchaseSuccessWindow/Take");
  test.game.Advance(2);
  EXPECT_EQ(test.Cards().find("Clothes"), std::string::npos);
  // Looks in both places: first the open window had to remove the card, now a new window must not
  // build it again.
  test.Close();
  test.Open("Decor");
  EXPECT_EQ(test.Cards().find("Clothes"), std::string::npos);
}

}  // namespace shop
