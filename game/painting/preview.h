#pragma once
#include "engine/render/texture.h"
#include "game/painting/level_saver.h"

namespace painting {

// Under this name the SpriteAssetProvider knows what a picture looks like: at first its drawing in faint colours, then
// whatever the player has made of it. What hangs in the library more than once has ids as
// "Nature/NewButterfly@2026.01.15".
inline std::string PreviewName(const std::string& picture) { return "Previews/" + picture; }

// What our own list says of a picture. Empty but for its id when it is not in there.
model::LevelDef LevelOf(const std::string& picture);

// An image of a picture as far as it is painted; what is still blank has a touch of its colour. Costs some
// milliseconds. Null where nothing can be drawn.
std::shared_ptr<Texture> DrawPreview(const Node& picture, const std::optional<DrawingImageSave>& save,
                                     Int2 size = {800, 600},  // tools/picture makes the others as large
                                     std::string_view overlay = {});

// The same of a picture that is painted to its end. An overlay is a view that lies over it, as "Sharing/Logo".
std::shared_ptr<Texture> DrawFinished(const model::LevelDef& level, const Node& picture, std::string_view overlay = {});

// The same of one that the player has begun, as far as this device knows. Null when it knows nothing of it.
Task<std::shared_ptr<Texture>> DrawPainted(std::string picture);

// What a picture looks like by now.
Task<Asset<Sprite>> LoadPreview(const model::LevelDef& level);

}  // namespace painting
