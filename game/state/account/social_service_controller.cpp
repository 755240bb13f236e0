/*
 * Keeps one social account current and gives its user id to CloudStateSaver as the login. The
 * constructor and SignIn both end in Use, which signs the former account out before it takes the
 * new one; SignOut clears the account and the login together.
 */
#include "game/state/account/social_service_controller.h"

#include "game/foundation/service.h"

namespace state {

SERVICE(SocialServiceController, [] {
  return std::make_shared<SocialServiceController>(platform::MakeSocialServices(), Get<SessionWatcher>(),
                                                   Get<CloudStateSaver>());
})

SocialServiceController::SocialServiceController(std::vector<std::shared_ptr<ISocialService>> all,
                                                 SessionWatcher& sessionWatcher, CloudStateSaver& cloudStateSaver)
    : services(std::move(all)), sessionWatcher(sessionWatcher), cloudStateSaver(cloudStateSaver) {
  auto found = std::ranges::find_if(services, [](auto& service) { return service->IsSignedIn(); });
  // Nobody at the start is no sign-out: a service may need a while to know its player.
  if (found != services.end()) Use(*found);
}

Task<bool> SocialServiceController::SignIn(std::string socialServiceId) {
  auto found = std::ranges::find(services, socialServiceId, [](auto& service) { return service->Id; });
  if (found == services.end()) throw std::runtime_error("Invalid socialServiceId=" + socialServiceId);
  auto service = *found;
  if (!service->IsSignedIn()) {
    // The watcher is held off while the platform signs in. An exception counts as a refusal, so
    // WatchAgain is still reached and the former account stays current.
    sessionWatcher.DontWatchOnce();
    bool isIn = false;
    try {
      isIn = co_await service->SignIn();
    } catch (const std::exception& error) {
      Console::Error("Signing in to " + service->Id + " failed: " + error.what());
    }
    sessionWatcher.WatchAgain();
    if (!isIn) co_return false;
  }
  Use(service);
  co_return true;
}

void SocialServiceController::Use(std::shared_ptr<ISocialService> service) {
  // Choosing the current account again must not sign it out, hence the comparison.
  if (current && current != service && current->IsSignedIn()) current->SignOut();
  current = std::move(service);
  cloudStateSaver.SetLogin(current->UserId());
}

void SocialServiceController::SignOut() {
  if (!current) return;
  // Cleared first, so whoever asks the controller during the sign-out already finds nobody.
  auto leaving = std::exchange(current, nullptr);
  if (leaving->IsSignedIn()) leaving->SignOut();
  cloudStateSaver.SetLogin("");
}

}  // namespace state
