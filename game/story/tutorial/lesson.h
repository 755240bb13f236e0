#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "game/model/restrictions.h"

// A lesson as its writer wrote it: LoadNow<Lesson>("Lessons/StartTutorial"). How one is written is told by
// docs/lessons.md.
namespace story {

struct LessonWord;
using Variables = std::map<std::string, std::string, std::less<>>;

std::string Fill(std::string text, const Variables& variables);  // "{Region}" becomes its value

struct Lesson {
  struct Line {
    int Number = 0;                     // in the file
    std::optional<float> After;         // seconds in its state
    const LessonWord* Word = nullptr;   // none: it only leads on
    std::vector<std::string> Values{};  // one for each parameter of the word
    Variables More{};                   // other settings
    std::string Target{};               // the state to which it leads
  };
  struct State {
    std::string Name;
    std::vector<Line> Lines;
  };
  struct Text {
    std::string Key, English;
  };
  struct Proof {  // what a player does, and where that ends
    int Number;
    std::string Who, Deeds, End;
  };

  std::string Name, File;
  std::string Moment;  // at which it begins; none: when somebody asks for it
  std::vector<std::string> Tags;
  model::Restrictions Conditions;
  story::Variables Variables;
  std::vector<State> States;
  std::vector<Line> Always;  // of each state
  std::vector<Text> Texts;
  std::vector<Proof> Proofs;
  std::vector<std::string> Errors;  // "content/lessons/HoldTutorial.lesson:12: there is no word 'lihgt'"

  const State* Find(std::string_view state) const;
  static bool IsEnd(std::string_view state) { return state == "done" || state == "later" || state == "end"; }
};

}  // namespace story
