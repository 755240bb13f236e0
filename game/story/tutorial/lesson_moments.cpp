/*
 * Turns what happens in a picture, in the player's home and among interface elements into named
 * moments, and hands them to the tutorial controller. In a picture, events are passed on as they
 * come, while a watch looks twice a second for a pause in the player's touches. At home another
 * watch asks four times a second whether anything lies over the room, by the same test that the
 * word "leaves home" uses. Moments with a slash are taken from the lessons themselves and
 * registered once. The last two run only when tutorials are on.
 */
#include "engine/async/waits.h"
#include "engine/core/time.h"
#include "engine/device/input.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/meta/main_screen/main_screen.h"
#include "game/paint_screen/finish/game_rewards.h"
#include "game/paint_screen/level.h"
#include "game/play/loading_screen.h"
#include "game/play/tool.h"
#include "game/story/quests/quest_player.h"
#include "game/story/scenes/scenario_player.h"
#include "game/story/tutorial/lesson_word.h"
#include "game/story/tutorial/targets.h"
#include "game/story/tutorial/tutorial_controller.h"
#include "game/ui/windows/history_window_manager.h"

// What happens at which a lesson may begin: "at ColourDone".
namespace story {
namespace {

void Announce(const std::string& moment, const Variables& variables = {}) {
  Get<TutorialController>().Announce(moment, variables);
}

// The handlers and the watch meet in `touched`: the handlers move it on, and the watch measures
// the pause from it.
struct PictureMoments : paint_screen::LevelPart {
  static constexpr double Patience = 5;  // seconds without a touch
  static constexpr std::size_t Few = 3;
  paint_screen::Level& level;
  std::vector<Subscription> subscriptions;
  double touched = Time::Now();

  explicit PictureMoments(paint_screen::Level& level) : level(level) {}

  Task<> Start() override {
    auto& image = level.Image;
    if (image.IsFinished()) co_return;
    // With an empty palette there is no colour to go on with, so the last one to go announces
    // nothing.
    subscriptions.push_back(image.Palette().ItemRemoved.Subscribe([&image](auto*, int) {
      if (!image.Palette().Items().empty()) Announce("ColourDone");
    }));
    subscriptions.push_back(level.Finger.WrongColorTouched.Subscribe([](painting::DrawingSegment* segment) {
      Announce("WrongNumber", {{"Number", std::to_string(segment->ColorId)}});
    }));
    subscriptions.push_back(level.RewardsShown.Subscribe([](auto* rewards) {
      if (rewards && rewards->Stars > 0) Announce("StarEarned");
    }));
    subscriptions.push_back(level.Controller.OnAnyActionEvent.Subscribe([this] { touched = Time::Now(); }));
    subscriptions.push_back(image.Palette().SelectedItemChanged.Subscribe([this](auto*) { touched = Time::Now(); }));
    Detach(Watch());
  }

  // Nothing larger of its colour is still to paint.
  bool IsAllThatIsLeft(const painting::DrawingSegment& small) const {
    // With a small region of size 3, an unpainted one of the same colour and size 7 says no, as 7
    // > 6; one of size 6 doesn't. The region itself is in the list too, but is never larger than
    // twice itself.
    return std::ranges::none_of(level.Image.Segments(), [&small](auto* other) {
      return !other->IsPainted && other->ColorId == small.ColorId && other->WorldSize() > 2 * small.WorldSize();
    });
  }

  // Once for each pause that the player makes.
  Task<> Watch() {
    auto& image = level.Image;
    // `told` keeps the value of `touched` for which the pause was dealt with; -1 stands for none
    // yet. After a touch at 10.0 the first look from 15.0 on announces, and later looks pass until
    // `touched` changes.
    for (double told = -1; !image.IsFinished(); co_await Delay(.5)) {
      if (told == touched || Time::Now() - touched < Patience) continue;
      // The pause is used up here, even if neither announcement below fits.
      told = touched;
      if (auto* small = image.GetSegmentToZoom(); small && IsAllThatIsLeft(*small))
        Announce("SmallRegion", {{"Region", std::to_string(small->Id)}});
      // With 40 regions of which 37 are painted, 3 are left and this is announced, perhaps in the
      // same pause as the small region.
      if (image.Segments().size() - image.PaintedSegments().size() <= Few) Announce("FewLeft");
    }
  }
};
LEVEL_PART(PictureMoments, After("TouchEffects"))

bool IsAtHome() {
  auto& windows = Get<ui::HistoryWindowManager>();
  // Any loading state but Hidden counts as being away, so a screen that is still fading doesn't
  // pass for home.
  return dynamic_cast<meta::MainScreen*>(windows.GetCurrentScreen().get()) && !windows.GetCurrentWindow() &&
         !Get<ScenarioPlayer>().IsPlaying() && !Get<QuestPlayer>().IsPlaying() &&
         Get<play::LoadingScreen>().State() == play::LoadingScreenState::Hidden &&
         !Get<play::LazyLoadingLocationScreen>().IsActive();
}

// Something else has lain over the room for a moment, or it is another one.
const LessonWord leavesHome("leaves home", [](LessonCall) -> Task<> {
  constexpr double Moment = .3;
  // A lesson may reach this word while something still covers the room; without this wait it would
  // be over at once.
  co_await Until(IsAtHome);
  // Each frame at home sets the clock anew, so .2 seconds away and back count for nothing; .3
  // seconds away in a row end the wait.
  for (double since = Time::Now(); Time::Now() - since < Moment; co_await NextFrame())
    if (IsAtHome()) since = Time::Now();
});

// The player's home, from each coming until he opens something else.
class HomeMoments {
public:
  HomeMoments() { Detach(Watch()); }

private:
  Task<> Watch() {
    // Both are seconds without a touch, counted from the coming or from the last touch.
    constexpr double Arrived = 1, Rested = 5;
    double since = -1;
    bool isRested = false;
    // `told` is the count of played lessons plus one, so it is never 0 once home was announced,
    // and 0 means a new visit. With none played, 1 differs from 0 and announces; after one lesson,
    // 2 differs from 1 and announces again.
    for (std::size_t told = 0;; co_await Delay(.25)) {
      auto& tutorials = Get<TutorialController>();
      // `since` stays as it is during a lesson, so the time before and within it counts as rest
      // afterwards.
      if (tutorials.IsPlaying()) continue;
      bool isTouched = Input::MouseHeld(0) || !Input::Touches().empty();
      if (!IsAtHome()) {
        // Away from home everything is forgotten, and the next coming is a new visit.
        since = -1;
        told = 0;
        isRested = false;
      } else if (since < 0 || isTouched) {
        since = Time::Now();
      }
      if (since < 0 || Time::Now() - since < Arrived) continue;
      // Another lesson may follow the one that was learned just now.
      if (auto learned = tutorials.CountPlayed() + 1; told != learned) {
        told = learned;
        Announce("Home");
      }
      // Not while that one plays: it may end somewhere else, as in the wardrobe.
      if (!isRested && !tutorials.IsPlaying() && Time::Now() - since >= Rested) {
        // Once for each visit: a touch starts the clock anew but doesn't clear this.
        isRested = true;
        Announce("RoomRests");
      }
    }
  }

public:
  Scope scope;
};
SERVICE(HomeMoments)

// A moment with a slash is a thing that appears: "at QuestCard/StartButton".
struct Appearances {
  std::vector<Subscription> groups;
  explicit Appearances(TutorialsDef& def) {
    for (auto& tutorial : def.Tutorials) {
      // Moments without a slash are left out here, since they are announced by their names in
      // code.
      auto lesson = LoadNow<Lesson>(tutorial.GetScript());
      if (!lesson || lesson->Moment.find('/') == std::string::npos) continue;
      groups.push_back(Get<ui::ElementManager>().RegisterGroup(
          PatternOf(lesson->Moment), [moment = lesson->Moment](auto&) { Announce(moment); }, [](auto&) {}));
    }
  }
};
SERVICE(Appearances)

AT(Prepare, After("FirstPicture"), "LessonMoments", [] {
  // The services do their work from their constructors, so leaving here means that nothing is
  // watched or registered.
  if (!ui::ITutorialController::AreOn) return;
  Get<HomeMoments>();
  Get<Appearances>();
})

}  // namespace
}  // namespace story
