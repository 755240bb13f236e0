/*
 * Adds cheats that open the roulette and the subscription window, and two that write the
 * subscription flag. The latter change only the player's data: neither the store nor
 * SubscriptionController takes part.
 */
#include "game/foundation/cheats.h"

#include "game/offers/gifts/roulette_window.h"
#include "game/offers/subscription/subscription.h"

namespace offers {
namespace {

CHEATS("UI", {"ShowRouletteWindow", [] { ui::Make<RouletteWindow>()->SetActive(true); }, true})
CHEATS("UI",
       {"OpenSubscriptionWindow", [] { Get<SubscriptionController>().ShowSubscriptionWindow("CheatWindow"); }, true})
CHEATS("DEV", {"SetSubscribe True", [] { Get<SubscriptionData>().HasSubscription = true; }, true},
       {std::string("No Ads subscription is ") + (Get<SubscriptionData>().HasSubscription ? "True" : "False"),
        [] {
          // A reference, so that the flip reaches the data itself.
          auto& has = Get<SubscriptionData>().HasSubscription;
          has = !has;
        },
        true})

}  // namespace
}  // namespace offers
