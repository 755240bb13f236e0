/*
 * Brings to life a handful of small view parts. SmallPage changes one model in an endless loop:
 * each round flips the light, moves the weather on and calls a star by event, and every fourth
 * round loads all icons again to fill a progress bar. Apart from that, Letters answers whatever
 * path a view binds to, and Bead and Compass move their own nodes frame by frame.
 */
#include "engine/assets/catalogue.h"
#include "engine/core/time.h"
#include "game/binding/lists/collection_binding.h"
#include "game/binding/model_context.h"
#include "game/binding/values/line.h"
#include "game/foundation/events_manager.h"
#include "game/foundation/scene_utils.h"
#include "game/platform/acquisition_assets.h"

// Small things that few views need.
namespace gallery {
namespace {

struct Tab : Context {
  std::string Icon;
  Event<> Clicked;
  explicit Tab(std::string icon = {}) : Icon(std::move(icon)) {}
  void OnClick() { Clicked(); }
};
REFLECT(Tab, Context, Icon, OnClick)

// Says to one of three stars that it is its turn.
struct StarCalled : IEvent {
  std::string TargetId;
};
REFLECT(StarCalled, IEvent, TargetId)

struct SmallModel : Context {
  Collection<Tab> Tabs{true};
  Property<bool> IsLit;
  Property<std::string> Weather{"Sun"};
  Property<float> Progress;
  Property<int> Loaded;
  SmallModel() {
    for (auto* icon : {"paint", "star", "gift", "trophy"}) {
      auto tab = std::make_shared<Tab>(icon);
      // The index is taken before the tab is added, so the count so far is the tab's own place: 0
      // for paint, 3 for trophy.
      tab->Clicked.Always([this, index = Tabs.Count()] { Tabs.SelectItem(index); });
      Tabs.Add(std::move(tab));
    }
  }
};
REFLECT(SmallModel, Context, Tabs, IsLit, Weather, Progress, Loaded)

struct SmallPage : DataContext {
  void OnWake() override { Context = model; }
  void OnStart() override { Run(Live()); }

private:
  std::shared_ptr<SmallModel> model = std::make_shared<SmallModel>();
  // Fetched while the page is being constructed, so the container must be able to give it by then.
  platform::AcquisitionAssets& assets = Container::Get<platform::AcquisitionAssets>();

  Task<> Live() {
    std::vector<std::string> icons;
    for (auto& file : Catalogue::OfKind("sprite"))
      if (file.key.starts_with("Icons/")) icons.push_back(file.key);
    for (int second = 0;; ++second) {
      model->IsLit = second % 2 == 1;
      model->Weather = std::array{"Sun", "Rain", "Snow"}[second % 3];
      // The ids go Star.0, Star.1, Star.2 and round again; a star answers only if its id is
      // written just so.
      Emit(StarCalled{.TargetId = "Star." + std::to_string(second % 3)});
      // The first round loads too, as 0 % 4 is 0. The bar and the assets are cleared before each
      // load, so it begins anew. The loop waits for the load to end, and light, weather and stars
      // wait with it.
      if (second % 4 == 0) {
        model->Progress = 0;
        assets.ClearAll();
        co_await assets.LoadAssets<Sprite>(icons, [this](float part) { model->Progress = part; });
        // Set after the load has ended, to the number of icons asked for.
        model->Loaded = static_cast<int>(icons.size());
      }
      co_await Delay(1);
    }
  }
};
REFLECT(SmallPage, DataContext)

// Knows each word that a view asks for: how many letters it has.
struct Letters : binding::IModelContextProvider {
  std::shared_ptr<binding::AnyProperty> GetProperty(std::string_view path) override {
    // No path is unknown here, and each call makes a new property. Dots count as well: "Home.Tea"
    // gives 8.
    return std::make_shared<Property<int>>(static_cast<int>(path.size()));
  }
};
struct LettersContext : binding::ModelDataContext {
  void OnWake() override { SetContext(std::make_shared<Letters>()); }
};
REFLECT(LettersContext, binding::ModelDataContext)

// A bead on a line, to and fro.
struct Bead : Component {
  Ref<binding::Line> Line;
  void OnUpdate() override {
    // The sine runs from -1 to 1, so the part of the line runs from 0 to 1 and stays on it.
    // Doubling the time makes one way there and back last pi seconds, about 3.1.
    if (Line) Object().SetPosition(Line->GetPoint(.5f + .5f * static_cast<float>(std::sin(Time::Now() * 2))));
  }
};
REFLECT(Bead, Component, Line)

// Its needle shows where the bead is.
struct Compass : Component {
  Ref<Node> Target;
  // Turns the needle in the late update, so that it can follow where the target has moved in
  // OnUpdate.
  void OnLateUpdate() override {
    if (!Target) return;
    float angle = DirectionToAngle(Vec2(Target->Position() - Object().Position()));
    Object().SetRotation(Quat::Around({0, 0, 1}, 180 - angle));  // it points down as it is drawn
  }
};
REFLECT(Compass, Component, Target)

}  // namespace
}  // namespace gallery
