/*
 * Opens the windows of a painting event that runs against a clock: its introduction, its page, its
 * offer, and the questions that follow when time has run out. Closing the introduction marks the
 * event as started and leads to the page, which hands over what was earned since the last visit
 * before it lets the player paint on. The page mirrors the shared DuziduvuEventData and refreshes
 * when the charges in it change. During a picture the game awaits AskForMoreTime and, if the
 * answer is false, TellGameOver; the answer travels back in the window's Report.
 */
#include "engine/async/waits.h"
#include "engine/core/format.h"
#include "game/ads/ads_controller.h"
#include "game/analytics/resources.h"
#include "game/events/clock/clock.h"
#include "game/foundation/events_manager.h"
#include "game/live_events/sales.h"
#include "game/meta/events/event_window.h"
#include "game/model/economy/purchases.h"
#include "game/painting/levels_progress.h"
#include "game/platform/localization.h"
#include "game/play/shop_controller.h"
#include "game/play/start/game_launcher.h"
#include "game/rewards/confirmations.h"
#include "game/rewards/reward_windows.h"
#include "game/state/game_state_controller.h"
#include "game/ui/motion/steps.h"
#include "game/ui/sound/sound_manager.h"
#include "game/world/slots/auto_preview_items.h"
#include "game/world/slots/preview_items.h"

namespace events {
namespace {

using model::ResourceChangedReason;

// Furniture among rewards.
std::vector<std::string> ItemsIn(const model::Rewards& rewards) {
  std::vector<std::string> items;
  // The type is matched by its name as text, so renaming SlotItemRewardDef would leave this list
  // empty without a compile error.
  for (auto* part : model::Unpack(rewards))
    if (TypeName(*part) == "SlotItemRewardDef") items.push_back(part->GetDefaultIconName());
  return items;
}
// The preview is detached, so callers go on at once; a reward without furniture shows nothing.
void LookAt(const model::Reward& reward) {
  if (auto items = ItemsIn({reward}); !items.empty()) Detach(world::PreviewItems(items, world::Price()));
}

// ---- what it is about ----

// Whichever way it is closed, the lesson has begun then, and its page opens.
struct DuziduvuEventStartWindow : meta::EventWindow<DuziduvuEventData> {
protected:
  void Dispose() override {
    // IsStarted lets this pass once per event, and the second check drops a window whose event is
    // no longer the current one.
    if (Event->IsStarted || FindClock() != Event) return;
    Event->IsStarted = true;
    Get<state::GameStateController>().Save("DuziduvuStarted");
    MakeDuziduvuEventWindow()->SetActive(true);
  }
};
REFLECT(DuziduvuEventStartWindow, ui::Window, Event)

struct DuziduvuInfoWindow : meta::EventWindow<DuziduvuEventData> {
  void OnLookButtonClick() {
    Destroy();
    // The last entry of Rewards is taken for the main prize, so that list must not be empty.
    LookAt(Event->Def().Rewards.back().Reward);
  }
};
REFLECT(DuziduvuInfoWindow, ui::Window, Event, OnLookButtonClick)

// ---- every tram ----

struct DuziduvuChargeOfferWindow : live_events::SalesWindow {
  const std::shared_ptr<DuziduvuEventData> Event;
  const std::string ProductId = Get<DuziduvuDef>().ChargeOffer.ProductId;
  std::string Cost;
  Collection<ui::Given> Rewards;

  // The counter is raised before it is handed to the base class: after 2 openings this window gets
  // 3. The rise stays in the shared event data.
  explicit DuziduvuChargeOfferWindow(const std::shared_ptr<DuziduvuEventData>& run)
      : SalesWindow("", run, ++run->NumOfferOpenings, "DuziduvuChargeOffer"), Event(run) {
    auto& inApps = Get<model::InAppsController>();
    // Without metadata from the store Cost stays empty, and without the product so does Rewards;
    // the window still opens.
    if (auto price = inApps.GetProductMetadata(ProductId)) Cost = price->Price;
    if (auto* product = inApps.FindProductById(ProductId))
      for (auto& reward : product->Rewards) Rewards.Add(std::make_shared<ui::Given>(reward));
  }
  void OnPurchaseButtonClick() { Detach(ToEnd(Buy())); }

private:
  Task<> Buy() {
    if (Event->IsInfiniteChargeActive) co_return Destroy();  // a second finger was quick
    // If Tell returns false the window stays, and the player can try again.
    if (Tell(co_await rewards::BuyProduct(ProductId, rewards::PurchaseWindowType::Default), ProductId)) Destroy();
  }
};
REFLECT(DuziduvuChargeOfferWindow, live_events::SalesWindow, Event, Cost, Rewards, OnPurchaseButtonClick)

// ---- the page ----

struct TramStop : Context {
  const DuziduvuEpisodeDef Def;
  const int Number;
  const std::string Name, Picture;
  std::string Prize;               // a picture of it
  Property<std::string> Progress;  // "35%" of a picture that was left
  Property<bool> IsDone, IsNow;
  // Set by the page after construction; it must be there before the first click, as OnClick calls
  // it unchecked.
  std::function<void()> Click;

  TramStop(const DuziduvuEpisodeDef& def, int number)
      : Def(def), Number(number), Name(def.Name), Picture(def.Picture) {}
  void OnClick() { Click(); }
};
REFLECT(TramStop, Context, Number, Name, Picture, Prize, Progress, IsDone, IsNow, OnClick)

struct TramTicket : Context {
  Property<bool> IsLeft;  // else it is punched
};
REFLECT(TramTicket, Context, IsLeft)

struct DuziduvuChargesDecreased : foundation::IEvent {
  int NumCharges = 0, CurrentEpisodeIdx = 0;
};
REFLECT(DuziduvuChargesDecreased, foundation::IEvent, NumCharges, CurrentEpisodeIdx)

struct DuziduvuEventWindow : meta::EventWindow<DuziduvuEventData> {
  static constexpr auto ChargeAd = "DuziduvuCharge", SearchAd = "DuziduvuSearch";
  Property<float> Way;  // how much of the line has been driven
  Property<int> Tickets;
  Collection<TramTicket> Clip;
  // It points at NextCharge inside the event and shares ownership of the event as a whole, so the
  // page shows the live value and keeps its owner alive.
  std::shared_ptr<Property<std::int64_t>> NextTicket{Event, &Event->NextCharge};
  Property<std::string> Says;  // the key of what Emil tells about a stop
  Property<bool> HasChargeAd, HasSearchAd, HasAdTicket, HasOffer;
  Collection<TramStop> Stops;

  DuziduvuEventWindow() {
    for (auto& episode : Event->Def().Episodes) {
      // Numbers start at 1 while indices start at 0: the first stop is number 1 at index 0.
      auto stop = std::make_shared<TramStop>(episode, Stops.Count() + 1);
      // The stop is captured as a raw pointer. A shared_ptr in its own callback would be a cycle,
      // and the stop would never be freed.
      stop->Click = [this, stop = stop.get()] { Choose(*stop); };
      Stops.Add(std::move(stop));
    }
    // LevelIdx counts from 0. A prize beyond the last stop gets no picture, and of two prizes for
    // one stop the later wins.
    for (auto& prize : Event->Def().Rewards)
      if (prize.LevelIdx < Stops.Count()) Stops[prize.LevelIdx]->Prize = GetIcon(*model::Unpack({prize.Reward}).at(0));
    for (int i = 0; i < Event->Def().MaxNumCharges; ++i) Clip.Add(std::make_shared<TramTicket>());
    // With 2 tickets and 5 slots, slots 0 and 1 are left and 2 to 4 are punched.
    changes.push_back(Tickets.OnChange.Subscribe([this] {
      for (int i = 0; i < Clip.Count(); ++i) Clip[i]->IsLeft = i < Tickets;
    }));
    changes.push_back(Event->NumCharges.OnChange.Subscribe([this] { Update(); }));
    changes.push_back(Event->IsInfiniteChargeActive.OnChange.Subscribe([this] { Update(); }));
    // The tram first stands where the player last saw it, not where it belongs by now; CatchUp
    // drives it on from here.
    Drive(Event->LastCompletedEpisodeIdx + 1);
  }
  void Paint() {
    // A touch is ignored while the tram is still catching up or a start is under way, so two quick
    // touches can't launch two games.
    if (!catchingUp.IsOver() || !starting.IsOver() || Event->IsDone()) return;
    if (Event->CanPlay()) starting = Start();
    else OnOfferClick();
  }
  void ShowInfo() { ui::Make<DuziduvuInfoWindow>()->SetActive(true); }
  void OnOfferClick() {
    if (!model::ReachStore()) return;
    if (auto offer = MakeDuziduvuOffer()) offer->SetActive(true);
  }
  void OnChargeAdClick() { Detach(ToEnd(Watch(ChargeAd))); }
  void OnSearchAdClick() { Detach(ToEnd(Watch(SearchAd))); }

protected:
  void OnActivated() override {
    // Charges are brought up to date first, as Update reads them.
    Event->UpdateCharges();
    Update();
    // The window can be activated again while the tram still drives; a second run beside the first
    // would compete for the same rewards.
    if (catchingUp.IsOver()) catchingUp = CatchUp();
  }

private:
  void Update() {
    auto& ads = Get<ads::AdsController>();
    // With an unlimited charge the clip looks full, whatever NumCharges says.
    Tickets = Event->IsInfiniteChargeActive ? Event->Def().MaxNumCharges : Event->NumCharges.Value();
    bool needsMore = !Event->IsInfiniteChargeActive && !Event->IsDone() && !Event->IsEnded;
    HasChargeAd = needsMore && Tickets < Event->Def().MaxNumCharges && ads.IsAdAvailable(ChargeAd);
    HasSearchAd = !Event->IsDone() && ads.IsAdAvailable(SearchAd);
    // One flag serves both ads: it asks about the search ad when that one is on show, else about
    // the charge ad.
    HasAdTicket = ads.TakesTicket(HasSearchAd ? SearchAd : ChargeAd);
    HasOffer = needsMore && IsPasses(Get<DuziduvuDef>().ChargeOffer.Restriction);
  }
  // Moves the tram to the stop with index "to", without animation. "to" may equal the number of
  // stops, which means that all are done. There must be at least one stop, as their number is the
  // divisor and the last one is the fallback below.
  void Drive(int to) {
    Way = static_cast<float>(to) / static_cast<float>(Stops.Count());
    for (int i = 0; i < Stops.Count(); ++i) {
      Stops[i]->IsDone = i < to;
      Stops[i]->IsNow = i == to;
      float part = Get<painting::LevelsProgressController>().GetCompletionPercent(Stops[i]->Def.Level);
      // Cut, not rounded: .358 shows as 35%. A picture that is untouched or finished shows
      // nothing, and so do all stops but the current one.
      Stops[i]->Progress = i == to && part > 0 && part < 1 ? Format("{0}%", static_cast<int>(part * 100)) : "";
    }
    // With 8 stops all done, "to" is 8 and the last stop, index 7, stays selected.
    Stops.SelectItem(std::min(to, Stops.Count() - 1));
    Says = Event->IsEnded ? "event.ElevenMinutes.last" : Stops[std::min(to, Stops.Count() - 1)]->Def.Description;
  }
  void Choose(const TramStop& stop) {
    // A stop still ahead leaves the text as it is, so its story isn't told early.
    if (stop.IsDone || stop.IsNow) Says = stop.Def.Description;
    // The last stop shows the main prize even while it is still far ahead.
    if (stop.Number == Stops.Count()) LookAt(Event->Def().Rewards.back().Reward);
  }

  Task<> Start() {
    if (!Event->IsInfiniteChargeActive) {  // a ticket is punched
      // Just the number on the page drops here, not Event->NumCharges; the next Update sets it
      // from the event again.
      Tickets -= 1;
      ui::SoundManager::PlayEffect("letter-open", ui::SoundChannelType::UI);
      DuziduvuChargesDecreased message{.NumCharges = Event->NumCharges, .CurrentEpisodeIdx = Event->CurrentEpisode()};
      co_await ui::ShowInTurn({[message] { return Emit(message); }});
    }
    Get<play::GameLauncher>().StartGame(play::GameModeLauncher(std::make_shared<DuziduvuGameMode>(Event)));
  }

  // What was painted since: the player has all that it brings before the tram drives on.
  Task<> CatchUp() {
    // Both are indices of the stop to paint next. If the last visit ended with index 1 completed
    // and the event now stands at 4, the tram drives from 2 to 4.
    int from = Event->LastCompletedEpisodeIdx + 1, to = Event->CurrentEpisode();
    if (from < to) {
      // Rewards are applied and saved before the tram moves, so closing the game during the
      // animation loses nothing.
      auto prizes = Event->TakeRewards();
      Get<model::RewardsController>().ApplyAll(prizes, ResourceChangedReason::DuziduvuLevelCompleted);
      Get<state::GameStateController>().Save("DuziduvuRewards", true);
      std::vector<ui::Step> steps{[] { return Wait(.5); }};
      // From 2 to 4 this adds DriveTo(3) and DriveTo(4), after the half second of waiting.
      for (int stop = from + 1; stop <= to; ++stop) steps.push_back([this, stop] { return DriveTo(stop); });
      co_await ui::ShowInTurn(std::move(steps));
      Drive(to);
      if (!prizes.empty()) co_await Hand(prizes);
    }
    // Outside the branch above, so an event that is done but wasn't completed on an earlier visit
    // gets another try.
    if (Event->IsDone()) co_await Get<live_events::EventsController>().TryCompleteEvent(Event->RecordDef->Id);
  }
  static Task<> Wait(double seconds) { co_await DelayReal(seconds); }
  Task<> DriveTo(int stop) {
    Drive(stop);
    ui::SoundManager::PlayEffect("level-up", ui::SoundChannelType::UI);
    co_await DelayReal(.9);
  }
  // Taken by value: the coroutine sleeps while the window is open and needs the prizes afterwards
  // for the furniture.
  static Task<> Hand(model::Rewards prizes) {
    model::Rewards singles;
    // Bundles are split and each part is cloned, so the window shows them one by one and owns what
    // it shows.
    for (auto* part : model::Unpack(prizes)) singles.push_back(Clone(*part));
    auto window = ui::Make<rewards::RewardWindow>(platform::Localize("ui.common.reward"), singles);
    window->NeedToPlayEffect = true;
    window->SetActive(true);
    co_await window->WhenDestroyed();
    if (auto items = ItemsIn(prizes); !items.empty()) co_await world::AutoPreviewItems(items);
  }

  Task<> Watch(std::string placement) {
    // A second touch finds the flag set and leaves; it is cleared again as soon as the ad returns,
    // whether it was watched or not.
    if (std::exchange(isWatching, true)) co_return;
    auto view = co_await Get<ads::AdsController>().UsePlacement(placement, ResourceChangedReason::None);
    isWatching = false;
    Update();
    if (view.Status != ads::AdStatus::Viewed) co_return;
    auto window = ui::Make<rewards::RewardWindow>(platform::Localize("ui.common.reward"), view.Rewards);
    window->NeedToPlayEffect = true;
    window->SetActive(true);
  }

  std::vector<Subscription> changes;
  // Empty at first: OnActivated and Paint rely on an empty task counting as over.
  Task<> catchingUp, starting;
  bool isWatching = false;
};
REFLECT(DuziduvuEventWindow, ui::Window, Event, Way, Tickets, Clip, NextTicket, Says, HasChargeAd, HasSearchAd,
        HasAdTicket, HasOffer, Stops, Paint, ShowInfo, OnOfferClick, OnChargeAdClick, OnSearchAdClick)

// ---- a colour has dried ----

enum class DuziduvuTimeIsUpResult { AddTime, Fail };
REFLECT_ENUM(DuziduvuTimeIsUpResult, AddTime, Fail)

struct DuziduvuTimeIsUpEvent {
  std::string LevelId;
  int LevelIdx = 0, ColorId = 0, FailNumber = 0;
  DuziduvuTimeIsUpResult Result{};
};
REFLECT(DuziduvuTimeIsUpEvent, void, LevelId, LevelIdx, ColorId, FailNumber, Result)

// More time for gold, or the next tram: who paints on has said nothing yet.
struct DuziduvuTimeIsUpWindow : ui::Window {
  const std::shared_ptr<DuziduvuEventData> Run;
  // Run, Place, Pack and Cost are initialised in the order of their declaration, each from the one
  // before, so they must not be rearranged.
  const int Place;
  const DuziduvuTimePackDef Pack;
  const int Cost;
  Collection<ui::Given> Rewards;
  DuziduvuTimeIsUpEvent Report;

  // Each further fail on a level moves to the next pack, and the last one repeats: with 3 packs,
  // fails 1, 2 and 5 give places 0, 1 and 2. TimePacks must not be empty.
  explicit DuziduvuTimeIsUpWindow(std::shared_ptr<DuziduvuEventData> run)
      : Run(std::move(run)),
        Place(std::clamp(Run->LastLevelFails, 1, static_cast<int>(Get<DuziduvuDef>().TimePacks.size())) - 1),
        Pack(Get<DuziduvuDef>().TimePacks.at(Place)),
        Cost(Pack.Cost) {
    Report.FailNumber = Run->LastLevelFails;
    // Fail stands until a purchase succeeds, so closing the window in any other way counts as
    // giving up.
    Report.Result = DuziduvuTimeIsUpResult::Fail;
    if (Pack.Reward)
      for (auto* part : model::Unpack({Pack.Reward})) Rewards.Add(std::make_shared<ui::Given>(Clone(*part)));
  }
  void OnPurchaseButtonClick() {
    using enum model::ResourceType;
    auto& resources = Get<model::ResourcesController>();
    if (Report.Result == DuziduvuTimeIsUpResult::AddTime) return;  // it closes, and a second finger was quick
    // The window stays open behind the shop, so the player can come back with gold and buy.
    if (!resources.HasEnough(Gold, Cost)) return play::OpenShop(Gold, "DuziduvuTimeIsUpWindow");
    auto place = std::to_string(Place);
    resources.Spend(Gold, Cost, ResourceChangedReason::DuziduvuTimePackPurchased, place);
    if (Pack.Reward)
      Get<model::RewardsController>().ApplyAll({Pack.Reward}, ResourceChangedReason::DuziduvuTimePackPurchased, place);
    // TellTimeIsUp had set this to 0 when the time ran out. An unlimited charge takes none, so
    // there it stays 0.
    Run->TakenCharges = Run->IsInfiniteChargeActive ? 0 : 1;  // the try goes on
    // Gold, reward and charge are saved together, after all three have changed.
    Get<state::GameStateController>().Save("DuziduvuTimePack", true);
    // Must come before Destroy, since Dispose sends the Report and AskForMoreTime reads the Result
    // once the window is gone.
    Report.Result = DuziduvuTimeIsUpResult::AddTime;
    Destroy();
  }
  bool OnBackButtonClick() override { return true; }

protected:
  void Dispose() override { analytics::Send(Report, {.Id = "DuziduvuTimeIsUp"}); }
};
REFLECT(DuziduvuTimeIsUpWindow, ui::Window, Cost, Rewards, OnPurchaseButtonClick)

struct DuziduvuGameOverWindow : ui::Window {};
REFLECT(DuziduvuGameOverWindow, ui::Window)

}  // namespace

std::shared_ptr<ui::Window> MakeDuziduvuEventWindow() { return ui::Make<DuziduvuEventWindow>(); }
std::shared_ptr<ui::Window> MakeDuziduvuStartWindow() { return ui::Make<DuziduvuEventStartWindow>(); }
// Gives null when no clock event runs, when a charge is unlimited or when the store isn't ready,
// so callers have to check.
std::shared_ptr<ui::Window> MakeDuziduvuOffer() {
  auto run = FindClock();
  bool isOpen = run && !run->IsInfiniteChargeActive && Get<model::InAppsController>().IsReady();
  return isOpen ? ui::Make<DuziduvuChargeOfferWindow>(run) : nullptr;
}

// True if a time pack was bought. The Report gets its level and colour before the window is shown,
// so they are there however soon it closes.
Task<bool> AskForMoreTime(std::shared_ptr<DuziduvuEventData> run, std::string levelId, int levelIdx, int colorId) {
  auto window = ui::Make<DuziduvuTimeIsUpWindow>(std::move(run));
  window->Report.LevelId = std::move(levelId);
  window->Report.LevelIdx = levelIdx;
  window->Report.ColorId = colorId;
  window->SetActive(true);
  co_await window->WhenDestroyed();
  // The local pointer keeps the window object alive after it is destroyed on screen, so its Report
  // can still be read.
  co_return window->Report.Result == DuziduvuTimeIsUpResult::AddTime;
}

// Returns once the player has closed the window; the game is aborted after that.
Task<> TellGameOver() {
  auto window = ui::Make<DuziduvuGameOverWindow>();
  window->SetActive(true);
  co_await window->WhenDestroyed();
}

}  // namespace events
