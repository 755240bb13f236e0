#include "engine/async/waits.h"
#include "engine/core/time.h"
#include "game/analytics/funnel.h"
#include "game/foundation/container.h"
#include "game/foundation/moments.h"
#include "game/model/actions.h"
#include "game/state/game_state_controller.h"
#include "game/world/dressing/mini_game_room.h"
#include "game/world/dressing/mini_game_wardrobe.h"
#include "game/world/dressing/mini_game_window.h"
#include "game/world/rooms/location_manager.h"
#include "game/world/wardrobe/dressing_room.h"

namespace world {

using model::ActionResult;

// At a first start the house is still to come: its camera must not come after that of the dressing room.
static Task<> ComeHome() {
  constexpr double Patience = 5;
  auto& rooms = Get<LocationManager>();
  for (double end = Time::Real() + Patience; !rooms.Location() && Time::Real() < end;) co_await NextFrame();
}

// From the curtain that closes over the house to the one that opens on it again.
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
  co_await CutCamera();
  curtain.reset();
  co_await scene->Begin();
  co_await Until([&] { return !choice->IsActive(); });
  choice.reset();

  auto wardrobe = ui::Make<MiniGame01WardrobeWindow>(*room->Room->Get<WardrobeRoomBehaviour>());
  wardrobe->SetActive(true);
  co_await wardrobe->WhenReady();
  if (wardrobe->IsDestroyed()) throw std::runtime_error("there is no wardrobe to choose from");
  scene->SendOnlookerAway();
  co_await Completion(wardrobe->Closing);

  curtain.emplace();
  co_await curtain->Closed();
  wardrobe->Destroy();
  co_await std::exchange(wardrobe, nullptr)->WhenDestroyed();
  room.reset();
  co_await CutCamera();
}

// Where a new player's first lesson begins.
struct MiniGame01ActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Проверяет мислид или нет"; }
  Task<ActionResult> Execute(model::ActionContext*) override {
    auto& game = Get<MiniGame01Controller>();
    bool isOffered = game.Def().IsEnabled && !game.Data().IsCompleted && !game.Def().Steps.empty();
    if (!isOffered || std::exchange(game.WasStarted, true)) co_return ActionResult::Skipped;
    auto& funnel = Get<analytics::FunnelController>();
    funnel.RegisterStep("StartMinigameCutscene");
    funnel.RegisterStep("FinishMinigameCutscene");
    try {
      co_await PlayMiniGame(game);
    } catch (...) {
      LogCurrentException("the dressing game");  // the player goes on without it
      co_return ActionResult::Skipped;
    }
    funnel.RegisterStep("StartMinigameFinCutscene");
    game.Data().IsCompleted = true;
    Get<WardrobeController>().UpdateItems();  // what she left there is gone
    Get<state::GameStateController>().Save("MiniGame01Completed");
    co_return ActionResult::Completed;
  }
};
REFLECT(MiniGame01ActionDef, model::ActionDef)

// Before anything else is offered at home.
AT(Prepare, 70, "FirstLesson", []() -> Task<> {
  MiniGame01ActionDef lesson;
  co_await lesson.Execute(nullptr);
})

}  // namespace world
