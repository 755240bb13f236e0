/*
 * Keeps the settings that SETTING adds at startup and shows them in a window, those with IsOn as
 * switches and the others as buttons. The window wraps the settings in items when it is built. A
 * click runs the setting's Act and reads its state back, and application ticks refresh the items
 * in between.
 */
#include "game/meta/settings/settings_window.h"

#include <map>

#include "game/binding/lists/collection_binding.h"
#include "game/foundation/application_event_provider.h"
#include "game/foundation/container.h"
#include "game/play/settings_controller.h"
#include "game/ui/windows/window.h"

namespace meta {
namespace {

// Created at the first call, because settings are added during static initialisation, whose order
// across source files is not fixed.
Lineup<Setting>& Settings() {
  static Lineup<Setting> all;
  return all;
}

struct SettingItem : Context {
  const Setting& setting;
  Property<std::string> Name, Label, Icon, Value;
  Property<bool> HasValue, IsOn;
  Event<> Clicked;

  explicit SettingItem(const Setting& setting)
      : setting(setting),
        Name(setting.Name),
        Label("ui.SettingsWindow." + std::string(setting.Name)),
        Icon(setting.Icon) {
    Update();
  }
  void Update() {
    if (setting.IsOn) IsOn = setting.IsOn();
    if (setting.Value) Value = setting.Value();
    HasValue = !Value->empty();
  }
  void OnClick() {
    // Act has to be set, since an empty std::function throws when called. Update follows it so
    // that the new state shows at once, not at the next tick.
    setting.Act();
    Update();
    if (setting.Closes) Clicked();
  }
};
REFLECT(SettingItem, Context, Name, Label, Icon, Value, HasValue, IsOn, OnClick)

struct SettingsWindow : ui::Window {
  Collection<SettingItem> Switches, Buttons;
  Subscription ticks;

  explicit SettingsWindow(ApplicationEventProvider& application) {
    for (auto& setting : Settings().All()) {
      // Asked once, while the window is built: a setting that becomes available later shows up
      // when the window is next opened.
      if (setting.IsThere && !setting.IsThere()) continue;
      auto item = std::make_shared<SettingItem>(setting);
      item->Clicked.Always([this] { Destroy(); });
      (setting.IsOn ? Switches : Buttons).Add(std::move(item));
    }
    ticks = application.ApplicationTick.Subscribe([this] {
      for (auto item : Switches) item->Update();
      for (auto item : Buttons) item->Update();
    });
  }
};
REFLECT(SettingsWindow, ui::Window, Switches, Buttons)

struct OpenSettingsOnClick : Component {
  void OnPointerClick(PointerEvent&) override {
    // Building the items for Music and Sound already reads this controller, so without it the
    // window stays closed.
    if (Container::Find<play::SettingsController>()) ui::Window::Open("SettingsWindow");
  }
};
REFLECT(OpenSettingsOnClick, Component)

play::SettingsController& Controller() { return Get<play::SettingsController>(); }
SETTING(
    "Music", .Act = [] { Controller().SetMusicEnabled(!Controller().Data.IsMusicEnabled); },
    .IsOn = [] { return Controller().Data.IsMusicEnabled.Value(); })
SETTING(
    "Sound", .Place = After("Music"), .Act = [] { Controller().SetSfxEnabled(!Controller().Data.IsSfxEnabled); },
    .IsOn = [] { return Controller().Data.IsSfxEnabled.Value(); })

}  // namespace

bool detail::AddSetting(Setting setting) { return Settings().Add(setting.Name, setting.Place, setting); }

}  // namespace meta
