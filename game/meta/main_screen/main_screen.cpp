/*
 * Builds the main screen from the components that features have listed, and updates them whenever
 * the player can see it again. The constructor makes the components; the first activation starts
 * DrawOnce, which lets the screen be drawn even behind another page. From then on OnScreenChanged
 * switches its scene object on and off, and calls Initialize when it is first seen. Until
 * Initialize has run, SetVisible does nothing. A binding at the end puts each component's view
 * under the node for its place.
 */
#include "game/meta/main_screen/main_screen.h"

#include "engine/async/waits.h"
#include "engine/ui/graphic.h"

namespace meta {
namespace {

Lineup<detail::ListedComponent>& Listed() {
  // A static inside the function, so that it exists when MAIN_SCREEN lines in other files add to
  // it during static initialization, in whatever order they run.
  static Lineup<detail::ListedComponent> listed;
  return listed;
}

}  // namespace

namespace detail {
bool AddMainScreenComponent(const ListedComponent& component, Place place) {
  return Listed().Add(component.name, place, component);
}
}  // namespace detail

REFLECT(MainScreen, ui::Window, Components)

MainScreen::MainScreen(MainScreenElementManager& elements) : elements(elements) {
  // Goes straight to the manager, because the screen's own SetVisible is still without effect
  // here.
  elements.SetVisible(true, MainScreenElementType::All);
  for (auto& listed : Listed().All()) try {  // the others come all the same
      AddComponent(listed.make(), listed.place);
    } catch (...) {
      LogCurrentException(listed.name);
    }
  Get<ui::WindowManager>().AddResolver(resolver);
  screens = Get<ui::HistoryWindowManager>().ScreenChanged.Subscribe([this] { OnScreenChanged(); });
}

void MainScreen::AddComponent(std::shared_ptr<MainScreenComponent> component, MainScreenPlace place) {
  component->Place = place;
  Components.Add(std::move(component));
}

void MainScreen::Initialize() {
  isInitialized = true;
  SetVisible(true, MainScreenElementType::All);
}

void MainScreen::SetVisible(bool isVisible, MainScreenElementType filter) {
  if (!isInitialized) return;
  elements.SetVisible(isVisible, filter);
  if (isVisible) UpdateComponents();
}

void MainScreen::UpdateComponents() {
  BeforeUpdateComponents();
  // Count is read on each pass, so a component may be added during an Update; one that throws is
  // logged and the rest go on.
  for (int i = 0; i < Components.Count(); ++i) try {
      Components[i]->Update();
    } catch (...) {
      LogCurrentException(TypeName(*Components[i]));
    }
}

void MainScreen::OnActiveChanged(bool isActive) {
  if (!isActive) return;
  UpdateComponents();
  // Asked at each activation until the drawing is done.
  if (!isDrawn) Detach(DrawOnce());
}

bool MainScreen::OnBackButtonClick() { return ui::Window::Open("ExitGameWindow") != nullptr; }

Task<> MainScreen::DrawOnce() {
  co_await NextFrame();  // the one that it replaces has gone
  // Makes the screen available to Find, unless another one is registered already.
  if (!Find<MainScreen>()) Container::Register(*this);
  Ref<RawImage> room = SceneObject()->Find("House")->Get<RawImage>();
  // Waits for the image of the house to be enabled, and gives up waiting if it is destroyed.
  co_await Until([room] { return !room || room->IsEnabled(); });
  for (int frames = 2; frames > 0; --frames) co_await EndOfFrame();
  // Set before the call below, which would otherwise return at once.
  isDrawn = true;
  OnScreenChanged();
}

void MainScreen::OnScreenChanged() {
  if (!isDrawn || !SceneObject() || IsDestroyed()) return;
  bool isSeen = Get<ui::HistoryWindowManager>().GetCurrentScreen().get() == this;
  // Remembers the last state, so that only the step from unseen to seen updates the components.
  // Drawn behind another page, the screen is switched off here and Initialize waits until it is in
  // front.
  bool wasSeen = std::exchange(isSeenNow, isSeen);
  SceneObject()->SetActive(isSeen);
  if (!isSeen || wasSeen) return;
  if (isInitialized) UpdateComponents();
  else Initialize();
}

// Puts each component's view into its place.
struct ScreenComponentPlace {
  MainScreenPlace Id{};
  Ref<Node> Transform;
  bool Reverse = false;
  int Limit = -1;  // how many it may hold
};
REFLECT_ENUM(MainScreenPlace, Overlay, BottomLeft, BottomRight)
REFLECT(ScreenComponentPlace, void, Id, Transform, Reverse, Limit)

struct ScreenComponentTemplateBinding : GridBinding {
  std::vector<ScreenComponentPlace> places;

protected:
  const ScreenComponentPlace& PlaceOf(const binding::Context& item) const {
    auto place = dynamic_cast<const MainScreenComponent&>(item).Place;
    auto found = std::ranges::find(places, place, &ScreenComponentPlace::Id);
    // A component whose place isn't set up in the view is an error, not silently left out.
    if (found == places.end()) throw std::runtime_error("The main screen has no place for " + TypeName(item));
    return *found;
  }
  Asset<engine::Template> TemplateFor(const binding::Context& item) const override {
    auto& place = PlaceOf(item);
    // With a Limit of 2 and two children there, the next item gets no template; a negative Limit
    // is never full.
    bool isFull = place.Limit >= 0 && place.Transform->ChildCount() >= place.Limit;
    return isFull ? nullptr : GridBinding::TemplateFor(item);
  }
  Node& ParentFor(const binding::Context& item) override { return *PlaceOf(item).Transform; }
  void OnMade(Node& view, int index) override {
    auto item = view.Get<ItemDataContext>()->Context;
    view.Name = TypeName(*item);
    // The two flags cancel each other out: a view moves to the front if just one of them is set,
    // and stays where it was made if both or neither are.
    if (dynamic_cast<MainScreenComponent&>(*item).IsFirstInPlace() != PlaceOf(*item).Reverse) view.SetSiblingIndex(0);
  }
  void OnItemsClear() override {
    // The list is emptied before the views are destroyed, so nothing that runs meanwhile finds
    // them in it; views already gone are skipped.
    for (auto& view : std::exchange(items, {}))
      if (view) view->DestroyNow();
  }
};
REFLECT(ScreenComponentTemplateBinding, GridBinding, places)

}  // namespace meta
