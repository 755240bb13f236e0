#pragma once
#include "engine/render/shader.h"

namespace engine {

class RenderTexture;
struct DrawList;

// All that talks to OpenGL. Until Open nothing is played; draw lists are made all the same.
struct Player {
  static void Open();   // a new context of OpenGL ES 3.0 is current on this thread, and stays
  static void Close();  // it goes, and with it what was drawn into images
  static void Play(DrawList& list);
  static void ReadBack(Texture& texture);
  static void Copy(Texture& from, RenderTexture& to);
  static void Finish();  // waits until all is drawn

private:
  static void Begin();  // brings over what has changed
  static void DrawInto(RenderTexture& target);
  static void Show(Texture* texture, int unit);
  static const Shader::Variant& VariantOf(const Shader& shader, int textures, bool glyphs);
};

}  // namespace engine
