#pragma once
#include "game/state/cloud_state_saver.h"
#include "game/state/session_watcher.h"

namespace state {

// An account elsewhere through which players are known on all of their devices.
struct ISocialService {
  std::string Id;

  virtual ~ISocialService() = default;
  virtual std::string UserId() const = 0;
  virtual bool IsSignedIn() const = 0;
  virtual Task<bool> SignIn() = 0;  // false: the player did not want to, or could not
  virtual void SignOut() = 0;
};

// Which of them the player uses. The server knows the player by it.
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
