/*
 * Tests the platform services against temporary folders, local servers and a clock that can be
 * moved. Several tests write a setting first and then start a game or call a service that reads
 * it, so the order of these steps matters. Time is checked with some leeway, because the tests
 * themselves take a moment. Where an error is part of the case, ExpectLog announces it before the
 * step that causes it.
 */
#include <gtest/gtest.h>

#include <cstring>

#include "engine/assets/catalogue.h"
#include "engine/async/worker.h"
#include "engine/core/codec.h"
#include "engine/core/testing.h"
#include "engine/core/time.h"
#include "engine/device/files.h"
#include "engine/device/settings.h"
#include "engine/net/testing.h"
#include "game/foundation/key_value_storage.h"
#include "game/foundation/time_provider.h"
#include "game/model/testing.h"
#include "game/model/values.h"
#include "game/platform/advertising_id.h"
#include "game/platform/location_service.h"
#include "game/platform/network_time.h"
#include "game/platform/release_settings.h"
#include "game/platform/remote_push.h"
#include "game/platform/support_service.h"
#include "game/testing.h"

namespace platform {
namespace {

// The settings are opened only to write this one and closed again, so that the TestGame started on
// the same folder finds it there.
struct Player {  // the player's folder, with a setting in it
  TempFolder folder;
  Player(const char* feature, const char* name, const std::string& value) {
    Settings::Open(folder.path);
    KeyValueStorage(feature).SetString(name, value);
    Settings::Close();
  }
};

TEST(ReleaseSettings, ComeWithTheGameUnlessTheDeviceHasItsOwn) {
  TempFolder folder;
  // A row of the index has the kind, the name and the file, with tabs between them. ReleaseSetting
  // looks for the kind "record" and the name "Release".
  std::ofstream(folder.path / "index.txt") << "record\tRelease\tRelease.json\n";
  std::ofstream(folder.path / "Release.json") << R"({"Servers.Time": "there", "Links.Site": "there"})";
  Catalogue::Open(folder.path);
  Settings::Open(folder.path);
  // "Links.Site" now exists in both places, and the device's value must win. "Servers.Time" is
  // only in the record, and "Links.Store" is in neither.
  KeyValueStorage("Links").SetString("Site", "here");
  EXPECT_EQ(ReleaseSetting("Servers.Time"), "there");
  EXPECT_EQ(ReleaseSetting("Links.Site"), "here");
  EXPECT_EQ(ReleaseSetting("Links.Store"), "");
  Settings::Close();
}

TEST(NetworkTime, CountsForTheGameAlsoFromAPageThatRefuses) {
  TestServer server;
  server.Get("/closed", [](auto&, auto& response) {
    response.status = 503;
    response.set_header("Date", "Mon, 01 Mar 2027 12:00:00 GMT");
  });
  // The date ends in +0000 where AskPage expects GMT, so this page answers but gives no time.
  server.Get("/odd", [](auto&, auto& response) { response.set_header("Date", "Mon, 01 Mar 2027 12:00:00 +0000"); });
  server.Open();
  auto& root = server.address;
  {
    // One page fails and the other refuses with a good date, which must be enough for the game to
    // start.
    Player player("Servers", "Time", root + "odd " + root + "closed");
    TestGame game({.View = std::nullopt, .Data = player.folder.path});
    game.WaitFor("LaunchScreen/Start");
    // The number is noon on 1 March 2027 in UTC, the date that the closed page sends. The 15
    // seconds leave room for the start of the game.
    EXPECT_NEAR(static_cast<double>(Get<TimeProvider>().GetUtcTime()), 1803902400, 15);
  }
  {
    ExpectLog("[NO INTERNET]");
    // Now the odd page is alone, so the count of open pages reaches zero without a time and the
    // Connect step reports STT.
    Player player("Servers", "Time", root + "odd");
    TestGame game({.View = std::nullopt, .Data = player.folder.path});
    game.WaitFor("NoInternetWindow");
    game.Expect("NoInternetWindow/Code", "STT");
  }
}

TEST(NetworkTime, AClockTurnedForwardBringsNothingEarly) {
  TestGame game;
  auto before = DeviceTime();
  game.Advance(5);
  // The clock jumps by a week while only five seconds pass. Only those five may show in the
  // result.
  Time::SetUtc(Time::UtcExact() + 7 * 86400);
  EXPECT_NEAR(static_cast<double>(DeviceTime() - before), 5, 1);
}

TEST(NetworkTime, AClockThatIsPutRightIsBelieved) {
  TestGame game;
  constexpr double Wrong = 90 * 86400;
  const double right = Time::UtcExact();
  for (double wrong : {right - Wrong, right + Wrong}) {
    // Another run id makes the next call treat the machine as freshly booted, so it takes the
    // start from the wrong clock. The call after that is in the same run and has to notice the
    // correction.
    KeyValueStorage("DeviceClock").SetString("run", "the one before");
    game.Advance(5);
    Time::SetUtc(wrong);
    EXPECT_NEAR(static_cast<double>(DeviceTime()), wrong, 1);
    game.Advance(5);
    Time::SetUtc(right);
    EXPECT_NEAR(static_cast<double>(DeviceTime()), right, 1);
  }
}

TEST(NetworkTime, AClockThatWasSetBackAndForwardAgainIsBelieved) {
  TestGame game;
  const double right = Time::UtcExact();
  DeviceTime();
  // Each pair has the clock's distance from the right time in days and whether a new run is
  // pretended. The clock goes back by 90 days, stays there over a new run, returns, and then goes
  // a week too far. The entries build on each other through the stored values, so their order
  // counts.
  for (auto [days, isNewRun] : {std::pair{-90., false}, {-90., true}, {0., false}, {7., false}}) {
    game.Advance(5);
    if (isNewRun) KeyValueStorage("DeviceClock").SetString("run", "the one before");
    Time::SetUtc(right + days * 86400);
    // Times behind are believed as they are, but 7 days ahead is expected as 0: the clock is
    // followed only as far as it had already come.
    EXPECT_NEAR(static_cast<double>(DeviceTime()), right + std::min(days, 0.) * 86400, 30) << days;
  }
}

TEST(Location, DecidesWhatIsThere) {
  model::TestEconomy economy;
  auto& location = Get<LocationService>();
  EXPECT_FALSE(location.SetCountryCode("nowhere"));
  EXPECT_FALSE(location.SetCountryCode(""));
  // The two refused codes above store nothing; this one is accepted and comes back in small
  // letters.
  EXPECT_TRUE(location.SetCountryCode("US"));
  EXPECT_EQ(location.GetCountryCode(), "us");

  auto now = Get<TimeProvider>().GetUtcTime();
  auto until = [](std::int64_t time, const std::string& rest) {
    return R"({"$Type": "UntilTimeInCountryRestrictionDef", "Time": )" + std::to_string(time) + rest + "}";
  };
  // The player is in "us" here. The cases cover a match, a miss and the inverted forms, and the
  // last two show that a time that has passed fails whatever the country says.
  struct {
    std::string condition;
    bool passes;
  } cases[] = {
      {R"({"$Type": "CountriesRestrictionDef", "CountryCodes": ["CA", "US"]})", true},
      {R"({"$Type": "CountriesRestrictionDef", "CountryCodes": ["CA"]})", false},
      {until(now + 60, R"(, "CountryCode": "us")"), true},
      {until(now + 60, R"(, "CountryCode": "us", "InvertCountry": true)"), false},
      {until(now + 60, R"(, "CountryCode": "fr", "InvertCountry": true)"), true},
      {until(now - 60, R"(, "CountryCode": "us")"), false},
      {until(now - 60, R"(, "CountryCode": "fr", "InvertCountry": true)"), false},
  };
  for (auto& [condition, passes] : cases)
    EXPECT_EQ(model::Read<model::RestrictionDef>(condition)->IsPasses(), passes) << condition;
  // Two cases name "us", so this also checks that the first of them is taken.
  auto text = model::Read<model::StringDef>(R"({"$Type": "CountriesStringDef", "Default": "all", "Cases": [
      {"Countries": ["fr"], "Value": "one"}, {"Countries": ["us"], "Value": "two"}, {"Countries": ["us"], "Value": "three"}]})");
  EXPECT_EQ(text->Get(), "two");
}

TEST(AdvertisingId, IsNeverReplacedByAWorseOne) {
  model::TestEconomy economy;
  auto& provider = Get<AdvertisingIdProvider>();
  int changes = 0;
  auto listening = provider.IdChanged.Subscribe([&] { ++changes; });
  // The same id source changes five times, with a refresh after each. Only two of them may raise
  // IdChanged, and "first" has to outlast the worse answers that follow it.
  for (auto* told : {"", "00000000-0000-0000-0000-000000000000", "first", "00000000-0000-0000-0000-000000000000", ""}) {
    KeyValueStorage("Device").SetString("AdvertisingId", told);
    provider.RefreshId();
  }
  EXPECT_EQ(provider.GetId().OkOrEmpty(), "first");
  EXPECT_EQ(changes, 2);
}

// Answers one question as time servers do.
struct TimeServer {
  int socket = ::socket(AF_INET, SOCK_DGRAM, 0);
  std::string address;
  std::thread thread;
  explicit TimeServer(std::uint32_t since1900) {
    // The port is left at zero, so the system picks a free one; getsockname then finds out which,
    // for the address.
    sockaddr_in own{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof own;
    bind(socket, reinterpret_cast<sockaddr*>(&own), size);
    getsockname(socket, reinterpret_cast<sockaddr*>(&own), &size);
    address = "ntp://127.0.0.1:" + std::to_string(ntohs(own.sin_port));
    thread = std::thread([this, since1900] {
      char packet[48];
      sockaddr_in asker{};
      socklen_t size = sizeof asker;
      if (recvfrom(socket, packet, sizeof packet, 0, reinterpret_cast<sockaddr*>(&asker), &size) != 48) return;
      EXPECT_EQ(packet[0], 27);
      // The seconds go out in network byte order, at bytes 40 to 43 of the packet that came in.
      // The rest is sent back unchanged.
      auto time = htonl(since1900);
      std::memcpy(packet + 40, &time, 4);
      sendto(socket, packet, sizeof packet, 0, reinterpret_cast<sockaddr*>(&asker), size);
    });
  }
  ~TimeServer() {
    // The thread must be done before its socket is closed. It waits for one packet, so a test that
    // never asks this server would hang here.
    thread.join();
    close(socket);
  }
};

TEST(NetworkTime, ComesFromATimeServer) {
  // Time servers count from 1900 and the game from 1970, which is 2208988800 seconds later:
  // 4012891200 less that is 1803902400. The second server sends 0, which must come out as no time
  // and so as the 0 of value_or.
  for (auto [since1900, expected] : {std::pair(4012891200u, 1803902400), {0u, 0}}) {  // one that doesn't know it
    TimeServer server(since1900);
    auto asked = RequestTime({server.address});
    // No game is running here, so the loop calls RunPosts itself. Ten seconds are twice TimeLimit,
    // so a request that gets no answer can run out first.
    auto until = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (!asked.IsOver() && std::chrono::steady_clock::now() < until) RunPosts();
    ASSERT_TRUE(asked.IsOver());
    EXPECT_EQ(asked.Take().value_or(0), expected);
  }
}

TEST(Support, ReportsAreSixteenBitText) {
  EXPECT_EQ(DecodeReport(EncodeReport("Aя😀")), "Aя😀");
  // Each character is stored low byte first: A is 41 00, я is 4F 04, and the emoji takes two
  // units, D83D and DE00. The length 8 is given because the text contains zero bytes, at which the
  // string would otherwise end.
  EXPECT_EQ(Gunzip(FromBase64(EncodeReport("Aя😀"))), std::string("A\0\x4F\x04\x3D\xD8\x00\xDE", 8));
}

TEST(Support, LettersWithoutAnAddressLieInThePlayersFolder) {
  TestGame game({.View = std::nullopt});
  game.WaitFor("LaunchScreen/Start");
  // The result is taken without waiting, so with no address Send has to be finished when it
  // returns.
  EXPECT_TRUE(Get<SupportService>().Send("The cat is green").Take());
  auto letters = Files::List("Support");
  ASSERT_EQ(letters.size(), 1u);
  auto letter = Files::ReadText("Support/" + letters[0]).value_or("");
  EXPECT_TRUE(letter.starts_with("message=The cat is green\n"));
  EXPECT_NE(letter.find("\nstate=H4sI"), letter.npos);
}

TEST(RemotePush, TellsOnceOfAMessageThatIsOne) {
  TempFolder folder;
  Files::Open(folder.path);
  RemotePushService service;
  std::vector<RemotePushService::Message> messages;
  auto hearing = service.MessageReceived.Subscribe([&](auto& message) { messages.push_back(message); });
  service.SendPushNotification();  // nobody has asked for any yet
  Files::Write("Push.json", R"({"title": "Soup", "days": "2"})");
  // The second call must change nothing: one file, one message.
  service.Initialize();
  service.Initialize();
  EXPECT_EQ(messages, (std::vector{RemotePushService::Message{{"days", "2"}, {"title", "Soup"}}}));
  // An empty object is passed over silently, while a number as a value and a text that is no JSON
  // each log an error. None of them may reach the listener, so the count stays at one.
  for (auto* text : {"{}", R"({"days": 2})", "soup"}) {
    Files::Write("Push.json", text);
    if (std::string_view(text) != "{}") ExpectLog("Push.json is no message");
    service.SendPushNotification();
  }
  EXPECT_EQ(messages.size(), 1u);
}

}  // namespace
}  // namespace platform
