/*
 * Timelines are started here, and callers can wait for their end. TimelineEffect plays one,
 * TimelineEffectUtils plays several under an input lock, and TimelineEffectBinding gives the model
 * the effect to play.
 */
#include "game/binding/values/timeline_effect.h"

#include "game/binding/binding.h"
#include "game/binding/input_lock.h"

namespace binding {

REFLECT(TimelineEffect, Component, director)

Completion<> TimelineEffect::Play() {
  if (!director) director = Get<TimelinePlayer>();
  if (director) return director->Play();
  Console::ErrorOnce(Object().Path() + ": there is no timeline to play");
  // An effect without a timeline counts as over, so whoever awaits it goes on at once.
  Completion<> over;
  over.Complete();
  return over;
}

Task<> TimelineEffectUtils::Play(std::vector<Ref<TimelineEffect>> effects) {
  std::erase(effects, nullptr);
  if (effects.empty()) co_return;
  // The lock is held until the coroutine ends, thus until the last effect is over.
  InputLock lock;
  std::vector<Completion<>> playing;
  // All are started before the first wait, so they run side by side.
  for (auto& effect : effects) playing.push_back(effect->Play());
  for (auto& one : playing) co_await one;
}

// Gives the model the effect of its view.
struct TimelineEffectBinding : Binding {
protected:
  void Bind() override {
    if (auto property = FindProperty<Ref<TimelineEffect>>(Path)) *property = Ref(Get<TimelineEffect>());
  }
};
REFLECT(TimelineEffectBinding, Binding)

}  // namespace binding
