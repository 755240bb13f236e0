#include "engine/space/body.h"

#include "engine/space/collider.h"

namespace engine {

REFLECT(Body, MeshRenderer, Mesh, Solids, Texture, Casts)

namespace {

// Solids beside the empty mesh that they will fill: in a room lie some sixty things that wait to be bought.
struct Unbuilt {
  SolidList solids;
  void operator()(Mesh* mesh) const { delete mesh; }
};

bool IsSwitchedOff(const Node* node) {
  while (node && node->IsActiveSelf()) node = node->Parent();
  return node != nullptr;
}

std::shared_ptr<Texture> Read(const std::string& key) {
  if (key.empty()) return nullptr;
  auto texture = LoadNow<Texture>(key);
  if (texture) texture->Repeat = true;
  return texture;
}

}  // namespace

void Body::Prepare() {
  auto solids = std::exchange(Solids, {});
  if (IsSwitchedOff(&Object())) {
    Mesh = {new engine::Mesh, Unbuilt{std::move(solids)}};
  } else {
    Mesh = BuildSolids(solids);
    Mesh->texture = Read(Texture);
  }
  if (!Material) Material = LoadNow<engine::Material>("Room");
}

void Body::Refresh() {
  if (Mesh && Mesh->vertices.empty()) Finish();
  MeshRenderer::Refresh();
}

void Body::Finish() {
  auto* unbuilt = std::get_deleter<Unbuilt>(Mesh);
  if (!unbuilt || unbuilt->solids.empty()) return;
  auto built = BuildSolids(std::exchange(unbuilt->solids, {}));
  Mesh->vertices.swap(built->vertices);
  Mesh->triangles.swap(built->triangles);
  Mesh->texture = Read(Texture);
  Mesh->Changed();
}

void Body::OnWake() {
  if (!Mesh) Prepare();  // made by code
  Finish();
  Object().Add<MeshCollider>()->Mesh = Mesh;  // touches find it by its surface
}

void LoadTextures(const Node& things, std::vector<AssetOperation>& held) {
  for (auto* body : things.AllBelow<Body>(true))
    if (!body->Texture.empty()) held.push_back(Load<Texture>(body->Texture));
}

}  // namespace engine
