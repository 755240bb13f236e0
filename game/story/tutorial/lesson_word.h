#pragma once
#include <functional>
#include <variant>

#include "engine/core/convert.h"
#include "game/story/tutorial/lesson.h"

// What lines of lessons can say. One line adds a word, from the feature that it is about:
//
//   const LessonWord give("give Resource Amount", [](LessonCall call) { … });                     done at once
//   const LessonWord leaves("leaves", [](LessonCall) -> Task<> { … });                            until it is over
//   const LessonWord dark("dark", [](LessonCall) { return Get<…>().Use(); });                     while its state lives
//   const LessonWord aside("aside", [](LessonCall) { …; return Afterwards([] { … }); });          the same
//
// The last two end with their state, however that is left. Small letters are written as they stand; then come the
// parameters: `>Result` is the name of a variable, and those after a `?` may be missing.
namespace story {

class LessonRun;

struct LessonCall {
  LessonRun& Run;
  std::vector<std::string> Values;  // one for each parameter
  Variables More;

  template <class T = std::string>
  T Get(std::size_t index, T otherwise = {}) const {
    return Read(Values.at(index), std::move(otherwise));
  }
  template <class T = std::string>
  T Get(std::string_view name, T otherwise) const {
    auto found = More.find(name);
    return found == More.end() ? otherwise : Read(found->second, std::move(otherwise));
  }
  void Set(std::size_t index, std::string value) const;  // the variable that is named there

private:
  template <class T>
  static T Read(const std::string& text, T otherwise) {
    if constexpr (std::is_same_v<T, std::string>) return text.empty() ? otherwise : text;
    else return text.empty() ? otherwise : Parse<T>(text);
  }
};

struct LessonWord {
  enum class Length { Once, Until, While };
  using Begun = std::variant<std::monostate, Task<>, Subscription>;

  std::vector<std::string> Name, Parameters;  // of the words that are written as they stand, and the others
  std::size_t Needed = 0;                     // of the parameters
  Length Lasts{};
  std::function<Begun(LessonCall)> Begin;

  template <class F>
  LessonWord(std::string_view usage, F begin) : LessonWord(usage) {
    using Result = std::invoke_result_t<F, LessonCall>;
    Lasts = std::is_void_v<Result>                 ? Length::Once
            : std::is_same_v<Result, Subscription> ? Length::While
                                                   : Length::Until;
    Begin = [begin](LessonCall call) -> Begun {
      if constexpr (std::is_void_v<Result>) {
        begin(std::move(call));
        return Begun();
      } else {
        return begin(std::move(call));
      }
    };
    All().push_back(*this);
  }
  static std::vector<LessonWord>& All();
  static const LessonWord* Find(const std::vector<std::string>& words);  // the longest one with which these begin

private:
  explicit LessonWord(std::string_view usage);
};

// For what goes on by itself while a state lives, and for what has to be done when it is left.
Subscription While(Task<> task);
Subscription Afterwards(std::function<void()> undo);

}  // namespace story
