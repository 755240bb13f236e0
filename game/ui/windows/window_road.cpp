#include "game/ui/windows/window.h"
#include "tools/player/command.h"

namespace ui {
namespace {

const ::Command window("window CLASS", [](TestGame& game, Words& words) {
  auto name = words.Next();
  if (!Window::Open(name)) throw std::runtime_error("there is no window " + name);
  game.Advance(1);
});

}  // namespace
}  // namespace ui
