/*
 * Ties the places in the visible room to the slot data, and turns touches on them into a choice of
 * items. Activate finds the place of each slot and Bind gives it a view, a camera behaviour and
 * two detectors, whose subscriptions Deactivate drops together. A finished hold, or a tap while a
 * choice is open, goes through SelectSlotItem to the Choose task, and command tells which choice
 * is the current one. Changed items end in RefreshLight, which gathers them for the next frame.
 */
#include "game/world/slots/slots_view_controller.h"

#include "engine/async/waits.h"
#include "engine/device/input.h"
#include "engine/render/camera.h"
#include "engine/scene/scene.h"
#include "engine/space/body.h"
#include "engine/space/room_light.h"
#include "engine/walking/walk_mesh.h"
#include "game/foundation/scene_utils.h"
#include "game/foundation/service.h"
#include "game/ui/touch/tap_detectors.h"
#include "game/ui/windows/window.h"
#include "game/world/camera/slot_cameras.h"
#include "game/world/heroes/heroes_controller.h"
#include "game/world/rooms/tap_detector.h"
#include "game/world/rooms/world_notification.h"
#include "game/world/slots/change_slot_item.h"
#include "game/world/slots/creeping_paint.h"

namespace world {

SERVICE(SlotsViewController)

// A ring that fills under the finger.
struct TouchProgressMenu : ui::Window {
  Property<float> Progress;
  Vec2 At;  // on the screen
  explicit TouchProgressMenu(Vec2 at) : At(at) {}

protected:
  // The ring is shown while the same touch is still being followed by the detector, so it must not
  // lock input.
  bool LocksInput() const override { return false; }
  void OnReady() override {
    auto* ring = SceneObject()->Find("Ring");
    auto* camera = Camera::Main();
    // The depth is the camera's z with its sign turned: a camera at z = -10 gives 10. Without a
    // camera the ring stays where its layout has it.
    if (ring && camera) ring->SetPosition(camera->ScreenToWorld({At.x, At.y, -camera->Object().Position().z}));
  }
};
REFLECT(TouchProgressMenu, ui::Window, Progress)

SlotsViewController::~SlotsViewController() = default;

// Gives the first node that has the slot's Id as its name and its default item below it, or null
// when there is none.
static Node* PlaceOf(const SlotDef& slot, const Node& room) {
  Node* place = nullptr;  // others may have its name, too: the spot before it
  room.EachBelow([&](Node& node) {
    if (!place && node.Name == slot.Id && node.Find(slot.DefaultItemId)) place = &node;
  });
  return place;
}

std::vector<AssetOperation> SlotsViewController::LoadTextures(const Node& shown, const std::string& locationId) {
  std::vector<AssetOperation> textures;
  for (auto& slot : def.Slots) {
    if (slot.Location != locationId) continue;
    // Relies on the data having a slot for each definition. An empty ItemId means that nothing is
    // installed, so there is nothing to load.
    std::string installed = data.GetSlot(slot.Id)->ItemId;
    auto* place = installed.empty() ? nullptr : PlaceOf(slot, shown);
    if (auto* item = place ? place->Find(installed) : nullptr) engine::LoadTextures(*item, textures);
  }
  return textures;
}

void SlotsViewController::Activate(Node& shown, const std::string& locationId) {
  // The subscriptions and views of the last room go first, or its touches would still be answered.
  Deactivate();
  room = &shown;
  for (auto& slot : def.Slots) {
    if (slot.Location != locationId) continue;
    if (auto* place = PlaceOf(slot, shown)) Bind(*place, *data.GetSlot(slot.Id));
    else Console::Error("Unknown slot " + slot.Id);
  }
  Get<CreepingPaint>().Update();
}

// Components are added only where they are lacking, so a room can be activated again. The handlers
// keep a plain reference to the view, which is why they must be dropped through listening when the
// room is left.
void SlotsViewController::Bind(Node& place, SlotData& slot) {
  auto& view = GetOrAdd<SlotView>(place);
  views[slot.Id] = &view;
  view.Initialize(slot);
  // A place that brings its own camera behaviour keeps it.
  if (!place.Get<ISlotCameraBehaviour>()) place.Add(*FindType<Component>("TweenSlotCameraBehaviour"));
  listening.push_back(view.ItemChanged.Subscribe([this](const std::string&) { RefreshLight(); }));

  auto& hold = GetOrAdd<ui::LongTapDetector>(place);
  listening.push_back(
      hold.OnStarted.Subscribe([this, &view](const PointerEvent& event) { OnHoldStarted(view, event); }));
  listening.push_back(hold.OnHolding.Subscribe([this](float progress) {
    if (menu) menu->Progress = progress;
  }));
  listening.push_back(hold.OnInterrupted.Subscribe([this] { HideMenu(); }));
  listening.push_back(hold.OnFinished.Subscribe([this, &view] { OnHoldFinished(view); }));
  auto& tap = GetOrAdd<TapDetector>(place);
  listening.push_back(tap.OnTap.Subscribe([this, &view](const PointerEvent& event) {
    // Set before OnTap, which reads the point for its notification.
    view.Touched = event.Hit.Point;
    OnTap(view);
  }));
}

void SlotsViewController::Deactivate() {
  HideMenu();
  listening.clear();
  views.clear();
  room = nullptr;
}

SlotView* SlotsViewController::GetSlotView(const std::string& slotId) const {
  auto found = views.find(slotId);
  return found == views.end() ? nullptr : found->second.Get();
}
// Views whose nodes are gone meanwhile are left out.
std::vector<SlotView*> SlotsViewController::GetSlotViews() const {
  std::vector<SlotView*> all;
  for (auto& [id, view] : views)
    if (view) all.push_back(view.Get());
  return all;
}

void SlotsViewController::OnHoldStarted(SlotView& view, const PointerEvent& event) {
  view.Touched = event.Hit.Point;
  // No ring appears while a choice is open or when there is nothing to choose. OnHoldFinished
  // takes a missing menu as the sign of that and does nothing.
  if (command || !view.Slot().CanBeOpened()) return;
  menu = ui::Make<TouchProgressMenu>(event.Position);
  menu->SetActive(true);
}
void SlotsViewController::OnHoldFinished(SlotView& view) {
  if (!menu) return;
  HideMenu();
  SelectSlotItem(view);
}
void SlotsViewController::HideMenu() {
  if (auto hidden = std::exchange(menu, nullptr)) hidden->Destroy();
}

// While a choice is open, a tap on another slot moves the choice there. Otherwise the thing plays
// its own reaction, also when the notification says that it is locked.
void SlotsViewController::OnTap(SlotView& view) {
  if (command) return SelectSlotItem(view);
  if (!view.Slot().CanBeOpened())
    ShowWorldNotification("worldnotification.slot.lockmessage", *view.Touched, Color{1, 1, 1, 1}, 4);
  view.PlayUserInteraction();
}

void SlotsViewController::SelectSlotItem(SlotView& view) {
  auto& slot = view.Slot();
  if (selectedSlot == slot.Id || !slot.CanBeOpened()) return;
  // Abort may refuse, and then the open choice stays and the new one doesn't start.
  if (command && !command->Abort()) return;
  Detach(Choose(slot.Id));
}
// The id is taken by value, since the task goes on after its caller has returned.
Task<> SlotsViewController::Choose(std::string slotId) {
  auto own = std::make_shared<ChangeSlotItemCommand>(std::vector{slotId});
  // A reference to the live value next to a copy of the old one: comparing them after the choice
  // tells whether something else was installed.
  auto& installed = data.GetSlot(slotId)->ItemId;
  std::string before = installed;
  command = own;
  selectedSlot = slotId;
  Ref people = Get<HeroesController>().Root();  // also who comes back from a lesson meanwhile
  people->SetActive(false);
  co_await Guard(own->Execute());
  // The later Choose has put its own command here by now. It owns selectedSlot and the hidden
  // people too, so this one must leave them alone.
  if (command != own) co_return;  // another slot was tapped meanwhile
  if (people) people->SetActive(true);
  command = nullptr;
  selectedSlot.clear();

  // The whole room again, with its other brushes; what is new is looked at first.
  if (installed != before) co_await Delay(2);
  // Another choice may have begun during the delay, and then the camera belongs to that one.
  auto* camera = Scene::First<LocationCamera>();
  if (camera && !command) camera->MoveTo(camera->GetWorldPosition(), 0, 5);
}

// Shadows are drawn anew once for all that changes in a frame.
void SlotsViewController::RefreshLight() {
  // The first change sets the flag and starts the task, and later ones find it set: three items
  // changed in one frame give one refresh.
  if (!std::exchange(isLightStale, true)) Detach(RefreshLightSoon());
}
Task<> SlotsViewController::RefreshLightSoon() {
  co_await NextFrame();
  // Cleared before the work, so a change that comes afterwards starts a new refresh.
  isLightStale = false;
  auto* light = room ? room->Get<RoomLight>() : nullptr;
  // There is one light at a time. Another room that is looked at meanwhile gives it back when it goes.
  bool isSeen =
      std::ranges::none_of(Scene::All<RoomLight>(), [&](auto* other) { return other != light && other->IsActive(); });
  if (light && isSeen) light->Refresh();
  if (auto* floor = room ? room->Get<WalkMesh>() : nullptr) floor->Refresh();
}

}  // namespace world
