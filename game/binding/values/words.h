#pragma once
#include "engine/core/event.h"

namespace binding {

// Calls it when the language changes, and with it how numbers are written.
void FollowWords(std::vector<engine::Subscription>& subscriptions, const std::function<void()>& call);

}  // namespace binding
