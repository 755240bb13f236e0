#pragma once
#include <deque>

#include "engine/assets/asset.h"
#include "engine/async/task.h"
#include "engine/render/texture.h"
#include "engine/scene/component.h"

namespace engine {

// Pictures in a row: a file of JPEGs, one after the other, as all film programs read and write it (.mjpeg).
struct Film {
  std::vector<std::string> Frames;
};

// Plays a film. Workers decode it a few pictures ahead; when they are late, some are left out.
struct VideoPlayer : Component {
  Asset<Film> Clip;
  float FrameRate = 12;
  bool Loop = false;
  std::shared_ptr<RenderTexture> TargetTexture;  // gets each picture as well, when it is set

  void Prepare();  // a film that can't be read is prepared, too, and over at once
  bool IsPrepared() const { return isPrepared; }
  void Play();
  void Stop();
  bool IsPlaying() const { return isPlaying; }
  const std::shared_ptr<Texture>& Picture() const { return picture; }  // the present one; always the same texture

  void OnUpdate() override;
  void OnDisable() override { Stop(); }

private:
  std::shared_ptr<Texture> picture;
  std::deque<std::pair<int, std::shared_ptr<Texture>>> ahead;
  int next = 0;  // to be decoded
  float time = 0;
  bool isPrepared = false, isPlaying = false, isDecoding = false;
  int Count() const { return Clip ? static_cast<int>(Clip->Frames.size()) : 0; }
  void Decode();
  Task<> DecodeAhead();
  void Show(Texture& from);
};

}  // namespace engine
