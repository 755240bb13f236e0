#pragma once
#include "engine/render/change.h"
#include "engine/render/shader.h"

namespace engine {

class RenderTexture;
struct PixelRect;
struct DrawList;

// All that talks to OpenGL. Until Open nothing is played; draw lists are made all the same.
struct Player {
  static void Open();   // after Window::Open: a new context is current on this thread
  static void Close();  // before it goes, and with it what was drawn into images
  static void Play(DrawList& list);
  static bool IsStale(const DrawList& list);  // it would look other than when it was last played
  static Change LastChange();                 // of what concerns all that is drawn
  static Change LastChange(const Texture& texture);
  static void Forget();  // what was drawn is lost: every list is stale
  static void ReadBack(Texture& texture);
  static void Copy(Texture& from, RenderTexture& to);
  static void CopyToWindow(RenderTexture& from);                       // of the same size
  static void Copy(Texture& from, RenderTexture& to, PixelRect part);  // of images of the same size
  // An image holds a rectangle of a picture that is as large as `all`. Makes a part of it empty, and as deep as the
  // picture is there.
  static void Clear(RenderTexture& image, PixelRect of, Texture& depth, Int2 all, PixelRect part);
  static void Finish();  // waits until all is drawn
  static void Tidy();    // frees what lay on the card and is gone: drawing does it, too

private:
  static void Begin();  // brings over what has changed
  static void DrawInto(RenderTexture& target);
  static void ReadFrom(Texture& texture);
  static void Show(Texture* texture, int unit);
};

}  // namespace engine
