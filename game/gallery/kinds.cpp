/*
 * Drives a model whose properties are of many types, so that views bound to them have something to
 * show. Live changes the values once a second and sends a SecondPassed event; the model's own
 * methods answer to clicks and send events of their own. PlayedAnew works apart from the model and
 * replaces a copy of a node every two seconds.
 */
#include "engine/assets/template.h"
#include "engine/async/waits.h"
#include "engine/core/time.h"
#include "engine/render/mesh_renderer.h"
#include "engine/ui/controls.h"
#include "game/binding/values/timeline_effect.h"
#include "game/foundation/events_manager.h"
#include "game/foundation/time_provider.h"

// The pages that show every kind of component which views are made of, each doing its work.
namespace gallery {
namespace {

enum class Sky { Sun, Rain, Snow };
REFLECT_ENUM(Sky, Sun, Rain, Snow)

// What the nodes answer.
struct SecondPart : IEvent {
  int Number = 0;
};
REFLECT(SecondPart, IEvent, Number)
struct SecondPassed : IEvent {
  int Second = 0, Most = 7;
  std::string Word;
  std::vector<SecondPart> Parts{{.Number = 1}, {.Number = 2}, {.Number = 3}};
};
REFLECT(SecondPassed, IEvent, Second, Most, Word, Parts)
struct GoldPaid : IEvent {
  int Amount = 25;
};
REFLECT(GoldPaid, IEvent, Amount)
struct BellRung : IEvent {};
REFLECT(BellRung, IEvent)

struct KindsModel : Context {
  Property<bool> IsLit, IsOn, IsDragged, IsOver, IsBlocked;  // all but the first: by fingers
  Property<int> Count, Worth{900}, Taps;
  Property<Sky> Weather;
  Property<std::string> Icon{"star"}, Picture{"Icons/star"}, Clip{"Rising"}, Skin{"Gallery/Sun"};
  Property<Color> Paint{Color(1, .55f, .17f)};
  Property<float> Filled;
  Property<double> Soon;  // in game time
  Property<std::int64_t> Moment;
  Property<Vec3> Size{Vec3(1, 1, 1)}, Place, Spot, Dragged;
  Property<Asset<Template>> View;
  Property<std::shared_ptr<Mesh>> Shape;
  Property<std::shared_ptr<Texture>> Seen, Film, Pattern;
  Property<Ref<Node>> Guest, Model, SpotObject;
  Property<Ref<TimelineEffect>> Effect;
  Property<Ref<Slider>> Dial;

  void Toggle() { IsOn = !IsOn; }
  // Adds a fifth each time; when it is full, the next call empties it.
  void Fill() { Filled = Filled >= 1 ? 0 : Filled + .2f; }
  void Tap() { Taps += 1; }
  void Block() { Detach(BlockForASecond()); }
  void Pay() { Emit(GoldPaid()); }
  void Ring() { Emit(BellRung()); }

private:
  Task<> BlockForASecond() {
    IsBlocked = true;
    co_await Delay(1);
    IsBlocked = false;
  }

public:
  Scope scope;
};
REFLECT(KindsModel, Context, IsLit, IsOn, IsDragged, IsOver, IsBlocked, Dial, Block, Count, Worth, Taps, Weather, Icon,
        Picture, Clip, Skin, Paint, Filled, Soon, Moment, Size, Place, Spot, Dragged, View, Shape, Seen, Guest, Model,
        SpotObject, Effect, Film, Pattern, Toggle, Fill, Tap, Pay, Ring)

// Every value changes each second.
struct KindsPage : DataContext {
  Ref<MeshRenderer> Shape;
  void OnWake() override { Context = model; }
  void OnStart() override { Run(Live()); }

private:
  std::shared_ptr<KindsModel> model = std::make_shared<KindsModel>();

  Task<> Live() {
    constexpr const char* Icons[] = {"star", "gift", "lantern", "trophy"};
    constexpr Color Paints[] = {{1, .55f, .17f}, {.11f, .7f, .67f}, {.49f, .35f, .86f}, {.93f, .29f, .45f}};
    const Asset<Template> views[] = {LoadNow<Template>("Gallery/Parts/Icon"), LoadNow<Template>("Gallery/Parts/Cup")};
    model->Film = std::shared_ptr<Texture>(LoadNow<Texture>("Textures/AtticPictures"));
    model->Pattern = std::shared_ptr<Texture>(LoadNow<Texture>("Textures/paper"));
    // The wait stands in the loop's step, so the first values are set at once and not after a
    // second.
    for (int second = 0;; ++second, co_await Delay(1)) {
      bool isLit = second % 2;
      if (Shape) model->Shape = Shape->Mesh;
      // Both moments are renewed every eight seconds. Soon is reached just as it is renewed, while
      // Moment lies only four seconds ahead and so is past for the second half of each round.
      if (second % 8 == 0) {
        model->Soon = Time::Now() + 8;
        model->Moment = Container::Get<TimeProvider>().GetUtcTime() + 4;
      }
      model->IsLit = isLit;
      model->Count = second % 8;
      // Runs from 900 to 900 + 7 * 1234 = 9538 and then starts again.
      model->Worth = 900 + second % 8 * 1234;
      model->Weather = static_cast<Sky>(second % 3);
      model->Icon = Icons[second % 4];
      model->Picture = std::string("Icons/") + Icons[second % 4];
      model->Clip = isLit ? "Rising" : "Turning";
      model->Skin = isLit ? "Gallery/Rain" : "Gallery/Sun";
      model->Paint = Paints[second % 4];
      model->Size = isLit ? Vec3(1.2f, .8f, 1) : Vec3(.8f, 1.2f, 1);
      model->Place = Vec3(isLit ? 40.f : -40.f, 0);
      // The flag serves as the index: the icon on even seconds, the cup on odd ones.
      model->View = views[isLit];
      // The spot changes sides each second, .2 above the object and then .2 below it; without an
      // object it stays where it was.
      if (auto* place = model->SpotObject->Get()) model->Spot = place->Position() + Vec3(0, isLit ? .2f : -.2f);
      // Played on odd seconds only, so every other second, and only once an effect has been set.
      if (isLit && model->Effect.Value()) model->Effect.Value()->Play();
      // Dividing by 7 and not by 8 lets the dial reach both ends: 0 at the start of a round and 1
      // at its last second.
      if (model->Dial.Value()) model->Dial.Value()->SetValue(static_cast<float>(second % 8) / 7);
      Emit(SecondPassed{.Second = second % 8, .Word = isLit ? "tea" : "cake"});
    }
  }
};
REFLECT(KindsPage, DataContext, Shape)

struct PlayedAnew : Component {
  void OnStart() override { Run(Play()); }

private:
  Task<> Play() {
    // The pattern is fetched before there is any copy, so the first child is still the pattern
    // itself. It is never destroyed here; only its copies are.
    Ref<Node> pattern = Object().Find("Content")->Child(0);
    for (Ref<Node> copy; pattern; co_await Delay(2)) {
      // The old copy goes at once, before the new one is made, so that two never stand side by
      // side.
      if (copy) copy->DestroyNow();
      copy = Instantiate(*pattern, pattern->Parent());
      // Switches the copy on even if the pattern is kept inactive.
      copy->SetActive(true);
    }
  }
};
REFLECT(PlayedAnew, Component)

}  // namespace
}  // namespace gallery
