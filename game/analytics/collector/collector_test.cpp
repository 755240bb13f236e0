/*
 * Runs the collector inside a test game against an HTTP test server. Receiver answers as it is
 * told and adds up the Cups of the reports it gets, each report once; Collecting starts games on
 * one data folder, so that a second game finds what the first one has saved. The tests vary the
 * server's answers, the way the game ends and the player's consent. Game time is advanced by hand,
 * while requests take real time.
 */
#include "game/analytics/collector/collector.h"

#include <gtest/gtest.h>

#include <mutex>
#include <set>

#include "engine/core/testing.h"
#include "engine/device/settings.h"
#include "engine/device/testing.h"
#include "engine/net/testing.h"
#include "engine/scene/scene.h"
#include "game/foundation/key_value_storage.h"
#include "game/startup/game.h"
#include "game/testing.h"

namespace analytics {

struct TeaReport {
  int Cups = 0;
};
REFLECT(TeaReport, void, Cups)

namespace {

// Takes reports, or what it is told to do instead.
struct Receiver {
  // Atomic, as the server's threads write or read them while the test does the same.
  std::atomic<int> says = 200, questions = 0, packed = 0;
  std::string movedTo, worth;  // read the second one once all has come

  Receiver() {
    server.Post("/.*", [this](const httplib::Request& request, httplib::Response& response) {
      ++questions;
      packed += request.get_header_value("Content-Encoding") == "gzip";
      // Other paths get 404, which the collector takes as a refusal, so a wrongly built address
      // shows up as missing cups.
      response.status = request.path == "/moved" ? 200 : request.path == "/v1/events" ? says.load() : 404;
      if (response.status / 100 == 3) response.set_header("Location", movedTo);
      if (response.status != 200) return;
      std::lock_guard lock(mutex);
      std::istringstream lines(request.body);
      for (std::string line; std::getline(lines, line);) {
        auto report = ParseJson(line).as_object();
        // The game may have reports of its own; only those of the tests count.
        if (report.at("event_name") != "TeaReport") continue;
        // A repeated report has its old cedid, so a batch that was sent again doesn't add its cups
        // twice.
        if (!seen.insert(std::string(report.at("cedid").as_string())).second) continue;  // it came twice
        cups += std::stoi(std::string(report.at("publisher_parameters").at("Cups").as_string()));
        if (report.contains("currency"))
          worth += report.at("currency").as_string().c_str() + Write(report.at("revenue")) + " ";
      }
    });
    server.Open();
  }
  std::string Address(const std::string& path = "") const { return server.address + path; }
  int Cups() {
    std::lock_guard lock(mutex);
    return cups;
  }

private:
  std::mutex mutex;
  std::set<std::string> seen;
  int cups = 0;
  // Declared last and so destroyed first, before the mutex and the set that its handler uses.
  TestServer server;
};

struct Collecting {
  // Declared before the game, so that the folder outlives it and its last save still finds a
  // place.
  TempFolder data;
  std::optional<TestGame> game;

  void Start(const std::string& address) {
    game.emplace(TestGameOptions{.Data = data.path});
    KeyValueStorage().SetInt("GdprAccepted", 1);
    KeyValueStorage("Servers").SetString("Analytics", address);
    std::vector<std::unique_ptr<IAnalyticsProvider>> providers;  // other tests have theirs
    providers.push_back(MakeCollectorProvider());
    AnalyticsController::SetProviders(std::move(providers));
  }
  template <class Test>
  bool Until(Test test) {  // the network takes real time
    // At most 400 rounds, which is 200 seconds of the game and at least 0.8 real ones. A batch is
    // due after 6 seconds, or 12 rounds.
    for (int i = 0; i < 400 && !test(); ++i) {
      game->Advance(.5);
      std::this_thread::sleep_for(std::chrono::milliseconds(2));
    }
    return test();
  }
};

TEST(Collector, NothingIsLostWhileNobodyListens) {
  Receiver receiver;
  // Counts as no answer, so the reports are kept. The third question comes after pauses of 6, 12
  // and 24 seconds.
  receiver.says = 503;
  Collecting player;
  player.Start(receiver.Address());
  for (int cups : {1, 2, 4}) Send(TeaReport{cups});
  EXPECT_TRUE(player.Until([&] { return receiver.questions >= 3; }));
  player.game.reset();  // it ends meanwhile
  player.Start(receiver.Address());
  receiver.says = 200;
  Send(TeaReport{8});
  // 1 + 2 + 4 + 8 = 15: the sum is reached only if the three from the first game arrive along with
  // the new one.
  EXPECT_TRUE(player.Until([&] { return receiver.Cups() == 15 && Get<Collector>().GetOutbox().IsEmpty(); }));
}

TEST(Collector, WhoeverLeavesHasToldAllOfIt) {
  Receiver receiver;
  Collecting player;
  // The whole path this time, which Address must leave as it is.
  player.Start(receiver.Address("v1/events"));
  for (int cups = 0; cups < 50; ++cups) Send(TeaReport{1});  // more than one batch
  Get<ApplicationEventProvider>().ApplicationPaused(true);
  // 100 steps of .02 stay below the 6 seconds of the usual interval, so only the pause can have
  // set off both batches, 40 and then 10.
  for (int i = 0; i < 100 && receiver.Cups() < 50; ++i) {  // two seconds of the game's; the network takes real time
    player.game->Advance(.02);
    std::this_thread::sleep_for(std::chrono::milliseconds(20));
  }
  EXPECT_EQ(receiver.Cups(), 50);
}

TEST(Collector, TellsTheLastThingsWhenTheGameIsClosed) {
  Receiver receiver;
  Collecting player;
  player.Start(receiver.Address());
  for (int cups = 0; cups < 50; ++cups) Send(TeaReport{1});
  Scene::Quit();
  // The destructor sends both batches and waits for them, so the count can be read right after
  // this.
  player.game.reset();
  EXPECT_EQ(receiver.Cups(), 50);
}

TEST(Collector, NobodyWaitsForItWhenTheGameBeginsAnew) {
  Receiver receiver;
  Collecting player;
  player.Start(receiver.Address());
  Send(TeaReport{1});
  startup::Game::Restart();
  player.game->Advance(.02);
  // A restart is no quit: the old collector only saves, and the report comes from the new one
  // later.
  EXPECT_EQ(receiver.questions, 0);
  EXPECT_TRUE(player.Until([&] { return receiver.Cups() == 1; }));
}

TEST(Collector, PacksWhatItSendsAndSaysWhatItWasWorth) {
  Receiver receiver;
  Collecting player;
  player.Start(receiver.Address());
  KeyValueStorage("Servers").SetString("AnalyticsPacking", "gzip");
  struct Sale {
    const char* currency;
    double price;
  };
  // "gold" and the blanks are no codes: those two arrive without a worth, but their cups count.
  // Six sales and the plain report below make 7.
  for (auto& [currency, price] : {Sale{"usd", 2.5}, {"JPY", 120}, {"KWD", 1.5}, {"CLF", 2}, {"gold", 9}, {"  ", 9}})
    Send(TeaReport{1}, {.More = {{"revenue_amount", price}, {"revenue_currency", std::string(currency)}}});
  Send(TeaReport{1});
  EXPECT_TRUE(player.Until([&] { return receiver.Cups() == 7; }));
  EXPECT_EQ(receiver.worth, "USD250.0 JPY120.0 KWD1500.0 CLF20000.0 ");
  EXPECT_EQ(receiver.packed, receiver.questions);
}

TEST(Collector, WhatIsRefusedBlocksNobody) {
  Receiver receiver;
  receiver.says = 400;
  Collecting player;
  player.Start(receiver.Address());
  Send(TeaReport{1});
  EXPECT_TRUE(player.Until([&] { return receiver.questions == 1; }));
  // Lets the game take in the refusal before the next report is sent.
  player.game->Advance(1);
  receiver.says = 200;
  Send(TeaReport{2});
  // Exactly 2, not 3: the refused report was dropped and didn't come along with the second one.
  EXPECT_TRUE(player.Until([&] { return receiver.Cups() == 2; }));
}

TEST(Collector, FollowsAServerThatHasMoved) {
  Receiver receiver;
  receiver.says = 301;
  receiver.movedTo = receiver.Address("moved");
  Collecting player;
  player.Start(receiver.Address());
  Send(TeaReport{1});
  EXPECT_TRUE(player.Until([&] { return receiver.Cups() == 1; }));
  int before = receiver.questions;
  Send(TeaReport{2});
  EXPECT_TRUE(player.Until([&] { return receiver.Cups() == 3; }));
  // The first report took two questions, the redirect and the new address. A 301 is remembered, so
  // the second takes one.
  EXPECT_EQ(receiver.questions, before + 1);  // it went there at once
}

TEST(Collector, ANoCountsForWhatIsStillOnItsWay) {
  Receiver receiver;
  Collecting player;
  player.Start(receiver.Address());
  Send(TeaReport{1});
  AnalyticsController::SetEnabled(false);
  Send(TeaReport{2});
  // Several times the batch interval, so a report still in the outbox would have been sent by now.
  player.game->Advance(30);
  EXPECT_EQ(receiver.questions, 0);
}

TEST(Collector, WhoHasSaidNoIsNotSpokenOfAtTheNextStartEither) {
  // The run with consent shows that the same steps do lead to a question, so the silence in the
  // other one means something.
  for (bool isAccepted : {false, true}) {
    Receiver receiver;
    Collecting player;
    player.Start(receiver.Address());
    KeyValueStorage().SetInt("GdprAccepted", isAccepted);
    AnalyticsController::SetProviders({});
    player.game.reset();
    player.game.emplace(TestGameOptions{.View = std::nullopt, .Data = player.data.path});
    player.game->Tap("Start");  // as players start it
    std::vector<std::unique_ptr<IAnalyticsProvider>> providers;
    providers.push_back(MakeCollectorProvider());
    AnalyticsController::SetProviders(std::move(providers));
    Send(TeaReport{1});
    // Returns at once if he has said no; the 60 seconds below then give an unwanted report time to
    // show up.
    player.Until([&] { return receiver.questions > 0 || !isAccepted; });
    player.game->Advance(60);
    EXPECT_EQ(receiver.questions > 0, isAccepted);
    AnalyticsController::SetProviders({});
  }
}

TEST(Collector, HearsNothingBeforeThePlayerHasAgreed) {
  for (bool agrees : {true, false}) {
    Receiver receiver;
    Collecting player;
    // Writes the address before there is a game, so that the collector could speak from the very
    // start if it didn't wait for consent.
    Settings::Open(player.data.path);
    KeyValueStorage("Servers").SetString("Analytics", receiver.Address());
    Settings::Close();
    std::vector<std::unique_ptr<IAnalyticsProvider>> providers;
    providers.push_back(MakeCollectorProvider());
    AnalyticsController::SetProviders(std::move(providers));
    player.game.emplace(TestGameOptions{.View = std::nullopt, .Data = player.data.path});
    player.game->WaitFor("GdprWindow/Yes");
    // More than three batch intervals with the window open and unanswered.
    player.game->Advance(20);
    EXPECT_EQ(receiver.questions, 0);
    // Closing the window counts as a no, and is stored as one.
    player.game->Tap(agrees ? "GdprWindow/Yes" : "GdprWindow/Close");
    Send(TeaReport{1});
    player.Until([&] { return receiver.questions > 0 || !agrees; });
    player.game->Advance(20);
    EXPECT_EQ(receiver.questions > 0, agrees);
    EXPECT_EQ(KeyValueStorage().GetBool("GdprAccepted"), agrees) << "he is asked once";
    player.game.reset();
    AnalyticsController::SetProviders({});
  }
}

}  // namespace
}  // namespace analytics
