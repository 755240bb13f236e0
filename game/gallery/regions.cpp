/*
 * Puts a picture on the page and plays each effect on all its regions at once. OnStart has to run
 * first: it makes the picture, unpacks its segments and adds the drawing image through which all
 * the other methods reach the regions. Effects that spread from a point get a new random one for
 * each region.
 */
#include "engine/assets/template.h"
#include "engine/core/random.h"
#include "game/painting/ui_drawing_image.h"

namespace gallery {

// What the regions of a picture can show, all of them at a time.
struct RegionsPage : Component {
  Asset<Template> Picture;
  Ref<Node> Place;

  void OnStart() override {
    auto& segmented = *Instantiate(*Picture->Root, Place.Get(), {.AtOrigin = true}).Get<painting::SegmentedImage>();
    segmented.Unpack();
    image = segmented.Object().Add<painting::UiDrawingImage>();
    image->Initialize(Seconds, Color(1, .99f, .98f), segmented);
  }
  void Choose() {
    Each([](auto& region) { region.Shape.SetSelected(true); });
  }
  void Leave() {
    Each([](auto& region) { region.Shape.SetSelected(false); });
  }
  void Press() {
    Each([](auto& region) { region.Shape.SetUnpaintedColor({1, .9f, .75f}); });
  }
  void Paint() {
    // Each region takes the color of its own segment, so the whole picture ends up in its proper
    // colors.
    Each([](auto& region) { region.Shape.Paint(region.Segment->Color, Anywhere(), Seconds); });
  }
  void Unpaint() {
    // Undoing is quicker than doing: a quarter of a second here against a whole one for Paint.
    Each([](auto& region) { region.Shape.Unpaint(Anywhere(), Seconds / 4); });
  }
  void Sparkle() {
    Each([](auto& region) { region.Shape.Sparkle(Anywhere(), Seconds); });
  }
  void Unsparkle() {
    Each([](auto& region) { region.Shape.Unsparkle(Anywhere(), Seconds / 5); });
  }

private:
  static constexpr float Seconds = 1;
  static Vec2 Anywhere() { return {Random::Value(), Random::Value()}; }
  template <class Call>
  void Each(Call call) {
    for (auto& region : image->Segments()) call(region);
  }
  Ref<painting::UiDrawingImage> image;
};
REFLECT(RegionsPage, Component, Picture, Place, Choose, Leave, Press, Paint, Unpaint, Sparkle, Unsparkle)

}  // namespace gallery
