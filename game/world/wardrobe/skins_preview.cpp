/*
 * Shows skins of one hero on a small stage in a room, and lets the player get or wear one.
 * PreviewSkins goes to the slot, hides the other figures, puts up the stage and waits for the
 * window's Closed. Each selection raises SkinSelected, which dresses the figure on the stage. The
 * three acquire definitions differ in how a skin is paid for, and all answer with true when it was
 * received, after which the window equips it and closes.
 */
#include "game/world/wardrobe/skins_preview.h"

#include "engine/core/format.h"
#include "engine/figures/figure.h"
#include "engine/scene/scene.h"
#include "engine/space/world_picture.h"
#include "game/analytics/resources.h"
#include "game/foundation/container.h"
#include "game/model/economy/resources.h"
#include "game/model/sections.h"
#include "game/platform/localization.h"
#include "game/state/game_state_controller.h"
#include "game/story/scenes/clips.h"
#include "game/ui/windows/window_manager.h"
#include "game/world/camera/world_camera.h"
#include "game/world/heroes/hero_skins.h"
#include "game/world/rooms/locations.h"
#include "game/world/rooms/scene_visibility.h"
#include "game/world/slots/not_enough.h"
#include "game/world/slots/slots_view_controller.h"
#include "game/world/wardrobe/wardrobe_room.h"

namespace world {

using analytics::ResourceChangedReason;
REFLECT(PreviewSkinDef, void, SkinId, SkinAcquire)
REFLECT(SkinPreviewDef, void, Id, Hero, IsPurchasable, Skins)
REFLECT(SkinsPreviewDef, void, SkinPreviews)
SECTION(SkinsPreviewDef, "SkinsPreview")
REFLECT(PreviewSkinItem, Context, Icon, IsSelected, IsAcquired, OnClick)
REFLECT(PreviewSkinWindow, ui::Window, Items, IsPurchasePreview, CanAcquire, CanEquip, AcquireText, AcquireIcon,
        OnAcquireButtonClick, OnEquipButtonClick, OnCloseButtonClick)

// ---- how one gets them ----

struct PreviewSkinPurchaseDef : WardrobeItemAcquireDef {
  std::string ProductId;
  std::string GetAcquireText() const override { return SkinPrice(ProductId); }
  Task<bool> Acquire() const override { return BuySkin(ProductId); }
};
REFLECT(PreviewSkinPurchaseDef, WardrobeItemAcquireDef, ProductId)

struct PreviewSkinFreeClaimDef : WardrobeItemAcquireDef {
  model::Reward Reward;
  std::string ButtonText;
  std::string GetAcquireText() const override { return platform::Localize(ButtonText); }
  Task<bool> Acquire() const override {
    if (Reward) Get<model::RewardsController>().Apply(*Reward, ResourceChangedReason::PreviewSkinUnlocked);
    // Without a reward nothing was given, and the window must not go on to equip.
    co_return Reward != nullptr;
  }
};
REFLECT(PreviewSkinFreeClaimDef, WardrobeItemAcquireDef, Reward, ButtonText)

struct PreviewSkinGoldPurchaseDef : WardrobeItemAcquireDef {
  model::Reward Reward;
  int Price = 0;
  std::string GetAcquireText() const override { return Format("{0:N0}", Price); }
  std::string GetAcquireIcon() const override { return "Icons/gold"; }
  Task<bool> Acquire() const override {
    constexpr auto Reason = ResourceChangedReason::PreviewSkinGoldPurchase;
    auto& resources = Get<model::ResourcesController>();
    // Checked before any gold is touched, so a definition without a reward costs nothing.
    if (!Reward) co_return false;
    if (!resources.HasEnough(model::ResourceType::Gold, Price)) {
      // Too little gold is no error: the player is told, and the false leaves the window open for
      // another try.
      ShowNotEnoughResources(model::ResourceType::Gold, Price);
      co_return false;
    }
    resources.Spend(model::ResourceType::Gold, Price, Reason);
    Get<model::RewardsController>().Apply(*Reward, Reason);
    co_return true;
  }
};
REFLECT(PreviewSkinGoldPurchaseDef, WardrobeItemAcquireDef, Reward, Price)

// ---- the choice ----

PreviewSkinWindow::PreviewSkinWindow(const SkinPreviewDef& of) : IsPurchasePreview(of.IsPurchasable), preview(of) {
  for (auto& skin : preview.Skins) {
    auto item = std::make_shared<PreviewSkinItem>();
    item->Def = skin;
    item->Icon = SkinBanner(preview.Hero, skin.SkinId);
    item->IsAcquired = Get<HeroSkinsController>().IsSkinAcquired(preview.Hero, skin.SkinId);
    // The handler belongs to the item, so it holds only a Ref to it: a shared pointer would keep
    // the item alive through itself.
    item->Clicked.Always([this, clicked = Ref(item.get())] {
      if (clicked) SelectItem(std::static_pointer_cast<PreviewSkinItem>(clicked->shared_from_this()));
    });
    Items.Add(item);
  }
}

// Moves the mark from the old item to the new one, sets the buttons and tells the listeners last,
// when the window is already up to date. Selecting the same item again does nothing, so it raises
// no second event.
void PreviewSkinWindow::SelectItem(std::shared_ptr<PreviewSkinItem> item) {
  if (!item || item == selected) return;
  if (selected) selected->IsSelected = false;
  selected = item;
  auto& acquire = item->Def.SkinAcquire;
  // Getting and wearing exclude each other. The first needs a preview with purchases, a way to get
  // the skin and a skin that isn't acquired yet. Otherwise it can be put on right away.
  CanAcquire = IsPurchasePreview && acquire && !item->IsAcquired;
  CanEquip = !CanAcquire;
  if (acquire) {
    AcquireText = acquire->GetAcquireText();
    AcquireIcon = acquire->GetAcquireIcon();
  }
  item->IsSelected = true;
  SkinSelected(item->Def);
}

void PreviewSkinWindow::OnAcquireButtonClick() {
  if (CanAcquire && !isAcquiring && !Closed.IsOver()) Detach(Acquire());
}
// The item is remembered, as the player may select another one while the purchase runs. An
// exception is logged and counts as not bought, and isAcquiring is cleared on that way too, so the
// buttons work again.
Task<> PreviewSkinWindow::Acquire() {
  isAcquiring = true;
  auto item = selected;
  bool isBought = false;
  try {
    isBought = co_await item->Def.SkinAcquire->Acquire();
  } catch (...) {
    LogCurrentException("buying clothes");
  }
  isAcquiring = false;
  if (!isBought) co_return;
  // Equip wears whatever is selected, so the bought item is selected again first.
  SelectItem(item);
  Equip();
}
void PreviewSkinWindow::OnEquipButtonClick() {
  if (selected && CanEquip && !isAcquiring && !Closed.IsOver()) Equip();
}
// Needs a selected item, which its callers see to. The choice is stored, put on the figures
// already in the scene and saved before Closed lets PreviewSkins clear up.
void PreviewSkinWindow::Equip() {
  Get<HeroSkinsController>().SetEquippedSkin(preview.Hero, selected->Def.SkinId);
  for (auto* hero : Scene::All<HeroView>())  // at home and in the scene
    if (hero->Type == preview.Hero) Detach(hero->SetSkin(selected->Def.SkinId));
  Get<state::GameStateController>().Save("PreviewSkinEquipped");
  Closed.Complete();
}
void PreviewSkinWindow::OnCloseButtonClick() {
  if (!IsPurchasePreview) Closed.Complete();
}
bool PreviewSkinWindow::OnBackButtonClick() {
  OnCloseButtonClick();
  return true;
}

// All others go on with what they do, and aren't seen.
struct Alone {
  static constexpr int UnseenLayer = 9;
  // Refs, since a figure may be destroyed while the preview is open.
  std::vector<Ref<Node>> hidden;

  // Takes the figures that exist at this moment, so it must be made before the stage, whose own
  // figure has to stay visible.
  Alone() {
    for (auto* figure : Scene::All<Figure>()) {
      hidden.emplace_back(figure->Object());
      figure->Object().SetLayer(UnseenLayer);
    }
  }
  Alone(const Alone&) = delete;
  ~Alone() {
    // They all go to the layer of people, whatever layer they had before.
    for (auto& node : hidden)
      if (node) node->SetLayer(PeopleLayer);
  }
};

// Unknown ids and an empty preview throw before anything is moved or loaded.
Task<> PreviewSkins(std::string slotId, std::string previewId) {
  auto& previews = Get<SkinsPreviewDef>().SkinPreviews;
  auto found = std::ranges::find(previews, previewId, &SkinPreviewDef::Id);
  auto* slot = Get<SlotsData>().GetSlot(slotId);
  if (found == previews.end() || found->Skins.empty())
    throw std::out_of_range("there is no preview of skins " + previewId);
  if (!slot) throw std::out_of_range("there is no slot " + slotId);
  // A copy, as the task waits several times and the window and the handler need it throughout.
  auto preview = *found;
  co_await GoTo(slot->Def().Location);
  auto view = co_await Load<Template>("Rooms/SkinsPreview");
  // Asked only after GoTo, because views exist just for the room that is active.
  auto* place = Get<SlotsViewController>().GetSlotView(slotId);
  if (!view || !place) co_return;  // the place has no view, as in tests

  // These go in reverse order: the stage is destroyed first, then the others are seen again, and
  // the camera is given free last.
  WorldLock lock;
  Undisturbed undisturbed;
  Alone alone;
  struct Stage {
    Ref<Node> node;
    ~Stage() {
      if (node) node->DestroyNow();
    }
  } stage{&Instantiate(*view->Root, nullptr, {.Position = place->Object().Position()})};
  auto window = ui::Make<PreviewSkinWindow>(preview);
  // Subscribed before SelectLast, or the first selection would leave the stage undressed.
  auto shows = window->SkinSelected.Subscribe([&](const PreviewSkinDef& skin) {
    if (stage.node)
      stage.node->Get<WardrobeRoomBehaviour>()->ShowItemPreview({.Hero = preview.Hero, .Skin = skin.SkinId}, {}, true);
  });
  window->SelectLast();
  window->SetActive(true);
  co_await Completion(window->Closed);
  window->Destroy();
  // Waits until the window is really gone, and until then the stage and the hiding of the others
  // stay in place.
  co_await std::exchange(window, nullptr)->WhenDestroyed();
}

struct PreviewSkinsBehaviour : story::AskingBehaviour {
  std::string SlotId, PreviewId;

protected:
  Task<> Ask() override { return PreviewSkins(SlotId, PreviewId); }
  void Abort() override {
    // Completing Closed lets PreviewSkins end in its usual way with all its clearing up. When no
    // window is open there is nothing to complete.
    if (auto window = Get<ui::WindowManager>().GetWindow<PreviewSkinWindow>()) window->Closed.Complete();
  }
};
REFLECT(PreviewSkinsBehaviour, story::AskingBehaviour, SlotId, PreviewId)

}  // namespace world
