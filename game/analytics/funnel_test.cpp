/*
 * Feeds steps to the funnel controller over the built content and compares the lines that a
 * provider writes into the global `sent`. Take hands these out and empties them, so each check
 * sees only what came since the last one. The fixture swaps the providers for its own and puts the
 * log provider back at the end.
 */
#include "game/analytics/funnel.h"

#include <gtest/gtest.h>

#include "engine/assets/catalogue.h"
#include "engine/core/testing.h"
#include "game/analytics/analytics.h"
#include "game/state/testing.h"

namespace analytics {
namespace {

std::string sent;
struct TestProvider : IAnalyticsProvider {
  void SendEvent(const std::string& id, const EventParams& params) override {
    if (id != "Funnel") return;
    // Time is left out, since it hangs on the clock.
    for (auto& [name, value] : params)
      if (name == "StepNumber" || name == "index" || name == "StepId" || name == "funnel_id" || name == "LoadingNumber")
        sent += TextOf(value) + " ";
    sent += "\n";
  }
};

struct Funnel : testing::Test {
  std::optional<state::TestState> state;
  Funnel() {
    std::vector<std::unique_ptr<IAnalyticsProvider>> providers;
    providers.push_back(std::make_unique<TestProvider>());
    AnalyticsController::SetProviders(std::move(providers));
    Catalogue::Open("build/content");
    state.emplace();
    sent.clear();
  }
  ~Funnel() override {
    state.reset();
    std::vector<std::unique_ptr<IAnalyticsProvider>> providers;
    providers.push_back(std::make_unique<LogAnalyticsProvider>());
    AnalyticsController::SetProviders(std::move(providers));
  }
  static std::string Take() { return std::exchange(sent, {}); }
};

TEST_F(Funnel, TellsEachStepOnceAndWaitsForThePlayersState) {
  auto* funnel = &Get<FunnelController>();
  funnel->RegisterStep("DefsLoaded");
  EXPECT_EQ(Take(), "");
  funnel->Initialize();
  EXPECT_EQ(Take(), "1 05 DefsLoaded Launch 1 \n");
  // U+0441 is the Cyrillic letter that looks like a Latin c. The table's id has it, so the plain
  // spelling below isn't found.
  funnel->RegisterStep("StartSkinChoi\u0441e");
  funnel->RegisterStep("StartIntro");
  funnel->RegisterStep("StartIntro");
  EXPECT_EQ(Take(), "1 14 StartSkinChoi\u0441e FirstSession 1 \n2 01 StartIntro FirstSession 1 \n");
  ExpectLog("Can't find funnel step with id StartSkinChoice");
  funnel->RegisterStep("StartSkinChoice");  // the other c

  state->Advance(.1);
  state->Restart();
  funnel = &Get<FunnelController>();
  funnel->Initialize();
  for (auto* step : {"DefsLoaded", "StartIntro", "FinishIntro"}) funnel->RegisterStep(step);
  // DefsLoaded and StartIntro were told before the restart; the funnel's count goes on at 3, and
  // this is start 2.
  EXPECT_EQ(Take(), "3 02 FinishIntro FirstSession 2 \n");

  Get<FunnelsData>() = {};  // another player on this device
  funnel->RegisterStep("DefsLoaded");
  // The device remembers this step, though the player's list of completed ones is empty now.
  EXPECT_EQ(Take(), "");
}

}  // namespace
}  // namespace analytics
