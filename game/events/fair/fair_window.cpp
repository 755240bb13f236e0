/*
 * Shows the market as one window with a tab for each stall and one for the wheel. Choosing a tab
 * keeps the scroll position of the old stall, fills either Sets or Goods from FairController,
 * marks the stall as seen and then looks for the new scroll position. The wheel runs on
 * FairRouletteController, and its RewardIdx is the shared state: from a turn until the prize is
 * taken it holds back updates of the wheel and of the likes shown. When the window goes, it
 * reports how often it was opened and what was bought.
 */
#include "engine/async/waits.h"
#include "engine/core/format.h"
#include "game/ads/ads_controller.h"
#include "game/analytics/analytics.h"
#include "game/analytics/resources.h"
#include "game/binding/lists/navigation_bar.h"
#include "game/events/fair/roulette.h"
#include "game/foundation/key_value_storage.h"
#include "game/library/owned/rewarded_levels.h"
#include "game/meta/events/event_window.h"
#include "game/meta/main_screen/event_button.h"
#include "game/model/economy/purchases.h"
#include "game/painting/levels_progress.h"
#include "game/platform/localization.h"
#include "game/rewards/confirmations.h"
#include "game/ui/motion/scroll_to.h"
#include "game/ui/windows/history_window_manager.h"

namespace events {
namespace {

EVENT_BUTTON(FairScreenComponent, FairEventData)

using model::ResourceChangedReason;
FairController& Fair() { return Get<FairController>(); }

enum class FairOpenResult { None, Successful };
REFLECT_ENUM(FairOpenResult, None, Successful)
struct FairOpenEvent {
  // Openings is raised when the window is made, so the first opening of a run is sent as 1.
  int Count = 0;
  FairOpenResult Result{};
  std::string Products;
};
REFLECT(FairOpenEvent, void, Count, Result, Products)

// ---- the wheel ----

struct FairPrize : ui::Given {
  const int Quality;  // how rare it is
  explicit FairPrize(const FairRouletteReward& reward)
      : Given(Get<FairRouletteController>().Show(reward)), Quality(reward.Quality) {}
};
REFLECT(FairPrize, ui::Given, Quality)

struct FairRouletteSpun : IEvent {
  int RewardIdx = 0;  // where it will stop
};
REFLECT(FairRouletteSpun, IEvent, RewardIdx)

// It only shows: what it will stop at is the player's as soon as it turns.
struct FairWheel : Context {
  // The index is the one that Spin returns, so the list must not be rebuilt while a prize is
  // waiting.
  Collection<FairPrize> Rewards;  // by sector
  VariableContext<FairPrize> Won;
  // -1 means that no prize is waiting. Otherwise it is the sector of the prize, from the turn
  // until the player takes it.
  Property<int> RewardIdx{-1};
  Property<bool> IsSpinning;  // the view says so
  Property<int> NumSpins;
  Property<bool> HasAdTickets, IsAdAvailable;
  Property<std::int64_t> AdAvailableTime;
  Property<std::string> InAppCost;
  Property<int> InAppSpins;
  Property<std::string> Odds;

  // The offer is read once. Without store metadata InAppCost stays empty, and InAppSpins is the
  // amount of the product's first reward.
  FairWheel() {
    turns = wheel.NumSpins().OnChange.Subscribe([this] { NumSpins = wheel.NumSpins(); });
    auto& store = Get<model::InAppsController>();
    if (auto price = store.GetProductMetadata(wheel.GetDef().ProductId)) InAppCost = price->Price;
    if (auto* product = store.FindProductById(wheel.GetDef().ProductId); product && !product->Rewards.empty())
      InAppSpins = product->Rewards[0]->GetAmount();
  }

  void Update() {
    // A waiting prize must stay on its sector and must not be marked as seen before it is taken.
    if (RewardIdx >= 0) return;
    // This also clears a prize left from an earlier session, which would otherwise keep CanSpin
    // false.
    wheel.MarkAsSeen();
    Rewards.Clear();
    for (auto& reward : wheel.GetRewards()) Rewards.Add(std::make_shared<FairPrize>(reward));
    NumSpins = wheel.NumSpins();
    Odds = TellOdds();
    UpdateAd();
  }
  void UpdateAd() {
    auto& ads = Get<ads::AdsController>();
    HasAdTickets = ads.TakesTicket(wheel.GetDef().AdPlacementId);
    IsAdAvailable = ads.IsAdAvailable(wheel.GetDef().AdPlacementId);
    AdAvailableTime = ads.GetAdUnlockTime(wheel.GetDef().AdPlacementId);
  }

  void OnSpinButtonClick() {
    if (RewardIdx >= 0 || !wheel.CanSpin()) return;
    int place = wheel.Spin();
    // Won is set before RewardIdx, so whoever listens to RewardIdx finds the prize already there.
    Won = Rewards[place];
    RewardIdx = place;
    Detach(Emit(FairRouletteSpun{.RewardIdx = place}));
  }
  void OnTakeButtonClick() {
    if (RewardIdx < 0 || IsSpinning) return;
    // RewardIdx has to go back first, since Update does nothing while it is 0 or more.
    RewardIdx = -1;
    Won = nullptr;
    Update();
  }
  void OnAdButtonClick() { Buy(WatchAd()); }
  void OnPurchaseButtonClick() {
    Buy(rewards::BuyAndShow(wheel.GetDef().ProductId, rewards::PurchaseWindowType::Resource));
  }

private:
  // How often it still stops at what, at least. In place of what is sold out it gives likes, and of a pet, too, where
  // only clothes are left.
  std::string TellOdds() const {
    using enum FairRouletteRewardType;
    int likes = 0;
    for (auto kind : {Likes50, Likes100, Likes150, Likes200}) likes += wheel.CountLeft(kind);
    // Gives how often a kind can still come up as a good, and adds the rest to likes. With 3 turns
    // of SkinMinion left, 5 clothes and 1 pet not yet owned, the smallest number counts: 1 for the
    // kind and 2 more for likes.
    auto count = [&](FairRouletteRewardType kind, std::initializer_list<FairCategory> stalls) {
      int all = wheel.CountLeft(kind), times = all;
      for (auto stall : stalls) {
        auto goods = Fair().GetGoods(stall);
        std::erase_if(goods, [](auto& good) { return Fair().IsPurchased(good); });
        times = std::min(times, static_cast<int>(goods.size()));
      }
      likes += all - times;
      return times;
    };
    using enum FairCategory;
    // These calls also raise likes, so they must all be done before the text is put together.
    int pictures = count(Level, {Levels}), furniture = count(Decor, {SlotItems}),
        worn = count(SkinMinion, {Skins, Minions});
    return Format(platform::Localize("event.StopMarket.odds"), pictures, furniture, worn, likes);
  }
  // It is static and takes the placement from FairDef, so it needs nothing of the wheel while the
  // ad runs.
  static Task<bool> WatchAd() {
    auto view = co_await Get<ads::AdsController>().UsePlacement(Get<FairDef>().Roulette.AdPlacementId,
                                                                ResourceChangedReason::SpinRouletteByAdTicket);
    co_return view.Status == ads::AdStatus::Viewed;
  }
  // A new payment is taken up only when the last TurnOnce is over.
  void Buy(Task<bool> paid) {
    if (paying.IsOver()) paying = ToEnd(TurnOnce(std::move(paid)));
  }
  // Refreshes the wheel whether or not it was paid, then turns it once if it was. Further turns
  // stay in NumSpins. If a prize is still waiting, both calls do nothing.
  Task<> TurnOnce(Task<bool> paid) {
    bool isPaid = co_await paid;
    Update();
    if (isPaid) OnSpinButtonClick();
  }

  FairRouletteController& wheel = Get<FairRouletteController>();
  Subscription turns;
  Task<> paying;

public:
  // Declared last, so it is destroyed first, while the other members still exist.
  Scope scope;
};
REFLECT(FairWheel, Context, Rewards, Won, RewardIdx, IsSpinning, NumSpins, HasAdTickets, IsAdAvailable, AdAvailableTime,
        InAppCost, InAppSpins, Odds, OnSpinButtonClick, OnTakeButtonClick, OnAdButtonClick, OnPurchaseButtonClick)

// ---- the stalls ----

enum class FairPageType { Skins = 0, Decor = 2, Pictures = 3, Roulette = 4, Minions = 5 };  // as the device keeps them

struct FairStallDef {
  FairPageType Type;
  const char *Id, *Icon;
  std::optional<FairCategory> Sells;  // none: there is the wheel
};
// This is the order of the tabs. It is independent of the numbers in FairPageType, which are
// stored and must keep their meaning.
constexpr FairStallDef stalls[] = {{FairPageType::Skins, "Skins", "Icons/hanger", FairCategory::Skins},
                                   {FairPageType::Minions, "Animals", "Icons/paw", FairCategory::Minions},
                                   {FairPageType::Roulette, "Wheel", "Parts/wheel", {}},
                                   {FairPageType::Decor, "Decor", "Icons/sofa", FairCategory::SlotItems},
                                   {FairPageType::Pictures, "Pictures", "Icons/frame", FairCategory::Levels}};

struct FairTabItem : Context {
  const FairStallDef Def;
  const std::string Id, Icon;
  const bool IsOther;  // Ona's
  // Def is declared above and so is already set when this is worked out.
  const bool IsWheel = !Def.Sells;
  Property<bool> IsSelected, IsNew;
  std::function<void()> Click;

  explicit FairTabItem(const FairStallDef& stall, bool isOther)
      : Def(stall), Id(stall.Id), Icon(stall.Icon), IsOther(isOther) {}
  void OnClick() { Click(); }
};
REFLECT(FairTabItem, Context, Id, Icon, IsOther, IsWheel, IsSelected, IsNew, OnClick)

struct FairItem : Context {
  const FairGood Good;
  const std::string Id, Thing;  // roads find it by the first
  const int Price;
  std::string Sign;  // above the first of a shelf
  Property<bool> IsTaken, IsNew;
  Property<std::string> Progress;  // of a picture that is being painted
  std::function<void()> Click;

  // "Guests/HoneySlowly" becomes "HoneySlowly". Without a slash rfind gives npos, and npos + 1
  // wraps to 0, so the whole id stays.
  explicit FairItem(const FairGood& good)
      : Good(good), Id(good.Id.substr(good.Id.rfind('/') + 1)), Thing(good.Picture), Price(good.Cost) {}
  // Progress is filled in only for pictures the player owns, and is empty for those not being
  // painted.
  void Update() {
    IsTaken = Fair().IsPurchased(Good);
    if (!IsTaken || Good.Category != FairCategory::Levels) return;
    auto& progress = Get<painting::LevelsProgressController>();
    auto& level = *Get<library::RewardedLevelsController>().GetLevelDef(Good.Id);
    Progress = progress.IsLevelInProgress(level) ? progress.CompletionPercentText(level) : "";
  }
  void OnClick() { Click(); }
};
REFLECT(FairItem, Context, Id, Thing, Price, Sign, IsTaken, IsNew, Progress, OnClick)

// A pile of pictures. A tap looks through it.
struct FairSetItem : Context {
  const std::string Id, Name, Banner, Count;
  const bool IsSoldOut, IsNew;
  std::function<void()> Click;

  // All of this is fixed when the pile is made, so piles have to be made anew to show a purchase.
  // With 3 of 12 pictures owned, Count is "3/12".
  FairSetItem(const FairPictureSet& set, int owned)
      : Id(set.Id),
        Name(set.Name),
        Banner(set.Banner),
        Count(Format("{0}/{1}", owned, std::ssize(set.Pictures))),
        IsSoldOut(owned == std::ssize(set.Pictures)),
        IsNew(std::ranges::any_of(set.Pictures, [](auto& picture) { return Fair().IsNew(picture); })) {}
  void OnClick() {
    // Click leads to ShowGoods, which empties Sets and with it may drop this item and the function
    // that is running. The copy keeps the pictures it captured alive.
    auto click = Click;  // what it shows takes the place of this one
    click();
  }
};
REFLECT(FairSetItem, Context, Id, Name, Banner, Count, IsSoldOut, IsNew, OnClick)

// A sign that leads to a shelf, or to every tenth pile of pictures.
struct FairSign : Context, binding::INavigationItem {
  const std::string Text;  // or its key
  // Both are indices into Sets or Goods, and Last is included.
  const int First, Last;   // of what it leads to
  Property<bool> IsSelected;
  std::function<void()> Click;

  FairSign(std::string text, int first, int last) : Text(std::move(text)), First(first), Last(last) {}
  int StartIndex() const override { return First; }
  int EndIndex() const override { return Last; }
  void SetSelected(bool isSelected) override { IsSelected = isSelected; }
  void OnClick() { Click(); }
};
REFLECT(FairSign, Context, Text, IsSelected, OnClick)

struct FairEventWindow : meta::EventWindow<FairEventData> {
  const std::string Name = Def<FairEventDef>().EventName;
  const bool IsTimerVisible = !Def<FairEventDef>().HideTimer;
  Property<int> Likes{Fair().GetLikes()};
  Collection<FairTabItem> Stalls;
  // Only one of Sets and Goods is filled at a time, and BringIntoSight relies on that.
  Collection<FairSetItem> Sets;  // those of pictures, until one is chosen
  Collection<FairItem> Goods;
  Collection<FairSign> Signs;  // where there is a choice of shelves, or a long row of piles
  Property<int> BelowShelves;  // the room that signs take there
  const std::shared_ptr<FairWheel> Wheel = std::make_shared<FairWheel>();
  Property<bool> IsAtWheel;
  Property<std::optional<Vec2>> ScrollPosition;  // of the goods

  FairEventWindow() {
    for (auto& stall : stalls) {
      // Only the wheel sells nothing, so this leaves out its tab when it is turned off.
      if (!stall.Sells && !Get<FairRouletteController>().IsEnabled()) continue;
      auto tab = std::make_shared<FairTabItem>(stall, Stalls.Count() > 2);
      // The tab is captured as a plain pointer. A shared one would make the tab own itself through
      // Click. A tap on the wheel's tab when it is already chosen turns the wheel.
      tab->Click = [this, tab = tab.get()] {
        if (!tab->IsSelected) GoTo(*tab);
        else if (IsAtWheel) Wheel->OnSpinButtonClick();
      };
      tab->IsNew = HasNews(stall);
      Stalls.Add(std::move(tab));
    }
    bought = Fair().ProductPurchased.Subscribe(
        [this](const FairGood& good) { products += (products.empty() ? "" : ",") + good.Id; });
    earned =
        Get<model::ResourcesController>().GetResource(model::ResourceType::Likes).Amount.OnChange.Subscribe([this] {
          ShowLikes();
        });
    // When the prize is taken RewardIdx goes back to -1, and the likes shown catch up.
    taken = Wheel->RewardIdx.OnChange.Subscribe([this] { ShowLikes(); });
    // It needs all tabs with their news set, as StartTab goes through them.
    GoTo(*StartTab());
    Event->Openings += 1;
  }
  void OnInfoButtonClick() { LikesPurse().OnLikesClick(); }
  bool OnBackButtonClick() override {
    OnCloseButtonClick();
    return true;
  }
  // Does nothing while the wheel turns. Inside a pile it goes back to the piles, and only
  // otherwise does it close. A waiting prize is taken first, so that it counts as seen.
  void OnCloseButtonClick() {
    if (Wheel->IsSpinning) return;
    if (IsInSet) return ShowPictures();
    Wheel->OnTakeButtonClick();
    Destroy();
  }

protected:
  void OnActivated() override {
    Update();
    waiting = WaitForAds();
  }
  void Dispose() override {
    // The stall that is open now has not been left through GoTo, so its position is kept here.
    KeepPlace();
    analytics::Send(
        FairOpenEvent{Event->Openings, products.empty() ? FairOpenResult::None : FairOpenResult::Successful, products},
        {.Attribution = {.Token = "stalls"}});
  }

private:
  static foundation::KeyValueStorage Kept() { return foundation::KeyValueStorage("fairEventWindow"); }

  static bool HasNews(const FairStallDef& stall) {
    return stall.Sells &&
           std::ranges::any_of(Fair().GetGoods(*stall.Sells), [](auto& good) { return Fair().IsNew(good); });
  }
  // The first tab with news wins, then the one used last, then the first of all. If the last one
  // was the wheel and it is turned off now, the first tab opens.
  std::shared_ptr<FairTabItem> StartTab() const {
    auto last = Kept().GetEnum<FairPageType>("LastUsedPage");
    std::shared_ptr<FairTabItem> start = Stalls[0];
    for (auto tab : Stalls) {
      if (tab->IsNew) return tab;
      if (tab->Def.Type == last) start = tab;
    }
    return start;
  }

  void GoTo(FairTabItem& tab) {
    if (Wheel->IsSpinning) return;
    Wheel->OnTakeButtonClick();
    // This must come before Show, while ScrollPosition still belongs to the stall being left.
    KeepPlace();
    for (auto other : Stalls) other->IsSelected = other.get() == &tab;
    Kept().SetEnum("LastUsedPage", tab.Def.Type);
    IsAtWheel = !tab.Def.Sells;
    Show(tab.Def.Sells);
    // The key is, for example, "ScrollAnimals". IsNew is handed over by value before the next line
    // clears it.
    looking = FindPlace(std::string("Scroll") + tab.Def.Id, tab.IsNew);
    tab.IsNew = false;
    Update();
  }

  // A stall is as the player has left it, unless there is something new.
  void KeepPlace() {
    // With an empty place nothing is stored. So a player who leaves before FindPlace has set it
    // doesn't overwrite the position of either stall.
    if (auto& at = ScrollPosition.Value(); at && !place.empty()) Kept().SetDouble(place, at->y);
    place.clear();
  }
  Task<> FindPlace(std::string key, bool hasNews) {
    for (int i = 0; i < 2; ++i) co_await NextFrame();  // goods take their places
    // Only from here on is ScrollPosition stored for this stall.
    place = std::move(key);
    // 1 is used when there is news or nothing has been kept.
    ScrollPosition = Vec2{0, hasNews ? 1 : static_cast<float>(Kept().GetDouble(place).value_or(1))};
    if (!hasNews) co_return;
    co_await WhenReady();
    co_await DelayReal(.3);  // the page has come
    // The window may have lost its scene object during the waits, and BringIntoSight needs it.
    if (!SceneObject()) co_return;
    ShowFirstNew(Sets);
    ShowFirstNew(Goods);
  }
  template <class Item>
  void ShowFirstNew(const Collection<Item>& items) {
    for (int i = 0; i < items.Count(); ++i)
      if (items[i]->IsNew) return BringIntoSight(i);
  }

  void Show(std::optional<FairCategory> category) {
    if (!category) Clear();
    else if (category == FairCategory::Levels) ShowPictures();
    else ShowGoods(Fair().GetGoods(*category));
    // Items read IsNew when they are made, so marking them earlier would hide what is new.
    if (category) Fair().MarkAsSeen(*category);
  }
  void Clear() {
    IsInSet = false;
    Signs.Clear();
    // The room without signs. PutSign raises it as soon as there is one.
    BelowShelves = 20;
    Sets.Clear();
    Goods.Clear();
  }
  void PutSign(std::string text, int first, int last) {
    auto sign = std::make_shared<FairSign>(std::move(text), first, last);
    sign->Click = [this, first] { BringIntoSight(first); };
    Signs.Add(std::move(sign));
    BelowShelves = 110;
  }
  // Looks for the view that shows this very item and scrolls the list around it. If there is no
  // such view, or no list above it, nothing moves.
  void BringIntoSight(int index) {
    const Context* item = Sets.Count() > 0 ? static_cast<Context*>(Sets[index].get()) : Goods[index].get();
    for (auto* view : SceneObject()->AllBelow<ItemDataContext>())
      if (auto* list = view->Context.get() == item ? view->Object().GetAbove<ScrollView>() : nullptr)
        Tween::Scroll(*list, ui::PositionFor(view->Object(), *list), .35f);
  }
  // A single set needs no choice.
  void ShowPictures() {
    auto sets = Fair().GetPictureSets();
    // IsInSet stays false here, so closing really closes the window.
    if (sets.size() < 2) return ShowGoods(Fair().GetGoods(FairCategory::Levels));
    Clear();
    for (auto& set : sets) {
      auto owned = std::ranges::count_if(set.Pictures, [](auto& picture) { return Fair().IsPurchased(picture); });
      auto item = std::make_shared<FairSetItem>(set, static_cast<int>(owned));
      item->Click = [this, pictures = set.Pictures] {
        ShowGoods(pictures);
        // Set after ShowGoods, because its Clear resets it.
        IsInSet = true;
        Update();
      };
      Sets.Add(std::move(item));
    }
    constexpr int Step = 10;
    // Up to 10 piles get no signs. With 25, last is 24 and the signs read 1, 10, 20 and 25,
    // leading to the indices 0-8, 9-18, 19-23 and 24. The final pile always has a sign of its own,
    // and stepping past it ends the loop.
    for (int last = Sets.Count() - 1, first = 0; last >= Step && first <= last;) {
      int next = std::min(first == 0 ? Step - 1 : first + Step, last);
      PutSign(std::to_string(first + 1), first, first == last ? last : next - 1);
      first = first == last ? last + 1 : next;
    }
  }
  // What the player doesn't have comes first on its shelf.
  void ShowGoods(std::vector<FairGood> goods) {
    Clear();
    // Goes shelf by shelf, which needs the goods of one shelf to stand next to each other. The
    // stable partition keeps their order among those owned and those not.
    for (auto from = goods.begin(); from != goods.end();) {
      auto to = std::ranges::find_if(from, goods.end(), [&](auto& good) { return good.Shelf != from->Shelf; });
      std::stable_partition(from, to, [](auto& good) { return !Fair().IsPurchased(good); });
      from = to;
    }
    auto news = std::ranges::count_if(goods, [](auto& good) { return Fair().IsNew(good); });
    // Of 10 goods, 4 new ones are marked but 5 are not. Without marks ShowFirstNew finds nothing
    // to scroll to either.
    bool isWorthAMark = news * 2 < std::ssize(goods);  // where most are new the tab says so
    for (auto& good : goods) {
      auto item = std::make_shared<FairItem>(good);
      if (Goods.Count() == 0 || Goods[Goods.Count() - 1]->Good.Shelf != good.Shelf) item->Sign = good.Shelf;
      item->IsNew = isWorthAMark && Fair().IsNew(good);
      // The count before Add is the index this item is about to get.
      item->Click = [this, index = Goods.Count()] { Choose(index); };
      Goods.Add(std::move(item));
    }
    // A shelf ends where the next item has a Sign, or at the end of the list. Shelves of 3 and 2
    // goods give signs for 0-2 and 3-4. A single shelf gets none, since first is 0 and next has
    // reached the end.
    for (int first = 0, next = 1; first < Goods.Count(); ++next) {
      if (next < Goods.Count() && Goods[next]->Sign.empty()) continue;
      if (first > 0 || next < Goods.Count()) PutSign(Goods[first]->Sign, first, next - 1);
      first = next;
    }
  }
  void Update() {
    for (auto item : Goods) item->Update();
    if (IsAtWheel) Wheel->Update();
    ShowLikes();
  }
  // Nothing here is told when an ad becomes available, so it is asked for every second.
  Task<> WaitForAds() {
    while (true) {
      co_await DelayReal(1);
      Wheel->UpdateAd();
    }
  }
  void ShowLikes() {  // what the wheel has given is counted when it has been seen
    if (Wheel->RewardIdx < 0) Likes = Fair().GetLikes();
  }

  void Choose(int index) {
    auto& good = Goods[index]->Good;
    if (good.Category != FairCategory::Levels) {
      // The whole stall goes along in the order shown, so that index fits and the neighbours are
      // those the player sees.
      std::vector<FairGood> stall;
      for (auto item : Goods) stall.push_back(item->Good);
      return Detach(TryAtFair(std::move(stall), index));
    }
    // A picture that is owned is opened itself, and one that isn't is shown large with its price.
    if (Fair().IsPurchased(good)) return library::OpenRewardedLevel(good.Id);
    ShowPictureAtFair(good);
  }

  bool IsInSet = false;
  // products holds the ids bought in this window, joined by commas. place is the storage key of
  // the current scroll position, and is empty while none may be stored.
  std::string products, place;
  Subscription bought, earned, taken;
  Task<> looking, waiting;
};
REFLECT(FairEventWindow, ui::Window, Event, Name, IsTimerVisible, Likes, Stalls, Sets, Goods, ScrollPosition, Wheel,
        IsAtWheel, Signs, BelowShelves, OnInfoButtonClick, OnCloseButtonClick)

}  // namespace

void FairEventDef::Open(const std::shared_ptr<live_events::IEventData>&) const {
  // If the window is there already it is left as it is, so there are never two of them from here.
  if (!Get<ui::HistoryWindowManager>().GetWindow<FairEventWindow>()) ui::Make<FairEventWindow>()->SetActive(true);
}

}  // namespace events
