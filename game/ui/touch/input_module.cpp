#include "game/ui/touch/input_module.h"

#include "engine/device/input.h"

namespace ui {
namespace {
constexpr float LeastZoom = .01f;
}  // namespace

void InputModule::Process() {
  Pointers::Process();
  auto& touches = Input::Touches();
  if (touches.size() < 2 || !EventSystem::IsEnabled()) return;
  Vec2 nowA = touches[0].Position, nowB = touches[1].Position;
  if (touches[0].Phase == TouchPhase::Began || touches[1].Phase == TouchPhase::Began) {
    a = nowA, b = nowB;
    isPinching = false;
    return;
  }
  Vec2 middle = (nowA + nowB) / 2, moved = middle - (a + b) / 2, was = b - a, is = nowB - nowA;
  float apart = Length(was), scale = apart > 0 ? Length(is) / apart : 1;
  if (apart < 1 || Length(is) < 1 || (nowA == a && nowB == b)) return;
  isPinching |= Length(moved) >= static_cast<float>(EventSystem::DragThreshold()) || std::abs(scale - 1) >= LeastZoom;
  if (!isPinching) return;
  float angle = std::atan2(Cross(was, is), Dot(was, is)) * 180 / Pi;
  PinchEventData event{middle, moved, apart - Length(is), scale, angle};
  a = nowA, b = nowB;
  auto hits = EventSystem::HitAll(middle);
  auto send = [&](Node* to) { return SendUp<IPinchEventHandler>(to, [&](auto& handler) { handler.OnPinch(event); }); };
  if (hits.empty() || !send(hits[0].Object.Get())) send(EventSystem::Background());
}

}  // namespace ui
