/*
 * Runs the picture library's window, which shows one page at a time. Features register makers of
 * pages and components during static initialisation; opening the window builds its components and
 * tabs from those line-ups. A tab click goes to the model's GoToPage, which finds the maker by
 * type, and the logic then swaps the new page in for the old one. Calls from outside enter through
 * ShowLibrary, which first asks the older looks, or through GoToLibraryPage, which needs a window
 * that is already open.
 */
#include "game/library/library_window.h"

#include "game/binding/input_lock.h"
#include "game/foundation/container.h"
#include "game/library/thematic_page.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/ui/elements/tab_items.h"
#include "game/ui/windows/history_window_manager.h"
#include "game/ui/windows/window_manager.h"

namespace library {

struct PineWindowView : ui::ViewFacade {
  Ref<Button> CloseButton;
  Ref<Node> PageContainer, TabsContainer;
};

class PineWindowLogic : public ui::LockableViewLogic<PineWindowView, PineWindowModel> {
public:
  PinePageType CurrentTab = PinePageType::Unknown;
  void SetCurrentPage(PinePageType type, std::unique_ptr<ui::IWindowElement> page);

private:
  void InitializeInternal() override;
  void DeInitializeInternal() override;
  std::unique_ptr<ui::IWindowElement> page;
  std::unique_ptr<ui::TabItemsElementModel<PinePageType>> tabs;
};

REFLECT_ENUM(PinePageType, Unknown, Thematic, Premium, Event, Daily)
REFLECT(PineWindowModel, ui::Window, Resources, Components)
REFLECT(PineWindowView, ui::ViewFacade, CloseButton, PageContainer, TabsContainer)

template <class T>
static Lineup<T>& Listed() {
  // Made at the first call, because registrations run while statics of other source files are
  // still being initialised, in no fixed order. Each T has a line-up of its own.
  static Lineup<T> listed;
  return listed;
}
bool detail::AddPage(const char* name, const ListedPage& page, Place place) {
  return Listed<ListedPage>().Add(name, place, page);
}
bool detail::AddComponent(const char* name, MakeComponent make, Place place) {
  return Listed<MakeComponent>().Add(name, place, make);
}

static Task<> MakeRoom(std::weak_ptr<Context> window) {
  co_await NextFrame();  // the screens are still being changed
  if (auto open = window.lock()) static_cast<ui::Window&>(*open).Destroy();
}
// The handler refers to the window, so the subscription must not outlive it. It asks for
// weak_from_this() only when it fires: during the window's construction, when this is called, no
// owner exists yet.
Subscription MakeRoomForPictures(ui::Window& window) {
  return Get<ui::HistoryWindowManager>().ScreenChanged.Subscribe([&window] {
    if (Get<play::LobbyController>().IsInGame()) Detach(MakeRoom(window.weak_from_this()));
  });
}

void MakeLibraryComponents(Collection<PineComponent>& components) {
  for (auto& make : Listed<detail::MakeComponent>().All()) components.Add(make());
}

PineWindowModel::PineWindowModel()
    : MvvmWindow("UI/PineWindow/PineWindow"),
      Resources(std::static_pointer_cast<model::ResourcesData>(Get<model::ResourcesData>().shared_from_this())) {
  MakeLibraryComponents(Components);
}

// A click on the tab that is already open returns here, so its page is not rebuilt. isTabEnabled
// isn't asked, so a page without a tab can still be reached.
void PineWindowModel::GoToPage(PinePageType type) {
  if (!Logic() || Logic()->CurrentTab == type) return;
  auto& pages = Listed<detail::ListedPage>().All();
  auto page = std::ranges::find(pages, type, &detail::ListedPage::type);
  if (page != pages.end()) SetCurrentPage(type, page->make());
  else Console::Warning("[PineWindowModel] There is no page with type " + EnumName(type));
}

void PineWindowModel::SetCurrentPage(PinePageType type, std::unique_ptr<ui::IWindowElement> page) {
  if (Logic()) Logic()->SetCurrentPage(type, std::move(page));
}

void PineWindowModel::OnActivated() {
  if (!Logic() || Logic()->CurrentTab != PinePageType::Unknown) return;
  GoToPage(FindTopicToPaint() ? PinePageType::Thematic : PinePageType::Daily);
}

// isTabEnabled is read once, here: a page that becomes enabled later gets its tab in the next
// window.
void PineWindowLogic::InitializeInternal() {
  Subscriptions.ListenEvent(*View->CloseButton, [this] { Model->Destroy(); });
  std::vector<ui::TabItemData<PinePageType>> items;
  for (auto& listed : Listed<detail::ListedPage>().All())
    if (listed.isTabEnabled())
      items.push_back({listed.type, "", "UI/PineWindow/TabItem/TabItem" + EnumName(listed.type)});
  tabs = std::make_unique<ui::TabItemsElementModel<PinePageType>>(std::move(items), PinePageType::Unknown);
  tabs->Set(*View->TabsContainer);
  Subscriptions.ListenEvent(tabs->OnTabClick, [this](PinePageType type) { Model->GoToPage(type); });
}

void PineWindowLogic::DeInitializeInternal() {
  tabs->Destroy();
  if (page) page->Destroy();
}

// Takes over next, which must not be null. The old page is destroyed before its pointer is
// overwritten.
void PineWindowLogic::SetCurrentPage(PinePageType type, std::unique_ptr<ui::IWindowElement> next) {
  if (page) page->Destroy();
  page = std::move(next);
  CurrentTab = type;
  page->Create(*View->PageContainer);
  tabs->SetCurrentTab(type);
}

static Task<> Show(PineConfigurator configurator) {
  auto window = ui::Make<PineWindowModel>();
  co_await window->WhenReady();
  if (configurator) configurator(*window);
  window->SetActive(true);
}

// The window is looked up after the wait, since it may have closed by then. page must hold a
// function, as it is called untested.
static Task<> GoTo(PineConfigurator page) {
  InputLock lock;
  co_await NextFrame();
  if (auto library = Get<ui::WindowManager>().GetWindow<PineWindowModel>()) page(*library);
}
void GoToLibraryPage(PineConfigurator page) { Detach(GoTo(std::move(page))); }

void ShowLibrary(PineConfigurator configurator) {
  if (std::ranges::any_of(olderLibraries.All(), [&](auto open) { return open(configurator); })) return;
  Detach(Show(std::move(configurator)));
}

}  // namespace library
