#include "game/world/rooms/snow.h"

#include <gtest/gtest.h>

#include "engine/render/shader.h"

namespace world {
namespace {

TEST(Snow, LiesWhereTheSettingsSay) {
  auto settings = std::make_shared<SnowSettings>();
  SnowController snow(settings);
  snow.Initialize();
  EXPECT_FALSE(engine::Globals::HasKeyword("GLOBAL_SNOW"));
  settings->IsEnabled = true;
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

}  // namespace
}  // namespace world
