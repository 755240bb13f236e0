/*
 * Runs the older look of the library, where the window makes a page and a tab for every registered
 * maker and keeps them until it closes. Clicks on tabs and requests from outside both end in
 * SetCurrentPage, which deactivates the old page, activates the new one and then brings sorting
 * and tabs into line with it. The popup is filled from the fields the current page offers and
 * reports a choice back to that page. On activation the window also opens, one after another,
 * visible tabs that are still locked.
 */
#include "game/library/older/library_window.h"

#include "engine/async/waits.h"
#include "game/foundation/container.h"
#include "game/foundation/events_manager.h"
#include "game/library/library_controller.h"
#include "game/library/older/slot_windows.h"
#include "game/library/older/slots.h"
#include "game/ui/windows/window_manager.h"

namespace library {

REFLECT(SortingPopup::ButtonItem, Context, Name, IsSelected, OnClick)
REFLECT(SortingPopup::SectionItem, Context, Name, Buttons)
REFLECT(SortingPopup, Context, Sections, IsVisible, OnBackgroundClick)
REFLECT(PinePage, Context, Type)
REFLECT(PineTabUnlocked, IEvent, TabId)
REFLECT(PineTabItem, Context, IsSelected, IsVisible, IsContentVisible, IsNew, OnClick)
REFLECT(PineWindow, ui::Window, Resources, Tabs, CurrentPage, Components, SortingPopup, IsTitleVisible, IsSortable,
        OnSortButtonClick)

// ---- sorting ----

void SortingPopup::SetSortingFields(const std::vector<SortingField>& fields) {
  Sections.Clear();
  for (auto& field : fields) {
    auto section = std::make_shared<SectionItem>();
    section->Name = field.Name;
    section->CanDeselect = field.CanDeselect;
    for (auto& option : field.Options) {
      auto button = std::make_shared<ButtonItem>();
      button->OptionId = option.Id;
      button->Name = option.Name;
      // The handler holds bare pointers, because the section owns the button and the button owns
      // this handler: shared ones would form a cycle that is never freed.
      button->Clicked.Always(
          [this, section = section.get(), button = button.get()] { OnButtonItemClick(*section, *button); });
      section->Buttons.Add(button);
    }
    Sections.Add(section);
  }
}

void SortingPopup::UpdateSelection(const std::set<int>& selected) {
  for (auto section : Sections)
    for (auto button : section->Buttons) button->IsSelected = selected.contains(button->OptionId);
}

// At most one button stays selected in a section. With option 1 selected, a click on 2 clears 1
// and sends (true, 2); another click on 2 sends (false, 2) if the section can be deselected, else
// it does nothing.
void SortingPopup::OnButtonItemClick(SectionItem& section, ButtonItem& button) {
  if (button.IsSelected && !section.CanDeselect) return;
  bool isChosen = !button.IsSelected;
  for (auto other : section.Buttons) other->IsSelected = isChosen && other.get() == &button;
  int option = button.OptionId;
  IsVisible = false;
  Changed(isChosen, option);  // it may exchange the buttons
}

// ---- the window ----

static auto& Listed() {
  static Lineup<std::shared_ptr<PinePage> (*)(PineWindow&)> pages;
  return pages;
}
bool detail::AddOlderPage(const char* name, std::shared_ptr<PinePage> (*make)(PineWindow& window), Place place) {
  return Listed().Add(name, place, make);
}

// True means the request is taken, even if the window only opens after the question is closed.
// False passes it on to the next look.
OLDER_LIBRARY("Slots", [](const PineConfigurator& place) {
  auto& library = Get<PineStoryController>();
  if (library.IsUI2Enabled() || !library.IsEnabled()) return false;
  if (auto window = Get<ui::WindowManager>().GetWindow<PineWindow>()) {
    window->GoTo(place);
    return true;
  }
  // Copies place, since this may run after the caller's reference has ended.
  auto open = [place] {
    auto window = ui::Make<PineWindow>();
    window->GoTo(place);
    window->SetActive(true);
  };
  auto* waiting = Get<PictureSlotsController>().GetTakenLevel();
  if (!waiting) {
    open();
    return true;
  }
  auto question = ui::Make<PineReplacementWindow>("PineReplacementRecoveryWindow", *waiting);
  question->Answered.Always([](bool isKept) {
    if (!isKept) Get<PictureSlotsController>().Reject();
  });
  question->Closed.Always(open);  // without an answer it is kept, too
  question->SetActive(true);
  return true;
})

PineWindow::PineWindow()
    : Window("UI/PineWindowUI1/PineWindow"),
      Resources(std::static_pointer_cast<model::ResourcesData>(Get<model::ResourcesData>().shared_from_this())),
      SortingPopup(std::make_shared<library::SortingPopup>()) {
  Get<PictureSlotsController>().FitToLeague();
  for (auto& make : Listed().All()) {
    auto tab = std::make_shared<PineTabItem>(make(*this));
    tab->Clicked.Always([this, type = tab->Page->Type] { GoToPage(type); });
    Tabs.Add(tab);
  }
  MakeLibraryComponents(Components);
  SortingPopup->Changed.Always([this](bool isEnabled, int option) { CurrentPage->ChangeSorting(isEnabled, option); });
  UpdateTabsVisibility();
  // Must come before GoToPage, which clears the mark on the tab it selects.
  for (auto tab : Tabs) tab->IsNew = tab->Page->IsNew();
  // A Thematic page has to be registered, otherwise this throws. From here on CurrentPage is set,
  // and other methods use it untested.
  GoToPage(PinePageType::Thematic);
}

PineWindow::~PineWindow() {
  if (CurrentPage) CurrentPage->OnDeactivated();
  for (auto tab : Tabs)
    if (tab->IsSelected) tab->Page->OnTabLeft();
}

void PineWindow::UpdateTabsVisibility() {
  for (auto tab : Tabs) {
    tab->IsVisible = tab->Page->IsTabVisible();
    tab->IsContentVisible = tab->Page->IsUnlocked();
  }
}

Task<> PineWindow::UnlockTabs() {
  for (auto tab : Tabs) {
    if (!tab->IsVisible || tab->IsContentVisible) continue;
    co_await Delay(.5f);
    co_await Emit(PineTabUnlocked{.TabId = EnumName(tab->Page->Type)});
    tab->Page->Unlock();
    tab->IsContentVisible = true;
    tab->IsNew = !tab->IsSelected && tab->Page->IsNew();
  }
}

void PineWindow::GoToPage(PinePageType type) {
  for (auto tab : Tabs)
    if (tab->Page->Type == type) return SetCurrentPage(tab->Page);
  throw std::out_of_range("Page with type " + EnumName(type) + " is not found");
}

// Unlike GoToPage this doesn't throw for a type without a tab: the current page stays and is given
// the id. A page that is already current is not activated again.
void PineWindow::GoTo(const PineConfigurator& place) {
  for (auto tab : Tabs)
    if (tab->Page->Type == place.Page && tab->Page != CurrentPage.Value()) SetCurrentPage(tab->Page);
  if (!place.Id.empty()) CurrentPage->OpenSet(place.Id);
}

void PineWindow::SetCurrentPage(std::shared_ptr<PinePage> page) {
  if (CurrentPage) CurrentPage->OnDeactivated();
  sorting = page->SortingFieldsChanged.Subscribe([this] { UpdateSorting(); });
  page->OnActivated();
  CurrentPage = page;
  // Reads the fields through CurrentPage, so it has to follow the assignment.
  UpdateSorting();
  for (auto tab : Tabs) {
    // Compares types, not pages: a page without a tab of its own keeps the tab of its type
    // selected, and OnTabLeft isn't called when moving between the two.
    bool isSelected = tab->Page->Type == page->Type;
    if (isSelected == tab->IsSelected) continue;
    tab->IsSelected = isSelected;
    if (isSelected) tab->IsNew = false;
    else tab->Page->OnTabLeft();
  }
}

void PineWindow::UpdateSorting() {
  auto fields = CurrentPage->GetSortingFields();
  IsSortable = !fields.empty();
  if (IsSortable) SortingPopup->SetSortingFields(fields);
}

void PineWindow::OnSortButtonClick() {
  // SetSortingFields makes new buttons without a selection, so it is read from the page at each
  // opening.
  SortingPopup->UpdateSelection(CurrentPage->GetSorting());
  SortingPopup->IsVisible = true;
}

void PineWindow::OnActivated() {
  CurrentPage->OnWindowActivated();
  // Comes before UnlockTabs, which picks its tabs by these flags. A run that is still going is
  // left alone, so two never announce the same tab.
  UpdateTabsVisibility();
  if (unlocking.IsOver()) unlocking = UnlockTabs();
}

}  // namespace library
