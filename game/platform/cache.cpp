#include "game/platform/cache.h"

#include "game/foundation/service.h"
#include "game/model/sections.h"

namespace platform {

SERVICE(CacheService)
SERVICE(CacheController)
REFLECT(CacheDef, void, MaxSize, Lifetime)
SECTION(CacheDef, "Cache", 53)

void CacheController::Initialize() {
  if (def.MaxSize >= 0) maxSize = def.MaxSize;
  if (def.Lifetime >= 0) lifetime = def.Lifetime;
}

}  // namespace platform
