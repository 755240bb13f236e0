/*
 * Gives the development player a command that sets the amounts of all defined boosters, and sample
 * values for opening windows that take a booster or a callback.
 */
#include "game/foundation/container.h"
#include "game/play/booster_model.h"
#include "game/play/boosters/glitter.h"
#include "game/ui/windows/window_examples.h"
#include "tools/player/command.h"

namespace play {
namespace {

// The player has so many of each.
const ::Command boosters("boosters N", [](TestGame&, Words& words) {
  // Throws when the word is not a number.
  int amount = std::stoi(words.Next());
  for (auto& def : Get<BoostersDef>().Boosters) def->Owned().Amount = amount;
});

const ui::Example<std::shared_ptr<BoosterDef>> booster([] { return Get<BoostersDef>().Find(BoosterType::Brush); });
const ui::Example<std::shared_ptr<GlitterBoosterDef>> glitter([] {
  // Null if the definition found is of another kind.
  return std::dynamic_pointer_cast<GlitterBoosterDef>(Get<BoostersDef>().Find(BoosterType::Glitter));
});
const ui::Example<std::function<void(int, int)>> received([] { return [](int, int) {}; });

}  // namespace
}  // namespace play
