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
#include "game/ui/motion/flight.h"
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
  Property<bool> HasInvitation;
  Property<std::int64_t> CakeEndTime;
  Collection<meta::EventPicture> Pictures;
  Collection<ExhibitionPrize> Prizes;
  std::shared_ptr<meta::ChestPrice> Crate = std::make_shared<meta::ChestPrice>();
  const int Bonus = Def<ExhibitionEventDef>().AdBonus.Score;

  explicit ExhibitionEventWindow(const std::string& view) : EventWindow(view) {
    auto& def = Def<ExhibitionEventDef>();
    meta::ShowEventPictures(Pictures, def.LevelCategoryId);
    for (int i = 0; auto& prize : def.Rewards.Regular) Add(prize, i++, prize.Cost, prize.Discount);
    if (def.Rewards.Final.Reward) Add(def.Rewards.Final, ExhibitionEventData::FinalReward, 0, 0);
    Crate->Open = [this] { return ShowCrate(); };
    scored = Event->Score.OnChange.Subscribe([this] { Update(); });  // an ad, a present
    Update();
  }
  void Invite() {
    if (inviting.IsOver()) inviting = InviteTram();
  }
  void ShowInfo() { ui::Make<ExhibitionEventInfoWindow>()->SetActive(true); }
  void Leave() {
    Event->IsUserNotified = Event->IsEnded;
    Destroy();
  }
  bool OnBackButtonClick() override { return Leave(), true; }

protected:
  void OnActivated() override {
    Event->CountVisitors();
    if (int come = Event->UnseenScore(); come > 0) Detach(Collect(come));
    meta::UpdateEventPictures(Pictures);
    Update();
    if (Event->IsFinalRewardNews && showing.IsOver()) showing = ShowPresent();
  }

private:
  void Add(const ExhibitionRewardDef& def, int index, int price, int discount) {
    auto prize = std::make_shared<ExhibitionPrize>(def, index, price, discount);
    prize->Click = [this, prize = prize.get()] {
      if (showing.IsOver()) showing = Look(*prize);
    };
    Prizes.Add(std::move(prize));
  }

  void Update() {
    auto& def = Def<ExhibitionEventDef>();
    auto& ads = Get<ads::AdsController>();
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
    HasInvitation = !Event->IsEnded && ads.IsAdAvailable(def.AdBonus.AdPlacementId);
    if (HasInvitation) ads.UpdatePlacementShowInfo(def.AdBonus.AdPlacementId);
  }

  // Looks fly from the people to the others. The player has them by then.
  Task<> Collect(int come) {
    flying += come;
    Event->ApplyScore();
    co_await DelayReal(.4);  // the page has come
    ExhibitionScoreRewardDef looks;
    looks.Amount = come;
    ui::FlyReward({-3.5f, -4, 0}, looks);
    co_await DelayReal(.8);
    flying -= come;
    Update();
  }

  Task<> ShowCrate() {
    co_await events::ShowCrate(Crate->Way());
    Update();
  }

  Task<> InviteTram() {
    auto run = Event;
    using enum model::ResourceChangedReason;
    auto view =
        co_await Get<ads::AdsController>().UsePlacement(run->Def().AdBonus.AdPlacementId, ExhibitionAdBonusUsed);
    if (view.Status == ads::AdStatus::Viewed) {
      ExhibitionScoreRewardDef looks;
      looks.Amount = Bonus;
      Get<model::RewardsController>().Apply(looks, ExhibitionAdBonusUsed);
      Get<state::GameStateController>().Save("ExhibitionAdBonus");
    }
    Update();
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
    if (Event->IsFinalRewardNews) co_await ShowPresent();
  }
  static Task<bool> Buy(std::shared_ptr<ExhibitionEventData> run, int index) {
    if (run->CanBuy(index)) co_return run->Buy(index), true;
    if (FindExhibition() == run) ui::Make<ExhibitionEventInfoWindow>()->SetActive(true);
    co_return false;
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
  Task<> inviting, showing;
};
REFLECT(ExhibitionEventWindow, ui::Window, Event, Looks, Rate, HasInvitation, CakeEndTime, Pictures, Prizes, Crate,
        Bonus, Invite, ShowInfo, Leave)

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

void ExhibitionEventDef::Open(const std::shared_ptr<live_events::IEventData>& run) const {
  Detach(ShowExhibition(std::static_pointer_cast<ExhibitionEventData>(run)));
}

Task<> ShowExhibition(std::shared_ptr<ExhibitionEventData> run) {
  std::shared_ptr<ui::Window> window = Get<ui::HistoryWindowManager>().GetWindow<ExhibitionEventWindow>();
  if (!window) {
    window = ui::Make<ExhibitionEventWindow>(run->Def().Window);
    window->SetActive(true);
  }
  co_await std::exchange(window, nullptr)->WhenDestroyed();
  if (run->IsUserNotified && FindExhibition() == run) co_await CloseExhibition(run);
}

}  // namespace events
