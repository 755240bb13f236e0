/*
 * Chooses, plays and records tutorials. The Try methods, Play, PlayBefore and Announce all end in
 * TryPlayAnyTutorial, which detaches Run for the first tutorial that fits; Run holds the playing
 * state, awaits the lesson, saves its outcome and then announces a moment that had to wait.
 * PlayFsm goes past all this and plays a bare lesson without recording it. The second half ties
 * this to the launch of the game, where a new player is led straight into the first picture, and
 * to scenes, actions and restrictions.
 */
#include "game/story/tutorial/tutorial_controller.h"

#include "engine/async/waits.h"
#include "engine/motion/timeline.h"
#include "game/analytics/analytics.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/levels/story_levels.h"
#include "game/library/library_controller.h"
#include "game/meta/launch/launch_screen.h"
#include "game/model/actions.h"
#include "game/model/continual_queue.h"
#include "game/model/sections.h"
#include "game/play/loading_screen.h"
#include "game/story/scenes/clips.h"
#include "game/ui/windows/back_button.h"
#include "game/ui/windows/hint_manager.h"

namespace story {

REFLECT(TutorialDef, void, Id, Fsm, Restriction, Tags)
REFLECT(TutorialsDef, void, Tutorials, Newcomer)
SECTION(TutorialsDef, "Tutorials")
REFLECT(TutorialsData, Context, CompletedTutorials)
SAVED_SECTION(TutorialsData, "Tutorials")
SERVICE(TutorialController)
SERVICE(ui::ITutorialController, [] { return static_cast<ui::ITutorialController*>(&Get<TutorialController>()); })

static const char* const NonePlays = "[TutorialController] Нет текущего туториала";

namespace {

struct TutorialStartedEvent {
  std::string TutorialId;
};
REFLECT(TutorialStartedEvent, void, TutorialId)
struct TutorialStepEvent {
  std::string TutorialId;
  int Step = 0;
};
REFLECT(TutorialStepEvent, void, TutorialId, Step)
struct TutorialCompletedEvent {
  std::string TutorialId;
};
REFLECT(TutorialCompletedEvent, void, TutorialId)

// While somebody is taught, the back key and hints rest.
struct Quiet {
  ui::BackButtonLock lock;
  Quiet() { SetHints(false); }
  ~Quiet() { SetHints(true); }
  static void SetHints(bool areOn) {
    if (auto* hints = Find<ui::HintManager>()) hints->SetEnabled(areOn);
  }
};

}  // namespace

// ---- which one ----

// Empty when it is learned, or not the time for it.
Asset<Lesson> TutorialController::FindAppropriate(const TutorialDef& tutorial) const {
  // The script is loaded only once the tutorial is unlearned and its own restriction passes; the
  // lesson's conditions can be asked only after that. A script that can't be loaded is logged and
  // counts as not fitting.
  if (IsPlayed(tutorial.Id) || !IsPasses(tutorial.Restriction)) return {};
  auto lesson = LoadNow<Lesson>(tutorial.GetScript());
  if (!lesson) Console::Error("There is no lesson " + tutorial.GetScript());
  return lesson && IsPasses(lesson->Conditions) ? lesson : Asset<Lesson>();
}

// The order in def decides: the first that fits and passes the filter is played, and an empty
// filter accepts everything. Nothing happens while another plays.
void TutorialController::TryPlayAnyTutorial(const Filter& filter, const Variables& variables) {
  if (IsPlaying()) return;
  for (auto& tutorial : def.Tutorials)
    if (auto lesson = FindAppropriate(tutorial); lesson && (!filter || filter(tutorial, *lesson)))
      return Detach(Run(tutorial, lesson, variables));
}

void TutorialController::TryPlaySpecificTutorial(std::string_view id) {
  // The filter keeps only a view of id, which is enough because it is used up before this call
  // returns.
  TryPlayAnyTutorial([id](auto& tutorial, auto&) { return tutorial.Id == id; });
}

// An empty id asks whether any tutorial would fit.
bool TutorialController::IsAppropriate(std::string_view id) const {
  return std::ranges::any_of(
      def.Tutorials, [&](auto& tutorial) { return (id.empty() || tutorial.Id == id) && FindAppropriate(tutorial); });
}

void TutorialController::Announce(const std::string& moment, const Variables& variables) {
  if (!AreOn) return;
  // Only the latest moment is kept: if "A" and then "B" are announced during a lesson, B alone is
  // tried after it.
  if (IsPlaying()) {
    waiting = {moment, variables};
    return;
  }
  TryPlayAnyTutorial([&](auto&, auto& lesson) { return lesson.Moment == moment; }, variables);
}

Task<> TutorialController::Play(std::string id) {
  if (AreOn) TryPlaySpecificTutorial(id);
  // Waits for whatever is playing, so when another tutorial was already running, this returns
  // after that one. If nothing has started, it returns at once.
  co_await Until([this] { return !IsPlaying(); });
}

bool TutorialController::PlayBefore(const std::string& tag) {
  if (!AreOn || IsPlaying()) return false;
  TryPlayAnyTutorial([&](auto& tutorial, auto& lesson) {
    return std::ranges::count(tutorial.Tags, tag) > 0 || std::ranges::count(lesson.Tags, tag) > 0;
  });
  // True only when this call has started a lesson, since one that was already running returned
  // false above. It relies on Run taking its Playing hold before it first waits.
  return IsPlaying();
}

// ---- playing ----

Task<> TutorialController::Run(TutorialDef tutorial, Asset<Lesson> lesson, Variables variables) {
  // Takes its parameters by value because it is detached and outlives its caller. Its holds are
  // taken before the first wait, so callers see at once that a lesson plays.
  auto savingLock = state.Lock(tutorial.Id);
  auto isPlaying = Playing.Hold();
  std::optional<Quiet> quiet(std::in_place);
  playing = tutorial.Id;
  step = 0;
  run.emplace(std::move(lesson), variables);
  analytics::Send(TutorialStartedEvent{.TutorialId = playing}, {.Attribution = {.Token = "tutbeg"}});
  auto how = co_await run->Play();
  run.reset();
  // Only "done" counts as learned. After any other ending the tutorial stays out of the completed
  // list and can be chosen again.
  if (how == "done") MarkCompleted(playing);
  else waiting.reset();  // whoever has left a picture isn't called back into it
  playing.clear();
  // The completed list is settled and the lock given back before the save is asked for, so that
  // the save holds the outcome.
  savingLock.End();
  state.Save((how == "done" ? "TutorialCompleted:" : "TutorialAborted:") + tutorial.Id, true);
  quiet.reset();
  isPlaying.End();
  co_await NextFrame();  // in which all of it is saved: the next lesson keeps others from it
  // Another lesson may have begun during that frame. Then waiting is left alone, and that lesson's
  // own Run deals with it.
  if (IsPlaying()) co_return;
  // Emptied before announcing, so the moment is tried once and isn't repeated after the lesson it
  // may start.
  if (auto next = std::exchange(waiting, {})) Announce(next->name, next->variables);
}

void TutorialController::MarkCompleted(const std::string& id) {
  analytics::Send(TutorialCompletedEvent{.TutorialId = id}, {.Attribution = {.Token = "tutend"}});
  // The event goes out on each call, but an id enters the list only once.
  if (!IsPlayed(id)) data.CompletedTutorials.push_back(id);
}

// Only tells the lesson to leave; the clearing and saving happen in Run when Play returns. A
// lesson of PlayFsm isn't held in run and can't be ended here.
void TutorialController::End(const std::string& how) {
  if (!run) throw std::logic_error(NonePlays);
  run->Leave(how);
}

// Marks a tutorial as learned without playing it, as "watch colours" does when the player needs no
// teaching. A running lesson isn't touched.
void TutorialController::FinishTutorial(const std::string& id) {
  MarkCompleted(id);
  state.Save("TutorialCompleted:" + id, true);
}

void TutorialController::RegisterTutorialStep() {
  if (!run) throw std::logic_error(NonePlays);
  // Run sets step to 0, so the first step reported is 1.
  analytics::Send(TutorialStepEvent{.TutorialId = playing, .Step = ++step}, {.Attribution = {.Token = "tutstp"}});
}

Task<> TutorialController::PlayFsm(std::string path) {
  auto script = LoadNow<Lesson>(path);
  if (!script) co_return;  // the log says so
  // Declared before the lesson, so it is destroyed after it, and quiet lasts until the lesson is
  // gone.
  Quiet quiet;
  LessonRun own(script, {});
  co_await own.Play();
}

// ---- when they begin ----

AT(Init, After("RequiredResources"), "Lessons",
   [] { Get<ui::ITutorialController>(); })  // others look for it from now on

// A new player comes from the launch screen straight into a picture: the curtain closes over the one and opens on the
// other.
static const char* const First = "StartTutorial";

static Task<> CloseCurtain() {
  co_await Until([] {
    // A launch screen that is absent, destroyed or merely inactive counts as gone, so the curtain
    // closes in each case.
    auto* launch = Find<meta::LaunchScreen>();
    return !launch || launch->IsDestroyed() || !launch->IsActive();
  });
  Get<play::LoadingScreen>().SetState(play::LoadingScreenState::Visible);
}
// The first picture counts as begun until it is finished: whoever knows already how one paints, and has left, goes on
// with it.
static bool BeginsInPicture() {
  auto& story = Get<levels::StoryLevelsController>();
  // All have to hold: tutorials are on, the story isn't over, its next level is the first, and no
  // picture in the library is completed.
  return ui::ITutorialController::AreOn && !story.IsOver() && story.GetNextPlayingLevelIdx() == 0 &&
         Get<library::PineStoryController>().GetNumCompletedLevels() == 0;
}
AT(Init, After("MainScreen"), "FirstPicture", [] {
  if (BeginsInPicture() && Find<meta::LaunchScreen>()) Detach(CloseCurtain());
})
static Task<> OpenPicture() {
  // Held until the lesson has ended, as the local lives in the coroutine's frame across the wait.
  auto othersWait = Get<model::ContinualQueueWatcher>().IsBusy.Hold();  // nobody greets him at home on the way
  co_await Get<TutorialController>().PlayFsm("Lessons/FirstPicture");
}
AT(Prepare, After("DressingGame"), "FirstPicture", [] {
  if (!ui::ITutorialController::AreOn) return;
  bool begins = BeginsInPicture();  // progress from elsewhere may have come meanwhile
  using enum play::LoadingScreenState;
  // Set either way: if the answer has changed since the curtain was closed, Hidden opens it again.
  Get<play::LoadingScreen>().SetState(begins ? Visible : Hidden);
  if (!begins) return;
  auto& tutorials = Get<TutorialController>();
  tutorials.TryPlaySpecificTutorial(First);
  // When StartTutorial is learned already or doesn't fit, nothing plays, and the bare lesson opens
  // the picture instead.
  if (!tutorials.IsPlaying()) Detach(OpenPicture());
})

AT(StartCore, AfterAll, "Lessons", [] { Get<TutorialController>().Announce("PictureOpens"); })

// "> tutorial HoldTutorial" in a scene; "> tutorial" is any that fits.
struct CheckTutorialBehaviour : TimelineClip {
  std::string Id;
  // Doesn't wait: the scene goes on beside the lesson, and nothing new starts if one is playing.
  void OnPlay() override {
    auto& tutorials = Get<TutorialController>();
    if (Id.empty()) tutorials.TryPlayAnyTutorial();
    else tutorials.TryPlaySpecificTutorial(Id);
  }
};
REFLECT(CheckTutorialBehaviour, TimelineClip, Id)

// "> play RegisterTutorialStep" in the scene of a lesson: so far the player has come.
struct RegisterTutorialStepBehaviour : SignalBehaviour {
  void ExecuteImpl() override {
    auto& tutorials = Get<TutorialController>();
    // Without this check a scene played outside a lesson would run into the exception of
    // RegisterTutorialStep.
    if (tutorials.IsPlaying()) tutorials.RegisterTutorialStep();
  }
};
REFLECT(RegisterTutorialStepBehaviour, SignalBehaviour)

struct PlayTutorialActionDef : model::ActionDef {
  std::string TutorialId, TutorialTag;

  std::string GetDescription() const override {
    if (!TutorialId.empty()) return "Проиграть туториал " + TutorialId;
    if (!TutorialTag.empty()) return "Проиграть первый туториал с тэгом " + TutorialTag;
    return "Проиграть первый подходящий туториал";
  }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    auto& tutorials = Get<TutorialController>();
    tutorials.TryPlayAnyTutorial([this](auto& tutorial, auto& lesson) {
      // The id goes before the tag. With neither, the first tutorial that fits is taken; a tag may
      // stand on the tutorial or on its lesson.
      if (!TutorialId.empty()) return tutorial.Id == TutorialId;
      return TutorialTag.empty() || std::ranges::count(tutorial.Tags, TutorialTag) > 0 ||
             std::ranges::count(lesson.Tags, TutorialTag) > 0;
    });
    // Skipped means that nothing fitted. If another lesson was playing already, the action waits
    // for that one and reports Completed.
    if (!tutorials.IsPlaying()) co_return model::ActionResult::Skipped;
    co_await Until([&tutorials] { return !tutorials.IsPlaying(); });
    co_return model::ActionResult::Completed;
  }
};
REFLECT(PlayTutorialActionDef, model::ActionDef, TutorialId, TutorialTag)

struct PlayFsmActionDef : model::ActionDef {
  std::string Path;
  std::string GetDescription() const override { return "Проигрывает FSM по пути " + Path; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    // PlayFsm returns quietly when there is no lesson at Path, so the action is Completed then,
    // too.
    co_await Get<TutorialController>().PlayFsm(Path);
    co_return model::ActionResult::Completed;
  }
};
REFLECT(PlayFsmActionDef, model::ActionDef, Path)

struct IsTutorialPlayingRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override { return Get<TutorialController>().IsPlaying(); }
};
REFLECT(IsTutorialPlayingRestrictionDef, model::RestrictionDef)

struct TutorialCompletedRestrictionDef : model::RestrictionDef {
  std::string TutorialId;
  bool IsPasses() const override { return Get<TutorialController>().IsPlayed(TutorialId); }
};
REFLECT(TutorialCompletedRestrictionDef, model::RestrictionDef, TutorialId)

}  // namespace story
