/*
 * Gives the test player a sample texture and two commands, one that prints a mailed report in
 * readable form and one that sets a release setting on this device.
 */
#include <fstream>
#include <iostream>

#include "engine/render/texture.h"
#include "game/foundation/key_value_storage.h"
#include "game/platform/support_service.h"
#include "game/ui/windows/window_examples.h"
#include "tools/player/command.h"

namespace platform {
namespace {
const ui::Example<std::shared_ptr<Texture>> picture([] {
  return std::make_shared<Texture>(Int2{8, 6}, Texture::Color, std::vector<std::uint8_t>(8 * 6 * 4, 200));
});

// A report that a player has mailed, for those who help.
const ::Command decode("decode FILE", [](TestGame&, Words& words) {
  std::ifstream file(words.Rest());
  std::string report{std::istreambuf_iterator<char>(file), {}};
  while (report.ends_with('\n')) report.pop_back();
  std::cout << DecodeReport(report) << "\n";
});

// The value lands in the storage that ReleaseSetting reads first, so it goes before the record
// that came with the game.
const ::Command release("release NAME VALUE", [](TestGame&, Words& words) {
  auto name = words.Next();
  KeyValueStorage().SetString(name, words.Rest());
});

}  // namespace
}  // namespace platform
