/*
 * Settles which progress goes on when the server has another one than the device. CheckRemoteState
 * runs at the start or as an action, goes by the saver's status and opens ChooseGameStateWindow
 * with both states. Its choice passes through ConfirmChangeStateWindow and ends in CarryOut, which
 * tells the server. If the local progress is kept, the game runs on with the other one's purchases
 * added; if the server's is taken, GameMustReload is emitted.
 */
#include "game/state/account/state_choice.h"

#include "engine/core/text.h"
#include "game/analytics/analytics.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/library/library_controller.h"
#include "game/model/actions.h"
#include "game/model/economy/resources.h"
#include "game/state/account/given_up_purchases.h"
#include "game/state/game_state_controller.h"
#include "game/ui/windows/blocking_windows.h"
#include "game/ui/windows/lock_screen.h"

namespace state {

REFLECT(StateItem, Context, Origin, Gold, Level, Status, OnClick)
REFLECT(ChooseGameStateWindow, ui::Window, StateItems, SelectedItem, HasSelectedItem, OnConfirmButtonClick)
REFLECT(ConfirmChangeStateWindow, ui::Window, Origin, Input, ConfirmWord, IsValid, OnOkButtonClick, OnCancelButtonClick)
REFLECT(GameMustReload, IEvent)

StateItem::StateItem(const GameSave& save, StateOrigin origin) : Origin(static_cast<int>(origin)) {
  // The count of completed levels is also the index of the next one, counted from 0: three are
  // done, so it is 3.
  Level = static_cast<int>(save.Get<library::PineStorySave>().CompletedLevels.size());
  for (auto& resource : save.Get<model::ResourcesSave>().Resources)
    if (resource.Type == model::ResourceType::Gold) Gold = resource.Amount;
}

ChooseGameStateWindow::ChooseGameStateWindow(const GameSave& localState, const GameSave& remoteState) {
  StateItems.Add(std::make_shared<StateItem>(localState, StateOrigin::Local));
  StateItems.Add(std::make_shared<StateItem>(remoteState, StateOrigin::Remote));
  for (auto item : StateItems) item->Clicked.Always([this, &clicked = *item] { OnStateItemClick(clicked); });
}

void ChooseGameStateWindow::OnStateItemClick(const StateItem& clicked) {
  // The first click already sets both items, one to Selected and the other to Discarded; a later
  // click on the other swaps them.
  for (auto item : StateItems) {
    bool isSelected = item.get() == &clicked;
    item->Status = static_cast<int>(isSelected ? StateStatus::Selected : StateStatus::Discarded);
    if (isSelected) SelectedItem = item;
  }
  HasSelectedItem = true;
}

void ChooseGameStateWindow::OnConfirmButtonClick() {
  if (!SelectedItem) return;
  auto origin = static_cast<StateOrigin>(SelectedItem->Origin.Value());
  auto question = ui::Make<ConfirmChangeStateWindow>(origin, "YES");
  // The choosing window may be gone by the time the question is answered, so it is held by a Ref
  // that is checked first.
  question->Confirmed.Always([self = Ref(this), origin] {
    if (self) self->Confirmed(origin);
  });
  question->SetActive(true);
}

ConfirmChangeStateWindow::ConfirmChangeStateWindow(StateOrigin origin, std::string confirmWord)
    : Origin(static_cast<int>(origin)), ConfirmWord(std::move(confirmWord)) {
  // Both sides are put in lower case, so "yes" is as good as "YES". OnOkButtonClick relies on this
  // flag alone.
  Input.OnChange.Always([this] { IsValid = ToLower(Input.Value()) == ToLower(ConfirmWord.Value()); });
}

void ConfirmChangeStateWindow::OnOkButtonClick() {
  if (!IsValid) return;
  Confirmed();
  Destroy();
}

struct StateChangedEvent {};
REFLECT(StateChangedEvent, void)

namespace {

// Tells the server of the choice and then acts on it here. The choosing window is destroyed after
// the server has agreed; until then it stays for another try.
Task<> CarryOut(StateOrigin origin, Ref<ChooseGameStateWindow> window, std::shared_ptr<GameSave> another) {
  auto side = origin == StateOrigin::Remote ? ResolveSide::Another : ResolveSide::Current;
  if (side == ResolveSide::Current) {  // kept before: the server may do it, and its answer get lost
    // Another try after a failure comes through here again; Add then skips the transactions it
    // already holds.
    Get<GivenUpPurchases>().Add(another->Get<model::InAppsSave>().Purchases);
    Detach(Get<GameStateController>().SaveAndWait("ProgressChosen"));
  }
  if (!co_await ui::RunWithLockScreen(Get<CloudStateSaver>().Resolve(side), 0, 0))
    co_return ui::Make<ui::NoInternetWindow>("CGS")->ForceActivation();  // he may try again
  if (window) window->Destroy();
  if (side == ResolveSide::Current) {
    // Give returns without a save when nothing is pending, so the save below is needed in either
    // case.
    Get<GivenUpPurchases>().Give();
    Get<GameStateController>().Save("ProgressChosen", true);  // tells his other device
    co_return;
  }
  analytics::Send(StateChangedEvent{}, {.WithCommonParams = false});
  // The running game still has the old progress in memory, so it begins anew instead of being
  // changed in place.
  Emit(GameMustReload());
}

// The progress on the player's other device needs an update of the game. He plays on here, and is told once a run.
struct OtherFromFuture {
  bool IsTold = false;
};
SERVICE(OtherFromFuture)

}  // namespace

Task<bool> CheckRemoteState() {
  auto status = Get<CloudStateSaver>().GetStatus();
  if (status == StateSaverStatus::Regular) co_return false;
  if (status == StateSaverStatus::NeedToReload) {
    Emit(GameMustReload());
    co_return true;
  }
  auto& controller = Get<GameStateController>();
  std::shared_ptr<GameSave> another;
  try {
    another = controller.GetAnotherState();
  } catch (const StateFromFutureException&) {
    // The exchange answers with the former value: the first call gets false and goes on to tell
    // the player, later ones in the same run leave here.
    if (std::exchange(Get<OtherFromFuture>().IsTold, true)) co_return false;
    Emit(StateProblem{.Type = StateProblemType::OtherFromFuture});
    co_return true;
  } catch (const std::exception& error) {
    // `another` stays null after this, so an unreadable state is treated like a missing one: the
    // server is told to go on with the current state.
    Console::Error("The server's state can't be read: " + std::string(error.what()));
  }
  if (!another) {  // nothing to choose from
    Detach(Get<CloudStateSaver>().Resolve(ResolveSide::Current));
    co_return false;
  }
  auto window = ui::Make<ChooseGameStateWindow>(*controller.Snapshot(), *another);
  // The handler holds on to `another`, as CarryOut needs its purchases after the player has
  // confirmed.
  window->Confirmed.Always(
      [self = Ref(window.get()), another](StateOrigin origin) { Detach(CarryOut(origin, self, another)); });
  window->SetActive(true);
  // The task ends when the window is destroyed, which CarryOut does after the server's answer, not
  // when the player confirms.
  co_await window->WhenDestroyed();
  co_return true;
}

// The same check as an action: Skipped stands for the false of CheckRemoteState, when nothing had
// to be done.
struct CheckRemoteStateActionDef : model::ActionDef {
  std::string GetDescription() const override { return "Показать окно выбора стейта"; }
  Task<model::ActionResult> Execute(model::ActionContext*) override {
    co_return co_await CheckRemoteState() ? model::ActionResult::Completed : model::ActionResult::Skipped;
  }
};
REFLECT(CheckRemoteStateActionDef, model::ActionDef)

AT(Init, After("WarmUp"), "RemoteState", CheckRemoteState)

}  // namespace state
