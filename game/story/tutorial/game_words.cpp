/*
 * Gives the player things, and leads a lesson through pictures, scenes, windows and queue actions.
 * The words reach the game through its services and hold no state of their own between lines.
 * Those that lead somewhere are tasks that end when the place is reached or the show is over, with
 * cleanup tied to locals so that it also happens when an exception ends the task. An impossible
 * request, such as an unknown picture or action, throws.
 */
#include "engine/async/waits.h"
#include "game/ads/ads_controller.h"
#include "game/analytics/resources.h"
#include "game/foundation/scene_utils.h"
#include "game/levels/story_levels.h"
#include "game/library/library_controller.h"
#include "game/library/thematic_game_mode.h"
#include "game/meta/main_screen/main_screen.h"
#include "game/model/actions.h"
#include "game/model/economy/resources.h"
#include "game/model/economy/subscription.h"
#include "game/model/variables.h"
#include "game/platform/asset_service.h"
#include "game/play/booster_model.h"
#include "game/play/loading_screen.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/story/quests/quest_player.h"
#include "game/story/scenes/scenario_player.h"
#include "game/story/tutorial/lesson_run.h"
#include "game/story/tutorial/lesson_word.h"
#include "game/ui/sound/sound_manager.h"
#include "game/world/camera/world_camera.h"

// Words about what the player has, and about the pictures and scenes to which a lesson leads.
namespace story {
namespace {

using model::ResourceType, model::ResourceChangedReason;

// ---- what the player has ----

const LessonWord give("give Resource Amount", [](LessonCall call) {
  Get<model::ResourcesController>().Add(call.Get<ResourceType>(0), call.Get<int>(1), ResourceChangedReason::Tutorial);
});
const LessonWord ensure("ensure Resource Amount", [](LessonCall call) {
  Get<model::ResourcesController>().Charge(call.Get<ResourceType>(0), call.Get<int>(1),
                                           ResourceChangedReason::Tutorial);
});
const LessonWord giveBooster("give booster Booster Amount", [](LessonCall call) {
  Get<play::BoostersData>().GetBooster(call.Get<play::BoosterType>(0)).Add(call.Get<int>(1));
});
const LessonWord ensureBooster("ensure booster Booster Amount", [](LessonCall call) {
  auto& booster = Get<play::BoostersData>().GetBooster(call.Get<play::BoosterType>(0));
  // Adds only the difference: with 1 in hand and 3 asked for it adds 2, and with 3 or more
  // nothing.
  if (int missing = call.Get<int>(1) - booster.Amount; missing > 0) booster.Add(missing);
});
const LessonWord allowAd("allow ad Placement",
                         [](LessonCall call) { Get<ads::AdsController>().ClearLimitation(call.Get(0)); });
// The limitation isn't tied to the state, so it remains when the lesson moves on; "allow ad"
// clears it.
const LessonWord pauseAd("pause ad Placement",
                         [](LessonCall call) { Get<ads::AdsController>().SetLimitation(call.Get(0)); });

// Texts quote them, and they outlive the lesson: "if player Cat is Tom -> Purrs".
const LessonWord isPlayers("if player Variable is Value", [](LessonCall call) -> Task<> {
  // Looks once, when the line starts. A variable that changes later doesn't wake it.
  if (Get<model::VariablesController>().GetVariable(call.Get(0)) != call.Get(2)) co_await Completion<>();  // never
});
const LessonWord setPlayers("set player Variable Value", [](LessonCall call) {
  Get<model::VariablesController>().SetVariable(call.Get(0), call.Get(1));
});

// ---- pictures and scenes ----

template <class Event>
Task<> Hear(Event& event) {
  // Waits for the next time the event is raised; earlier times don't count. The callback takes
  // arguments of whatever kind, so events of different types fit.
  Completion<> done;
  auto heard = event.Subscribe([done](auto&&...) { done.Complete(); });
  co_await done;
}
const LessonWord leaves("leaves", [](LessonCall) { return Hear(Get<play::LobbyController>().OnGameUnloading); });
const LessonWord restarts("restarts", [](LessonCall) { return Hear(Get<play::LobbyController>().OnGameReloading); });

// Over when it can be painted; at once when one is open already.
Task<> StartPicture(std::function<std::shared_ptr<play::IGameMode>()> mode) {
  // The mode comes as a function so that nothing is created when a picture is open already, and so
  // that a failure to create it falls into the catch below.
  auto& lobby = Get<play::LobbyController>();
  if (lobby.IsInGame()) co_return;
  bool isStarted = false;
  // Subscribed before StartGame, or a start raised during that call would be missed.
  auto started = lobby.OnGameStarted.Subscribe([&isStarted] { isStarted = true; });
  try {
    lobby.StartGame(play::GameModeLauncher(mode()));
    // Leaving the game also ends the wait, since a picture that failed to open would otherwise
    // hold the lesson for good. isStarted then tells the two cases apart.
    co_await Until([&] { return isStarted || !lobby.IsInGame(); });
    if (!isStarted) throw std::runtime_error("the picture can't be shown");
  } catch (...) {
    // Without this the loading screen could stay over everything. The error still goes on to the
    // caller.
    Get<play::LoadingScreen>().SetState(play::LoadingScreenState::Hidden);  // then the player is at home
    throw;
  }
}
const LessonWord nextPicture("next picture", [](LessonCall) {
  return StartPicture([] { return Get<levels::StoryLevelsController>().CreateMode(); });
});
const LessonWord themePicture("theme picture Picture", [](LessonCall call) {
  return StartPicture([id = call.Get(0)] {
    // Looked up when the mode is made, so an unknown id is treated like any other failed start. A
    // level without a topic is placed under Nature.
    auto* level = Get<library::PineStoryController>().GetDef().FindLevel(id);
    if (!level) throw std::runtime_error("there is no picture " + id);
    return std::make_shared<library::PineThematicGameMode>(
        *level, library::ThematicPlace{.Topic = level->GetTopic().value_or(model::LevelTopic::Nature)});
  });
});

const LessonWord playScene("play scene Scene", [](LessonCall call) -> Task<> {
  // Stops the scene if the task is dropped or throws before the end. It uses Find because the
  // player may be gone by then, and leaves a player that isn't playing alone.
  struct Playing {
    ~Playing() {
      if (auto* player = Find<ScenarioPlayer>(); player && player->IsPlaying()) player->Stop();
    }
  } playing;
  Completion<> ended;
  Get<ScenarioPlayer>().Play(call.Get(0), [ended](bool) { ended.Complete(); });
  co_await ended;
});

// A small film of its own: a view with a timeline, without the game's sounds and what the player has at home.
const LessonWord playClip("play clip View", [](LessonCall call) -> Task<> {
  auto setHome = [](bool isSeen) {
    if (auto* home = Find<meta::MainScreen>()) home->SetVisible(isSeen, meta::MainScreenElementType::All);
  };
  setHome(false);
  // Locals go in reverse order: first the clip, then the mute, and the home screen returns last,
  // when nothing covers it any more.
  auto homeAgain = Afterwards([setHome] { setHome(true); });
  ui::Mute mute;
  Shown clip(&platform::AssetService::GetAssetInstanceSync(call.Get(0), &call.Run.Stage()));
  // A view without a timeline is over at once.
  if (auto* timeline = clip.node->GetBelow<TimelinePlayer>()) co_await timeline->Play();
});

// "open DashboardWindow"
const LessonWord open("open Window", [](LessonCall call) { ui::Window::Open(call.Get(0)); });
const LessonWord openSubscription("open subscription", [](LessonCall) {
  // Opens the window only for a player who has no subscription yet; without one to offer, nothing
  // happens.
  auto* subscription = model::FindSubscription();
  if (subscription && !subscription->HasSubscription()) subscription->ShowSubscriptionWindow("Tutorial");
});

const LessonWord openThemes("open themes", [](LessonCall) {
  library::ShowLibrary([](auto& window) { window.GoToPage(library::PinePageType::Thematic); });
});

// "run ShowNewBooster BoosterType=Brush Amount=2": whatever the queue between pictures can do.
const LessonWord run("run Action", [](LessonCall call) -> Task<> {
  // The longer name is tried first: ShowNewBooster is looked for as ShowNewBoosterActionDef, then
  // as ShowNewBoosterDef.
  auto* type = FindType<model::ActionDef>(call.Get(0) + "ActionDef");
  if (!type) type = FindType<model::ActionDef>(call.Get(0) + "Def");
  if (!type || !type->make) throw std::runtime_error("there is no action " + call.Get(0));
  model::Action action(static_cast<model::ActionDef*>(MakeAs(*type, typeid(model::ActionDef))));
  for (auto& [name, value] : call.More) {
    auto* field = type->FindField(name);
    if (!field) throw std::runtime_error(call.Get(0) + " has no " + name);
    // dynamic_cast to void* gives the start of the whole object, from which a field is reached.
    // The ActionDef pointer itself may point elsewhere inside it when a type has several bases.
    Parse(*field->type, field->In(dynamic_cast<void*>(action.get())), value);
  }
  co_await action->Execute(nullptr);
});

const LessonWord storyRests("story rests", [](LessonCall) -> Task<> {
  co_await Until([] { return !Get<QuestPlayer>().IsPlaying(); });
});

const LessonWord holdCamera("hold camera", [](LessonCall) {
  struct Held : Subscription::Slot {
    // in_place takes the lock as soon as the slot is made. The optional lets End release it while
    // the slot itself may live on.
    std::optional<world::WorldLock> lock{std::in_place};
    void End() override { lock.reset(); }
  };
  return Subscription(std::make_shared<Held>());
});

}  // namespace
}  // namespace story
