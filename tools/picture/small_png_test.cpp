/*
 * Packs an image of 602 colours, more than a palette holds, and reads it back to see what became
 * of them.
 */
#include "tools/picture/small_png.h"

#include <gtest/gtest.h>

namespace painting {

TEST(SmallPngs, KeepWhatIsFlatAndReplaceRareShades) {
  Texture image({40, 30});
  std::vector<std::uint8_t> pixels;
  for (int y = 0; y < 30; ++y)
    for (int x = 0; x < 40; ++x) {
      bool isFlat = y < 15;  // else a colour of its own
      auto shade = static_cast<std::uint8_t>(x * 6);
      pixels.insert(pixels.end(), {isFlat ? std::uint8_t{200} : shade, static_cast<std::uint8_t>(y < 15 ? 10 : y * 8),
                                   static_cast<std::uint8_t>(x < 20 ? 30 : 90), 255});
    }
  image.SetPixels(pixels);
  auto png = ToSmallPng(image);
  auto read = Texture::FromImage({reinterpret_cast<const std::uint8_t*>(png.data()), png.size()});
  ASSERT_TRUE(read);
  ASSERT_EQ(read->Size(), image.Size());
  // The first half of the bytes is rows 0 to 14 with their two frequent colours, which must come
  // back exactly; the 600 single ones may move by 16 a channel.
  for (std::size_t i = 0; i < pixels.size(); ++i)
    ASSERT_NEAR(read->Pixels()[i], pixels[i], i < pixels.size() / 2 ? 0 : 16) << i;
}

}  // namespace painting
