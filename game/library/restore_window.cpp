#include "engine/async/waits.h"
#include "game/foundation/container.h"
#include "game/foundation/moments.h"
#include "game/library/pine_game_mode.h"
#include "game/model/continual_queue.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/ui/windows/history_window_manager.h"

// After a picture the library opens again where it was chosen.
namespace library {
namespace {

std::shared_ptr<IPineEndGameResult> ResultOf(const std::any& about) {
  auto* result = std::any_cast<std::shared_ptr<play::EndGameResult>>(&about);
  return result ? std::dynamic_pointer_cast<IPineEndGameResult>(*result) : nullptr;
}
std::shared_ptr<ui::Window> CurrentScreen() { return Get<ui::HistoryWindowManager>().GetCurrentScreen(); }

struct PineRestoreWindowActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Восстанавливает окно PineWindow после выхода из раскраски"; }
  Task<model::ActionResult> Execute(model::ActionContext* context) override {
    auto result = context ? ResultOf(context->Args) : nullptr;
    if (!result) co_return model::ActionResult::Skipped;
    ShowPineWindow(result->PineConfigurator);
    // What follows waits until the player is at home again.
    co_await Until([] { return !dynamic_cast<model::IMainScreen*>(CurrentScreen().get()); });
    co_return model::ActionResult::Completed;
  }
};
REFLECT(PineRestoreWindowActionDef, model::ActionDef)

// Without a home there is nowhere to wait.
AT(QuitCore, After("ContinualQueue"), "Library", [](const std::any& about) {
  if (auto result = ResultOf(about); result && !CurrentScreen()) ShowPineWindow(result->PineConfigurator);
})

}  // namespace
}  // namespace library
