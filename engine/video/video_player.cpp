/*
 * Splits a film into its encoded frames and plays them by the clock. DecodeAhead fills a short
 * queue with the help of a worker; OnUpdate takes due frames from it and starts decoding again.
 * Both share next, the frame to decode, and a frame in work is dropped if next has changed
 * meanwhile.
 */
#include "engine/video/video_player.h"

#include "engine/async/worker.h"
#include "engine/core/time.h"

namespace engine {

REFLECT(VideoPlayer, Component, Clip, FrameRate, Loop, Play, Stop)

static const bool loads = AddLoader<Film>({"film"}, [](const ContentFile& file) {
  auto film = std::make_shared<Film>();
  std::string all = file.Read();
  static constexpr std::string_view seam = "\xFF\xD9\xFF\xD8";  // one ends, the next begins
  for (std::size_t from = 0; from < all.size();) {
    auto end = all.find(seam, from);
    // The seam's first half still belongs to the frame that ends: found at 100, it gives an end of
    // 102.
    end = end == all.npos ? all.size() : end + 2;
    film->Frames.push_back(all.substr(from, end - from));
    from = end;
  }
  return film;
});

void VideoPlayer::Prepare() {
  Stop();
  // Without frames there is nothing to wait for.
  isPrepared = Count() == 0;
  next = 0;
  time = 0;
  Decode();
}

void VideoPlayer::Play() {
  if (!isPrepared && !isDecoding) Prepare();
  isPlaying = Count() > 0;
}

void VideoPlayer::Stop() {
  isPlaying = isPrepared = false;
  ahead.clear();
  next = 0;
  time = 0;
}

void VideoPlayer::Decode() {
  if (!isDecoding) Detach(DecodeAhead());
}

Task<> VideoPlayer::DecodeAhead() {
  constexpr std::size_t Ahead = 4;
  isDecoding = true;
  while (next < Count() && ahead.size() < Ahead) {
    int frame = next++;
    // The captured pointer keeps the film alive while the worker reads it, even if Clip changes.
    auto decoded = co_await OnWorker([film = std::shared_ptr<Film>(Clip), frame] {
      auto& bytes = film->Frames[frame];
      return Texture::FromImage({reinterpret_cast<const std::uint8_t*>(bytes.data()), bytes.size()});
    });
    if (frame + 1 != next) continue;  // it begins anew
    if (decoded) ahead.emplace_back(frame, decoded);
    if (decoded && !isPrepared) Show(*decoded);
    // Set after a failed decoding, too, so that one bad frame doesn't hold up playing.
    isPrepared = true;
  }
  isDecoding = false;
}

void VideoPlayer::Show(Texture& from) {
  if (!picture || picture->Size() != from.Size()) picture = std::make_shared<Texture>(from.Size());
  picture->SetPixels(from.Pixels());
  if (TargetTexture) TargetTexture->CopyFrom(*picture);
}

void VideoPlayer::OnUpdate() {
  if (!isPlaying || !isPrepared) return;
  time += Time::Delta();
  int now = static_cast<int>(time * FrameRate);
  std::shared_ptr<Texture> shown;
  // Of several due frames only the last is shown; at 30 a second, .5 s makes frame 15 due.
  while (!ahead.empty() && ahead.front().first <= now) {
    shown = std::move(ahead.front().second);
    ahead.pop_front();
  }
  if (shown) Show(*shown);
  if (now >= Count()) {
    bool again = Loop;
    Stop();
    if (again) Play();
    return;
  }
  // Passes over frames whose time is gone: with next at 5 and now at 9, decoding goes on at 9.
  next = std::max(next, now);
  Decode();
}

}  // namespace engine
