/*
 * Runs ParseCsv over a table of texts, from an empty one to a quote that never closes, and
 * compares whole rows.
 */
#include "game/foundation/csv.h"

#include <gtest/gtest.h>

using namespace foundation;

TEST(Csv, IsReadRowByRow) {
  using Rows = std::vector<std::vector<std::string>>;
  struct Case {
    const char* text;
    Rows rows;
  };
  // A break inside quotes comes out as \n whichever kind it was; a final break adds no row.
  for (auto& [text, rows] : std::initializer_list<Case>{
           {"", {}},
           {"\xEF\xBB\xBFkey,en\r\nhello,\"Well, \"\"hello\"\"\"\n\nbye,Bye",
            {{"key", "en"}, {"hello", "Well, \"hello\""}, {"bye", "Bye"}}},
           {"a,\"two\r\n\r\nlines\",b\rc", {{"a", "two\n\nlines", "b"}, {"c"}}},
           {",\n  \na,", {{"", ""}, {"  "}, {"a", ""}}},
           {"\"ab\"c,d, \"e\"", {{"abc", "d", " \"e\""}}},
           {"\"\",\"\"\"\"", {{"", "\""}}},
           {"a,\"never ends,\n", {{"a", "never ends,"}}},
       })
    EXPECT_EQ(ParseCsv(text), rows) << text;
}
