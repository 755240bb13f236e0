/*
 * Runs the whole game against a small HTTP server and checks when newer content counts, and that a
 * start gets through whatever has come. Season publishes the content and writes the server's
 * address into the player's folder. Each TestGame opens that same folder, so what one start has
 * downloaded is there for the next. The season's definitions hold a Period of 77, and that number
 * tells whether the season is open.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "engine/assets/publish.h"
#include "engine/core/testing.h"
#include "engine/core/time.h"
#include "engine/device/settings.h"
#include "engine/device/testing.h"
#include "engine/net/testing.h"
#include "game/foundation/key_value_storage.h"
#include "game/model/economy/generator.h"
#include "game/platform/asset_loading.h"
#include "game/platform/localization.h"
#include "game/startup/game.h"
#include "game/state/account/state_choice.h"
#include "game/testing.h"

namespace startup {
namespace {

// A season that was sent to the players of a game: two of its files differ.
struct Season {
  TempFolder content, shared, data;
  std::vector<std::string> files;
  std::atomic<bool> isSilent = false;
  // Stands last so that it is destroyed first: its handler reads isSilent, and its mount lies in
  // shared.
  TestServer server;

  Season() {
    Add("index.txt", ContentFile{"", "", "build/content/index.txt"}.Read());
    Add("definitions/Generator.json", R"({"Period": 77})");
    auto words = ContentFile{"", "", "build/content/words/Words.csv"}.Read();
    // The 9 is the length of ",Loading,". Without that word in the table, find gives npos and
    // replace throws.
    words.replace(words.find(",Loading,"), 9, ",A season,");
    Add("words/Words.csv", words);
    constexpr auto Version = "definitions/CatalogVersion.json";
    Add(Version, ContentFile{"", "", std::string("build/content/") + Version}.Read());
    Publish();
    server.set_mount_point("/", shared.path);
    // Holds back each request while isSilent is set; Unhandled then lets the mounted folder
    // answer.
    server.set_pre_routing_handler([this](auto&, auto&) {
      while (isSilent) std::this_thread::sleep_for(std::chrono::milliseconds(1));
      return httplib::Server::HandlerResponse::Unhandled;
    });
    server.Open();
    Settings::Open(data.path);
    KeyValueStorage("Servers").SetString("Content", server.address);
    // Closed again, because the game opens the settings in this folder itself.
    Settings::Close();
  }
  // A request still held in the handler's loop would otherwise never end.
  ~Season() { isSilent = false; }
  void Add(const std::string& path, const std::string& text) {
    std::filesystem::create_directories((content.path / path).parent_path());
    // The stream is a temporary: the text is written out by the end of this line, before Publish
    // reads it.
    std::ofstream(content.path / path) << text;
    files.push_back(path);
  }
  void Publish() const { engine::Publish(content.path, files, shared.path); }
  void Start(TestGame& game) const {  // the network takes real time
    // Up to 2000 frames of .02, 40 seconds of game time, with a real millisecond of sleep after
    // each for the server to answer.
    for (int i = 0; i < 2000 && !game.Find("LaunchScreen/Start"); ++i) {
      game.Advance(.02);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    game.Tap("LaunchScreen/Start");
    for (int i = 0; i < 20 && !Game::IsStarted(); ++i) game.Advance(.1);
    // A failed ASSERT leaves only this method; the test that called it goes on.
    ASSERT_TRUE(Game::IsStarted()) << game.Tree();
  }
};

TEST(ContentUpdate, CountsAtOnceAndStaysWithoutTheServer) {
  Season season;
  for (bool isThere : {true, false}) {
    // The second pass can have the season only from what the first left in the data folder.
    if (!isThere) season.server.stop();
    TestGame game({.View = std::nullopt, .Data = season.data.path});
    season.Start(game);
    EXPECT_EQ(Get<model::GeneratorDef>().Period, 77);
    EXPECT_EQ(platform::Localize("ui.common.loading"), "A season");
  }
}

// Who can't start takes in nothing that would mend it.
TEST(ContentUpdate, LocksNobodyOut) {
  struct Case {
    const char* view;
    const char* text;
    std::vector<const char*> log;
  } cases[] = {
      {"views/UI/LaunchScreen/LaunchScreen.xml", "<Object", {"LaunchScreen.xml:1", "is no view"}},
      {"views/UI/LaunchScreen/LaunchScreen.xml", "<Object><WindowView Behaviour=\"Screen\"/></Object>", {}},
      {"views/Settings/UI.xml", "<Object", {"UI.xml:1", "is no view"}},
      {"views/Scenes/Interface.xml", "<Object/>", {}},
  };
  for (auto& [view, text, log] : cases) {
    SCOPED_TRACE(std::string(view) + " " + text);
    Season season;
    season.Add(view, text);
    season.Publish();
    TestGame game({.View = std::nullopt, .Data = season.data.path});
    season.Start(game);  // it is taken in …
    for (auto* line : log) ExpectLog(line);
    Emit(state::GameMustReload());  // … and counts
    game.Advance(.1);
    season.Start(game);
    EXPECT_EQ(Get<model::GeneratorDef>().Period, 77);
  }
}

TEST(ContentUpdate, LeavesAloneWhatOnlyOtherGamesCanRead) {
  Season season;
  // Update takes content only if its ActualVersion, here 2, equals the CurrentVersion of the
  // installation.
  season.Add("definitions/CatalogVersion.json", R"({"CurrentVersion": 2, "ActualVersion": 2, "MinorVersion": 2})");
  season.Publish();
  TestGame game({.View = std::nullopt, .Data = season.data.path});
  season.Start(game);
  EXPECT_NE(Get<model::GeneratorDef>().Period, 77);
}

// The game has crashed on it before it could ask for the mended one.
TEST(ContentUpdate, IsSetAsideAfterACrash) {
  constexpr auto View = "views/Settings/SoundManager.xml";
  Season season;
  season.Add(View, "<Object/>");
  season.Publish();
  {
    TestGame game({.View = std::nullopt, .Data = season.data.path});
    season.Start(game);  // it is taken in
    // The mark that CheckContent sets and UpdateContent clears, left as by a start that ended
    // between the two.
    KeyValueStorage("Content").SetInt("IsChecking", 1);
  }
  season.Add(View, ContentFile{"", "", std::string("build/content/") + View}.Read());
  season.Publish();
  // The first start finds the mark, sets the content aside and fetches the mended view; the second
  // begins without the mark.
  for (int start = 0; start < 2; ++start) {
    TestGame game({.View = std::nullopt, .Data = season.data.path});
    season.Start(game);
    EXPECT_EQ(Get<model::GeneratorDef>().Period, 77);
  }
}

// Ten seconds, in which what a known player needs next is counted.
TEST(ContentUpdate, IsNotWaitedForLong) {
  Season season;
  season.isSilent = true;
  for (bool isKnown : {false, true}) {
    // Hands out an entry that nothing ever fills, so whoever waits for such a download gets no
    // answer.
    platform::detail::download = [](std::string_view) {
      return Downloading(std::make_shared<engine::detail::AssetEntry>());
    };
    TestGame game({.View = std::nullopt, .Data = season.data.path});
    double begun = Time::Real();
    season.Start(game);
    // Put back before the next pass and before later tests; this is reached even if Start has
    // failed.
    platform::detail::download = &ContentServer::Download;
    // Anything from 10 to 14 seconds passes: the TimeLimit of 10 in content.cpp and some room for
    // the rest of the start.
    EXPECT_NEAR(Time::Real() - begun, 12, 2) << isKnown;
    EXPECT_NE(Get<model::GeneratorDef>().Period, 77);
  }
}

}  // namespace
}  // namespace startup
