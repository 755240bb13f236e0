#pragma once
#include <functional>
#include <string>

#include "game/foundation/lineup.h"

namespace meta {

// A place in the settings window. A feature adds its own from its own file:
//
//   SETTING("Rate", .Icon = "Icons/star", .Act = [] { Get<RateUsController>().RateUp(); })
//   SETTING("Notifications", .Place = After("Sound"), .Act = Switch, .IsOn = [] { return …; })
//
// Its label is the text "ui.SettingsWindow.Rate". What it shows is asked for anew while the window is open.
struct Setting {
  const char* Name;
  foundation::Place Place{};
  const char* Icon = "";
  std::function<void()> Act;
  std::function<bool()> IsOn;          // makes it a switch
  std::function<std::string()> Value;  // what is chosen there now, in words or as the key of a text
  std::function<bool()> IsThere;       // else it always is
  bool Closes = false;                 // it leads away from the settings
};

namespace detail {
bool AddSetting(Setting setting);
}

}  // namespace meta

#define SETTING(Id, ...)                                                 \
  [[maybe_unused]] static const bool ENGINE_JOIN(setting, __COUNTER__) = \
      ::meta::detail::AddSetting(::meta::Setting{.Name = Id, __VA_ARGS__});
