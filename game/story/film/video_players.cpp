/*
 * Plays a film together with its subtitles and lets the player break it off. Play runs a task that
 * waits until the film is prepared, shows it and waits for its end; Stop ends that task early. A
 * second component lends a film its own texture while it is enabled.
 */
#include "game/story/film/video_players.h"

#include "engine/async/waits.h"
#include "game/analytics/analytics.h"

namespace story {

REFLECT(SkippableVideoPlayer, Component, player, subtitlesPlayer, videoImageRenderer, Play, Stop)
REFLECT(RenderTextureVideoPlayer, Component, rawImage, videoPlayer, resolution)

struct VideoSkipUsed {
  std::string VideoName;
};
REFLECT(VideoSkipUsed, void, VideoName)

void SkippableVideoPlayer::Play() { playing = Run(PlayAll()); }

Task<> SkippableVideoPlayer::PlayAll() {
  isPlaying = true;
  isSkipped = false;
  if (videoImageRenderer) videoImageRenderer->Color = {0, 0, 0, 1};
  if (player) player->Prepare();
  // Without a player both waits pass at once, so whoever waits for the end is not stuck.
  co_await Until([this] { return !player || player->IsPrepared(); });
  if (videoImageRenderer && player && player->Picture()) {
    // White only together with the picture, so that no blank white image shows before.
    videoImageRenderer->Color = {1, 1, 1, 1};
    videoImageRenderer->Texture = player->Picture();
  }
  if (player) player->Play();
  if (subtitlesPlayer) subtitlesPlayer->Play();
  co_await Until([this] { return !player || !player->IsPlaying(); });
  isPlaying = false;
}

void SkippableVideoPlayer::Stop() {
  // The stopped task never reaches its last line, so isPlaying is reset here.
  playing.Stop();
  if (player) player->Stop();
  if (subtitlesPlayer) subtitlesPlayer->Stop();
  isPlaying = false;
  isSkipped = true;
  analytics::Send(VideoSkipUsed{.VideoName = subtitlesPlayer ? subtitlesPlayer->Object().Name : Object().Name},
                  {.Attribution = {.Token = "skipvd"}});
}

void RenderTextureVideoPlayer::OnEnable() {
  // Made anew each time, so a changed resolution counts from the next enabling.
  renderTexture = std::make_shared<RenderTexture>(resolution, 0);
  if (rawImage) rawImage->Texture = renderTexture;
  if (videoPlayer) videoPlayer->TargetTexture = renderTexture;
}

void RenderTextureVideoPlayer::OnDisable() {
  // Image and player let go too, or they would keep the texture in memory.
  if (rawImage) rawImage->Texture = nullptr;
  if (videoPlayer) videoPlayer->TargetTexture = nullptr;
  renderTexture = nullptr;
}

}  // namespace story
