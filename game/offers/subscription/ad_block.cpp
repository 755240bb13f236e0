/*
 * Decides whether ads are blocked because of store purchases. The time of the last applied product
 * is saved, and Update works out one flag from it, from the configured duration and from the list
 * of purchases. The flag is worked out at creation, after a product is applied and when the
 * application comes back from a pause; the restriction just reads it.
 */
#include "game/foundation/application_event_provider.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/model/economy/purchases.h"
#include "game/model/restrictions.h"
#include "game/model/sections.h"

// Whoever has paid for something sees no ads for a while.
namespace offers {

struct InAppAdBlockDef {
  int AdBlockingDuration = 0;  // seconds
};
REFLECT(InAppAdBlockDef, void, AdBlockingDuration)
SECTION(InAppAdBlockDef, "InAppAdBlock")

struct InAppAdBlockData {
  std::int64_t LastPurchaseTime = 0;  // 0: never
};
REFLECT(InAppAdBlockData, void, LastPurchaseTime)
SAVED_SECTION(InAppAdBlockData, "InAppAdBlock")

class InAppAdBlockController {
public:
  InAppAdBlockController(InAppAdBlockDef& def, InAppAdBlockData& data, model::InAppsController& inApps,
                         model::GameRewardApplier& applier, TimeProvider& time, ApplicationEventProvider& application)
      : def(def), data(data), inApps(inApps), time(time) {
    purchased = applier.InAppProductApplied.Subscribe([this](bool) {  // also what the store tells late
      // The time has to be stored before Update, which reads it.
      this->data.LastPurchaseTime = this->time.GetUtcTime();
      Update();
    });
    paused = application.ApplicationPaused.Subscribe([this](bool isPaused) {
      if (!isPaused) Update();
    });
    Update();
  }
  bool IsAdBlocked() const { return isAdBlocked; }

private:
  // Not while somebody plays: ads don't come in the middle of something.
  void Update() {
    // One purchase with this period blocks ads whatever the time is.
    bool isForGood = std::ranges::any_of(
        inApps.GetPurchases(), [](auto& purchase) { return purchase.Period == model::PurchasePeriod::BeforeUpdate; });
    // With a duration of 3600 and a purchase at 1000000, ads are blocked up to 1003599 and free
    // from 1003600 on. A duration of 0 blocks nothing.
    isAdBlocked = isForGood || time.GetUtcTime() < data.LastPurchaseTime + def.AdBlockingDuration;
  }
  InAppAdBlockDef& def;
  InAppAdBlockData& data;
  model::InAppsController& inApps;
  TimeProvider& time;
  Subscription purchased, paused;
  // Kept between updates, so a block that runs out during play holds until the next Update.
  bool isAdBlocked = false;
};
SERVICE(InAppAdBlockController)
AT(Init, Before("Model"), "InAppAdBlock", [] { Get<InAppAdBlockController>(); })

struct IsAdNotBlockedByInAppRestrictionDef : model::RestrictionDef {
  bool IsPasses() const override { return !Get<InAppAdBlockController>().IsAdBlocked(); }
};
REFLECT(IsAdNotBlockedByInAppRestrictionDef, model::RestrictionDef)

}  // namespace offers
