#pragma once
#include "game/painting/content_scaler.h"
#include "game/ui/sound/sound_components.h"

namespace paint_screen {

// What one hears and feels while painting.
struct PaintingSounds : Component {
  Ref<ui::TileableSound> Brush;
  Ref<painting::ContentScaler> Scaler;

  void Play(const std::string& name);  // "bucket": of content/sounds/Sounds
  void PlayColor(int place);           // in the palette, from the left
  void PlayPaint();                    // a tune while regions follow quickly
  void Stroke(bool begins);            // with the brush
  void OnStart() override { Detach(Prepare()); }
  void OnUpdate() override;

private:
  Task<> Prepare();  // the first touch must not wait for a file
  std::vector<Asset<Sound>> ready;
  std::shared_ptr<ui::TileableSound::PlayingControl> stroke;
  double lastPaint = -1;
  int note = 0, take = 0;
  bool isZoomed = false, wasAtEnd = true;  // the picture springs up
};

}  // namespace paint_screen
