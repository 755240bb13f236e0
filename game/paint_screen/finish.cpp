#include "engine/device/device.h"
#include "game/paint_screen/game_commands.h"
#include "game/paint_screen/painting_screen.h"
#include "game/paint_screen/saving.h"
#include "game/ui/sound/sound_manager.h"

namespace paint_screen {
namespace {

constexpr Vec2 BelowTitle{0, -53};  // where a finished picture hangs, above the button
constexpr float HangingScale = .82f;
constexpr float LastColor = .8f;  // seconds in which it runs out

// All that follows the last fill, until the player goes on. They may leave at any moment of it.
struct Finish : LevelPart {
  Level& level;
  PaintingScreen& screen;
  Subscription finished;

  explicit Finish(Level& level) : level(level), screen(*level.Screen.Get<PaintingScreen>()) {}
  Task<> Start() override {
    finished = level.Image.OnFinished.Subscribe([this] { Detach(Play(LastColor)); });
    if (!level.Image.IsFinished()) co_return;
    if (!level.Get<Saving>().Saver.HasEnded()) Detach(Play(0));  // it was cut off before
    else Show(0), level.IsShown();
  }

  Task<> Play(float wait) {
    level.Boosters.SelectTool(nullptr);
    level.Hint.Palette->Show(false);
    level.Controller.Scaler->SetLocked(true);
    if (wait > 0) co_await Delay(wait);
    ui::SoundManager::PlayEffect("picture-finished", ui::SoundChannelType::Gameplay);
    Device::Haptic(HapticStrength::Medium);
    Show(.5f);
    FinishGame(level);  // what it brings is the player's from here on
    co_await Delay(1.4);
    level.IsShown();
  }

  // The panels go, and the picture hangs in gold.
  void Show(float seconds) {
    level.Controller.Scaler->SetLocked(true);
    screen.Panels->Get<CanvasGroup>()->TakesTouches = false;
    for (auto* panel : screen.Panels->AllBelow<SlidingPanel>()) panel->Show(false, seconds / 2);
    screen.Triumph->SetActive(true);
    Tween::Alpha(*screen.Triumph->Get<CanvasGroup>(), 1, seconds);
    Tween::Turn(*screen.Triumph->Find("Rays"), Quat::Around({0, 0, 1}, 90), 15).With(Ease::Linear).Repeat();
    Tween::Alpha(*screen.Frame, 1, seconds);
    level.Controller.Scaler->FocusOut(BelowTitle, HangingScale, std::max(seconds, .4f));
    screen.Finished->SetActive(true);
    for (auto* name : {"Title", "Continue"}) {
      auto& part = *screen.Finished->Find(name);
      part.SetLocalScale({0, 0, 1});
      Tween::Scale(part, 1, .32f).With(Ease::OutBack).After(name[0] == 'T' ? seconds : seconds + .6f);
    }
  }
};
LEVEL_PART(Finish, 52)

}  // namespace
}  // namespace paint_screen
