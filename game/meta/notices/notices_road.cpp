/*
 * Registers an example of the booster window that shows two brushes without running the story
 * action. Brush must have a definition, since it is dereferenced unchecked.
 */
#include "game/foundation/container.h"
#include "game/meta/notices/new_booster_window.h"
#include "game/ui/windows/window_examples.h"

static const ui::WindowExample booster("NewBoosterWindow", [] {
  auto given = std::make_shared<play::BoosterRewardDef>();
  given->BoosterType = play::BoosterType::Brush;
  given->Amount = 2;
  ui::Make<meta::NewBoosterWindow>(*Get<play::BoostersDef>().Find(given->BoosterType), given)->SetActive(true);
});
