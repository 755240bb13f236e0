#pragma once
#include <cstdint>

namespace engine {

// The clocks. They move once a frame; the device's own clock is read when asked.
struct Time {
  static double Now();   // seconds of game time since the start, slowed and stopped by the scale
  static float Delta();  // of this frame, at most 0.1
  static float SmoothDelta();
  static double Real();      // seconds of real time since the start
  static float RealDelta();  // at most 0.1
  static float Scale();      // 0 is a pause
  static void SetScale(float scale);
  static std::int64_t Frame();
  static double SinceBoot();  // counts sleep, too

  static std::int64_t Utc();  // by the device's clock, in seconds
  static double UtcExact();
  static std::int64_t Earliest();  // the day on which the game was built: a clock that shows an earlier one is wrong
  static std::int64_t ToLocal(std::int64_t utc);  // as if the wall clock showed UTC
  static std::int64_t FromLocal(std::int64_t local);

  // For the frame loop and for tests.
  static void Advance(float seconds);
  static void Reset();
  static void SetUtc(double utc);  // from here on the day runs with the frames: for tests and scripts
};

}  // namespace engine
