#include "game/foundation/cancellation_token_service.h"

#include "game/foundation/service.h"

namespace foundation {

SERVICE(CancellationTokenService)

void CancellationTokenService::Cancel() {
  auto all = sources;  // who is cancelled may begin anew
  for (auto& [owner, source] : all) source.Cancel();
}

}  // namespace foundation
