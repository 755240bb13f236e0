#pragma once
#include "engine/motion/timeline.h"
#include "engine/ui/graphic.h"
#include "engine/video/video_player.h"

namespace story {

// A film with subtitles, which the player may skip. Whoever shows it waits while IsPlaying.
struct SkippableVideoPlayer : engine::Component {
  engine::Ref<engine::VideoPlayer> player;
  engine::Ref<engine::TimelinePlayer> subtitlesPlayer;  // its object has the name under which a skip is counted
  engine::Ref<engine::RawImage> videoImageRenderer;     // black until the film is there

  void Play();
  void Stop();  // for the button that skips
  bool IsPlaying() const { return isPlaying; }
  bool IsSkipped() const { return isSkipped; }

private:
  engine::Task<> PlayAll();
  Running playing;
  bool isPlaying = false, isSkipped = false;
};

// Gives a film a texture of its own for as long as it is on.
struct RenderTextureVideoPlayer : engine::Component {
  engine::Ref<engine::RawImage> rawImage;
  engine::Ref<engine::VideoPlayer> videoPlayer;
  engine::Int2 resolution{640, 360};

  void OnEnable() override;
  void OnDisable() override;

private:
  std::shared_ptr<engine::RenderTexture> renderTexture;
};

}  // namespace story
