#include "engine/async/waits.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/library/pine_game_mode.h"
#include "game/model/continual_queue.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/ui/windows/history_window_manager.h"

// After a picture the library opens again where it was chosen.
namespace library {
namespace {

struct LastResult {
  std::shared_ptr<play::EndGameResult> Value;  // until the library is open again
  Subscription ended;
  explicit LastResult(play::LobbyController& lobby) {
    ended = lobby.OnGameEnded.Subscribe([this, &lobby] { Value = lobby.GetPlayingLevel()->Result; });
  }
};
SERVICE(LastResult)
AT(Init, 301, "LastResult", [] { Get<LastResult>(); })

struct PineRestoreWindowActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Восстанавливает окно PineWindow после выхода из раскраски"; }
  Task<model::ActionResult> Execute(model::ActionContext* context) override {
    auto* args = context ? std::any_cast<std::shared_ptr<play::EndGameResult>>(&context->Args) : nullptr;
    auto result = args ? std::dynamic_pointer_cast<IPineEndGameResult>(*args) : nullptr;
    if (!result) co_return model::ActionResult::Skipped;
    Get<LastResult>().Value = nullptr;
    ShowPineWindow(result->PineConfigurator);
    co_return model::ActionResult::Completed;
  }
};
REFLECT(PineRestoreWindowActionDef, model::ActionDef)

// A new pass through the queue begins at once: first with what the picture has earned, then with the library. What
// follows waits until the player is at home.
Task<> Return(std::shared_ptr<play::EndGameResult> result) {
  auto& queue = Get<model::ContinualQueueController>();
  queue.Reset();
  while (Get<LastResult>().Value == result && !queue.IsCompleted()) {
    co_await queue.TryRunNextAction(result);
    if (Get<LastResult>().Value != result) break;
    co_await NextFrame();
    co_await Until([] { return !Get<ui::HistoryWindowManager>().GetCurrentWindow(); });
  }
}
AT(QuitCore, 260, "ContinualQueue", [] {
  auto result = Get<LastResult>().Value;
  if (std::dynamic_pointer_cast<IPineEndGameResult>(result)) Detach(Return(std::move(result)));
})

}  // namespace
}  // namespace library
