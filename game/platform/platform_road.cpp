#include "engine/render/texture.h"
#include "game/ui/windows/window_examples.h"

namespace platform {
namespace {
const ui::Example<std::shared_ptr<Texture>> picture([] {
  return std::make_shared<Texture>(Int2{8, 6}, Texture::Color, std::vector<std::uint8_t>(8 * 6 * 4, 200));
});
}  // namespace
}  // namespace platform
