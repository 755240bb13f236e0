#include "game/state/past_moments.h"

#include <gtest/gtest.h>

#include "engine/core/time.h"
#include "game/state/game_data.h"
#include "game/state/testing.h"

namespace state {
namespace {

// Saved numbers that are large enough for a moment, by their places.
struct Moments {
  std::vector<std::string> places;
  std::set<const TypeInfo*> within;

  void Add(const ValueType& type, const std::string& place, void* value = nullptr) {
    switch (type.kind) {
      case ValueType::Long:
      case ValueType::Double: places.push_back(place); break;
      case ValueType::Optional: Add(*static_cast<const OptionalType&>(type).item, place); break;
      case ValueType::List: Add(*static_cast<const ListType&>(type).item, place); break;
      case ValueType::Map: Add(*static_cast<const MapType&>(type).item, place); break;
      case ValueType::Record:
        if (auto* info = type.Info(); info && within.insert(info).second) {
          for (auto& field : info->fields) Add(*field.type, place + "/" + std::string(field.name));
          within.erase(info);
        }
        break;
      case ValueType::Table: {
        auto& table = static_cast<const TableType&>(type);
        auto made = value ? nullptr : type.New();
        if (made) value = made.get();
        for (std::size_t i = 0; i < table.Count(value); ++i) {
          auto member = table.At(value, i);
          Add(*member.type, place + "/" + std::string(member.name), member.value);
        }
        break;
      }
      default: break;
    }
  }
};

// Whoever saves another moment decides here whether it may lie ahead.
TEST(PastMoments, AreToldFromOthersByTheirNames) {
  const std::vector<std::string> others = {
      "StartTime",  // of what lasts: it is moved as a whole
      "Moved",      // … by so much
      "EndTime",
      "AccelerationBoosterEndTime",
      "ExpireTime",
      "ExpirationTime",
      "NextGenTime",
      "UnlockTime",       // never more than one period ahead
      "LatestTimestamp",  // of a clock that was put back since, and
      "LastTimestamp",    // … the one before: they tell how long the player was away
      "Rest",             // parts of an hour
      "Time",             // the log of events, by which they know what began ahead; purchases, for reports
      "Timestamp",        // names a state of the server
  };
  Moments all;
  all.Add(valueType<GameSave>, "");
  EXPECT_GT(all.places.size(), 100u);
  for (auto& place : all.places) {
    auto name = place.substr(place.rfind('/') + 1);
    EXPECT_NE(HasBeen(name), std::ranges::count(others, name) > 0) << place;
  }
}

TEST(PastMoments, NeverLieAhead) {
  Time::Reset();
  setenv("TZ", "Asia/Tokyo", true);
  tzset();
  const std::int64_t now = Time::Utc(), day = 86400;
  auto mended = [&](const std::string& text, std::int64_t at) {
    Json state = ParseJson(text);
    MendPastMoments(state, at);
    return Write(state);
  };
  struct {
    const char* text;
    std::int64_t saved, at, expected;
  } cases[] = {
      {R"({"Player":{"FirstLaunchUtcTime":#}})", now + 90 * day, now, now},
      {R"({"Player":{"FirstLaunchUtcTime":#}})", now - 90 * day, now, now - 90 * day},
      {R"({"Cooldowns":{"Cooldowns":[{"Id":"Gift","UseTime":#}]}})", now + day, now, now},
      {R"({"DailyRewards":{"LastRewardTime":#}})", now + 90 * day, now, now + 9 * 3600},
      {R"({"Subscription":{"ExpireTime":#}})", now + 30 * day, now, now + 30 * day},
      {R"([{"StartTime":5,"LastViewTime":#}])", now + day, now, now + day},
      {R"([{"LastViewTime":#}])", now + day, now, now},
  };
  for (auto& [text, saved, at, expected] : cases) {
    auto with = [&text = text](std::int64_t time) {
      std::string all = text;
      return all.replace(all.find('#'), 1, std::to_string(time));
    };
    EXPECT_EQ(mended(with(saved), at), with(expected));
  }
  auto both = R"({"LastViewTime":)" + std::to_string(now) + R"(,"StartTime":8000000000})";
  EXPECT_EQ(mended(R"({"LastViewTime":9000000000,"StartTime":8000000000})", now), both);
  setenv("TZ", "UTC", true);
  tzset();
}

TEST(PastMoments, AreMendedWhenTheStateIsRead) {
  TestState game;
  Get<PlayerData>().FirstLaunchUtcTime = Time::Utc() + 100'000;
  game.Controller().Save("Played");
  game.Advance(0);
  game.Restart();
  EXPECT_EQ(Get<PlayerData>().FirstLaunchUtcTime, Time::Utc());
}

}  // namespace
}  // namespace state
