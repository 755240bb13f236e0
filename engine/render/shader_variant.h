#pragma once
#include "engine/render/draw_list.h"

namespace engine {

// A shader as a program of OpenGL: one for each combination of what it is used with.
struct Shader::Variant {
  // Where a program finds its textures: the rows of RowStore, the main ones of a call, those with a name.
  static constexpr int RowsUnit = 0, MainUnit = 1, NamedUnit = MainUnit + DrawList::MostTextures;

  // The text of the shader that stands in for a missing or broken one.
  static constexpr const char* Plain = "#fragment\nvec4 Fragment() { return Main(uv) * Premultiplied(color); }\n";

  DrawNeeds needs;
  std::vector<bool> keywords;  // which of the shader's are on
  CardObject program;
  int camera = -1, ids = -1, pixel = -1;  // places of uniforms
  std::vector<int> globals;

  // By the keywords of this moment. A broken shader is logged.
  static const Variant& Of(const Shader& shader, const DrawNeeds& needs);
};

}  // namespace engine
