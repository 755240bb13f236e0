/*
 * Shows the buttons of the current step and hints to whoever hesitates. A click goes to the
 * controller, whose events come back to hide the buttons, fill in new ones or close the window.
 * Each change to Ready starts the wait for a hint afresh, and a choice ends it.
 */
#include "game/world/dressing/mini_game_window.h"

#include "engine/async/waits.h"
#include "game/foundation/container.h"

namespace world {

REFLECT(MiniGame01SelectionItem, Context, Icon, IsValid, Index, AnimationState, IsVisible, TutorialEnabled,
        PlayHideSound, OnSelectionButtonClick)
REFLECT(MiniGame01Window, ui::Window, IsSelectionVisible, TutorialVisible, SelectionItems, TutorialResetClick,
        ResetTutorial)

void MiniGame01SelectionItem::OnSelectionButtonClick() {
  auto& game = Get<MiniGame01Controller>();
  // A button answers once: its AnimationState stays set until RefreshItems makes new items for the
  // next step.
  if (game.State() == MiniGame01State::Locked || AnimationState != 0) return;
  // The right button stays visible with state 1, a wrong one is hidden with state 2.
  IsVisible = IsValid;
  AnimationState = IsValid ? 1 : 2;
  game.MakeSelection(Index);
  PlayHideSound = true;
}

MiniGame01Window::MiniGame01Window(MiniGame01Controller& game) : Window("Windows/MiniGame01Window"), game(game) {
  RefreshItems();
  subscriptions.push_back(game.OnShowNextStep.Subscribe([this](auto&) {
    RefreshItems();
    Console::Log("Show Next UI Stage");
  }));
  subscriptions.push_back(game.OnMakeSelection.Subscribe([this](int, bool isValid) {
    StopTutorial();
    // After a wrong choice the other buttons stay, to be tried once she is Ready again.
    if (isValid) IsSelectionVisible = false;
  }));
  subscriptions.push_back(game.OnStateChange.Subscribe([this](MiniGame01State state) {
    if (state != MiniGame01State::Ready) return;
    IsSelectionVisible = true;
    StartTutorial();
  }));
  subscriptions.push_back(game.OnMiniGameFinish.Subscribe([this] {
    StopTutorial();
    Destroy();
  }));
}

void MiniGame01Window::RefreshItems() {
  auto& step = game.GetStepDef(game.CurrentStep());
  std::vector<std::shared_ptr<MiniGame01SelectionItem>> items;
  for (int i = 0; i < std::ssize(step.Buttons); ++i) {
    auto& item = items.emplace_back(std::make_shared<MiniGame01SelectionItem>());
    item->Icon = step.Buttons[i].Icon;
    item->Index = i;
    // If ValidButtonIndex fits no button, no item is valid and no hint can show.
    item->IsValid = i == step.ValidButtonIndex;
  }
  SelectionItems.SetItems(items);
}

// At the very first step he is told what to do, later the right thing is pointed at.
Task<> MiniGame01Window::RunTutorial() {
  co_await Delay(game.Def().TutorialTimeout);
  // The flag is set by the first StopTutorial, so after a wrong choice at step 0 the next hint
  // already points at the button.
  if (game.CurrentStep() == 0 && !showedFirstTutorial) TutorialVisible = true;
  else ShowHint(true);
}

void MiniGame01Window::ShowHint(bool isShown) {
  for (auto item : SelectionItems)
    if (item->IsValid) item->TutorialEnabled = isShown;
}

void MiniGame01Window::StartTutorial() {
  // Stops the wait under way, so that two can't run at once.
  tutorial.Stop();
  tutorial = RunTutorial();
}

void MiniGame01Window::StopTutorial() {
  tutorial.Stop();
  showedFirstTutorial = true;
  TutorialVisible = false;
  ShowHint(false);
}

void MiniGame01Window::ResetTutorial() {
  // Also marks the first instruction as shown, so the new wait ends in pointing at the right
  // button, even at step 0.
  StopTutorial();
  StartTutorial();
}

}  // namespace world
