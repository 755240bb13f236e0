/*
 * Adds words that lessons can use for their variables, the mascot, the player's goods, pictures,
 * scenes and windows. Each constant enters itself in the list of words when it is built, and what
 * its function returns decides how long it lasts: nothing is done at once, a task is waited for, a
 * subscription lives as long as the state. Waiting words may be cut off when their state is left,
 * so what they change is put back by destructors. An exception in a waiting word is logged by the
 * run and ends the lesson with "later".
 */
#include "engine/async/waits.h"
#include "engine/core/format.h"
#include "game/ads/ads_controller.h"
#include "game/analytics/resources.h"
#include "game/levels/levels_provider.h"
#include "game/levels/story_levels.h"
#include "game/library/story_controller.h"
#include "game/library/thematic_game_mode.h"
#include "game/meta/launch/loading_screen.h"
#include "game/meta/main_screen/main_screen.h"
#include "game/meta/mascot/mascot.h"
#include "game/model/actions.h"
#include "game/model/resources.h"
#include "game/model/subscription.h"
#include "game/platform/asset_service.h"
#include "game/platform/localization.h"
#include "game/play/booster_model.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/story/quests/quest_player.h"
#include "game/story/scenes/scenario_player.h"
#include "game/story/tutorial/lesson_run.h"
#include "game/story/tutorial/lesson_word.h"
#include "game/story/tutorial/tutorial_controller.h"
#include "game/ui/sound/sound_manager.h"
#include "game/world/camera/world_camera.h"

// Words about the lesson itself, the one who speaks, and the game around both.
namespace story {
namespace {

using model::ResourceType, model::ResourceChangedReason;

// ---- the lesson ----

const LessonWord equals("if >Variable is Value", [](LessonCall call) -> Task<> {
  // `is` fills place 1 itself, so the value is at 2. This is asked once, when the line begins: a
  // variable that changes later isn't noticed. If the values differ, the line waits until another
  // one leads out of the state. A variable that was never set counts as empty.
  if (call.Run.Variables[call.Get(0)] != call.Get(2)) co_await Completion<>();  // never
});
// The first value stays a name because of its `>`, while the second is filled before it comes
// here: with Region at 7, "set Place {Region}" stores "7".
const LessonWord set("set >Variable Value", [](LessonCall call) { call.Set(0, call.Get(1)); });
// The sum is stored as text like any variable, so "sum 2 3 Total" puts "5" into Total. An empty
// value counts as 0.
const LessonWord sum("sum One Other >Result",
                     [](LessonCall call) { call.Set(2, std::to_string(call.Get<int>(0) + call.Get<int>(1))); });
// Divides as floats, so 7 by 2 gives 3.5 and not 3.
const LessonWord divide("divide Value By >Result",
                        [](LessonCall call) { call.Set(2, ToText(call.Get<float>(0) / call.Get<float>(1))); });

const LessonWord learned("learned Tutorial",
                         [](LessonCall call) { Get<TutorialController>().FinishTutorial(call.Get(0)); });
const LessonWord start("start Tutorial",
                       [](LessonCall call) { Get<TutorialController>().TryPlaySpecificTutorial(call.Get(0)); });

// Counted when the state is left, not when it begins. The run clears its next state only after the
// old one has ended, so IsLeaving still tells here whether the lesson goes on or was cut off.
const LessonWord step("step", [](LessonCall) {
  return Afterwards([] {
    auto* tutorials = Find<TutorialController>();
    auto* run = tutorials ? tutorials->GetRun() : nullptr;
    if (run && run->IsLeaving()) tutorials->RegisterTutorialStep();
  });
});

// ---- the one who speaks ----

const LessonWord speaks("speaks Who Words ? Where", [](LessonCall call) {
  // Localized first and filled afterwards, since the translated text is what holds names in
  // braces. Without a place, somebody new comes at the left and whoever speaks already stays put.
  call.Run.Speak(call.Get(0), Fill(platform::Localize(call.Get(1)), call.Run.Variables), call.Get(2));
});
// Who is there already says something more.
const LessonWord say("say ? Words", [](LessonCall call) {
  auto words = call.Get(0);
  // Without words there is no key to look up, and the empty text is passed on as it is.
  Get<meta::IMascot>().Say(words.empty() ? "" : Fill(platform::Localize(words), call.Run.Variables));
});
const LessonWord goes("mascot goes Where",
                      [](LessonCall call) { Get<meta::IMascot>().SetAlignment(call.Get<meta::MascotAlignment>(0)); });
const LessonWord does("mascot does Animation",
                      [](LessonCall call) { Get<meta::IMascot>().PlayAnimation(call.Get<meta::MascotAnimation>(0)); });
const LessonWord bubble("mascot bubble Alignment",
                        [](LessonCall call) { Get<meta::IMascot>().SetBubbleAlignment(call.Get<float>(0)); });
const LessonWord off("mascot off", [](LessonCall) { Get<meta::IMascot>().Hide(); });
const LessonWord shifts("mascot shifts Left Center Right", [](LessonCall call) {
  // The alignments run from -1 for left to 1 for right, hence `i - 1`: the first value goes to the
  // left, the second to the centre.
  for (int i : {0, 1, 2})
    Get<meta::IMascot>().ApplyModification(
        std::make_shared<meta::PositionMascotModification>(meta::MascotAlignment(i - 1), call.Get<float>(i)));
  return Afterwards([] {
    // The mascot may be gone by the time the state ends, so it is looked for and not demanded.
    if (auto* mascot = Find<meta::IMascot>()) mascot->RemoveModifications();
  });
});
// Late in the month the calendar fills up.
const LessonWord aside("mascot aside", [](LessonCall) {
  // The day begins at the ninth character of the date.
  auto day = Get<levels::LevelsProvider>().GetCurrentDateString(true).substr(8);
  if (Parse<int>(day) >= 28) Get<meta::IMascot>().SetAlignment(meta::MascotAlignment::Left);
});

// ---- what the player has ----

const LessonWord give("give Resource Amount", [](LessonCall call) {
  Get<model::ResourcesController>().Add(call.Get<ResourceType>(0), call.Get<int>(1), ResourceChangedReason::Tutorial);
});
const LessonWord ensure("ensure Resource Amount", [](LessonCall call) {
  Get<model::ResourcesController>().Charge(call.Get<ResourceType>(0), call.Get<int>(1),
                                           ResourceChangedReason::Tutorial);
});
// "give" fits such a line as well, but the longest name that fits is taken.
const LessonWord giveBooster("give booster Booster Amount", [](LessonCall call) {
  Get<play::BoostersData>().GetBooster(call.Get<play::BoosterType>(0)).Add(call.Get<int>(1));
});
const LessonWord ensureBooster("ensure booster Booster Amount", [](LessonCall call) {
  auto& booster = Get<play::BoostersData>().GetBooster(call.Get<play::BoosterType>(0));
  // With 5 wanted and 3 there, 2 are added; with 7 there, nothing is taken away.
  if (int missing = call.Get<int>(1) - booster.Amount; missing > 0) booster.Add(missing);
});
const LessonWord allowAd("allow ad Placement",
                         [](LessonCall call) { Get<ads::AdsController>().ClearLimitation(call.Get(0)); });
// Nothing is undone when the state ends: the limitation outlasts this line until something clears
// it.
const LessonWord pauseAd("pause ad Placement",
                         [](LessonCall call) { Get<ads::AdsController>().SetLimitation(call.Get(0)); });

// ---- pictures and scenes ----

Task<> Hear(Event<const play::EndGameResult&>& event) {
  // The handler holds a copy of `done`, and completing it wakes the wait on this one. `heard` must
  // stay a local: the subscription has to last until the event comes, and goes with the task if
  // the state is left earlier.
  Completion<> done;
  auto heard = event.Subscribe([done](auto&) { done.Complete(); });
  co_await done;
}
const LessonWord leaves("leaves", [](LessonCall) { return Hear(Get<play::LobbyController>().OnGameUnloading); });
// This event hands its listeners nothing, so Hear, which expects a result, doesn't fit it.
const LessonWord restarts("restarts", [](LessonCall) -> Task<> {
  Completion<> done;
  auto heard = Get<play::LobbyController>().OnGameReloading.Subscribe([done] { done.Complete(); });
  co_await done;
});

// Over when it can be painted; at once when one is open already.
Task<> StartPicture(std::function<std::shared_ptr<play::IGameMode>()> mode) {
  auto& lobby = Get<play::LobbyController>();
  // `mode` isn't called in this case, so no new game mode is made.
  if (lobby.IsInGame()) co_return;
  bool isStarted = false;
  // Subscribed before the start, or a picture that starts within the call would be missed.
  auto started = lobby.OnGameStarted.Subscribe([&isStarted] { isStarted = true; });
  try {
    // `mode()` is called inside the try, so a picture that can't be found also takes the loading
    // screen away.
    lobby.StartGame(play::GameModeLauncher(mode()));
    // The second condition ends the wait when the lobby gives up; otherwise the lesson would hang
    // here.
    co_await Until([&] { return isStarted || !lobby.IsInGame(); });
    if (!isStarted) throw std::runtime_error("the picture can't be shown");
  } catch (...) {
    Get<meta::LoadingScreen>().SetState(meta::LoadingScreenState::Hidden);  // then the player is at home
    // Passed on so that the run logs the line and leaves the lesson for later.
    throw;
  }
}
const LessonWord nextPicture("next picture", [](LessonCall) {
  return StartPicture([] { return Get<levels::StoryLevelsController>().CreateMode(); });
});
const LessonWord themePicture("theme picture Picture", [](LessonCall call) {
  // The name is copied, because `call` is gone when the task goes on after this function has
  // returned.
  return StartPicture([id = call.Get(0)] {
    auto* level = Get<library::PineStoryController>().GetDef().FindLevel(id);
    if (!level) throw std::runtime_error("there is no picture " + id);
    // A picture without a topic is placed under Nature.
    return std::make_shared<library::PineThematicGameMode>(
        *level, library::ThematicPlace{.Topic = level->GetTopic().value_or(model::LevelTopic::Nature)});
  });
});

const LessonWord playScene("play scene Scene", [](LessonCall call) -> Task<> {
  struct Playing {
    // Runs too when the task is stopped halfway, so a scene doesn't play on after its state was
    // left.
    ~Playing() {
      if (auto* player = Find<ScenarioPlayer>(); player && player->IsPlaying()) player->Stop();
    }
  } playing;
  Completion<> ended;
  // How the scene ended makes no difference: the word is over either way.
  Get<ScenarioPlayer>().Play(call.Get(0), [ended](bool) { ended.Complete(); });
  co_await ended;
});

// A small film of its own: a view with a timeline, without the game's sounds and what the player has at home.
const LessonWord playClip("play clip View", [](LessonCall call) -> Task<> {
  // Holds what has to be put back, however the clip ends. The destructor removes the clip and
  // shows the home again; the sounds return after that, as members go last.
  struct Stage {
    ui::Mute mute;
    Ref<Node> clip;
    Stage() { SetHome(false); }
    ~Stage() {
      if (clip) clip->Destroy();
      SetHome(true);
    }
    static void SetHome(bool isSeen) {
      if (auto* home = Find<meta::MainScreen>()) home->SetVisible(isSeen, meta::MainScreenElementType::All);
    }
  } stage;
  // Loaded after the guard is in place, so a view that fails to load still brings the home back.
  stage.clip = &platform::AssetService::GetAssetInstanceSync(call.Get(0), &call.Run.Stage());
  // A view without a timeline is over at once and is removed again.
  if (auto* timeline = stage.clip->GetBelow<TimelinePlayer>()) co_await timeline->Play();
});

// "open DashboardWindow"
const LessonWord open("open Window", [](LessonCall call) { ui::Window::Open(call.Get(0)); });
const LessonWord openSubscription("open subscription", [](LessonCall) {
  auto* subscription = model::FindSubscription();
  // Somebody who has subscribed already sees no window, and the lesson simply goes on.
  if (subscription && !subscription->HasSubscription()) subscription->ShowSubscriptionWindow("Tutorial");
});

const LessonWord openThemes("open themes", [](LessonCall) {
  library::ShowPineWindow([](auto& window) { window.GoToPage(library::PinePageType::Thematic); });
});

// "run ShowNewBooster BoosterType=Brush Amount=2": whatever the queue between pictures can do.
const LessonWord run("run Action", [](LessonCall call) -> Task<> {
  // "ShowNewBooster" looks for the type ShowNewBoosterActionDef.
  auto* type = FindType<model::ActionDef>(call.Get(0) + "ActionDef");
  if (!type || !type->make) throw std::runtime_error("there is no action " + call.Get(0));
  model::Action action(static_cast<model::ActionDef*>(MakeAs(*type, typeid(model::ActionDef))));
  // The line's other settings become fields of the action, read from text by the type of each
  // field. An unknown name throws before anything is carried out.
  for (auto& [name, value] : call.More) {
    auto* field = type->FindField(name);
    if (!field) throw std::runtime_error(call.Get(0) + " has no " + name);
    // The field's place is counted from the start of the whole object, which this cast gives; a
    // pointer to a base class might point elsewhere.
    Parse(*field->type, field->In(dynamic_cast<void*>(action.get())), value);
  }
  co_await action->Execute(nullptr);
});

const LessonWord storyRests("story rests", [](LessonCall) -> Task<> {
  // Over at once when no quest is playing.
  co_await Until([] { return !Get<QuestPlayer>().IsPlaying(); });
});

const LessonWord holdCamera("hold camera", [](LessonCall) {
  struct Held : Subscription::Slot {
    // Taken as soon as the slot is made, and given back in End, even if something still holds the
    // slot then.
    std::optional<world::WorldLock> lock{std::in_place};
    void End() override { lock.reset(); }
  };
  return Subscription(std::make_shared<Held>());
});

}  // namespace
}  // namespace story
