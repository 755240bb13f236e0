#pragma once
#include "game/ui/windows/window.h"
#include "game/world/wardrobe/wardrobe_defs.h"

namespace world {

struct PreviewSkinDef {
  std::string SkinId;
  std::shared_ptr<WardrobeItemAcquireDef> SkinAcquire;
};
struct SkinPreviewDef {
  std::string Id;
  HeroType Hero = HeroType::Painter;
  bool IsPurchasable = false;  // the player leaves in something that is his, else in whatever he likes
  std::vector<PreviewSkinDef> Skins;
};
struct SkinsPreviewDef {
  std::vector<SkinPreviewDef> SkinPreviews;
};

struct PreviewSkinItem : Context {
  PreviewSkinDef Def;
  std::string Icon;
  Property<bool> IsSelected;
  bool IsAcquired = false;
  engine::Event<> Clicked;
  void OnClick() { Clicked(); }
};

struct PreviewSkinWindow : ui::Window {
  Collection<PreviewSkinItem> Items;
  bool IsPurchasePreview = false;
  Property<bool> CanAcquire, CanEquip;
  Property<std::string> AcquireText, AcquireIcon;
  engine::Event<const PreviewSkinDef&> SkinSelected;
  engine::Completion<> Closed;

  explicit PreviewSkinWindow(const SkinPreviewDef& preview);
  void SelectLast() { SelectItem(Items.GetItem(Items.Count() - 1)); }
  void OnAcquireButtonClick();
  void OnEquipButtonClick();
  void OnCloseButtonClick();
  bool OnBackButtonClick() override;

protected:
  void Dispose() override { Closed.Complete(); }

private:
  SkinPreviewDef preview;
  std::shared_ptr<PreviewSkinItem> selected;
  bool isAcquiring = false;
  void SelectItem(std::shared_ptr<PreviewSkinItem> item);
  void Equip();
  engine::Task<> Acquire();
};

// One of the people tries on a set of clothes at a slot, wherever that is, until the player has decided.
engine::Task<> PreviewSkins(std::string slotId, std::string previewId);

}  // namespace world
