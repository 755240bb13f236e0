#pragma once
#include "engine/render/change.h"
#include "engine/render/draw_list.h"
#include "engine/render/texture.h"

namespace engine {

// All that talks to OpenGL. Until Open nothing is played; draw lists are made all the same.
struct Player {
  static void Open();   // after Window::Open: a new context is current on this thread
  static void Close();  // before it goes, and with it what was drawn into images
  static bool IsOpen();
  static void Play(DrawList& list);
  static bool IsStale(const DrawList& list);  // it would look other than when it was last played
  static Change LastLoss();                   // of all that was drawn
  static Change LastChange(const Texture& texture);
  static bool HasChanged(const Shader& shader, Change since);  // what is the same for all, where this one reads it
  // Where an image has changed since then; empty: anywhere.
  static std::vector<PixelRect> ChangedSince(const Texture& texture, Change then);
  static void Forget();  // what was drawn is lost: every list is stale
  static void ReadBack(Texture& texture);
  static bool IsLost(const Texture& texture);  // it lay on the card only, and that has forgotten it
  // Changes a part of what lies on the card only; false when it doesn't.
  static bool Write(Texture& texture, Int2 at, Int2 size, const std::uint8_t* from);
  static void Copy(Texture& from, RenderTexture& to);
  static void CopyToWindow(RenderTexture& from);                       // of the same size
  static void Copy(Texture& from, RenderTexture& to, PixelRect part);  // of images of the same size
  // An image holds a picture from a corner on. Makes a part of the picture empty, and as deep as another is there.
  static void Clear(RenderTexture& image, Int2 corner, Texture& depth, PixelRect part);
  static void Release(RenderTexture& image);  // what it holds, until it is drawn into again
  static void Finish();                       // waits until all is drawn
  static void Tidy();                         // frees what lay on the card and is gone: drawing does it, too

private:
  static void Begin();  // brings over what has changed
  static void DrawInto(RenderTexture& target, PixelRect part = {});
  static void ReadFrom(Texture& texture);
  static void Show(Texture* texture, int unit);
};

}  // namespace engine
