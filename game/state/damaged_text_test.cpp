/*
 * Spoils a sound text letter by letter, and breaks others off early, to see what ReadDamaged still
 * finds in them.
 */
#include "game/state/damaged_text.h"

#include <gtest/gtest.h>

namespace state {

// Whatever one letter becomes, all members but one are there.
TEST(DamagedText, LosesOneMember) {
  const std::string sound =
      R"({"Version":40,"Player":{"Name":"a\"}{,\\","Id":[1,{"Deep":"]"}]},"Empty":{},"Word":"so, it is","Gold":{"Gold":30},"End":[]})";
  const Json whole = ParseJson(sound);
  for (std::size_t at = 0; at < sound.size(); ++at)
    for (char letter : {'x', '"', '{', '}', '[', ']', ',', ':', '\\', '\x01'}) {
      auto text = sound;
      if (text[at] == letter) continue;
      text[at] = letter;
      SCOPED_TRACE(text);
      auto members = ReadDamaged(text);
      int lost = 0;
      // A member with a changed value is lost as well. Additional ones are not counted: a spoilt
      // name loses one member and may bring another.
      for (auto& [name, value] : whole.as_object()) lost += !members.contains(name) || members.at(name) != value;
      EXPECT_LE(lost, 1);
    }
}

TEST(DamagedText, IsReadUpToWhereItBreaksOff) {
  // D itself is closed and only the outer brace is missing, yet D counts as the damaged member.
  // The inner A must not replace the outer one.
  EXPECT_EQ(ReadDamaged(R"({"A":1,"B":{"C":2},"D":{"E":{"A":7}})"), JsonObject({{"A", 1}, {"B", {{"C", 2}}}}));
  for (auto* text : {"", "{", "{}", "\"", "[[[[", "{\"", "{\"A", "{\"A\"", "{\"A\":", "rubbish"})
    EXPECT_TRUE(ReadDamaged(text).empty()) << text;
}

}  // namespace state
