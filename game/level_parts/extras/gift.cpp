#include "engine/async/waits.h"
#include "engine/core/random.h"
#include "engine/core/time.h"
#include "game/ads/ads_controller.h"
#include "game/analytics/resources.h"
#include "game/binding/lists/collection_binding.h"
#include "game/foundation/cheats.h"
#include "game/foundation/events_manager.h"
#include "game/level_parts/extras/extras.h"
#include "game/model/sections.h"
#include "game/model/show_window.h"
#include "game/model/values.h"
#include "game/paint_screen/level.h"
#include "game/platform/localization.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/rewards/reward_windows.h"
#include "game/state/game_state_controller.h"
#include "game/ui/motion/flight.h"
#include "game/ui/windows/give_window.h"

// Now and then a parcel stands beside the picture for a while. Whoever opens it gets one of several things.
namespace level_parts {

using model::ResourceChangedReason;

struct UnexpectedGiftRewardDef {
  model::Reward Reward;
  float Probability = 0;
};
REFLECT(UnexpectedGiftRewardDef, void, Reward, Probability)

struct UnexpectedGiftDef : play::BoosterDef {
  model::IntValue InitialShowTimer, InitialCountdownTimer;  // seconds until it comes, and for which it stays
  model::IntValue ShowTimer, CountdownTimer;                // each later time
  int InterstitialShowTimerAdd = 0;                         // seconds more, for each ad that came meanwhile
  int TimerMilestone = 0;                                   // so many before it goes, it gets restless
  float ItemDisableDelay = 0;
  float SelectionStartDelay = 0, SelectionStartTime = 0, SelectionEndTime = 0;  // of the light that chooses
  int Loops = 0;
  std::string PlacementId;
  int InitialRewardIndex = 0;  // of the very first one
  std::vector<UnexpectedGiftRewardDef> Rewards;
};
REFLECT(UnexpectedGiftDef, play::BoosterDef, InitialShowTimer, InitialCountdownTimer, ShowTimer, CountdownTimer,
        InterstitialShowTimerAdd, TimerMilestone, ItemDisableDelay, SelectionStartDelay, SelectionStartTime,
        SelectionEndTime, Loops, PlacementId, InitialRewardIndex, Rewards)

struct UnexpectedGiftData {
  int TakenRewardAmount = 0;
  model::Reward Won;  // paid and drawn, but not yet the player's. It is saved, so that no kill takes it
};
REFLECT(UnexpectedGiftData, void, TakenRewardAmount, Won)
SAVED_SECTION(UnexpectedGiftData, "UnexpectedGift")

// What happens to it, for views and whoever else listens.
struct OnUnexpectedGiftTimerTick : IEvent {};
REFLECT(OnUnexpectedGiftTimerTick, IEvent)
struct OnUnexpectedGiftSwitchIdle : IEvent {};  // it will soon go
REFLECT(OnUnexpectedGiftSwitchIdle, IEvent)
struct OnUnexpectedGiftDisappear : IEvent {};
REFLECT(OnUnexpectedGiftDisappear, IEvent)
struct OnSelectUnexpectedGiftReward : IEvent {  // the light has stopped there
  int ItemIdx = 0;
};
REFLECT(OnSelectUnexpectedGiftReward, IEvent, ItemIdx)
struct OnCollectUnexpectedGiftReward : IEvent {};
REFLECT(OnCollectUnexpectedGiftReward, IEvent)

namespace {

// What was drawn is the player's when `give` has it; null when there is nothing.
model::Reward TakeWon(const std::function<void(const model::RewardDef&)>& give = {}) {
  auto& data = Get<UnexpectedGiftData>();
  auto won = std::exchange(data.Won, nullptr);
  if (!won) return nullptr;
  ++data.TakenRewardAmount;
  if (give) give(*won);
  else Give(*won, ResourceChangedReason::UnexpectedGift);
  Get<state::GameStateController>().Save("UnexpectedGift");
  return won;
}

struct UnexpectedGiftWindowItem : ui::Given {
  Property<bool> IsSelected;
  using Given::Given;
};
REFLECT(UnexpectedGiftWindowItem, ui::Given, IsSelected)

// A light runs around and stops at what the player gets. Whoever is in a hurry gets it just so, also by closing.
struct UnexpectedGiftWindow : ui::Window {
  Collection<UnexpectedGiftWindowItem> Items;
  Property<bool> IsChosen;
  std::function<void()> give;

  explicit UnexpectedGiftWindow(std::shared_ptr<UnexpectedGiftDef> of)
      : Window("UI/Extras/UnexpectedGiftWindow"), def(std::move(of)) {
    for (auto& entry : def->Rewards) Items.Add(std::make_shared<UnexpectedGiftWindowItem>(entry.Reward));
    chosen = Choose();
    Get<UnexpectedGiftData>().Won = Items[chosen]->Reward;
    Get<state::GameStateController>().Save("UnexpectedGiftDrawn");  // together with the ticket that it cost
  }
  void OnClick() {
    if (IsChosen) return Destroy();
    choosing.Stop();
    Stop();
  }

protected:
  void OnActivated() override {
    if (!IsChosen && choosing.IsOver()) choosing = Light();
  }
  void Dispose() override {
    auto call = std::exchange(give, nullptr);
    if (!call) return;
    Emit(OnCollectUnexpectedGiftReward());
    call();
  }

private:
  int Choose() const {
    int last = Items.Count() - 1;
    if (Get<UnexpectedGiftData>().TakenRewardAmount == 0) return std::clamp(def->InitialRewardIndex, 0, last);
    float luck = Random::Value();
    for (int i = 0; i <= last; ++i)
      if ((luck -= std::clamp(def->Rewards[i].Probability, 0.f, 1.f)) < 0) return i;
    return Random::Range(0, last + 1);
  }
  void Select(int index) {
    for (int i = 0; i < Items.Count(); ++i) Items[i]->IsSelected = i == index;
  }
  void Stop() {
    Select(chosen);
    IsChosen = true;
    Emit(OnSelectUnexpectedGiftReward{.ItemIdx = chosen});
  }
  Task<> Light() {
    co_await DelayReal(def->SelectionStartDelay);
    for (int step = 0, last = def->Loops * Items.Count() + chosen; step <= last; ++step) {
      bool isSlow = step >= def->Loops * Items.Count();
      co_await DelayReal(isSlow ? def->SelectionEndTime : def->SelectionStartTime);
      Select(step % Items.Count());
    }
    Stop();
  }
  std::shared_ptr<UnexpectedGiftDef> def;
  int chosen = 0;
  Task<> choosing;
};
REFLECT(UnexpectedGiftWindow, ui::Window, Items, IsChosen, OnClick)

struct UnexpectedGiftItem : ExtraItem {
  Property<bool> IsVisible, IsLeaving;
  Property<int> Timer;  // seconds for which it stays
  Property<float> Progress;

  std::shared_ptr<UnexpectedGiftDef> def;
  std::function<void(const model::RewardDef&)> show;  // gives it, too; none once the picture has gone
  const std::int64_t segments;                        // of the picture
  int opened = 0, seen = 0;

  UnexpectedGiftItem(std::shared_ptr<UnexpectedGiftDef> of, std::int64_t segments)
      : ExtraItem(of->PlacementId), def(std::move(of)), segments(segments) {}

  Task<> coming;  // and going; what is being paid is not part of it
  Task<> Loop() {
    for (bool isFirst = true;; isFirst = false) {
      co_await Until([this] {
        return IsPasses(def->ShowRestriction) && Get<ads::AdsController>().IsAdAvailable(def->PlacementId);
      });
      co_await Wait(Read(isFirst ? def->InitialShowTimer : def->ShowTimer));
      co_await Stay(Read(isFirst ? def->InitialCountdownTimer : def->CountdownTimer));
      IsVisible = false;
      if (window) co_await window->WhenDestroyed();
    }
  }
  // Who has just sat through an ad is left in peace a little longer.
  Task<> Wait(int seconds) {
    auto longer = Get<ads::AdProvider>().AdDisplayed.Subscribe([&](ads::AdType type) {
      if (type == ads::AdType::Interstitial) seconds += def->InterstitialShowTimerAdd;
    });
    while (seconds > 0) co_await Delay(static_cast<float>(std::exchange(seconds, 0)));
  }
  Task<> ComeNow() {
    if (IsVisible) co_return;
    co_await Stay(Read(def->InitialCountdownTimer));
    IsVisible = false;
  }
  // Until it is opened, or its time has run out.
  Task<> Stay(int seconds) {
    Timer = seconds;
    Progress = 1;
    IsLeaving = isOpened = false;
    window = nullptr;
    IsVisible = true;
    ++seen;
    Get<ads::AdsController>().UpdatePlacementShowInfo(def->PlacementId);
    while (Timer > 0) {
      float passed = 0;
      co_await Until([&] {
        if (!isPaying) passed += Time::Delta();
        return passed >= 1 || isOpened;
      });
      if (isOpened) co_return;
      Timer -= 1;
      Progress = static_cast<float>(Timer) / static_cast<float>(seconds);
      Emit(OnUnexpectedGiftTimerTick());
      if (Timer == def->TimerMilestone) {
        IsLeaving = true;
        Emit(OnUnexpectedGiftSwitchIdle());
      }
    }
    Emit(OnUnexpectedGiftDisappear());
    co_await Delay(def->ItemDisableDelay);
  }

  void OnClick() {
    if (!isPaying && !isOpened) Detach(ToEnd(Pay()));
  }
  // By a ticket, else by an ad; when there is none either, it is free. Whoever has paid gets it, whatever becomes of
  // the picture meanwhile.
  Task<> Pay() {
    auto& ads = Get<ads::AdsController>();
    if (HasAdTicket || ads.IsAdAvailable(def->PlacementId)) {
      isPaying = true;
      auto view = co_await ads.UsePlacement(def->PlacementId, ResourceChangedReason::UnexpectedGift);
      isPaying = false;
      if (view.Status != ads::AdStatus::Viewed) co_return;
    }
    OpenGift();
  }
  void OpenGift() {
    ++opened;
    TakeWon();  // of one that was cut off
    SendExtraEvent("UnexpectedGiftOpen", "giftop",
                   {{"unexpected_gift_time_till_end", Timer.Value()},
                    {"unexpected_gift_view_counter", seen},
                    {"picture_fragments", segments}});
    auto gift = ui::Make<UnexpectedGiftWindow>(def);
    gift->give = [self = std::static_pointer_cast<UnexpectedGiftItem>(shared_from_this())] { TakeWon(self->show); };
    gift->SetActive(true);
    window = gift;
    isOpened = true;
    IsVisible = false;
  }

private:
  bool isPaying = false, isOpened = false;
  std::shared_ptr<ui::Window> window;

public:
  Scope scope;
};
REFLECT(UnexpectedGiftItem, ExtraItem, IsVisible, IsLeaving, Timer, Progress, OnClick)

struct UnexpectedGift : paint_screen::LevelPart {
  paint_screen::Level& level;
  std::shared_ptr<UnexpectedGiftItem> item;
  Subscription finished;

  explicit UnexpectedGift(paint_screen::Level& level) : level(level) {
    auto def = FindExtra<UnexpectedGiftDef>(play::BoosterType::UnexpectedGift);
    if (!def || def->Rewards.empty()) return;
    item = std::make_shared<UnexpectedGiftItem>(def, std::ssize(level.Image.Segments()));
    auto& view = ShowExtra(level, "UI/Extras/UnexpectedGift", item);
    item->show = [&](const model::RewardDef& reward) {
      GiveBesidePicture(this->level, ui::MiddleOf(view), reward, ResourceChangedReason::UnexpectedGift);
    };
    finished = level.Image.OnFinished.Subscribe([this] { Leave(); });
  }
  ~UnexpectedGift() override {
    if (!item) return;
    item->scope.End();
    item->show = nullptr;
  }
  Task<> Start() override {
    if (item && !level.Image.IsFinished()) item->coming = item->Loop();
    co_return;
  }
  void Leave() {
    item->coming.Stop();
    item->IsVisible = false;
  }
  void OnGameEnded(paint_screen::GameEndReason) override {
    int opened = item ? item->opened : 0;
    TellAtEnd({{"unexpected_gift_is_active", item != nullptr},
               {"unexpected_gift_view_counter", item ? item->seen : 0},
               {"unexpected_gift_open_counter", opened},
               {"unexpected_gift_reward_take", opened}});
  }
};
LEVEL_PART(UnexpectedGift, After("CoinBottle"))

// The game was cut off before the player had taken it.
struct GiveUnexpectedGiftActionDef : model::ShowWindowActionDef {
  std::string GetDescription() const override { return "Выдать подарок, если игру закрыли до его получения"; }
  std::shared_ptr<ui::Window> MakeWindow() const override {
    auto won = TakeWon();
    if (!won) return nullptr;
    auto window = ui::Make<rewards::RewardWindow>(platform::Localize("ui.common.reward"), model::Rewards{won});
    window->NeedToPlayEffect = true;
    return window;
  }
};
REFLECT(GiveUnexpectedGiftActionDef, model::ActionDef)

Cheat Do(const char* name, void (*act)(UnexpectedGiftItem& gift)) {
  return {name,
          [act] {
            auto* level = Get<play::LobbyController>().GetLevel();
            if (auto item = level ? level->Get<UnexpectedGift>().item : nullptr) act(*item);
          },
          true};
}
CHEATS_AT(After("GlobalStore"), "CORE ADS", Do("Show Unexpected Gift", [](auto& gift) { Detach(gift.ComeNow()); }),
          Do("Show Unexpected Gift Window", [](auto& gift) { gift.OpenGift(); }))

}  // namespace
}  // namespace level_parts
