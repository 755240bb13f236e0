/*
 * Turns the first two touches into pinch events, after the usual pointers have had their turn.
 * Process compares the fingers with the middle and between that handlers last heard of, and offers
 * the event to the topmost hit, then to what the pointers drag, until one takes it.
 */
#include "game/ui/touch/input_module.h"

#include "engine/core/convert.h"
#include "engine/core/format.h"
#include "engine/device/window.h"
#include "game/foundation/vector_utils.h"

namespace ui {
namespace {
constexpr float LeastZoom = .01f;
int slip = 10;
}  // namespace

int DragThresholdUtil::Get() { return slip; }
void DragThresholdUtil::Set(int value) {
  slip = value;
  float dense = engine::Window::Dpi();
  // Dense screens need more pixels for the same way: 10 becomes 20 at 320 DPI. At 80 DPI it would
  // be 5, so value itself is the least.
  int pixels = std::max(value, ToInt(dense * static_cast<float>(value) / 160));
  EventSystem::SetDragThreshold(pixels);
  Console::Log(Format("pixelDragThreshold: [ {0} ], screen DPI: [ {1} ], newValue: [ {2} ]", value, dense, pixels));
}

std::string ToFullString(const Touch& touch) {
  constexpr const char* Phases[] = {"Began", "Moved", "Stationary", "Ended", "Canceled"};
  return Format("[fingerId={0}, position={1}, deltaPosition={2}, tapCount={3}, phase={4}]", touch.Id,
                ToText(touch.Position), ToText(touch.Delta), touch.TapCount, Phases[static_cast<int>(touch.Phase)]);
}

void InputModule::Process() {
  Pointers::Process();
  auto& touches = Input::Touches();
  if (touches.size() < 2 || !EventSystem::IsEnabled()) return;
  Vec2 nowA = touches[0].Position, nowB = touches[1].Position;
  Vec2 nowMiddle = (nowA + nowB) / 2, now = nowB - nowA;
  std::pair both{touches[0].Id, touches[1].Id};
  // A new pair or a finger just put down only sets the start, or the jump between fingers would
  // count as a movement.
  if (std::exchange(fingers, both) != both || touches[0].Phase == TouchPhase::Began ||
      touches[1].Phase == TouchPhase::Began) {
    middle = nowMiddle;
    between = now;
    isMoving = isZooming = false;
    return;
  }
  float was = Length(between), is = Length(now);
  if (was < 1 || is < 1 || (nowMiddle == middle && now == between)) return;
  // Once set, both flags stay until the pair changes, so a pinch that has begun follows small
  // steps too.
  isMoving |= Length(nowMiddle - middle) >= static_cast<float>(EventSystem::DragThreshold());
  isZooming |= std::abs(is / was - 1) >= LeastZoom;
  if (!isMoving && !isZooming) return;
  PinchEventData event{.Position = middle, .DeltaAngle = SignedAngle(between, now) * ToDegrees};
  if (isMoving) {
    event.DeltaPosition = nowMiddle - middle;
    event.Position = middle = nowMiddle;
  }
  if (isZooming) {
    event.DeltaZoom = was - is;
    event.Scale = is / was;
  }
  // While zooming does not count yet, the old length is kept and only the direction is new. So
  // slow parting adds up: 200 to 201 leaves 200, and 203 is then measured against 200 and counts.
  between = isZooming ? now : now * (was / is);
  auto hits = EventSystem::HitAll(event.Position);
  auto send = [&](Node* to) { return SendUp<IPinchEventHandler>(to, [&](auto& handler) { handler.OnPinch(event); }); };
  if (!hits.empty() && send(hits[0].Object.Get())) return;
  for (auto& [id, finger] : pointers)  // what they hold, whatever lies between them
    if (send(finger.Dragged.Get())) return;
}

}  // namespace ui
