#pragma once
#include "engine/assets/template.h"
#include "game/binding/values/progress_binding.h"
#include "game/painting/ui_drawing_image.h"

namespace painting {

// Which picture is shown: the current one from its time on, until then the one before. All calls after the first
// Initialize change nothing.
struct IPictureCompletionProgressHelper {
  virtual ~IPictureCompletionProgressHelper() = default;
  virtual void Initialize() = 0;
  virtual void SetPreviousImage(Asset<Template> image, std::int64_t currentImageTime) = 0;
  virtual void SetCurrentImage(Asset<Template> image, std::int64_t currentImageTime, bool updatePrevious) = 0;
};

// A picture that is painted from the middle of the screen as a number grows.
struct PictureCompletionProgressBinding : binding::BaseProgressBinding, IPictureCompletionProgressHelper {
  engine::Color Color;  // of what is still blank
  float PaintDuration = 1;
  Ref<Node> ImageContainer;
  Asset<Template> PreviousImage, CurrentImage;
  std::int64_t CurrentImageTime = 0;  // UTC, in seconds

  void Initialize() override;
  void SetPreviousImage(Asset<Template> image, std::int64_t currentImageTime) override;
  void SetCurrentImage(Asset<Template> image, std::int64_t currentImageTime, bool updatePrevious) override;

protected:
  void ApplyNewValue(float value) override;

private:
  bool IsChosen(const Asset<Template>& image, std::int64_t time) const;
  Ref<UiDrawingImage> drawingImage;
  bool isInited = false;
  Vec2 center;
  float radius = 0, value = 0;
};

}  // namespace painting
