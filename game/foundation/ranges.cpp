/*
 * Makes both ends of each range known to reflection by name.
 */
#include "game/foundation/ranges.h"

namespace foundation {

REFLECT(FloatRange, void, Min, Max)
REFLECT(IntRange, void, Min, Max)

}  // namespace foundation
