/*
 * Builds the dashboard window out of pages that register themselves, and opens it from the main
 * screen or after a completed quest. The registered makers run when a window is constructed; the
 * window then keeps the pages, gives tabs to those that want one and changes page through
 * SetCurrentPage. A page is shown only while the window is active, so the usual order is to
 * construct, choose a page and then activate. A page ends the visit by raising Left, which
 * destroys the window.
 */
#include "game/meta/dashboard/dashboard_window.h"

#include "engine/async/waits.h"
#include "game/foundation/container.h"
#include "game/foundation/moments.h"
#include "game/library/library_controller.h"
#include "game/meta/main_screen/main_screen.h"
#include "game/meta/main_screen/main_screen_def.h"
#include "game/platform/localization.h"
#include "game/rewards/reward_windows.h"
#include "game/story/quests/quest_player.h"
#include "game/story/quests/quests_controller.h"
#include "game/story/scenes/scenario_player.h"
#include "game/ui/elements/tutorial_state.h"
#include "game/ui/windows/window_manager.h"

namespace meta {

REFLECT_ENUM(DashboardPageType, Quests, Levels, Storage, LevelSets)
REFLECT(DashboardPage, Context, Type, IsVisible)
REFLECT(DashboardTab, Context, Page, Hint, IsSelected, IsLocked, IsDirty, OnClick)
REFLECT(DashboardWindow, ui::Window, Pages, Tabs, CurrentPage, Title, IsLevelsButtonVisible, Gold, Star,
        OnLevelsButtonClick)

namespace {

// The list sits inside a function because pages register from static initialisers in other source
// files. It is built at the first call, whichever file is initialised first.
auto& Listed() {
  static Lineup<std::shared_ptr<DashboardPage> (*)()> pages;
  return pages;
}

std::vector<std::shared_ptr<DashboardPage>> MakePages() {
  std::vector<std::shared_ptr<DashboardPage>> pages;
  // While the controller is enabled, only the first maker in the lineup runs, so the order of
  // registration decides which page remains.
  for (auto& make : Listed().All())
    if (pages.empty() || !Get<library::PineStoryController>().IsEnabled()) pages.push_back(make());
  return pages;
}

}  // namespace

bool detail::AddDashboardPage(const char* name, std::shared_ptr<DashboardPage> (*make)(), Place place) {
  return Listed().Add(name, place, make);
}

void DashboardPage::SetVisible(bool isVisible) {
  // A repeated call with the same value ends here, so a page is not filled again while it is
  // already showing.
  if (IsVisible == isVisible) return;
  IsVisible = isVisible;
  if (isVisible) OnShowing();
  else OnHiding();
}

// The lock is read once, when the tab is made, and nothing here reads it again. A null page gives
// an unlocked tab.
DashboardTab::DashboardTab(std::shared_ptr<DashboardPage> page) : Page(page), IsLocked(page && page->IsLocked()) {
  if (IsLocked) Hint = std::make_shared<rewards::HelpHint>(platform::Localize("ui.dashboard.tab.storage.hint"));
}

DashboardWindow::DashboardWindow(std::optional<DashboardPageType> startingPage)
    : DashboardWindow(MakePages(), startingPage) {}

DashboardWindow::DashboardWindow(const std::vector<std::shared_ptr<DashboardPage>>& pages,
                                 std::optional<DashboardPageType> startingPage)
    : Gold(Get<model::ResourcesData>().Gold.Value()), Star(Get<model::ResourcesData>().Star.Value()) {
  std::vector<std::shared_ptr<DashboardTab>> tabs;
  for (auto& page : pages) {
    Pages.Add(page);
    page->Left.Always([this] { Destroy(); });
    // This stands before the tab test, so a levels page without a tab can still be reached by the
    // button.
    if (page->Type == DashboardPageType::Levels) IsLevelsButtonVisible = true;
    if (!page->HasTab() || !page->CanBeShown()) continue;
    auto& tab = *tabs.emplace_back(std::make_shared<DashboardTab>(page));
    tab.Clicked.Always([this, page = page.get()] {
      if (CurrentPage.Value().get() != page) SetCurrentPage(page->Type);
    });
  }
  // One tab offers no choice: with a quests page and a levels page that has no tab, tabs holds one
  // entry and Tabs stays empty.
  if (tabs.size() > 1) Tabs.SetItems(tabs);
  // This comes last because it marks the selected tab, which has to be in Tabs by then.
  SetCurrentPage(startingPage.value_or(DashboardPageType::Quests));
}

void DashboardWindow::SetCurrentPage(DashboardPageType type) {
  auto wanted = Pages.GetItem(0);
  for (auto page : Pages)
    if (page->Type == type) {
      wanted = page;
      break;
    }
  SetCurrentPage(wanted);
}

void DashboardWindow::SetCurrentPage(std::shared_ptr<DashboardPage> page) {
  if (CurrentPage.Value() == page) return;
  // The old page is hidden before the new one is shown, so OnHiding of the one runs before
  // OnShowing of the other.
  if (CurrentPage) CurrentPage->SetVisible(false);
  CurrentPage = page;
  bool hasName = page && page->Type != DashboardPageType::Levels;
  Title = platform::Localize(hasName ? "ui.dashboard.tab." + EnumName(page->Type) : "ui.PineWindow.Title");
  // In a window that is not active yet, the page is only remembered; OnActiveChanged shows it
  // later.
  if (page && IsActive()) page->SetVisible(true);
  for (auto tab : Tabs) tab->IsSelected = tab->Page.Value() == page;
}

void DashboardWindow::OnActiveChanged(bool isActive) {
  // The marks are read before the current page is shown, so whatever showing it changes appears on
  // the tabs at the next activation.
  if (isActive)
    for (auto tab : Tabs) tab->IsDirty = tab->Page->IsDirty();
  if (CurrentPage) CurrentPage->SetVisible(isActive);
}

// ---- the way to it ----

struct DashboardScreenComponent : MainScreenComponent {
  Property<bool> IsDirty;

  explicit DashboardScreenComponent(const MainScreenComponentsDef& def)
      : MainScreenComponent(def.DashboardScreenComponent.PrefabPath) {}
  bool IsFirstInPlace() const override { return true; }
  void Update() override {
    // A quest counts as new until a QuestItem is made for it, which sets IsViewed.
    auto& quests = Get<story::QuestsData>().ActiveQuests.BaseItems();
    bool hasNew =
        std::ranges::any_of(quests, [](auto& quest) { return !static_cast<const story::QuestData&>(*quest).IsViewed; });
    auto& def = Get<MainScreenComponentsDef>().DashboardScreenComponent;
    IsDirty = hasNew || (def.IsTakeCanCompleteAnyQuest && Get<story::QuestsController>().CanCompleteAllQuest());
  }
  void OnQuestsButtonClick() { ui::Make<DashboardWindow>()->SetActive(true); }
};
REFLECT(DashboardScreenComponent, Context, IsDirty, OnQuestsButtonClick)
MAIN_SCREEN(DashboardScreenComponent, BottomLeft, AfterAll)

// After a scene the player sees what comes next.
AT(QuestCompleted, AfterAll, "QuestsWindow", []() -> Task<> {
  auto isBusy = [] {
    return ui::IsTutorialPlaying() || Get<story::ScenarioPlayer>().IsPlaying() || Get<story::QuestPlayer>().IsPlaying();
  };
  if (isBusy()) co_return;
  co_await Get<ui::WindowManager>().WaitUntilWindowsProgressDone();
  // Both conditions may have changed during the wait, so they are tested again; a dashboard opened
  // meanwhile is not doubled.
  if (isBusy() || Get<ui::WindowManager>().GetWindow<DashboardWindow>()) co_return;
  ui::Make<DashboardWindow>()->SetActive(true);
})

}  // namespace meta
