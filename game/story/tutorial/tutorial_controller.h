#pragma once
#include "game/binding/context.h"
#include "game/state/game_state_controller.h"
#include "game/story/tutorial/lesson_run.h"
#include "game/ui/elements/tutorial_state.h"

namespace story {

// A lesson that may be played. Its script says when it begins; conditions set here must hold, too.
struct TutorialDef {
  std::string Id;
  std::optional<std::string> Fsm;  // of the script; none: the lesson of this name
  model::Restrictions Restriction;
  std::vector<std::string> Tags;

  std::string GetScript() const { return Fsm.value_or("Lessons/" + Id); }
};
struct TutorialsDef {
  std::vector<TutorialDef> Tutorials;  // of several that fit, the first one is played
  model::Restrictions Newcomer;        // who is still being shown round; none: nobody
};
struct TutorialsData : Context {
  std::vector<std::string> CompletedTutorials;
};

// Teaches one lesson at a time. Until it has ended nothing is saved: whoever is cut off begins it anew.
class TutorialController : public ui::ITutorialController {
public:
  TutorialController(TutorialsDef& def, TutorialsData& data, state::GameStateController& state)
      : def(def), data(data), state(state) {}

  // These do nothing while a lesson is played, or when none fits.
  using Filter = std::function<bool(const TutorialDef& tutorial, const Lesson& lesson)>;
  void TryPlaySpecificTutorial(std::string_view id);
  void TryPlayAnyTutorial(const Filter& filter = {}, const Variables& variables = {});
  // Something has happened at which lessons may begin. While one is played it waits for the end of that one; the newest
  // counts.
  void Announce(const std::string& moment, const Variables& variables = {});
  Task<> Play(std::string id) override;
  bool PlayBefore(const std::string& tag) override;
  bool IsNewcomer() const override { return AreOn && !def.Newcomer.empty() && IsPasses(def.Newcomer); }

  LessonRun* GetRun() { return run ? &*run : nullptr; }
  const std::string& GetPlayingTutorial() const { return playing; }  // its id; empty when none is played
  bool IsAppropriate(std::string_view id) const;                     // it fits now
  bool IsGoingToPlay() const { return IsAppropriate({}); }           // any does
  bool IsPlayed(std::string_view id) const { return std::ranges::count(data.CompletedTutorials, id) > 0; }
  std::size_t CountPlayed() const { return data.CompletedTutorials.size(); }
  void ForgetTutorial(std::string_view id) { std::erase(data.CompletedTutorials, id); }

  void RegisterTutorialStep();
  void FinishTutorial() { End("done"); }
  void FinishTutorial(const std::string& id);  // another one: it counts as learned
  void AbortTutorial() { End("later"); }       // it comes again

  Task<> PlayFsm(std::string path);  // a script that is no lesson; others may go on beside it

private:
  struct Moment {
    std::string name;
    Variables variables;
  };
  Asset<Lesson> FindAppropriate(const TutorialDef& tutorial) const;
  Task<> Run(TutorialDef tutorial, Asset<Lesson> lesson, Variables variables);
  void End(const std::string& how);
  void MarkCompleted(const std::string& id);

  TutorialsDef& def;
  TutorialsData& data;
  state::GameStateController& state;
  std::string playing;
  std::optional<LessonRun> run;
  int step = 0;
  std::optional<Moment> waiting;

public:
  Scope scope;
};

}  // namespace story
