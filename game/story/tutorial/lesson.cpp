/*
 * Turns lesson files into Lesson objects and finds the words that their lines call. Reader goes
 * through the text once: unindented lines are heads, which set properties of the lesson or open a
 * state, and indented ones become lines of the state opened last. Finish then links the states and
 * checks targets, which must wait until the end because a line may lead to a state further down.
 * Mistakes are gathered on the way, and the loader throws them together.
 */
#include "game/story/tutorial/lesson.h"

#include <sstream>

#include "engine/assets/asset.h"
#include "engine/core/text.h"
#include "game/foundation/list_utils.h"
#include "game/story/tutorial/lesson_word.h"

namespace story {

// The 2 stands for the braces: with Cat set to Tom, "{Cat} naps" becomes "Tom naps". Names that
// are no variable stay as written.
std::string Fill(std::string text, const Variables& variables) {
  for (auto& [name, value] : variables)
    for (std::size_t at; (at = text.find("{" + name + "}")) != text.npos;) text.replace(at, name.size() + 2, value);
  return text;
}

// Null when there is none. The result points into States, so it holds only until another state is
// added.
const Lesson::State* Lesson::Find(std::string_view state) const {
  auto found = std::ranges::find(States, state, &State::Name);
  return found == States.end() ? nullptr : &*found;
}

namespace {

constexpr std::size_t LongestText = 90;

// The unsigned char matters: isalnum is undefined for the negative values that a plain char can
// have.
bool IsName(std::string_view text) {
  return !text.empty() && std::ranges::all_of(text, [](unsigned char c) { return std::isalnum(c) || c == '_'; });
}
// Takes it off the beginning.
bool Take(std::string& text, std::string_view beginning) {
  // Leaves text untouched when it doesn't fit, so callers can try one beginning after another.
  if (!text.starts_with(beginning)) return false;
  text = Trim(text.substr(beginning.size()));
  return true;
}
std::string TakeWord(std::string& text) {
  // The last word has no space behind it; then the whole text is taken and nothing is left.
  auto word = text.substr(0, text.find(' '));
  Take(text, word);
  return word;
}

struct Reader {
  Lesson& lesson;
  int number = 0;
  // Points into States or Always. Adding a state can move the others in memory, so each head of a
  // state sets it anew.
  std::vector<Lesson::Line>* here = nullptr;

  void Error(const std::string& what) {
    // Only notes the mistake. Reading goes on, so callers must leave the lesson in a form that
    // later lines can work with.
    lesson.Errors.push_back(lesson.File + ":" + std::to_string(number) + ": " + what);
  }

  void Read(const std::string& text) {
    std::istringstream in(text);
    for (std::string line; std::getline(in, line);) {
      ++number;
      // A # begins a comment only at the start or after a space, so a#b stays whole. This holds
      // within quotes too.
      for (std::size_t at = 0; (at = line.find('#', at)) != line.npos; ++at)
        if (at == 0 || line[at - 1] == ' ') line.resize(at);
      // Must be asked before Trim removes the indentation. Only a space counts, not a tab.
      bool isWithin = line.starts_with(' ');
      if (line = std::string(Trim(line)); line.empty()) continue;
      if (!isWithin) ReadHead(std::move(line));
      else if (here) here->push_back(ReadLine(std::move(line)));
      else Error("this belongs to no state");
    }
    Finish();
  }

  void ReadHead(std::string line) {
    if (Take(line, "~ ")) return ReadProof(line);
    if (Take(line, "at ")) {
      lesson.Moment = line;
      return;
    }
    if (Take(line, "tag ")) return lesson.Tags.push_back(line);
    if (Take(line, "when ")) return ReadCondition(line);
    if (Take(line, "use ")) {
      auto used = LoadNow<Lesson>("Lessons/" + line);
      if (!used) return Error("there is no lesson " + line);
      // Takes over only the lines under "always", not the states or variables. Their targets must
      // exist in the lesson that uses them, where Finish checks them.
      return void(lesson.Always.insert(lesson.Always.end(), used->Always.begin(), used->Always.end()));
    }
    if (line.ends_with(':') && IsName(line.substr(0, line.size() - 1))) {
      line.pop_back();
      // The state is added even after this error, so that its lines have a place to go; the loader
      // refuses the lesson anyway.
      if (lesson.Find(line) || Lesson::IsEnd(line)) Error("there is a state " + line + " already");
      here = line == "always" ? &lesson.Always : &lesson.States.emplace_back(Lesson::State{line, {}}).Lines;
      return;
    }
    auto equals = line.find(" = ");
    if (equals == line.npos || !IsName(line.substr(0, equals))) return Error("nobody understands '" + line + "'");
    lesson.Variables[line.substr(0, equals)] = Unquoted(line.substr(equals + 3));
  }

  void ReadProof(const std::string& line) {
    // The last " = " counts, so the deeds may contain one. "Mira: taps = done" has its colon at 4
    // and the sign at 10, which leaves the four letters of "taps" between them.
    auto colon = line.find(": "), equals = line.rfind(" = ");
    if (colon == line.npos || equals == line.npos) return Error("a proof says who: deeds = end");
    lesson.Proofs.push_back(
        {number, line.substr(0, colon), line.substr(colon + 2, equals - colon - 2), line.substr(equals + 3)});
  }

  // "not QuestCompleted LastStop": a kind of the definitions, and its values in their order.
  void ReadCondition(std::string line) {
    bool isNot = Take(line, "not ");
    auto kind = TakeWord(line);
    auto* type = FindType<model::RestrictionDef>(kind + "RestrictionDef");
    if (!type || !type->make) return Error("there is no condition " + kind);
    model::Restriction made(static_cast<model::RestrictionDef*>(MakeAs(*type, typeid(model::RestrictionDef))));
    try {
      // Values fill the fields in the order in which the type lists them. Fields without a value
      // keep what they were made with, and a value too many is an error.
      for (auto field = type->fields.begin(); !line.empty(); ++field) {
        if (field == type->fields.end()) throw std::runtime_error("it takes less");
        Parse(*field->type, field->In(dynamic_cast<void*>(made.get())), TakeWord(line));
      }
    } catch (const std::exception& error) {
      Error(kind + ": " + error.what());
    }
    struct Not : model::RestrictionDef {
      model::Restriction condition;
      bool IsPasses() const override { return !condition->IsPasses(); }
    };
    if (isNot) {
      auto opposite = std::make_shared<Not>();
      // The wrapper takes over the old condition while made becomes the wrapper, so a single
      // pointer goes into the list in both cases.
      opposite->condition = std::exchange(made, opposite);
    }
    lesson.Conditions.push_back(std::move(made));
  }

  // ---- within a state ----

  std::string AddText(const std::string& english) {
    if (english.size() > LongestText) Error("more than " + std::to_string(LongestText) + " letters");
    // The number follows the order in the file: the third text of Bridge is "lesson.Bridge.3". A
    // text put in before others shifts the keys of those behind it, and translations are looked up
    // by key.
    auto key = "lesson." + lesson.Name + "." + std::to_string(lesson.Texts.size() + 1);
    lesson.Texts.push_back({key, english});
    return key;
  }
  static std::string Unquoted(const std::string& token) {
    // Both the variables of a lesson and the values in its lines pass here, so "yes" on either
    // side compares as True. In quotes it stays the word yes.
    if (token == "yes") return "True";
    if (token == "no") return "False";
    return token.size() > 1 && token.front() == '"' && token.back() == '"' ? token.substr(1, token.size() - 2) : token;
  }

  Lesson::Line ReadLine(std::string text) {
    Lesson::Line line{.Number = number};
    if (Take(text, "after ")) line.After = Parse<float>(TakeWord(text));
    // The spaces put in front let a line match that begins with its arrow: "-> done" gives the
    // target done and an empty text. The last arrow counts.
    if (auto arrow = ("  " + text).rfind(" -> "); arrow != std::string::npos) {
      line.Target = Trim(("  " + text).substr(arrow + 4));
      text = Trim(("  " + text).substr(0, arrow));
    }
    if (text.empty()) return line;
    // "Wanda: (Right) That's crooked."
    if (auto colon = text.find(": "); colon != text.npos && std::isupper(text[0]) && IsName(text.substr(0, colon))) {
      auto who = text.substr(0, colon);
      text = Trim(text.substr(colon + 2));
      std::string place;
      // "(Right) Look" gives the place Right and the words Look. Without a closing bracket and a
      // space it all stays in the words.
      if (auto end = text.find(") "); text[0] == '(' && end != text.npos) {
        place = text.substr(1, end - 1);
        text = text.substr(end + 2);
      }
      line.Word = LessonWord::Find({"speaks"});
      line.Values = {who, AddText(text), place};
    } else {
      ReadWord(line, text);
    }
    if (line.Word && line.Word->Lasts != LessonWord::Length::Until && !line.Target.empty())
      Error("there is nothing to wait for: write '-> " + line.Target + "' on a line of its own");
    return line;
  }

  void ReadWord(Lesson::Line& line, const std::string& text) {
    std::vector<std::string> tokens;
    for (std::size_t at = 0; at < text.size();) {
      bool isQuoted = false;
      auto end = at;
      // A space within quotes doesn't end a token. The quotes stay on it for now, since Unquoted
      // needs them to tell "yes" from yes.
      for (; end < text.size() && (isQuoted || text[end] != ' '); ++end) isQuoted ^= text[end] == '"';
      if (end > at) tokens.push_back(text.substr(at, end - at));
      at = end + 1;
    }
    line.Word = LessonWord::Find(tokens);
    if (!line.Word) return Error("there is no word '" + text + "'");
    tokens.erase(tokens.begin(), tokens.begin() + static_cast<std::ptrdiff_t>(line.Word->Name.size()));
    for (auto& token : tokens) {
      auto equals = token.find('=');
      // Only a plain name before the sign makes an option. A quoted text with = in it begins with
      // a quote, fails IsName and remains a value.
      if (equals != token.npos && IsName(token.substr(0, equals)))
        line.More[token.substr(0, equals)] = Unquoted(token.substr(equals + 1));
      else line.Values.push_back(token);
    }
    auto& parameters = line.Word->Parameters;
    if (line.Values.size() < line.Word->Needed || line.Values.size() > parameters.size())
      Error("'" + text + "' has other values than " + Join(parameters, " "));
    // Optional values that were left out become empty texts, so a word can ask for each parameter
    // by its index. After a wrong count it also keeps the loop below in range.
    line.Values.resize(parameters.size());
    for (std::size_t i = 0; i < parameters.size(); ++i)
      line.Values[i] = parameters[i] == "Words" && !line.Values[i].empty() ? AddText(Unquoted(line.Values[i]))
                                                                           : Unquoted(line.Values[i]);
  }

  // A state without any way out leads to the next one.
  void Finish() {
    auto& states = lesson.States;
    for (std::size_t i = 0; i < states.size(); ++i) {
      // Looks at the state's own lines before those of "always" are added, so a way out there
      // doesn't count. An empty state leads on as well, and the last one leads to "done".
      auto& lines = states[i].Lines;
      if (std::ranges::all_of(lines, [](auto& line) { return line.Target.empty(); }))
        lines.push_back({.Target = i + 1 < states.size() ? states[i + 1].Name : "done"});
      lines.insert(lines.end(), lesson.Always.begin(), lesson.Always.end());
      for (auto& line : lines) {
        number = line.Number;
        if (!line.Target.empty() && !lesson.Find(line.Target) && !Lesson::IsEnd(line.Target))
          Error("there is no state " + line.Target);
      }
    }
  }
};

[[maybe_unused]] const bool loads = AddLoader<Lesson>({"lesson"}, [](const ContentFile& file) {
  auto lesson = std::make_shared<Lesson>();
  // Both must be set before reading: the text keys are built from the name and the error messages
  // from the path.
  lesson->Name = file.Name();
  lesson->File = file.path;
  Reader{*lesson}.Read(file.Read());
  if (!lesson->Errors.empty()) throw std::runtime_error(Join(lesson->Errors, "\n"));
  return lesson;
});

}  // namespace

// ---- words ----

std::vector<LessonWord>& LessonWord::All() {
  // A static inside the function exists from the first call, whichever file's words are built
  // first. Lines keep pointers into this vector, so no word may be added once lessons are read.
  static std::vector<LessonWord> all;
  return all;
}

LessonWord::LessonWord(std::string_view usage) {
  std::istringstream words{std::string(usage)};
  bool isNeeded = true;
  for (std::string word; words >> word;) {
    if (word == "?") {
      isNeeded = false;
    } else if (Parameters.empty() && isNeeded && std::islower(static_cast<unsigned char>(word[0]))) {
      Name.push_back(word);
    } else {
      Parameters.push_back(word);
      Needed += isNeeded;
    }
  }
}

const LessonWord* LessonWord::Find(const std::vector<std::string>& words) {
  // The longest name that fits wins: "hide group Cat Later" finds "hide group", not "hide" with an
  // element called group. Null when no name fits.
  const LessonWord* best = nullptr;
  for (auto& word : All())
    if (word.Name.size() <= words.size() && std::ranges::equal(word.Name, std::span(words).first(word.Name.size())) &&
        (!best || word.Name.size() > best->Name.size()))
      best = &word;
  return best;
}

}  // namespace story
