/*
 * Registers a window example that opens the lazy loading screen and, after its WhenClosed, sets
 * the progress to 0.6.
 */
#include "game/play/loading_screen.h"
#include "game/ui/windows/window_examples.h"

namespace {

Task<> Travel() {
  auto& way = Get<play::LazyLoadingLocationScreen>();
  way.SetActive(true);
  co_await way.WhenClosed();
  way.SetProgress(.6f);
}

}  // namespace

static const ui::WindowExample travel("LoadingLocationScreen, while a place is fetched", [] { Detach(Travel()); });
