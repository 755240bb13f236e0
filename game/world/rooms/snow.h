#pragma once
#include <string>

#include "engine/assets/asset.h"
#include "engine/core/math.h"

namespace world {

// content/records/Settings/SnowSettings.json
struct SnowSettings {
  bool IsEnabled = false;
  std::string FirstDay, LastDay;  // of each winter, by the player's calendar: "12-01". Without them it never melts
  engine::Vec3 SnowDirection{0, 1, 0};  // what faces there is covered
  float SnowSpread = .5f;               // 0: nothing else, 1: up to upright walls
  engine::Color SnowColor, SnowRimColor;
  float SnowRimPower = 3;
};

// Snow on all that lies under the open sky.
class SnowController {
public:
  explicit SnowController(engine::Asset<SnowSettings> settings) : settings(std::move(settings)) {}
  void Initialize();

private:
  engine::Asset<SnowSettings> settings;
};

}  // namespace world
