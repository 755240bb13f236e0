#pragma once
#include <limits>
#include <memory>
#include <vector>

#include "engine/render/texture.h"
#include "engine/scene/component.h"

namespace engine {

struct DrawList;
struct Renderer;

// The window, in pixels. The frame loop says its size.
struct Screen {
  static Int2 Size();
  static Int2 Corner();  // where it begins in the window, which may be larger
  static void SetSize(Int2 size, Int2 corner = {});
  static Rect SafeArea();  // without notches and round corners
  static void SetNotches(float left, float top, float right, float bottom);
};

struct Camera;

// Makes the picture of a camera in a way of its own, in several steps.
struct CameraPainter {
  virtual ~CameraPainter() = default;
  virtual void Paint(Camera& camera) = 0;  // in each frame, before the window is drawn
};

// Looks along its z axis. Points of the screen are in pixels from the lower left corner, those of the viewport go from
// 0 to 1; their z is the distance from the camera.
struct Camera : Component {
  enum Clearing { Colors, DepthOnly, Nothing };

  bool Orthographic = true;
  float Size = 5;          // half the height, in world units
  float FieldOfView = 60;  // from bottom to top, in degrees
  float Near = 1, Far = 100;
  float Aspect = 0;  // 0: that of what it draws into
  int Depth = 0;     // the lower, the earlier
  Clearing Clear = Colors;
  Color Background{0, 0, 0, 1};
  bool Wireframe = false;                            // draws only the edges of triangles
  int Layers = -1;                                   // one bit each
  int BelowOrder = std::numeric_limits<int>::max();  // leaves out canvases of this order and above
  int FromOrder = std::numeric_limits<int>::min();   // leaves out those below this one: something covers them
  Rect Part;                                         // of its picture, from 0 to 1: the rest stays; empty: all
  std::shared_ptr<RenderTexture> Target;             // none is the window
  CameraPainter* Painter = nullptr;                  // it draws instead; points are still those of the window

  Camera();
  ~Camera() override;

  void Render(RenderTexture& target);  // now, also when it is switched off
  // Only writes what would be drawn.
  DrawList& Prepare(RenderTexture* target = nullptr);

  Int2 PixelSize() const;
  Matrix Projection(Int2 size) const;
  Vec3 WorldToViewport(Vec3 world) const;
  Vec3 ViewportToWorld(Vec3 viewport) const;
  Vec3 WorldToScreen(Vec3 world) const;
  Vec3 ScreenToWorld(Vec3 screen) const;
  engine::Ray RayThrough(Vec2 screen) const;
  bool PointOn(const Node& plane, Vec2 screen, Vec3& world) const;  // of an object's x and y; false beside it

  // All that it shows, the topmost first; also what is out of view or draws nothing.
  std::vector<Renderer*> FrontToBack();

  // That of the interface: of those that draw into the window, the last one. Null when there is none.
  static Camera* Main();
  // All that are switched on, in order of their depth, into the window or an image. For the frame loop. False when the
  // window shows all of it already: then nothing is drawn.
  static bool RenderAll(RenderTexture* screen = nullptr);
  static void PrepareAll();  // the same without OpenGL
  // The window's picture, while only small parts of it are drawn anew; else null.
  static RenderTexture* KeptWindow();

  struct View;  // what it drew last

private:
  friend struct Drawing;
  std::unique_ptr<View> view;
};

}  // namespace engine
