/*
 * Shows the cabinet and the windows around it. Until the player has started a run, the ways in
 * lead to the start window, which marks the run as started when it closes and opens the cabinet.
 * While the cabinet is in front, Look goes round once a second and deals with the ad, drawers that
 * are due, the lesson and the notice of the last day, in this order. Its drawers only mirror the
 * run, whose LastViewTime decides what is open. After the end, an action shows what was settled
 * and clears IsEventEnding.
 */
#include "engine/async/waits.h"
#include "game/ads/ads_controller.h"
#include "game/analytics/resources.h"
#include "game/events/cabinet/cabinet.h"
#include "game/library/library_window.h"
#include "game/meta/events/event_end_window.h"
#include "game/meta/main_screen/event_button.h"
#include "game/model/show_window.h"
#include "game/platform/localization.h"
#include "game/rewards/reward_windows.h"
#include "game/state/game_state_controller.h"
#include "game/ui/elements/tutorial_state.h"
#include "game/ui/motion/steps.h"
#include "game/ui/sound/sound_manager.h"
#include "game/ui/windows/history_window_manager.h"

namespace events {
namespace {

struct CuriosityWindowOpenedEvent {
  int NumOpenings = 0, TotalNumItems = 0, NumAvailableItems = 0, CurrentDay = 0, TotalNumDays = 0;
};
REFLECT(CuriosityWindowOpenedEvent, void, NumOpenings, TotalNumItems, NumAvailableItems, CurrentDay, TotalNumDays)

void ReportOpening(CuriosityEventData& run) {
  constexpr auto Day = CuriosityEventData::DayInSeconds;
  auto& rewards = run.Def().Rewards;
  int open = run.GetNumOpenedSectors();
  // Counts what lies in open drawers, whether it has been bought or not.
  auto available = std::ranges::count_if(rewards, [&](auto& reward) { return reward.SectorIdx < open; });
  auto now = Get<TimeProvider>().GetUtcTime();
  // Raised before it is sent, so the first opening is reported as 1.
  run.PopupCounter += 1;
  // The current day counts from 1 and isn't held to the number of drawers: 90000 seconds after the
  // start it is 90000 / 86400 + 1 = 2.
  analytics::Send(
      CuriosityWindowOpenedEvent{run.PopupCounter, static_cast<int>(rewards.size()), static_cast<int>(available),
                                 static_cast<int>((now - run.StartTime) / Day + 1),
                                 static_cast<int>((run.EndTime - run.StartTime) / Day)},
      {.Attribution = {.Token = "drawer"}});
}

// ---- windows that only tell ----

struct CuriosityInfoWindow : meta::EventWindow<CuriosityEventData> {};
REFLECT(CuriosityInfoWindow, ui::Window, Event)

struct CuriosityLastDayWindow : meta::EventWindow<CuriosityEventData> {};
REFLECT(CuriosityLastDayWindow, ui::Window, Event)

// Whichever way it is closed, the cabinet is there then, and opens.
struct CuriosityStartWindowNew : meta::EventWindow<CuriosityEventData> {
  CuriosityStartWindowNew() : EventWindow("UI/CuriosityStartWindowNew/CuriosityStartWindow") {}

protected:
  void Dispose() override {
    // The run may have ended while the window was up, and then there is nothing left to start.
    if (Event->IsStarted || Event != FindCabinet()) return;
    // Has to come before Open, which looks at this flag and would bring up the start window once
    // more.
    Event->IsStarted = true;
    Get<state::GameStateController>().Save("CuriosityStarted");
    Event->Def().Open(Event);
  }
};
REFLECT(CuriosityStartWindowNew, ui::Window, Event)

// ---- the cabinet ----

struct CuriosityEventWindow : meta::EventWindow<CuriosityEventData>, TicketPurse {
  Collection<CuriosityDrawer> Drawers;
  int AdAmount = 0;  // what one of them brings
  Property<bool> HasAd, HasAdTickets;

  CuriosityEventWindow() {
    // Taken from the last view and not from the clock, so drawers that have come due since are
    // still shut here and can be seen opening.
    int open = Event->GetNumOpenedSectors();
    for (int i = 0; i < Def<CuriosityEventDef>().NumSectors; ++i) {
      auto drawer = std::make_shared<CuriosityDrawer>(Event, i);
      drawer->IsShut = i >= open;
      // Each drawer needs this, since its OnClick calls Chosen without asking whether it is set.
      drawer->Chosen = [this, i] { PullOut(i); };
      Drawers.Add(std::move(drawer));
    }
    // With no open drawer this is PullOut(-1), which matches none and leaves them all closed.
    PullOut(open - 1);
    auto* ad = Get<ads::AdsDef>().GetPlacementDef(AdId());
    // Without a placement or a reward in it the amount stays 0, and that alone keeps HasAd false.
    if (ad && !ad->Rewards.empty()) AdAmount = ad->Rewards[0]->GetAmount();
    Update();
  }
  void OnInfoButtonClick() { ui::Make<CuriosityInfoWindow>()->SetActive(true); }
  void MoreTickets() { Detach(ToEnd(WatchAd())); }
  void Paint() {
    library::ShowLibrary();
    Destroy();
  }

protected:
  void OnActivated() override {
    Update();
    if (HasAd) Get<ads::AdsController>().UpdatePlacementShowInfo(AdId());
    // The window can be activated again while the loop is running. One loop is enough, and a
    // second would report another opening.
    if (looking.IsOver()) looking = Look();
  }

private:
  const std::string& AdId() const { return Def<CuriosityEventDef>().TicketsAdPlacementId; }
  void UpdateAd() {
    auto& ads = Get<ads::AdsController>();
    // An ad is of no use when it brings nothing or when everything in the cabinet is owned.
    HasAd = AdAmount > 0 && Event->IsAnythingLeft() && ads.IsAdAvailable(AdId());
    HasAdTickets = ads.TakesTicket(AdId());
  }
  void Update() {
    UpdateAd();
    for (auto drawer : Drawers)
      for (auto thing : drawer->Things) thing->Update();
  }
  void PullOut(int index) {
    // Every drawer is set anew, so pulling one out pushes the others in.
    for (int i = 0; i < Drawers.Count(); ++i) Drawers[i]->IsOpen = i == index;
  }

  // A drawer may also come due while he waits for it.
  Task<> Look() {
    ReportOpening(*Event);
    // The wait is the loop's step, so the first round comes at once and a continue waits as well.
    for (;; co_await DelayReal(1)) {
      // Nothing opens behind another window or for a run that has moved on. The loop waits on
      // instead of ending, as the window may come to the front again.
      if (!IsActive() || Event != FindCabinet()) continue;
      UpdateAd();
      // Awaited, so the lesson and the notice come only after the drawers have opened.
      if (Event->HasNews()) co_await OpenDrawers();
      co_await Teach();
      TellOfEnd();
    }
  }
  // All that are due, one after the other.
  Task<> OpenDrawers() {
    // The count has to be read before and after RegisterViewTime, which changes it. With one open
    // and three due, before is 1 and open is 3, so the drawers with index 1 and 2 are shown in
    // turn.
    int before = Event->GetNumOpenedSectors();
    Event->RegisterViewTime();
    int open = Event->GetNumOpenedSectors();
    // Saved before the show, so drawers stay open even if the game is closed in the middle of it.
    Get<state::GameStateController>().Save("CuriosityDrawerOpened");
    std::vector<ui::Step> steps;
    for (int i = before; i < open; ++i) steps.push_back([this, i] { return OpenDrawer(i); });
    co_await DelayReal(.4);  // until the page is there
    co_await ui::ShowInTurn(std::move(steps));
    // Sets the final state for all open drawers, whatever the steps have shown.
    for (int i = 0; i < open; ++i) Drawers[i]->IsShut = false;
    PullOut(open - 1);
  }
  Task<> OpenDrawer(int index) {
    Drawers[index]->IsShut = false;
    PullOut(index);
    ui::SoundManager::PlayEffect("chest-open", ui::SoundChannelType::UI);
    co_await DelayReal(.8);
  }

  // Once, what tickets are for. Who has some knows it.
  Task<> Teach() {
    auto& data = Get<CuriosityData>();
    if (data.IsTutorialCompleted) co_return;
    auto* lessons = Find<ui::ITutorialController>();
    // Without a tutorial controller, or with tickets in the purse, the lesson is skipped but still
    // counts as done below.
    if (lessons && data.Tickets == 0) co_await lessons->Play("CuriosityStartTutorial");
    // Set only after the lesson, so one that was broken off is given again.
    data.IsTutorialCompleted = true;
    Get<state::GameStateController>().Save("CuriosityTutorial");
  }

  // Once, that it is the last day.
  void TellOfEnd() {
    auto left = Event->EndTime - Get<TimeProvider>().GetUtcTime();
    // A run without an end has to leave here, for its time left would be far below zero and look
    // like the last day.
    if (Event->EndTime < 0 || Event->IsEndNotificationShown) return;
    if (left >= Def<CuriosityEventDef>().EndNotificationDuration) return;
    Event->IsEndNotificationShown = true;
    ui::Make<CuriosityLastDayWindow>()->SetActive(true);
  }

  Task<> WatchAd() {
    if (!HasAd) co_return;
    // Cleared before the wait, so that a tap straight after the first finds no ad; Update works it
    // out afresh when this one is over.
    HasAd = false;
    co_await Get<ads::AdsController>().UsePlacement(AdId(),
                                                    model::ResourceChangedReason::GetCuriosityTicketsByAdTickets);
    Update();
  }

  // Look doesn't end by itself, so its task is held by the window and not detached.
  Task<> looking;
};
REFLECT(CuriosityEventWindow, ui::Window, Event, Tickets, Drawers, AdAmount, HasAd, HasAdTickets, OnTicketsClick,
        OnInfoButtonClick, MoreTickets, Paint)

// ---- at home ----

struct CuriosityScreenComponent : meta::EventButton<CuriosityEventData> {
  Property<bool> HasNews;
  Property<int> Tickets;  // where no news stands
  explicit CuriosityScreenComponent(std::shared_ptr<CuriosityEventData> run)
      : EventButton("CuriosityScreenComponent", std::move(run)) {
    Detach(KeepUpdating());
  }

private:
  Task<> KeepUpdating() {
    // A drawer comes due by the clock alone, so the button has to ask again each second.
    for (;; co_await DelayReal(1)) {
      HasNews = Event->HasNews();
      // Zero while there is news, so the button has only one of the two to show.
      Tickets = HasNews ? 0 : Get<CuriosityData>().Tickets.Value();
    }
  }

public:
  // As the last member it is destroyed first, before the properties that KeepUpdating writes to.
  Scope scope;
};
REFLECT(CuriosityScreenComponent, Context, Id, Event, HasNews, Tickets, OnEventButtonClick)
EVENT_BUTTON_OF(CuriosityScreenComponent, CuriosityEventData)

struct ShowCuriosityEventWindowActionDef : model::ShowWindowActionDef {
  std::string GetDescription() const override { return "Показать окно ивента Curiosity"; }
  std::shared_ptr<ui::Window> MakeWindow() const override {
    auto run = FindCabinet();
    if (!run) return nullptr;
    // One side is converted by hand, because pointers to two different windows have no common type
    // for the conditional.
    return run->IsStarted ? std::shared_ptr<ui::Window>(ui::Make<CuriosityEventWindow>())
                          : ui::Make<CuriosityStartWindowNew>();
  }
};
REFLECT(ShowCuriosityEventWindowActionDef, model::ActionDef)

// The cabinet has moved on. Tickets that were left are gold by now.
struct CuriosityEndedWindow : meta::EventEndWindow {
  explicit CuriosityEndedWindow(const std::string& eventId, const model::Rewards& left = {})
      : EventEndWindow(eventId, left, "UI/CuriosityEndedWindow/CuriosityEndedWindow") {}
};
REFLECT(CuriosityEndedWindow, meta::EventEndWindow)

struct ShowCuriosityEndedWindowActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Показывает окно завершения ивента Curiosity"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    if (!Get<CuriosityData>().IsEventEnding) co_return model::ActionResult::Skipped;
    bool isShown = false;
    // The flag doesn't say which cabinet has gone, so all records of this type are tried. Each
    // window is awaited before the next record's turn.
    for (auto& record : Get<live_events::EventsController>().GetRecordsOfType("CuriosityEventDef"))
      if (co_await meta::ShowSettled(
              record->Id, [id = record->Id](auto& left) { return ui::Make<CuriosityEndedWindow>(id, left); }))
        isShown = true;
    if (!isShown) co_return model::ActionResult::Skipped;  // tickets may become gold later
    // Cleared only after a window was shown; until then a later call of this action tries again.
    Get<CuriosityData>().IsEventEnding = false;
    co_return model::ActionResult::Completed;
  }
};
REFLECT(ShowCuriosityEndedWindowActionDef, model::ActionDef)

}  // namespace

REFLECT(CuriosityDrawer, Context, Name, OpenTime, Thing, IsShut, IsOpen, Things, Hint, OnClick)

CuriosityDrawer::CuriosityDrawer(const std::shared_ptr<CuriosityEventData>& run, int index)
    : Name(Format("event.{0}.drawer{1}", run->RecordDef->Id, index + 1)), OpenTime(run->GetSectorOpenTime(index)) {
  auto& rewards = run->Def().Rewards;
  // i is the place in the whole list of rewards, which Curiosity and PurchaseReward work with, and
  // not the place in this drawer.
  for (int i = 0; i < std::ssize(rewards); ++i) {
    if (rewards[i].SectorIdx != index) continue;
    Things.Add(std::make_shared<Curiosity>(run, i));
    // A picture has no Thing, so the first solid one is taken, and a drawer with nothing but
    // pictures stays without.
    if (Thing.empty()) Thing = Things[Things.Count() - 1]->Thing;
  }
}

void CuriosityDrawer::OnClick() {
  if (!IsShut) return Chosen();
  // Worked out at each tap, so the hint tells the time that is left now.
  auto left = platform::LocalizeDuration(OpenTime - Get<TimeProvider>().GetUtcTime(), {});
  Hint = std::make_shared<rewards::HelpHint>(Format(platform::Localize("event.CabinetOfNearly.locked"), left));
}

void CuriosityEventDef::Open(const std::shared_ptr<live_events::IEventData>& run) const {
  // When that window closes it sets the flag and calls Open again, which then gets past this line.
  if (!IsStarted(*run)) return ui::Make<CuriosityStartWindowNew>()->SetActive(true);
  // The cabinet may already be open, perhaps below other windows, and a second one would run its
  // own loop.
  if (!Get<ui::HistoryWindowManager>().GetWindow<CuriosityEventWindow>())
    ui::Make<CuriosityEventWindow>()->SetActive(true);
}

}  // namespace events
