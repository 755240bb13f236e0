/*
 * Plays whole games against small web servers in the same process and looks at what their answers
 * change. A test first writes the address into the settings of a temporary folder, then starts a
 * game over that folder, because the game opens the settings itself. The network answers in real
 * time while the game runs on its own, so Let alternates short steps of the game with real sleeps
 * until something happens. Games that share a folder also show what is remembered from one start
 * to the next.
 */
#include <gtest/gtest.h>

#include "engine/core/testing.h"
#include "engine/device/files.h"
#include "engine/device/testing.h"
#include "engine/net/testing.h"
#include "game/analytics/analytics.h"
#include "game/foundation/key_value_storage.h"
#include "game/library/levels_provider.h"
#include "game/model/economy/generator.h"
#include "game/state/definitions/remote.h"
#include "game/state/segmentation.h"
#include "game/testing.h"

namespace state {
namespace {

// Knows something about players, and may be asked for it.
struct Oracle {
  // Atomic, because httplib runs the handler on a thread of its own while the test sets and reads
  // these.
  std::atomic<int> delay = 0, asked = 0;  // in milliseconds
  std::string says;

  Oracle() {
    server.Post("/.*", [this](const httplib::Request&, httplib::Response& response) {
      ++asked;
      std::this_thread::sleep_for(std::chrono::milliseconds(delay));
      response.set_content(says, "application/json");
    });
    server.Open();
  }
  const std::string& Address() const { return server.address; }

private:
  // Declared last, so it is destroyed before the fields that its handler uses.
  TestServer server;
};

// Writes each event down as one line of text, such as "Stays 2.5", or as the id alone if it has no
// value. The list is the caller's, since the controller takes over the provider itself.
struct Told : analytics::IAnalyticsProvider {
  std::vector<std::string>& all;
  explicit Told(std::vector<std::string>& all) : all(all) {}
  void SendEvent(const std::string& id, const analytics::EventParams& params) override {
    auto* value = params.Find(id == "SessionEndTimeOut" ? "SessionTime" : "Value");  // all others tell SessionTime, too
    all.push_back(value ? id + " " + analytics::TextOf(*value) : id);
  }
};

// Must be called before the game starts: it opens the settings of that folder and closes them
// again.
void Set(const TempFolder& data, const char* setting, const std::string& value) {
  Settings::Open(data.path);
  KeyValueStorage("Servers").SetString(setting, value);
  KeyValueStorage().SetInt("GdprAccepted", 1);
  Settings::Close();
}
// Gives up silently after 400 turns, which ask for 8 seconds of game time and sleep for at least
// 0.4 real ones. The caller has to check the outcome.
void Let(TestGame& game, const std::function<bool()>& happen) {  // the network takes real time
  for (int i = 0; i < 400 && !happen(); ++i) {
    game.Advance(.02);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
}

TEST(Segments, WhatDiffersIsSetAndRemembered) {
  Oracle oracle;
  oracle.says = R"({"segment_id": 4})";
  TempFolder data;
  Set(data, "Segmentation", oracle.Address().substr(0, oracle.Address().size() - 1));  // without the last "/"
  Files::Open(data.path);
  // Every level of JSON is text inside the one around it, so its quotes are escaped once more. The
  // group's Id 4 matches the oracle's segment_id.
  Files::Write("RemoteConfig.json",
               R"({"Segmentations_Segmentations":
    "[{\"Id\": \"Pace\", \"Groups\": [{\"Id\": 4, \"Overrides\": {\"Generator.Period\": \"60\", )"
               R"(\"PineStory.RandomLevels\": \"{\\\"Pools\\\": [{\\\"Behaviour\\\": \\\"Random\\\"}]}\"}}]}]"})");
  // All rounds use one folder, so the later two can still get 60 from what the first has stored.
  // The empty entry keeps the first answer but delays it by 300 ms.
  for (std::string_view says : {R"({"segment_id": 4})", "", "<html>"}) {  // the last two change nothing
    bool isSilent = says.empty();
    oracle.delay = isSilent ? 300 : 0;
    if (!isSilent) oracle.says = says;
    TestGame game({.Data = data.path});
    Let(game, [] { return Find<model::GeneratorDef>() && Get<model::GeneratorDef>().Period == 60; });
    EXPECT_EQ(Get<model::GeneratorDef>().Period, 60) << isSilent;
    game.Advance(1);
    EXPECT_FALSE(Get<library::LevelsProvider>().GetAllThematicLevels().empty()) << "the library still has its pictures";
  }
}

TEST(ValuesFromAfar, ComeFromAServerOrNotAtAll) {
  TempFolder data;
  int usual = 0;
  // The order matters: the round without an address finds the usual period for comparison, and the
  // next one stores "Tobi", which the two failing rounds still expect.
  for (const char* answer : {"", R"({"Generator_Period": "60", "_guests": "Tobi"})", "<html>", "none"}) {
    TestServer server;
    server.Get("/values.json", [&](const httplib::Request&, httplib::Response& response) {
      response.set_content(answer, "application/json");
    });
    server.Open();
    bool isThere = answer != std::string("none"), isRight = *answer == '{';
    Set(data, "Values", *answer ? (isThere ? server.address : "http://127.0.0.1:1/") + "values.json" : "");
    TestGame game({.Data = data.path});
    // Waits for definitions of whatever origin, as a failing answer never brings the 60.
    Let(game, [] { return Find<model::GeneratorDef>() && Get<model::GeneratorDef>().Period > 0; });
    if (!*answer) usual = Get<model::GeneratorDef>().Period;
    EXPECT_EQ(Get<model::GeneratorDef>().Period, isRight ? 60 : usual) << answer;
    EXPECT_EQ(Get<RemoteConfigService>().GetValue("_guests").value_or("nobody"), *answer ? "Tobi" : "nobody") << answer;
  }
}

// A player stays for a minute and comes back after so many seconds. Is it told once?
bool Tells(const TempFolder& data, double away, const char* report) {
  std::vector<std::string> told;
  auto isTold = [&] { return std::ranges::count(told, report) == 1; };
  TestGame game({.Data = data.path});
  game.Advance(60);
  std::vector<std::unique_ptr<analytics::IAnalyticsProvider>> providers;
  providers.push_back(std::make_unique<Told>(told));
  analytics::AnalyticsController::SetProviders(std::move(providers));
  game.Away(away);
  // Time for the next note. A second report within it makes the count 2, and the result false.
  game.Advance(15);
  Let(game, isTold);
  // The provider refers to the local list, so it has to go before the function returns.
  analytics::AnalyticsController::SetProviders({});
  return isTold();
}

TEST(SessionLength, EndsAfterHalfAnHourAway) {
  // Each call has a new folder, so no earlier visit is known. The visit counts as 50 seconds, not
  // 60, because it ends with the last note before the player left.
  EXPECT_FALSE(Tells({}, 1700, "SessionEndTimeOut 50"));
  EXPECT_TRUE(Tells({}, 1900, "SessionEndTimeOut 50"));
}

TEST(Predictions, AreAskedForAfterADayAndToldOnce) {
  Oracle oracle;
  oracle.says = R"({"status": 1, "events": [{"token": "staysl", "name": "Stays", "parameters": {"value": 2.5}}]})";
  TempFolder data;
  Set(data, "Predictions", oracle.Address());
  EXPECT_TRUE(Tells(data, 90000, "Stays 2.5"));
  // Same folder, another 25 hours away: neither the event nor a second request may come.
  EXPECT_FALSE(Tells(data, 90000, "Stays 2.5"));
  EXPECT_EQ(oracle.asked, 1);
}

}  // namespace
}  // namespace state
