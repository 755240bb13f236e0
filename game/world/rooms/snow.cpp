/*
 * Decides on connecting whether there is snow, and hands its look to the shaders as global values.
 * The keyword GLOBAL_SNOW carries the decision, and UnderSnow reads it to take its object away.
 */
#include "game/world/rooms/snow.h"

#include "engine/core/time.h"
#include "engine/render/shader.h"
#include "game/foundation/dates.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"

namespace world {

REFLECT(SnowSettings, void, IsEnabled, FirstDay, LastDay, SnowDirection, SnowSpread, SnowColor, SnowRimColor,
        SnowRimPower)
SERVICE(SnowController, [] { return std::make_shared<SnowController>(LoadNow<SnowSettings>("Settings/SnowSettings")); })

static bool IsWinter(const std::string& first, const std::string& last) {
  if (first.empty()) return true;
  auto today = foundation::FormatDate(Time::ToLocal(Time::Utc()), "%m-%d");
  // Month and day as text sort like the calendar. A span over New Year needs one half to hold:
  // from 12-01 to 01-10, 12-24 passes the first, 01-05 the second, 11-30 neither. Both end days
  // count.
  return first <= last ? first <= today && today <= last : first <= today || today <= last;
}

void SnowController::Initialize() {
  bool isOn = settings && settings->IsEnabled && IsWinter(settings->FirstDay, settings->LastDay);
  Globals::SetKeyword("GLOBAL_SNOW", isOn);
  if (!isOn) return;
  Vec3 to = settings->SnowDirection;
  // A direction of no length can't be normalized and stays zero.
  to = Length(to) > 1e-5f ? Normalized(to) : Vec3();
  Globals::Set("_SnowDirection", Vec4{to.x, to.y, to.z, 0});
  Globals::Set("_SnowSpread", settings->SnowSpread);
  Globals::Set("_SnowColor", settings->SnowColor);
  Globals::Set("_SnowRimColor", settings->SnowRimColor);
  Globals::Set("_SnowRimPower", settings->SnowRimPower);
}

// Flowers and whatever else isn't there in winter.
struct UnderSnow : Component {
  void OnWake() override {
    // Looked at once, on waking: the keyword has to be set before.
    if (Globals::HasKeyword("GLOBAL_SNOW")) Object().SetActive(false);
  }
};
REFLECT(UnderSnow, Component)

AT(Connect, "Snow", [] { Get<SnowController>().Initialize(); })

}  // namespace world
