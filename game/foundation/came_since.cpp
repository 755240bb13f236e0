/*
 * Adds up seconds times rate, hands out each full 3600 as one and keeps the remainder.
 */
#include "game/foundation/came_since.h"

#include "engine/core/reflect.h"

namespace foundation {

REFLECT(CameSince, void, Until, Rest)

int CameSince::Count(std::int64_t now, std::int64_t perHour) {
  // At 2 an hour, 2700 seconds add 5400: one has come, and 1800 wait for the next count.
  if (Until > 0 && now > Until) Rest += (now - Until) * perHour;
  Until = now;
  auto came = static_cast<int>(Rest / 3600);
  Rest %= 3600;
  return came;
}

}  // namespace foundation
