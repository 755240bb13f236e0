#pragma once
#include <cstdint>

#include "engine/core/event.h"

namespace platform {

// Before each picture, whoever keeps something of its own for quick use lets it go:
//   cleared = Get<CacheService>().ClearCache.Subscribe([this] { previews.clear(); });
struct CacheService {
  Event<> ClearCache;
};

struct CacheDef {
  std::int64_t MaxSize = 0;  // in bytes
  int Lifetime = 0;          // seconds without use
};

// What may stay on the device of the content that was downloaded. What is deleted is fetched again when it is needed.
class CacheController {
public:
  explicit CacheController(const CacheDef& def) : def(def) {}
  void Initialize();  // negative values leave what there is
  void SetMaxSize(std::int64_t bytes) {
    maxSize = bytes;
    Trim();
  }
  void SetLifetime(int seconds) {
    lifetime = seconds;
    Trim();
  }
  std::int64_t GetMaxSize() const { return maxSize; }
  int GetLifetime() const { return lifetime; }
  std::int64_t GetSize() const;
  void Clear();  // but for what the game can't begin without

private:
  void Trim() const;
  const CacheDef& def;
  std::int64_t maxSize = std::int64_t{1} << 32;
  int lifetime = 150 * 24 * 60 * 60;
};

}  // namespace platform
