#pragma once
#include "engine/motion/tween.h"
#include "engine/render/renderer.h"

namespace ui {

// The value "_Color" of a renderer's shader, little by little.
inline engine::Tween TweenMaterialColor(engine::Renderer& renderer, engine::Color to, float seconds) {
  auto get = [](engine::Renderer& of) {
    Vec4 now = of.Value("_Color");
    return engine::Color{now.x, now.y, now.z, now.w};
  };
  return engine::Tween::Change(renderer, to, seconds, get,
                               [](engine::Renderer& of, engine::Color color) { of.Set("_Color", color); });
}

}  // namespace ui
