/*
 * Checks that registering an owner again cancels its earlier token but no other owner's, and that
 * cancelling all reaches everyone, whatever their handlers do.
 */
#include "game/foundation/cancellation_token_service.h"

#include <gtest/gtest.h>

#include "engine/core/testing.h"

using namespace foundation;

TEST(CancellationTokens, AreCancelledByTheNextOfTheirOwnerOrAllTogether) {
  struct Shop {};
  struct Room {};
  CancellationTokenService service;
  EXPECT_FALSE(service.Get<Shop>().IsCancelled());
  auto first = service.Register<Shop>(), second = service.Register<Shop>(), room = service.Register<Room>();
  EXPECT_TRUE(first.IsCancelled());
  EXPECT_FALSE(second.IsCancelled());

  ExpectLog("no sofa");
  int calls = 0;
  std::vector<Subscription> subscriptions;
  for (auto& token : {second, room})
    subscriptions.push_back(token.OnCancel([&] {
      ++calls;
      // Adds an owner while Cancel is going through them, which would upset the loop if it did not
      // walk a copy. The throw after it is logged and must not keep the other token from its turn.
      service.Register<int>();
      throw std::runtime_error("no sofa");
    }));
  ExpectLog("no sofa");
  service.Cancel();
  EXPECT_EQ(calls, 2);
  EXPECT_TRUE(service.Get<Shop>().IsCancelled() && room.IsCancelled());
}
