#include "engine/render/mesh_renderer.h"
#include "engine/space/world_picture.h"

namespace world {

// Lies on a part of a room: while it is on, the picture of the room is darker towards its edges, as under one lamp.
// People stay as bright as they are.
struct CameraShadowDrawer : Component {
  float Strength = .5f;

  void OnEnable() override {
    auto& lens = WorldPicture::Find().Object().AddChild("ShadowLens");
    lens.SetLocalPosition({0, 0, 1});
    auto& sheet = *lens.Add<MeshRenderer>();
    sheet.Mesh = std::make_shared<Mesh>();
    sheet.Mesh->AddQuad({-1, -1}, {1, 1}, {}, {1, 1});
    sheet.Material = std::make_shared<Material>("ShadowLens");
    sheet.Set("_Strength", Strength);
    sheet.Order = 100;  // over all that stands there
    quad = lens;
  }
  void OnDisable() override {
    if (quad) quad->Destroy();
  }

private:
  Ref<Node> quad;
};
REFLECT(CameraShadowDrawer, Component, Strength)

}  // namespace world
