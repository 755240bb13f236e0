/*
 * Shows one of two pictures and paints it outwards from a middle point as a value grows. The
 * setters choose the pictures and work only until Initialize, which compares the clock with
 * CurrentImageTime, builds the picture and measures its circle. ApplyNewValue may come earlier: it
 * then just keeps the value, and Initialize applies it at the end.
 */
#include "game/painting/picture_completion.h"

#include "engine/render/camera.h"
#include "engine/scene/scene.h"
#include "game/foundation/container.h"
#include "game/foundation/scene_utils.h"
#include "game/foundation/time_provider.h"

namespace painting {

REFLECT(PictureCompletionProgressBinding, BaseProgressBinding, Color, PaintDuration, ImageContainer, PreviousImage,
        CurrentImage, CurrentImageTime)

bool PictureCompletionProgressBinding::IsChosen(const Asset<Template>& image, std::int64_t time) const {
  return !isInited && time >= CurrentImageTime && image && image->Root->Get<SegmentedImage>();
}

void PictureCompletionProgressBinding::SetPreviousImage(Asset<Template> image, std::int64_t time) {
  if (IsChosen(image, time)) PreviousImage = std::move(image);
}

void PictureCompletionProgressBinding::SetCurrentImage(Asset<Template> image, std::int64_t time, bool updatePrevious) {
  if (!IsChosen(image, time)) return;
  // Must come before the new image is stored, or the current one would be lost.
  if (updatePrevious) PreviousImage = CurrentImage;
  CurrentImage = std::move(image);
  CurrentImageTime = time;
}

void PictureCompletionProgressBinding::Initialize() {
  // The mark is set before anything can fail, so a call that finds no image or container is not
  // repeated.
  if (std::exchange(isInited, true)) return;
  bool isEarly = Container::Get<TimeProvider>().GetUtcTime() < CurrentImageTime;
  auto& image = isEarly ? PreviousImage : CurrentImage;
  if (!image || !ImageContainer) return;
  auto& picture = Instantiate(*image->Root, ImageContainer.Get(), {.AtOrigin = true});
  picture.SetLocalScale({1, 1, 1});
  auto& segmented = *picture.Get<SegmentedImage>();
  segmented.Unpack();
  drawingImage = picture.Add<UiDrawingImage>();
  drawingImage->Initialize(PaintDuration, Color, segmented);

  auto* camera = Camera::Main();
  Vec2 size{static_cast<float>(Screen::Size().x), static_cast<float>(Screen::Size().y)};
  Vec3 from, to;
  if (!camera || !camera->PointOn(picture, {}, from) || !camera->PointOn(picture, size, to)) return;
  Rect whole = GetWorldRect(picture);  // a small one is painted from its own middle
  if (Length(whole.Size()) < Distance(from, to)) {
    from = whole.Min();
    to = whole.Max();
  }
  // The circle runs through the corners of the chosen rectangle, so its radius is half the
  // diagonal.
  center = Vec2(from + to) / 2;
  radius = Distance(Vec2(from), Vec2(to)) / 2;
  if (value > 0) ApplyNewValue(value);
}

void PictureCompletionProgressBinding::ApplyNewValue(float to) {
  value = to;
  if (!drawingImage) return;
  // With a radius of 10, a value of .3 paints the segments placed within 3 of the center. From 1
  // on distance no longer counts, so those outside the circle are painted too. A smaller value
  // later takes nothing back.
  for (auto& segment : drawingImage->Segments())
    if (value >= 1 || Distance(center, Vec2(segment.Segment->Object().Position())) <= Clamp01(value) * radius)
      drawingImage->Paint(segment.Id);
}

}  // namespace painting
