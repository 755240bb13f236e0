#include <random>
#include <regex>

#include "engine/core/time.h"
#include "game/events/race/race.h"
#include "game/foundation/key_value_storage.h"
#include "game/model/sections.h"
#include "game/state/past_moments.h"

// Nineteen painters who are always there: a leagues server for one player, without a connection. A season begins when
// somebody asks, and lasts for three days.
namespace events {
namespace {

constexpr std::int64_t Day = 86400, Length = 3 * Day;
constexpr int Paces[] = {0, 0, 1, 1, 1, 2, 2, 2, 2, 3, 3, 3, 4, 4, 5, 5, 6, 7, 9};  // pictures a day

struct PaintersSeason {
  int Id = 0;
  std::int64_t StartTime = 0, Moved = 0;
  std::string Player, Nickname;  // who has signed up
  bool IsJoined = false;
  bool IsForNovices = false;  // others take their time there
  int Score = 0;

  std::int64_t End() const { return StartTime + Length; }
};
struct PaintersBook {
  std::vector<PaintersSeason> Seasons;  // a few, for who comes late for a prize
};
REFLECT(PaintersSeason, void, Id, StartTime, Moved, Player, Nickname, IsJoined, IsForNovices, Score)
REFLECT(PaintersBook, void, Seasons)
SAVED_SECTION(PaintersBook, "Painters")  // on the player's next device they know him

// Whoever is in a race of an older version goes on with it: there the book lay on the device, whoever played on that.
void TakeOlder(PaintersBook& book, const std::string& player) {
  auto text = KeyValueStorage("Painters").GetString("Book");
  if (text && book.Seasons.empty()) try {
      Fill(book, ParseJson(std::regex_replace(*text, std::regex(R"("Start":)"), R"("StartTime":)")));
      std::erase_if(book.Seasons, [&](auto& season) { return season.Player != player; });
    } catch (const std::exception& error) {
      Console::Log("The painters can't read their book: " + std::string(error.what()));
      book = {};
    }
}

// Days of painting: from eight to ten in the evening, with a night between them.
double DaysOfPainting(std::int64_t utc) {
  auto local = Time::ToLocal(utc);
  double hour = static_cast<double>(local % Day) / 3600;
  return static_cast<double>(local / Day) + std::clamp((hour - 8) / 14, 0., 1.);
}

JsonArray Rank(const PaintersSeason& season, std::int64_t now) {
  constexpr int LeastPosts = 4, MostPosts = 6;  // of a picture
  int league = season.IsForNovices ? 0 : 1;
  double pace = season.IsForNovices ? .6 : 1;
  auto names = Get<CreativeRaceDefs>().Painters;
  std::mt19937 random(static_cast<unsigned>(season.Id));
  std::ranges::shuffle(names, random);
  auto room = "fence-" + std::to_string(season.Id);
  double days = DaysOfPainting(std::min(now, season.End())) - DaysOfPainting(season.StartTime);

  std::vector<CreativeRaceUser> users;
  for (std::size_t i = 0; i < std::min(names.size(), std::size(Paces)); ++i) {
    std::minstd_rand posts(static_cast<unsigned>(season.Id * 100 + static_cast<int>(i) + 1));
    int score = 0;
    for (int pictures = static_cast<int>(days * pace * Paces[i]); pictures > 0; --pictures)
      score += LeastPosts + static_cast<int>(posts() % (MostPosts - LeastPosts + 1));
    users.push_back({"painter-" + std::to_string(i), names[i], room, league, score});
  }
  if (season.IsJoined) users.push_back({season.Player, season.Nickname, room, league, season.Score});
  std::ranges::stable_sort(users, std::greater(), &CreativeRaceUser::score);
  JsonArray rows;
  for (auto& user : users) rows.push_back(ToJson(user));
  return rows;
}

}  // namespace

std::string AskPainters(const std::string& endPoint, const NameValues& fields) {
  if (!ArePaintersThere) return "";
  using enum CreativeRaceResponseStatus;
  auto field = [&](std::string_view name) {
    auto found = std::ranges::find(fields, name, [](auto& field) { return std::string_view(field.first); });
    return found == fields.end() ? "" : found->second;
  };
  TakeOlder(Get<PaintersBook>(), field("id"));
  auto& seasons = Get<PaintersBook>().Seasons;
  auto now = Get<TimeProvider>().GetUtcTime();
  for (auto& season : seasons) state::MoveToClock(season.StartTime, season.Moved, now);
  auto answer = [&](CreativeRaceResponseStatus status, const PaintersSeason& season, JsonArray users = {}) {
    JsonObject times{
        {"id", season.Id}, {"start_time_ms", season.StartTime * 1000}, {"finish_time_ms", season.End() * 1000}};
    return Write(
        Json(JsonObject{{"status", static_cast<int>(status)}, {"season", times}, {"users", std::move(users)}}));
  };

  bool asksForNew = endPoint == "config" || endPoint == "registration";
  if (asksForNew && (seasons.empty() || now >= seasons.back().End())) {
    seasons.push_back({.Id = seasons.empty() ? 1 : seasons.back().Id + 1, .StartTime = now});
    if (seasons.size() > 4) seasons.erase(seasons.begin());
  }
  if (endPoint == "config") {
    auto& next = seasons.back();
    // One that no race belongs to hasn't begun: whoever comes to the fence has all of its days before him.
    if (!next.IsJoined && !Get<CreativeRaceController>().GetEvent()) {
      next.StartTime = now;
      next.Moved = 0;
    }
    return answer(Loaded, next);
  }
  auto season = std::ranges::find(seasons, field("season_id"), [](auto& season) { return std::to_string(season.Id); });
  if (season == seasons.end()) return seasons.empty() ? "" : answer(WrongSeason, seasons.back());
  if (endPoint == "registration") {
    if (season->Id != seasons.back().Id) return answer(WrongSeason, seasons.back());
    season->IsJoined = true;
    season->IsForNovices = field("ab_group").find("IsNovice") != std::string::npos;
    season->Player = field("id");
  }
  if (!season->IsJoined || season->Player != field("id")) return answer(UserError, *season);
  if (endPoint != "load") {
    season->Nickname = field("nickname");
    season->Score = ReadMember<int>(ParseJson(field("meta")), "score");
  }
  auto status = endPoint == "registration" ? Registered
                : now >= season->End()     ? SeasonClosed
                : endPoint == "save"       ? Saved
                                           : Loaded;
  return answer(status, *season, Rank(*season, now));
}

}  // namespace events
