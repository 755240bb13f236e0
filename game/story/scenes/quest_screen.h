#pragma once
#include "game/ui/windows/window.h"

namespace story {

// Stands behind a scene while it is played, and offers to skip what may be skipped.
struct QuestScreen : ui::Window {
  Property<bool> HasAnySkipActions;

  explicit QuestScreen(std::function<void()> cutsceneSkipped = {}) : cutsceneSkipped(std::move(cutsceneSkipped)) {}

  // Until what it returns is gone.
  [[nodiscard]] engine::Subscription AddAction(std::function<void()> skip);
  void OnSkipButtonClick();

private:
  engine::Event<> skips;
  int actions = 0;
  std::function<void()> cutsceneSkipped;
};

}  // namespace story
