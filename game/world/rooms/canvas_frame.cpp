#include "engine/render/renderer.h"
#include "engine/scene/node.h"

namespace world {

// Fits a framed picture to a size: four bars around a mat, and the picture in its middle. Each part is one metre large,
// see Furniture/Framed.
struct CanvasFrameEditor : Component {
  Color FrameColor{.95f, .76f, .29f, 1}, PasspartoutColor;
  float FrameWidth = .038f, PasspartoutWidth = 0;  // without a mat
  Vec2 Size{1, .75f};
  Ref<Node> Left, Right, Top, Bottom, Passepartout, Image;

  void OnStart() override { Apply(); }
  void Apply() {
    float inside = FrameWidth + std::max(PasspartoutWidth, 0.f);
    if (Size.x <= 2 * inside || Size.y <= 2 * inside) return Console::Error(Object().Path() + " is all frame");
    Vec2 edge = (Size - Vec2{FrameWidth, FrameWidth}) * .5f;
    Fit(Left, {-edge.x, 0}, {FrameWidth, Size.y}, FrameColor);
    Fit(Right, {edge.x, 0}, {FrameWidth, Size.y}, FrameColor);
    Fit(Top, {0, edge.y}, {Size.x, FrameWidth}, FrameColor);
    Fit(Bottom, {0, -edge.y}, {Size.x, FrameWidth}, FrameColor);
    Fit(Passepartout, {}, Size - Vec2{FrameWidth, FrameWidth}, PasspartoutColor);
    if (Passepartout) Passepartout->SetActive(PasspartoutWidth > 0);
    Fit(Image, {}, Size - Vec2{inside, inside} * 2, {1, 1, 1, 1});
  }

private:
  static void Fit(const Ref<Node>& part, Vec2 at, Vec2 size, Color color) {
    if (!part) return;
    part->SetLocalPosition({at.x, at.y, part->LocalPosition().z});
    part->SetLocalScale({size.x, size.y, 1});
    if (auto* body = part->Get<Renderer>()) body->Set("_Color", color);
  }
};
REFLECT(CanvasFrameEditor, Component, FrameColor, PasspartoutColor, FrameWidth, PasspartoutWidth, Size, Left, Right,
        Top, Bottom, Passepartout, Image)

}  // namespace world
