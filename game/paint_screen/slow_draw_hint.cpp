#include "engine/async/waits.h"
#include "engine/core/time.h"
#include "game/paint_screen/hint_at.h"
#include "game/paint_screen/level.h"
#include "game/platform/localization.h"
#include "game/play/booster_model.h"
#include "game/rewards/reward_windows.h"
#include "game/ui/windows/history_window_manager.h"

namespace paint_screen {
namespace {

// Once in a picture, if content says so, a word about helpers for those who paint slowly: a minute for each fifth of it
// is quick enough.
struct SlowDrawHint : LevelPart {
  static constexpr float Period = 60, Percent = .2f;
  Level& level;

  explicit SlowDrawHint(Level& level) : level(level) { level.AddItem("RightItems", "UI/PaintingScreen/BoosterHint"); }
  Task<> Start() override {
    if (::Get<play::BoostersDef>().IsShowBoosterHint && !level.Image.IsFinished()) Detach(Wait());
    co_return;
  }
  Task<> Wait() {
    auto& image = level.Image;
    float before = image.PaintedPart();
    double began = Time::Now();
    co_await Until([=, &image] {
      float earned = (image.PaintedPart() - before) / Percent * Period;
      return Time::Now() - began >= std::max(Period, earned) && !Get<ui::HistoryWindowManager>().GetCurrentWindow();
    });
    if (image.IsFinished()) co_return;
    auto hint = std::make_shared<rewards::HelpHint>(platform::Localize("ui.core.boosters.tooltip"));
    ShowHintAt("Booster/Hint", std::move(hint), ui::HintAlignment::Right, 600);
  }
};
LEVEL_PART(SlowDrawHint)

}  // namespace
}  // namespace paint_screen
