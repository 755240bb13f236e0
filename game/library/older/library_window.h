#pragma once
#include <set>

#include "game/foundation/lineup.h"
#include "game/library/library_window.h"

// The library as it was before: a tab for each page, and all pages live as long as the window.
namespace library {

// What a page offers to sort by. The popup shows a row of buttons for each field.
struct SortingOption {
  int Id = 0;
  std::string Name;  // the key of a text
};
struct SortingField {
  std::string Name;
  std::vector<SortingOption> Options;
  bool CanDeselect = false;
};

struct SortingPopup : Context {
  struct ButtonItem : Context {
    int OptionId = 0;
    std::string Name;
    Property<bool> IsSelected;
    Event<> Clicked;
    void OnClick() { Clicked(); }
  };
  struct SectionItem : Context {
    std::string Name;
    bool CanDeselect = false;
    Collection<ButtonItem> Buttons;
  };
  Collection<SectionItem> Sections;
  Property<bool> IsVisible;
  Event<bool, int> Changed;  // whether it is chosen now, and its id

  void SetSortingFields(const std::vector<SortingField>& fields);
  void UpdateSelection(const std::set<int>& selected);
  void OnBackgroundClick() { IsVisible = false; }

private:
  void OnButtonItemClick(SectionItem& section, ButtonItem& button);
};

struct PineWindow;

// A feature adds one by a line: OLDER_LIBRARY_PAGE(PineStoryPage)
struct PinePage : Context, IPageContext {
  const PinePageType Type;
  PineWindow& Window;
  Event<> SortingFieldsChanged;

  PinePage(std::string view, PinePageType type, PineWindow& window)
      : IPageContext(std::move(view)), Type(type), Window(window) {}
  virtual std::string GetTab() const { return ""; }  // its view; a page without one is shown by another page
  virtual bool IsTabVisible() const { return true; }
  virtual bool IsUnlocked() const { return true; }  // else its tab opens before the player's eyes
  virtual void Unlock() {}
  virtual bool IsNew() const { return false; }
  virtual void OnTabLeft() {}                     // or the window was closed on it
  virtual void OpenSet(const std::string& id) {}  // a pack or a set that lies there
  virtual void OnActivated() {}
  virtual void OnDeactivated() {}
  virtual void OnWindowActivated() {}
  virtual std::vector<SortingField> GetSortingFields() const { return {}; }  // none: it can't be sorted
  virtual std::set<int> GetSorting() const { return {}; }
  virtual void ChangeSorting(bool isEnabled, int optionId) {}
};

// A tab is about to open. Views show it.
struct PineTabUnlocked : IEvent {
  std::string TabId;
};

struct PineTabItem : Context, IPageContext {
  const std::shared_ptr<PinePage> Page;
  Property<bool> IsSelected, IsVisible, IsContentVisible, IsNew;
  Event<> Clicked;
  explicit PineTabItem(std::shared_ptr<PinePage> page) : IPageContext(page->GetTab()), Page(std::move(page)) {}
  void OnClick() {
    if (!IsSelected) Clicked();
  }
};

struct PineWindow : ui::Window {
  VariableContext<model::ResourcesData> Resources;
  Collection<PineTabItem> Tabs;
  VariableContext<PinePage> CurrentPage;
  Collection<PineComponent> Components;
  VariableContext<library::SortingPopup> SortingPopup;
  Property<bool> IsTitleVisible{true}, IsSortable;

  PineWindow();
  ~PineWindow() override;
  Task<> Flow;  // what the player sees happen; it ends with the window

  void GoToPage(PinePageType type);
  void GoTo(const PineConfigurator& place);
  void SetCurrentPage(std::shared_ptr<PinePage> page);  // also one without a tab of its own
  void UpdateTabsVisibility();
  void OnSortButtonClick();

protected:
  void OnActivated() override;

private:
  void UpdateSorting();
  Task<> UnlockTabs();
  Task<> unlocking;
  Subscription sorting, screens = MakeRoomForPictures(*this);
};

namespace detail {
bool AddOlderPage(const char* name, std::shared_ptr<PinePage> (*make)(PineWindow& window),
                  foundation::Place place = {});
}

}  // namespace library

#define OLDER_LIBRARY_PAGE(T, ...)                                                                                    \
  [[maybe_unused]] static const bool ENGINE_JOIN(olderPage, __COUNTER__) =                                            \
      ::library::detail::AddOlderPage(#T, [](::library::PineWindow& window) -> std::shared_ptr<::library::PinePage> { \
        return std::make_shared<T>(window);                                                                           \
      } __VA_OPT__(, ) __VA_ARGS__);
