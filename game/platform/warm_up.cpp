/*
 * Fetches content while the game starts and before features need it. WarmUpImmediately starts the
 * urgent groups and queues the rest, with extra groups in a first session.
 * DownloadRequiredResources collects the keys that registered sources name and waits for them for
 * a limited time, keeping an unfinished download for later.
 */
#include "game/platform/warm_up.h"

#include <set>

#include "engine/async/at_most.h"
#include "game/foundation/service.h"

namespace platform {

SERVICE(WarmUpHelper)

namespace {
// Sources register while static objects are being set up, in no fixed order between files, so the
// list is made on first use.
auto& Sources() {
  static std::vector<std::pair<const char*, ResourcesSource>> sources;
  return sources;
}
}  // namespace

bool RegisterResourcesSource(const char* name, ResourcesSource source) {
  Sources().emplace_back(name, std::move(source));
  return true;
}

std::vector<std::string> CalculateRequiredResources() {
  std::set<std::string> keys;
  // A source that throws is logged under its name and the others still count. The set drops keys
  // that several features share.
  for (auto& [name, source] : Sources()) try {
      for (auto& key : source()) keys.insert(std::move(key));
    } catch (...) {
      LogCurrentException(name);
    }
  return {keys.begin(), keys.end()};
}

void WarmUpHelper::WarmUpImmediately() {
  bool isFirst = IsFirstSession();
  immediate = Load(isFirst);
  if (isFirst) queue.AddLoadRemoteToQueue({"warmuplazy/firstsession"});
  queue.AddWarmUpToQueue("warmuplazy");
}

Task<> WarmUpHelper::Load(bool isFirstSession) {
  co_await WarmUpAssets("warmupimmediately");
  if (isFirstSession) co_await WarmUpAssets("warmupimmediately/firstsession");
}

Task<> WarmUpHelper::DownloadRequiredResources(DownloadSizeUpdate update, double patience) {
  // An earlier download that is still running, or ended with false, leaves no patience for this
  // one.
  bool isLacking = late.Get() && !(late.IsOver() && late.Take());  // he has waited for it in vain
  if (isLacking) patience = 0;
  // The download can outlast this call, so its callback shares the flag and falls silent once the
  // waiting is over.
  auto isAwaited = std::make_shared<bool>(true);
  auto tell = [isAwaited, update = std::move(update)](std::int64_t loaded, std::int64_t total) {
    if (*isAwaited && update) update(loaded, total);
  };
  auto coming = LoadRemote(CalculateRequiredResources(), tell);
  co_await AtMost(patience, coming.Ended());
  *isAwaited = false;
  late = std::move(coming);
}

Task<> WarmUpHelper::WarmUpImmediatelyWaitReady() {
  // Waits for the task that WarmUpImmediately stores, so that must be called first.
  co_await immediate.Ended();
  storage.SetBool("WarmUpImmediatelyLoaded", true);
}

}  // namespace platform
