#include "engine/render/mesh_renderer.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"

namespace ui {

// A body among interface graphics: it has a colour, and fades with the window that it stands in.
struct UiMeshRenderer : MeshRenderer {
  engine::Color Color{1, 1, 1, 1};
  void Refresh() override {
    auto* group = Object().GetAbove<CanvasGroup>();
    Tint(Color.WithAlpha(Color.a * (group ? group->ShownAlpha() : 1)));
    MeshRenderer::Refresh();
  }
};
REFLECT(UiMeshRenderer, MeshRenderer, Color)

}  // namespace ui
