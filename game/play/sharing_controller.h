#pragma once
#include "game/model/rewards.h"

namespace engine {
class Texture;
}
namespace platform {
struct SharingService;
}

namespace play {

enum class SharingProviderType { Native };  // the device's own share sheet

struct SharingServiceDef {
  SharingProviderType Provider{};
  std::string Icon;
  model::Reward Reward;  // for each picture that was shown to others
};
struct SharingDef {
  std::vector<SharingServiceDef> Services;
  std::string SharingMessage;  // the key of a text with a place for the picture's name
};

// Shows others what the player has painted.
class SharingController {
public:
  SharingController(SharingDef& def, platform::SharingService& service, model::RewardsController& rewards)
      : def(def), service(service), rewards(rewards) {}

  // False: it went nowhere, and brings nothing. Both throw when content knows no such service.
  engine::Task<bool> ShareLevel(SharingProviderType provider, std::shared_ptr<engine::Texture> picture,
                                std::string levelName);
  engine::Task<bool> ShareCustomInfo(SharingProviderType provider, std::shared_ptr<engine::Texture> picture,
                                     std::string text);  // any other picture, for nothing

private:
  const SharingServiceDef& Find(SharingProviderType provider) const;
  SharingDef& def;
  platform::SharingService& service;
  model::RewardsController& rewards;

public:
  engine::Scope scope;
};

}  // namespace play
