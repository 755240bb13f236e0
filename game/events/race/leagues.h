#pragma once
#include "game/platform/request_manager.h"

// The leagues server knows who paints at which fence, and how far they are. Names and numbers of its messages are its
// own. Its address is the setting Servers.Leagues, its key Servers.LeaguesKey; without an address nineteen painters of
// this device answer in its place.
namespace events {

struct CreativeRaceData;
struct CreativeRaceEventData;

enum class CreativeRaceResponseStatus {
  Registered = 0,
  Loaded,
  Saved,
  UserError,     // it doesn't know the player, or doesn't take his name
  SeasonClosed,  // the order is final
  Error,
  WrongSeason  // another one is on
};

struct CreativeRaceEventPatch {
  int id = -1;
  std::int64_t start_time_ms = 0, finish_time_ms = 0;
};
struct CreativeRaceResponse {
  CreativeRaceResponseStatus status{};
  std::string message;
  CreativeRaceEventPatch season;
};

struct CreativeRaceUser {
  std::string id, nickname, room_id;
  int league_id = 0, score = 0;
};
struct CreativeRaceLeaderboardResponse : CreativeRaceResponse {
  std::vector<CreativeRaceUser> users;  // from the first place down
  int banned = 0;
};

struct CreativeRaceConfigResponse : CreativeRaceResponse {
  std::vector<int> raw_score_ratios;
  std::vector<float> bonus_steps;
  std::optional<float> cooling_step, search_bonus, brush_bonus_full, bucket_bonus;
};

// Asks it. No answer: nothing has changed, and the next question may have more luck.
class CreativeRaceServerController {
public:
  using Flags = std::vector<std::string>;
  using Leaderboard = std::optional<CreativeRaceLeaderboardResponse>;
  explicit CreativeRaceServerController(CreativeRaceData& data) : data(data) {}

  Task<std::optional<CreativeRaceConfigResponse>> GetConfigPatch(Flags flags);
  Task<Leaderboard> RegisterPlayer(std::shared_ptr<CreativeRaceEventData> race);
  Task<Leaderboard> Save(std::shared_ptr<CreativeRaceEventData> race);
  Task<Leaderboard> Load(std::shared_ptr<CreativeRaceEventData> race);

  std::string GetId() const;  // who the player is there
  static std::string GetRequestUrl();

private:
  template <class T>
  Task<std::optional<T>> Send(std::string endPoint, NameValues fields, int timeout);
  NameValues Report(const CreativeRaceEventData& race, int season) const;
  void ApplyCreativeRaceEventPatch(const CreativeRaceEventPatch& season);
  CreativeRaceData& data;
  platform::RequestManager server{GetRequestUrl()};
  std::int64_t lastFinish = 0;  // of the latest season that it has told of
};

// What the painters of this device answer to the same questions. Empty: nobody hears.
inline bool ArePaintersThere = true;  // else nobody hears, as without a connection
std::string AskPainters(const std::string& endPoint, const NameValues& fields);

}  // namespace events
