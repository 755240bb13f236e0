/*
 * Fetches the sprite under a key and puts its texture on the mesh renderer of the same object;
 * while that object is inactive only the name is kept, and OnEnable starts the load later.
 */
#include "game/painting/texture_bundle_setter.h"

#include "engine/render/mesh_renderer.h"
#include "game/foundation/container.h"
#include "game/painting/sprite_asset_provider.h"

namespace painting {

REFLECT(TextureBundleSetter, Component, assetName, SetAssetName)

void TextureBundleSetter::SetAssetName(std::string name) {
  load.Stop();
  assetName = std::move(name);
  if (assetName.empty() || !Object().IsActive()) return;
  load.Start(Container::Get<SpriteAssetProvider>().GetSprite(assetName), [this](const Asset<Sprite>& sprite) {
    if (sprite) Get<MeshRenderer>()->Set("_MainTex", sprite->Texture);
    else Console::ErrorOnce("There's no bundle for asset " + assetName);
  });
}

}  // namespace painting
