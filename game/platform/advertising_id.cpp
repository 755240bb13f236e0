/*
 * Takes over the id that the device setting holds, keeps the best one in its own storage and
 * passes it to the cloud saver on connecting.
 */
#include "game/platform/advertising_id.h"

#include "game/foundation/key_value_storage.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/restrictions.h"
#include "game/state/account/cloud_state_saver.h"

namespace platform {

SERVICE(AdvertisingIdProvider)

static KeyValueStorage Kept() { return KeyValueStorage("CachingAdvertisingIdProvider"); }

Idfa AdvertisingIdProvider::GetId() const { return {IsAllowed ? Kept().GetString("cachedIdfa").value_or("") : ""}; }

void AdvertisingIdProvider::RefreshId() {
  Idfa told{KeyValueStorage("Device").GetString("AdvertisingId").value_or("")}, known = GetId();
  // Quality decides: a blocked id (1) doesn't replace a known usable one (2), but another usable
  // one does, since 2 is not below 2.
  if (told.Value == known.Value || told.Quality() < known.Quality()) return;
  Kept().SetString("cachedIdfa", told.Value);
  IdChanged();
}

AT(Connect, After("Consent"), "AdvertisingId", [] {
  auto& provider = Get<AdvertisingIdProvider>();
  provider.RefreshId();
  // Read only after the refresh, so that a new id goes out at once; a blocked one is sent as
  // empty.
  Get<state::CloudStateSaver>().SetIdfa(provider.GetId().OkOrEmpty());
})

// Which advertisement has brought the player here. Where nobody knows, it is none of them.
struct AttributionTrackerRestrictionDef : model::RestrictionDef {
  std::vector<std::string> Trackers;
  bool IsPasses() const override {
    auto tracker = KeyValueStorage("Attribution").GetString("Tracker");
    return tracker && std::ranges::find(Trackers, *tracker) != Trackers.end();
  }
};
REFLECT(AttributionTrackerRestrictionDef, model::RestrictionDef, Trackers)

}  // namespace platform
