#pragma once
#include "engine/assets/asset.h"
#include "engine/render/texture.h"

namespace painting {

// Sprites by their key, in place of which the player can have an own one: a picture's preview shows how far it is
// painted. These lie as PNG in the folder "Sprites" and outlive the program.
class SpriteAssetProvider {
public:
  // The player's own, else the stock one. Empty when there is none.
  Task<Asset<Sprite>> GetSprite(std::string resourceName);
  Task<Asset<Sprite>> GetSpriteNoOverride(std::string resourceName);

  void Override(const std::string& resourceName, std::shared_ptr<Texture> preview);  // seen at once, written soon
  void RemoveOverride(const std::string& resourceName);
  bool IsOverridden(const std::string& resourceName) const;

private:
  std::map<std::string, Asset<Sprite>> spriteAssets;  // own ones that were asked for

public:
  Scope scope;
};

}  // namespace painting
