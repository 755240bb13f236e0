#pragma once
#include "engine/assets/asset.h"
#include "engine/render/texture.h"
#include "game/foundation/fixed_sized_queue.h"

namespace painting {

// Sprites by their key, in place of which the player can have an own one: a picture's preview shows how far it is
// painted. These lie as PNG in the folder "Sprites" and outlive the program; the oldest go, and are drawn anew.
class SpriteAssetProvider {
public:
  // The player's own, else the stock one. Empty when there is none.
  Task<Asset<Sprite>> GetSprite(std::string resourceName);
  Task<Asset<Sprite>> GetSpriteNoOverride(std::string resourceName);

  void Override(const std::string& resourceName, std::shared_ptr<Texture> preview);  // seen at once, written soon
  void RemoveOverride(const std::string& resourceName);
  bool IsOverridden(const std::string& resourceName) const;

private:
  Asset<Sprite> Known(const std::string& resourceName) const;
  Asset<Sprite> Keep(const std::string& resourceName, std::shared_ptr<Texture> preview);
  std::map<std::string, std::weak_ptr<Sprite>> spriteAssets;  // own ones, as long as somebody shows them
  FixedSizedQueue<Asset<Sprite>> latest{6};                   // and a little longer

public:
  Scope scope;
};

}  // namespace painting
