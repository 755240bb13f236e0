#pragma once
#include <set>

#include "game/binding/values/visibility.h"
#include "game/ui/elements/hud.h"
#include "game/ui/windows/window_manager.h"

// Which parts of the main screen are in sight: a window over it may ask for some and hide others.
namespace meta {

enum class MainScreenElementType {
  None = 0,
  Gold = 1,
  Energy = 2,
  Star = 4,
  Settings = 8,
  Play = 16,
  Quests = 32,
  Other = 64,
  Bucks = 128,
  All = 2147483647
};
constexpr MainScreenElementType operator|(MainScreenElementType a, MainScreenElementType b) {
  return static_cast<MainScreenElementType>(static_cast<int>(a) | static_cast<int>(b));
}
constexpr MainScreenElementType operator&(MainScreenElementType a, MainScreenElementType b) {
  return static_cast<MainScreenElementType>(static_cast<int>(a) & static_cast<int>(b));
}
constexpr MainScreenElementType Without(MainScreenElementType all, MainScreenElementType some) {
  return static_cast<MainScreenElementType>(static_cast<int>(all) & ~static_cast<int>(some));
}

// On any object of the main screen that comes and goes with its type.
struct MainScreenElement : ui::CoversRoom {
  MainScreenElementType Type{};

  void SetVisible(bool isVisible);  // it comes a moment later, so that quick changes don't make it flicker
  void OnWake() override;
  void OnDestroy() override;

private:
  engine::Task<> Show();
  std::optional<bool> shown;
  engine::Task<> showing;
};

class MainScreenElementManager {
public:
  void Register(MainScreenElement& element);
  void Unregister(MainScreenElement& element) { elements.erase(&element); }
  void SetVisible(bool isVisible, MainScreenElementType filter);  // the others stay as they are

private:
  void Apply(MainScreenElement& element) const { element.SetVisible((element.Type & mask) != MainScreenElementType{}); }
  std::set<MainScreenElement*> elements;
  MainScreenElementType mask{};
};

// On the root of a window's view: what it wants of the main screen while it is open.
struct MainScreenDialogComponent : engine::Component {
  MainScreenElementType RequiredElements{}, ForbidedElements{};
};

struct MainScreenElementVisibilityResolver : ui::IWindowResolver, engine::Living {
  void OnWindowVisibilityChanged(ui::Window& window, bool isVisible) override;

private:
  std::vector<engine::Ref<MainScreenDialogComponent>> openedDialogs;
};

}  // namespace meta
