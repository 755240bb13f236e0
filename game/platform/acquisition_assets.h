#pragma once
#include <any>
#include <functional>
#include <map>

#include "engine/assets/asset.h"
#include "engine/async/waits.h"
#include "game/platform/cache.h"

namespace platform {

// Keeps assets by their keys for whoever comes later, when nobody else would hold them. Who holds what he uses himself
// needs only Load (docs/assets.md). Before each picture all of them go.
//
//   co_await Get<AcquisitionAssets>().LoadAssets<Sprite>(keys, [&](float part) { Progress = part; });
class AcquisitionAssets {
public:
  using Progress = std::function<void(float)>;  // from 0 to 1
  explicit AcquisitionAssets(CacheService& caches) {
    cleared = caches.ClearCache.Subscribe([this] { ClearAll(); });
  }

  template <class T>
  Task<Asset<T>> LoadAsset(std::string key) {
    Asset<T> asset = co_await Load<T>(key);
    if (!asset) throw std::runtime_error("Asset " + key + " not found.");
    held.insert_or_assign(std::move(key), asset);
    co_return asset;
  }
  // All at once. If one fails, the whole does; the others are kept.
  template <class T>
  Task<> LoadAssets(std::vector<std::string> keys, Progress tell = {}) {
    std::vector<Task<>> loads;
    auto left = std::make_shared<std::size_t>(keys.size());
    for (auto& key : keys) loads.push_back(LoadOne<T>(key, keys.size(), left, tell));
    co_await All(std::move(loads));
  }
  void ClearAll() { held.clear(); }
  bool IsAssetInCache(const std::string& key) const { return held.contains(key); }

private:
  template <class T>
  Task<> LoadOne(std::string key, std::size_t all, std::shared_ptr<std::size_t> left, Progress tell) {
    co_await LoadAsset<T>(key);
    --*left;
    if (tell) tell(1 - static_cast<float>(*left) / static_cast<float>(all));
  }
  std::map<std::string, std::any> held;
  Subscription cleared;

public:
  Scope scope;
};

}  // namespace platform
