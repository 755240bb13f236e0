#pragma once
#include <cstdint>
#include <memory>
#include <span>
#include <string>
#include <vector>

#include "engine/core/math.h"
#include "engine/render/card.h"
#include "engine/render/change.h"

namespace engine {

// Pixels, from the lower left corner, with colours multiplied by their alpha. Can be made on any thread; the graphics
// card gets it when it is first drawn.
class Texture {
public:
  // Bytes a pixel. A distance is a half float, for GlyphPage; how far things are in an image is known to shaders only.
  enum Format { Color = 4, Distance = 2, Far = 0 };

  explicit Texture(Int2 size, Format format = Color, std::vector<std::uint8_t> pixels = {});
  virtual ~Texture();
  // PNG and JPEG. Null when it is neither.
  static std::shared_ptr<Texture> FromImage(std::span<const std::uint8_t> file);
  // From colours that lie in a mapped file: all pixels, then those of each smaller copy.
  static std::shared_ptr<Texture> From(Int2 size, int mipmaps, std::shared_ptr<const std::uint8_t> all);
  std::string ToPng();

  Int2 Size() const { return size; }
  int Id() const { return id; }  // never 0
  Format PixelFormat() const { return format; }
  const std::vector<std::uint8_t>& Pixels();  // read back from the graphics card when they lie only there
  void SetPixels(std::vector<std::uint8_t> pixels);
  void SetPixels(Int2 at, Int2 size, std::span<const std::uint8_t> pixels);  // a rectangle of it
  engine::Color Pixel(int x, int y);

  // To be set before it is first drawn.
  bool Repeat = false;  // outside 0 to 1; else the edge goes on
  int Mipmaps = 0;      // smaller copies, each half as large, for what is drawn much smaller than it is
  void MakeMipmaps();   // beforehand, on a worker: else they are made when it is first drawn

protected:
  friend struct Player;
  Int2 size;
  Format format;
  int id;
  std::vector<std::uint8_t> pixels;  // empty once they lie on the card, unless code changes them
  Int2 changedFrom, changedTo;
  Change changed = 0;  // the last one since it was made
  CardObject onCard;
  std::vector<std::vector<std::uint8_t>> smaller;
  bool keep;
  std::shared_ptr<const std::uint8_t> given;  // see From; none once code has changed them
};

// What a camera can draw into.
class RenderTexture : public Texture {
public:
  explicit RenderTexture(Int2 size, int depthBits = 24);  // 0: nothing that is hidden by depth or marks
  // With how far away everything in it is, from 0 to 1, for shaders.
  static std::shared_ptr<RenderTexture> WithDepth(Int2 size);
  const std::shared_ptr<Texture>& Depth() const { return readable; }
  static bool IsSupported(Format format) { return format == Color; }
  void CopyFrom(Texture& other);  // scaled to the size of this one

private:
  friend struct Player;
  CardObject frame, depth;
  std::shared_ptr<Texture> readable;  // in the place of `depth`
  bool hasDepth;
};

// A part of a texture, as drawn by an artist: sizes are in units of the drawing, which may hold several pixels.
struct Sprite {
  std::shared_ptr<engine::Texture> Texture;
  Rect Place;                      // in pixels
  float Scale = 1;                 // pixels a unit
  std::array<float, 4> Borders{};  // left, top, right, bottom of a nine-slice, in units
  Vec2 Pivot{.5f, .5f};

  Vec2 Size() const { return Place.Size() / Scale; }
  Vec2 UvFrom() const;
  Vec2 UvTo() const;
};

}  // namespace engine
