/*
 * Counts the skip actions that are subscribed, so that HasAnySkipActions is true while at least
 * one remains, and on a click runs them before the callback.
 */
#include "game/story/scenes/quest_screen.h"

namespace story {

REFLECT(QuestScreen, ui::Window, HasAnySkipActions, OnSkipButtonClick)

Subscription QuestScreen::AddAction(std::function<void()> skip) {
  struct Slot : Subscription::Slot {
    Subscription action;
    Ref<QuestScreen> screen;
    void End() override {
      action.End();
      if (screen) screen->HasAnySkipActions = --screen->actions > 0;
    }
  };
  auto slot = std::make_shared<Slot>();
  slot->action = skips.Subscribe(std::move(skip));
  slot->screen = this;
  HasAnySkipActions = ++actions > 0;
  return Subscription(slot);
}

void QuestScreen::OnSkipButtonClick() {
  // Held because an action may let go of the last other reference to this window.
  auto self = shared_from_this();
  skips();
  if (cutsceneSkipped) cutsceneSkipped();
}

}  // namespace story
