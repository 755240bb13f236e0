/*
 * Runs the analytics service in a real game on a temporary folder and compares the text that a
 * recording provider was given with what the tables demand. Planned starts the game, sets the
 * providers, empties the log and only then registers the tables, since ReadEventTables copies the
 * ids of the providers present at that moment into each event. Tests send through the service and
 * call Take, which also empties the log, so that each expectation covers only what came since the
 * last one.
 */
#include "game/analytics/profiles/analytics_service.h"

#include <gtest/gtest.h>

#include <thread>

#include "engine/core/codec.h"
#include "engine/device/testing.h"
#include "game/testing.h"

namespace analytics {
namespace {

// Who plans what to measure keeps five tables in an archive: TeaPoured tells Cups and GoldAmount, and what KettleOn
// tells; Visit tells the steps of TeaTime, and GoldAmount.
constexpr auto Tables =
    "UEsDBBQAAAAIAPopmF0AAAAAAgAAAAAAAAAFAAAAcGxhbi8DAFBLAwQUAAAACAD6KZhd6g03aVcAAABkAAAADwAAAHBsYW4vRXZlbnRzLmNzdstM"
    "0SnJz07N0ympLEjVSSwpSUzOSE3h5QpJTQzILy1KTdFJTEo2NDLWcU/NSy3KTNZR8E4tKclJ9c9TqFGo4eWC8XTgCni5wjKLM0t0dNxK8/JSc4B8"
    "AFBLAwQUAAAACAD6KZhdz0YpCVUAAABkAAAAEwAAAHBsYW4vUGFyYW1ldGVycy5jc3ZNyzEKgDAMBdC90JvkEuKg4KCDuEohXwi0aWlT8Pjq5viG"
    "J0wl1JBgqM27HWHLvYJp7KURTTnykHJX826BWcSqNCO8PKSJ0dVVEU9hEmXc1Azl0z8+UEsDBBQAAAAIAPopmF2vHFkaEgAAABAAAAAdAAAAcGxh"
    "bi9PYnNlcnZhYmxlUGFyYW1ldGVycy5jc3bLTOHlcs/PSXHMzS/NK+HlAgBQSwMEFAAAAAgA+imYXRUhOy4WAAAAFAAAABAAAABwbGFuL0Z1bm5l"
    "bHMuY3N2SyvNy0vNic9M4eUKSU0MycxN5eUCAFBLAwQUAAAAAAAAACEAGINo2ToAAAA6AAAAFAAAAHBsYW4vRnVubmVsU3RlcHMuY3N2ZnVubmVs"
    "X2lkLGluZGV4LHN0ZXBfaWQNClRlYVRpbWUsMDEsRG9vcg0KVGVhVGltZSwwMixDdXANClBLAQIUAxQAAAAIAPopmF0AAAAAAgAAAAAAAAAFAAAA"
    "AAAAAAAAEAD9QQAAAABwbGFuL1BLAQIUAxQAAAAIAPopmF3qDTdpVwAAAGQAAAAPAAAAAAAAAAAAAACAASUAAABwbGFuL0V2ZW50cy5jc3ZQSwEC"
    "FAMUAAAACAD6KZhdz0YpCVUAAABkAAAAEwAAAAAAAAAAAAAAgAGpAAAAcGxhbi9QYXJhbWV0ZXJzLmNzdlBLAQIUAxQAAAAIAPopmF2vHFkaEgAA"
    "ABAAAAAdAAAAAAAAAAAAAACAAS8BAABwbGFuL09ic2VydmFibGVQYXJhbWV0ZXJzLmNzdlBLAQIUAxQAAAAIAPopmF0VITsuFgAAABQAAAAQAAAA"
    "AAAAAAAAAACAAXwBAABwbGFuL0Z1bm5lbHMuY3N2UEsBAhQDFAAAAAAAAAAhABiDaNk6AAAAOgAAABQAAAAAAAAAAAAAAIABwAEAAHBsYW4vRnVu"
    "bmVsU3RlcHMuY3N2UEsFBgAAAAAGAAYAfAEAACwCAAAAAA==";

// Writes into a string that it doesn't own: the log must outlive the provider.
struct Told : IAnalyticsProvider {
  std::string id, *log;
  Told(std::string id, std::string& log) : id(std::move(id)), log(&log) {}
  std::string_view Id() const override { return id; }
  void SendEvent(const std::string& event, const EventParams& params) override {
    *log += id + ":" + event;
    for (auto& [name, value] : params) *log += " " + name + "=" + TextOf(value);
    *log += "\n";
  }
  void Attribute(const Attribution& attribution, const EventParams&) override {
    *log += "token " + attribution.Token + "\n";
  }
};

struct Planned {
  TempFolder data;
  std::string log;
  std::optional<TestGame> game;
  AnalyticsService* service = nullptr;
  Planned() { Start(); }
  // The controller would go on holding providers that point into this object's log. A destructor's
  // body runs before the members go, so the log still exists here.
  ~Planned() { AnalyticsController::SetProviders({}); }
  // Also serves as a restart: the folder stays the same, so the new game finds there what the old
  // one saved.
  void Start() {
    game.reset();
    game.emplace(TestGameOptions{.Data = data.path});
    game->Advance(1);  // with all that it tells at its start
    std::vector<std::unique_ptr<IAnalyticsProvider>> providers;
    providers.push_back(std::make_unique<Told>("Log", log));
    providers.push_back(std::make_unique<Told>("", log));  // never named by a table
    AnalyticsController::SetProviders(std::move(providers));
    log.clear();
    service = &Get<AnalyticsService>();
    service->Register(ReadEventTables(FromBase64(Tables)));
  }
  std::string Take() { return std::exchange(log, ""); }
};

TEST(AnalyticsService, SendsWhatTablesDescribe) {
  Planned game;
  // Heat is needed only because KettleOn is attached to TeaPoured. The sender's "much" must lose
  // against the game's own GoldAmount, and the single token line shows that the nameless provider
  // gets nothing.
  game.service->SendEvent("TeaPoured", {{"Heat", 80.5}, {"Cups", std::int64_t{2}}, {"GoldAmount", "much"}});
  auto gold = TextOf(*GetCommonParam("GoldAmount"));
  EXPECT_EQ(game.Take(), "Log:TeaPoured Cups=2 GoldAmount=" + gold + " Heat=80.5\ntoken abc123\n");

  EXPECT_THROW(game.service->SendEvent("TeaPoured", {{"Cups", std::int64_t{2}}}), std::invalid_argument);  // the heat
  EXPECT_THROW(game.service->SendEvent("CoffeePoured"), std::invalid_argument);
  // Both refusals came before a provider had heard anything, so no half report is left.
  EXPECT_EQ(game.Take(), "");

  // A report from another thread waits: nothing is told when the thread has ended, and it goes out
  // as the game advances. The packer folds all parameters into one JSON text named "data".
  std::thread([&] { game.service->SendEvent("KettleOn", {{"Heat", true}}, &AnalyticsService::PackAllToOne); }).join();
  EXPECT_EQ(game.Take(), "");
  game.game->Advance(.1);
  EXPECT_EQ(game.Take(), "Log:KettleOn data={\"Heat\":true}\n");
}

TEST(AnalyticsService, TellsEachStepOfAFunnelOnce) {
  Planned game;
  auto send = [&](const char* step) { game.service->SendFunnelEvent("Visit", "TeaTime", step); };
  auto gold = " GoldAmount=" + TextOf(*GetCommonParam("GoldAmount")) + "\n";
  send("Door");
  EXPECT_EQ(game.Take(), "Log:Visit funnel_id=TeaTime index=01 step_id=Door" + gold);
  send("Door");
  game.Start();
  send("Door");
  EXPECT_EQ(game.Take(), "");
  EXPECT_THROW(send("Window"), std::invalid_argument);
  // Taken before the clearing, so it still lists Door, the one step told so far. Applied further
  // down, it marks Door as told again without sending it.
  auto steps = game.service->GetFunnelsReport();
  game.service->ClearFunnel();
  send("Door");
  EXPECT_NE(game.Take(), "");
  game.service->ClearFunnel();
  game.service->ApplyFunnelCompletionReport(steps.at(0));  // on another device
  send("Door");
  EXPECT_EQ(game.Take(), "");
  // The foreign report covered Door alone, so the next step still goes out, with index 02 as its
  // row in the table has it.
  send("Cup");
  EXPECT_EQ(game.Take(), "Log:Visit funnel_id=TeaTime index=02 step_id=Cup" + gold);
}

}  // namespace
}  // namespace analytics
