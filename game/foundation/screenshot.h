#pragma once
#include "engine/render/camera.h"

namespace foundation {

// What a camera sees of some layers, whatever it shows otherwise.
inline std::shared_ptr<engine::RenderTexture> TakeScreenshot(engine::Camera& camera, int layers,
                                                             engine::Int2 size = engine::Screen::Size(),
                                                             int depthBits = 24) {
  auto picture = std::make_shared<engine::RenderTexture>(size, depthBits);
  int before = std::exchange(camera.Layers, layers);
  camera.Render(*picture);
  camera.Layers = before;
  return picture;
}

}  // namespace foundation
