#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/async/task.h"
#include "engine/render/texture.h"

namespace platform {

// Lets players show others what they have made. The picture lies as Share.png in the player's folder. A device's own
// share sheet does not tell what became of it, so it counts as shared once the sheet was open.
//
//   if (co_await Get<SharingService>().Share(texture, words)) …
struct SharingService {
  std::function<engine::Task<>(std::shared_ptr<engine::Texture> picture, std::string text)> Sheet;

  // False: it went nowhere. `opening`: the sheet comes now. Phones often end a game behind it.
  engine::Task<bool> Share(std::shared_ptr<engine::Texture> picture, std::string text,
                           std::function<void()> opening = {});
};

}  // namespace platform
