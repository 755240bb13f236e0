/*
 * Loads the real emoji settings and checks one entry, its voices and both ends of the index range.
 */
#include "game/ui/motion/emoji_store.h"

#include <gtest/gtest.h>

#include "engine/core/testing.h"

TEST(Emoji, AreFoundByNumberWithTheVoiceOfTheHero) {
  Catalogue::Open("build/content");
  auto store = LoadNow<ui::EmojiStore>("Settings/EmojiStore");
  // Stops the test here, since the lines below dereference the store.
  ASSERT_TRUE(store);
  EXPECT_EQ(store->emojies.size(), 8u);
  auto& emoji = store->GetEmoji(3);
  EXPECT_EQ(emoji.Text, "ui.emoji.laugh");
  EXPECT_TRUE(emoji.Icon);
  EXPECT_EQ(emoji.GetVoice(ui::HeroGender::Female), emoji.FemaleVoice);
  EXPECT_NE(emoji.GetVoice(ui::HeroGender::Male), emoji.FemaleVoice);
  EXPECT_THROW(store->GetEmoji(-1), std::out_of_range);
  // Eight entries end at 7.
  EXPECT_THROW(store->GetEmoji(8), std::out_of_range);
}
