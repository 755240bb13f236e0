/*
 * Plays lessons inside a running TestGame and checks their texts, their endings and what they
 * leave behind. The fixture starts the game, opens one picture and turns written deeds into taps
 * and keys. Some tests go through the configured tutorials by way of the controller; others build
 * a short lesson with Script and play it in a LessonRun of their own. Game time passes just while
 * frames are made, so a check has to follow an Advance, or a touch that makes frames itself. Where
 * a lesson's effect must end with it, the run is given its own block or is played to its end
 * first.
 */
#include <gtest/gtest.h>

#include <unistd.h>

#include <filesystem>
#include <regex>

#include "engine/core/json.h"
#include "engine/core/testing.h"
#include "engine/device/files.h"
#include "engine/render/camera.h"
#include "engine/scene/scene.h"
#include "engine/ui/controls.h"
#include "game/foundation/container.h"
#include "game/paint_screen/game_screen.h"
#include "game/paint_screen/painting_screen.h"
#include "game/painting/level_saver.h"
#include "game/platform/localization.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/story/quests/testing.h"
#include "game/story/scenes/scenario_player.h"
#include "game/story/tutorial/lesson_word.h"
#include "game/story/tutorial/tutorial_controller.h"
#include "game/testing.h"
#include "game/ui/elements/elements.h"
#include "game/ui/elements/highlighter.h"
#include "game/ui/mascot/mascot.h"
#include "game/ui/windows/back_button.h"

namespace story {
namespace {

const char* const Tram = "Transport/LastTram";

// A player in his second picture, who is asked to do something and does what a proof says.
struct Lessons : testing::Test {
  // Optional, so that a test can do without a game for a moment, between closing one and starting
  // the next.
  std::optional<TestGame> game;
  // Not owned. Start fetches it anew, as the pointer must not be used after a change of game.
  TutorialController* tutorials = nullptr;

  Lessons() { Start({}); }
  // The old game goes first, because its destructor resets the global clock and input which the
  // new constructor sets up.
  void Start(const TestGameOptions& options) {
    game.reset();
    game.emplace(options);
    game->Advance(1);
    tutorials = &Get<TutorialController>();
  }

  // Null once the picture is unloaded; OpenPicture waits for that.
  paint_screen::Level* Level() { return Get<play::LobbyController>().GetLevel(); }
  // Ends a picture that is still open as failed, waits until it and the curtains are gone, and
  // opens the same one again from the beginning.
  void OpenPicture() {
    auto& lobby = Get<play::LobbyController>();
    if (lobby.IsInGame()) {
      lobby.EndGame(play::LevelResult::Failed, {});
      lobby.UnloadGame();
    }
    while (lobby.IsInGame() || Level() || game->Find("Curtains")) game->Advance(.1);
    // This stands between the end of the old picture and the opening of the new one, so that the
    // new one finds no earlier progress.
    painting::LevelSaver::Clear({.Id = Tram});
    // The opening runs beside this code, which must itself make the frames that the opening needs.
    Detach(paint_screen::GameScreen::Open(Tram));
    game->WaitFor("PaintingScreen");
    while (game->Find("Curtains")) game->Advance(.1);
    game->Advance(.6);
  }

  // Paints one region a call, the first unpainted one of that colour, and chooses the colour
  // before if another is selected. When none is left no region is tapped: "paint 1 x5" with three
  // regions left paints three and passes over the rest.
  void Paint(int color) {
    auto& image = Level()->Image;
    if (image.Palette().SelectedItem()->Id != color) game->Tap("Cells/" + std::to_string(color));
    for (auto* segment : image.Segments())
      if (!segment->IsPainted && segment->ColorId == color) {
        Vec2 at = Camera::Main()->WorldToScreen(segment->Segment->Text->Object().Position());
        // WorldToScreen counts y from the bottom and Tap from the top, with 1080 as the screen's
        // height: a text at y 300 is tapped at 780.
        game->Tap(Vec2{at.x, 1080 - at.y});
        EXPECT_TRUE(segment->IsPainted) << "region " << segment->Id << " is covered";
        return;
      }
  }
  // A deed is a verb and, after the first blank, what it is done to: "paint 1" becomes Paint(1).
  // An unknown verb fails the test but lets it go on; "wait" or "paint" without a number throws.
  void Do(const std::string& deed) {
    // Without a blank the verb is the whole deed. The comparison then keeps substr from starting
    // behind the end, where it would throw.
    auto verb = deed.substr(0, deed.find(' ')), what = verb == deed ? "" : deed.substr(verb.size() + 1);
    if (verb == "wait") game->Advance(std::stod(what));
    else if (verb == "paint") Paint(std::stoi(what));
    else if (verb == "colour") game->Tap("Cells/" + what);
    else if (verb == "zoom") game->Pinch({960, 474}, 200, 500);
    else if (verb == "back") game->Key("Escape");
    else if (verb == "leave") game->Tap("Panels/Back");
    else if (verb == "tap") game->Tap(what);
    else ADD_FAILURE() << "nobody can " << deed;
  }
  // Gives the state of the lesson being played or, when none is, "done" or "later", the words in
  // which a proof names its end. "later" also stands for a lesson that never began, so callers
  // first assert that one is playing.
  std::string Now(const std::string& lesson) {
    if (auto* run = tutorials->GetRun()) return run->State();
    return tutorials->IsPlayed(lesson) ? "done" : "later";
  }
  // What must hold when no lesson is left. Saving is held back during a lesson, so a save that
  // goes through shows that this hold has ended as well.
  void ExpectPeace(const std::string& after) {
    while (game->Find("Curtains")) game->Advance(.1);
    EXPECT_FALSE(tutorials->IsPlaying()) << after;
    EXPECT_FALSE(ui::BackButtonLock::IsLocked()) << after;
    EXPECT_FALSE(Get<ui::ITutorialController>().Leads) << after;
    Get<state::GameStateController>().Save("Test");
    game->Advance(.05);
    EXPECT_TRUE(Get<state::GameStateController>().IsSaved()) << after;
  }
};

}  // namespace

TEST_F(Lessons, AreWrittenWithoutMistakesAndSpeakAllLanguages) {
  int lessons = 0;
  for (auto& file : Catalogue::OfKind("lesson")) {
    auto lesson = LoadNow<Lesson>(file.key);
    ASSERT_TRUE(lesson) << file.path;
    for (auto& [key, english] : lesson->Texts) {
      // Localized texts may have no-break spaces where the lesson has plain ones; they are made
      // equal before the comparison.
      auto said = std::regex_replace(platform::Localize(key), std::regex("\u00a0"), " ");
      EXPECT_EQ(said, english) << "content/words/Lessons.csv: " << key;
    }
    ++lessons;
  }
  // Goes from the definitions to the scripts, as a tutorial may name a script that no file
  // provides.
  for (auto& tutorial : Get<TutorialsDef>().Tutorials)
    EXPECT_TRUE(LoadNow<Lesson>(tutorial.GetScript())) << tutorial.Id;
  // Without a lower limit an empty catalogue would pass, since the loop above would check nothing.
  EXPECT_GE(lessons, 12);
}

// Each "~ taps ahead: paint 1 x5 = done" is played in the real game->
TEST_F(Lessons, GoWhereTheirProofsSay) {
  Tell(1);
  for (auto& tutorial : Get<TutorialsDef>().Tutorials) {
    auto lesson = LoadNow<Lesson>(tutorial.GetScript());
    for (auto& proof : lesson->Proofs) {
      auto where = lesson->File + ":" + std::to_string(proof.Number) + ": " + proof.Who;
      // Each proof begins with the same list of completed lessons: an empty one, or StartTutorial
      // alone when another lesson is tried.
      for (auto& other : Get<TutorialsDef>().Tutorials) tutorials->ForgetTutorial(other.Id);
      if (tutorial.Id != "StartTutorial") tutorials->FinishTutorial("StartTutorial");
      OpenPicture();
      tutorials->TryPlaySpecificTutorial(tutorial.Id);
      game->Advance(.1);
      ASSERT_TRUE(tutorials->IsPlaying()) << where;
      // Splits "colour 2, paint 2 x3" into "colour 2", done once, and "paint 2", done three times.
      // The first group takes as little as it can, so that it leaves the " x3" to the second.
      const std::regex deeds(R"(([^,]+?)(?: x(\d+))?(?:, |$))");
      for (std::sregex_iterator at(proof.Deeds.begin(), proof.Deeds.end(), deeds), end; at != end; ++at)
        for (int times = (*at)[2].matched ? std::stoi((*at)[2]) : 1; times > 0; --times) Do((*at)[1]);
      game->Advance(.1);
      // A proof may end in a state or with the end of the lesson; Now answers both in one string.
      EXPECT_EQ(Now(tutorial.Id), proof.End) << where;
      // A proof may stop in mid-lesson. That lesson is aborted here, or there would be no peace to
      // check.
      if (tutorials->IsPlaying()) {
        tutorials->AbortTutorial();
        game->Advance(.1);
      }
      ExpectPeace(where);
    }
  }
}

// Begins a run in each state of each lesson, touches nothing, and expects the run to be over
// within 62 seconds. The controller takes no part, so conditions and completed lessons don't
// matter.
TEST_F(Lessons, HoldNobodyWhoDoesNothing) {
  Tell(1);
  OpenPicture();
  for (auto& tutorial : Get<TutorialsDef>().Tutorials) {
    auto lesson = LoadNow<Lesson>(tutorial.GetScript());
    for (auto& state : lesson->States) {
      LessonRun run(lesson, {});
      // Declared after run, so the task is destroyed before the object it was started from.
      auto playing = run.Play(state.Name);
      game->Advance(62);
      EXPECT_TRUE(playing.IsOver()) << lesson->File << " holds a player in " << run.State();
    }
  }
  game->Advance(1.5);
  ExpectPeace("all of them");
}

// Whoever is cut off in the middle, or presses the back key there, loses nothing but the lesson, which comes again.
TEST_F(Lessons, GoOnAfterAKillInAnyOfTheirStates) {
  // Holds the copied data while games come and go, and removes it even when an ASSERT leaves the
  // test early. The process id keeps test runs at the same time apart.
  struct Folder {
    std::filesystem::path path = std::filesystem::temp_directory_path() / ("lessons" + std::to_string(getpid()));
    Folder() { std::filesystem::create_directories(path); }
    ~Folder() { std::filesystem::remove_all(path); }
  } folder;
  // A copy is walked through, because the game, and the definitions with it, is replaced inside
  // the loop.
  for (auto& tutorial : std::vector(Get<TutorialsDef>().Tutorials))
    for (std::size_t i = 0; i < LoadNow<Lesson>(tutorial.GetScript())->States.size(); ++i) {
      auto lesson = LoadNow<Lesson>(tutorial.GetScript());
      auto& state = lesson->States[i];
      auto where = lesson->File + ", " + state.Name;
      // Without conditions the lesson can begin in whatever surroundings the state under test is
      // given.
      lesson->Conditions.clear();
      // Finds the first line whose word begins with this name, or the end. Lines that only lead on
      // to another state have no word, hence the check.
      auto has = [&state](std::string_view word) {
        return std::ranges::find_if(state.Lines,
                                    [word](auto& line) { return line.Word && line.Word->Name.front() == word; });
      };
      // A state with a "next" line is played wherever the game stands after its start; the others
      // get an open picture.
      if (has("next") == state.Lines.end()) OpenPicture();
      // A "gone" line names an element. One with that Id is added, so that there is something
      // whose going can be waited for.
      if (auto gone = has("gone"); gone != state.Lines.end())
        Scene::Root().AddChild("Thing").Add<ui::BehaviourElement>()->Id = gone->Values[0];
      game->Advance(.1);
      tutorials->TryPlaySpecificTutorial(lesson->Name);
      ASSERT_TRUE(tutorials->IsPlaying()) << where;
      game->Advance(.1);
      // A lesson starts in its own first state; from there it is sent to the one under test. The
      // check after the back key also shows that it arrived.
      if (Now(lesson->Name) != state.Name) tutorials->GetRun()->Leave(state.Name);
      game->Advance(.2);
      game->Key("Escape");
      EXPECT_EQ(Now(lesson->Name), state.Name) << where << ": the back key";

      auto data = folder.path / "Now", left = folder.path / "Left";
      // Copied while the lesson is still being played. Whatever the game writes as it closes
      // doesn't get into the copy, which therefore holds what a kill at this moment would leave.
      std::filesystem::copy(Files::Folder(), left, std::filesystem::copy_options::recursive);
      game.reset();
      // From the second round on the old game itself ran in Now, so this folder can be replaced
      // only after the reset.
      std::filesystem::remove_all(data);
      std::filesystem::rename(left, data);
      Start({.Data = data});
      EXPECT_FALSE(tutorials->IsPlayed(lesson->Name)) << where;
      ExpectPeace(where);
    }
}

// A lesson that is written here: its lines, one after another.
static Asset<Lesson> Script(const std::vector<std::vector<std::string>>& lines) {
  auto lesson = std::make_shared<Lesson>();
  auto& state = lesson->States.emplace_back(Lesson::State{"Only", {}});
  for (auto& words : lines) {
    // The leading words name the LessonWord and are cut off; what follows are its values. The
    // result is used unchecked, so each line must begin with a known word.
    auto* word = LessonWord::Find(words);
    std::vector<std::string> values(words.begin() + static_cast<std::ptrdiff_t>(word->Name.size()), words.end());
    // Values left out become empty strings, so that there is one for each parameter.
    values.resize(word->Parameters.size());
    state.Lines.push_back({.Word = word, .Values = values});
  }
  // Ends the lesson after .2 seconds. This is the last line, so a test that needs more time
  // changes After through Lines.back().
  state.Lines.push_back({.After = .2f, .Target = "done"});
  return lesson;
}

// Goes from the front to the back: a region is lit if its shape comes before the first fade
// screen. One that isn't drawn counts as dark.
static bool IsAboveDark(const painting::DrawingSegment& region) {
  for (auto* seen : Camera::Main()->FrontToBack())
    if (seen == region.Segment->Shape.Get()) return true;
    else if (seen->Get<ui::HighlighterFadeScreen>()) return false;
  return false;
}

TEST_F(Lessons, LetOnlyThatBePaintedWhichTheyMean) {
  Tell(1);
  OpenPicture();
  auto& image = Level()->Image;
  // Regions of the selected colour, as a tap paints these unless a lesson prevents it.
  std::vector<painting::DrawingSegment*> regions;
  for (auto* segment : image.Segments())
    if (segment->ColorId == image.Palette().SelectedItem()->Id) regions.push_back(segment);
  ASSERT_GE(regions.size(), 3u);
  auto touch = [&](painting::DrawingSegment& region) {
    Vec2 at = Camera::Main()->WorldToScreen(region.Segment->Text->Object().Position());
    game->Tap(Vec2{at.x, 1080 - at.y});
    return region.IsPainted;
  };
  // Lasts 60 seconds instead of .2, so the lesson is still on during the taps.
  auto lasts = [](const std::string& word, const painting::DrawingSegment& region) {
    auto lesson = Script({{word, "Segment/" + std::to_string(region.Id)}});
    lesson->States[0].Lines.back().After = 60;
    return lesson;
  };
  {
    // The end of the block ends the run and its lock; the next block can then paint this same
    // region.
    LessonRun run(lasts("lock", *regions[0]), {});
    auto playing = run.Play("Only");
    game->Advance(.1);
    EXPECT_FALSE(touch(*regions[0]));
  }
  {
    LessonRun run(lasts("only", *regions[0]), {});
    auto playing = run.Play("Only");
    game->Advance(.1);
    EXPECT_TRUE(IsAboveDark(*regions[0]));
    EXPECT_FALSE(IsAboveDark(*regions[1]));
    EXPECT_FALSE(touch(*regions[1]));
    EXPECT_TRUE(touch(*regions[0]));
  }
  // This region refused the tap a moment ago. That it takes one now shows that the limit went with
  // the run.
  EXPECT_TRUE(touch(*regions[1]));
}

TEST_F(Lessons, LightAThingAsItLooksInTheRoom) {
  Start({.View = std::nullopt});
  game->WaitFor("LaunchScreen/Start");
  Tell(2);
  game->Tap("Start");
  game->Tap("LetterWindow/Close");
  game->Advance(2);
  auto draw = [&] {
    RenderTexture picture({480, 270});
    game->Draw(picture);
    return picture.Pixels();
  };
  // Drawn for its effect alone: what it brings to the screen has the next .8 seconds to become
  // fine before the picture that counts.
  draw();
  game->Advance(.8);  // in which the room's picture becomes fine
  auto before = draw();
  auto lesson = Script({{"light", "Slot/HomeSofa"}});
  lesson->States[0].Lines.back().After = 60;
  LessonRun run(lesson, {});
  auto playing = run.Play("Only");
  game->Advance(1.2);
  auto lit = draw();
  int same = 0;
  // Looks at the first of each pixel's four bytes and counts those that were bright and have
  // hardly changed: 230 to 231 counts, 230 to 228 doesn't. Of 129600 pixels more than 3000 must
  // stay so.
  for (std::size_t i = 0; i < lit.size(); i += 4) same += before[i] > 200 && std::abs(lit[i] - before[i]) < 2;
  EXPECT_GT(same, 3000) << "all else is darker";
}

TEST_F(Lessons, HideThingsAsLongAsTheyLastAndGroupsUntilTheyAreShownAgain) {
  // Sorted by id, so hidden() lists the letters in the same order however they came.
  std::map<std::string, Node*> things;
  auto comes = [&](const std::string& id) {
    auto& node = *(things[id] = &Scene::Root().AddChild(id));
    node.Add<ui::BehaviourElement>()->Id = "Test/" + id;
    game->Advance(.05);
  };
  auto hidden = [&] {
    std::string ids;
    for (auto& [id, node] : things)
      if (!node->IsActiveSelf()) ids += id;
    return ids;
  };
  // Plays the lines to their end and returns what was hidden .1 seconds after the start. What
  // hidden() finds afterwards has outlasted the lesson.
  auto play = [&](const std::vector<std::vector<std::string>>& lines) {
    LessonRun run(Script(lines), {});
    auto playing = run.Play();
    game->Advance(.1);
    auto during = hidden();
    game->Advance(.3);
    EXPECT_TRUE(playing.IsOver());
    return during;
  };
  for (auto* id : {"A", "B", "C"}) comes(id);
  EXPECT_EQ(play({{"hide", "Test/A|Test/B"}}), "AB");
  EXPECT_EQ(hidden(), "");
  // D doesn't exist yet and is expected to be hidden when it comes, after the lesson is over. C is
  // expected to stay: the second line for Doors adds nothing to the group.
  play({{"hide", "group", "Test/B|Test/D", "Doors"}, {"hide", "group", "Test/C", "Doors"}});
  comes("D");
  EXPECT_EQ(hidden(), "BD");
  play({{"show", "group", "Windows"}});
  EXPECT_EQ(hidden(), "BD");
  play({{"show", "group", "Doors"}});
  EXPECT_EQ(hidden(), "");
}

TEST_F(Lessons, SayItBesideEachThingOfThatName) {
  for (auto* id : {"A", "B", "C"})
    Scene::Root().AddChild(id).Add<ui::BehaviourElement>()->Id = std::string("Test/") + id;
  // Counts up from TutorialHint[0] until a number isn't seen. Numbers close up when a bubble goes,
  // so two that are left are again 0 and 1.
  auto bubbles = [&] {
    unsigned count = 0;
    while (game->Find("TutorialHint[" + std::to_string(count) + "]")) ++count;
    return count;
  };
  LessonRun run(Script({{"hint", "Test/*", "ui.common.new"}}), {});
  auto playing = run.Play();
  game->Advance(.1);
  EXPECT_EQ(bubbles(), 3u);
  Scene::Root().Find("B")->Destroy();
  game->Advance(.05);
  EXPECT_EQ(bubbles(), 2u);
  game->Advance(.2);
  EXPECT_EQ(bubbles(), 0u);
}

TEST_F(Lessons, KeepThePictureNear) {
  Tell(1);
  OpenPicture();
  auto& scaler = *Level()->Controller.Scaler;
  scaler.FocusOn({}, 3, .1f);
  game->Advance(.5);
  float near = scaler.CurrentScale();
  auto lesson = Script({{"stays", "near"}});
  lesson->States[0].Lines.back().After = 60;
  {
    LessonRun run(lesson, {});
    auto playing = run.Play("Only");
    scaler.FocusOut(.1f);
    game->Advance(.5);
    EXPECT_EQ(scaler.CurrentScale(), near);
  }
  // The call that did nothing during the lesson must work now; otherwise the check above would
  // prove nothing.
  scaler.FocusOut(.1f);
  game->Advance(.5);
  EXPECT_LT(scaler.CurrentScale(), near);
}

TEST_F(Lessons, PutFilmsAwayWhenTheyAreLeft) {
  LessonRun run(Script({{"play", "clip", "Gallery/Film"}}), {});
  auto playing = run.Play();
  // The lesson lasts .2 seconds: .15 is still within it, .35 is past its end.
  game->Advance(.15);
  EXPECT_TRUE(game->Find("Film"));
  game->Advance(.2);
  EXPECT_TRUE(playing.IsOver());
  EXPECT_FALSE(game->Find("Film"));
}

TEST_F(Lessons, KnowWhatHasOpenedAndLookThere) {
  engine::Fill(Get<world::LocationsDef>(), ParseJson(R"({"Locations": [{"Id": "Home", "Template": "Rooms/Home"},
      {"Id": "Attic", "Restriction": [{"$Type": "LocationRestrictionDef", "LocationId": "Home"}]}]})"));
  LessonRun run(Script({{"opened", "place", "Place"}, {"camera", "1", "0", "1"}}), {});
  auto playing = run.Play();
  game->Advance(.15);
  // "Place" in the first line is the name of the variable that receives the id found.
  EXPECT_EQ(run.Variables["Place"], "Attic");
}

TEST_F(Lessons, LockAButtonUntilTheLastOfThemLetsGo) {
  Tell(1);
  tutorials->FinishTutorial("StartTutorial");
  OpenPicture();
  auto* button = Get<ui::ElementManager>().FindElement("Palette/2")->FindButton();
  // The first lock lasts from 0 to .2 seconds, the second from .15 to .35. At .25 just the second
  // holds the button, and at .45 neither does.
  LessonRun one(Script({{"lock", "Palette/*"}}), {});
  auto first = one.Play();
  game->Advance(.15);
  LessonRun other(Script({{"lock", "Palette/2"}}), {});
  auto second = other.Play();
  game->Advance(.1);
  EXPECT_TRUE(first.IsOver());
  EXPECT_FALSE(button->Interactable);
  game->Advance(.2);
  EXPECT_TRUE(button->Interactable);
}

TEST_F(Lessons, KnowWhatThePlayerHasAnsweredAndAddToIt) {
  LessonRun run(Script({}), {});
  // Begins a single word without playing a lesson; the run is there to give it a context.
  auto say = [&](std::string_view word, std::vector<std::string> values) {
    return LessonWord::Find({std::string(word), "player"})->Begin({run, std::move(values), {}});
  };
  say("set", {"Cat", "Tom"});
  // "if" answers with a task that is over at once when the answer fits and goes on waiting when it
  // doesn't.
  EXPECT_TRUE(std::get<Task<>>(say("if", {"Cat", "is", "Tom"})).IsOver());
  EXPECT_FALSE(std::get<Task<>>(say("if", {"Cat", "is", "Ina"})).IsOver());
}

TEST_F(Lessons, EndWhenASceneBegins) {
  LessonRun run(LoadNow<Lesson>("Lessons/LeftBoxes"), {});
  std::string how;
  // Nothing is captured, because the lambda is gone after this statement while its coroutine goes
  // on. The parameters refer to run and how, which live until the test ends.
  Detach([](LessonRun& run, std::string& how) -> Task<> { how = co_await run.Play(); }(run, how));
  game->Advance(.2);
  EXPECT_EQ(how, "");
  Get<ScenarioPlayer>().PlayingStarted();
  game->Advance(.2);
  EXPECT_EQ(how, "later");
}

TEST_F(Lessons, LetWhoeverSpeaksComeOnce) {
  LessonRun run(LoadNow<Lesson>("Lessons/LeftBoxes"), {});
  Detach([](LessonRun& run) -> Task<> { co_await run.Play(); }(run));
  game->Advance(.2);
  EXPECT_EQ(Scene::First<ui::Mascot>()->mascotAnimator->Value("Show"), 0) << "she is called again while she comes";
}

TEST_F(Lessons, WithoutAScriptLockNothing) {
  // Without an Fsm the script is looked for as Lessons/Ghost.
  Get<TutorialsDef>().Tutorials = {{.Id = "Ghost"}};
  ExpectLog("Ghost");
  tutorials->TryPlaySpecificTutorial("Ghost");
  ExpectPeace("a ghost");
  EXPECT_THROW(tutorials->FinishTutorial(), std::logic_error);
}

// What was waited for in a state that is over must not lead on from the next one; what waits its turn begins later.
TEST_F(Lessons, CountNothingFromAStateThatWasLeft) {
  Tell(1);
  tutorials->FinishTutorial("StartTutorial");
  OpenPicture();
  ui::ITutorialController::AreOn = true;
  tutorials->Announce("WrongNumber", {{"Number", "5"}});
  game->Advance(.3);
  EXPECT_EQ(tutorials->GetPlayingTutorial(), "WrongNumber");
  EXPECT_EQ(game->TextOf("Mascot/Bubble"), "That's a 5. It'll wait.");
  // There is room for one waiting moment, so ColourDone takes the place of FewLeft.
  tutorials->Announce("FewLeft");
  tutorials->Announce("ColourDone");
  game->Advance(3.2);
  EXPECT_EQ(tutorials->GetPlayingTutorial(), "ChangeColorTutorial") << "only the newest moment waits";
  game->Tap("Cells/3");
  game->Advance(.1);
  EXPECT_FALSE(tutorials->IsPlaying());
  ui::ITutorialController::AreOn = false;
}

}  // namespace story
