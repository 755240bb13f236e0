/*
 * Runs the window beside the stage: it lists the wardrobes as tabs and their things as items, has
 * the room show what is tapped, and equips or buys it. Taps reach the tab and item objects, which
 * pass themselves on to the window. SelectTab builds the items anew and starts AnimateUnseenItems;
 * after a change, Refresh takes all marks and states from the controller again. Closing is
 * completed once, after the changes have been reported and saved.
 */
#include "game/world/wardrobe/wardrobe_window.h"

#include "engine/async/waits.h"
#include "game/binding/input_lock.h"
#include "game/foundation/container.h"
#include "game/live_events/events_controller.h"
#include "game/platform/localization.h"
#include "game/rewards/reward_windows.h"
#include "game/state/game_state_controller.h"

namespace world {

using binding::InputLock;
using enum WardrobeItemState;
REFLECT(WardrobeTabItem, Context, Type, IsSelected, HasNewItems, OnItemClick)
REFLECT(WardrobeItem, Context, Name, Banner, LockedMessage, DetailedLockedMessage, AcquireText, AcquireIcon,
        HasAcquireIcon, WardrobeType, State, CanAcquire, IsNew, IsSelected, IsItemLoaded, Plays, Hint, OnItemClick,
        OnItemApplyButtonClick, OnItemAcquireButtonClick)
REFLECT(WardrobeWindow, ui::Window, Tabs, Items, SelectedTab, SelectedItem, ItemName, TabChangedTrigger,
        OnCloseButtonClick)

WardrobeTabItem::WardrobeTabItem(const WardrobeDef& wardrobe, WardrobeWindow& window)
    : Wardrobe(wardrobe), Type(EnumName(wardrobe.Type)), ItemOnEnter(wardrobe.EquippedItemId()), Window(&window) {}
// The window may be gone before its tabs. A tab must be owned by a shared_ptr, or shared_from_this
// throws.
void WardrobeTabItem::OnItemClick() {
  if (Window) Window->SelectTab(std::static_pointer_cast<WardrobeTabItem>(shared_from_this()));
}

// Reads the type from the window's selected tab and the banner from the content, so SelectTab sets
// the tab first and leaves out items without content.
WardrobeItem::WardrobeItem(const WardrobeItemDef& item, WardrobeWindow& window)
    : Def(item),
      Name(item.Name),
      Banner(item.Content->FullName() + "Banner"),
      LockedMessage(item.LockedMessage),
      DetailedLockedMessage(item.DetailedLockedMessage),
      WardrobeType(window.SelectedTab->Type),
      Hint(std::make_shared<rewards::HelpHint>(item.Acquire ? platform::Localize(item.Acquire->CantAcquireMessage)
                                                            : std::string())),
      Window(&window) {}
void WardrobeItem::OnItemClick() {
  if (Window) Window->SelectItem(std::static_pointer_cast<WardrobeItem>(shared_from_this()));
}
void WardrobeItem::OnItemApplyButtonClick() {
  if (Window) Window->EquipItem(*this);
}
void WardrobeItem::OnItemAcquireButtonClick() {
  if (Window) Window->AcquireItem(std::static_pointer_cast<WardrobeItem>(shared_from_this()));
}

// The type asked for wins, then a wardrobe with something unseen, then the first. The loop takes
// the first tab and replaces it when the type matches; without a type nothing matches.
WardrobeWindow::WardrobeWindow(WardrobeRoomBehaviour& room, WardrobeParams wanted, std::string templatePath)
    : Window(std::move(templatePath)), wardrobes(Get<WardrobeController>()), room(&room), params(std::move(wanted)) {
  auto* dirty = wardrobes.GetDirtyWardrobe();
  // The controller can name a wardrobe in which nothing is dirty, and a dirty item may not be
  // displayable. Neither is a reason to open that tab.
  bool hasDirty = dirty && std::ranges::any_of(wardrobes.GetDirtyItems(dirty->Type), [&](auto& id) {
                    return wardrobes.IsItemDirty(dirty->Type, id) && wardrobes.IsItemDisplayable(dirty->Type, id);
                  });
  auto type = params.Type ? params.Type : hasDirty ? std::optional(dirty->Type) : std::nullopt;
  std::shared_ptr<WardrobeTabItem> first;
  for (auto& wardrobe : wardrobes.GetWardrobes()) {
    auto tab = std::make_shared<WardrobeTabItem>(wardrobe, *this);
    Tabs.Add(tab);
    if (!first || wardrobe.Type == type) first = tab;
  }
  SelectTab(first);
  ended = Get<live_events::EventsController>().Tree().EventFinished.Subscribe([this](const auto&, bool) { Refresh(); });
}

// A dirty item is drawn with the state it had while locked and without the mark of the new, until
// its opening clip has played. After ClearAllDirtyItems the same call shows it as it really is.
void WardrobeWindow::Refresh(WardrobeItem& item) {
  bool isDirty = wardrobes.IsItemDirty(Type(), item.Def.Id);  // the player is still to see how it opens
  auto state = isDirty ? wardrobes.GetLockedItemState(item.Def) : wardrobes.GetItemState(item.Def);
  item.State = static_cast<int>(state);
  item.IsNew = !isDirty && state != Locked && wardrobes.IsItemNew(Type(), item.Def.Id);
  item.CanAcquire = item.Def.CanAcquire();
  item.AcquireText = item.Def.Acquire ? item.Def.Acquire->GetAcquireText() : "";
  item.AcquireIcon = item.Def.Acquire ? item.Def.Acquire->GetAcquireIcon() : "";
  item.HasAcquireIcon = !item.AcquireIcon.Value().empty();
}

void WardrobeWindow::Refresh() {
  for (auto tab : Tabs) tab->HasNewItems = wardrobes.HasAnyNewItems(tab->Wardrobe.Type);
  for (auto item : Items) Refresh(*item);
}

// Without a room the name still changes, but onItemDisplayed is not called, so the item doesn't
// count as loaded.
void WardrobeWindow::Show(const WardrobeItem& item, std::function<void()> onItemDisplayed, bool showPreviewEffects) {
  ItemName = item.Name;
  if (room) room->ShowItemPreview(item.Def.Content->Look(), std::move(onItemDisplayed), showPreviewEffects);
}

void WardrobeWindow::SelectTab(std::shared_ptr<WardrobeTabItem> tab) {
  if (!tab || tab == SelectedTab.Value()) return;
  // False for the tab with which the window opens: that one comes without the clip and without
  // effects on the stage.
  bool isChange = static_cast<bool>(SelectedTab);
  if (SelectedTab) SelectedTab->IsSelected = false;
  SelectedTab = tab;
  tab->IsSelected = true;
  SelectedItem = nullptr;
  std::vector<std::shared_ptr<WardrobeItem>> items;
  std::shared_ptr<WardrobeItem> worn;
  for (auto* def : wardrobes.GetDisplayableItems(tab->Wardrobe)) {
    if (!def->Content) continue;
    auto& item = items.emplace_back(std::make_shared<WardrobeItem>(*def, *this));
    if (!worn && def->Content->IsEquipped()) worn = item;
  }
  Items.SetItems(items);
  // Emptied first, so that "Changing" is a new value at the next change of tab, too.
  TabChangedTrigger = "";
  if (isChange) TabChangedTrigger = "Changing";
  Refresh();
  // With nothing worn, the first item goes on the stage. Either way it is shown without being
  // selected: SelectedItem stays null until a tap.
  if (!worn && !items.empty()) worn = items.front();
  if (worn) Show(*worn, {}, isChange && tab->Wardrobe.Type == WardrobeType::Minion);
  Detach(AnimateUnseenItems());
}

Task<> WardrobeWindow::AnimateUnseenItems() {
  std::shared_ptr<WardrobeItem> wanted;
  std::vector<std::shared_ptr<WardrobeItem>> unseen;
  // Taken out of the member, so the wish counts for the first tab alone and isn't repeated when
  // the player changes tabs.
  auto used = std::exchange(params, {});
  for (auto item : Items) {
    if (used.Type == Type() && item->Def.Id == used.Id) wanted = item;
    if (wardrobes.IsItemDirty(Type(), item->Def.Id)) unseen.push_back(item);
  }
  if (wanted && used.IsNeedToSelectItem) SelectItem(wanted);
  if (!wanted && !unseen.empty()) wanted = unseen.front();
  // The row scrolls to the item asked for, else to the first unseen one. Input is locked until the
  // end of this block: 1.3 seconds of delays with something unseen, 1 second without.
  if (wanted) {
    InputLock lock;
    co_await WhenReady();
    co_await Delay(.5);
    Items.SelectItem(Items.IndexOf(wanted.get()));  // the row scrolls there
    co_await Delay(.5);
    for (auto& item : unseen) item->Plays = "Opening";
    co_await Delay(unseen.empty() ? 0 : .3);  // the middle of that clip: it changes now
  }
  // Not before the clips have begun: this and the Refresh after it turn the items from locked to
  // open, and that should happen behind the clip.
  wardrobes.ClearAllDirtyItems();
  Refresh();
}

void WardrobeWindow::SelectItem(std::shared_ptr<WardrobeItem> item) {
  if (!item || item == SelectedItem.Value()) return;
  if (SelectedItem) SelectedItem->IsSelected = SelectedItem->IsItemLoaded = false;
  SelectedItem = item;
  item->IsSelected = true;
  wardrobes.ClearNewItem(Type(), item->Def.Id);
  // The item may be gone or no longer selected when the stage is ready. If A is tapped and then B,
  // the late call for A finds IsSelected false and leaves A unloaded.
  Show(
      *item,
      [shown = std::weak_ptr(item)] {
        if (auto same = shown.lock()) same->IsItemLoaded = same->IsSelected;
      },
      true);
  Refresh();
}

// Asks again whether the item is unlocked, whatever the button showed. All items are refreshed,
// because the one worn before changes its state as well.
void WardrobeWindow::EquipItem(const WardrobeItem& item) {
  if (!wardrobes.IsItemUnlocked(item.Def)) return;
  wardrobes.EquipItem(item.Def);
  Get<state::GameStateController>().Save("WardrobeItemEquipped");
  if (room) room->ItemEquip();
  Refresh();
}

void WardrobeWindow::AcquireItem(std::shared_ptr<WardrobeItem> item) {
  if (isAcquiring) return;
  if (wardrobes.IsItemUnlocked(item->Def) || !item->Def.CanAcquire()) return Refresh();  // where it was sold has gone
  if (item->Def.Acquire->IsDirectAcquire()) return Detach(ToEnd(Buy(item)));
  // Must be set before closing, for that completes Closing, and whoever waits for it finds here
  // what is to be got.
  WindowClosed = item->Def.Acquire;
  OnCloseButtonClick();
}

// Tries the item on, then pays. isAcquiring keeps a second tap out while the purchase is under
// way; an exception is logged and counts as not bought, so the flag is reset on that path, too.
Task<> WardrobeWindow::Buy(std::shared_ptr<WardrobeItem> item) {
  SelectItem(item);
  isAcquiring = true;
  bool isBought = false;
  try {
    isBought = co_await item->Def.Acquire->Acquire();
  } catch (...) {
    LogCurrentException("buying clothes");
  }
  isAcquiring = false;
  if (!isBought) co_return;
  wardrobes.ClearNewItem(Type(), item->Def.Id);
  Get<state::GameStateController>().Save("WardrobeItemAcquired");
  if (room) room->ItemPurchase();
  item->Plays = "Opening";
  // As with unseen items, the state changes in the middle of the clip.
  co_await Delay(.3);
  Refresh();
}

// Dispose comes here as well, so a second call has to do nothing. Worn is compared with what was
// worn on entering: changing clothes and changing back reports nothing.
void WardrobeWindow::OnCloseButtonClick() {
  if (Closing.IsOver()) return;
  for (auto tab : Tabs) {
    auto worn = tab->Wardrobe.EquippedItemId();
    bool isChanged = worn != tab->ItemOnEnter;
    auto* item = tab->Wardrobe.GetItem(worn);
    if (isChanged && item) item->Content->ReportChanged();
    if (tab->Wardrobe.Type == WardrobeType::Painter) wardrobes.IsEquippedItemChanged = isChanged;
  }
  Get<state::GameStateController>().Save("WardrobeClosed");
  Closing.Complete();
}
bool WardrobeWindow::OnBackButtonClick() {
  OnCloseButtonClick();
  return true;
}

}  // namespace world
