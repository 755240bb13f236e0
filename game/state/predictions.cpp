/*
 * Fetches events about the player from a server and passes them to analytics. Ask runs at Init and
 * on each return from a pause. Execute goes by three numbers kept in its own storage: the install
 * time opens the period for asking, the last answered try spaces the tries, and the completed mark
 * ends them for good.
 */
#include "engine/device/device.h"
#include "game/analytics/analytics.h"
#include "game/foundation/application_event_provider.h"
#include "game/foundation/key_value_storage.h"
#include "game/foundation/moments.h"
#include "game/foundation/time_provider.h"
#include "game/platform/release_settings.h"
#include "game/platform/request_manager.h"

// Some days after the first start a server may know what kind of player this will be. Those who attribute players are
// told, once. Its address stands in the setting "Servers.Predictions"; without one nobody is asked.
namespace state {

struct PredictionsDef {  // in seconds, but for the last
  int StartDelay = 0, RetryDuration = 0, RetryDelay = 0, NumAttempts = 0;
};
REFLECT(PredictionsDef, void, StartDelay, RetryDuration, RetryDelay, NumAttempts)
SECTION(PredictionsDef, "Predictions")

struct ServerEventParameters {
  float value = 0, total_ltv = 0;
};
REFLECT(ServerEventParameters, void, value, total_ltv)
struct ServerEvent {
  std::string token, name;
  ServerEventParameters parameters;
};
REFLECT(ServerEvent, void, token, name, parameters)
struct ServerResponse {
  int status = 0;  // 1: there are some
  std::vector<ServerEvent> events;
};
REFLECT(ServerResponse, void, status, events)

struct PredictionEvent {
  float Value = 0, TotalLtv = 0;
};
REFLECT(PredictionEvent, void, Value, TotalLtv)

class PredictionsController {
public:
  explicit PredictionsController(ApplicationEventProvider& application) {
    back = application.ApplicationPaused.Subscribe([this](bool isPaused) {
      if (!isPaused) Ask();
    });
  }
  void Ask() {
    // A run that still waits for the server is left alone, so a short pause can't start a second
    // one that sends the same events again.
    if (asking.IsOver()) asking = Execute();
  }

private:
  Task<> Execute() {
    platform::RequestManager server(platform::ReleaseSetting("Servers.Predictions"));
    auto& def = Get<PredictionsDef>();
    int now = static_cast<int>(Get<TimeProvider>().GetUtcTime());
    if (!analytics::AnalyticsController::IsEnabled()) co_return;
    if (!server.HasAddress() || kept.GetInt("IsCompleted") == 1) co_return;
    auto installed = kept.GetInt("InstallTime"), last = kept.GetInt("LastRetryTime");
    // The delay counts from the first run that gets this far, with analytics enabled and an
    // address set. That run only notes the time, so even a StartDelay of 0 asks no earlier than
    // the next Ask.
    if (!installed) {
      kept.SetInt("InstallTime", now);
      co_return;
    }
    // With an install time of 1000, StartDelay 100, RetryDuration 50 and RetryDelay 20, asking is
    // possible from 1100 to 1150; after an answered try at 1110 the next one comes at 1130 at the
    // earliest.
    if (now < *installed + def.StartDelay || (last && now < *last + def.RetryDelay)) co_return;
    if (now > *installed + def.StartDelay + def.RetryDuration) {
      kept.SetInt("IsCompleted", 1);
      co_return;
    }
    for (int attempt = 0; attempt < def.NumAttempts; ++attempt) {
      auto result = co_await server.SendAsync<ServerResponse>(
          "events", {{"adid", Device::Id()}, {"bundleId", Device::ApplicationId()}});
      // A try without a response is repeated at once and leaves LastRetryTime alone, so when all
      // of them fail the next Ask needn't wait for RetryDelay.
      if (!result.Response) continue;
      kept.SetInt("LastRetryTime", now);
      // Any other status leaves IsCompleted unset, so the server is asked again after RetryDelay
      // while the period lasts.
      if (result.Response->status != 1) co_return;
      for (auto& event : result.Response->events)
        analytics::Send(PredictionEvent{event.parameters.value, event.parameters.total_ltv},
                        {.Id = event.name, .Attribution = {.Token = event.token}});
      co_return void(kept.SetInt("IsCompleted", 1));
    }
  }
  KeyValueStorage kept{"Predictions"};
  Subscription back;
  Task<> asking;
};
SERVICE(PredictionsController)
AT(Init, After("RemoteState"), "Predictions", [] { Get<PredictionsController>().Ask(); })

}  // namespace state
