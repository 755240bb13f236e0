/*
 * Keeps a view in step with the player's gold, a cooldown and two variables. Live waits until the
 * player's data is in the container, begins the resource animation, shows Kinds and then changes
 * the variables every second. OnUpdate copies gold and tea into the model, and takes an active
 * Kinds as the sign that there is data to read. Midnight works apart from this and points a
 * countdown at the end of the day.
 */
#include "engine/async/waits.h"
#include "engine/ui/text.h"
#include "game/analytics/resources.h"
#include "game/binding/binding.h"
#include "game/foundation/events_manager.h"
#include "game/foundation/time_provider.h"
#include "game/model/economy/cooldowns.h"
#include "game/model/economy/resources.h"
#include "game/model/variables.h"
#include "game/platform/localized_views.h"

// What in a view follows the player: his variables, his language, what he has and has done.
namespace gallery {
namespace {

struct TipGiven : IEvent {
  int Amount = 25;
};
REFLECT(TipGiven, IEvent, Amount)

struct PlayerModel : Context {
  Property<int> Gold;  // as a counter shows it: without what is still in the air
  Property<bool> HasTea{true};
  void GiveTip() {
    // The amount comes from a default TipGiven, so the gold added and the event sent both say 25.
    // The gold goes in first, so whoever hears the event finds it there.
    Get<model::ResourcesController>().Add(model::ResourceType::Gold, TipGiven().Amount,
                                          model::ResourceChangedReason::None);
    Emit(TipGiven());
  }
};
REFLECT(PlayerModel, Context, Gold, HasTea, GiveTip)

struct PlayerPage : DataContext {
  Ref<Node> Kinds;  // shown once there is a player

  void OnWake() override { Context = model; }
  void OnStart() override { Run(Live()); }
  void OnDestroy() override {
    // Ends what Live began; there may be no controller yet if the page closes early.
    if (auto* resources = Container::Find<model::ResourcesController>()) resources->EndAnimation();
  }
  void OnUpdate() override {
    if (!Kinds->IsActive()) return;
    auto& gold = Container::Get<model::ResourcesData>().Get(model::ResourceType::Gold);
    // With 125 gold, 25 of it unapplied, the counter shows 100.
    model->Gold = gold.Amount - gold.UnappliedAmount;
    model->HasTea = Container::Get<model::CooldownsController>().IsUnlocked("GalleryTea");
  }

private:
  std::shared_ptr<PlayerModel> model = std::make_shared<PlayerModel>();

  Task<> Live() {
    co_await Until([] { return Container::Find<model::VariablesData>() != nullptr; });
    Container::Get<model::ResourcesController>().BeginAnimation();
    Kinds->SetActive(true);
    auto& variables = Container::Get<model::VariablesController>();
    // The delay stands in the loop's step, so the first values are set at once. Lamp and weather
    // together repeat every 6 seconds.
    for (int second = 0;; ++second, co_await Delay(1)) {
      variables.SetVariable("GalleryLamp", std::to_string(second % 2));
      variables.SetVariable("GalleryWeather", std::array{"Sun", "Rain", "Snow"}[second % 3]);
    }
  }
};
REFLECT(PlayerPage, DataContext, Kinds)

// Until midnight, as code shows it.
struct Midnight : Component {
  void OnStart() override {
    auto* left = Get<platform::LocalizedTimeToEventElement>();
    // Whole days so far plus one give the next midnight in UTC: at 100000 the division gives 1, so
    // the end is 2 * 86400 = 172800. At midnight itself a full day is left.
    left->timeToEnd = (Container::Get<TimeProvider>().GetUtcTime() / 86400 + 1) * 86400;
    told = left->Updated.Subscribe([this](const std::string& text) { Get<Text>()->Value = text; });
    // Comes after the subscription, so that a text sent by this update is not missed.
    left->ForceUpdate();
  }

private:
  Subscription told;
};
REFLECT(Midnight, Component)

}  // namespace
}  // namespace gallery
