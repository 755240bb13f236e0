#include "engine/async/waits.h"
#include "engine/core/time.h"
#include "engine/scene/scene.h"
#include "game/analytics/funnel.h"
#include "game/foundation/container.h"
#include "game/foundation/moments.h"
#include "game/model/actions.h"
#include "game/platform/localization.h"
#include "game/state/game_state_controller.h"
#include "game/story/tutorial/lesson_word.h"
#include "game/story/tutorial/tutorial_controller.h"
#include "game/world/dressing/mini_game_room.h"
#include "game/world/dressing/mini_game_wardrobe.h"
#include "game/world/dressing/mini_game_window.h"
#include "game/world/rooms/location_manager.h"
#include "game/world/wardrobe/dressing_room.h"

namespace world {

using analytics::FunnelController, model::ActionResult, story::TutorialController;

static const char* const FirstLesson = "StartTutorial";

// The house is still to come at a first start: its camera must not come after that of the dressing room.
static Task<> ComeHome() {
  constexpr double Patience = 5;
  auto& rooms = Get<LocationManager>();
  for (double end = Time::Real() + Patience; !rooms.Location() && Time::Real() < end;) co_await NextFrame();
}

// Lasts from the curtain that closes over the house to the one that opens on it again.
static Task<> PlayMiniGame(MiniGame01Controller& game) {
  std::optional<RoomCurtain> curtain(std::in_place);
  co_await curtain->Closed();
  co_await ComeHome();
  auto view = co_await Load<Template>("Windows/WardrobeRoomMiniGame");
  if (!view) throw std::runtime_error("[MiniGame01ActionDef] we cant get Windows/WardrobeRoomMiniGame");
  std::optional<DressingRoom> room(std::in_place, *view);
  auto* scene = room->Room->Get<MiniGame01Behaviour>();
  co_await scene->Prepare();
  auto choice = ui::Make<MiniGame01Window>(game);
  choice->SetActive(true);
  co_await choice->WhenReady();
  co_await RoomDrawn();
  curtain.reset();
  auto& funnel = Get<FunnelController>();
  funnel.RegisterStep("StartMinigameCutscene");
  co_await Get<TutorialController>().Play("MiniGameTutorial01");
  funnel.RegisterStep("FinishMinigameCutscene");
  co_await scene->Begin();
  co_await Until([&] { return !choice->IsActive(); });
  choice.reset();

  auto wardrobe = ui::Make<MiniGame01WardrobeWindow>(*room->Room->Get<WardrobeRoomBehaviour>());
  wardrobe->SetActive(true);
  co_await wardrobe->WhenReady();
  if (wardrobe->IsDestroyed()) throw std::runtime_error("there is no wardrobe to choose from");
  scene->SendOnlookerAway();
  co_await Completion(wardrobe->Closing);
  auto stage = ui::Make<MiniGame01Window>(game);  // with nothing to choose: the buttons of the house stay away
  stage->SetActive(true);
  co_await stage->WhenReady();
  wardrobe->Destroy();
  co_await std::exchange(wardrobe, nullptr)->WhenDestroyed();
  funnel.RegisterStep("StartMinigameFinCutscene");
  co_await Get<TutorialController>().Play("MiniGameTutorialFinish01");

  curtain.emplace();
  co_await curtain->Closed();
  stage->Destroy();
  room.reset();
  game.Data().IsCompleted = true;
  Get<WardrobeController>().UpdateItems();  // what she left there is gone
  Get<state::GameStateController>().Save("MiniGame01Completed");
  co_await RoomDrawn();  // and a frame, in which it is saved: the next lesson keeps others from it
}

// Once, and only to a new player.
static Task<> OfferMiniGame() {
  auto& game = Get<MiniGame01Controller>();
  bool isOffered = game.Def().IsEnabled && !game.Data().IsCompleted && !game.Def().Steps.empty() &&
                   !Get<TutorialController>().IsPlayed(FirstLesson);
  if (!isOffered || std::exchange(game.WasStarted, true)) co_return;
  try {
    co_await PlayMiniGame(game);
  } catch (...) {
    LogCurrentException("the dressing game");  // the player goes on without it
  }
}

// Where a new player's first lesson begins.
struct MiniGame01ActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Проверяет мислид или нет"; }
  Task<ActionResult> Execute(model::ActionContext*) override {
    auto& tutorials = Get<TutorialController>();
    if (tutorials.IsPlayed(FirstLesson)) co_return ActionResult::Skipped;
    co_await OfferMiniGame();
    co_await tutorials.Play(FirstLesson);
    co_return ActionResult::Completed;
  }
};
REFLECT(MiniGame01ActionDef, model::ActionDef)

// Before the first picture, which begins by itself.
AT(Prepare, After("Intro"), "DressingGame", [] { return OfferMiniGame(); })

// Wanda, who stands beside her: "onlooker says "Too late for that."".
static const story::LessonWord says("onlooker says Words", [](story::LessonCall call) {
  if (auto* room = Scene::First<MiniGame01Behaviour>()) room->onlooker->Speaker->Speak(platform::Localize(call.Get(0)));
});

}  // namespace world
