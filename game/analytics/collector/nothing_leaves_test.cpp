/*
 * Plays the game against a local server and compares what the server hears with what analytics
 * told a provider inside the process. Player writes the answer about consent and the server
 * addresses into a new data folder, then starts games on it, a later one over what the earlier one
 * left there. Its list `told` outlives each game, so both sides of the comparison span restarts.
 * The server runs beside the game, so the tests advance the game's time and also sleep in real
 * time.
 */
#include <gtest/gtest.h>

#include <mutex>
#include <set>

#include "engine/core/json.h"
#include "engine/device/settings.h"
#include "engine/device/testing.h"
#include "engine/net/testing.h"
#include "engine/scene/scene.h"
#include "game/analytics/collector/collector.h"
#include "game/foundation/key_value_storage.h"
#include "game/library/levels_provider.h"
#include "game/library/library_controller.h"
#include "game/library/thematic_game_mode.h"
#include "game/model/economy/purchases.h"
#include "game/paint_screen/game_commands.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/story/quests/testing.h"
#include "game/testing.h"

namespace analytics {
namespace {

// All servers to which a player may be known.
struct Outside {
  std::atomic<bool> isDown = false;
  std::atomic<int> heard = 0;

  Outside() {
    server.Post("/.*", [this](const httplib::Request& request, httplib::Response& response) {
      if (request.path == "/config" && request.get_param_value("id").empty()) return;  // when the race is on
      // Counted before the look at isDown, so a refused request is heard too; the first test wants
      // not even those.
      ++heard;
      if (isDown) {
        response.status = 503;
        return;
      }
      std::lock_guard lock(mutex);
      std::istringstream lines(request.body);
      for (std::string line; std::getline(lines, line);) {
        auto report = ParseJson(line).as_object();
        // A report that is sent again has the same cedid and is taken at its first arrival only:
        // a, b, a leave two reports, in the order a, b.
        if (seen.insert(std::string(report.at("cedid").as_string())).second)
          reports.emplace_back(report.at("event_name").as_string());
      }
    });
    server.Open();
  }
  const std::string& Address() const { return server.address; }
  std::vector<std::string> Reports() {
    std::lock_guard lock(mutex);
    return reports;
  }

private:
  std::mutex mutex;
  std::set<std::string> seen;
  std::vector<std::string> reports;
  // Last of the members, so it is destroyed first, while the mutex and the lists its handler uses
  // still exist.
  TestServer server;
};

struct Told : IAnalyticsProvider {
  std::vector<std::string>& all;
  explicit Told(std::vector<std::string>& all) : all(all) {}
  void SendEvent(const std::string& id, const EventParams&) override { all.push_back(id); }
};

template <class Test>
void Wait(TestGame& game, Test test) {
  for (int i = 0; i < 600 && !test(); ++i) game.Advance(.1);
  if (!test()) throw std::runtime_error("a picture neither opens nor closes");
}
void Paint(TestGame& game) {
  auto& lobby = Get<play::LobbyController>();
  auto next = std::ranges::find_if(Get<library::LevelsProvider>().GetAllThematicLevels(), [](auto& level) {
    return level.Def.GetRarity() == model::LevelRarity::Common &&
           !Get<library::PineStoryController>().IsLevelCompleted(level.Def.Id);
  });
  auto mode = std::make_shared<library::PineThematicGameMode>(next->Def, library::ThematicPlace{});
  lobby.StartGame(play::GameModeLauncher(mode));
  Wait(game, [&] { return lobby.GetLevel(); });
  paint_screen::FinishGame(*lobby.GetLevel());
  paint_screen::AbortGame();
  Wait(game, [&] { return !lobby.IsInGame() && !game.Find("Curtains"); });
}

struct Player {
  Outside outside;
  TempFolder data;
  std::vector<std::string> told;
  std::optional<TestGame> game;

  explicit Player(bool hasAgreed) {
    Settings::Open(data.path);
    // After a no, all five servers lead to Outside, so that a request to any of them is counted;
    // after a yes only the address of Analytics is set to it.
    for (auto server : {"Analytics", "Segmentation", "Predictions", "UserState", "Leagues"})
      if (!hasAgreed || server == std::string("Analytics"))
        KeyValueStorage("Servers").SetString(server, outside.Address());
    KeyValueStorage().SetInt("GdprAccepted", hasAgreed);
    if (!hasAgreed) KeyValueStorage("stateSaver").SetString("userIdentifier", R"({"Id":"before"})");
    Settings::Close();
  }
  ~Player() {
    // The game goes before the providers, and both before the members: Told writes into `told`,
    // which must still be there.
    game.reset();
    AnalyticsController::SetProviders({});
  }
  void Start() {
    if (game) Scene::Quit();
    game.reset();
    std::vector<std::unique_ptr<IAnalyticsProvider>> providers;
    providers.push_back(std::make_unique<Told>(told));
    providers.push_back(MakeCollectorProvider());
    AnalyticsController::SetProviders(std::move(providers));
    game.emplace(TestGameOptions{.View = std::nullopt, .Data = data.path});
    game->WaitFor("Start");
    story::Tell();
    game->Tap("Start");
    game->Advance(3);
  }
  void Buy() {
    auto buying = Get<model::InAppsController>().Purchase("gold_1");
    game->Tap("StoreWindow/Buy");
    game->Advance(1);
  }
};

TEST(Collector, HearsNothingOfWhoHasSaidNo) {
  Player player(false);
  player.Start();
  for (int i = 0; i < 3; ++i) Paint(*player.game);
  player.Buy();
  player.game->Away(90000);
  player.game->Advance(60);
  // Real time for requests already under way to arrive. The second start then covers what might be
  // sent on quitting, or from what was kept.
  std::this_thread::sleep_for(std::chrono::milliseconds(50));
  player.Start();
  EXPECT_EQ(player.outside.heard, 0);
  EXPECT_TRUE(player.told.empty());
}

TEST(Collector, HearsEachReportOnceAndInOrder) {
  Player player(true);
  player.Start();
  Paint(*player.game);
  // From here reports are answered with 503. The restart below happens while the server is down,
  // so they have to come back from the data folder.
  player.outside.isDown = true;
  Paint(*player.game);
  player.Start();
  player.Buy();
  player.game->Away(3600);
  player.outside.isDown = false;
  Paint(*player.game);
  for (int i = 0; i < 2000 && player.outside.Reports().size() < player.told.size(); ++i) {
    player.game->Advance(.5);
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
  }
  // Two empty lists would be equal as well, so a fair number of reports is asked for first.
  EXPECT_GT(player.told.size(), 40u);
  EXPECT_EQ(player.outside.Reports(), player.told);
}

}  // namespace
}  // namespace analytics
