#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/library/pine_game_mode.h"
#include "game/model/continual_queue.h"
#include "game/play/lobby/lobby_controller.h"

// After a picture the library opens again where it was chosen.
namespace library {
namespace {

struct PineRestoreWindowActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Восстанавливает окно PineWindow после выхода из раскраски"; }
  Task<model::ActionResult> Execute(model::ActionContext* context) override {
    auto* args = context ? std::any_cast<std::shared_ptr<play::EndGameResult>>(&context->Args) : nullptr;
    auto result = args ? std::dynamic_pointer_cast<IPineEndGameResult>(*args) : nullptr;
    if (!result) co_return model::ActionResult::Skipped;
    ShowPineWindow(result->PineConfigurator);
    co_return model::ActionResult::Completed;
  }
};
REFLECT(PineRestoreWindowActionDef, model::ActionDef)

struct LastResult {
  std::shared_ptr<play::EndGameResult> Value;
  Subscription ended;
  explicit LastResult(play::LobbyController& lobby) {
    ended = lobby.OnGameEnded.Subscribe([this, &lobby] { Value = lobby.GetPlayingLevel()->Result; });
  }
};
SERVICE(LastResult)
AT(Init, 301, "LastResult", [] { Get<LastResult>(); })

// A new pass through the queue begins with the library; what follows waits until the player is at home.
AT(QuitCore, 260, "ContinualQueue", []() -> Task<> {
  auto result = std::exchange(Get<LastResult>().Value, nullptr);
  if (!std::dynamic_pointer_cast<IPineEndGameResult>(result)) co_return;
  auto& queue = Get<model::ContinualQueueController>();
  queue.Reset();
  co_await queue.TryRunNextAction(result);
})

}  // namespace
}  // namespace library
