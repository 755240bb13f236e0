/*
 * Sets up a whole room from a template and shows one thing in each of its slots. Open waits for
 * the player's data, makes the room hidden, chooses the things, sets paint and hour, and only then
 * activates it. Every slot can also be tapped to flood it with paint. If the things are to come
 * one by one, a last endless loop selects them in turn.
 */
#include "engine/assets/template.h"
#include "engine/space/room_light.h"
#include "engine/space/world_picture.h"
#include "engine/ui/pointers.h"
#include "game/foundation/container.h"
#include "game/world/camera/building_animation.h"
#include "game/world/slots/magic_box.h"
#include "game/world/slots/selection.h"
#include "game/world/slots/slot_view.h"

namespace gallery {

// Paint floods a thing from where it is tapped.
struct FloodsWhenTapped : Component {
  void OnPointerClick(PointerEvent& event) override {
    // A tap while paint is still flowing does nothing; the next flood can start once this one is
    // over.
    if (flood.IsOver()) flood = Run(world::FloodWithPaint(Object(), event.Hit.Point));
  }

private:
  Running flood;
};
REFLECT(FloodsWhenTapped, Component)

// Opens a room in the world, with the same thing of each slot: 0 is the white card.
struct GalleryRoom : Component {
  std::string RoomTemplate, Hour;
  int Things = 1;
  float Paint = 9;          // how far it has crept
  bool IsOneByOne = false;  // they come one after the other

  void OnStart() override { Run(Open()); }
  void OnDestroy() override {
    // The room was made without a parent, so it would not go together with this component's node.
    if (room) room->DestroyNow();
  }

private:
  Ref<Node> room;
  std::vector<Ref<Node>> chosen;  // one of each slot

  Task<> Open() {
    co_await Until([] { return Container::Find<world::MagicBoxData>() != nullptr; });  // things there show the player's
    auto view = co_await Load<Template>(RoomTemplate);
    if (!view) co_return;
    room = &Instantiate(*view->Root, nullptr, {.Hidden = true, .Position = SecondPlace});
    for (auto& slot : room->Children()) {
      slot->Add<FloodsWhenTapped>();
      std::vector<Node*> things;
      // Only children whose names begin with the slot's name can be chosen; the others stay as the
      // template has them.
      for (auto& child : slot->Children())
        if (child->Name.starts_with(slot->Name)) things.push_back(child.get());
      // Things is held to the last one there is: of 3 things, 1 shows the second and 9 the third.
      // A slot without things must skip this and the next step, since size() - 1 would wrap round
      // to a huge number.
      for (std::size_t i = 0; i < things.size(); ++i)
        things[i]->SetActive(i == std::min(things.size() - 1, static_cast<std::size_t>(Things)));
      if (!things.empty()) chosen.emplace_back(things[std::min(things.size() - 1, static_cast<std::size_t>(Things))]);
    }
    for (auto* source : room->AllBelow<PaintSource>(true)) source->Reach = Paint;
    if (auto* light = room->Get<RoomLight>(); light && !Hour.empty()) light->Hour = Hour;
    room->SetActive(true);
    // The choice above only switched nodes on and off, so each slot view is told here by name
    // which thing it now has.
    for (auto* slot : room->AllBelow<world::SlotView>())
      for (auto& thing : slot->Object().Children())
        if (thing->IsActiveSelf()) slot->ItemChanged(thing->Name);
    if (IsOneByOne) co_await ChooseAll();
  }
  Task<> ChooseAll() {
    auto& shown = *Object().Add<world::PreviewSceneView>();
    for (auto& thing : chosen) shown.rewards.emplace_back(thing->Add<world::SelectionEffect>());
    // With nothing chosen the loop ends before it begins; with 3 things i goes 0, 1, 2, 0, one
    // every 2.8 seconds.
    for (int i = 0; !shown.rewards.empty(); i = (i + 1) % static_cast<int>(shown.rewards.size())) {
      shown.SelectReward(i, i - 1);
      co_await Delay(2.8f);
    }
  }
};
REFLECT(GalleryRoom, Component, RoomTemplate, Hour, Things, Paint, IsOneByOne)

}  // namespace gallery
