/*
 * Reads texts of good and broken entries, writes the good ones again, and tries FindValue on a
 * standard map.
 */
#include "game/foundation/dictionary_utils.h"

#include <gtest/gtest.h>

#include "engine/core/testing.h"

using namespace foundation;

TEST(DictionaryUtils, ReadWhatTheyWriteAndMore) {
  struct Case {
    const char* text;
    NamedNumbers numbers;
  };
  for (auto& [text, numbers] : std::initializer_list<Case>{
           {"", {}},
           {"b=1767647131;a=-20;", {{"b", 1767647131}, {"a", -20}}},
           {"a=1;b=2;a=3", {{"a", 3}, {"b", 2}}},
           {";a;=5;b=1=2;", {{"", 5}, {"b", 1}}},
       }) {
    EXPECT_EQ(Deserialize(text), numbers) << text;
    EXPECT_EQ(Deserialize(Serialize(numbers)), numbers) << text;
  }
  // One log entry is expected for each broken number, in the order of the text below; ok between
  // them still gets through.
  for (auto broken : {"a=", "b=1x", "c= 1", "d=99999999999999999999"}) ExpectLog(std::string("no number: ") + broken);
  EXPECT_EQ(Deserialize("a=;b=1x;ok=1;c= 1;d=99999999999999999999"), (NamedNumbers{{"ok", 1}}));

  std::map<std::string, int> map{{"sofa", 3}};
  EXPECT_EQ(*FindValue(map, "sofa"), 3);
  EXPECT_EQ(FindValue(map, "bed"), nullptr);
}
