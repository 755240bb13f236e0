/*
 * Writes through three storages, one without a prefix, one for a feature and one nested in it, and
 * checks that equal keys don't collide although the same Settings lie below.
 */
#include "game/foundation/key_value_storage.h"

#include <gtest/gtest.h>

#include "engine/device/testing.h"
#include "game/foundation/byte_arrays.h"

using namespace foundation;

TEST(KeyValueStorages, KeepTheirKeysApart) {
  enum class Mode { Off, On, Auto };
  TempFolder folder;
  Settings::Open(folder.path);
  KeyValueStorage all, fair("Fair"), seen("Seen", fair);
  EXPECT_TRUE(seen.SetString("sofa", "red") && fair.SetInt("count", 2) && all.SetInt("count", -1));
  EXPECT_TRUE(fair.SetEnum("mode", Mode::Auto) && fair.SetBool("open", false) && fair.SetDouble("price", .1));
  EXPECT_EQ(all.GetString("Fair.Seen.sofa"), "red");
  // The length is given because the text would otherwise end at its first zero byte.
  EXPECT_TRUE(SetByteArray(fair, "picture", std::string_view("\0\xFF\n", 3)));
  EXPECT_EQ(GetByteArray(fair, "picture"), std::string("\0\xFF\n", 3));
  EXPECT_EQ(GetByteArray(fair, "drawing"), std::nullopt);
  EXPECT_EQ(fair.GetInt("count"), 2);
  EXPECT_EQ(fair.GetEnum<Mode>("mode"), Mode::Auto);
  EXPECT_EQ(fair.GetDouble("price"), .1);
  EXPECT_EQ(fair.GetBool("open"), false);
  EXPECT_EQ(fair.GetBool("count"), true);
  EXPECT_EQ(all.GetBool("count"), false);
  // The bool was stored as "Fair.open", so the storage without a prefix finds nothing under
  // "open".
  EXPECT_EQ(all.GetBool("open"), std::nullopt);
  EXPECT_EQ(all.GetEnum<Mode>("mode"), std::nullopt);
  Settings::Close();
}
