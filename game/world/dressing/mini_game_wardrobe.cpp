/*
 * Lets the player pick the skin she leaves in. A touch on what she wears and a successful equip
 * both end in Choose, which stores the id in the game's data and keeps the item for the close
 * button. Meanwhile a task waits for the timeout and then puts arrows on the first items, until a
 * choice, a scroll or the closing stops it.
 */
#include "game/world/dressing/mini_game_wardrobe.h"

#include "engine/async/waits.h"
#include "engine/ui/controls.h"
#include "game/analytics/funnel.h"
#include "game/foundation/container.h"
#include "game/platform/asset_service.h"
#include "game/world/heroes/hero_skins.h"

namespace world {

REFLECT(MiniGame01WardrobeWindow, WardrobeWindow, ItemSelected, TutorialVisible)

MiniGame01WardrobeWindow::MiniGame01WardrobeWindow(WardrobeRoomBehaviour& room)
    : WardrobeWindow(room, {.Type = WardrobeType::Painter, .Id = "Default", .IsNeedToSelectItem = true},
                     "Windows/MiniGame01WardrobeWindow") {
  Get<analytics::FunnelController>().RegisterStep("StartSkinChoiсe");
}

void MiniGame01WardrobeWindow::OnActivated() { tutorial = RunTutorial(); }

// What she has on already is chosen by a touch: nobody has to change to keep it.
void MiniGame01WardrobeWindow::SelectItem(std::shared_ptr<WardrobeItem> item) {
  // A null item neither stops the tutorial nor reaches the base class.
  if (!item) return;
  StopTutorial();
  WardrobeWindow::SelectItem(item);
  if (item->State == static_cast<int>(WardrobeItemState::Equipped)) Choose(*item);
}

void MiniGame01WardrobeWindow::EquipItem(const WardrobeItem& item) {
  WardrobeWindow::EquipItem(item);
  // Asked after the base class has tried, so an item that didn't go on isn't taken as chosen.
  if (item.Def.Content->IsEquipped()) Choose(item);
}

void MiniGame01WardrobeWindow::Choose(const WardrobeItem& item) {
  Get<MiniGame01Controller>().Data().Skin = item.Def.Id;
  // A copy, which stays valid when the list of items is rebuilt.
  equippedItem = item.Def;
  ItemSelected = true;
}

void MiniGame01WardrobeWindow::OnCloseButtonClick() {
  // Without a choice the button does nothing, and a second click during or after the closing is
  // ignored once Closing is over.
  if (!equippedItem || Closing.IsOver()) return;
  auto look = equippedItem->Content->Look();
  if (look.Hero && look.Skin) Get<HeroSkinsController>().AcquireSkin(*look.Hero, *look.Skin);
  Get<analytics::FunnelController>().RegisterStep("ConfirmSkinChoiсe");
  StopTutorial();
  WardrobeWindow::OnCloseButtonClick();
}

// Whoever does nothing for a while is shown what he can touch.
Task<> MiniGame01WardrobeWindow::RunTutorial() {
  constexpr int MostArrows = 4;
  co_await WhenReady();
  // The window may have lost its object during the wait.
  if (!SceneObject()) co_return;
  if (auto* row = SceneObject()->GetBelow<ScrollView>())
    scrolling = row->Scrolled.Subscribe([this, row] {
      // Slight movement up to .05 isn't yet taken as scrolling.
      if (row->Position().x > .05f) StopTutorial();
    });
  co_await Delay(Get<MiniGame01Controller>().Def().TutorialTimeout);
  TutorialVisible = true;
  for (auto* cell : SceneObject()->AllBelow<binding::ItemDataContext>()) {
    // Cells that hold something other than a wardrobe item get no arrow, and after four arrows the
    // rest are passed over.
    if (!dynamic_cast<WardrobeItem*>(cell->Context.get()) || arrows.size() == MostArrows) continue;
    arrows.emplace_back(&platform::AssetService::GetAssetInstanceSync("Windows/TutorialArrow", &cell->Object()));
  }
}

void MiniGame01WardrobeWindow::StopTutorial() {
  tutorial.Stop();
  TutorialVisible = false;
  // The list is emptied first, so a repeated call finds nothing to destroy. An arrow hangs below
  // its cell and may already have gone with it.
  for (auto& arrow : std::exchange(arrows, {}))
    if (arrow) arrow->Destroy();
}

}  // namespace world
