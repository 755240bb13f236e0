#pragma once
#include "game/ui/windows/hint_manager.h"
#include "game/ui/windows/window.h"
#include "game/world/wardrobe/wardrobe_controller.h"
#include "game/world/wardrobe/wardrobe_room.h"

namespace world {

struct WardrobeWindow;

// Where to open it. Without a type at what is new, else at Mira's.
struct WardrobeParams {
  std::optional<WardrobeType> Type;
  std::string Id;
  bool IsNeedToSelectItem = false;
};

struct WardrobeTabItem : Context {
  WardrobeDef Wardrobe;
  std::string Type, ItemOnEnter;
  Property<bool> IsSelected, HasNewItems;
  engine::Ref<WardrobeWindow> Window;

  WardrobeTabItem() = default;
  WardrobeTabItem(const WardrobeDef& wardrobe, WardrobeWindow& window);
  void OnItemClick();
};

struct WardrobeItem : Context {
  WardrobeItemDef Def;
  std::string Name, Banner, LockedMessage, DetailedLockedMessage;
  Property<std::string> AcquireText, AcquireIcon;  // events change them
  Property<bool> HasAcquireIcon;                   // money has none
  std::string WardrobeType;                        // its name
  Property<int> State;                             // a WardrobeItemState
  Property<bool> CanAcquire, IsNew, IsSelected;
  Property<bool> IsItemLoaded;         // it is selected, and on the stage
  Property<std::string> Plays;         // the clip with which it opens
  VariableContext<ui::HintData> Hint;  // why it can't be had yet
  engine::Ref<WardrobeWindow> Window;

  WardrobeItem() = default;
  WardrobeItem(const WardrobeItemDef& item, WardrobeWindow& window);
  void OnItemClick();
  void OnItemApplyButtonClick();
  void OnItemAcquireButtonClick();
};

// Beside the stage: a tab for each wardrobe, and what hangs there. A tap tries something on; only what is the player's
// can be kept on.
struct WardrobeWindow : ui::Window {
  using Acquire = std::shared_ptr<WardrobeItemAcquireDef>;

  Collection<WardrobeTabItem> Tabs;
  Collection<WardrobeItem> Items;
  VariableContext<WardrobeTabItem> SelectedTab;
  VariableContext<WardrobeItem> SelectedItem;
  Property<std::string> ItemName;
  Property<std::string> TabChangedTrigger;  // the clip with which the things of another tab come
  Acquire WindowClosed;                     // chosen here, to be got elsewhere
  engine::Completion<> Closing;             // whoever opened it puts the room away

  WardrobeWindow(WardrobeRoomBehaviour& room, WardrobeParams params,
                 std::string templatePath = "UI/WardrobeWindow/WardrobeWindow");
  void SelectTab(std::shared_ptr<WardrobeTabItem> tab);
  virtual void SelectItem(std::shared_ptr<WardrobeItem> item);
  virtual void EquipItem(const WardrobeItem& item);
  void AcquireItem(std::shared_ptr<WardrobeItem> item);
  virtual void OnCloseButtonClick();
  bool OnBackButtonClick() override;

protected:
  void Dispose() override { OnCloseButtonClick(); }

private:
  WardrobeController& wardrobes;
  engine::Ref<WardrobeRoomBehaviour> room;
  WardrobeParams params;
  bool isAcquiring = false;
  engine::Subscription ended;  // an event: what it sold or marked

  WardrobeType Type() const { return SelectedTab->Wardrobe.Type; }
  void Refresh();
  void Refresh(WardrobeItem& item);
  void Show(const WardrobeItem& item, std::function<void()> onItemDisplayed, bool showPreviewEffects);
  engine::Task<> AnimateUnseenItems();
  engine::Task<> Buy(std::shared_ptr<WardrobeItem> item);
};

// Takes the player there and back. Over when he is in the house again.
engine::Task<> ShowWardrobe(WardrobeParams params = {});

}  // namespace world
