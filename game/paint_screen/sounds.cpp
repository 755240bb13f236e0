#include "game/paint_screen/sounds.h"

#include "engine/core/random.h"
#include "engine/core/time.h"
#include "engine/motion/tween.h"

namespace paint_screen {
namespace {
constexpr double RunTime = .7;
constexpr int LongestRun = 6, Takes = 3, Colors = 12;
}  // namespace

REFLECT(Music, Component, Key, Volume)
REFLECT(PaintingSounds, Component)

Task<> Music::Begin() {
  auto sound = co_await Load<Sound>(Key);
  auto* source = Get<SoundSource>();
  if (!source) source = Object().Add<SoundSource>();
  source->Sound = sound;
  source->Group = "Music";
  source->Loop = true;
  source->Volume = 0;
  source->Play();
  Tween::Volume(*source, Volume, 1);
}

Task<> PaintingSounds::Prepare() {
  std::vector<std::string> names{"wrong-number", "colour-finished"};
  for (int run = 1; run <= LongestRun; ++run)
    for (int take = 1; take <= Takes; ++take)
      names.push_back("paint-" + std::to_string(run) + "-" + std::to_string(take));
  for (int color = 1; color <= Colors; ++color) names.push_back("colour-" + std::to_string(color));
  for (auto& name : names) ready.push_back(co_await Load<Sound>("Sounds/" + name));
}

SoundSource& PaintingSounds::Free() {
  for (auto* source : Object().GetAll<SoundSource>())
    if (!source->IsPlaying()) return *source;
  return *Object().Add<SoundSource>();
}

void PaintingSounds::Play(const std::string& name, float volume) {
  auto& source = Free();
  source.Sound = LoadNow<Sound>("Sounds/" + name);
  source.Volume = volume;
  source.Loop = false;
  source.Play();
}

void PaintingSounds::PlayColor(int place) { Play("colour-" + std::to_string(place % Colors + 1)); }

void PaintingSounds::PlayPaint() {
  double now = Time::Real();
  if (now - lastPaint < .045) return;  // many at once are one
  run = now - lastPaint < RunTime ? std::min(run + 1, LongestRun) : 1;
  lastPaint = now;
  take = (take + Random::Range(1, Takes)) % Takes;
  Play("paint-" + std::to_string(run) + "-" + std::to_string(take + 1));
}

void PaintingSounds::StartLoop(const std::string& name) {
  auto& source = Free();
  source.Sound = LoadNow<Sound>("Sounds/" + name);
  source.Volume = 1;
  source.Loop = true;
  source.Play();
  loop = source;
}

void PaintingSounds::StopLoop() {
  if (auto source = std::exchange(loop, nullptr)) source->Stop();
}

}  // namespace paint_screen
