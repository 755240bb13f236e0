/*
 * Counts down to an arrow on the search booster's item. The level's start, each painted fragment
 * and each change of the palette's selection begin the countdown anew; finishing the picture or
 * selecting a tool cancels it. The level part looks up the component and subscribes it to these
 * events, while the component keeps the running wait and the time of its last display.
 */
#include "engine/async/waits.h"
#include "game/foundation/time_provider.h"
#include "game/level_parts/boosters/search.h"
#include "game/paint_screen/boosters_manager.h"
#include "game/paint_screen/level.h"
#include "game/ui/elements/tutorial_state.h"

namespace level_parts {

// An arrow that points at the magnifying glass when the player has painted nothing for a while.
struct SearchHint : Component {
  Ref<Node> Arrow;

  void Show(const SearchBoosterDef& def);  // not now, but if nothing happens for so long
  void Hide();

private:
  Task<> Wait(float seconds);
  Running waiting;
  std::optional<std::int64_t> lastTime;  // that it was shown; UTC
};
REFLECT(SearchHint, Component, Arrow)

void SearchHint::Show(const SearchBoosterDef& def) {
  // Comes before the checks, so a call that returns early has still ended the old wait and removed
  // the arrow.
  Hide();
  if (!def.ShowHint || !Object().IsActive() || ui::IsTutorialPlaying()) return;
  auto now = Container::Get<TimeProvider>().GetUtcTime();
  // Checked when a wait begins: with a cooldown of 60, an arrow shown 45 seconds ago prevents a
  // new wait, and only a later event can start one.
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
  lastTime = Container::Get<TimeProvider>().GetUtcTime();
}

namespace {

struct SearchHints : paint_screen::LevelPart {
  paint_screen::Level& level;
  std::shared_ptr<SearchBoosterDef> def =
      std::dynamic_pointer_cast<SearchBoosterDef>(Get<play::BoostersDef>().Find(play::BoosterType::Search));
  Ref<SearchHint> arrow;
  std::vector<Subscription> subscriptions;

  explicit SearchHints(paint_screen::Level& level) : level(level) {
    if (auto* item = level.Boosters.Get(play::BoosterType::Search)) arrow = item->Get<SearchHint>();
  }
  Task<> Start() override {
    if (!arrow || !def || level.Image.IsFinished()) co_return;
    auto show = [this](auto*) { arrow->Show(*def); };
    auto hide = [this] { arrow->Hide(); };
    subscriptions.push_back(level.Image.OnFragmentPainted.Subscribe(show));
    subscriptions.push_back(level.Image.Palette().SelectedItemChanged.Subscribe(show));
    subscriptions.push_back(level.Image.OnFinished.Subscribe(hide));
    subscriptions.push_back(level.Boosters.AnyToolSelected.Subscribe(hide));
    arrow->Show(*def);
  }
};
LEVEL_PART(SearchHints, After("Finish"))

}  // namespace

}  // namespace level_parts
