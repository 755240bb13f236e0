/*
 * Changes a model's values once a second, so that the views bound to them have something to show.
 * The page makes the model with itself, hands it over as context on waking and starts an endless
 * task on start. That task derives most values from a running count of seconds.
 */
#include "engine/async/waits.h"
#include "engine/core/time.h"
#include "game/binding/binding.h"
#include "game/foundation/container.h"
#include "game/platform/localization.h"

namespace gallery {
namespace {

enum class Weather { Sun, Rain, Snow };
REFLECT_ENUM(Weather, Sun, Rain, Snow)

struct ValuesModel : Context {
  Property<int> Drops{12}, Most{100}, Length{93784};
  Property<bool> IsLit, IsSpinning;
  Property<std::string> Icon{"star"}, Language;
  // The enum needs its full name here, because the member hides it inside the class.
  Property<gallery::Weather> Weather;
  Property<int> Sector{-1};
  Property<std::int64_t> Since, Until, Tomorrow;
  Property<Color> Paint{Color(1, .55f, .17f)};
  // Adds 17 but stops at Most, and a full count starts again: 12, 29, 46, 63, 80, 97, 100, 0.
  void AddDrops() { Drops = Drops >= Most ? 0 : std::min(Most.Value(), Drops + 17); }
  void Spin() {
    // Steps of 3 around 8 sectors visit each one before any repeats: from -1 to 2, 5, 0, 3, 6, 1,
    // 4, 7.
    if (!IsSpinning) Sector = (Sector + 3) % 8;
  }
};
REFLECT(ValuesModel, Context, Drops, Most, Length, IsLit, IsSpinning, Icon, Language, Weather, Sector, Since, Until,
        Tomorrow, Paint, AddDrops, Spin)

// A model that does something each second, so that there is always something to see.
struct ValuesPage : DataContext {
  void OnWake() override { Context = model; }
  void OnStart() override { Run(Live()); }

private:
  std::shared_ptr<ValuesModel> model = std::make_shared<ValuesModel>();

  Task<> Live() {
    static constexpr const char* icons[] = {"star", "gift", "lantern", "trophy", "chest"};
    static constexpr Color paints[] = {{1, .55f, .17f}, {.11f, .7f, .67f}, {.49f, .35f, .86f}, {.93f, .29f, .45f}};
    auto* words = Find<platform::LocalizationService>();
    model->Tomorrow = Time::Utc() + 93784;
    for (int second = 0;; ++second) {
      if (second % 10 == 0) {
        model->Since = Time::Utc();
        model->Until = Time::Utc() + 10;
        model->Spin();
      }
      model->IsLit = second % 2 == 0;
      // The lists differ in length, so the mixture keeps changing: second 7 gives lantern, Rain
      // and the fourth paint.
      model->Icon = icons[second % std::size(icons)];
      model->Weather = static_cast<gallery::Weather>(second % 3);
      model->Paint = paints[second % std::size(paints)];
      if (second % 2 == 1) model->AddDrops();
      if (words) {
        auto& all = words->SupportedLanguages();
        words->SetLanguage(all[second % all.size()]);
        model->Language = EnumName(words->CurrentLanguage());
      }
      co_await Delay(1);
    }
  }
};
REFLECT(ValuesPage, DataContext)

}  // namespace
}  // namespace gallery
