#pragma once
#include "engine/motion/clip.h"
#include "engine/motion/tween.h"
#include "engine/render/mesh_renderer.h"

// How things in a room go from one state to another and back, also half-way.
namespace world {

// A body of the material RoomFading. The speed is in whole things a second; 0 is at once.
inline engine::Tween FadeTo(engine::MeshRenderer& renderer, float alpha, float speed) {
  float seconds = speed > 0 ? std::abs(alpha - renderer.Value("_Alpha").x) / speed : 0;
  return engine::Tween::Set(renderer, "_Alpha", alpha, seconds);
}

// A clip to its end, or back to its beginning. One that is half-way turns round.
inline void PlayTo(engine::ClipPlayer& player, const std::string& clipName, bool end) {
  auto* clip = player.Find(clipName);
  if (!clip) return;
  bool turns = player.IsPlaying(clipName);
  clip->Speed = end ? 1 : -1;
  if (turns) return;
  clip->NormalizedTime = end ? 0 : 1;
  if (player.IsActive()) player.Play(clipName);
  else player.Sample(clipName, end ? 1 : 0);
}

}  // namespace world
