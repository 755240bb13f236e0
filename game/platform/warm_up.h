#pragma once
#include "game/foundation/key_value_storage.h"
#include "game/platform/asset_loading.h"

namespace platform {

// What a feature's state needs on the device before the player sees it. One line in the feature's own file tells of it:
//
//   REQUIRED_RESOURCES("Wardrobe", [] { return Get<WardrobeController>().GetRequiredResources(); })
using ResourcesSource = std::function<std::vector<std::string>()>;
bool RegisterResourcesSource(const char* name, ResourcesSource source);
std::vector<std::string> CalculateRequiredResources();  // of all features

// Which groups of content are fetched while the game starts. Labels without content cost nothing.
class WarmUpHelper {
public:
  explicit WarmUpHelper(LoadAddressablesQueueManager& queue) : queue(queue) {}

  bool IsFirstSession() const { return !storage.GetBool("WarmUpImmediatelyLoaded").value_or(false); }
  void WarmUpImmediately();             // and what can wait, in the background
  Task<> WarmUpImmediatelyWaitReady();  // from then on it is no first session
  // Over after so many seconds at the latest: on a slow network the rest comes while the player goes on. He isn't held
  // again before it is there.
  Task<> DownloadRequiredResources(DownloadSizeUpdate update = {}, double patience = 10);

private:
  Task<> Load(bool isFirstSession);
  LoadAddressablesQueueManager& queue;
  KeyValueStorage storage;
  Task<> immediate;
  Task<bool> late;

public:
  Scope scope;
};

}  // namespace platform

#define REQUIRED_RESOURCES(Name, ...)                                      \
  [[maybe_unused]] static const bool ENGINE_JOIN(resources, __COUNTER__) = \
      ::platform::RegisterResourcesSource(Name, __VA_ARGS__);
