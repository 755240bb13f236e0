#include "engine/ui/graphic.h"
#include "game/binding/binding.h"

namespace binding {

// In a view that a list makes, so that not all of them look alike.
struct ByTurns : engine::Component {
  Vec2 Offset;                // every second one stands so far from the place of the others
  float Leans = 0;            // each hangs askew in its own way, by so many degrees at most
  std::vector<Color> Colors;  // of its image, one after the other
  std::vector<engine::Asset<engine::Sprite>> Sprites;

  void OnStart() override {
    auto* item = Object().GetAbove<ItemDataContext>();
    int index = item ? item->Index : 0;
    if (index % 2) {
      auto anchors = Object().RectAnchors();
      anchors.Position += Offset;
      Object().SetRectAnchors(anchors);
    }
    if (Leans) Object().SetLocalRotation(Quat::Euler({0, 0, Leans * std::sin(2.4f * static_cast<float>(index + 1))}));
    if (!Sprites.empty()) Object().Get<engine::Image>()->Sprite = Sprites[index % Sprites.size()];
    if (!Colors.empty()) Object().Get<engine::Graphic>()->Color = Colors[index % Colors.size()];
  }
};
REFLECT(ByTurns, engine::Component, Offset, Leans, Colors, Sprites)

}  // namespace binding
