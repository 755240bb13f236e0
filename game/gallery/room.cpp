#include "engine/assets/template.h"
#include "engine/space/room_light.h"
#include "engine/space/world_picture.h"

namespace gallery {

// Opens a room in the world, with the same thing of each slot: 0 is the white card.
struct GalleryRoom : Component {
  std::string RoomTemplate, Hour;
  int Things = 1;
  float Paint = 9;  // how far it has crept

  void OnStart() override { Run(Open()); }
  void OnDestroy() override {
    if (room) room->Destroy();
  }

private:
  Ref<Node> room;

  Task<> Open() {
    auto view = co_await Load<Template>(RoomTemplate);
    if (!view) co_return;
    room = &Instantiate(*view->Root, nullptr, {.Hidden = true, .Position = WorldPlace});
    for (auto& slot : room->Children()) {
      std::vector<Node*> things;
      for (auto& child : slot->Children())
        if (child->Name.starts_with(slot->Name)) things.push_back(child.get());
      for (std::size_t i = 0; i < things.size(); ++i)
        things[i]->SetActive(i == std::min(things.size() - 1, static_cast<std::size_t>(Things)));
    }
    for (auto* source : room->AllBelow<PaintSource>(true)) source->Reach = Paint;
    if (auto* light = room->Get<RoomLight>(); light && !Hour.empty()) light->Hour = Hour;
    room->SetActive(true);
  }
};
REFLECT(GalleryRoom, Component, RoomTemplate, Hour, Things, Paint)

}  // namespace gallery
