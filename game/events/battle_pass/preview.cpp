#include "engine/assets/template.h"
#include "engine/scene/scene.h"
#include "engine/space/room_light.h"
#include "game/events/battle_pass/windows.h"
#include "game/world/camera/slot_cameras.h"
#include "game/world/rooms/location_manager.h"
#include "game/world/rooms/locations.h"
#include "game/world/rooms/scene_visibility.h"
#include "game/world/slots/effects.h"
#include "game/world/slots/preview_items.h"
#include "game/world/slots/slots_view_controller.h"

// What a season gives can be looked at before: as a scene of its own, in the room where its things will stand.
namespace events {

// On the root of such a scene.
struct BattlePassPreviewView : Component {
  bool hideOriginalItem = true;  // of the slot
  std::string camera;            // a SceneObject of the scene; none: the way in which the slot is seen
};
REFLECT(BattlePassPreviewView, Component, hideOriginalItem, camera)

struct BattlePassPreviewWindow : Window {
  Completion<> Closed;  // whoever has opened it puts the room in order, and closes it then
  BattlePassPreviewWindow() : Window("BattlePassPreviewWindow/BattlePassPreviewWindow") {}
  void OnCloseButtonClick() { Closed.Complete(); }
  bool OnBackButtonClick() override {
    OnCloseButtonClick();
    return true;
  }

protected:
  void Dispose() override { OnCloseButtonClick(); }
};
REFLECT(BattlePassPreviewWindow, ui::Window, OnCloseButtonClick)

namespace {

// The scene stands in the slot for as long as this lives.
class Staged {
public:
  Staged(world::SlotView& slot, const Template& view)
      : scene(&Instantiate(*view.Root, &slot.Object(), {.AtOrigin = true})) {
    auto* its = scene->Get<BattlePassPreviewView>();
    if (its && its->hideOriginalItem) item = slot.ItemView();
    if (item) item->SetActive(false);
    for (auto* effect : scene->GetAll<world::IPreviewEffect>()) effect->Apply();
    auto* camera = Scene::First<world::LocationCamera>();
    if (its && !its->camera.empty()) focus = std::make_unique<world::FocusSceneCameraCommand>(its->camera);
    else if (camera)
      focus = std::make_unique<world::FocusCameraCommand>(*camera, slot.Object(), Get<world::WorldCamera>());
    if (focus) focus->Execute();
    RefreshLight();
  }
  Staged(const Staged&) = delete;
  ~Staged() {
    if (focus) focus->Abort();
    if (scene) {
      for (auto* effect : scene->GetAll<world::IPreviewEffect>()) effect->Abort();
      scene->DestroyNow();
    }
    if (item) item->SetActive(true);
    RefreshLight();
  }

private:
  static void RefreshLight() {
    auto* room = Get<world::LocationManager>().Location();
    if (auto* light = room ? room->Get<RoomLight>() : nullptr) light->Refresh();
  }
  world::Undisturbed undisturbed;
  Ref<Node> scene, item;
  std::unique_ptr<world::TakeCameraCommand> focus;
};

Task<> WhileOpen(std::shared_ptr<BattlePassPreviewWindow> window, std::string slotId, Asset<Template> view) {
  auto* slot = Get<world::SlotsViewController>().GetSlotView(slotId);
  if (!slot) co_return;  // the place has no view, as in tests
  Staged staged(*slot, *view);
  co_await Completion(window->Closed);
}

Task<> Preview(PreviewSceneDef scene) {
  auto* slot = Get<world::SlotsData>().GetSlot(scene.SlotId);
  if (!slot) throw std::out_of_range("Слот с id=" + scene.SlotId + " не найден");
  auto view = co_await Load<Template>(scene.Prefab);
  if (!view) co_return;
  auto window = ui::Make<BattlePassPreviewWindow>();
  window->SetActive(true);  // at once: what is open steps aside
  world::PreviewLocationCommand place(slot->Def().Location);
  try {
    co_await place.Execute();
    co_await WhileOpen(window, scene.SlotId, std::move(view));
  } catch (...) {
    LogCurrentException("showing what the season gives");
  }
  window->Destroy();
  co_await place.Abort();
}

// The first piece of furniture among its presents.
std::string FirstThing(const BattlePassEventData& pass) {
  for (auto& level : pass.Rewards())
    for (auto& reward : {level.PremiumReward, level.FreeReward})
      if (Is(reward, "SlotItemRewardDef")) return reward->GetDefaultIconName();
  return "";
}

}  // namespace

bool CanPreviewRewards() {
  auto pass = Get<BattlePassController>().GetEvent();
  return pass && (pass->Def().PreviewScene || !FirstThing(*pass).empty());
}

void PreviewBattlePassRewards() {
  auto pass = Get<BattlePassController>().GetEvent();
  if (!pass) return;
  if (auto& scene = pass->Def().PreviewScene) return Detach(Preview(*scene));
  if (auto thing = FirstThing(*pass); !thing.empty()) Detach(world::PreviewItems({thing}, world::Price()));
}

}  // namespace events
