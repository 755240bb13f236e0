#pragma once
#include <bit>

#include "engine/render/camera.h"
#include "engine/render/draw_list.h"

namespace engine {

// The triangles of one material of a renderer.
struct Piece {
  int row = -1;
  VertexStore::Place place;
  std::vector<std::uint16_t> triangles;
  std::shared_ptr<const Shader> shader;  // none: not drawn
  std::uint32_t materialVersion = 0;
  std::shared_ptr<Texture> texture;
  std::vector<std::shared_ptr<Texture>> named;
  DrawState state;
};

struct Renderer::Drawn {
  std::vector<Piece> pieces;
  ShaderValues values;
  Color tint;
  std::shared_ptr<Texture> texture;  // that came with its triangles
  Bounds local = Bounds::Nothing(), world = Bounds::Nothing();
  std::uint32_t nodeVersion = 0, valuesVersion = 0, texturesVersion = 0;
  Color writtenTint{-1, -1, -1, -1};
  Vec4 clip{1, 1, 0, 0};
  Change changed = 0;        // the last of what lies on the card for it
  std::int64_t seen = -1;    // the frame in which a camera last drew it
  bool toldVisible = false;  // to the components of its object

  ~Drawn();
};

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
  friend struct Renderer;
  static void Update(Renderer& renderer, const Vec4& clip);
  static void Build(Renderer& renderer);
  static bool WriteValues(Renderer& renderer);  // true when the picture changes
  static bool HidesByDepth(const Renderer& renderer);
  static void Cut(Camera::View& view);
};

}  // namespace engine
