#include "game/foundation/container.h"
#include "game/meta/settings/language_window.h"
#include "game/play/settings_controller.h"
#include "game/ui/windows/window.h"

namespace meta {
namespace {

struct SettingsWindow : ui::Window {
  play::SettingsController& controller = Get<play::SettingsController>();
  VariableContext<state::SettingsData> Settings;

  SettingsWindow() : Window("UI/SettingsWindow/SettingsWindow") {
    Settings = std::static_pointer_cast<state::SettingsData>(controller.Data.shared_from_this());
  }
  void OnMusicButtonClick() { controller.SetMusicEnabled(!Settings->IsMusicEnabled); }
  void OnSoundButtonClick() { controller.SetSfxEnabled(!Settings->IsSfxEnabled); }
  void OnLanguageButtonClick() { OpenLanguageWindow(); }
};
REFLECT(SettingsWindow, ui::Window, Settings, OnMusicButtonClick, OnSoundButtonClick, OnLanguageButtonClick)

struct OpenSettingsOnClick : Component {
  void OnPointerClick(PointerEvent&) override {
    if (Find<play::SettingsController>()) ui::Make<SettingsWindow>()->SetActive(true);
  }
};
REFLECT(OpenSettingsOnClick, Component)

}  // namespace
}  // namespace meta
