#include "game/events/battle_pass/battle_pass.h"
#include "game/foundation/key_value_storage.h"
#include "game/foundation/moments.h"
#include "game/foundation/time_provider.h"
#include "game/live_events/events_controller.h"
#include "game/meta/launch/launch_picture.h"
#include "game/platform/asset_loading.h"

// The launch screen paints the picture of the season that is on, from its first day; until then that of the one before.
namespace events {
namespace {

constexpr auto Current = "BattlePassBackground_CurrentImage", Previous = "BattlePassBackground_PreviousImage",
               Time = "BattlePassBackground_CurrentImageTime";

std::int64_t GetCurrentImageTime() { return static_cast<std::int64_t>(KeyValueStorage().GetDouble(Time).value_or(0)); }

// Seasons that begin for each player at another time leave none.
void SaveBackground(const live_events::EventRecordDef& record) {
  auto* pass = dynamic_cast<const BattlePassEventDef*>(record.Event.get());
  auto* schedule = dynamic_cast<const live_events::IScheduleWithStart*>(record.Schedule.get());
  auto start = schedule ? schedule->GetStartTime() : std::nullopt;
  KeyValueStorage kept;
  auto current = kept.GetString(Current).value_or("");
  bool isWaiting = GetCurrentImageTime() > Get<TimeProvider>().GetUtcTime();  // one that hasn't begun stays
  if (!pass || pass->Background.empty() || pass->Background == current || !start || *start <= GetCurrentImageTime() ||
      isWaiting)
    return;
  kept.SetString(Previous, current);
  kept.SetString(Current, pass->Background);
  kept.SetDouble(Time, static_cast<double>(*start));
}

std::string BackgroundNow() {
  bool hasBegun = Container::Get<TimeProvider>().GetUtcTime() >= GetCurrentImageTime();
  return KeyValueStorage().GetString(hasBegun ? Current : Previous).value_or("");
}
[[maybe_unused]] const auto known = meta::LaunchPictureOfSeason::Get = &BackgroundNow;

}  // namespace

void SaveBackgrounds() {
  for (auto& record : Get<live_events::EventsController>().GetRecordsOfType("BattlePassEventDef"))
    SaveBackground(*record);
  std::vector<std::string> pictures;  // the next start shows one before it can fetch any
  for (auto* name : {Current, Previous})
    if (auto picture = KeyValueStorage().GetString(name).value_or(""); !picture.empty()) pictures.push_back(picture);
  Get<platform::LoadAddressablesQueueManager>().AddLoadRemoteToQueue(std::move(pictures));
}
AT(Init, After("Events"), "BattlePassBackground", SaveBackgrounds)

}  // namespace events
