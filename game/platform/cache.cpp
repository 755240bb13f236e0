/*
 * Registers the cache services and applies the limits for downloaded content, from the definition
 * or the built-in defaults.
 */
#include "game/platform/cache.h"

#include "engine/assets/content_server.h"
#include "engine/async/worker.h"
#include "game/foundation/service.h"
#include "game/model/sections.h"
#include "game/platform/acquisition_assets.h"

namespace platform {

SERVICE(CacheService)
SERVICE(AcquisitionAssets)
SERVICE(CacheController)
REFLECT(CacheDef, void, MaxSize, Lifetime)
SECTION(CacheDef, "Cache")

void CacheController::Initialize() {
  // Zero counts as a limit here; only a negative value keeps the default.
  if (def.MaxSize >= 0) maxSize = def.MaxSize;
  if (def.Lifetime >= 0) lifetime = def.Lifetime;
  Trim();
}

std::int64_t CacheController::GetSize() const { return ContentServer::Size(); }
void CacheController::Clear() { ContentServer::Trim(0, 0); }
void CacheController::Trim() const {
  // The job gets copies of the limits, so a later change doesn't reach it.
  if (ContentServer::IsOpen())
    RunOnWorker([most = maxSize, lifetime = lifetime] { ContentServer::Trim(most, lifetime); });
}

}  // namespace platform
