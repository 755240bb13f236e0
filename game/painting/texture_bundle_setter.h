#pragma once
#include "engine/render/texture.h"
#include "game/binding/values/latest_load.h"

namespace painting {

// Shows a sprite on a thing in a room, such as a picture in its frame. The old one stays until the new one is there.
struct TextureBundleSetter : Component {
  std::string assetName;  // none: the thing's own picture

  void OnEnable() override { SetAssetName(assetName); }
  void SetAssetName(std::string name);

private:
  binding::LatestLoad<Sprite> load;
};

}  // namespace painting
