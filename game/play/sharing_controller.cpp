/*
 * Hands pictures to the platform's sharing service, for a reward when it is the player's own
 * level. Find checks the provider against the content before anything is shared.
 */
#include "game/play/sharing_controller.h"

#include "engine/core/format.h"
#include "game/analytics/resources.h"
#include "game/foundation/service.h"
#include "game/model/sections.h"
#include "game/platform/localization.h"
#include "game/platform/sharing.h"
#include "game/state/game_state_controller.h"

namespace play {

REFLECT_ENUM(SharingProviderType, Native)
REFLECT(SharingServiceDef, void, Provider, Icon, Reward)
REFLECT(SharingDef, void, Services, SharingMessage)
SECTION(SharingDef, "Sharing")
SERVICE(SharingController)

const SharingServiceDef& SharingController::Find(SharingProviderType provider) const {
  auto found = std::ranges::find(def.Services, provider, &SharingServiceDef::Provider);
  if (found == def.Services.end()) throw std::invalid_argument("Сервис " + EnumName(provider) + " не найден");
  return *found;
}

Task<bool> SharingController::ShareLevel(SharingProviderType provider, std::shared_ptr<Texture> picture,
                                         std::string levelName) {
  // Copied, as is the lambda's own reward, so what is given doesn't depend on the definition while
  // sharing is under way.
  auto reward = Find(provider).Reward;
  auto text = Format(platform::Localize(def.SharingMessage), platform::Localize(levelName));
  // Left to the service to call. Without a reward it gives nothing and saves nothing.
  auto give = [this, reward] {
    if (!reward) return;
    rewards.Apply(*reward, model::ResourceChangedReason::LevelSharing);
    Get<state::GameStateController>().Save("LevelShared");
  };
  co_return co_await service.Share(std::move(picture), std::move(text), give);
}

Task<bool> SharingController::ShareCustomInfo(SharingProviderType provider, std::shared_ptr<Texture> picture,
                                              std::string text) {
  // Called for its exception alone. This isn't a coroutine, so an unknown provider throws at the
  // call itself and not through the task.
  Find(provider);
  return service.Share(std::move(picture), std::move(text));
}

}  // namespace play
