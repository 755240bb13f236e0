/*
 * Opens a pause window that holds the time scale at 0 while it is active, and adds the button for
 * it to the level. OpenPause saves first, then makes the window with the painted share; the window
 * loads its preview in the background and switches music and sound through the settings
 * controller. Leaving goes through a second window, whose callbacks end in destroying this one.
 */
#include "game/paint_screen/pause.h"

#include "engine/core/time.h"
#include "engine/ui/controls.h"
#include "game/meta/main_screen/main_screen_def.h"
#include "game/paint_screen/exit_core_window.h"
#include "game/paint_screen/game_commands.h"
#include "game/paint_screen/saving.h"
#include "game/painting/levels_progress.h"
#include "game/painting/preview.h"
#include "game/painting/sprite_asset_provider.h"
#include "game/platform/localization.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/play/settings_controller.h"
#include "game/ui/windows/window_manager.h"

namespace paint_screen {
namespace {

struct TimeStop {
  TimeStop() { Time::SetScale(0); }
  ~TimeStop() { Time::SetScale(1); }
};

struct PauseWindow : ui::Window {
  play::SettingsController& controller = Get<play::SettingsController>();
  VariableContext<state::SettingsData> Settings;
  Property<Asset<Sprite>> Preview;
  Property<float> Painted;
  Property<std::string> Percent;
  std::string Text;  // what becomes of the picture

  explicit PauseWindow(model::LevelDef def, float painted) {
    Settings = std::static_pointer_cast<state::SettingsData>(controller.Data.shared_from_this());
    auto* mode = Get<play::LobbyController>().GetGameMode();
    // A game mode can name its own text for what leaving costs; with no mode or an empty key the
    // general text is used.
    auto loss = mode ? mode->LossByLeaving() : "";
    Text = platform::Localize(loss.empty() ? "ui.PauseWindow.Text" : loss);
    Painted = painted;
    Percent = painting::PercentText(painted);
    Detach(ShowPreview(std::move(def)));
  }
  Task<> ShowPreview(model::LevelDef def) { Preview = co_await painting::LoadPreview(std::move(def)); }
  void OnMusicButtonClick() { controller.SetMusicEnabled(!Settings->IsMusicEnabled); }
  void OnSoundButtonClick() { controller.SetSfxEnabled(!Settings->IsSfxEnabled); }
  void OnExitButtonClick() {
    auto leave = [this] {
      // Time runs again before the game is aborted. A later OnDeactivated finds stop empty, and
      // resetting it again does nothing.
      stop.reset();
      Destroy();
      AbortGame();
    };
    ui::Make<ExitCoreWindow>([this] { Destroy(); }, leave)->SetActive(true);
  }

protected:
  void OnActivated() override { stop.emplace(); }
  void OnDeactivated() override { stop.reset(); }

private:
  std::optional<TimeStop> stop;
};
REFLECT(PauseWindow, ui::Window, Settings, Preview, Painted, Percent, Text, OnMusicButtonClick, OnSoundButtonClick,
        OnExitButtonClick)

struct PauseButton : LevelPart {
  explicit PauseButton(Level& level) {
    if (!IsPasses(::Get<meta::MainScreenComponentsDef>().SettingsComponent.Restriction)) return;
    level.AddItem("TopRightItems", "UI/PaintingScreen/Pause").Get<Button>()->Clicked.Always([&level] {
      OpenPause(level);
    });
  }
};
LEVEL_PART(PauseButton, AfterAll)

}  // namespace

void OpenPause(Level& level) {
  // A finished picture cannot be paused, and a second call while the window exists opens no other.
  if (level.Image.IsFinished() || Get<ui::HistoryWindowManager>().GetWindow<PauseWindow>()) return;
  auto& saver = level.Get<Saving>().Saver;
  saver.SaveLevel();
  // This must come before the window is made, because its constructor starts loading the preview
  // at once.
  Get<painting::SpriteAssetProvider>().RemoveOverride(level.Def.GetPreview());  // it shows what was painted by now
  ui::Make<PauseWindow>(level.Def, saver.CompletionPercent())->SetActive(true);
}

}  // namespace paint_screen
