#pragma once
#include "game/ui/windows/window.h"
#include "game/world/dressing/mini_game.h"

namespace world {

struct MiniGame01SelectionItem : Context {
  std::string Icon;
  bool IsValid = false;
  int Index = 0;
  Property<int> AnimationState;  // 1: chosen, and right; 2: and wrong
  Property<bool> IsVisible{true}, TutorialEnabled, PlayHideSound;
  void OnSelectionButtonClick();
};

// What might help Mira, over her room. It ends with the game.
struct MiniGame01Window : ui::Window {
  Property<bool> IsSelectionVisible, TutorialVisible;
  Collection<MiniGame01SelectionItem> SelectionItems;

  explicit MiniGame01Window(MiniGame01Controller& game);
  void TutorialResetClick() { ResetTutorial(); }
  void ResetTutorial();
  bool OnBackButtonClick() override { return true; }  // there is no way back

protected:
  void Dispose() override { subscriptions.clear(); }

private:
  MiniGame01Controller& game;
  bool showedFirstTutorial = false;
  engine::Task<> tutorial;
  std::vector<engine::Subscription> subscriptions;

  void RefreshItems();
  void StartTutorial();
  void StopTutorial();
  void ShowHint(bool isShown);
  engine::Task<> RunTutorial();
};

}  // namespace world
