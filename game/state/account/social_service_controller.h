#pragma once
#include "game/platform/social_service.h"
#include "game/state/account/cloud_state_saver.h"
#include "game/state/session_watcher.h"

namespace state {

using platform::ISocialService;

// Which account the player uses. The server knows the player by it.
class SocialServiceController {
public:
  SocialServiceController(std::vector<std::shared_ptr<ISocialService>> services, SessionWatcher& sessionWatcher,
                          CloudStateSaver& cloudStateSaver);

  Task<bool> SignIn(std::string socialServiceId);  // throws for one that is not there
  void SignOut();                                  // the server is told with the next important save
  bool IsSignedIn() const { return current && current->IsSignedIn(); }
  const ISocialService* Current() const { return current.get(); }
  const std::vector<std::shared_ptr<ISocialService>>& GetSocialServices() const { return services; }

private:
  void Use(std::shared_ptr<ISocialService> service);

  std::vector<std::shared_ptr<ISocialService>> services;
  std::shared_ptr<ISocialService> current;
  SessionWatcher& sessionWatcher;
  CloudStateSaver& cloudStateSaver;

public:
  Scope scope;
};

}  // namespace state
