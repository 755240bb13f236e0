/*
 * Tests that the settings and the date switch the snow keyword, and that the direction reaches the
 * shaders normalized. The settings are shared with the controller, so a change here counts from
 * the next Initialize.
 */
#include "game/world/rooms/snow.h"

#include <gtest/gtest.h>

#include "engine/core/time.h"
#include "engine/render/shader.h"

namespace world {
namespace {

TEST(Snow, LiesWhereTheSettingsSay) {
  auto settings = std::make_shared<SnowSettings>();
  SnowController snow(settings);
  snow.Initialize();
  EXPECT_FALSE(engine::Globals::HasKeyword("GLOBAL_SNOW"));
  settings->IsEnabled = true;
  // Its length is 5, so y becomes 4 / 5.
  settings->SnowDirection = {0, 4, 3};
  snow.Initialize();
  EXPECT_TRUE(engine::Globals::HasKeyword("GLOBAL_SNOW"));
  EXPECT_FLOAT_EQ(engine::Globals::Value("_SnowDirection").y, .8f);
  settings->SnowDirection = {};
  snow.Initialize();
  EXPECT_EQ(engine::Globals::Value("_SnowDirection").y, 0);
  settings->IsEnabled = false;
  snow.Initialize();
  EXPECT_FALSE(engine::Globals::HasKeyword("GLOBAL_SNOW"));
}

TEST(Snow, LiesInTheMiddleOfWinter) {
  auto settings = std::make_shared<SnowSettings>();
  settings->IsEnabled = true;
  settings->FirstDay = "12-01";
  settings->LastDay = "01-10";
  SnowController snow(settings);
  // The others are 1 December, 10 January and 11 January: both end days have snow, the days just
  // outside have none.
  constexpr std::pair<std::int64_t, bool> Noons[] = {
      {1796040000, false}, {1796126400, true}, {1799582400, true}, {1799668800, false}};  // 30 November 2026 …
  for (auto [noon, lies] : Noons) {
    // Taken as local noon, so the time zone of the machine doesn't shift the day.
    engine::Time::SetUtc(static_cast<double>(engine::Time::FromLocal(noon)));
    snow.Initialize();
    EXPECT_EQ(engine::Globals::HasKeyword("GLOBAL_SNOW"), lies) << noon;
  }
  // The keyword is global and would outlast this test.
  settings->IsEnabled = false;
  snow.Initialize();
}

}  // namespace
}  // namespace world
