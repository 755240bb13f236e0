/*
 * Shows an arrow after a delay, unless Hide or a new Show comes first. Each Show starts the wait
 * afresh and is ignored during a tutorial or the cooldown.
 */
#include "game/paint_screen/search_hint.h"

#include "engine/async/waits.h"
#include "game/foundation/container.h"
#include "game/foundation/time_provider.h"
#include "game/ui/elements/tutorial_controller.h"

namespace paint_screen {

REFLECT(SearchHint, Component, Arrow)

void SearchHint::Show(const play::SearchBoosterDef& def) {
  Hide();
  auto* tutorial = Container::Find<ui::TutorialController>();
  if (!def.ShowHint || (tutorial && tutorial->IsPlaying())) return;
  auto now = Container::Get<TimeProvider>().GetUtcTime();
  if (lastTime && static_cast<float>(now - *lastTime) < def.HintCooldown) return;
  waiting = Run(Wait(def.HintDelay));
}

void SearchHint::Hide() {
  waiting.Stop();
  Arrow->SetActive(false);
}

Task<> SearchHint::Wait(float seconds) {
  co_await Delay(seconds);
  Arrow->SetActive(true);
  // The cooldown counts from when the arrow appears, so a wait that was cut short costs none.
  lastTime = Container::Get<TimeProvider>().GetUtcTime();
}

}  // namespace paint_screen
