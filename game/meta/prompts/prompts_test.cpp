/*
 * Checks reminders from their definitions down to the desktop's programs, and then when an offer
 * may appear. The first tests fill the definitions from JSON, let the controller act and read the
 * outcome from the device's stored list through Waiting. The desktop tests put small scripts first
 * in PATH and compare the words these were started with. The last test plays through the real
 * windows and looks for the offer's button.
 */
#include <gtest/gtest.h>

#include <fstream>

#include "engine/core/json.h"
#include "engine/core/time.h"
#include "engine/device/reminders.h"
#include "engine/device/testing.h"
#include "game/foundation/dates.h"
#include "game/library/library_controller.h"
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
  // Reads the same storage and key that LocalPushService writes, so it sees what would outlive the
  // game. Entries are joined in list order, so a reminder set twice shows up twice; with nothing
  // stored the result is empty.
  std::vector<PushNotification> all;
  auto text = KeyValueStorage("Device").GetString("Notifications").value_or("[]");
  FillValue(valueType<std::vector<PushNotification>>, &all, ParseJson(text));
  std::string words;
  for (auto& one : all) words += one.Title + FormatDate(one.Time, " %d. %H:%M ");
  return words;
}

struct TestReminders : state::TestState {  // 15 January, 10:00
  TestReminders() { Define(R"({"Id": "A", "Title": "A", "Time": 3600, "Tags": ["x"]})"); }
  // Takes the inside of a JSON array: objects parted by commas, or an empty text for no reminders
  // at all.
  void Define(const std::string& items) {
    Fill(Get<LocalNotificationsDef>(), ParseJson(R"({"IsFeatureEnabled": true, "MinScheduleHour": 9,
      "MaxScheduleHour": 22, "LocalNotifications": [)" +
                                                 items + "]}"));
  }
  LocalNotificationsController& Reminders() { return Get<LocalNotificationsController>(); }
};

// From 10:00, 21 h 40 min leads to 07:40 the next day, which is put off until 09:00. 12 h leads to
// 22:00, which is already too late, while 21:59 still counts: the upper hour is excluded. 23 h
// lands on 09:00 exactly and stays.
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
    // The refresh has to replace the reminder of the round before; a leftover would add a second A
    // to the text.
    game.Reminders().RefreshNotifications();
    EXPECT_EQ(Waiting(), comes) << hours << ":" << minutes;
  }
}

// It is 10:00. What a reminder says has an end, and the night may lie before it.
TEST(LocalNotifications, TellNothingThatIsOver) {
  TestReminders game;
  game.Reminders().Initialize();
  game.Reminders().SetEnabled(true);
  // Both times are pieces of JSON, so a case can give plain seconds or a whole object. An empty
  // result means that nothing was set.
  auto set = [&](const std::string& time, const std::string& until) {
    game.Define(R"({"Id": "A", "Title": "A", "Time": )" + time + R"(, "Until": )" + until + "}");
    game.Reminders().RefreshNotifications();
    return Waiting();
  };
  auto hours = [&](int count) { return std::to_string(count * 3600); };
  // An hour on the day before a deadline that is left hours away. With 37 the deadline is the 16th
  // at 23:00, so hour 18 means the 15th at 18:00 and hour 24 the midnight after it. With 13 the
  // deadline is today, and its eve has passed.
  auto eve = [&](int left, int hour) {
    return R"({"$Type": "DayBeforeTimeDef", "Time": )" + hours(left) + R"(, "Hour": )" + std::to_string(hour) + "}";
  };
  // 13 h leads to 23:00, put off until 09:00, which is 23 h from now. An end at 24 h leaves it
  // true; an end at 23 h falls on that very moment and drops it.
  EXPECT_EQ(set(hours(13), hours(24)), "A 16. 09:00 ");
  EXPECT_EQ(set(hours(13), hours(23)), "") << "it would come when it is over";
  EXPECT_EQ(set(hours(1), "-1"), "");
  EXPECT_EQ(set(eve(37, 18), eve(37, 24)), "A 15. 18:00 ") << "tomorrow at 23:00";
  EXPECT_EQ(set(eve(13, 18), eve(13, 24)), "") << "today";
  EXPECT_EQ(set(eve(15, 18), eve(15, 24)), "A 15. 18:00 ");
}

TEST(LocalNotifications, AreSetOnlyForThoseWhoWantThem) {
  TestReminders game;
  game.Reminders().Initialize();
  EXPECT_TRUE(game.Reminders().HasntAgreed());
  // The reminder is defined and its time is fine, but without the player's consent nothing is set.
  EXPECT_EQ(Waiting(), "");
  game.Reminders().SetEnabled(true);
  EXPECT_EQ(Waiting(), "A 15. 11:00 ");
  game.Define(
      R"({"Id": "A", "Title": "A", "Time": 7200, "Tags": ["x"]}, {"Id": "B", "Title": "B", "Time": 60, "Tags": ["y"]},
    {"Id": "Past", "Title": "P", "Time": -1, "Tags": ["x"]},
    {"Id": "C", "Title": "C", "Time": 60, "Tags": ["x"], "Restriction": [{"$Type": "NeverRestrictionDef"}]})");
  // Only A is left to set: B has another tag, Past has a negative time and C's restriction never
  // passes. A moves from 11:00 to 12:00, and the second call must not double it.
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
  // Switching off doesn't take back the consent once given, so HasntAgreed stays false and
  // CanAskOnStart with it.
  game.Reminders().SetEnabled(false);
  EXPECT_FALSE(game.Reminders().HasntAgreed());
}

// Programs of the desktop, which only write down what they are told.
struct FakeDesktop {
  // The folder goes in front of PATH, so its scripts are found before real programs of the same
  // name. The destructor puts the old PATH back for the tests that follow.
  TempFolder folder;
  std::string path = getenv("PATH");

  FakeDesktop() { setenv("PATH", (folder.path.string() + ":" + path).c_str(), 1); }
  ~FakeDesktop() { setenv("PATH", path.c_str(), 1); }
  // The script appends its name and, on the next line, its arguments with a bar after each, so the
  // borders between words can be checked. Then it prints the answer, which stands in single quotes
  // and so can't contain one. Adding a program again replaces the script but keeps what was told.
  void Add(const std::string& program, const std::string& answer = "") {
    auto told = (folder.path / "told").string();
    std::ofstream(folder.path / program) << "#!/bin/sh\n(echo " << program
                                         << "; for word; do printf '%s|' \"$word\"; done; echo) >> " << told
                                         << "\nprintf '%s' '" << answer << "'";
    std::filesystem::permissions(folder.path / program, std::filesystem::perms::owner_all);
  }
  std::string Told() const {
    std::stringstream words;
    // As long as no script has run there is no such file, and the result is empty.
    words << std::ifstream(folder.path / "told").rdbuf();
    return words.str();
  }
};

TEST(LocalNotifications, RingOnTheDesktopWhileThePlayerIsAway) {
  FakeDesktop desktop;
  desktop.Add("systemd-run");
  desktop.Add("systemctl");
  {
    TestReminders game;
    // The title begins like an option and both texts hold shell commands: they have to arrive as
    // plain words.
    game.Define(R"-({"Id": "A", "Title": "-Ding `id`", "Description": "$(id)", "Time": 3600, "Until": 7200})-");
    game.Reminders().Initialize();
    game.Reminders().SetEnabled(true);
    Reminders::AreOn = true;
    auto& application = Get<ApplicationEventProvider>();
    application.ApplicationPaused(true);
    application.ApplicationQuit();  // nobody has seen it again
    application.ApplicationPaused(false);
    Reminders::Set({});  // waits for what was told before
    Reminders::AreOn = false;
  }
  auto told = desktop.Told();
  // 1768478400 is 12:00 UTC on that day, two hours after 10:00. The doubled dollar sign is how
  // systemd is given a plain one.
  auto words = "|--on-calendar=2026-01-15 11:00:00|--|" + std::filesystem::read_symlink("/proc/self/exe").string() +
               "|--remind|1768478400|-Ding `id`|$$(id)|\n";
  // Each search starts from the hit before, so the positions show the order: set by the pause,
  // taken back, set again by the quit.
  auto set = told.find(words), cleared = told.find("systemctl", set), again = told.find(words, cleared);
  EXPECT_LT(set, cleared) << told;
  EXPECT_LT(cleared, again) << told;
  EXPECT_LT(again, told.find("systemctl", again)) << told;
}

TEST(LocalNotifications, AreShownByTheDesktopWhileTheyAreTrue) {
  FakeDesktop desktop;
  desktop.Add("notify-send");
  // Hands Ring its three words: the end, the title and the text. The result tells whether the
  // player has tapped.
  auto ring = [](std::int64_t until) {
    std::string words[] = {std::to_string(until), "-Ding", "Text"};
    char* arguments[] = {words[0].data(), words[1].data(), words[2].data()};
    return Reminders::Ring(arguments);
  };
  EXPECT_FALSE(ring(Time::Utc() - 1));
  EXPECT_EQ(desktop.Told(), "");
  EXPECT_FALSE(ring(Time::Utc() + 100));
  EXPECT_NE(desktop.Told().find("|--|-Ding|Text|"), std::string::npos);
  // From here the script prints what notify-send prints when its default action is chosen. The end
  // of 0 stands for none.
  desktop.Add("notify-send", "default");
  EXPECT_TRUE(ring(0)) << "the player has tapped it";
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
    // Starts the queue over and gives it two seconds, so that each call asks anew.
    Get<model::ContinualQueueWatcher>().Restart();
    game.Advance(2);
    return game.Find("LostProperty/Buy") != nullptr;
  };
  EXPECT_FALSE(isOffered());
  // Neither condition is enough alone: six levels on the first day bring nothing, nor do five when
  // the first launch lies 86400 seconds, one day, further back. Six levels and the day together
  // bring the offer, and once closed it doesn't return at the next try.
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
