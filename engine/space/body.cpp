#include "engine/space/body.h"

#include "engine/space/collider.h"

namespace engine {

REFLECT(Body, MeshRenderer, Mesh, Solids, Texture, Casts)

void Body::Prepare() {
  Mesh = BuildSolids(std::exchange(Solids, {}));
  if (Texture) Texture->Repeat = true;
  Mesh->texture = Texture;
  if (!Material) Material = LoadNow<engine::Material>("Room");
}

void Body::OnWake() {
  if (!Mesh) Prepare();                        // made by code
  auto* collider = Object().Add<MeshCollider>();  // touches find it by its surface
  collider->Mesh = Mesh;
  collider->IsScenery = true;
}

}  // namespace engine
