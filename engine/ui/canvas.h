#pragma once
#include "engine/render/canvas.h"
#include "engine/scene/node.h"

namespace engine {

// The interface is 1080 units high, which are 10 in the world; its width follows the window.
struct Canvas : CanvasOrder {
  static constexpr float Height = 1080, WorldHeight = 10;
  bool FillsScreen = false;  // else it is as large as its rectangle

  void OnEnable() override { Fit(); }
  void Fit();
};

template <>
inline constexpr bool onlyOne<Canvas> = true;

}  // namespace engine
