#pragma once
#include "game/binding/lists/collection_binding.h"
#include "game/foundation/lineup.h"
#include "game/model/economy/resources.h"
#include "game/ui/windows/hint_manager.h"
#include "game/ui/windows/window.h"

namespace meta {

enum class DashboardPageType { Quests, Levels, Storage, LevelSets };

// A page of the dashboard. It fills itself each time it is shown. A feature adds one from its own file:
//
//   DASHBOARD_PAGE(StoragePage)      or DASHBOARD_PAGE(StoragePage, After("QuestsPage"))
//
// While all pictures are in the library, the quests are the only page.
struct DashboardPage : Context, IPageContext {
  DashboardPageType Type;
  Property<bool> IsVisible;
  Event<> Left;  // it has done what the player came for

  DashboardPage(std::string view, DashboardPageType type) : IPageContext(std::move(view)), Type(type) {}
  void SetVisible(bool isVisible);

  virtual bool HasTab() const { return true; }
  virtual bool CanBeShown() const { return true; }
  virtual bool IsLocked() const { return false; }
  virtual bool IsDirty() const { return false; }

protected:
  virtual void OnShowing() {}
  virtual void OnHiding() {}
};

struct DashboardTab : Context {
  VariableContext<DashboardPage> Page;
  VariableContext<ui::HintData> Hint;  // why it is locked
  Property<bool> IsSelected, IsLocked, IsDirty;
  Event<> Clicked;

  explicit DashboardTab(std::shared_ptr<DashboardPage> page = nullptr);
  void OnClick() {
    if (!IsLocked) Clicked();
  }
};

struct DashboardWindow : ui::Window {
  Collection<DashboardPage> Pages;
  Collection<DashboardTab> Tabs;  // none where there is nothing to choose
  VariableContext<DashboardPage> CurrentPage;
  Property<std::string> Title;  // of the page
  Property<bool> IsLevelsButtonVisible;
  VariableContext<model::ResourceData> Gold, Star;

  explicit DashboardWindow(std::optional<DashboardPageType> startingPage = {});
  DashboardWindow(const std::vector<std::shared_ptr<DashboardPage>>& pages,
                  std::optional<DashboardPageType> startingPage);
  void SetCurrentPage(DashboardPageType type);  // the first one, if there is none of this type
  void SetCurrentPage(std::shared_ptr<DashboardPage> page);
  void OnLevelsButtonClick() { SetCurrentPage(DashboardPageType::Levels); }

protected:
  void OnActiveChanged(bool isActive) override;
};

namespace detail {
bool AddDashboardPage(const char* name, std::shared_ptr<DashboardPage> (*make)(), foundation::Place place = {});
}

}  // namespace meta

#define DASHBOARD_PAGE(T, ...)                                                                                   \
  [[maybe_unused]] static const bool ENGINE_JOIN(dashboardPage, __COUNTER__) = ::meta::detail::AddDashboardPage( \
      #T,                                                                                                        \
      []() -> std::shared_ptr<::meta::DashboardPage> { return std::make_shared<T>(); } __VA_OPT__(, ) __VA_ARGS__);
