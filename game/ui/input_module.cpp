/*
 * Lets the ordinary pointers run, then turns the first two touches into a pinch for whatever lies
 * under their middle, or the background.
 */
#include "game/ui/input_module.h"

#include "engine/device/input.h"

namespace ui {

void InputModule::Process() {
  Pointers::Process();
  auto& touches = Input::Touches();
  if (touches.size() < 2) return;
  const Touch &a = touches[0], &b = touches[1];
  if (a.Phase == TouchPhase::Began || b.Phase == TouchPhase::Began) return;
  Vec2 now = (a.Position + b.Position) / 2, before = now - (a.Delta + b.Delta) / 2;
  float apart = Distance(a.Position, b.Position), was = Distance(a.Position - a.Delta, b.Position - b.Delta);
  // The scale divides by the old distance, so that must not be near 0; from 100 to 150 pixels
  // gives 1.5.
  if (was < 1 || apart < 1 || (a.Delta == Vec2() && b.Delta == Vec2())) return;
  auto hits = EventSystem::HitAll(now);
  PinchEventData event{now, now - before, apart / was};
  SendUp<IPinchEventHandler>(hits.empty() ? EventSystem::Background() : hits[0].Object.Get(),
                             [&](auto& handler) { handler.OnPinch(event); });
}

}  // namespace ui
