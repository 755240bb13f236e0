/*
 * Conditions on the clock, the device and a configured number. None keeps its answer: each works
 * it out anew whenever IsPasses is called. The REFLECT after each lists the fields it takes from
 * its definition.
 */
#include "engine/device/window.h"
#include "engine/render/camera.h"
#include "game/foundation/time_provider.h"
#include "game/model/economy/products.h"
#include "game/model/sections.h"
#include "game/model/values.h"

// Conditions that belong to no feature. Times are seconds of UTC, both ends count.
namespace model {
namespace {
std::int64_t Now() { return Get<TimeProvider>().GetUtcTime(); }
}  // namespace

struct TimeRangeRestrictionDef : RestrictionDef {
  std::int64_t Start = 0, End = 0;
  // With Start 100 and End 200 it passes at 100 and at 200, but not at 201. With End before Start
  // it never passes.
  bool IsPasses() const override { return Start <= Now() && Now() <= End; }
};
REFLECT(TimeRangeRestrictionDef, RestrictionDef, Start, End)

struct FromTimeRestrictionDef : RestrictionDef {
  std::int64_t Time = 0;
  bool IsPasses() const override { return Now() >= Time; }
};
REFLECT(FromTimeRestrictionDef, RestrictionDef, Time)

struct PlatformRestrictionDef : RestrictionDef {
  model::Platform Platform{};
  bool IsPasses() const override { return GetPlatform() == Platform; }
};
REFLECT(PlatformRestrictionDef, RestrictionDef, Platform)

struct PlatformIosRestrictionDef : RestrictionDef {
  bool IsPasses() const override { return GetPlatform() == Platform::Ios; }
};
REFLECT(PlatformIosRestrictionDef, RestrictionDef)

struct PlatformAndroidRestrictionDef : RestrictionDef {
  bool IsPasses() const override { return GetPlatform() == Platform::Android; }
};
REFLECT(PlatformAndroidRestrictionDef, RestrictionDef)

struct IsTabletRestrictionDef : RestrictionDef {  // its shorter side has room for a page beside a page
  bool IsPasses() const override {
    auto [width, height] = Screen::Size();
    // Pixels become units of 1/160 inch: 1200 pixels at 320 dpi give 600 and pass, 1080 at 480
    // give 360 and fail. The cast comes first, so integer division cuts nothing off.
    return static_cast<float>(std::min(width, height)) * 160 / Window::Dpi() >= 600;
  }
};
REFLECT(IsTabletRestrictionDef, RestrictionDef)

struct RemoteIntRestrictionDef : RestrictionDef {
  IntValue Variable;
  int Value = 0;
  // Only the exact number passes, not a larger one.
  bool IsPasses() const override { return Read(Variable) == Value; }
};
REFLECT(RemoteIntRestrictionDef, RestrictionDef, Variable, Value)

}  // namespace model
