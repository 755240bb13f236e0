#include "game/analytics/analytics.h"
#include "game/foundation/moments.h"
#include "game/state/player_controller.h"
#include "game/state/player_data.h"

// Who has played for an hour and a half within the second half of his first day is told of, once.
namespace state {

struct InGameTimeTargetData {
  bool IsTracked = false;
};
REFLECT(InGameTimeTargetData, void, IsTracked)
SAVED_SECTION(InGameTimeTargetData, "InGameTimeTarget")

struct InGameTimeTarget90Event {};
REFLECT(InGameTimeTarget90Event, void)

static void Update() {
  constexpr int Enough = 90 * 60, HalfADay = 12 * 3600;
  auto& isTracked = Get<InGameTimeTargetData>().IsTracked;
  int age = Get<PlayerController>().GetTimeFromFirstLaunch();
  if (isTracked || age < HalfADay || age >= 2 * HalfADay || Get<PlayerData>().TotalGameDuration < Enough) return;
  analytics::Send(InGameTimeTarget90Event{});
  isTracked = true;
  Get<GameStateController>().Save("InGameTimeTarget");
}
AT(Init, "PlayTimeTarget", [] {
  Get<PlayerController>().SessionStarted.Always(Update);
  Update();
})
AT(QuitCore, "PlayTimeTarget", Update)

}  // namespace state
