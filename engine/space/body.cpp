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
  if (!Mesh) Prepare();                       // made by code
  Object().Add<MeshCollider>()->Mesh = Mesh;  // touches find it by its surface
}

}  // namespace engine
