/*
 * Builds a row of tabs from a list of data and keeps track of the current one. A click goes from a
 * tab's button through its OnClick to TabClick and SetCurrentTab in the row's model, whose events
 * the row's logic turns into clips on the tabs and, for the first choice, a scroll. The row needs
 * its view before SetCurrentTab is called: without listeners the key is stored, but no tab shows
 * it.
 */
#pragma once
#include "engine/motion/clip.h"
#include "engine/ui/text.h"
#include "game/ui/elements/scroller.h"

// A row of tabs of which one is current. T is what tells them apart: an enumeration or a text.
//
//   tabs = std::make_unique<TabItemsElementModel<Page>>(std::vector{TabItemData<Page>{Page::New, "New",
//   "UI/Tabs/Tab"}}, Page::None); tabs->Set(View->Tabs->Object()); tabs->SetCurrentTab(Page::New);
namespace ui {

template <class T>
struct TabItemData {
  T Key{};
  std::string Text, Path;  // what it says, and its view
};

struct TabItemElementView : ViewFacade {
  engine::Ref<engine::Button> TabButton;
  engine::Ref<engine::Text> Text;
  engine::Ref<engine::ClipPlayer> Animation;
  std::string SetAnimationName, ActivateAnimationName, DeactivateAnimationName;
  void Play(const std::string& clip);
};

struct TabItemsElementView : ViewFacade {
  engine::Ref<engine::Node> TabsContainer;
  engine::Ref<engine::Node> Scroller;               // with its own view; may be missing
  float ScrollLeftBorderPositionForCurrentTab = 0;  // where the first one that is chosen comes to stand, 0 to 1
};

// ---- one tab ----

template <class T>
class TabItemElementLogic;

template <class T>
class TabItemElementModel : public MvvmElement<TabItemElementLogic<T>> {
public:
  const T Type;
  const std::string Text;
  engine::Event<> OnSet;  // it is current, and none was
  engine::Event<> OnActivate, OnDeactivate;
  engine::Event<T> OnClick;

  explicit TabItemElementModel(const TabItemData<T>& data)
      : MvvmElement<TabItemElementLogic<T>>(data.Path), Type(data.Key), Text(data.Text) {}
  void Click() { OnClick(Type); }
  // The first choice and a later change have clips of their own; isSet tells them apart.
  void Activate(bool isSet) { isSet ? OnSet() : OnActivate(); }
  void Deactivate() { OnDeactivate(); }
};

template <class T>
class TabItemElementLogic : public LockableViewLogic<TabItemElementView, TabItemElementModel<T>> {
  void InitializeInternal() override {
    auto& view = *this->View;
    auto& model = *this->Model;
    if (view.TabButton) this->Subscriptions.ListenEvent(*view.TabButton, [&model] { model.Click(); });
    if (view.Text) view.Text->Value = model.Text;
    set = model.OnSet.Subscribe([&view] { view.Play(view.SetAnimationName); });
    activate = model.OnActivate.Subscribe([&view] { view.Play(view.ActivateAnimationName); });
    deactivate = model.OnDeactivate.Subscribe([&view] { view.Play(view.DeactivateAnimationName); });
  }
  engine::Subscription set, activate, deactivate;
};

// ---- the row ----

template <class T>
class TabItemsElementLogic;

template <class T>
class TabItemsElementModel : public MvvmElement<TabItemsElementLogic<T>> {
public:
  std::vector<TabItemData<T>> Tabs;  // read once, when it gets its view
  T CurrentTab;
  engine::Event<T> OnTabClick;  // CurrentTab is that one already
  engine::Event<T> OnSetTab;    // the next two come before CurrentTab changes
  engine::Event<T, T> OnChangeActiveTab;

  // CurrentTab starts as unknownTab, so that the first choice is told as OnSetTab. Pass a key that
  // no tab has. Both fields are filled from the parameter, not from each other, so their order
  // doesn't matter.
  TabItemsElementModel(std::vector<TabItemData<T>> tabs, T unknownTab, std::string path = {})
      : MvvmElement<TabItemsElementLogic<T>>(std::move(path)),
        Tabs(std::move(tabs)),
        CurrentTab(unknownTab),
        unknownTab(unknownTab) {}

  // OnTabClick also comes when the current tab is clicked again, though SetCurrentTab then returns
  // at once.
  void TabClick(T tab) {
    SetCurrentTab(tab);
    OnTabClick(tab);
  }
  // From None to New it raises OnSetTab(New), from New to Old OnChangeActiveTab(New, Old). Going
  // back to unknownTab is a change as well: the old tab is deactivated, and no tab is found to
  // activate.
  void SetCurrentTab(T tab) {
    if (CurrentTab == tab) return;
    if (CurrentTab == unknownTab) OnSetTab(tab);
    else OnChangeActiveTab(CurrentTab, tab);
    CurrentTab = tab;
  }

private:
  const T unknownTab;  // when none is current
};

template <class T>
class TabItemsElementLogic : public ViewLogic<TabItemsElementView, TabItemsElementModel<T>> {
  using Tab = TabItemElementModel<T>;

  void InitializeInternal() override {
    auto& model = *this->Model;
    for (auto& data : model.Tabs) {
      // Each tab is held by pointer because its logic and its listeners keep its address, which
      // must not change when the vector grows.
      auto& tab = *tabs.emplace_back(std::make_unique<Tab>(data));
      tab.Create(*this->View->TabsContainer);
      this->Subscriptions.ListenEvent(tab.OnClick, [&model](T type) { model.TabClick(type); });
    }
    if (auto& object = this->View->Scroller) {
      scroller = std::make_unique<ScrollerElementModel>();
      // The scroller takes over a view that is there already, so destroying it later leaves that
      // object in place, unlike the tabs, whose views are made here.
      scroller->Set(*object);
    }
    this->Subscriptions.ListenEvent(model.OnSetTab, [this](T type) {
      auto found = Find(type);
      if (found == tabs.end()) return;
      (*found)->Activate(true);
      // The tab's index serves as a child index in the scroller's ElementContainer, so the
      // children there must stand in the order of Tabs. Later changes of the tab don't scroll.
      if (scroller)
        scroller->ScrollToElement(static_cast<int>(found - tabs.begin()),
                                  this->View->ScrollLeftBorderPositionForCurrentTab, ScrollBorderType::Left);
    });
    this->Subscriptions.ListenEvent(model.OnChangeActiveTab, [this](T before, T now) {
      if (auto found = Find(before); found != tabs.end()) (*found)->Deactivate();
      if (auto found = Find(now); found != tabs.end()) (*found)->Activate(false);
    });
  }
  void DeInitializeInternal() override {
    if (scroller) scroller->Destroy();
    for (auto& tab : tabs) tab->Destroy();
  }
  // Gives end for a key without a tab, such as unknownTab, so callers check before they use it.
  auto Find(const T& type) {
    return std::ranges::find_if(tabs, [&](auto& tab) { return tab->Type == type; });
  }

  std::vector<std::unique_ptr<Tab>> tabs;
  std::unique_ptr<ScrollerElementModel> scroller;
};

}  // namespace ui
