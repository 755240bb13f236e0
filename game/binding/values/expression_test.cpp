/*
 * Checks that an expression's text gives the right number for given variables, and that a faulty
 * text is refused with a telling message. The first test parses and evaluates; the second wants
 * the constructor alone to throw, as it never calls Evaluate.
 */
#include "game/binding/values/expression.h"

#include <gtest/gtest.h>

using binding::Expression;

TEST(Expressions, AnswerByPriorityFromTheLeft) {
  struct Case {
    const char* text;
    int a, b, c, answer;
  };
  // The answers tell how terms are grouped: a == b == c with 5, 5, 1 is (5 == 5) == 1, which gives
  // 1, while grouping from the right would give 5 == 0, which is 0.
  for (auto [text, a, b, c, answer] : std::initializer_list<Case>{{"Count > 0 && !IsLocked", 3, 0, 0, 1},
                                                                  {"Count > 0 && !IsLocked", 3, 1, 0, 0},
                                                                  {"a || b && c", 1, 0, 0, 1},
                                                                  {"(a||b)&&c", 1, 0, 0, 0},
                                                                  {"a == b == c", 5, 5, 1, 1},
                                                                  {"!a == b", 0, 1, 0, 1},
                                                                  {"a >= 007", 7, 0, 0, 1},
                                                                  {"Имя.Level < 3 != b", 2, 0, 0, 1}}) {
    // Evaluate asks for a variable by its index, in the order of the text: Count is 0 and IsLocked
    // is 1.
    int values[] = {a, b, c};
    EXPECT_EQ(Expression(text).Evaluate([&](std::size_t i) { return values[i]; }), answer) << text;
  }
}

TEST(Expressions, SayWhatIsWrong) {
  for (auto [text, message] : {std::pair("(a", "Brackets are not matched"),
                               {"a)", "Brackets are not matched"},
                               {"a => 1", "Unsupported function: =>"},
                               {"a > -1", "Unsupported function: -"},
                               {"a &&", "An operation lacks a value"},
                               {"", "The expression is empty"},
                               {"99999999999", "Too large: 99999999999"}})
    try {
      Expression expression(text);
      ADD_FAILURE() << text;
    } catch (const std::exception& error) {
      EXPECT_STREQ(error.what(), message);
    }
}
