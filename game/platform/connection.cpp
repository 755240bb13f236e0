/*
 * Keeps the first reported failure: once stopped, ReportFail changes neither status nor error.
 */
#include "game/platform/connection.h"

#include "game/foundation/service.h"

namespace platform {

SERVICE(ConnectionManager)

bool ConnectionManager::ReportFail(std::string why) {
  if (status == InternetStatus::Stopped) return false;
  status = InternetStatus::Stopped;
  error = std::move(why);
  return true;
}

}  // namespace platform
