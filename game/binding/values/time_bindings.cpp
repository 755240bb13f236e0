/*
 * Bound moments are compared with a clock, and bound lengths are written out as they are.
 * CountdownBinding looks at the clock each frame but calls its subclass's Write only when the
 * whole seconds left have changed, and a subclass can put another clock in place through Clock.
 * ActivateAfterEventBinding polls in a task of its own, and FillAmountDurationBinding works out
 * its share each frame. The bindings for lengths write when their value changes, and the localized
 * ones also when the language does.
 */
#include "engine/async/waits.h"
#include "engine/core/format.h"
#include "engine/core/time.h"
#include "engine/motion/animator.h"
#include "engine/scene/callbacks.h"
#include "engine/ui/text.h"
#include "game/binding/values/seconds_binding.h"
#include "game/binding/values/words.h"
#include "game/foundation/container.h"
#include "game/foundation/time_provider.h"
#include "game/platform/localization.h"

// Moments and lengths of time. Moments are UTC by the game's clock, in seconds, but for those of ScaledTimerBinding.
namespace binding {

REFLECT(SecondsBinding, PropertyBinding)

namespace {

std::int64_t Now() {
  auto* clock = Find<TimeProvider>();
  // The engine's time stands in only where no TimeProvider is found.
  return clock ? clock->GetUtcTime() : Time::Utc();
}
// The fraction is cut off: 90.9 becomes 90.
std::int64_t Seconds(const AnyProperty& property) { return static_cast<std::int64_t>(property.GetNumber()); }

}  // namespace

// ---- how long it is until then ----

struct CountdownBinding : SecondsBinding {
  void OnUpdate() override { Tick(); }

protected:
  virtual std::string Write(std::int64_t remaining) const = 0;
  virtual std::int64_t Clock() const { return Now(); }
  void OnChange() override {
    // The seconds left are never negative, so -1 matches none of them and Tick has to write, even
    // if the number is the same as before.
    shown = -1;
    Tick();
  }

private:
  std::int64_t shown = -1;
  void Tick() {
    if (!property) return;
    // A moment that has passed gives 0, so the text stops there.
    std::int64_t remaining = std::max<std::int64_t>(0, Seconds(*property) - Clock());
    // For the moment 1000, the clock at 940 writes 60, the other frames of that second write
    // nothing, and 941 writes 59.
    if (std::exchange(shown, remaining) != remaining) Own<Text>().Value = Write(remaining);
  }
};
REFLECT(CountdownBinding, SecondsBinding)

struct TimeToEventBinding : CountdownBinding {
  // What stands in single quotes is printed as it is, so 3725 seconds become 01:02:05.
  std::string Format = "hh':'mm':'ss";

protected:
  std::string Write(std::int64_t remaining) const override { return FormatDuration(remaining, Format); }
};
REFLECT(TimeToEventBinding, CountdownBinding, Format)

struct MinutesFormat {
  int MinMinutes = 0;
  std::string Format;
};
REFLECT(MinutesFormat, void, MinMinutes, Format)

struct MultiFormatTimeToEventBinding : CountdownBinding {
  std::vector<MinutesFormat> Formats;  // the one with the most minutes that are left

protected:
  std::string Write(std::int64_t remaining) const override {
    const MinutesFormat* best = nullptr;
    // With formats from 0, 60 and 1440 minutes, 7200 seconds take the one from 60. Of equal ones
    // the first stays. The factor 60ll makes the product 64 bits wide.
    for (auto& format : Formats)
      if (remaining >= format.MinMinutes * 60ll && (!best || format.MinMinutes > best->MinMinutes)) best = &format;
    // A format with MinMinutes 0 keeps this from happening, as the time left never falls below
    // zero.
    if (!best) throw std::runtime_error("It has no format for " + std::to_string(remaining) + " seconds");
    return FormatDuration(remaining, best->Format);
  }
};
REFLECT(MultiFormatTimeToEventBinding, CountdownBinding, Formats)

struct LocalizedTimeToEventBinding : CountdownBinding {
  std::string Format = "{0}";
  bool LocalizeFormat = false;  // it is the key of a text
  platform::TimeFormat TimeFormat = platform::TimeFormat::DHs_HHMMSSc;

protected:
  void Bind() override {
    CountdownBinding::Bind();
    // OnChange forgets the shown seconds, so a new language shows at once, even within the same
    // second.
    FollowWords(subscriptions, [this] { OnChange(); });
  }
  std::string Write(std::int64_t remaining) const override {
    return engine::Format(LocalizeFormat ? platform::Localize(Format) : Format,
                          platform::LocalizeDuration(remaining, TimeFormat));
  }
};
REFLECT(LocalizedTimeToEventBinding, CountdownBinding, Format, LocalizeFormat, TimeFormat)

// Counts down to a moment of game time.
struct ScaledTimerBinding : CountdownBinding {
  std::string Format = "{0}", TimeSpanFormat = "m'м 's'с'";

protected:
  // The property must hold a moment on this same clock, not a UTC one.
  std::int64_t Clock() const override { return static_cast<std::int64_t>(Time::Now()); }
  std::string Write(std::int64_t remaining) const override {
    return engine::Format(Format, FormatDuration(remaining, TimeSpanFormat));
  }
};
REFLECT(ScaledTimerBinding, CountdownBinding, Format, TimeSpanFormat)

struct ActivateAfterEventBinding : SecondsBinding {
  bool Invert = false;

protected:
  void Unbind() override {
    SecondsBinding::Unbind();
    // Watch reads the property in each round, so it must not go on once the binding is undone.
    watch.Stop();
  }
  void OnChange() override {
    // The old loop ends before the new one starts, so that two never set the object's state
    // against each other.
    watch.Stop();
    if (property) watch = Watch();
  }

private:
  Task<> watch;
  Task<> Watch() {  // also while its object is hidden: else it could never come back
    for (;;) {
      // The moment itself doesn't count as after: for 100 the object is still off at 100 and on at
      // 101. Invert swaps the two.
      Object().SetActive((Now() > Seconds(*property)) != Invert);
      co_await DelayReal(.2);
    }
  }
};
REFLECT(ActivateAfterEventBinding, SecondsBinding, Invert)

// ---- how long something takes ----

struct TimeSpanBinding : SecondsBinding {
  std::string Format = "mm':'ss";
  void OnChange() override {
    if (property) Own<Text>().Value = FormatDuration(Seconds(*property), Format);
  }
};
REFLECT(TimeSpanBinding, SecondsBinding, Format)

struct TotalTimeBinding : SecondsBinding {
  enum TotalTimeType { Minutes = 0, HoursMinutes = 1, DaysHoursMinutes = 2 };
  TotalTimeType Type = Minutes;
  std::string Format = "{0}m";
  void OnChange() override {
    if (!property) return;
    // Seconds are cut off: 93784 of them are 1563 minutes or 26 hours. The three types then give
    // 1563, or 26 and 3, or 1, 2 and 3.
    auto minutes = Seconds(*property) / 60, hours = minutes / 60;
    auto& text = Own<Text>().Value;
    // Format has to suit Type, since only as many values are passed as that type has parts.
    if (Type == Minutes) text = engine::Format(Format, minutes);
    else if (Type == HoursMinutes) text = engine::Format(Format, hours, minutes % 60);
    else text = engine::Format(Format, hours / 24, hours % 24, minutes % 60);
  }
};
REFLECT_ENUM(TotalTimeBinding::TotalTimeType, Minutes, HoursMinutes, DaysHoursMinutes)
REFLECT(TotalTimeBinding, SecondsBinding, Type, Format)

// So many whole minutes, hours or days, in words.
struct LocalizedTimeBinding : SecondsBinding {
  enum TimeType { Minutes = 0, Hours = 1, Days = 2 };
  TimeType Type = Minutes;
  std::string Key;  // of a text with a place for the number

protected:
  void Bind() override {
    SecondsBinding::Bind();
    FollowWords(subscriptions, [this] { OnChange(); });
  }
  void OnChange() override {
    // Type is the index, so the order must be that of TimeType. The rest is cut off: 7199 seconds
    // in Hours give 1.
    constexpr int Lengths[] = {60, 3600, 86400};
    if (property) Own<Text>().Value = engine::Format(platform::Localize(Key), Seconds(*property) / Lengths[Type]);
  }
};
REFLECT_ENUM(LocalizedTimeBinding::TimeType, Minutes, Hours, Days)
REFLECT(LocalizedTimeBinding, SecondsBinding, Type, Key)

// For the last seconds of something.
struct AnimatorScaledTimerBinding : SecondsBinding {
  std::string animatorParameter;
  int timeThreshold = 0;
  void OnChange() override {
    if (!property) return;
    auto left = Seconds(*property);
    // The value is the time left, not a moment, as no clock is read here. A threshold of 10 sets
    // the parameter from 9 down to 1 and clears it at 0.
    Own<Animator>().Set(animatorParameter, left > 0 && left < timeThreshold);
  }
};
REFLECT(AnimatorScaledTimerBinding, SecondsBinding, animatorParameter, timeThreshold)

// A bar that fills from one moment to another.
struct FillAmountDurationBinding : BaseBinding {
  std::string StartPath, EndPath;
  void OnUpdate() override {
    if (!start || !end) return;
    auto now = Now();
    // When the clock shows a new second, the real time is noted, so that the part of a second
    // since then can be added: 0.4 seconds after it turned to 105, exact is 105.4. The limit of 1
    // keeps the bar from running ahead of a clock that stands still.
    if (std::exchange(second, now) != now) since = Time::Real();
    double exact = static_cast<double>(now) + std::min(1., Time::Real() - since);  // the clock has whole seconds
    double from = start->GetNumber(), length = end->GetNumber() - from;
    // From 100 to 110, a time of 105.4 fills 0.54. A length of zero or less counts as full, which
    // also avoids dividing by zero.
    Own<Image>().Amount = length > 0 ? static_cast<float>(std::clamp((exact - from) / length, 0., 1.)) : 1;
  }

protected:
  void Bind() override {
    // Neither property is followed, because OnUpdate reads both each frame.
    start = FindProperty(StartPath);
    end = FindProperty(EndPath);
  }
  void Unbind() override { start = end = nullptr; }

private:
  std::shared_ptr<AnyProperty> start, end;
  std::int64_t second = 0;
  double since = 0;
};
REFLECT(FillAmountDurationBinding, BaseBinding, StartPath, EndPath)

}  // namespace binding
