/*
 * Compares three providers, without a given time, with a valid one and with a mistaken one, after
 * a synchronisation and a changed device clock.
 */
#include "game/foundation/time_provider.h"

#include <gtest/gtest.h>

#include "engine/core/testing.h"
#include "engine/core/time.h"

using namespace foundation;

TEST(TimeProviders, GoOnByThemselvesFromTheLastSynchronisation) {
  Time::SetUtc(1'600'000'000);
  ExpectLog("\"tomorrow\" is no time");
  TimeProvider time, specific("2021-03-22/07:00:00"), mistaken("tomorrow");
  EXPECT_EQ(time.GetUtcTime(), 1'600'000'000);
  // The number needs more than 32 bits.
  for (auto* each : {&time, &specific, &mistaken}) each->SyncTime(5'000'000'000);
  Time::Advance(60);
  Time::SetUtc(7);  // somebody changes the clock of the device
  EXPECT_EQ(time.GetUtcTime(), 5'000'000'060);
  EXPECT_EQ(mistaken.GetUtcTime(), 5'000'000'060);
  // The given time is 1616396400; the synchronisation is ignored, but the 60 seconds count.
  EXPECT_EQ(specific.GetUtcTime(), 1'616'396'460);
  Time::Reset();
}
