#include "game/world/rooms/snow.h"

#include "engine/render/shader.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"

namespace world {

REFLECT(SnowSettings, void, IsEnabled, SnowDirection, SnowSpread, SnowColor, SnowRimColor, SnowRimPower)
SERVICE(SnowController, [] { return std::make_shared<SnowController>(LoadNow<SnowSettings>("Settings/SnowSettings")); })

void SnowController::Initialize() {
  bool isOn = settings && settings->IsEnabled;
  Globals::SetKeyword("GLOBAL_SNOW", isOn);
  if (!isOn) return;
  Vec3 to = settings->SnowDirection;
  to = Length(to) > 1e-5f ? Normalized(to) : Vec3();
  Globals::Set("_SnowDirection", Vec4{to.x, to.y, to.z, 0});
  Globals::Set("_SnowSpread", settings->SnowSpread);
  Globals::Set("_SnowColor", settings->SnowColor);
  Globals::Set("_SnowRimColor", settings->SnowRimColor);
  Globals::Set("_SnowRimPower", settings->SnowRimPower);
}

AT(Connect, 45, "Snow", [] { Get<SnowController>().Initialize(); })

}  // namespace world
