/*
 * Runs a handler on a button's click or a property's change and keeps the subscription until
 * Unsubscribe. Clicks ask IsLock each time; changes never do.
 */
#include "game/ui/elements/view_logic.h"

#include "game/foundation/container.h"

namespace ui {

REFLECT(ViewFacade, Component)
REFLECT(UnlockedTag, Component)

bool SubscribeAggregator::IsLock() const {
  // Looked up at each call, so a tutorial that is registered after subscribing still counts; with
  // none, nothing is locked.
  auto* tutorial = isLockable ? Find<ITutorialController>() : nullptr;
  return tutorial && tutorial->Leads;
}

void SubscribeAggregator::ListenEvent(Button& button, std::function<void()> handler, bool invokeAfterSubscribe) {
  auto click = [this, from = Ref<Button>(button), handler = std::move(handler)] {
    if (!IsLock() || (from && from->Get<UnlockedTag>())) handler();
  };
  subscriptions.push_back(button.Clicked.Subscribe(click));
  if (invokeAfterSubscribe) click();
}

void SubscribeAggregator::ListenEvent(AnyProperty& property, std::function<void()> handler, bool invokeAfterSubscribe) {
  subscriptions.push_back(property.OnChange.Subscribe(handler));
  if (invokeAfterSubscribe) handler();
}

}  // namespace ui
