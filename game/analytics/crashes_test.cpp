/*
 * Leaves a crash text in the data folder, starts the game twice on that folder and expects the
 * text to be told exactly once.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "engine/device/testing.h"
#include "game/analytics/analytics.h"
#include "game/testing.h"

namespace analytics {

TEST(CrashReports, AreToldAtTheNextStartAndOnce) {
  struct Told : IAnalyticsProvider {
    std::string& all;
    explicit Told(std::string& all) : all(all) {}
    void SendEvent(const std::string& id, const EventParams& params) override {
      if (id == "Crash") all += TextOf(*params.Find("Report"));
    }
  };
  TempFolder data;
  std::ofstream(data.path / "Crash.txt") << "Version: 1";
  std::string told;
  for (int start = 0; start < 2; ++start) {
    std::vector<std::unique_ptr<IAnalyticsProvider>> providers;
    providers.push_back(std::make_unique<Told>(told));
    AnalyticsController::SetProviders(std::move(providers));
    TestGame game({.Data = data.path});
    game.Advance(1);
    AnalyticsController::SetProviders({});
  }
  // `told` adds up over both starts, so a second telling would give "Version: 1Version: 1".
  EXPECT_EQ(told, "Version: 1");
}

}  // namespace analytics
