/*
 * Draws a wheel of hues with a square of shades inside, and lets someone try colours and move the
 * borders between colour families. A touch on the graphic goes to the model, which works out
 * everything that follows from the tried colour and then raises Changed, whereupon the graphic
 * draws itself anew. Moving a border changes the loaded CascadeDef at once; the JSON file changes
 * when WriteCascadeDef is called.
 */
#include <fmt/format.h>

#include <filesystem>
#include <fstream>

#include "engine/render/camera.h"
#include "engine/ui/graphic.h"
#include "engine/ui/pointers.h"
#include "game/binding/binding.h"
#include "game/events/colour_week/colour_week.h"
#include "game/foundation/container.h"
#include "game/model/sections.h"

// For those who choose colours: which of them count in which week. `./run --view Gallery/Colours` shows
// it, changes where a family begins and ends, and writes that into the project.
namespace events {
namespace {

// A relative path: it is found when the program runs from the project's root.
constexpr auto Source = "content/definitions/Cascade.json";

// Turns hue (degrees, not negative), saturation and brightness (0 to 100) into RGB. The strongest
// channel gets "most", the weakest "most - span". Hue 120 at 100 and 100: red has at = 1 and gives
// 0, green has at = 5 and gives 1, blue has at = 3 and gives 0.
Color FromHue(const HueColor& color) {
  float most = static_cast<float>(color.Brightness) / 100, span = most * static_cast<float>(color.Saturation) / 100;
  auto part = [&](float turn) {
    float at = std::fmod(static_cast<float>(color.Hue) / 60 + turn, 6.f);
    return most - span * std::clamp(std::min(at, 4 - at), 0.f, 1.f);
  };
  return {part(5), part(3), part(1)};
}

struct ColorTesterModel : Context {
  // A reference, not a copy: moving a border changes the definition itself.
  CascadeDef& def = Get<CascadeDef>();
  Property<int> Hue{205}, Saturation{70}, Brightness{85};
  Property<std::string> Family, Code, Said;  // of the colour that is tried; what has become of the file
  Property<engine::Color> Example;
  // Both are 0 when the hue lies in no range.
  Property<int> FirstHue, LastHue;  // of the range that it lies in
  Event<> Changed;

  ColorTesterModel() { Update(); }
  HueColor Tried() const { return {Hue, Saturation, Brightness}; }
  // Sets all three parts before the one Update, so listeners don't see a half-changed colour.
  void Try(const HueColor& color) {
    Hue = color.Hue;
    Saturation = color.Saturation;
    Brightness = color.Brightness;
    Update();
  }
  void BeginEarlier() { MoveStart(-1); }
  void BeginLater() { MoveStart(1); }
  void EndEarlier() { MoveEnd(-1); }
  void EndLater() { MoveEnd(1); }

  // All else in the file stays as it is, also its layout.
  void WriteCascadeDef() {
    std::ifstream file(Source);
    std::string text(std::istreambuf_iterator(file), {});
    // Carries on from one call of put to the next, so each search begins where the last number was
    // written. This needs the file to list the ranges in the order of def.Palettes, with FromHue
    // before ToHue.
    std::size_t at = 0;
    auto put = [&](std::string_view name, int hue) {
      constexpr auto Digits = "0123456789";
      at = text.find_first_of(Digits, text.find(name, at));
      // A missing name ends here too, and so does a missing file, whose text is empty. Nothing has
      // been written by then.
      if (at == text.npos) return false;
      text.replace(at, text.find_first_not_of(Digits, at) - at, std::to_string(hue));
      return true;
    };
    for (auto& range : def.Palettes)
      if (!put("\"FromHue\"", range.FromHue) || !put("\"ToHue\"", range.ToHue))
        return Tell(std::string(Source) + " is not there, or has other ranges");

    // The text goes into a second file that then takes the place of the first, so a write that
    // fails halfway leaves the old definitions whole.
    auto unfinished = std::string(Source) + "~";
    std::error_code error;
    if (std::ofstream out(unfinished); out << text && out.flush()) std::filesystem::rename(unfinished, Source, error);
    else error = std::make_error_code(std::errc::io_error);
    Tell(error ? "It can't be written: " + error.message() : "Cascade json updated");
  }

private:
  // Both ends belong to a range. The pointer leads into def.Palettes, so changes through it are
  // changes to the definition.
  PaletteDef* Range() {
    auto found = std::ranges::find_if(
        def.Palettes, [hue = Hue.Value()](auto& range) { return range.FromHue <= hue && hue <= range.ToHue; });
    return found == def.Palettes.end() ? nullptr : &*found;
  }
  // Where a range gives way, its neighbour follows: no hue is left over.
  void MoveStart(int by) {
    auto* range = Range();
    // The start can't go below 0 or reach the end: a range of 10 to 11 can't begin later.
    if (!range || range->FromHue + by < 0 || range->FromHue + by >= range->ToHue) return;
    // The neighbour is found by the old start, so this has to run before FromHue changes. With 0
    // to 19 beside 20 to 50, beginning later gives 0 to 20 and 21 to 50.
    for (auto& other : def.Palettes)
      if (other.ToHue == range->FromHue - 1) other.ToHue += by;
    range->FromHue += by;
    // If the tried hue was the one given away, it moves along, so that the next click still finds
    // the same range.
    Hue = std::max(Hue.Value(), range->FromHue);
    Update();
  }
  void MoveEnd(int by) {
    auto* range = Range();
    // The mirror of MoveStart: the end stops at 359 and stays above the start.
    if (!range || range->ToHue + by > 359 || range->ToHue + by <= range->FromHue) return;
    for (auto& other : def.Palettes)
      if (other.FromHue == range->ToHue + 1) other.FromHue += by;
    range->ToHue += by;
    Hue = std::min(Hue.Value(), range->ToHue);
    Update();
  }
  // Has to run after each change of the tried colour or the ranges, as the properties below are
  // derived from both.
  void Update() {
    auto color = FromHue(Tried());
    auto byte = [](float part) { return static_cast<int>(std::lround(part * 255)); };
    Example = color;
    Code = fmt::format("#{:02X}{:02X}{:02X}", byte(color.r), byte(color.g), byte(color.b));
    Family = std::string(NameOf(def.FamilyOf(Tried())));
    auto* range = Range();
    FirstHue = range ? range->FromHue : 0;
    LastHue = range ? range->ToHue : 0;
    // Comes last, because the graphic reads Example and the ranges when it redraws.
    Changed();
  }
  void Tell(std::string text) {
    Console::Log(text);
    Said = std::move(text);
  }
};
REFLECT(ColorTesterModel, Context, Hue, Saturation, Brightness, Family, Code, Said, Example, FirstHue, LastHue,
        BeginEarlier, BeginLater, EndEarlier, EndLater, WriteCascadeDef)

struct ColorTesterPage : binding::DataContext {
  // ColorTester looks for this model in its OnStart, so it has to exist by then.
  void OnWake() override { Context = std::make_shared<ColorTesterModel>(); }
};
REFLECT(ColorTesterPage, binding::DataContext)

// All hues around, with the family of each; within them all shades of the one that is tried. What doesn't count is
// pale. Both can be touched.
struct ColorTester : Graphic {
  // The square reaches .5 to each side, so its corners lie at about .71, just within Inner.
  static constexpr float Ring = .9f, Families = .78f, Inner = .72f, Field = .5f;  // of half the size
  static constexpr int Cells = 50;

  void OnStart() override {
    // Climbs until a page holds a ColorTesterModel; pages with another context are passed over. If
    // none is found, nothing is drawn and touches do nothing.
    for (auto* above = &Object(); above && !model; above = above->Parent())
      if (auto* page = above->Get<binding::DataContext>())
        model = std::dynamic_pointer_cast<ColorTesterModel>(page->Context);
    if (model) changed = model->Changed.Subscribe([this] { Rebuild(); });
    Rebuild();
  }
  void OnPointerDown(PointerEvent& event) override { Follow(event); }
  void OnDrag(PointerEvent& event) override { Follow(event); }

protected:
  bool HasOwnColors() const override { return true; }
  void Fill(Geometry& geometry) override {
    if (!model) return;
    Vec2 middle = Object().LocalRect().Center();
    float half = Half();
    for (int hue = 0; hue < 360; ++hue) {
      AddArc(geometry, middle, hue, 1, half * Ring, half, FromHue({hue, 90, 95}));
      auto range = std::ranges::find_if(model->def.Palettes,
                                        [hue](auto& range) { return range.FromHue <= hue && hue <= range.ToHue; });
      // A hue that belongs to no range leaves a gap in the inner ring.
      if (range != model->def.Palettes.end())
        AddArc(geometry, middle, hue, 1, half * Families, half * (Ring - .02f), SignOf(range->Color));
    }
    AddArc(geometry, middle, model->Hue, 3, half * Inner, half * 1.04f, {.15f, .1f, .25f});

    Vec2 corner = middle - Vec2{half, half} * Field;
    float step = 2 * half * Field / Cells;
    for (int x = 0; x < Cells; ++x)
      for (int y = 0; y < Cells; ++y) {
        // Takes the middle of each cell: with 50 cells, x = 0 gives saturation 1 and x = 49 gives
        // 99.
        HueColor shade{model->Hue, (2 * x + 1) * 50 / Cells, (2 * y + 1) * 50 / Cells};
        auto color = FromHue(shade);
        if (model->def.FamilyOf(shade) == ColorPalette::None) color = color.WithAlpha(.22f);
        Vec2 from = corner + Vec2{static_cast<float>(x), static_cast<float>(y)} * step;
        geometry.AddQuad(from, from + Vec2{step, step}, {}, {1, 1}, PackColor(color));
      }
    Vec2 tried = corner + Vec2{static_cast<float>(model->Saturation), static_cast<float>(model->Brightness)} / 100 *
                              (step * Cells);
    // The large white square comes first and the small one in the tried colour covers its middle,
    // which leaves a white frame.
    for (float size : {16.f, 10.f})
      geometry.AddQuad(tried - Vec2{size, size}, tried + Vec2{size, size}, {}, {1, 1},
                       PackColor(size > 12 ? engine::Color(1, 1, 1) : model->Example.Value()));
  }

private:
  // The hue marker sticks out to 1.04 of this radius, so the division keeps it within the object.
  float Half() const { return std::min(Object().Size().x, Object().Size().y) / 2 / 1.04f; }
  static engine::Color SignOf(ColorPalette palette) {
    // Indexed by the number of the ColorPalette value, so the order must match the enum and a new
    // value needs an entry here.
    constexpr int Hues[] = {0, 0, 125, 215, 280, 28, 50};
    return FromHue({Hues[static_cast<int>(palette)], 75, 90});
  }
  static void AddArc(Geometry& geometry, Vec2 middle, int from, int degrees, float inner, float outer,
                     engine::Color color) {
    // The quad is added with empty corners, and its four vertices, the last in the list, are then
    // moved into place. Its edges are straight, so it passes for an arc only over a few degrees.
    geometry.AddQuad({}, {}, {}, {1, 1}, PackColor(color));
    auto corners = std::span(geometry.vertices).last(4);
    auto at = [&](int degree, float radius) {
      float angle = static_cast<float>(degree) * ToRadians;
      return Vec3(middle + Vec2{std::cos(angle), std::sin(angle)} * radius);
    };
    corners[0].position = at(from, inner);
    corners[1].position = at(from + degrees, inner);
    corners[2].position = at(from + degrees, outer);
    corners[3].position = at(from, outer);
  }
  void Follow(PointerEvent& event) {
    Vec3 world;
    if (!model || !event.PressCamera || !event.PressCamera->PointOn(Object(), event.Position, world)) return;
    // Measured in the same unit as the fractions used in Fill, with the middle at 0.
    Vec2 at = (Vec2(Object().ToLocal(world)) - Object().LocalRect().Center()) / Half();
    auto color = model->Tried();
    // Inside the square a touch picks the shade, anywhere else the hue, so a drag across the edge
    // switches from one to the other.
    if (std::max(std::abs(at.x), std::abs(at.y)) <= Field) {
      // From -.5 to .5 becomes 0 to 100: at.x = .25 gives 75.
      color.Saturation = std::clamp(static_cast<int>((at.x / Field + 1) * 50), 0, 100);
      color.Brightness = std::clamp(static_cast<int>((at.y / Field + 1) * 50), 0, 100);
    } else {
      // atan2 gives -180 to 180 degrees; -90 becomes 270. Angles run as in AddArc, so the hue
      // picked is the one drawn under the finger.
      color.Hue = (static_cast<int>(std::atan2(at.y, at.x) * ToDegrees) + 360) % 360;
    }
    model->Try(color);
  }
  std::shared_ptr<ColorTesterModel> model;
  Subscription changed;
};
REFLECT(ColorTester, Graphic)

}  // namespace
}  // namespace events
