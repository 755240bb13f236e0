#include <gtest/gtest.h>

#include <fstream>

#include "engine/core/json.h"
#include "engine/core/time.h"
#include "engine/device/reminders.h"
#include "engine/device/testing.h"
#include "game/foundation/dates.h"
#include "game/library/story_controller.h"
#include "game/meta/letters/announces.h"
#include "game/meta/prompts/local_notifications.h"
#include "game/model/continual_queue.h"
#include "game/offers/gifts/daily_rewards.h"
#include "game/state/player_data.h"
#include "game/state/testing.h"
#include "game/story/quests/testing.h"
#include "game/testing.h"

namespace meta {
namespace {

// What waits on the device: "Id 15. 21:59 …".
std::string Waiting() {
  std::vector<PushNotification> all;
  auto text = KeyValueStorage("Device").GetString("Notifications").value_or("[]");
  FillValue(valueType<std::vector<PushNotification>>, &all, ParseJson(text));
  std::string words;
  for (auto& one : all) words += one.Title + FormatDate(one.Time, " %d. %H:%M ");
  return words;
}

struct TestReminders : state::TestState {  // 15 January, 10:00
  TestReminders() { Define(R"({"Id": "A", "Title": "A", "Time": 3600, "Tags": ["x"]})"); }
  void Define(const std::string& items) {
    Fill(Get<LocalNotificationsDef>(), ParseJson(R"({"IsFeatureEnabled": true, "MinScheduleHour": 9,
      "MaxScheduleHour": 22, "LocalNotifications": [)" +
                                                 items + "]}"));
  }
  LocalNotificationsController& Reminders() { return Get<LocalNotificationsController>(); }
};

TEST(LocalNotifications, ComeByDayOnly) {
  TestReminders game;
  game.Reminders().Initialize();
  game.Reminders().SetEnabled(true);
  struct {
    int hours, minutes;
    const char* comes;
  } cases[] = {{21, 40, "A 16. 09:00 "}, {12, 0, "A 16. 09:00 "}, {11, 59, "A 15. 21:59 "},
               {13, 15, "A 16. 09:00 "}, {23, 0, "A 16. 09:00 "}, {23, 1, "A 16. 09:01 "}};
  for (auto& [hours, minutes, comes] : cases) {
    game.Define(R"({"Id": "A", "Title": "A", "Time": )" + std::to_string(hours * 3600 + minutes * 60) + "}");
    game.Reminders().RefreshNotifications();
    EXPECT_EQ(Waiting(), comes) << hours << ":" << minutes;
  }
}

TEST(LocalNotifications, AreSetOnlyForThoseWhoWantThem) {
  TestReminders game;
  game.Reminders().Initialize();
  EXPECT_TRUE(game.Reminders().HasntAgreed());
  EXPECT_EQ(Waiting(), "");
  game.Reminders().SetEnabled(true);
  EXPECT_EQ(Waiting(), "A 15. 11:00 ");
  game.Define(
      R"({"Id": "A", "Title": "A", "Time": 7200, "Tags": ["x"]}, {"Id": "B", "Title": "B", "Time": 60, "Tags": ["y"]},
    {"Id": "Past", "Title": "P", "Time": -1, "Tags": ["x"]},
    {"Id": "C", "Title": "C", "Time": 60, "Tags": ["x"], "Restriction": [{"$Type": "NeverRestrictionDef"}]})");
  game.Reminders().ScheduleNotificationsWithTag("x");
  game.Reminders().ScheduleNotificationsWithTag("x");
  EXPECT_EQ(Waiting(), "A 15. 12:00 ");
  game.Advance(.1);
  game.Restart();
  game.Define("");
  EXPECT_EQ(Waiting(), "A 15. 12:00 ");
  game.Reminders().Initialize();  // an update has taken it out
  EXPECT_EQ(Waiting(), "");
  EXPECT_TRUE(game.Reminders().IsEnabled());
  game.Reminders().SetEnabled(false);
  EXPECT_FALSE(game.Reminders().HasntAgreed());
}

TEST(LocalNotifications, RingOnTheDesktopWhileThePlayerIsAway) {
  TempFolder folder;
  auto program = folder.path / "systemd-run", told = folder.path / "told";
  std::ofstream(program) << "#!/bin/sh\nfor word; do printf '%s|' \"$word\"; done > " << told << "~; mv " << told
                         << "~ " << told;
  std::filesystem::permissions(program, std::filesystem::perms::owner_all);
  std::string path = getenv("PATH");
  setenv("PATH", (folder.path.string() + ":" + path).c_str(), 1);
  {
    TestReminders game;
    game.Define(R"-({"Id": "A", "Title": "-Ding `id`", "Description": "$(id)", "Time": 3600})-");
    game.Reminders().Initialize();
    game.Reminders().SetEnabled(true);
    Reminders::AreOn = true;
    Get<ApplicationEventProvider>().ApplicationPaused(true);
    Reminders::AreOn = false;
  }
  for (int tries = 0; tries < 1000 && !std::filesystem::exists(told); ++tries) usleep(5000);
  std::string words;
  std::getline(std::ifstream(told), words);
  EXPECT_NE(words.find("|--on-calendar=2026-01-15 11:00:00|notify-send|--app-name=Vantorell|--|-Ding `id`|$(id)|"),
            words.npos)
      << words;
  setenv("PATH", path.c_str(), 1);
}

TEST(Offers, LeaveNewPlayersAloneAndComeOnceADay) {
  TestGame game({.View = std::nullopt, .Events = true});
  game.WaitFor("LaunchScreen/Start");
  story::Tell(4);
  Get<offers::DailyRewardsDef>().IsFeatureAvailable = false;
  Get<AnnouncesDef>().Items.clear();
  game.Tap("Start");
  game.WaitFor("MainScreen/Furnish");
  auto& done = Get<library::PineStoryData>().CompletedLevels;
  auto& firstLaunch = Get<state::PlayerData>().FirstLaunchUtcTime;
  auto isOffered = [&] {
    Get<model::ContinualQueueWatcher>().Restart();
    game.Advance(2);
    return game.Find("LostProperty/Buy") != nullptr;
  };
  EXPECT_FALSE(isOffered());
  done = {"1", "2", "3", "4", "5", "6"};
  EXPECT_FALSE(isOffered());
  firstLaunch -= 86400;
  done.pop_back();
  EXPECT_FALSE(isOffered());
  done.push_back("6");
  EXPECT_TRUE(isOffered());
  game.Tap("LostProperty/Close");
  game.Advance(1);
  EXPECT_FALSE(isOffered());
}

}  // namespace
}  // namespace meta
