/*
 * Registers words for reckoning with a lesson's variables, for its progress and for the mascot's
 * speech and place. Each constant ties a usage string to a lambda, which takes its values from the
 * LessonCall by their order in the usage. What one line writes into the run's Variables another
 * can compare or quote. Lambdas that return nothing are done at once, and what Afterwards returns
 * runs its function when the line's effect ends.
 */
#include "engine/async/waits.h"
#include "game/foundation/container.h"
#include "game/library/levels_provider.h"
#include "game/platform/localization.h"
#include "game/story/tutorial/lesson_run.h"
#include "game/story/tutorial/lesson_word.h"
#include "game/story/tutorial/tutorial_controller.h"
#include "game/ui/mascot/mascot.h"

// Words that any lesson needs: values, steps, and the one who speaks.
namespace story {
namespace {

// ---- the lesson ----

const LessonWord equals("if >Variable is Value", [](LessonCall call) -> Task<> {
  // The small "is" counts as a parameter too, so the value is at 2. Texts are compared, so 5 and
  // 5.0 differ. On a mismatch the task waits for a Completion that nobody holds, and the line's
  // target is not reached.
  if (call.Run.Variables[call.Get(0)] != call.Get(2)) co_await Completion<>();  // never
});
const LessonWord set("set >Variable Value", [](LessonCall call) { call.Set(0, call.Get(1)); });
const LessonWord sum("sum One Other >Result",
                     [](LessonCall call) { call.Set(2, std::to_string(call.Get<int>(0) + call.Get<int>(1))); });
// Works in floats, so 3 by 2 keeps its half, where sum takes whole numbers.
const LessonWord divide("divide Value By >Result",
                        [](LessonCall call) { call.Set(2, ToText(call.Get<float>(0) / call.Get<float>(1))); });

const LessonWord learned("learned Tutorial",
                         [](LessonCall call) { Get<TutorialController>().FinishTutorial(call.Get(0)); });
const LessonWord start("start Tutorial",
                       [](LessonCall call) { Get<TutorialController>().TryPlaySpecificTutorial(call.Get(0)); });

const LessonWord step("step", [](LessonCall) {
  // Counts when the effect ends, and only if the run is leaving then; ended in another way, the
  // step isn't registered.
  return Afterwards([] {
    auto* tutorials = Find<TutorialController>();
    auto* run = tutorials ? tutorials->GetRun() : nullptr;
    if (run && run->IsLeaving()) tutorials->RegisterTutorialStep();
  });
});

// ---- the one who speaks ----

const LessonWord speaks("speaks Who Words ? Where", [](LessonCall call) {
  // Value 1 is a text key. Localize comes before Fill because the names in braces stand in the
  // translated text.
  call.Run.Speak(call.Get(0), Fill(platform::Localize(call.Get(1)), call.Run.Variables), call.Get(2));
});
// Who is there already says something more.
const LessonWord say("say ? Words", [](LessonCall call) {
  auto words = call.Get(0);
  Get<ui::IMascot>().Say(words.empty() ? "" : Fill(platform::Localize(words), call.Run.Variables));
});
const LessonWord goes("mascot goes Where",
                      [](LessonCall call) { Get<ui::IMascot>().SetAlignment(call.Get<ui::MascotAlignment>(0)); });
const LessonWord does("mascot does Animation",
                      [](LessonCall call) { Get<ui::IMascot>().PlayAnimation(call.Get<ui::MascotAnimation>(0)); });
const LessonWord bubble("mascot bubble Alignment",
                        [](LessonCall call) { Get<ui::IMascot>().SetBubbleAlignment(call.Get<float>(0)); });
const LessonWord off("mascot off", [](LessonCall) { Get<ui::IMascot>().Hide(); });
const LessonWord shifts("mascot shifts Left Center Right", [](LessonCall call) {
  // The indexes 0, 1, 2 become the alignments -1, 0, 1, in the order of the usage. Down is shared
  // by the three and is 0 when not given.
  for (int i : {0, 1, 2})
    Get<ui::IMascot>().ApplyModification(std::make_shared<ui::PositionMascotModification>(
        ui::MascotAlignment(i - 1), call.Get<float>(i), call.Get("Down", 0.f)));
  return Afterwards([] {
    if (auto* mascot = Find<ui::IMascot>()) mascot->RemoveModifications();
  });
});
// Late in the month the calendar fills up.
const LessonWord aside("mascot aside", [](LessonCall) {
  // The day is read from the ninth character on: 28 moves the mascot, 27 leaves it alone.
  auto day = Get<library::LevelsProvider>().GetCurrentDateString(true).substr(8);
  if (Parse<int>(day) >= 28) Get<ui::IMascot>().SetAlignment(ui::MascotAlignment::Left);
});

}  // namespace
}  // namespace story
