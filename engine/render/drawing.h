#pragma once
#include "engine/render/camera.h"
#include "engine/render/drawn.h"

namespace engine {

// What a camera drew last.
struct Camera::View {
  struct Item {
    Renderer* renderer;
    int clip;    // among the clip areas; -1 is none
    int canvas;  // among the canvases; -1 is none
    int canvasOrder = 0, order = 0;
    bool above = false;  // graphics come first
    float depth = 0;
    int place;  // in the tree
    bool visible = false;
    Bounds shown = Bounds::Nothing();  // where the window shows it
  };
  std::vector<Item> items;  // in drawing order
  DrawList list;
  std::pair<std::vector<DrawCall>, std::vector<std::uint32_t>> before;  // their memory is for the next list
  int gathered = 0, layers = 0;
  std::uint32_t changes = 0;
  bool isNew = true;  // since the window last showed it, more than single renderers have changed
};

// Writes draw lists.
struct Drawing {
  static DrawList& Prepare(Camera& camera);
  static int Gathering();     // goes up when the renderers of the scene have to be gathered anew
  static void TellVisible();  // who has come into view or left it, after all cameras have drawn
  // Where on the image that a camera draws something is, in pixels; what overlaps is one.
  static std::vector<PixelRect> Covered(const Camera& camera);
  // The part of the window in which something has changed since it was last shown; empty when that can't be told.
  static PixelRect Changed(const Camera& camera);
  static void SetShown(Camera& camera);

private:
  static void Cut(Camera::View& view);
};

}  // namespace engine
