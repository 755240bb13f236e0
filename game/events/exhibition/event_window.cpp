#include "game/meta/events/event_window.h"

#include "engine/async/waits.h"
#include "game/ads/ads_controller.h"
#include "game/analytics/resources.h"
#include "game/events/exhibition/exhibition.h"
#include "game/meta/events/event_pictures.h"
#include "game/meta/main_screen/event_button.h"
#include "game/meta/rewards/reward_windows.h"
#include "game/platform/localization.h"
#include "game/state/game_state_controller.h"
#include "game/story/scenes/scenario_player.h"
#include "game/ui/elements/tutorial_controller.h"
#include "game/ui/motion/flight.h"
#include "game/ui/motion/steps.h"
#include "game/ui/motion/tween_target.h"
#include "game/ui/windows/history_window_manager.h"
#include "game/world/slots/auto_preview_items.h"
#include "game/world/slots/preview_items.h"
#include "game/world/slots/slots_controller.h"

namespace events {
namespace {

EVENT_BUTTON(ExhibitionScreenComponent, ExhibitionEventData)

// How one gets looks, and what for.
struct ExhibitionEventInfoWindow : meta::EventWindow<ExhibitionEventData> {
  ExhibitionEventInfoWindow() : EventWindow("UI/ExhibitionEventInfoWindow/ExhibitionEventInfoWindow") {}
};
REFLECT(ExhibitionEventInfoWindow, ui::Window, Event)

// Where they come from …
struct ExhibitionScoreInfoWindow : meta::EventWindow<ExhibitionEventData> {
  const int Rate = Event->ScorePerHour();
  ExhibitionScoreInfoWindow() : EventWindow("UI/ExhibitionScoreInfoWindow/ExhibitionScoreInfoWindow") {}
};
REFLECT(ExhibitionScoreInfoWindow, ui::Window, Event, Rate)

// … and what is in a crate.
struct ExhibitionChestInfoWindow : meta::EventWindow<ExhibitionEventData> {
  ExhibitionChestInfoWindow() : EventWindow("UI/ExhibitionChestInfoWindow/ExhibitionChestInfoWindow") {}
};
REFLECT(ExhibitionChestInfoWindow, ui::Window, Event)

// Asks the whole tram in, for an ad. It comes up by itself once, and again after the player has done so.
struct ExhibitionAdBonusPanel : Context {
  const std::shared_ptr<ExhibitionEventData> Run;
  const int Bonus = Run->Def().AdBonus.Score;
  Property<bool> IsVisible, IsAvailable, HasAdTickets;
  Property<std::int64_t> UnlockTime;

  explicit ExhibitionAdBonusPanel(std::shared_ptr<ExhibitionEventData> run) : Run(std::move(run)) { Update(); }
  void Update() {
    IsAvailable = !Run->IsEnded && Ads().IsAdAvailable(AdId());
    HasAdTickets = Ads().HasAdTickets();
    UnlockTime = Ads().GetAdUnlockTime(AdId());
  }
  void SetVisible(bool isVisible) {
    if (IsVisible == isVisible) return;
    Update();
    if (isVisible && IsAvailable) {
      Run->NumAdBonusViews += 1;
      Ads().UpdatePlacementShowInfo(AdId());
    }
    IsVisible = isVisible;
  }
  bool IsWorthAReminder() const { return IsAvailable && Run->NumAdBonusViews == 0 && !ui::IsTutorialPlaying(); }
  void OnCloseButtonClick() { SetVisible(false); }
  void OnWatchButtonClick() {
    if (inviting.IsOver()) inviting = Invite();
  }

private:
  static ads::AdsController& Ads() { return Get<ads::AdsController>(); }
  const std::string& AdId() const { return Run->Def().AdBonus.AdPlacementId; }
  Task<> Invite() {
    using enum model::ResourceChangedReason;
    auto view = co_await Ads().UsePlacement(AdId(), ExhibitionAdBonusUsed);
    if (view.Status == ads::AdStatus::Viewed) {
      ExhibitionScoreRewardDef looks;
      looks.Amount = Bonus;
      Get<model::RewardsController>().Apply(looks, ExhibitionAdBonusUsed);
      Run->NumAdBonusViews = 0;
      Get<state::GameStateController>().Save("ExhibitionAdBonus");
      if (auto* tram = ui::TweenTarget::Get("ExhibitionEventWindow/Tram")) ui::FlyReward(ui::MiddleOf(*tram), looks);
      SetVisible(false);
    }
    Update();
  }
  Task<> inviting;
};
REFLECT(ExhibitionAdBonusPanel, Context, Bonus, IsVisible, IsAvailable, HasAdTickets, UnlockTime, OnCloseButtonClick,
        OnWatchButtonClick)

// ---- what its views hear ----

struct ExhibitionScoreApplied : IEvent {
  int Delta = 0, OldScore = 0, NewScore = 0;
};
REFLECT(ExhibitionScoreApplied, IEvent, Delta, OldScore, NewScore)
struct ExhibitionGeneratorSpeedChanged : IEvent {
  int OldSpeed = 0, NewSpeed = 0, Delta = 0;
};
REFLECT(ExhibitionGeneratorSpeedChanged, IEvent, OldSpeed, NewSpeed, Delta)
struct ExhibitionRegularRewardPurchased : IEvent {
  int RewardIndex = 0, OldOrderIndex = 0, NewOrderIndex = 0, NumPurchasedRewards = 0, TotalNumRewards = 0;
  bool IsLast = false;
};
REFLECT(ExhibitionRegularRewardPurchased, IEvent, RewardIndex, OldOrderIndex, NewOrderIndex, NumPurchasedRewards,
        TotalNumRewards, IsLast)

// ---- the page ----

std::vector<std::string> FurnitureIn(const ExhibitionRewardDef& prize) {
  std::vector<std::string> items;
  for (auto* part : model::Unpack({prize.Reward}))
    if (TypeName(*part) == "SlotItemRewardDef") items.push_back(part->GetDefaultIconName());
  return items;
}

// A thing on its plinth. The last one is a present for who has all others.
struct ExhibitionPrize : Context {
  const ExhibitionRewardDef Def;
  const int Index, Price, Discount;  // that, in percent, only stands on its plate
  const bool IsFinal = Index == ExhibitionEventData::FinalReward;
  std::string Id, Thing;
  Property<bool> IsReady, IsTaken;
  Property<std::string> Text;  // on its plate
  std::function<void()> Click;

  ExhibitionPrize(ExhibitionRewardDef def, int index, int price, int discount)
      : Def(std::move(def)), Index(index), Price(price), Discount(discount) {
    auto items = FurnitureIn(Def);
    Id = items.empty() ? "" : items[0];
    auto* item = items.empty() ? nullptr : Get<world::SlotsData>().GetItemDef(items[0]);
    Thing = item ? item->Icon : GetIcon(*Def.Reward);
  }
  void OnClick() { Click(); }
};
REFLECT(ExhibitionPrize, Context, Id, Thing, Discount, IsFinal, IsReady, IsTaken, Text, OnClick)

// The exhibition. Looks that have come meanwhile fly to the others whenever it is seen.
struct ExhibitionEventWindow : meta::EventWindow<ExhibitionEventData> {
  Property<int> Looks, Rate;
  Property<std::int64_t> CakeEndTime;
  Collection<meta::EventPicture> Pictures;
  Collection<ExhibitionPrize> Prizes;
  std::shared_ptr<meta::ChestPrice> Crate = std::make_shared<meta::ChestPrice>();
  Property<std::string> InCrate;  // a picture that looks out of it
  const std::shared_ptr<ExhibitionAdBonusPanel> AdBonus = std::make_shared<ExhibitionAdBonusPanel>(Event);

  explicit ExhibitionEventWindow(const std::string& view) : EventWindow(view) {
    auto& def = Def<ExhibitionEventDef>();
    meta::ShowEventPictures(Pictures, def.LevelCategoryId);
    for (int i : Order(CountBought()))
      Add(def.Rewards.Regular[i], i, def.Rewards.Regular[i].Cost, def.Rewards.Regular[i].Discount);
    if (def.Rewards.Final.Reward) Add(def.Rewards.Final, ExhibitionEventData::FinalReward, 0, 0);
    Crate->Open = [this] { return ShowCrate(); };
    scored = Event->Score.OnChange.Subscribe([this] { Update(); });  // an ad, a present
    Update();
  }
  void Invite() { AdBonus->SetVisible(!AdBonus->IsVisible); }
  void ShowInfo() { ui::Make<ExhibitionEventInfoWindow>()->SetActive(true); }
  void ShowScoreInfo() { ui::Make<ExhibitionScoreInfoWindow>()->SetActive(true); }
  void ShowChestInfo() { ui::Make<ExhibitionChestInfoWindow>()->SetActive(true); }
  void Leave() {
    Event->IsUserNotified = Event->IsEnded;
    Destroy();
  }
  bool OnBackButtonClick() override {
    if (AdBonus->IsVisible) AdBonus->SetVisible(false);
    else Leave();
    return true;
  }

protected:
  void OnActivated() override {
    AdBonus->SetVisible(false);
    Event->CountVisitors();
    if (int come = Event->UnseenScore(); come > 0) Detach(Collect(come));
    meta::UpdateEventPictures(Pictures);
    Update();
    if (Event->IsFinalRewardNews && showing.IsOver()) showing = ShowPresent();
    reminding = RemindOfTram();
  }

private:
  Task<> RemindOfTram() {
    co_await DelayReal(2);  // all that has come has been seen
    if (IsActive() && showing.IsOver() && AdBonus->IsWorthAReminder()) AdBonus->SetVisible(true);
  }

  void Add(const ExhibitionRewardDef& def, int index, int price, int discount) {
    auto prize = std::make_shared<ExhibitionPrize>(def, index, price, discount);
    prize->Click = [this, prize = prize.get()] {
      if (showing.IsOver()) showing = Look(*prize);
    };
    Prizes.Add(std::move(prize));
  }

  void Update() {
    auto& def = Def<ExhibitionEventDef>();
    Looks = Event->Score - flying;
    CakeEndTime = Event->AccelerationBoosterEndTime;
    Rate = Event->ScorePerHour() * (CakeEndTime > 0 ? def.AccelerationBooster.Multiplier : 1);
    int taken = static_cast<int>(Event->TakenRewards.size()), all = static_cast<int>(def.Rewards.Regular.size());
    for (auto prize : Prizes) {
      prize->IsTaken = Event->IsTaken(prize->Index);
      prize->IsReady = Event->CanBuy(prize->Index);
      prize->Text = prize->IsFinal ? Format("{0}/{1}", std::min(taken, all), all) : Format("{0:N0}", prize->Price);
    }
    Crate->Update(GetCrateCost(*Event), Event->NumFreeChests);
    auto missing = def.MissingLevels();
    auto looksOut =
        std::ranges::find_if(def.Chest.PreviewLevelIds, [&](auto& id) { return std::ranges::count(missing, id) > 0; });
    InCrate = looksOut == def.Chest.PreviewLevelIds.end() ? "" : *looksOut;
    AdBonus->Update();
  }

  // Those that wait at the button at home are on their way already; the others fly from the people. The player has all
  // of them by then.
  Task<> Collect(int come) {
    flying += come;
    ExhibitionScoreRewardDef looks;
    looks.Amount = Event->Generated;
    Event->ApplyScore();
    co_await DelayReal(.4);  // the page has come
    if (looks.Amount > 0) ui::FlyReward({-3.5f, -4, 0}, looks);
    co_await DelayReal(.8);
    flying -= come;
    Update();
  }

  Task<> ShowCrate() {
    int before = Event->ScorePerHour();
    co_await events::ShowCrate(Crate->Way());
    Update();
    int now = Event->ScorePerHour();
    if (now != before)
      co_await Emit(ExhibitionGeneratorSpeedChanged{.OldSpeed = before, .NewSpeed = now, .Delta = now - before});
  }

  // ---- a prize in the room ----

  Task<> Look(ExhibitionPrize& prize) {
    auto items = FurnitureIn(prize.Def);
    if (items.empty()) co_return;
    world::Price price;
    if (!prize.IsTaken && !prize.IsFinal)
      price = {.Text = prize.Text, .Icon = "Icons/look", .Pay = [run = Event, index = prize.Index] {
                 return Buy(run, index);
               }};
    if (!co_await world::PreviewItems(items, std::move(price))) co_return;
    if (IsInPlace(items)) co_await Comment(prize.Def.Scenario);
    else co_await Hand(prize.Def);
    co_await MoveToFront(prize);
    if (Event->IsFinalRewardNews) co_await ShowPresent();
  }
  static Task<bool> Buy(std::shared_ptr<ExhibitionEventData> run, int index) {
    if (run->CanBuy(index)) co_return run->Buy(index), true;
    if (FindExhibition() == run) ui::Make<ExhibitionEventInfoWindow>()->SetActive(true);
    co_return false;
  }

  // Those of the player stand in front, as he has bought them.
  int CountBought() const {
    return static_cast<int>(Event->TakenRewards.size()) - Event->IsTaken(ExhibitionEventData::FinalReward);
  }
  std::vector<int> Order(int bought) const {
    std::vector<int> order(Event->TakenRewards.begin(), Event->TakenRewards.begin() + bought);
    for (int i = 0; i < std::ssize(Def<ExhibitionEventDef>().Rewards.Regular); ++i)
      if (std::ranges::count(order, i) == 0) order.push_back(i);
    return order;
  }
  Task<> MoveToFront(const ExhibitionPrize& prize) {
    int bought = CountBought(), all = static_cast<int>(Def<ExhibitionEventDef>().Rewards.Regular.size());
    auto before = Order(bought - 1);
    int place = static_cast<int>(std::ranges::find(before, prize.Index) - before.begin());
    ExhibitionRegularRewardPurchased message{.RewardIndex = prize.Index,
                                             .OldOrderIndex = place,
                                             .NewOrderIndex = bought - 1,
                                             .NumPurchasedRewards = bought,
                                             .TotalNumRewards = all,
                                             .IsLast = bought == all};
    co_await ui::ShowInTurn({[message] { return Emit(message); }});
  }

  // Somebody always has something to say about it.
  Task<> Comment(std::string scene) {
    if (scene.empty()) co_return;
    SetActive(false);
    Completion<> played;
    Get<story::ScenarioPlayer>().Play(std::move(scene), [played](bool) { played.Complete(); });
    co_await played;
    SetActive(true);
  }

  // The story may not have opened its place yet. Then it waits in the storage.
  static bool IsInPlace(const std::vector<std::string>& items) {
    return std::ranges::all_of(items, [](auto& id) { return Get<world::SlotsController>().IsInstalled(id); });
  }
  static Task<> Hand(const ExhibitionRewardDef& prize) {
    auto window = ui::Make<meta::RewardWindow>(platform::Localize("ui.common.reward"), model::Rewards{prize.Reward});
    if (!IsInPlace(FurnitureIn(prize)))
      window->Message = platform::Localize("ui.ExhibitionEventWindow.RewardNotAvailable");
    window->SetActive(true);
    co_await std::exchange(window, nullptr)->WhenDestroyed();
  }
  Task<> ShowPresent() {
    Event->IsFinalRewardNews = false;
    auto prize = Def<ExhibitionEventDef>().Rewards.Final;
    auto items = FurnitureIn(prize);
    co_await Hand(prize);
    if (!IsInPlace(items)) co_return;
    co_await world::AutoPreviewItems(items);
    co_await Comment(prize.Scenario);
  }

  int flying = 0;  // looks on their way
  Subscription scored;
  Task<> showing, reminding;
};
REFLECT(ExhibitionEventWindow, ui::Window, Event, Looks, Rate, CakeEndTime, Pictures, Prizes, Crate, InCrate, AdBonus,
        Invite, ShowInfo, ShowScoreInfo, ShowChestInfo, Leave)

// In the room of the page: one more of them for each hundred looks.
struct ExhibitionVisitors : Component {
  void OnStart() override {
    auto run = FindExhibition();
    for (int i = 0; run && i < std::ssize(Object().Children()); ++i)
      Object().Children()[i]->SetActive(i <= run->Score / 100);
  }
};
REFLECT(ExhibitionVisitors, Component)

}  // namespace

// Looks that wait at the button fly on to the page.
static Task<> OpenFromHome(std::shared_ptr<ExhibitionEventData> run) {
  if (int come = run->Unapplied; come > 0) {
    ExhibitionScoreApplied message{.Delta = come, .OldScore = run->Score, .NewScore = run->Score + come};
    co_await ui::ShowInTurn({[message] { return Emit(message); }});
  }
  co_await ShowExhibition(std::move(run));
}
void ExhibitionEventDef::Open(const std::shared_ptr<live_events::IEventData>& run) const {
  Detach(OpenFromHome(std::static_pointer_cast<ExhibitionEventData>(run)));
}

Task<> ShowExhibition(std::shared_ptr<ExhibitionEventData> run) {
  std::shared_ptr<ui::Window> window = Get<ui::HistoryWindowManager>().GetWindow<ExhibitionEventWindow>();
  if (!window || window->IsDestroyed()) {  // one may still be on its way out
    window = ui::Make<ExhibitionEventWindow>(run->Def().Window);
    window->SetActive(true);
  }
  co_await std::exchange(window, nullptr)->WhenDestroyed();
  if (run->IsUserNotified && FindExhibition() == run) co_await CloseExhibition(run);
}

}  // namespace events
