#pragma once
#include <cstdint>
#include <map>
#include <memory>
#include <set>
#include <vector>

#include "engine/render/card.h"
#include "engine/render/change.h"
#include "engine/render/renderer.h"
#include "engine/render/shader.h"

// What is to be drawn, as plain data. Cameras write it, Player plays it to OpenGL; nobody else needs this.
namespace engine {

class RenderTexture;

struct CardVertex {
  Vertex vertex;
  std::uint32_t row;  // of its renderer
};

// The triangles of all renderers share one buffer on the card. Here they lie only until it has them.
class VertexStore {
public:
  struct Place {
    std::uint32_t first = 0, room = 0;
  };
  std::map<std::uint32_t, std::vector<CardVertex>> fresh;  // what the card lacks, by its first place
  std::uint32_t size = 0;                                  // of the buffer
  std::uint32_t losses = 1;  // how often the card has lost all: who wrote before the last time has to write anew

  CardVertex* Write(Place& place, std::uint32_t count);
  void Free(Place& place);

private:
  std::set<std::uint32_t> free[31];  // by size, which is a power of two; free halves become one again
};

// What differs between renderers, in a texture that the shaders read.
class RowStore {
public:
  static constexpr int Texels = 16, RowsPerLine = 64;
  enum { World = 0, Clip = 3, Tint = 5, Values = 6 };
  std::vector<Vec4> texels;
  std::vector<char> changedLines;

  int Take();
  void Free(int row) { free.push_back(row); }
  // False when it stood there already.
  bool Write(int row, int texel, const Vec4* from, int count) {
    Vec4* to = &texels[row * Texels + texel];
    if (std::equal(from, from + count, to)) return false;
    std::copy_n(from, count, to);
    changedLines[row / RowsPerLine] = true;
    return true;
  }

private:
  std::vector<int> free;
};

// What a call does without costs no time in its pixels.
struct DrawNeeds {
  int textures = 1;  // main ones
  bool glyphs = false, clipped = false;
  bool operator==(const DrawNeeds&) const = default;
};

struct DrawCall {
  std::shared_ptr<const Shader> shader;
  DrawState state;
  std::vector<std::shared_ptr<Texture>> textures;  // main ones: each row names its own
  std::vector<std::shared_ptr<Texture>> named;     // in the order of the shader's list
  std::uint32_t first = 0, count = 0;              // among the indices
  bool clipped = false;                            // some of what it draws
  bool operator==(const DrawCall&) const = default;
};

// A part of an image, in pixels from the lower left corner.
struct PixelRect {
  int x = 0, y = 0, width = 0, height = 0;
  bool operator==(const PixelRect&) const = default;
};

// From where, and into what.
struct DrawView {
  Matrix camera;                    // from the world to the screen
  float pixel = 0;                  // in world units, at distance 1 for a perspective
  Int2 size;                        // of the picture
  Int2 corner;                      // where it lies in what is drawn into
  RenderTexture* target = nullptr;  // none is the window
  PixelRect part;                   // nothing else is touched; empty: all of it
  bool clearColor = false, clearDepth = false;
  Color background;
  bool wireframe = false;  // only the edges of all triangles
  bool operator==(const DrawView&) const = default;
};

struct DrawList : DrawView {
  static constexpr int MostTextures = 4;
  std::vector<std::uint32_t> indices;
  std::vector<DrawCall> calls;
  bool changed = true;  // since it was last played
  CardObject onCard;
  Change change = 0;  // the last of what is in sight, but for the contents of textures
  Change played = 0;  // when it was last played: see Player::IsStale
};

struct DrawStores {
  VertexStore vertices;
  RowStore rows;
};
DrawStores& Stores();

}  // namespace engine
