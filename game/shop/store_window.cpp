/*
 * Builds the shop window from the controller's pages and keeps it right while it is open.
 * STORE_ELEMENT registers a maker for each card class; AddPage looks it up by class name, makes
 * the cards and adds a tab for each page that has some. Pages and Tabs run in parallel, so an
 * index means the same page in both. GoToPage turns a path into a scroll position, and
 * OnScrollPositionChanged turns a position back into a tab. Cards leave through Remove, either by
 * themselves or when RemoveEnded finds them no longer for sale, and closing sends a report of the
 * visit.
 */
#include "game/shop/store_window.h"

#include "engine/async/waits.h"
#include "engine/ui/layout.h"
#include "game/analytics/analytics.h"
#include "game/meta/main_screen/main_screen.h"
#include "game/model/economy/purchases.h"

namespace shop {

REFLECT(GlobalStorePageElement, Context, Id, Width)
REFLECT(GlobalStorePage, Context, Id, Width, Items)
REFLECT(GlobalStoreTabItem, Context, Id, Name, Icon, IsSelected, IsNew, IsFree, OnClick)
REFLECT(GlobalStoreWindow, ui::Window, Tabs, Pages, ScrollPosition, PagesWidth, GoldData, EnergyData, StarData,
        OnCloseButtonClick, OnGoldClick, OnEnergyClick)

namespace {

// Distances, as the views have them.
constexpr float Margin = 36, LastMargin = 176, PageGap = 100, ElementGap = 42;

// The map lives inside a function so that it is made at first use. STORE_ELEMENT fills it while
// static variables of other source files are set up, and their order is not fixed.
std::map<std::string, detail::MakeStoreElement, std::less<>>& ElementKinds() {
  static std::map<std::string, detail::MakeStoreElement, std::less<>> kinds;
  return kinds;
}

// The way into the shop from home, with a badge while there is something new.
struct GlobalStoreItem : meta::MainScreenComponent {
  GlobalStoreController& store;
  Property<bool> IsActive, IsNew, IsFree;
  Subscription updates;

  explicit GlobalStoreItem(GlobalStoreController& store)
      : MainScreenComponent("UI/GlobalStoreWindow/GlobalStoreItem"),
        store(store),
        IsActive(store.IsActive()),
        updates(store.OnElementsUpdates.Subscribe([this] { Show(); })) {}
  void OnClick() {
    if (model::ReachStore()) ui::Make<GlobalStoreWindow>("MainScreen")->SetActive(true);
  }

private:
  // One badge at a time, and a gift goes before news. It runs on OnElementsUpdates, so both badges
  // are blank until the first refresh.
  void Show() {
    IsFree = store.IsFree();
    IsNew = store.IsNew() && !store.IsFree();
  }
};
REFLECT(GlobalStoreItem, Context, IsActive, IsNew, IsFree, OnClick)
MAIN_SCREEN(GlobalStoreItem, BottomLeft, BeforeAll)

}  // namespace

bool detail::AddStoreElement(const char* className, MakeStoreElement make) {
  // The first maker for a name stays; a second one under the same name is not taken, and the
  // result is false.
  return ElementKinds().emplace(className, make).second;
}

void GlobalStorePageElement::Dispose() {
  // Store is set by AddPage after the card was made, so in a card's constructor this does nothing.
  if (Store) Store->OnElementDispose(*this);
}
void GlobalStorePageElement::OnIapPurchase(bool isBought, const std::string& productId) {
  if (Store) Store->OnIapPurchase(isBought, productId);
}

void GlobalStoreTabItem::OnClick() {
  if (Store && !IsSelected) Store->GoToPage(Id);
}
void GlobalStoreTabItem::SetSelected(bool isSelected) {
  // Scrolling calls this again and again for the same tab. The early return keeps RemoveFromNew to
  // real changes.
  if (IsSelected == isSelected) return;
  IsSelected = isSelected;
  if (!isSelected) return;
  IsNew = IsFree = false;
  Get<GlobalStoreController>().RemoveFromNew(Id);
}

GlobalStoreWindow::GlobalStoreWindow(std::string location, std::string path, std::vector<std::string> filter)
    : start(std::move(path)), visit{.Location = std::move(location)}, openTime(Get<TimeProvider>().GetUtcTime()) {
  auto& resources = Get<model::ResourcesData>();
  GoldData = resources.Gold.Value();
  EnergyData = resources.Energy.Value();
  StarData = resources.Star.Value();
  for (auto& page : Get<GlobalStoreController>().GetStoreElements())
    if (filter.empty() || std::ranges::find(filter, page.Id) != filter.end()) AddPage(page, filter.empty());
  // A missing start becomes the first tab, so that ScrollToStart has a target and the report in
  // Dispose names a page. With no tabs it stays empty.
  if (start.empty() && Tabs.Count()) start = Tabs[0]->Id;
  updates = Get<GlobalStoreController>().OnElementsUpdates.Subscribe([this] { RemoveEnded(); });
}

void GlobalStoreWindow::AddPage(const StorePageData& data, bool isAtHome) {
  auto page = std::make_shared<GlobalStorePage>(data.Id);
  for (auto& element : data.Elements) try {
      auto kind = ElementKinds().find(element.ElementClassName);
      if (kind == ElementKinds().end()) throw std::runtime_error("nobody knows " + element.ElementClassName);
      auto card = kind->second(element);
      // A filter means that the shop was opened away from home, where a card has to say that it is
      // of use.
      if (!isAtHome && !card->IsOfUseAnywhere()) continue;
      card->Store = this;
      page->Items.Add(std::move(card));
    } catch (const std::exception& error) {  // one card, not the shop
      Console::ErrorOnce("[GlobalStore] " + element.Id + " is left out: " + error.what());
    }
  // A page without cards gets no tab either. Pages and Tabs must be added to together, since
  // Remove uses one index for both.
  if (!page->Items.Count()) return;
  Pages.Add(page);
  auto tab = std::make_shared<GlobalStoreTabItem>();
  tab->Id = data.Id;
  tab->Name = data.NameLocalizationKey;
  tab->Icon = data.Icon;
  tab->IsFree = data.IsFree;
  tab->IsNew = data.IsNew && !tab->IsFree;
  tab->Store = this;
  Tabs.Add(tab);
}

// Returns a copy, so a caller can remove cards from the pages while it walks through the list.
std::vector<std::shared_ptr<GlobalStorePageElement>> GlobalStoreWindow::Elements() const {
  std::vector<std::shared_ptr<GlobalStorePageElement>> elements;
  for (auto page : Pages)
    for (auto element : page->Items) elements.push_back(element);
  return elements;
}

void GlobalStoreWindow::OnActivated() {
  RemoveEnded();
  for (auto& element : Elements()) element->UpdateElement();
  // ScrollToStart fills scrolled, so the jump to the start happens once, and a player who comes
  // back to the window finds it where he left it.
  if (!scrolled) Detach(ScrollToStart());
}

Task<> GlobalStoreWindow::ScrollToStart() {
  scrolled = ScrollPosition.OnChange.Subscribe([this] { OnScrollPositionChanged(); });
  for (int i = 0; i < 2; ++i) co_await NextFrame();  // pages come first, then their cards
  // Widths come from the views and are 666 before that. The layout has to be done before GoToPage
  // adds them up.
  LayoutNow(*SceneObject());
  GoToPage(start, true);
}

// Adds up widths until the target is reached. With pages of 1000 and 2000 and 1600 in sight, the
// second begins at 36 + 1000 + 100 = 1136, so left is 1100. The room to scroll is 3236 - 100 + 176
// - 1600 = 1712, and x becomes about 0.64.
void GlobalStoreWindow::GoToPage(const std::string& path, bool instant) {
  auto slash = path.find('/');
  auto pageId = path.substr(0, slash), elementId = slash == path.npos ? "" : path.substr(slash + 1);
  std::optional<float> left;  // of what is in sight: it begins with the page or the card that is wanted
  float end = Margin;
  for (auto page : Pages) {
    if (page->Id == pageId) left = end - Margin;  // also where the card isn't there
    float at = end;
    for (auto element : page->Items) {
      if (page->Id == pageId && element->Id == elementId) left = at - Margin;
      at += element->Width + ElementGap;
    }
    end += page->Width + PageGap;
  }
  float room = end - PageGap + LastMargin - PagesWidth;
  // Marks the move as the window's own, so that OnScrollPositionChanged doesn't pick a tab by
  // position. The wanted one is selected below, even if the strip can't scroll that far.
  isGoing = true;
  if (left && room > 0) ScrollPosition = Vec2{std::clamp(*left / room, 0.f, 1.f), instant ? 1.f : 0.f};
  isGoing = false;
  SelectTab(pageId);
}

void GlobalStoreWindow::SelectTab(std::string_view id) {
  for (auto tab : Tabs) tab->SetSelected(tab->Id == id);
}

// The player scrolls: the tab follows.
void GlobalStoreWindow::OnScrollPositionChanged() {
  if (isGoing || !ScrollPosition.Value()) return;
  // Gaps and margins are left out, so the place is approximate. With pages of 800 and 1500 and
  // 1600 in sight, x = 0.4 gives 920: the first page still counts, up to 800 + 200. At x = 0.5 it
  // is 1150, and the second is chosen.
  float whole = 0, from = 0;
  for (auto page : Pages) whole += page->Width;
  float at = ScrollPosition.Value()->x * whole;
  for (auto page : Pages) {
    float more = page->Width > 1000 ? 0 : 200;  // small pages count a little longer
    if (from + page->Width + more > at && from + more < at + PagesWidth) return SelectTab(page->Id);
    from += page->Width;
  }
}

void GlobalStoreWindow::OnElementDispose(GlobalStorePageElement& element) {
  if (element.CloseStoreWindowOnDispose) Destroy();
  Remove(element);
}

void GlobalStoreWindow::RemoveEnded() {
  for (auto& element : Elements())
    if (!element->IsForSale()) Remove(*element);
}

// With the last one its page goes, and the tab of that.
void GlobalStoreWindow::Remove(GlobalStorePageElement& element) {
  // The pages may hold the last reference to the card, and the call may come from the card itself,
  // so it is kept alive until the end.
  auto kept = element.shared_from_this();
  // Backwards, so that removing page i doesn't shift those still to be looked at.
  for (int i = Pages.Count(); i-- > 0;) {
    auto page = Pages[i];
    if (int index = page->Items.IndexOf(&element); index >= 0) page->Items.Remove(index);
    if (page->Items.Count()) continue;
    Pages.Remove(i);
    bool wasSelected = Tabs[i]->IsSelected;
    Tabs.Remove(i);
    // The tab that moved into the gap is selected, or the new last one: if tab 2 of 0 to 2 goes,
    // min(2, 1) gives 1.
    if (wasSelected && Tabs.Count()) Tabs[std::min(i, Tabs.Count() - 1)]->SetSelected(true);
  }
}

void GlobalStoreWindow::OnIapPurchase(bool isBought, const std::string& productId) {
  // The last payment decides the result, while the products add up, as in "a,b".
  visit.Result = isBought ? BankOpenResult::PaymentSuccessful : BankOpenResult::PaymentFailed;
  if (isBought) visit.PurchasedProducts += (visit.PurchasedProducts.empty() ? "" : ",") + productId;
}

void GlobalStoreWindow::OnCloseButtonClick() {
  // Works out the flags once more, so that pages seen in this visit stop being news without
  // waiting for the next refresh.
  Get<GlobalStoreController>().GetStoreElements();
  Destroy();
}

void GlobalStoreWindow::Dispose() {
  // Ends the listening first, so that a scroll change during the closing can't select a tab and
  // mark its page as seen.
  scrolled = {};
  for (auto& element : Elements()) element->OnStoreClose();
  // Splits the path that the window was opened with: "Resources/GoldBundles" gives the page
  // Resources and the product GoldBundles. Later moves between pages don't change start.
  auto slash = start.find('/');
  visit.StartPage = start.substr(0, slash);
  if (slash != start.npos) visit.StartProductId = start.substr(slash + 1);
  visit.Duration = static_cast<int>(Get<TimeProvider>().GetUtcTime() - openTime);
  analytics::Send(visit);
}

}  // namespace shop
