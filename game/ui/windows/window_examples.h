#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <typeindex>

// Examples with which roads open windows that ask for more than services. They stand in files NAME_road.cpp of the
// folder that they come from.
namespace ui {

// Of a type that constructors take; one for all windows:
//
//   const ui::Example<model::Rewards> rewards([] { return Read<model::Rewards>(…); });
struct Examples {
  static std::map<std::type_index, std::function<std::shared_ptr<void>()>>& All() {
    static std::map<std::type_index, std::function<std::shared_ptr<void>()>> all;
    return all;
  }
};
template <class T>
struct Example {
  template <class Make>
  explicit Example(Make make) {
    Examples::All()[typeid(T)] = [make]() -> std::shared_ptr<void> {
      if constexpr (std::is_same_v<decltype(make()), std::shared_ptr<T>>) return make();
      else return std::make_shared<T>(make());
    };
  }
};

// Of a window for which such values aren't enough, or another look of one:
//
//   const ui::WindowExample letter("LetterWindow, long", [] { ui::Make<LetterWindow>(…)->SetActive(true); });
//
// One that is seen elsewhere, as it needs the house around it, has none: ("WardrobeWindow", nullptr).
struct WindowExample {
  using Open = std::function<void()>;
  WindowExample(const std::string& name, Open open) { All()[name] = std::move(open); }
  static std::map<std::string, Open>& All() {
    static std::map<std::string, Open> all;
    return all;
  }
};

}  // namespace ui
