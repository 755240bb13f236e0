#pragma once
#include "game/binding/lists/collection_binding.h"
#include "game/foundation/lineup.h"
#include "game/meta/main_screen/elements.h"
#include "game/model/continual_queue.h"

namespace meta {

enum class MainScreenPlace { Overlay, BottomLeft, BottomRight };

// Something that a feature has on the main screen: a counter, a button, a row of icons. One line adds it, from the
// feature's own file:
//
//   struct WardrobeScreenComponent : MainScreenComponent {
//     WardrobeScreenComponent() : MainScreenComponent("UI/Wardrobe/Button") {}
//     void OnClick();
//   };
//   REFLECT(WardrobeScreenComponent, Context, OnClick)
//   MAIN_SCREEN(WardrobeScreenComponent, BottomLeft)
//   MAIN_SCREEN(WardrobeScreenComponent, BottomLeft, After("GlobalStoreItem"))      where its place there matters
//
// It is made with the services that its constructor asks for. One that is there for a while comes and goes by
// AddComponent and RemoveComponent, when BeforeUpdateComponents asks.
struct MainScreenComponent : Context, IPageContext {
  MainScreenPlace Place{};

  using IPageContext::IPageContext;
  virtual bool IsFirstInPlace() const { return false; }
  virtual void Update() {}  // the player is back on the main screen, or a window over it has come or gone
};

// The player's home: a page below all windows, there for the whole run. While another page covers it, it rests; when it
// is opened behind one, it is drawn once, so that it is there at once later.
//
//   if (auto* home = Find<MainScreen>()) home->GetComponent<EventBarComponent>()->AddItem(icon);
struct MainScreen : ui::Window, model::IMainScreen {
  Collection<MainScreenComponent> Components;
  Event<> BeforeUpdateComponents;

  explicit MainScreen(MainScreenElementManager& elements);
  void AddComponent(std::shared_ptr<MainScreenComponent> component, MainScreenPlace place);
  bool RemoveComponent(const std::shared_ptr<MainScreenComponent>& component) { return Components.Remove(component); }
  template <class T>
  std::shared_ptr<T> GetComponent() const {
    for (auto component : Components)
      if (auto found = std::dynamic_pointer_cast<T>(component)) return found;
    return nullptr;
  }
  template <class T>
  void RemoveComponent() {
    if (auto found = GetComponent<T>()) RemoveComponent(found);
  }

  void Initialize();  // the player arrives; until then nothing is updated. It does so by itself
  void SetVisible(bool isVisible, MainScreenElementType filter);
  void UpdateComponents();
  bool OnBackButtonClick() override;

protected:
  void OnActiveChanged(bool isActive) override;

private:
  void OnScreenChanged();
  Task<> DrawOnce();
  MainScreenElementManager& elements;
  MainScreenElementVisibilityResolver resolver;
  Subscription screens;
  bool isInitialized = false, isDrawn = false, isSeenNow = false;
};

namespace detail {
struct ListedComponent {
  const char* name;
  MainScreenPlace place;
  std::shared_ptr<MainScreenComponent> (*make)();
};
bool AddMainScreenComponent(const ListedComponent& component, foundation::Place place = {});
}  // namespace detail

}  // namespace meta

#define MAIN_SCREEN(T, Where, ...)                                                                                   \
  [[maybe_unused]] static const bool ENGINE_JOIN(mainScreen, __COUNTER__) = ::meta::detail::AddMainScreenComponent({ \
    #T, ::meta::MainScreenPlace::Where,                                                                              \
        []() -> std::shared_ptr<::meta::MainScreenComponent> { return std::shared_ptr<T>(::engine::Create<T>()); }   \
  } __VA_OPT__(, ) __VA_ARGS__);
