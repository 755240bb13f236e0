#pragma once
#include "game/world/dressing/mini_game.h"
#include "game/world/wardrobe/wardrobe_window.h"

namespace world {

// The wardrobe at the end of the game: she leaves in what the player has put on her, and it is his from then on.
struct MiniGame01WardrobeWindow : WardrobeWindow {
  Property<bool> ItemSelected;  // something was put on
  Property<bool> TutorialVisible;

  explicit MiniGame01WardrobeWindow(WardrobeRoomBehaviour& room);
  void SelectItem(std::shared_ptr<WardrobeItem> item) override;
  void EquipItem(const WardrobeItem& item) override;
  void OnCloseButtonClick() override;

protected:
  void OnActivated() override;

private:
  std::optional<WardrobeItemDef> equippedItem;
  engine::Task<> tutorial;
  std::vector<engine::Ref<engine::Node>> arrows;
  engine::Subscription scrolling;

  void Choose(const WardrobeItem& item);
  void StopTutorial();
  engine::Task<> RunTutorial();
};

}  // namespace world
