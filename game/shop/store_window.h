#pragma once
#include "game/binding/lists/collection_binding.h"
#include "game/model/economy/resources.h"
#include "game/shop/store.h"
#include "game/shop/windows/resource_shops.h"
#include "game/ui/windows/window.h"

namespace shop {

struct GlobalStoreWindow;

// A card in the shop. Its view tells its Width.
struct GlobalStorePageElement : Context, IPageContext {
  std::string Id;
  Property<float> Width{666};
  bool CloseStoreWindowOnDispose = false;  // it leads to what was sold
  Ref<GlobalStoreWindow> Store;

  explicit GlobalStorePageElement(const StoreElementData& data)
      : IPageContext(data.ElementTemplate), Id(data.Id), def(data.Def) {}
  // Whether it is still there: asked while the shop is open. It goes by itself when what it sells has ended, or brings
  // nothing any more.
  virtual bool IsForSale() const { return !def->GetElements().empty(); }
  virtual bool IsOfUseAnywhere() const { return false; }  // else it is opened, worn or put up at home
  virtual void UpdateElement() {}                         // the shop is in sight, for the first time or again
  virtual void OnStoreClose() {}

protected:
  void Dispose();                                                   // leaves the shop: it was sold
  void OnIapPurchase(bool isBought, const std::string& productId);  // for all that is bought with money

private:
  const std::shared_ptr<const StoreElementDef> def;
};

struct GlobalStorePage : Context, IPageContext {
  std::string Id;
  Property<float> Width{666};
  Collection<GlobalStorePageElement> Items;
  explicit GlobalStorePage(std::string id) : IPageContext("UI/GlobalStoreWindow/Page"), Id(std::move(id)) {}
};

struct GlobalStoreTabItem : Context {
  std::string Id, Name, Icon;
  Property<bool> IsSelected, IsNew, IsFree;
  Ref<GlobalStoreWindow> Store;
  void OnClick();
  void SetSelected(bool isSelected);
};

// All pages on one strip, with a tab for each. A path is "Resources", or "Resources/GoldBundles" for one card.
struct GlobalStoreWindow : ui::Window {
  static constexpr auto Gold = "Resources/GoldBundles", Energy = "Resources/EnergyBundles";

  Collection<GlobalStoreTabItem> Tabs;
  Collection<GlobalStorePage> Pages;
  Property<std::optional<Vec2>> ScrollPosition;  // x from 0 to 1; y is 1 to be there at once
  Property<float> PagesWidth{666};               // of the part in sight; the view tells it
  VariableContext<model::ResourceData> GoldData, EnergyData, StarData;

  // Without a start it opens on its first page. A filter leaves only the pages that it names,
  // and of them what is of use away from home.
  explicit GlobalStoreWindow(std::string location, std::string start = {}, std::vector<std::string> filter = {});
  void GoToPage(const std::string& path, bool instant = false);
  void SelectTab(std::string_view id);
  void OnCloseButtonClick();
  void OnGoldClick() { GoToPage(Gold); }
  void OnEnergyClick() { GoToPage(Energy); }

  void OnElementDispose(GlobalStorePageElement& element);
  void RemoveEnded();
  void OnIapPurchase(bool isBought, const std::string& productId);

protected:
  void OnActivated() override;
  void Dispose() override;

private:
  void AddPage(const StorePageData& page, bool isAtHome);
  void Remove(GlobalStorePageElement& element);
  Task<> ScrollToStart();
  void OnScrollPositionChanged();
  std::vector<std::shared_ptr<GlobalStorePageElement>> Elements() const;  // of all pages
  std::string start;
  BankOpenEvent visit;
  std::int64_t openTime;
  Subscription scrolled, updates;
  bool isGoing = false;  // by itself, not by the player's finger
};

namespace detail {
using MakeStoreElement = std::shared_ptr<GlobalStorePageElement> (*)(const StoreElementData& data);
bool AddStoreElement(const char* className, MakeStoreElement make);
}  // namespace detail

}  // namespace shop

#define STORE_ELEMENT(T)                                                                                       \
  [[maybe_unused]] static const bool ENGINE_JOIN(storeElement, __COUNTER__) = ::shop::detail::AddStoreElement( \
      #T, [](const ::shop::StoreElementData& data) -> std::shared_ptr<::shop::GlobalStorePageElement> {        \
        return std::make_shared<T>(data);                                                                      \
      });
