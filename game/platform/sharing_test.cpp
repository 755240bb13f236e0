/*
 * Plays one share through the game's own window: copying the words, closing the window, then
 * reading the file back. It also covers the refusal of a missing picture.
 */
#include "game/platform/sharing.h"

#include <gtest/gtest.h>

#include "engine/device/files.h"
#include "game/foundation/container.h"
#include "game/testing.h"

namespace platform {
namespace {

TEST(Sharing, LaysThePictureDownAndLetsTheWordsBeCopied) {
  TestGame game;
  auto picture =
      std::make_shared<Texture>(Int2{2, 1}, Texture::Color, std::vector<std::uint8_t>{255, 0, 0, 255, 0, 0, 255, 255});
  auto shared = Get<SharingService>().Share(picture, "Look, a dot");
  game.WaitFor("ShareWindow/Copy");
  EXPECT_EQ(game.TextOf("ShareWindow/Counted"), "Look, a dot");
  game.Tap("ShareWindow/Copy");
  game.WaitFor("ShareWindow/Copied");
  // Copying does not end the share; it waits for the window to be destroyed.
  EXPECT_FALSE(shared.IsOver());
  game.Tap("ShareWindow/Done");
  game.Advance(1);
  ASSERT_TRUE(shared.IsOver());
  EXPECT_TRUE(shared.Take());
  auto file = Files::ReadBytes("Share.png").value_or("");
  auto read = Texture::FromImage({reinterpret_cast<const std::uint8_t*>(file.data()), file.size()});
  ASSERT_TRUE(read);
  // PNG loses nothing, so the pixels must come back exactly.
  EXPECT_EQ(read->Pixels(), picture->Pixels());
  // A null picture is turned away before any waiting, so the result can be taken at once.
  EXPECT_FALSE(Get<SharingService>().Share(nullptr, "").Take());
}

}  // namespace
}  // namespace platform
