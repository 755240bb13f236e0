/*
 * Finds out which segment the player is in and applies the matching groups to the game's
 * definitions. Update runs at Init after "Saving" and gives Ask a short time to query the server
 * and store the answer in the saved data. When no answer comes in time, the segment saved earlier
 * is used.
 */
#include "game/state/segmentation.h"

#include "engine/async/at_most.h"
#include "engine/device/device.h"
#include "engine/net/request.h"
#include "game/analytics/analytics.h"
#include "game/foundation/moments.h"
#include "game/platform/advertising_id.h"
#include "game/platform/release_settings.h"
#include "game/platform/request_manager.h"
#include "game/state/account/cloud_state_saver.h"

namespace state {

SERVICE(SegmentationController)
REFLECT(SegmentationGroupDef, void, Id, Overrides, LocalizationOverrides)
REFLECT(SegmentationDef, void, Id, Restriction, Groups, Tags)
REFLECT(SegmentationsDef, void, Segmentations)
SECTION(SegmentationsDef, "Segmentations")
REFLECT(SegmentationData, void, LastSegmentId, IsDefined, IsForced)
SAVED_SECTION(SegmentationData, "Segmentation")

AT(Init, After("Saving"), "Segmentation", [] { return Get<SegmentationController>().Update(); })

static std::string Address() {
  // An empty setting stays empty, for the HasAddress check in Update; otherwise the slash lets
  // paths be appended directly.
  auto address = platform::ReleaseSetting("Servers.Segmentation");
  return address.empty() || address.ends_with('/') ? address : address + '/';
}

// Reports tell in which one the player is; -1: in none.
COMMON_PARAM("SegmentId", []() -> analytics::EventValue {
  auto* controller = Find<SegmentationController>();
  return controller ? std::int64_t{controller->Current()} : analytics::EventValue("");
})

Task<> SegmentationController::Update() {
  // Copied before asking, because Ask writes its answer into the same field: a forced segment
  // stays the one used in this run, whatever the server says.
  int current = data.LastSegmentId;
  bool mayAsk = analytics::AnalyticsController::IsEnabled() && platform::RequestManager(Address()).HasAddress();
  if (bool isForced = data.IsForced; mayAsk) {
    constexpr int Patience = 1;  // second
    // The one second covers both requests of Ask together, the health check and the query.
    co_await AtMost(Patience, Ask());
    if (!isForced) current = data.LastSegmentId;
  }
  // A segment of 0, which Ask stores when the answer names none, becomes -1 here, while 12 stays
  // 12.
  inUse = current > 0 ? current : -1;
  auto segmentations = Get<SegmentationsDef>().Segmentations;  // what is set may change them
  for (auto& segmentation : segmentations) {
    // At most one group of each segmentation applies, the first with this Id, and only if the
    // segmentation's restriction passes. Several segmentations may apply in one run, in their
    // listed order.
    auto group = std::ranges::find(segmentation.Groups, current, &SegmentationGroupDef::Id);
    if (group != segmentation.Groups.end() && IsPasses(segmentation.Restriction)) group->Apply(gameDef);
  }
}

// False when it says so itself. One that can't be reached is asked all the same.
static Task<bool> IsWell() {
  auto response = co_await Request{.url = Address() + "v1/health-check"}.Send();
  if (response.result != Response::Ok) co_return true;
  try {
    co_return ParseJson(response.body).at("status").as_string() == "Ok";
  } catch (const std::exception&) {
    // Text that isn't JSON, or has no status, doesn't stop the query either; only a readable
    // status other than "Ok" does.
    co_return true;
  }
}

Task<> SegmentationController::Ask() {
  if (!co_await IsWell()) co_return;
  // Without a signed-in user or an advertising id the field is sent as an empty string, so the
  // body keeps its three keys.
  JsonObject who{{"adid", Device::Id()},
                 {"cspid", Get<CloudStateSaver>().User().Id.value_or("")},
                 {"idfa_gps_adid", Get<platform::AdvertisingIdProvider>().GetId().OkOrEmpty()}};
  auto token = platform::ReleaseSetting("Servers.SegmentationKey");
  auto response = co_await Request{.url = Address() + "v1/player_segment/get",
                                   .method = Request::Post,
                                   .headers = {{"accept", "application/json"},
                                               {"Content-Type", "application/json"},
                                               {"Authorization", "Bearer " + token}},
                                   .body = Write(Json(who))}
                      .Send();
  if (response.result != Response::Ok) co_return;  // the last one that was told counts
  try {
    auto answer = ParseJson(response.body);
    // An array or a bare number is valid JSON, too. Throwing sends it the way of unreadable text,
    // so it isn't taken for an answer without a segment.
    if (!answer.is_object()) throw std::runtime_error("expected an object");
    auto* id = FindMember(answer, "segment_id");
    // A missing segment_id means none and gives 0. One that isn't a number throws before the
    // assignment, so the last segment stays and nothing is saved.
    data.LastSegmentId = id ? id->to_number<int>() : 0;
  } catch (const std::exception& error) {
    co_return Console::Important("[Segmentation] The answer can't be read: " + std::string(error.what()));
  }
  data.IsDefined = data.LastSegmentId > 0;
  Get<GameStateController>().Save("Segmentation");
}

}  // namespace state
