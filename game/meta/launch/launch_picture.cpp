#include "game/meta/launch/launch_picture.h"

#include "engine/assets/template.h"
#include "engine/async/waits.h"
#include "engine/motion/tween.h"
#include "game/binding/values/progress_binding.h"
#include "game/painting/drawing_image.h"

namespace meta {

// A picture that a brush paints region by region, as far as a number has come. It takes its time, and goes on after the
// number has reached its end.
struct LaunchPicture : BaseProgressBinding {
  std::string Picture;
  Ref<Node> Brush;  // its pivot is the tip

  void OnStart() override {
    BaseProgressBinding::OnStart();
    Run(Paint());
  }

protected:
  void ApplyNewValue(float value) override { allowed = value; }

private:
  float allowed = 0;

  Task<> Paint() {
    constexpr float EachRegion = .13f;
    auto ofSeason = LaunchPictureOfSeason::Get ? LaunchPictureOfSeason::Get() : "";
    auto drawing = co_await Load<Template>(ofSeason.empty() ? Picture : ofSeason);
    auto isThere = [&] {
      auto* image = drawing ? drawing->Root->Get<painting::SegmentedImage>() : nullptr;
      return image && image->CanUnpack();
    };
    if (!isThere() && !ofSeason.empty()) drawing = co_await Load<Template>(Picture);  // or a slow server still sends it
    if (!isThere()) co_return;
    auto& segmented = *Instantiate(*drawing->Root, &Object(), {.AtOrigin = true}).Get<painting::SegmentedImage>();
    drawing.LetGo();  // much data, and the copy has its own
    segmented.Unpack();
    float fit = Object().Size().x / segmented.GetSize().x;
    segmented.Object().SetLocalScale({fit, fit, fit});
    auto& image = *segmented.Object().Add<painting::DrawingImage>();
    image.Initialize(segmented);
    for (auto* segment : image.Segments()) segment->SetSelected(false);

    auto waiting = image.Segments();  // in a front that runs from left to right, with a wave in it
    std::ranges::sort(waiting, {}, [](auto* segment) {
      Vec2 at = segment->Center();
      return at.x + .5f * std::sin(at.y * 1.6f);
    });
    for (std::size_t i = 0; i < waiting.size(); ++i) {
      float needed = static_cast<float>(i) / static_cast<float>(waiting.size());
      co_await Until([this, needed] { return needed <= allowed; });
      Vec3 at = waiting[i]->Center();
      co_await Tween::MoveInWorld(*Brush, {at.x, at.y, Brush->Position().z}, EachRegion);
      image.Paint(*waiting[i], at);
    }
    co_await Delay(1);
    co_await Tween::Alpha(*Brush->Get<CanvasGroup>(), 0, .3f);
  }
};
REFLECT(LaunchPicture, BaseProgressBinding, Picture, Brush)

}  // namespace meta
