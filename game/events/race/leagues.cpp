/*
 * Asks the leagues server about the race and brings its season into the events of the game. The
 * four questions differ in their fields and timeouts, but all go through Send, which asks the
 * server or, without an address, the painters of the device. A season in the answer is applied
 * before the status is looked at. Silence and server errors reach the caller as nullopt, the other
 * statuses as an answer that he must check himself.
 */
#include "game/events/race/leagues.h"

#include "engine/core/codec.h"
#include "engine/device/device.h"
#include "game/analytics/analytics.h"
#include "game/events/race/race.h"
#include "game/foundation/cheats.h"
#include "game/foundation/list_utils.h"
#include "game/levels/story_levels.h"
#include "game/live_events/events_controller.h"
#include "game/meta/settings/nickname.h"
#include "game/model/economy/purchases.h"
#include "game/model/economy/resources.h"
#include "game/platform/developer_arguments.h"
#include "game/platform/release_settings.h"
#include "game/state/ab_tests.h"
#include "game/state/account/cloud_state_saver.h"
#include "game/state/profile_deletion.h"

namespace events {

// The members bear the names of the message's fields, so renaming one here changes what is read.
REFLECT(CreativeRaceEventPatch, void, id, start_time_ms, finish_time_ms)
REFLECT(CreativeRaceResponse, void, status, message, season)
REFLECT(CreativeRaceUser, void, id, nickname, room_id, league_id, score)
REFLECT(CreativeRaceLeaderboardResponse, CreativeRaceResponse, users, banned)
REFLECT(CreativeRaceConfigResponse, CreativeRaceResponse, raw_score_ratios, bonus_steps, cooling_step, search_bonus,
        brush_bonus_full, bucket_bonus)

namespace {

using play::BoosterType;

// In seconds; the second is the request's own. By a bad network, or from far away, an answer takes more than one.
constexpr int QuickTimeout = 5, UsualTimeout = -1;

// Adds the flags that the test groups don't have yet, keeping the order: groups a, b with flags b,
// c give "a,b,c".
std::string GetAbGroups(const std::vector<std::string>& flags) {
  auto groups = Get<state::AbTestsController>().GetAbGroupsWithTag("CreativeRaceServer");
  for (auto& flag : flags)
    if (std::ranges::count(groups, flag) == 0) groups.push_back(flag);
  return Join(groups, ",");
}

// An empty list becomes one zero for each stage of the rocket, so with three charge amounts it is
// sent as [0,0,0]. A filled one goes as it is.
JsonArray ByStage(std::vector<int> values) {
  if (values.empty()) values.resize(Get<CreativeRaceController>().GetFireworkDef().ChargeAmounts.size());
  return JsonArray(values.begin(), values.end());
}

// Mixes two kinds of numbers: score, raw_score and what the player owns are totals, while what
// comes from Unreported is what the race still has to tell. Nothing is cleared here. GetKey looks
// up many of these fields by name, so a name changed here must change there, too.
JsonObject GetMetaFields(const CreativeRaceEventData& race) {
  auto& told = race.Unreported;
  auto owned = [](BoosterType type) { return Get<play::BoostersData>().GetBooster(type).Amount.Value(); };
  auto has = [](model::ResourceType type) { return Get<model::ResourcesController>().Get(type); };
  return {{"score", race.Score.Value()},
          {"raw_score", race.EventStepsEarned},
          {"raw_score_diff", told.TotalStepsEarned},
          {"raw_score_diffs", ByStage(told.StepsEarned)},
          {"raw_bonus_steps", ByStage(told.BarIncrements)},
          {"raw_cooling_steps", told.CoolingsCount},
          {"time_diff", told.TimeSpent},
          {"pictures_count", told.PaintedPictures},
          {"bomb_diff", told.CountOf(BoosterType::Bomb)},
          {"bucket_diff", told.CountOf(BoosterType::Bucket)},
          {"firework_diff", told.CountOf(BoosterType::Firework)},
          {"search_diff", told.CountOf(BoosterType::Search)},
          {"brush_diff", told.CountOf(BoosterType::Brush)},
          {"firework_all", told.FireworkCount},
          {"user_level", Get<levels::StoryLevelsController>().GetLastCompletedLevelIdx() + 1},
          {"is_donater", Get<model::InAppsController>().GetNumPurchases() > 0 ? 1 : 0},
          {"bomb_all", owned(BoosterType::Bomb)},
          {"bucket_all", owned(BoosterType::Bucket)},
          {"search_all", owned(BoosterType::Search)},
          {"brush_all", owned(BoosterType::Brush)},
          {"time", Get<TimeProvider>().GetUtcTime()},
          {"gold", has(model::ResourceType::Gold)},
          {"energy", has(model::ResourceType::Energy)},
          {"use_cheats", Get<CheatsData>().HasUsedCheats ? 1 : 0}};
}

// The server knows by this key that a report has not been changed on its way.
std::string GetKey(const std::string& id, const JsonObject& meta) {
  // Names of meta fields with the signs between them. Order and signs are part of the signed text,
  // and each name must be a whole number in meta, as at throws on a missing one.
  constexpr std::string_view Signed =
      "score.raw_score.raw_score_diff.time_diff.user_level.firework_diff/firework_all."
      "search_diff/search_all.bomb_diff/bomb_all.bucket_diff/bucket_all.brush_diff/brush_all."
      "is_donater.pictures_count.gold.energy.time";
  std::string text = id + "." + Device::ApplicationId() + ".";
  // Puts the value in place of each name and copies the sign behind it. With firework_diff 3 and
  // firework_all 5, "firework_diff/firework_all." becomes "3/5.".
  for (std::size_t from = 0; from < Signed.size();) {
    // After the last name nothing is found; the limit then makes the rest the name, adds no sign
    // and ends the loop.
    auto to = std::min(Signed.find_first_of("./", from), Signed.size());
    text += std::to_string(meta.at(Signed.substr(from, to - from)).to_number<std::int64_t>());
    text += Signed.substr(to, 1);
    from = to + 1;
  }
  return ToBase64(HmacSha1(platform::ReleaseSetting("Servers.LeaguesKey"), text));
}

}  // namespace

// A filled argument goes before the release setting. It is static because the member server needs
// it while the controller is being made.
std::string CreativeRaceServerController::GetRequestUrl() {
  auto other = platform::AppArgs::Get("--creativeRaceServer");
  return other && !other->empty() ? *other : platform::ReleaseSetting("Servers.Leagues");
}

// The race's own id goes first, then that of the cloud account; without either it is empty.
std::string CreativeRaceServerController::GetId() const {
  return data.Uid.empty() ? Get<state::CloudStateSaver>().User().Id.value_or("") : data.Uid;
}
KNOWN_AS("leaguesId",
         [] { return CreativeRaceServerController::GetRequestUrl().empty() ? "" : Get<CreativeRaceData>().Uid; })

NameValues CreativeRaceServerController::Report(const CreativeRaceEventData& race, int season) const {
  // Built once for both the text and the key. Built twice, the time could differ between them, and
  // the key wouldn't fit.
  auto meta = GetMetaFields(race);
  return {{"id", GetId()},
          {"nickname", Get<meta::PlayerNicknameController>().GetPublicNickname()},
          {"meta", Write(Json(meta))},
          {"bundle_id", Device::ApplicationId()},
          {"app_version", Device::Version()},
          {"key", GetKey(GetId(), meta)},
          {"ab_group", GetAbGroups(race.Flags)},
          {"season_id", std::to_string(season)}};
}

Task<std::optional<CreativeRaceConfigResponse>> CreativeRaceServerController::GetConfigPatch(Flags flags) {
  // Everybody asks when the race is on. Only who takes part says who he is, or who has, unless he isn't to be counted.
  auto race = Get<CreativeRaceController>().GetEvent();
  // Who is registered gives his id whatever the analytics setting. With two finished races, no
  // registration and analytics off, the id goes out empty.
  bool isKnown =
      (race && race->IsRegistered()) || (data.FinishedEventsCount > 0 && analytics::AnalyticsController::IsEnabled());
  return Send<CreativeRaceConfigResponse>("config",
                                          {{"id", isKnown ? GetId() : ""},
                                           {"bundle_id", Device::ApplicationId()},
                                           {"app_version", Device::Version()},
                                           {"ab_group", GetAbGroups(flags)}},
                                          QuickTimeout);
}

Task<CreativeRaceServerController::Leaderboard> CreativeRaceServerController::RegisterPlayer(
    std::shared_ptr<CreativeRaceEventData> race) {
  // A def with a negative id stands for whichever season the server named last: -1 with
  // LastSeasonId 7 registers for 7, while a def with id 5 registers for 5.
  int season = race->Def().Id;
  return Send<CreativeRaceLeaderboardResponse>("registration", Report(*race, season < 0 ? data.LastSeasonId : season),
                                               QuickTimeout);
}

Task<CreativeRaceServerController::Leaderboard> CreativeRaceServerController::Save(
    std::shared_ptr<CreativeRaceEventData> race) {
  // Takes the season kept in the race, not the last one told, so a late report still goes to its
  // own season and room.
  auto fields = Report(*race, race->SeasonId);
  fields.emplace_back("room_id", race->Room);
  return Send<CreativeRaceLeaderboardResponse>("save", std::move(fields), UsualTimeout);
}

Task<CreativeRaceServerController::Leaderboard> CreativeRaceServerController::Load(
    std::shared_ptr<CreativeRaceEventData> race) {
  // Only reads, so it sends neither numbers nor a key.
  return Send<CreativeRaceLeaderboardResponse>("load",
                                               {{"bundle_id", Device::ApplicationId()},
                                                {"app_version", Device::Version()},
                                                {"room_id", race->Room},
                                                {"season_id", std::to_string(race->SeasonId)},
                                                {"id", GetId()},
                                                {"ab_group", GetAbGroups(race->Flags)}},
                                               UsualTimeout);
}

// Both ways fill the same result, so the checks below hold for the server and the painters alike.
template <class T>
Task<std::optional<T>> CreativeRaceServerController::Send(std::string endPoint, NameValues fields, int timeout) {
  platform::SendResult<T> result;
  if (server.HasAddress()) {
    // The fields are moved, but the end point is copied, since the log still needs it.
    result = co_await server.SendAsync<T>(endPoint, std::move(fields), timeout);
  } else if (auto answer = AskPainters(endPoint, fields); !answer.empty()) {
    Fill(result.Response.emplace(), ParseJson(answer));
  } else {
    result.Error = "Nobody answers";
  }

  auto& answer = result.Response;
  auto log = [&](const char* what, const std::string& message) {
    Console::Log("[CreativeRaceServer] Send " + endPoint + " request: " + what + message);
  };
  if (!answer) {
    log("HttpError ", result.Error);
    co_return std::nullopt;
  }
  // Comes before the status, so even an answer with an error can correct the schedule. An answer
  // without a season keeps the id -1 and is left out.
  if (answer->season.id >= 0) ApplyCreativeRaceEventPatch(answer->season);
  // This status and a wrong season are logged and still returned, so the caller can act on them.
  if (answer->status == CreativeRaceResponseStatus::UserError) log("Ошибка пользователя: ", answer->message);
  if (answer->status == CreativeRaceResponseStatus::WrongSeason) log("Неверный сезон: ", answer->message);
  if (answer->status == CreativeRaceResponseStatus::Error) {
    log("Серверная ошибка: ", answer->message);
    co_return std::nullopt;
  }
  co_return std::move(answer);
}

// The server says when the race is on. One that answers about an old season doesn't bring that back.
void CreativeRaceServerController::ApplyCreativeRaceEventPatch(const CreativeRaceEventPatch& season) {
  // Milliseconds become whole seconds: 90500 gives 90.
  auto start = season.start_time_ms / 1000, finish = season.finish_time_ms / 1000;
  // Also drops an answer without times, where both are 0.
  if (start < 0 || finish <= start) return;
  // With season 7 known until 2000, season 6 until 1000 is dropped, but season 7 itself may be
  // shortened to 1500. lastFinish begins at 0, so the first answer passes.
  if (finish < lastFinish && season.id != data.LastSeasonId) return;
  // Finds a race by its id; empty records and events of other kinds don't match.
  auto has = [](int id) {
    return [id](auto& record) {
      auto* def = record ? dynamic_cast<const CreativeRaceEventDef*>(record->Event.get()) : nullptr;
      return def && def->Id == id;
    };
  };
  auto& records = Get<live_events::EventsDef>().Events;
  auto record = std::ranges::find_if(records, has(season.id));
  // A season without a record of its own takes the one with id -1. That id stays as it is, so the
  // record can serve the next season, too.
  if (record == records.end()) record = std::ranges::find_if(records, has(-1));
  if (record == records.end()) return;
  Fill((*record)->Schedule, JsonObject{{"$Type", "FixedDateScheduleDef"}, {"StartTime", start}, {"EndTime", finish}});
  lastFinish = finish;
  data.LastSeasonId = season.id;
  // Races already begun keep their own end time, so it is moved as well; those that have ended are
  // left alone.
  for (auto& race : Get<live_events::EventsController>().GetEvents<CreativeRaceEventData>())
    if (!race->IsEnded && race->SeasonId == season.id) race->EndTime = finish;
}

}  // namespace events
