#pragma once
#include "engine/assets/asset.h"
#include "engine/scene/node.h"
#include "game/story/tutorial/lesson.h"

namespace ui {
struct IMascot;
}

namespace world {
struct HeroView;
}

namespace story {

// One playing of a lesson, state by state. Whatever a state has begun ends when it is left; what is shown and said ends
// with this.
class LessonRun {
public:
  story::Variables Variables;

  LessonRun(Asset<Lesson> lesson, const story::Variables& variables);
  ~LessonRun();

  Task<std::string> Play(std::string from = {});  // the first state, or this one. Answers "done", "later" or "end"
  void Leave(const std::string& to) {
    if (next.empty()) next = to;
  }
  bool IsLeaving() const { return !next.empty(); }  // its state; else it is cut off
  const std::string& State() const { return state; }

  void Speak(const std::string& who, const std::string& text, const std::string& place);
  Node& Stage();  // what the lesson shows lies there, above windows

private:
  struct Active;
  Asset<Lesson> lesson;
  std::string state, next;
  std::string speaker;
  Ref<Node> stage;
  Ref<world::HeroView> away;  // the speaker, who comes from the room
  void ComeFromRoom();
  void GoBack();

public:
  Scope scope;
};

}  // namespace story
