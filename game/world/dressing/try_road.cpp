/*
 * Gives the test player commands for trying on things and skins, detached so that the command
 * itself doesn't wait for an answer, and a sample price for the window examples.
 */
#include "game/ui/windows/window_examples.h"
#include "game/world/dressing/preview_clothes.h"
#include "game/world/heroes/heroes_data.h"
#include "tools/player/command.h"

namespace world {
namespace {

// For what it costs in the room, or for money.
const ::Command tryThing("try ITEM [PRODUCT]", [](TestGame&, Words& words) {
  // ITEM is taken off first, so any word still left is PRODUCT.
  std::vector ids{words.Next()};
  Detach(words.AreLeft() ? PreviewItems(ids, Price::InMoney(words.Next())) : PreviewItems(ids));
});

const ::Command tryOn("tryon SKIN PRODUCT", [](TestGame&, Words& words) {
  auto skin = words.Next();
  Detach(PreviewClothes({.Hero = HeroType::Builder, .Skin = skin}, Price::InMoney(words.Next())));
});

const ui::Example<Price> price([] { return Price::Of({"HomeLampArc"}); });

}  // namespace
}  // namespace world
