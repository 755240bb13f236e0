/*
 * Adds a command that sets how many of each booster the player owns, and sample values for
 * ui::Example: the brush definition, the glitter definition and a callback that does nothing.
 */
#include "game/foundation/container.h"
#include "game/level_parts/boosters/glitter.h"
#include "game/play/booster_model.h"
#include "game/ui/windows/window_examples.h"
#include "tools/player/command.h"

namespace level_parts {
namespace {

// The player has so many of each.
const ::Command boosters("boosters N", [](TestGame&, Words& words) {
  // std::stoi throws if the word does not start with a number; no amount has been changed by then.
  int amount = std::stoi(words.Next());
  for (auto& def : Get<play::BoostersDef>().Boosters) def->Owned().Amount = amount;
});

const ui::Example<std::shared_ptr<play::BoosterDef>> booster([] {
  return Get<play::BoostersDef>().Find(play::BoosterType::Brush);
});
const ui::Example<std::shared_ptr<GlitterBoosterDef>> glitter([] {
  return std::dynamic_pointer_cast<GlitterBoosterDef>(Get<play::BoostersDef>().Find(play::BoosterType::Glitter));
});
const ui::Example<std::function<void(int, int)>> received([] { return [](int, int) {}; });

}  // namespace
}  // namespace level_parts
