#pragma once
#include <string>

#include "engine/core/create.h"

// What others ask about the player's subscription. Who sells one answers, by SERVICE(ISubscription, …).
namespace model {

struct ISubscription {
  virtual ~ISubscription() = default;
  virtual bool HasSubscription() const = 0;
  virtual void ShowSubscriptionWindow(const std::string& source) = 0;  // where it was asked for, for reports
};

// Null where none is sold: then nothing needs one.
inline ISubscription* FindSubscription() {
  return static_cast<ISubscription*>(engine::FindService(typeid(ISubscription), false));
}
inline bool HasSubscription() {
  auto* subscription = FindSubscription();
  return subscription && subscription->HasSubscription();
}

}  // namespace model
