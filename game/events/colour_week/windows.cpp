/*
 * Shows the colour week to the player: a start window, a page with the stages, a button on the
 * main screen and a window for new points. The start action sets IsStarted, and from then on
 * pictures count. After that the reward action compares Score with ShownScore, pays what filled
 * stages owe, saves, and only then plays the filling of the jar. It also completes the event once
 * its last stage is full.
 */
#include "engine/async/waits.h"
#include "game/analytics/resources.h"
#include "game/events/colour_week/colour_week.h"
#include "game/library/library_window.h"
#include "game/live_events/events_controller.h"
#include "game/meta/events/event_window.h"
#include "game/meta/main_screen/event_button.h"
#include "game/model/show_window.h"
#include "game/platform/localization.h"
#include "game/rewards/reward_windows.h"
#include "game/state/game_state_controller.h"

// Each colour has views of its own, such as Red/UI/CascadeEventWindow: a line that names the colour.
namespace events {
namespace {

// The name of the colour is the folder: for a red week CascadeStartWindow becomes
// Red/UI/CascadeStartWindow.
std::string ViewOf(const std::string& name, const CascadeEventData* week) {
  return week ? std::string(NameOf(week->Palette())) + "/UI/" + name : "";
}

struct ColourWindow : meta::EventWindow<CascadeEventData> {
  explicit ColourWindow(const std::string& name)
      : EventWindow(ViewOf(name, meta::FindEvent<CascadeEventData>().get())) {}
  void Paint() {
    library::ShowLibrary();
    Destroy();
  }
};

struct CascadeStartWindow : ColourWindow {
  std::string Score, Reward = "Items/Present", Amount;  // of the present stage: "3/20", and what it will bring

  CascadeStartWindow() : ColourWindow("CascadeStartWindow") {
    Score = std::to_string(Event->CurrentScore) + "/" + std::to_string(Event->Stage().ScoreRequired);
    // The last stage brings several things, which one icon and amount can't tell, so the general
    // picture of a present stays.
    if (Event->IsAtLast()) return;
    ui::Given next(Event->Stage().Reward);
    Reward = next.Icon;
    Amount = next.AmountText;
  }
};
REFLECT(CascadeStartWindow, ui::Window, Event, Score, Reward, Amount, Paint)

// ---- the page ----

struct Stage : Context {
  float Share;
  bool IsTaken;
  Collection<ui::Given> Presents;
  // A share of 1 is what marks a stage as taken, so whoever makes one must pass exactly 1 or more
  // for a filled stage.
  Stage(float share, const CascadeStageDef& def) : Share(share), IsTaken(share >= 1) {
    for (auto* reward : model::Unpack({def.Reward})) Presents.Add(std::make_shared<ui::Given>(Clone(*reward)));
  }
};
REFLECT(Stage, Context, Share, IsTaken, Presents)

struct CascadeEventWindow : ColourWindow {
  // Event belongs to the base, which is built before these members, so it can be read here.
  int Found = Event->Score(), Most = Event->MaxScore();
  Collection<Stage> Stages;

  CascadeEventWindow() : ColourWindow("CascadeEventWindow") {
    int filled = Event->FilledStages();
    for (int i = 0; auto& stage : Event->Stages()) {
      // Used only for the stage being filled. Without the casts 5 of 30 would be 0 instead of
      // about .17.
      float now = static_cast<float>(Event->CurrentScore) / static_cast<float>(stage.ScoreRequired);
      // With 5 points in the third stage the shares are 1, 1 and .17. When the last one is full,
      // filled equals the number of stages and each share is 1.
      Stages.Add(std::make_shared<Stage>(i < filled ? 1 : i == filled ? now : 0, stage));
      ++i;
    }
  }
  void ShowInfo() { ui::Window::Open("CascadeStartWindow"); }
};
REFLECT(CascadeEventWindow, ui::Window, Event, Found, Most, Stages, Paint, ShowInfo)

// ---- at home ----

struct CascadeScreenComponent : meta::EventButton<CascadeEventData> {
  // Differs from CascadeEventData::MaxScore, which adds up all stages.
  Property<int> MaxScore;        // of the present stage
  Property<std::string> Reward;  // that it will bring: a picture

  explicit CascadeScreenComponent(const std::shared_ptr<CascadeEventData>& week)
      : EventButton("CascadeScreenComponent", week) {
    TemplatePath = ViewOf(Id, week.get());
    // The subscription reports later changes, so ShowStage is also called once below for the stage
    // the week is in now.
    nextStage = week->CurrentStage.OnChange.Subscribe([this] { ShowStage(); });
    ShowStage();
  }

private:
  void ShowStage() {
    MaxScore = Event->Stage().ScoreRequired;
    Reward = Event->IsAtLast() ? "Icons/gift" : ui::Given(Event->Stage().Reward).Icon;
  }
  Subscription nextStage;
};
REFLECT(CascadeScreenComponent, Context, Id, Event, MaxScore, Reward, OnEventButtonClick)
EVENT_BUTTON_OF(CascadeScreenComponent, CascadeEventData)

struct ShowCascadeStartWindowDef : model::ShowWindowActionDef {
  std::string GetDescription() const override { return "Показать окно старта каскадного ивента"; }
  std::shared_ptr<ui::Window> MakeWindow() const override {
    auto week = meta::FindEvent<CascadeEventData>();
    // A week that is started already gives no window, so the start is announced once.
    if (!week || week->IsStarted || week->IsEnded) return nullptr;
    // Set and saved before the window is made: if the game is cut off while it is open, the week
    // still counts as started.
    week->IsStarted = true;
    Get<state::GameStateController>().Save("CascadeStarted");
    return ui::Make<CascadeStartWindow>();
  }
};
REFLECT(ShowCascadeStartWindowDef, model::ActionDef)

// What pictures have brought: the jar fills, and what is full gives its present. All of it is the player's already.
struct CascadeRewardWindow : ui::GiveWindow {
  std::string Points;
  Property<int> Found;
  int Most;
  bool HasRewards;

  CascadeRewardWindow(const CascadeEventData& week, int before, const model::Rewards& rewards)
      : GiveWindow(ViewOf("CascadeRewardWindow", &week), rewards),
        Points("+" + std::to_string(week.Score() - before)),
        Found(before),
        Most(week.MaxScore()),
        HasRewards(!rewards.empty()),
        score(week.Score()) {}
  void OnActivated() override {
    GiveWindow::OnActivated();
    // Once the jar has reached the score, a later activation doesn't start the filling again.
    if (Found != score) Detach(Fill());
  }

private:
  Task<> Fill() {
    co_await Delay(.5);
    Found = score;
    // With rewards the window stays until the player collects them. Without any it closes by
    // itself a little later.
    if (HasRewards) co_return;
    co_await Delay(1.4);
    Destroy();
  }
  const int score;
};
REFLECT(CascadeRewardWindow, ui::Window, Points, Found, Most, HasRewards, Rewards, Collect)

struct ShowCascadeRewardDef : model::ActionDef {
  std::string GetDescription() const override { return "Показать начисление награды за каскадное событие"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    auto week = FindColourWeek();
    // Has to be decided before Show, which brings ShownScore up to Score: asked afterwards, it
    // would be false.
    bool isNews = week && week->Score() != week->ShownScore;
    if (isNews) co_await Show(week);
    // A full one is over, also when the game was cut off at its last present.
    auto& events = Get<live_events::EventsController>();
    // Asked after the window has closed, because the week may have ended in the meantime. Rewards
    // have been taken by then, which TryCompleteEvent of the event requires.
    if (week && week->IsFull() && events.IsRunning(*week)) co_await events.TryCompleteEvent(week->RecordDef->Id);
    co_return isNews ? model::ActionResult::Completed : model::ActionResult::Skipped;
  }

private:
  static Task<> Show(std::shared_ptr<CascadeEventData> week) {
    // Read before ShownScore is overwritten below, as the window needs the old score to start
    // from.
    int before = week->ShownScore;
    model::Rewards rewards;
    for (auto* reward : model::Unpack(week->TakeRewards())) rewards.push_back(Clone(*reward));
    week->ShownScore = week->Score();
    Get<model::RewardsController>().ApplyAll(rewards, model::ResourceChangedReason::CascadeStepComplete);
    // Stands between giving and showing: with the paid stages, the shown score and the rewards
    // saved together, a cut during the animation loses only the animation.
    Get<state::GameStateController>().Save("CascadeRewards", true);
    auto window = ui::Make<CascadeRewardWindow>(*week, before, rewards);
    window->SetActive(true);
    co_await window->WhenDestroyed();
  }
};
REFLECT(ShowCascadeRewardDef, model::ActionDef)

}  // namespace
}  // namespace events
