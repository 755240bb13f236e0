/*
 * Plays whole races in a test game, first against the painters of this device and then against a
 * small leagues server that runs inside the test. Fence holds the game and the steps that the
 * tests share: Begin gets a season and starts a race, Paint finishes a picture, and Finish turns
 * frames until a task is over. RaceWithServer adds the server, whose answers a test can delay,
 * refuse or replace. Many tests restart the game halfway, to see that posts and prizes are neither
 * lost nor counted twice.
 */
#include "game/events/race/race.h"

#include <gtest/gtest.h>

#include <regex>

#include "engine/core/codec.h"
#include "engine/core/testing.h"
#include "engine/core/time.h"
#include "engine/device/device.h"
#include "engine/net/testing.h"
#include "game/foundation/key_value_storage.h"
#include "game/live_events/testing.h"
#include "game/meta/main_screen/main_screen.h"
#include "game/model/economy/resources.h"
#include "game/story/quests/testing.h"
#include "game/testing.h"

namespace events {
namespace {

constexpr std::int64_t Day = 86400;

// Two painters, so a fence with the player on it has three rows. The first place wins 400 from its
// tier and 1000 from the event. Prizes are shown down to place 2, while the second tier reaches to
// 3, so place 3 has a prize that isn't shown.
const std::string Content = R"({
  "Resources": {"Resources": [{"Type": "Gold"}, {"Type": "Energy"}, {"Type": "Star"}]},
  "CreativeRace": {
    "FireworkDef": {"IncrementSteps": [0.5], "ChargeAmounts": [1, 2]}, "TimeBetweenUpdates": 1800,
    "RegisterReward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 7},
    "RewardTiers": [
      {"LowestPlace": 1, "Template": "Gold", "Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 400}},
      {"LowestPlace": 3, "Template": "Bronze", "Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 200}}],
    "LeaderboardMilestones": [1, 3, 10], "LowestDisplayRewardPlace": 2, "Painters": ["Anna", "Bo"]},
  "Events": {
    "Schema": {"$Type": "ParallelNodeDef", "Id": "Root", "Children": [{"$Type": "EventNodeDef", "EventId": "Fence"}]},
    "Events": [{"Id": "Fence", "Schedule": {"$Type": "FixedDateScheduleDef"}, "Event": {"$Type": "CreativeRaceEventDef",
      "BonusRewards": [{"LowestPlace": 1, "Reward": {"$Type": "ResourceRewardDef", "ResourceType": "Gold", "Amount": 1000}}]}}]}})";

struct Fence {
  live_events::TestEvents game{Content};

  static CreativeRaceController& Controller() { return Get<CreativeRaceController>(); }
  static std::shared_ptr<CreativeRaceEventData> Race() { return Controller().GetEvent(); }
  static int Gold() { return Get<model::ResourcesController>().Get(model::ResourceType::Gold); }

  // Gives up after 20,000 frames, which are 200 seconds for the game. The sleep in each of them
  // leaves real time, at least 4 seconds in all, for answers that come from another thread.
  template <class T>
  T Finish(Task<T> task) {
    for (int frame = 0; frame < 20'000 && !task.IsOver(); ++frame) {
      game.Pass(.01);
      std::this_thread::sleep_for(std::chrono::microseconds(200));
    }
    EXPECT_TRUE(task.IsOver());
    return task.Take();
  }
  // The season is asked for before the events are updated, because the race takes its end from it.
  // IsStarted stands for the player having read the start window; without it the race isn't
  // active.
  void Begin() {
    Finish(Controller().TryPatchCreativeRaceConfig());
    game.Events().Update();
    ASSERT_TRUE(Race());
    Race()->IsStarted = true;
  }
  // One picture that filled the bar once. It goes through the controller, as a real one would, and
  // not straight into the race.
  void Paint(int score) {
    CreativeRaceGameResult result;
    result.Score = score;
    result.TotalStepsEarned = result.PaintedPictures = 1;
    Controller().ApplyGameResult(*Race(), result);
  }
};

TEST(Race, PaintersOfThisDeviceKeepTheFenceAndPrizesComeOnce) {
  Fence fence;
  fence.Finish(fence.Controller().TryPatchCreativeRaceConfig());
  fence.game.Pass(2 * Day);  // something else has its turn first
  fence.Begin();
  // The painters' season was first announced two days ago, but nobody had joined it and no race
  // was running, so asking again in Begin moved its start to now: 2 + 3 days.
  EXPECT_EQ(fence.Race()->EndTime, live_events::TestEvents::Begin + 5 * Day);
  fence.Paint(30);
  ArePaintersThere = false;
  // Silent painters answer with an empty string, which counts as no answer and not as a refusal.
  EXPECT_EQ(fence.Finish(fence.Controller().RegisterPlayer()), SigningUp::NoAnswer);
  auto id = fence.Controller().GetId();
  fence.game.Pass(.1);
  fence.game.Restart();
  // The id has to outlive the failed attempt and the restart, since the painters know a player by
  // it alone.
  EXPECT_EQ(fence.Controller().GetId(), id);
  ArePaintersThere = true;
  int gold = fence.Gold();
  EXPECT_EQ(fence.Finish(fence.Controller().RegisterPlayer()), SigningUp::Done);
  // Signing up twice is answered with Done both times, but the 7 gold for it come once.
  EXPECT_EQ(fence.Finish(fence.Controller().RegisterPlayer()), SigningUp::Done);
  EXPECT_EQ(fence.Gold(), gold + 7);
  // The first two paces of the painters are 0, so Anna and Bo stay without posts and 30 are enough
  // for the front.
  EXPECT_EQ(fence.Race()->Place, 1);
  EXPECT_EQ(fence.Race()->Leaderboard.size(), 3u);

  // It ends while nobody can be asked. The prizes wait, through kills, and are given once.
  ArePaintersThere = false;
  fence.Paint(5);
  fence.game.Pass(.1);
  // Two days had passed before the race began, so this is day 6, and the race ended on day 5.
  fence.game.Pass(4 * Day);
  fence.game.Restart();
  fence.game.Pass(.1);
  ASSERT_TRUE(fence.Race());
  EXPECT_TRUE(fence.Race()->IsEnded);
  // Ended by the clock, but the order isn't final until somebody has answered.
  EXPECT_FALSE(fence.Race()->IsClosed);
  ArePaintersThere = true;
  fence.Finish(fence.Controller().UpdateEventState());
  EXPECT_TRUE(fence.Race()->IsClosed);
  // The 5 posts painted before the end are told after it. The painters write a score down before
  // they answer that the season is closed, so it still counts.
  EXPECT_EQ(fence.Race()->Score, 35);
  // One from the tier and one from the event, 400 and 1000 gold.
  EXPECT_EQ(fence.Controller().Finish().size(), 2u);
  fence.game.Pass(.1);
  fence.game.Restart();
  EXPECT_EQ(fence.Gold(), gold + 7 + 1400);
  EXPECT_FALSE(fence.Race());
  // The restart mustn't bring the race back: nothing waits for its prizes any more.
  EXPECT_THROW(fence.Controller().Finish(), std::logic_error);
}

TEST(Race, OfAnOlderVersionGoesOn) {
  Fence fence;
  fence.Begin();
  fence.Paint(30);
  ASSERT_EQ(fence.Finish(fence.Controller().RegisterPlayer()), SigningUp::Done);
  fence.game.Pass(.1);
  KeyValueStorage state("stateSaver");
  auto json = ParseJson(state.GetString("localState").value());
  // Turns the saved state into one as TakeOlder expects it: the book lies as text in a storage of
  // its own, and the start has its old key. The section is erased below because TakeOlder reads
  // the old book only while the new one is empty.
  auto book = std::regex_replace(Write(json.at("Painters")), std::regex("StartTime"), "Start");
  KeyValueStorage("Painters").SetString("Book", book);
  json.as_object().erase("Painters");
  state.SetString("localState", Write(json));
  fence.game.Restart();
  fence.Paint(5);
  fence.Finish(fence.Controller().UpdateEventState());
  EXPECT_TRUE(fence.Race()->IsRegistered());
  EXPECT_EQ(fence.Race()->Score, 35);
  // Had the book been lost, the painters would know no season and answer nothing, and this picture
  // would still be unreported.
  EXPECT_EQ(fence.Race()->Unreported.PaintedPictures, 0);
}

TEST(Race, OfWhoPlayedHereBeforeIsNotGoneOnWith) {
  Fence fence;
  KeyValueStorage("Painters")
      .SetString("Book", R"({"Seasons": [{"Id": 7, "IsJoined": true, "Player": "Ona", "Start": )" +
                             std::to_string(live_events::TestEvents::Begin - 2 * Day) + "}]}");
  fence.Begin();
  // Ona's season would have ended on day 1. TakeOlder drops it, since the player here has another
  // id, and a new one of three days begins.
  EXPECT_EQ(fence.Race()->EndTime, live_events::TestEvents::Begin + 3 * Day);
}

TEST(Race, GoesOnAfterAWrongClock) {
  // One clock is far before the start of the race and one far after its end on day 3.
  for (std::int64_t wrong : {-200, 90}) {
    Fence fence;
    fence.Begin();
    fence.Paint(30);
    ASSERT_EQ(fence.Finish(fence.Controller().RegisterPlayer()), SigningUp::Done);
    // The game first wakes with the wrong clock and asks the painters, then with a right one on
    // day 1, when the race must still be on.
    for (auto day : {wrong, std::int64_t{1}}) {
      fence.game.Pass(.1);
      Time::SetUtc(static_cast<double>(live_events::TestEvents::Begin + day * Day));
      fence.game.Restart();
      fence.Finish(fence.Controller().UpdateEventState());
    }
    ASSERT_TRUE(fence.Controller().IsActive()) << wrong;
    EXPECT_EQ(fence.Race()->EndTime, live_events::TestEvents::Begin + 3 * Day) << wrong;
    fence.Paint(5);
    fence.Finish(fence.Controller().UpdateEventState());
    EXPECT_EQ(fence.Race()->Score, 35) << wrong;
    EXPECT_EQ(fence.Race()->Unreported.PaintedPictures, 0) << wrong;
  }
}

TEST(Race, TellsWhoComesBackFromAWindowWhetherOthersAreAheadNow) {
  // With nobody to answer, the room and the places that are set by hand below aren't overwritten.
  ArePaintersThere = false;
  TestGame game;
  game.Advance(.1);
  story::Tell();
  Get<live_events::EventsController>().RunAnyway("LongFence");
  auto race = Get<CreativeRaceController>().GetEvent();
  race->IsStarted = true;
  race->Room = "fence";
  race->Place = race->ItemSeenPlace = 2;
  auto home = ui::Make<meta::MainScreen>(Get<meta::MainScreenElementManager>());
  home->SetActive(true);
  game.Advance(.5);
  game.Tap("Settings");
  game.Advance(.5);
  // The place changes while the settings cover the main screen. Only when that is in front again
  // may the button catch up from 2 to 5.
  race->Place = 5;
  game.Advance(.5);
  EXPECT_EQ(race->ItemSeenPlace, 2) << "he can't see it yet";
  game.Key("Escape");
  game.Advance(1);
  EXPECT_EQ(race->ItemSeenPlace, 5);
  EXPECT_EQ(game.TextOf("CreativeRaceEventItem/Place/Text"), "5");
  // The switch is shared by all tests in this process, so it has to be put back for those that
  // follow.
  ArePaintersThere = true;
}

TEST(Race, OfAFenceWithoutEndThePartAroundThePlayerIsKept) {
  Fence fence;
  fence.Begin();
  fence.Finish(fence.Controller().RegisterPlayer());
  std::vector<CreativeRaceUser> users(30'000, {.nickname = std::string(50, 'W'), .room_id = "r"});
  // 100 and 101 lie on both sides of the limit, where the board stops starting at the front. At
  // 30,000 only 51 rows are left from its start to the end.
  for (int place : {1, 100, 101, 15'000, 30'000}) {
    SCOPED_TRACE(place);
    auto all = users;
    all[place - 1].id = fence.Controller().GetId();
    // The element itself is handed over, because the player is found by address.
    fence.Race()->UpdateLeaderboard(all, all[place - 1]);
    auto& kept = fence.Race()->Leaderboard;
    EXPECT_LE(kept.size(), 100u);
    EXPECT_EQ(fence.Race()->Place, place);
    int first = fence.Race()->FirstPlace();
    EXPECT_EQ(first, place <= 100 ? 1 : place - 50);
    // His index on the board and its first place have to fit together: at place 101 the board
    // starts with 51, and he is at index 50.
    EXPECT_EQ(kept.at(place - first).id, fence.Controller().GetId());
    EXPECT_EQ(kept[0].nickname, std::string(40, 'W'));
  }
}

TEST(Race, PlacesHavePrizesAndMilestones) {
  Fence fence;
  auto& defs = Get<CreativeRaceDefs>();
  EXPECT_EQ(defs.GetPrize(1), "Gold");
  EXPECT_EQ(defs.GetPrize(2), "Bronze");
  EXPECT_EQ(defs.GetPrize(3), "");  // has one, but nobody sees it
  EXPECT_EQ(defs.GetRewardTier(4), nullptr);
  EXPECT_EQ(defs.GetRewardTier(0), nullptr);
  // Without a place the farthest milestone is the next one; at place 3 the milestone 3 is reached
  // already, so it is 1.
  for (auto [place, next] : {std::pair{0, 10}, {5, 3}, {3, 1}, {1, 0}}) EXPECT_EQ(defs.GetNextMilestone(place), next);
  EXPECT_EQ(CreativeRaceDefs().GetNextMilestone(5), 0);
}

TEST(Race, OfTheServersTuningOnlyWhatMakesSenseIsTaken) {
  FireworkBoosterDef own;
  own.CoolingStep = own.BucketBonus = own.BrushBonus = own.SearchBonus = .5f;
  own.IncrementSteps = {.5f};
  own.ChargeAmounts = {5};
  // Puts all that was tuned into one string, first the four single values and then the two lists,
  // so that a value that changed by mistake shows as well.
  auto tuned = [&](const char* answer) {
    ConfigPatch patch;
    Fill(patch, ParseJson(answer));
    auto def = Tune(own, patch);
    return Write(std::vector<float>{def.CoolingStep, def.BucketBonus, def.BrushBonus, def.SearchBonus}) +
           Write(def.IncrementSteps) + Write(def.ChargeAmounts);
  };
  EXPECT_EQ(tuned("{}"), "[0.5,0.5,0.5,0.5][0.5][5]");
  EXPECT_EQ(tuned(R"({"CoolingStep": 0, "BucketBonus": 0.25, "BrushBonus": 1, "SearchBonus": 2,
                      "IncrementSteps": [0.25, 0.125], "ChargeAmounts": [1, 2]})"),
            "[0,0.25,1,2][0.25,0.125][1,2]");
  // 1e38 still fits into a float, so it is the upper limit that turns it down. The empty list
  // leaves the own one, and the good values beside them are taken all the same.
  EXPECT_EQ(tuned(R"({"CoolingStep": -1, "BucketBonus": 1e38, "BrushBonus": 0.25, "IncrementSteps": [],
                      "ChargeAmounts": [1]})"),
            "[0.5,0.5,0.25,0.5][0.5][1]");
  // One bad entry spoils its whole list: a step of 0 and a charge below 0.
  EXPECT_EQ(tuned(R"({"IncrementSteps": [0.25, 0], "ChargeAmounts": [1, -1]})"), "[0.5,0.5,0.5,0.5][0.5][5]");
}

TEST(Race, TheTuningThatAnotherVersionHasKeptHoldsUntilTheServerAnswers) {
  Fence fence;
  KeyValueStorage("creativeRaceConfig")
      .SetString("cachedPatch", R"({"CoolingStep": 0.125, "IncrementSteps": [0.5], "ChargeAmounts": [7]})");
  // Nobody was asked for a config here, so this comes from the storage and goes before the [1, 2]
  // of the content.
  auto def = fence.Controller().GetFireworkDef();
  EXPECT_EQ(def.CoolingStep, .125f);
  EXPECT_EQ(def.ChargeAmounts, std::vector<int>{7});
}

// ---- with a server ----

// Knows one season and one fence, where Anna has 50 posts.
class LeaguesServer {
public:
  // Atomic, because questions are handled on a thread of the server while the test reads and sets
  // these.
  std::atomic<int> asked = 0, pictures = 0;  // questions; those that were told
  // Not atomic: it may be changed only while no question is under way.
  std::string says;                          // instead of an answer
  std::atomic<bool> isDeaf = false, isSilent = false;
  bool hasKeysRight = true;

  LeaguesServer() {
    server.Post("/(config|registration|save|load)",
                [this](const httplib::Request& request, httplib::Response& response) {
                  // Counted before the wait, so that a test can see that a question has arrived
                  // while its answer is held back.
                  ++asked;
                  while (isSilent) std::this_thread::sleep_for(std::chrono::milliseconds(1));
                  if (isDeaf) {
                    response.status = 503;
                    return;
                  }
                  response.set_content(says.empty() ? Answer(request.matches[1], request) : says, "application/json");
                });
    server.Open();
  }
  // Releases an answer that is still held back before the members go; otherwise its handler would
  // wait on.
  ~LeaguesServer() { isSilent = false; }
  const std::string& Address() const { return server.address; }
  static std::string Season(int id, int days) {
    // The season starts a day before the tests do: one of 5 days ends on day 4 of the test. Times
    // are in milliseconds.
    auto start = (live_events::TestEvents::Begin - Day) * 1000;
    return Format(R"("season": {{"id": {0}, "start_time_ms": {1}, "finish_time_ms": {2}}})", id, std::to_string(start),
                  std::to_string(start + days * Day * 1000));
  }

private:
  int score = 0;
  // The last member, so it is destroyed first, while the ones its handler uses are still there.
  TestServer server;

  std::string Answer(const std::string& what, const httplib::Request& request) {
    auto field = [&](const char* name) { return request.get_param_value(name); };
    if (what == "registration" || what == "save") {
      auto meta = ParseJson(field("meta"));
      auto number = [&](const char* name) { return std::to_string(ReadMember<std::int64_t>(meta, name)); };
      score = ReadMember<int>(meta, "score");
      pictures += ReadMember<int>(meta, "pictures_count");
      // What is signed: the fields in a fixed order with fixed separators. The game has to build
      // the very same text, or the keys differ.
      auto text = field("id") + "." + field("bundle_id") + "." + number("score") + "." + number("raw_score") + "." +
                  number("raw_score_diff") + "." + number("time_diff") + "." + number("user_level") + "." +
                  number("firework_diff") + "/" + number("firework_all") + "." + number("search_diff") + "/" +
                  number("search_all") + "." + number("bomb_diff") + "/" + number("bomb_all") + "." +
                  number("bucket_diff") + "/" + number("bucket_all") + "." + number("brush_diff") + "/" +
                  number("brush_all") + "." + number("is_donater") + "." + number("pictures_count") + "." +
                  number("gold") + "." + number("energy") + "." + number("time");
      // Once one key or season was wrong this stays false, so a test may check it at its end.
      hasKeysRight = hasKeysRight && field("key") == ToBase64(HmacSha1("a key", text)) && field("season_id") == "7";
    }
    std::string player = Format(R"({{"id": "{0}", "room_id": "r", "league_id": 2, "score": {1}}})", field("id"), score);
    std::string anna = R"({"id": "anna", "nickname": "Anna", "room_id": "r", "league_id": 2, "score": 50})";
    // The order of the rows decides the places. The player comes before Anna only with more than
    // 50 posts; with 50 he is still second.
    return "{\"status\": " + std::string(what == "registration" ? "0" : "1") + ", " + Season(7, 5) + ", \"users\": [" +
           (score > 50 ? player + "," + anna : anna + "," + player) + "]}";
  }
};

struct RaceWithServer : testing::Test, Fence {
  LeaguesServer server;
  RaceWithServer() {
    // Both have to be stored before Begin, which already asks for the config.
    KeyValueStorage("Servers").SetString("Leagues", server.Address());
    KeyValueStorage("Servers").SetString("LeaguesKey", "a key");
    Begin();
  }
};

TEST_F(RaceWithServer, WhatWasPaintedCountsLateButOnce) {
  EXPECT_EQ(Race()->EndTime, live_events::TestEvents::Begin + 4 * Day);
  Paint(10);
  ASSERT_EQ(Finish(Controller().RegisterPlayer()), SigningUp::Done);
  EXPECT_EQ(Race()->Place, 2);
  // The question is answered with 503 before anything is read, so these 20 posts count as not
  // told.
  server.isDeaf = true;
  Paint(20);
  Finish(Controller().UpdateEventState());
  EXPECT_EQ(Race()->Score, 30);
  game.Restart();  // it is still to be told

  server.isDeaf = false;
  server.isSilent = true;
  int asked = server.asked;
  // Tells of the 20 posts. The loop below waits until the question has arrived, so the next
  // picture surely isn't in it.
  auto telling = Controller().UpdateEventState();
  while (server.asked == asked) game.Pass(.01);
  Paint(40);  // while the answer is on its way
  server.isSilent = false;
  Finish(std::move(telling));
  // The first answer may take only what was told off Unreported. The picture with 40 posts is left
  // and goes out now.
  Finish(Controller().UpdateEventState());
  EXPECT_EQ(Race()->Score, 70);
  EXPECT_EQ(Race()->Place, 1);
  EXPECT_EQ(Race()->Unreported.PaintedPictures, 0);
  // Three pictures, each told once. Had the one from the refused question or the one painted
  // during the wait been told twice, there would be more.
  EXPECT_EQ(server.pictures, 3);
  EXPECT_TRUE(server.hasKeysRight);
}

TEST_F(RaceWithServer, ItsTuningIsKept) {
  // The server has names of its own: they become BrushBonus, IncrementSteps and ChargeAmounts.
  server.says = R"({"status": 1, "brush_bonus_full": 0.25, "bonus_steps": [0.5], "raw_score_ratios": [7, 8]})";
  Finish(Controller().TryPatchCreativeRaceConfig());
  // From here on the server can't help, so what is found after the restart was kept on the device.
  server.isDeaf = true;
  game.Restart();
  auto def = Controller().GetFireworkDef();
  EXPECT_EQ(def.BrushBonus, .25f);
  EXPECT_EQ(def.IncrementSteps, std::vector<float>{.5f});
  EXPECT_EQ(def.ChargeAmounts, (std::vector<int>{7, 8}));
}

TEST_F(RaceWithServer, NonsenseAndOldSeasonsChangeNothing) {
  Paint(10);
  ASSERT_EQ(Finish(Controller().RegisterPlayer()), SigningUp::Done);
  auto end = Race()->EndTime.Value();
  server.isDeaf = true;
  Paint(20);
  server.isDeaf = false;
  // Answers that are empty, no JSON, of a wrong type or with an unknown status, a season that is
  // over already, and a fence where the player is missing. After each the race must be as before,
  // with its second picture still to be told.
  for (std::string answer :
       {std::string("{}"), std::string("<html>"), std::string("[]"), std::string(R"({"status": 5})"),
        std::string(R"({"users": "nobody"})"), "{\"status\": 4, " + LeaguesServer::Season(3, 1) + "}",
        "{\"status\": 1, " + LeaguesServer::Season(7, 5) + ", \"users\": [{\"id\": \"anna\"}]}"}) {
    server.says = answer;
    Finish(Controller().UpdateEventState());
    ASSERT_TRUE(Race()) << answer;
    EXPECT_EQ(Race()->Score, 30) << answer;
    EXPECT_EQ(Race()->Place, 2) << answer;
    EXPECT_EQ(Race()->Unreported.PaintedPictures, 1) << answer;
    EXPECT_EQ(Race()->EndTime, end) << answer;
    EXPECT_FALSE(Race()->IsClosed) << answer;
  }
}

TEST_F(RaceWithServer, WhoIsRefusedMaySignUpAgainWithAllThatIsPainted) {
  Paint(10);
  server.says = "{\"status\": 3, \"message\": \"This name is taken\", " + LeaguesServer::Season(7, 5) + "}";
  EXPECT_EQ(Finish(Controller().RegisterPlayer()), SigningUp::Refused);
  // Now it answers by itself again, and the 10 posts go with the new registration.
  server.says.clear();
  ASSERT_EQ(Finish(Controller().RegisterPlayer()), SigningUp::Done);
  server.says = R"({"status": 3})";  // it has forgotten him
  Paint(5);
  Finish(Controller().UpdateEventState());
  EXPECT_FALSE(Race()->IsRegistered());
  // Only the tie to the fence was cut: 10 and 5 posts are still there.
  EXPECT_EQ(Race()->Score, 15);
  server.says.clear();
  ASSERT_EQ(Finish(Controller().RegisterPlayer()), SigningUp::Done);
  EXPECT_EQ(Race()->Score, 15);

  // One that knows another season ends the race. What was won there is given all the same.
  server.says = "{\"status\": 6, " + LeaguesServer::Season(8, 9) + "}";
  Paint(1);
  // One question needn't be enough to close the race, so it is repeated, at most 5000 times.
  for (int frame = 0; frame < 5000 && !Race()->IsClosed; ++frame) Finish(Controller().UpdateEventState());
  EXPECT_TRUE(Race()->IsEnded);
  // With 15 posts against Anna's 50 the player was second. That brings the prize of the second
  // tier, while the bonus is for the first place alone.
  EXPECT_EQ(Controller().Finish().size(), 1u);
}

}  // namespace
}  // namespace events
