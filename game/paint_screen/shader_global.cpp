#include "engine/render/shader.h"

namespace paint_screen {

// A value that all shaders can read, for clips to move.
struct ShaderGlobal : Component {
  std::string Global;
  float Value = 0;

  void OnLateUpdate() override {
    if (std::exchange(shown, Value) != Value) Globals::Set(Global, Value);
  }

private:
  float shown = 0;
};
REFLECT(ShaderGlobal, Component, Global, Value)

}  // namespace paint_screen
