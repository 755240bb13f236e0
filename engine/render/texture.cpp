/*
 * Holds pictures in memory for the card and turns them from and into image files. Pixels may lie
 * in the texture's own vector, in memory given to it, or on the card alone, and Pixels() brings
 * them into the vector when they are needed there. Changes record a new change and the area it
 * covers, and changes made in memory drop the smaller copies. Rows run from the bottom up and
 * colors are multiplied by their alpha, so FromImage and ToPng convert both.
 */
#include "engine/render/texture.h"

#include <zlib.h>

#include <atomic>
#include <bit>
#include <cstdlib>
#include <cstring>

// The library's own packing makes PNG files a third larger.
static unsigned char* PackPng(unsigned char* data, int count, int* packed, int) {
  // The bound is the most that zlib can need, so the buffer can't be too small; compress2 then
  // sets size to the bytes used. The PNG writer releases the buffer with free, so it has to come
  // from malloc.
  uLongf size = compressBound(static_cast<uLong>(count));
  auto* to = static_cast<unsigned char*>(std::malloc(size));
  if (!to || compress2(to, &size, data, static_cast<uLong>(count), Z_DEFAULT_COMPRESSION) != Z_OK) {
    std::free(to);
    return nullptr;
  }
  *packed = static_cast<int>(size);
  return to;
}

// These settings are read by the two headers below and have no effect after them.
#define STBIW_ZLIB_COMPRESS PackPng
#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_STATIC
#define STBI_ONLY_PNG
#define STBI_ONLY_JPEG
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STB_IMAGE_WRITE_STATIC
#pragma clang diagnostic push
#pragma clang diagnostic ignored "-Wunused-function"
#include <stb/stb_image.h>
#include <stb/stb_image_write.h>
#pragma clang diagnostic pop

#include "engine/render/player.h"

namespace engine {
namespace {
// Atomic, so that textures made on several threads at once get different ids. The first is 1.
std::atomic<int> lastId = 0;
}

Texture::Texture(Int2 size, Format format, std::vector<std::uint8_t> from)
    : size(size), format(format), id(++lastId), pixels(std::move(from)), changedTo(size), keep(false) {
  // The format is also the number of bytes a pixel takes. Missing pixels become 0, and too many
  // are cut off.
  pixels.resize(static_cast<std::size_t>(size.x) * size.y * format);
}

Texture::~Texture() = default;

// Answers null for a file that can't be decoded.
std::shared_ptr<Texture> Texture::FromImage(std::span<const std::uint8_t> file) {
  int width = 0, height = 0, channels = 0;
  stbi_uc* image =
      stbi_load_from_memory(file.data(), static_cast<int>(file.size()), &width, &height, &channels, STBI_rgb_alpha);
  if (!image) return nullptr;
  std::size_t row = static_cast<std::size_t>(width) * 4;
  std::vector<std::uint8_t> pixels(row * height);
  for (int y = 0; y < height; ++y) {
    // Image files begin with the top row, textures with the bottom one.
    const stbi_uc* from = image + row * (height - 1 - y);
    std::uint8_t* to = pixels.data() + row * y;
    for (std::size_t x = 0; x < row; x += 4) {
      int alpha = from[x + 3];
      for (int c = 0; c < 3; ++c) to[x + c] = static_cast<std::uint8_t>((from[x + c] * alpha + 127) / 255);
      to[x + 3] = static_cast<std::uint8_t>(alpha);
    }
  }
  stbi_image_free(image);
  auto texture = std::make_shared<Texture>(Int2{width, height}, Color, std::move(pixels));
  // The most to make; MakeMipmaps lowers it to what the size allows. For 300 x 200 that is 7.
  texture->Mipmaps = 10;
  texture->MakeMipmaps();
  return texture;
}

// Starts with no size, so that the constructor makes no pixels, and gets the real one afterwards.
// The shared pointer keeps the memory alive, which has to hold the full picture first, four bytes
// a pixel.
std::shared_ptr<Texture> Texture::From(Int2 size, int mipmaps, std::shared_ptr<const std::uint8_t> all) {
  auto texture = std::make_shared<Texture>(Int2());
  texture->size = size;
  texture->Mipmaps = mipmaps;
  texture->given = std::move(all);
  return texture;
}

// Takes Mipmaps as a wish and leaves the real number there, 0 if it isn't a color texture or has
// no pixels in memory. Each level is made from the one before, by averaging squares of four
// pixels.
void Texture::MakeMipmaps() {
  smaller.clear();
  Mipmaps =
      std::clamp(static_cast<int>(std::bit_width(static_cast<unsigned>(std::min(size.x, size.y)))) - 1, 0, Mipmaps);
  if (format != Color || pixels.empty()) Mipmaps = 0;
  const std::uint8_t* from = pixels.data();
  for (int level = 1, width = size.x; level <= Mipmaps; ++level) {
    int half = size.x >> level, height = size.y >> level;
    // The row length of the level read from, not of the one written. If it is odd, the last column
    // is skipped: 5 pixels become 2.
    std::size_t row = static_cast<std::size_t>(width) * 4;
    auto& to = smaller.emplace_back(static_cast<std::size_t>(half) * height * 4);
    std::uint8_t* at = to.data();
    for (int y = 0; y < height; ++y) {
      const std::uint8_t *lower = from + row * 2 * y, *upper = lower + row;
      for (int x = 0; x < half; ++x, lower += 8, upper += 8)
        for (int c = 0; c < 4; ++c)
          *at++ = static_cast<std::uint8_t>((lower[c] + lower[c + 4] + upper[c] + upper[c + 4] + 2) / 4);
    }
    // Stays valid when smaller grows, as moving a vector doesn't move its bytes.
    from = to.data();
    width = half;
  }
}

std::string Texture::ToPng() {
  // A copy, as the alpha is divided out of it below. Alpha 0 is left alone, since nothing can be
  // divided by it. 100 at alpha 128 becomes 199.
  std::vector<std::uint8_t> plain = Pixels();
  if (format == Color)
    for (std::size_t i = 0; i < plain.size(); i += 4)
      if (int alpha = plain[i + 3]; alpha > 0 && alpha < 255)
        for (int c = 0; c < 3; ++c)
          plain[i + c] = static_cast<std::uint8_t>(std::min(255, (plain[i + c] * 255 + alpha / 2) / alpha));
  std::string png;
  int row = size.x * format;
  auto write = [](void* to, void* data, int count) {
    static_cast<std::string*>(to)->append(static_cast<char*>(data), count);
  };
  // Starting at the last row with a negative step writes the picture from top to bottom.
  stbi_write_png_to_func(write, &png, size.x, size.y, format,
                         plain.data() + static_cast<std::size_t>(row) * (size.y - 1), -row);
  return png;
}

const std::vector<std::uint8_t>& Texture::Pixels() {
  // Copies only the full size, not the smaller levels behind it.
  if (pixels.empty() && given) pixels.assign(given.get(), given.get() + std::size_t{4} * size.x * size.y);
  if (pixels.empty()) Player::ReadBack(*this);
  return pixels;
}

void Texture::SetPixels(std::vector<std::uint8_t> all) {
  pixels = std::move(all);
  pixels.resize(static_cast<std::size_t>(size.x) * size.y * format);
  changed = NewChange();
  changedFrom = {};
  changedTo = size;
  smaller.clear();
  // It still holds the old picture.
  given = nullptr;
}

void Texture::SetPixels(Int2 at, Int2 part, std::span<const std::uint8_t> from) {
  Int2 end{at.x + part.x, at.y + part.y};
  std::size_t row = static_cast<std::size_t>(part.x) * format;
  if (at.x < 0 || at.y < 0 || part.x < 0 || part.y < 0 || end.x > size.x || end.y > size.y ||
      from.size() < row * part.y)
    throw std::out_of_range("pixels outside a texture");
  changed = NewChange();
  // If Player takes the part, the pixels in memory stay untouched. Given memory is read-only, so
  // it is first copied into the vector.
  if (!given && Player::Write(*this, at, part, from.data())) return;
  // Has to run before given is let go, as it may fill the vector from there.
  Pixels();
  smaller.clear();
  given = nullptr;
  keep = Mipmaps > 0;  // who changes a part will change others, and they are made from all of it
  for (int y = 0; y < part.y; ++y)
    std::memcpy(&pixels[(static_cast<std::size_t>(at.y + y) * size.x + at.x) * format], from.data() + row * y, row);
  if (changedFrom.x >= changedTo.x || changedFrom.y >= changedTo.y) {
    changedFrom = at;
    changedTo = end;
  }
  // One rectangle around all changes: 0, 0 to 2, 2 and 5, 5 to 6, 6 become 0, 0 to 6, 6.
  changedFrom = {std::min(changedFrom.x, at.x), std::min(changedFrom.y, at.y)};
  changedTo = {std::max(changedTo.x, end.x), std::max(changedTo.y, end.y)};
}

engine::Color Texture::Pixel(int x, int y) {
  if (x < 0 || y < 0 || x >= size.x || y >= size.y || format != Color) return engine::Color::Clear();
  // Reads given memory where it lies, so one pixel doesn't cost a copy of the whole picture.
  const std::uint8_t* all = pixels.empty() && given ? given.get() : Pixels().data();
  const std::uint8_t* at = all + (static_cast<std::size_t>(y) * size.x + x) * format;
  return {at[0] / 255.f, at[1] / 255.f, at[2] / 255.f, at[3] / 255.f};
}

// Its pixels lie on the card only, so none are made here.
RenderTexture::RenderTexture(Int2 whole, int depthBits) : Texture(Int2()), hasDepth(depthBits > 0) { size = whole; }

std::shared_ptr<RenderTexture> RenderTexture::WithDepth(Int2 size) {
  auto texture = std::make_shared<RenderTexture>(size);
  texture->readable = std::make_shared<Texture>(size, Far);
  return texture;
}

void RenderTexture::CopyFrom(Texture& other) { Player::Copy(other, *this); }

// From pixels to parts of the texture: 64 on a page 256 wide is 0.25. Without a texture the two
// corners are 0, 0 and 1, 1.
Vec2 Sprite::UvFrom() const {
  return Texture ? Place.Min() / Vec2(static_cast<float>(Texture->Size().x), static_cast<float>(Texture->Size().y))
                 : Vec2();
}
Vec2 Sprite::UvTo() const {
  return Texture ? Place.Max() / Vec2(static_cast<float>(Texture->Size().x), static_cast<float>(Texture->Size().y))
                 : Vec2(1, 1);
}

}  // namespace engine
