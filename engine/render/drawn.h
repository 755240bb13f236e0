#pragma once
#include <span>

#include "engine/render/draw_list.h"
#include "engine/render/texture.h"

namespace engine {

// The triangles of one material of a renderer.
struct Piece {
  int row = -1;
  VertexStore::Place place;
  std::size_t content = 0;  // a hash of its corners
  std::vector<std::uint16_t> triangles;
  std::shared_ptr<const Shader> shader;  // none: not drawn
  std::uint32_t materialVersion = 0;
  std::shared_ptr<Texture> texture;
  std::vector<std::shared_ptr<Texture>> named;
  DrawState state;
};

// Writes what a row holds for its shader: the number of the main texture and all values. `find` answers a value by its
// name, null for what nobody has set. False when it stood there already.
template <class Find>
bool WriteRow(int row, const Shader& shader, const Texture* main, const Find& find) {
  std::array<Vec4, RowStore::Texels - RowStore::Values> texels{};
  float* floats = &texels[0].x;
  floats[0] = main ? static_cast<float>(main->Id()) : 0;
  int used = 1;
  for (auto& value : shader.values) {
    const Vec4* set = find(value.name);
    std::copy_n(set ? &set->x : &value.initial.x, value.size, floats + value.place);
    used = std::max(used, value.place + value.size);
  }
  return Stores().rows.Write(row, RowStore::Values, texels.data(), (used + 3) / 4);
}

// What it is cut to: left, bottom, right, top, and how far from there it fades away.
struct ClipEdges {
  Vec4 at, soft;
  bool operator==(const ClipEdges&) const = default;
};

// What of a renderer lies on the card.
struct Renderer::Drawn {
  static std::uint32_t changes;  // of what decides over draw calls, in all renderers

  std::vector<Piece> pieces;
  ShaderValues values;
  Color tint;
  std::shared_ptr<Texture> texture;  // that came with its triangles
  Bounds local = Bounds::Nothing(), world = Bounds::Nothing();
  std::uint32_t nodeVersion = 0, valuesVersion = 0, texturesVersion = 0;
  std::uint32_t losses = 0;  // of the card, when its triangles were made
  Color writtenTint{-1, -1, -1, -1};
  ClipEdges clip;
  Change changed = 0;        // the last of what lies on the card for it
  std::int64_t seen = -1;    // the frame in which a camera last drew it
  bool toldVisible = false;  // to the components of its object

  static void Update(Renderer& renderer, const ClipEdges& clip);  // each frame in which it may be seen
  static void Build(Renderer& renderer);                          // its triangles anew
  bool HidesByDepth() const;  // drawn before all others, the nearest first: what it hides costs nothing then
  ~Drawn();

private:
  void SetCount(std::size_t count);  // of its pieces
  void Write(Piece& piece, std::span<const Vertex> vertices, std::span<const std::uint16_t> triangles);
  static bool WriteValues(Renderer& renderer);  // true when the picture changes
};

}  // namespace engine
