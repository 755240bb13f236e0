#pragma once
#include <deque>

#include "engine/assets/content_server.h"
#include "engine/async/task.h"
#include "game/platform/connection.h"

// Content that is fetched before it is needed, by keys of assets or by labels.
namespace platform {

using DownloadSizeUpdate = std::function<void(std::int64_t loaded, std::int64_t total)>;

// Onto the device. It always ends: what fails four times comes when it is needed, and the game goes on without. Answers
// whether all has come.
Task<bool> LoadRemote(std::vector<std::string> keys, DownloadSizeUpdate update = {});
// Into memory: all views and sprites of a label, or of these keys, which are there without a wait from then on.
Task<> WarmUpAssets(std::string label);
Task<> WarmUpAssets(std::vector<std::string> keys);

namespace detail {
inline Downloading (*download)(std::string_view keyOrLabel) = &ContentServer::Download;  // tests put another one here
}

// What is not urgent, one job after the other.
class LoadAddressablesQueueManager {
public:
  void AddWarmUpToQueue(std::string label);
  void AddLoadRemoteToQueue(std::vector<std::string> keys);
  void Add(std::function<Task<>()> job);

private:
  Task<> UpdateQueue();
  std::deque<std::function<Task<>()>> jobs;
  bool isRunning = false;

public:
  Scope scope;
};

}  // namespace platform
