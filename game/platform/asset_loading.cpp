/*
 * Brings content to the device and into memory ahead of its use. LoadRemote runs one download for
 * each key side by side and adds up their byte counts for a single progress report. WarmUpAssets
 * loads views and sprites and hands them to the WarmAssets service, which keeps them in memory.
 * The queue manager runs such jobs strictly one after the other, and a failed one doesn't stop
 * those behind it.
 */
#include "game/platform/asset_loading.h"

#include "engine/assets/needs.h"
#include "engine/assets/template.h"
#include "engine/async/waits.h"
#include "engine/render/texture.h"
#include "game/foundation/service.h"

namespace platform {

SERVICE(LoadAddressablesQueueManager)

namespace {

Task<> LoadOne(std::string key, bool& hasCome, DownloadSizeUpdate update) {
  constexpr int Attempts = 4;
  if (Get<ConnectionManager>().IsStopped()) co_return Console::Error("[AssetService] we dont have internet connection");
  // The loop has no end condition of its own: it is left when a download doesn't fail or after the
  // fourth failure. Failures 1 to 3 wait for a frame and try again.
  for (int attempt = 1;; ++attempt) {
    auto download = detail::download(key);
    for (; !download.IsOver(); co_await NextFrame()) update(download.LoadedBytes(), download.TotalBytes());
    // Told once more after the loop, since a download that is over at once never enters it, and
    // the last bytes may come after its last report.
    update(download.LoadedBytes(), download.TotalBytes());
    if (download.Status() != AssetStatus::Failed) co_return;  // an unknown key has nothing to load
    if (attempt == Attempts) {
      hasCome = false;
      co_return Console::Important("[AssetService] " + key + " comes later: " + Console::Describe(download.Error()));
    }
    co_await NextFrame();
  }
}

}  // namespace

Task<bool> LoadRemote(std::vector<std::string> keys, DownloadSizeUpdate update) {
  bool hasCome = true;
  struct Size {
    std::int64_t loaded = 0, total = 0;
  };
  // Has its full length from the start, because the downloads write to their own index and hold
  // references to it. Awaiting All keeps this frame, and so the vector, alive meanwhile.
  std::vector<Size> sizes(keys.size());
  std::vector<Task<>> downloads;
  for (std::size_t i = 0; i < keys.size(); ++i)
    downloads.push_back(LoadOne(keys[i], hasCome, [&sizes, &update, i](std::int64_t loaded, std::int64_t total) {
      sizes[i] = {loaded, total};
      Size all;
      for (auto& size : sizes) {
        all.loaded += size.loaded;
        all.total += size.total;
      }
      // With 30 of 100 bytes for one key and 0 of 50 for another it tells 30 of 150. Nothing is
      // told while the total is 0, so a receiver may divide by it.
      if (update && all.total > 0) update(all.loaded, all.total);
    }));
  co_await All(std::move(downloads));
  co_return hasCome;
}

namespace {
struct WarmAssets {  // else they would be unloaded again before anybody asks for them
  std::vector<Asset<Template>> Views;
  std::vector<Asset<Sprite>> Sprites;
};
}  // namespace
SERVICE(WarmAssets)

static Task<> WarmUp(std::vector<ContentFile> files) {
  // All loads are requested before the first is awaited, so that waiting for one doesn't delay the
  // request for the next.
  std::vector<Loading<Template>> views;
  std::vector<Loading<Sprite>> sprites;
  for (auto& file : files)
    if (file.kind == "view") views.push_back(Load<Template>(file.key));
    else if (file.kind == "sprite") sprites.push_back(Load<Sprite>(file.key));
  for (auto& load : views)
    if (auto view = co_await load) Get<WarmAssets>().Views.push_back(std::move(view));
  for (auto& load : sprites)
    if (auto sprite = co_await load) Get<WarmAssets>().Sprites.push_back(std::move(sprite));
}

Task<> WarmUpAssets(std::string label) { return WarmUp(Catalogue::Files(label)); }
Task<> WarmUpAssets(std::vector<std::string> keys) {
  std::vector<ContentFile> files;
  for (auto& key : keys) std::ranges::move(FilesOf(key), std::back_inserter(files));
  return WarmUp(std::move(files));
}

void LoadAddressablesQueueManager::AddWarmUpToQueue(std::string label) {
  Add([label = std::move(label)] { return WarmUpAssets(label); });
}
void LoadAddressablesQueueManager::AddLoadRemoteToQueue(std::vector<std::string> keys) {
  Add([keys = std::move(keys)] { return LoadRemote(keys); });
}

void LoadAddressablesQueueManager::Add(std::function<Task<>()> job) {
  jobs.push_back(std::move(job));
  // The flag is set before the runner starts, because the first job begins within this call; if it
  // adds another job, that one must only be queued and not start a second runner.
  if (!std::exchange(isRunning, true)) Detach(UpdateQueue());
}

Task<> LoadAddressablesQueueManager::UpdateQueue() {
  while (!jobs.empty()) {
    // Moved into a local that lives until the task is over, since a coroutine lambda reaches its
    // captures through the function object.
    auto job = std::move(jobs.front());
    jobs.pop_front();
    try {
      co_await job();
    } catch (const std::exception& error) {
      Console::Warning("[LoadQueue] " + std::string(error.what()));
    }
  }
  isRunning = false;
}

}  // namespace platform
