/*
 * Starts the whole game under bad or unusual conditions, such as broken content, a silent server,
 * a failing section or a missing connection, and checks that the player either gets in or meets
 * the right window. Most tests prepare a folder, a flag or the download hook, build a TestGame and
 * go through Start, which gets past the launch screen. The flags and the hook outlive a single
 * game, so the tests that change them set them back. The last tests check what is fetched ahead
 * and that starting anew leaves nothing behind.
 */
#include <gtest/gtest.h>
#include <malloc.h>
#include <netinet/in.h>
#include <sys/socket.h>

#include <fstream>
#include <set>

#include "engine/assets/asset.h"
#include "engine/assets/needs.h"
#include "engine/assets/template.h"
#include "engine/core/json.h"
#include "engine/core/testing.h"
#include "engine/core/time.h"
#include "engine/device/settings.h"
#include "engine/device/testing.h"
#include "engine/scene/scene.h"
#include "game/analytics/funnel.h"
#include "game/binding/input_lock.h"
#include "game/foundation/container.h"
#include "game/foundation/key_value_storage.h"
#include "game/foundation/moments.h"
#include "game/live_events/events_controller.h"
#include "game/model/sections.h"
#include "game/platform/asset_loading.h"
#include "game/platform/connection.h"
#include "game/platform/warm_up.h"
#include "game/startup/game.h"
#include "game/state/account/state_choice.h"
#include "game/state/game_state_controller.h"
#include "game/state/player_data.h"
#include "game/testing.h"
#include "game/ui/windows/window.h"

namespace startup {
namespace {

namespace fs = std::filesystem;

// The game's content with a fault in it.
struct TestContent : TempFolder {
  // Mirrors the built content with links, so that a fault in one file costs no copy of all the
  // others. The iterator names a folder before what is in it, so each folder exists by the time
  // its links are made.
  TestContent() {
    // Absolute, because the relative target of a link would be looked up from the folder of the
    // link, not from the working directory.
    auto content = fs::absolute("build/content");
    for (auto& entry : fs::recursive_directory_iterator(content)) {
      auto copy = path / fs::relative(entry.path(), content);
      if (entry.is_directory()) fs::create_directory(copy);
      else if (entry.path().filename() == "index.txt") fs::copy_file(entry.path(), copy);
      else fs::create_symlink(entry.path(), copy);
    }
  }
  void Replace(const std::string& file, const std::string& text) const {
    // The link has to go first. Opening it for writing would follow it and overwrite the real file
    // in build/content, for every later test.
    fs::remove(path / file);
    std::ofstream(path / file) << text;
  }
};

// Takes every question and never answers.
struct SilentServer {
  int socket = ::socket(AF_INET, SOCK_STREAM, 0);
  int port = 0;
  // The port is left at 0, so the system picks a free one, and getsockname reads back which.
  // Nothing calls accept: the system completes the connection by itself, so a client can connect
  // and send, and then waits for an answer that doesn't come.
  SilentServer() {
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof(address);
    bind(socket, reinterpret_cast<sockaddr*>(&address), size);
    listen(socket, 8);
    getsockname(socket, reinterpret_cast<sockaddr*>(&address), &size);
    port = ntohs(address.sin_port);
  }
  ~SilentServer() { close(socket); }
};

// Brings a game from its launch screen to the started state, within 20 steps of .1 after the tap.
// The assertion at the end leaves only this function, so a test goes on after a failure here.
void Start(TestGame& game) {
  game.WaitFor("LaunchScreen/Start");
  if (game.Find("CustomWindow/Buttons/0")) game.Tap("CustomWindow/Buttons/0");  // what else there was to say
  game.Tap("LaunchScreen/Start");
  for (int i = 0; i < 20 && !Game::IsStarted(); ++i) game.Advance(.1);
  ASSERT_TRUE(Game::IsStarted()) << game.Tree();
}

TEST(Start, GoesOnWithoutWhatIsBroken) {
  struct Case {
    const char* file;
    const char* text;
    std::vector<const char*> log;
  } cases[] = {
      {"definitions/Shop.json", "{\"GoldPacks\": [", {"parsing def Shop"}},
      {"definitions/Buffs.json", "{\"Buffs\": 7}", {"problem with def Buffs"}},
      {"views/UI/MainScreen/MainScreen.xml",  // warmed up first, and tried anew when it is shown
       "<Object",
       {"MainScreen.xml:1", "is no view", "MainScreen.xml:1", "is no view"}},
      {"views/Settings/SoundManager.xml", "", {"SoundManager.xml:1", "is no view", "we dont have addressable"}},
      {"words/Events.csv", "a,b,c\n", {"Events.csv"}},
      {"pictures/Birds/BlossomAndBlue.xml", "<Object", {"BlossomAndBlue.xml:1", "is no view"}},
  };
  // Each case has its own content and its own game, so no fault reaches the next case. A line that
  // is listed twice is expected twice.
  for (auto& [file, text, log] : cases) {
    SCOPED_TRACE(file);
    TestContent content;
    content.Replace(file, text);
    for (auto* line : log) ExpectLog(line);
    TestGame game({.View = std::nullopt, .Content = content.path});
    Start(game);
    game.Advance(.5);
    EXPECT_GT(Scene::Root().ChildCount(), 0);
  }
}

TEST(Start, DoesNotWaitForAServerThatNeverAnswers) {
  SilentServer server;
  TempFolder folder;
  Settings::Open(folder.path);
  KeyValueStorage("Servers").SetString("UserState", "http://127.0.0.1:" + std::to_string(server.port));
  Settings::Close();
  TestGame game({.View = std::nullopt, .Data = folder.path});
  Start(game);
}

// Read by the constructor of a saved section, which belongs to every game in this program. While
// it is true, loading the player's state throws.
bool isBroken = false;
struct BrokenData {
  int Value = 0;
  BrokenData() {
    if (isBroken) throw std::runtime_error("no player today");
  }
};
REFLECT(BrokenData, void, Value)
SAVED_SECTION(BrokenData, "TestBroken")

TEST(Start, OffersToBeginAnewWhenItFails) {
  isBroken = true;
  ExpectLog("no player today");
  TestGame game({.View = std::nullopt});
  game.WaitFor("StartFaultWindow");
  game.Expect("StartFaultWindow/Code", "LoadStateState");
  // Cleared before the tap, because the button begins the start anew and the section is built
  // again.
  isBroken = false;
  game.Tap("StartFaultWindow/Ok");
  game.Advance(.1);
  Start(game);
}

bool isOffline = false;
// Hooked into the start of every game in this program, but reports a failure only while the flag
// is set. The window shows the reported text as its code.
AT(Connect, After("Consent"), "TestConnection", [] {
  if (isOffline) Get<platform::ConnectionManager>().ReportFail("STT");
})

TEST(Start, TellsOfAMissingConnectionAndTriesAgain) {
  isOffline = true;
  ExpectLog("[NO INTERNET]");
  TestGame game({.View = std::nullopt});
  game.WaitFor("NoInternetWindow");
  game.Expect("NoInternetWindow/Code", "STT");
  game.Advance(1);
  // Escape must not lead past the window; only its button tries again.
  game.Key("Escape");
  game.Advance(1);
  EXPECT_FALSE(Game::IsStarted());
  isOffline = false;
  game.Tap("NoInternetWindow/Ok");
  game.Advance(.1);
  Start(game);
  EXPECT_FALSE(game.Find("NoInternetWindow"));
}

// Such a device tells no country, and there is no server to ask.
TEST(Start, NeedsNoCountry) {
  TestGame game({.View = std::nullopt});
  Start(game);
  // A language without a country, unlike de_DE, for the second start in the same process.
  setenv("LANG", "de", 1);
  Emit(state::GameMustReload());
  game.Advance(.1);
  Start(game);
}

TEST(Start, AsksForAnUpdateWhenTheGameIsTooOld) {
  TestContent content;
  content.Replace("definitions/Common.json", R"({"CompatibleVersion": "1000.2"})");
  TempFolder folder;
  {
    // The inner scope ends the first game before the second one opens the same folder.
    TestGame game({.View = std::nullopt, .Data = folder.path, .Content = content.path});
    game.WaitFor("ForceUpdateWindow");
    game.Advance(1);
    game.Key("Escape");
    game.Advance(1);
    EXPECT_TRUE(game.Find("ForceUpdateWindow/Leave"));
    EXPECT_FALSE(Game::IsStarted());
    // The name is changed in memory and a save is asked for. The second game has the normal
    // content and the same folder, so it shows whether anything was written.
    Get<state::PlayerData>().Nickname = "Mira";
    Get<state::GameStateController>().Save("Test", true);
    game.Advance(1);
  }
  TestGame game({.View = std::nullopt, .Data = folder.path});
  Start(game);
  EXPECT_EQ(Get<state::PlayerData>().Nickname, "");  // one that is too old saves nothing
}

TEST(Start, EndsOnADeviceThatCannotDrawTheGame) {
  TempFolder folder;
  Settings::Open(folder.path);
  // Written before the game opens the folder, so that the start finds the device already marked.
  KeyValueStorage("Device").SetInt("IsSupported", 0);
  Settings::Close();
  TestGame game({.View = std::nullopt, .Data = folder.path});
  game.WaitFor("UnsupportedDeviceWindow");
  game.Advance(1);
  game.Key("Escape");
  game.Advance(1);
  EXPECT_TRUE(game.Find("UnsupportedDeviceWindow/Leave"));
  EXPECT_FALSE(Game::IsStarted());
}

TEST(Start, TellsOfEachOfItsSteps) {
  TestGame game({.View = std::nullopt});
  Start(game);
  // The steps are taken from the definition itself, so one that is added there and never reported
  // fails this test without a change here.
  auto funnels = LoadNow<Json>("Funnels");
  for (auto& step : funnels->at("Funnels").at(0).at("Steps").as_array()) {
    std::string id(step.at("Id").as_string());
    EXPECT_EQ(KeyValueStorage("LoadingFunnel").GetInt(id), 1) << id;
  }
  EXPECT_TRUE(std::ranges::count(Get<analytics::FunnelsData>().CompletedSteps, "IdfaAsked"));
}

static int playersWhoCameIn = 0;
AT(Prepare, "TestPlayers", [] { ++playersWhoCameIn; })

TEST(Start, BeginsNothingForWhoClosesItAtTheFirstScreen) {
  // The counter is shared by all tests in the process, and each game that gets in may have raised
  // it, so only the difference counts.
  int before = playersWhoCameIn;
  for (bool comesIn : {false, true}) {
    TestGame game({.View = std::nullopt});
    game.WaitFor("Start");
    // Leaving the round destroys the game while it still shows its first screen, which is how the
    // player closes it. Of the two rounds only the second may count.
    if (!comesIn) continue;
    game.Tap("Start");
    game.Advance(1);
  }
  EXPECT_EQ(playersWhoCameIn, before + 1);
}

// What the player is about to see is asked for before he comes home from a picture.
TEST(Start, FetchesWhatTheWorldNeeds) {
  // Static, because the hook takes a plain function and its lambda can't capture anything. The
  // transparent comparison lets it be searched by key without making a string.
  static std::set<std::string, std::less<>> wanted;
  TestGame game;
  game.Advance(1);
  ContentServer::Open("build/content", "http://127.0.0.1:9/");  // which has nothing that isn't here
  Get<live_events::EventsController>().RunAnyway("ButtonTin");
  // Drops what was asked for up to here, so that only the requests that follow are judged.
  wanted.clear();
  platform::detail::download = [](std::string_view key) {
    wanted.emplace(key);
    // Still passed on, so the game gets real handles and behaves as usual while the keys are
    // noted.
    return ContentServer::Download(key);
  };
  Detach(Reach(Moment::QuitCore));
  game.Advance(.5);
  platform::detail::download = &ContentServer::Download;
  ContentServer::Open("build/content", "");
  for (auto* key : {"Rooms/Home", "Furniture/HomeSofaWhite", "People/Mira", "Scenes/Arrival", "Rooms/Wardrobe",
                    "Transport/LastTram", "Scenes/LastStop", "day1", "views/UI/ButtonTin"})
    EXPECT_TRUE(wanted.contains(key)) << key;
  EXPECT_FALSE(wanted.contains("Furniture/KitchenStoveWhite"));
}

TEST(Start, HoldsNobodyTwiceForWhatIsOnItsWay) {
  static engine::detail::AssetRef things;
  TestGame game;
  game.Advance(1);
  // Every key gets the same entry, so the test decides by the status of that one entry how all
  // downloads stand.
  platform::detail::download = [](std::string_view) { return Downloading(things); };
  // Runs the game until the wait is over and answers how long that took. Time moves in steps of
  // .1, hence the tolerance of .5 below.
  auto held = [&] {  // for so many seconds
    auto wait = Get<platform::WarmUpHelper>().DownloadRequiredResources();
    double begun = Time::Real();
    while (!wait.IsOver()) game.Advance(.1);
    return Time::Real() - begun;
  };
  // A new entry stands for downloads that don't finish. The first wait gives up after about 10
  // seconds, and a second one for the same entry ends almost at once. Once that entry is done, a
  // new one is waited for again for 10 seconds; once one has failed, even a new entry holds
  // nobody.
  things = std::make_shared<engine::detail::AssetEntry>();
  EXPECT_NEAR(held(), 10, .5);
  EXPECT_LT(held(), .5);
  things->status = AssetStatus::Done;
  game.Advance(.1);
  things = std::make_shared<engine::detail::AssetEntry>();
  EXPECT_NEAR(held(), 10, .5);
  things->status = AssetStatus::Failed;
  game.Advance(.1);
  things = std::make_shared<engine::detail::AssetEntry>();
  EXPECT_LT(held(), .5) << "the server says nothing, each time";
  platform::detail::download = &ContentServer::Download;
}

// Nobody can go back there, so he is at home before anything asks where he is.
TEST(Start, BringsHomeWhoWasInAPlaceThatHasGone) {
  static std::set<std::string, std::less<>> wanted;
  TempFolder folder;
  Settings::Open(folder.path);
  KeyValueStorage("stateSaver")
      .SetString("localState", R"({"Version": 40, "Player": {}, "Locations": {"CurrentLocation": "Lighthouse"}})");
  Settings::Close();
  // Hooked before the game is built, since the keys that matter are asked for during its start.
  platform::detail::download = [](std::string_view key) {
    wanted.emplace(key);
    return ContentServer::Download(key);
  };
  TestGame game({.View = std::nullopt, .Data = folder.path});
  Start(game);
  platform::detail::download = &ContentServer::Download;
  EXPECT_TRUE(wanted.contains("Rooms/Home"));
}

// Nobody has to list them: a new event only keeps to the names of the others.
TEST(Start, FetchesTheWindowsOfAllEvents) {
  TestGame game;
  game.Advance(1);
  auto& events = Get<live_events::EventsDef>().Events;
  // Keeps the loop below from passing on a list that is empty or was only partly loaded.
  EXPECT_GT(events.size(), 30u);
  for (auto& record : events) {
    // Keys come from the event's own code and from its record. A key may stand for files in the
    // catalogue or by way of FilesOf, and one view among them must have a window at its root.
    auto keys = record->Event->GetRequiredResources(*record);
    keys.insert(keys.end(), record->RequiredResources.begin(), record->RequiredResources.end());
    EXPECT_TRUE(std::ranges::any_of(keys, [](auto& key) {
      auto files = Catalogue::Files(key);
      std::ranges::move(FilesOf(key), std::back_inserter(files));
      return std::ranges::any_of(files, [](auto& file) {
        return file.kind == "view" && LoadNow<Template>(file.key)->Root->template Get<ui::WindowView>();
      });
    })) << record->Id;
  }
}

TEST(Start, LeavesNothingBehindWhenItBeginsAnew) {
  TestGame game({.View = std::nullopt});
  // Lets the game settle for a second, then counts all nodes of the scene and the megabytes of
  // heap in use.
  auto measure = [&] {
    game.Advance(1);
    int nodes = 0;
    Scene::Root().EachBelow([&](Node&) { ++nodes; }, true);
    return std::pair(nodes, static_cast<double>(mallinfo2().uordblks) / 1e6);
  };
  Start(game);
  // Both begin above any real measurement, so the first one replaces them. Pairs compare by nodes
  // first, and memory decides only between equal counts.
  std::pair<int, double> early{1 << 30, 1e9}, late = early;  // the least of several: workers may still be busy
  for (int i = 0; i < 20; ++i) {
    Emit(state::GameMustReload());
    game.Advance(.1);
    Start(game);
    // Rounds 0 to 3 give the early value and 16 to 19 the late one, so that a small leak can add
    // up in between. At .2 megabytes a round, round 16 lies 3.2 above round 0, well over the 1.5
    // allowed; a single node lost each round would make 16.
    if (i < 4) early = std::min(early, measure());
    if (i >= 16) late = std::min(late, measure());
  }
  EXPECT_EQ(late.first, early.first);
  EXPECT_LT(late.second, early.second + 1.5);  // megabytes: a worker may keep one that it read a file with
  for (int i = 0; i < 20 && InputLock::IsLocked(); ++i) game.Advance(.1);  // a curtain may still be opening
  EXPECT_FALSE(InputLock::IsLocked());
}

}  // namespace
}  // namespace startup
