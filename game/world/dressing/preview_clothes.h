#pragma once
#include "game/world/slots/preview_items.h"
#include "game/world/wardrobe/wardrobe_defs.h"

namespace world {

// Somebody tries on what the player doesn't have yet, or shows a pet, in the dressing room. Then all is as it was, or
// he keeps it on:
//
//   bool isTaken = co_await PreviewClothes({.Hero = HeroType::Builder, .Skin = "Diver"}, Price::InMoney("diver"));
engine::Task<bool> PreviewClothes(WardrobeLook look, Price price);
engine::Task<bool> PreviewClothes(WardrobeLook look, std::shared_ptr<PreviewItemsWindow> window);

}  // namespace world
