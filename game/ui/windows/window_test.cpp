/*
 * Opens, covers, closes and breaks windows in a running TestGame and checks what they report.
 * TracedWindow and LedWindow write their hooks into one shared string, and the fixture adds a word
 * for each event of the window history, so that a single comparison proves the order of both.
 * Take() hands that string over and empties it, so an expectation covers only what came since the
 * last one. Loading and motion need the game to be advanced, hence the waits between a request and
 * its check. Later tests throw broken views, random input and a thousand repetitions at the same
 * path.
 */
#include "game/ui/windows/window.h"

#include <gtest/gtest.h>

#include "engine/assets/template.h"
#include "engine/core/random.h"
#include "engine/core/testing.h"
#include "engine/loop.h"
#include "engine/render/camera.h"
#include "engine/scene/scene.h"
#include "engine/ui/graphic.h"
#include "game/binding/input_lock.h"
#include "game/testing.h"
#include "game/ui/elements/mvvm_window.h"
#include "game/ui/windows/back_button.h"
#include "game/ui/windows/lock_screen.h"
#include "game/ui/windows/visibility_components.h"
#include "game/ui/windows/window_background.h"
#include "game/ui/windows/window_manager.h"

namespace ui {
namespace {

std::string trace;
// Counts the TracedWindows that exist. SetUp doesn't reset it, so the tests that expect 0 at their
// end also depend on earlier tests having let go of their windows.
int alive = 0;

struct TracedWindow : Window {
  std::string name;
  // Both are read at the moment of the call, so a test can change them on a window that is already
  // open.
  bool canBeRestored = true, fails = false;
  // Reflected below under this name, which is how the TextBinding with Path="Price" in
  // LeaveNothingBehind finds it.
  std::shared_ptr<Property<int>> Price;
  TracedWindow(std::string name = {}, std::string view = "Gallery/NoteWindow/NoteWindow")
      : Window(std::move(view)), name(std::move(name)) {
    ++alive;
  }
  ~TracedWindow() override { --alive; }
  bool CanBeRestored() const override { return canBeRestored; }
  void OnActivated() override {
    trace += name + "+ ";
    // Thrown after the trace is written, so a failing activation still leaves its "+".
    if (fails) throw std::runtime_error("no sugar");
  }
  void OnDeactivated() override { trace += name + "- "; }
  void Dispose() override { trace += name + "x "; }
};
REFLECT(TracedWindow, Window, Price)

struct BesideWindow : Window {
  BesideWindow() : Window("Gallery/TeaWindow/TeaWindow") {}
  // The one difference that matters here: input must stay free while this window loads.
  bool LocksInput() const override { return false; }
};
REFLECT(BesideWindow, Window)

struct FailingVisibility : Component, IVisibilityComponent {
  VisibilityState State() const override { return VisibilityState::Hidden; }
  // Makes the window fail on its way in, since showing or hiding a view goes through its
  // visibility components.
  void SetVisible(bool, VisibilityOptions) override { throw std::runtime_error("no hinges"); }
};
REFLECT(FailingVisibility, Component)

class LedLogic;
// Window and logic name each other as template arguments, so the logic is declared before and
// defined after the window.
struct LedWindow : MvvmWindow<LedLogic> {
  LedWindow() : MvvmWindow("Gallery/ParcelWindow/ParcelWindow") {}
  void AfterShow() override { trace += "after "; }
  void Dispose() override { trace += "dispose "; }
};
REFLECT(LedWindow, Window)
class LedLogic : public ViewLogic<ViewFacade, LedWindow> {
  void InitializeInternal() override { trace += "begin "; }
  void DeInitializeInternal() override { trace += "end "; }
  void OnActivate() override { trace += "show "; }
  void OnDeactivate() override { trace += "hide "; }
};

class GameWindows : public testing::Test {
protected:
  void SetUp() override {
    trace.clear();
    // The events write into the same string as the windows' hooks, which makes their relative
    // order visible.
    for (auto [event, sign] : {std::pair(&History().HistoryChanged, "changed "),
                               {&History().HistoryCleared, "cleared "},
                               {&History().ScreenChanged, "screen "}})
      event->Always([sign] { trace += sign; });
  }
  // Waits for the asset first because View() is needed to set the behaviour, and the behaviour has
  // to be set before the window is activated. The half second then lets the motion end, so callers
  // get a window at rest.
  std::shared_ptr<TracedWindow> Open(const std::string& name, WindowBehaviour behaviour = WindowBehaviour::Stackable) {
    auto window = Make<TracedWindow>(name);
    Wait(window);
    window->View()->Behaviour = behaviour;
    window->SetActive(true);
    game.Advance(.5);
    return window;
  }
  void Wait(const std::shared_ptr<TracedWindow>& window) {
    while (!window->IsAssetReady()) game.Advance(.02);
  }
  // Destroying only starts the way out. The half second lets the window hide and reach its "x"
  // from Dispose.
  void Close(const std::shared_ptr<TracedWindow>& window) {
    window->Destroy();
    game.Advance(.5);
  }
  static HistoryWindowManager& History() { return Get<WindowManager>().History; }
  static std::string Take() { return std::exchange(trace, {}); }

  TestGame game;
};

}  // namespace

TEST_F(GameWindows, TellEverybodyInTheOrderInWhichTheyCoverEachOther) {
  auto a = Open("a"), b = Open("b");
  // The new window is activated before the covered one is deactivated, and the history reports
  // last: b+, a-, changed.
  EXPECT_EQ(Take(), "a+ changed b+ a- changed ");
  EXPECT_EQ(a->State(), VisibilityState::Hidden);
  auto popup = Open("p", WindowBehaviour::Popup);
  // Unlike a stackable window, a popup leaves the one below it visible.
  EXPECT_EQ(b->State(), VisibilityState::Showed);
  EXPECT_EQ(History().GetStackInfo(), "TracedWindow/TracedWindow/TracedWindow");
  Close(popup);
  EXPECT_EQ(Take(), "p+ changed p- changed px ");
  Close(b);
  // Closing goes the other way round: b leaves, a returns, the history reports, and b is disposed
  // only after that.
  EXPECT_EQ(Take(), "b- a+ changed bx ");
  EXPECT_EQ(a->State(), VisibilityState::Showed);
  a->SetActive(true);  // it is on top already
  // Activating the top window again must not add a second entry.
  EXPECT_EQ(History().History(), 1);
  Take();
  Close(a);
  // With nothing left to return to, "cleared" comes before "changed".
  EXPECT_EQ(Take(), "a- cleared changed ax ");
  EXPECT_TRUE(a->IsDestroyed());
  EXPECT_FALSE(a->IsActive());
}

TEST_F(GameWindows, LeaveTheMemoryWithTheSecondChangeOfScreen) {
  // The strong reference ends with the statement, so the weak one tells whether somebody else
  // still holds the template.
  auto view = [] { return std::weak_ptr<Template>(std::shared_ptr<Template>(LoadNow<Template>("UI/Common/Drop"))); };
  auto drop = view();
  auto page = Open("page", WindowBehaviour::Screen);
  game.Advance(3);
  // Opening the screen is the first change, which the template survives. Closing it is the second,
  // after which it is gone.
  EXPECT_FALSE(drop.expired());
  Close(page);
  game.Advance(3);
  EXPECT_TRUE(drop.expired());
}

TEST_F(GameWindows, AreSkippedWhereTheyCannotReturn) {
  auto a = Open("a"), b = Open("b"), c = Open("c"), d = Open("d");
  // From bottom to top the stack is a, b, c, d. With b destroyed and c not restorable, closing d
  // has to go all the way down to a.
  c->canBeRestored = false;
  b->Destroy();
  game.Advance(.5);
  Take();
  Close(d);
  // The skipped c is disposed without ever getting a "c+", and before a is activated.
  EXPECT_EQ(Take(), "d- cx a+ changed dx ");
  EXPECT_TRUE(c->IsDestroyed());
  EXPECT_EQ(History().GetCurrentWindow(), a);
}

TEST_F(GameWindows, ThatAreGoneDontStayOnTop) {
  auto page = Open("page", WindowBehaviour::Screen), below = Open("below"), popup = Open("p", WindowBehaviour::Popup);
  // Goes while it lies under the popup, so the popup has no window to hand over to when it leaves.
  Close(below);
  Take();
  popup->SetActive(false);
  // No time has passed since the request: the history changes at once, not when the motion is
  // over.
  EXPECT_EQ(Take(), "p- cleared changed ");
  EXPECT_EQ(History().GetCurrentWindowOrScreen(), page);
}

TEST_F(GameWindows, ComeBackWhenWhatHidThemWentBelowAPopup) {
  auto a = Open("a"), b = Open("b"), popup = Open("p", WindowBehaviour::Popup);
  // b had hidden a and now leaves from the middle, so the popup's closing has to bring back a,
  // although it wasn't a that the popup covered.
  Close(b);
  Close(popup);
  EXPECT_EQ(History().GetCurrentWindow(), a);
  EXPECT_EQ(a->State(), VisibilityState::Showed);
}

TEST_F(GameWindows, LetNoTouchThroughWhileTheyMove) {
  auto window = Make<TracedWindow>("w");
  Wait(window);
  for (bool isActive : {true, false}) {
    window->SetActive(isActive);
    auto way = isActive ? VisibilityState::Showing : VisibilityState::Hiding;
    EXPECT_EQ(window->State(), way);
    // Checks the lock in each step of the motion. ASSERT leaves the test at the first gap instead
    // of reporting every later step.
    for (; window->State() == way; game.Advance(.02)) ASSERT_TRUE(InputLock::IsLocked());
    // One more step, as the lock may be released just after the state has changed.
    game.Advance(.02);
    EXPECT_FALSE(InputLock::IsLocked());
  }
}

// Else a double tap would open two.
TEST_F(GameWindows, LetNoTouchThroughFromTheTapThatAsksForThem) {
  constexpr auto Unseen = "Gallery/QuestionWindow/QuestionWindow";
  // Steps the loop without letting assets arrive, as the checks of IsAssetReady show.
  // game.Advance, which Wait uses, does let them arrive.
  auto passWithoutLoading = [](float seconds) {
    for (; seconds > 0; seconds -= .02f) Loop::Step(.02f, false);
  };
  auto window = Make<TracedWindow>("w", Unseen);
  passWithoutLoading(.4f);
  EXPECT_FALSE(window->IsAssetReady());
  // Creating the window is enough to lock input, before anybody calls SetActive.
  EXPECT_TRUE(InputLock::IsLocked());
  Wait(window);
  game.Advance(.1);
  EXPECT_TRUE(InputLock::IsLocked()) << "it is still to be shown";
  window->SetActive(true);
  game.Advance(.04);
  EXPECT_TRUE(InputLock::IsLocked()) << "it moves";
  game.Advance(.5);
  EXPECT_FALSE(InputLock::IsLocked());
  Close(window);

  window = Make<TracedWindow>("far away", "Gallery/NewsWindow/NewsWindow");
  // Loading locks input only for a limited time: the lock still held after .4 seconds above and is
  // gone after 1.1 here, though the asset is missing in both cases.
  passWithoutLoading(1.1f);
  EXPECT_FALSE(window->IsAssetReady());
  EXPECT_FALSE(InputLock::IsLocked()) << "the player has waited long enough";

  auto beside = Make<BesideWindow>();
  EXPECT_FALSE(beside->IsAssetReady());
  EXPECT_FALSE(InputLock::IsLocked()) << "the player goes on with what he does";
}

TEST_F(GameWindows, GoAsideForALevelAndComeBack) {
  auto a = Open("a"), b = Open("b");
  History().StashHistory();
  game.Advance(.5);
  // Stashed windows don't count as history, yet they are kept: the same two are back after
  // UnstashHistory.
  EXPECT_EQ(History().History(), 0);
  EXPECT_EQ(b->State(), VisibilityState::Hidden);
  History().UnstashHistory();
  game.Advance(.5);
  EXPECT_EQ(History().History(), 2);
  EXPECT_EQ(b->State(), VisibilityState::Showed);
  History().DestroyHistory(5);  // more than there are
  game.Advance(.5);
  EXPECT_TRUE(a->IsDestroyed() && b->IsDestroyed());
  // Clearing more than there was must leave a history that still takes new windows.
  auto c = Open("c");
  EXPECT_EQ(History().GetCurrentWindow(), c);
}

TEST_F(GameWindows, StandInOrderAsScreens) {
  auto front = Open("f", WindowBehaviour::Screen);
  front->View()->ScreenOrder = 5;
  auto back = Open("b", WindowBehaviour::Screen);
  // The screen with order 5 stays the current one, although the other was opened after it.
  EXPECT_EQ(History().GetCurrentWindowOrScreen(), front);
  // Activating a screen that is already open must not enter it twice, so closing it once is enough
  // to uncover the other.
  front->SetActive(true);
  game.Advance(.5);
  Close(front);
  EXPECT_EQ(History().GetCurrentScreen(), back);
}

// Whatever happens on the way, the player can touch the game afterwards and the window below is back.
TEST_F(GameWindows, NeverKeepThePlayerStuck) {
  auto below = Open("below");
  // log is the text that the case must write, or empty if none is expected. The lambdas capture
  // nothing, so they convert to plain function pointers.
  struct Case {
    const char* name;
    const char* log;
    void (*happens)(TracedWindow&);
  };
  const Case cases[] = {
      {"its hook fails", "no sugar",
       [](TracedWindow& window) {
         // Set only now, so that loading succeeds and the activation itself is what throws.
         window.fails = true;
         window.SetActive(true);
       }},
      {"its view goes at once", "",
       [](TracedWindow& window) {
         window.SetActive(true);
         // No step lies between the two calls, so the view vanishes before its motion has got
         // anywhere.
         window.SceneObject()->DestroyNow();
       }},
      {"its view is switched off on the way", "",
       [](TracedWindow& window) {
         window.SetActive(true);
         window.SceneObject()->SetActive(false);
       }},
      {"it has no clips", "",
       [](TracedWindow& window) {
         window.SceneObject()->Get<ClipPlayer>()->DestroyNow();
         window.SetActive(true);
       }},
      {"its clip never ends", "never ends",
       [](TracedWindow& window) {
         // A looping clip never reports its end, so the window has to give up waiting by itself
         // and log that.
         window.SceneObject()->Get<ClipPlayer>()->Clips[0].Loop = true;
         window.SetActive(true);
       }},
      {"it is closed on its way", "",
       [](TracedWindow& window) {
         window.SetActive(true);
         window.Destroy();
         // A request to show must not revive a window that is already closing.
         window.SetActive(true);
       }},
  };
  for (auto& [name, log, happens] : cases) {
    SCOPED_TRACE(name);
    if (*log) ExpectLog(log);
    auto window = Make<TracedWindow>("w");
    Wait(window);
    happens(*window);
    // Long enough for the endless clip to be given up, the slowest of these cases.
    game.Advance(6);
    EXPECT_FALSE(InputLock::IsLocked());
    // Some cases have lost their window by now, so destroying it again has to do no harm.
    window->Destroy();
    game.Advance(1);
    EXPECT_FALSE(InputLock::IsLocked());
    EXPECT_TRUE(window->IsDestroyed());
    EXPECT_TRUE(window->WhenDestroyed().IsOver());
    EXPECT_EQ(below->State(), VisibilityState::Showed);
    EXPECT_EQ(History().GetCurrentWindow(), below);
  }
  Close(below);
  // Checked after the lowest window has closed too, since an open window may keep the veil.
  EXPECT_FALSE(game.Find("Veil"));
}

TEST_F(GameWindows, NobodyDrawsWhatTheirVeilCovers) {
  // No order lies below the smallest int, so a camera that starts from there leaves nothing out.
  constexpr int All = std::numeric_limits<int>::min();
  auto window = Open("w");
  auto& veil = *Scene::First<WindowBackground>();
  EXPECT_EQ(Camera::Main()->FromOrder, All) << "one sees through it while it has no picture of what lies below";
  // Stands in for the blurred picture. As soon as the veil has one, the main camera may skip what
  // lies under the veil's canvas.
  veil.blur->Texture = std::make_shared<Texture>(Int2{1, 1});
  auto* ofRoom = Scene::Root().AddChild("Room").Add<Camera>();  // drawn by somebody else
  // A disabled camera has to keep its full range even while the veil is up.
  ofRoom->SetEnabled(false);
  game.Advance(.1);
  EXPECT_EQ(Camera::Main()->FromOrder, veil.canvas->Order);
  EXPECT_EQ(ofRoom->FromOrder, All) << "an empty room would be kept";
  Close(window);
  game.Advance(1);
  EXPECT_EQ(Camera::Main()->FromOrder, All);
}

// Opens, shows, hides, closes, breaks and goes back at random moments.
TEST_F(GameWindows, WithstandARestlessPlayer) {
  std::vector<std::shared_ptr<TracedWindow>> windows;
  // Needs at least one window and an upper bound that is itself excluded. The choice of 0 for an
  // empty list below ensures the first.
  auto pick = [&] { return windows[Random::Range(0, static_cast<int>(windows.size()))]; };
  for (int step = 0; step < 600; ++step) {
    // Of the 12 values, 0 to 2 open a window, 3 and 4 destroy one, 5 breaks its view, 6 shows, 7
    // hides, 8 presses the back key, 9 stashes on odd steps and unstashes on even ones, and 10 and
    // 11 do nothing.
    int what = windows.empty() ? 0 : Random::Range(0, 12);
    if (what < 3) {
      auto window = windows.emplace_back(Make<TracedWindow>("w"));
      window->canBeRestored = Random::Range(0, 4) > 0;
      // The view is there at once only if its template is already loaded. Otherwise the window
      // keeps the behaviour of its template.
      if (window->View()) window->View()->Behaviour = static_cast<WindowBehaviour>(Random::Range(0, 4));
      window->SetActive(true);
    } else if (what < 5) {
      pick()->Destroy();
    } else if (what < 6) {
      if (auto* view = pick()->SceneObject()) view->DestroyNow();
    } else if (what < 8) {
      pick()->SetActive(what == 6);
    } else if (what < 9) {
      game.Key("Escape");
    } else if (what < 10) {
      step % 2 ? History().StashHistory() : History().UnstashHistory();
    }
    // About half of the steps let no time pass, so requests pile up on windows that are still
    // moving.
    if (Random::Range(0, 2)) game.Advance(Random::Range(0.f, .3f));
    std::erase_if(windows, [](auto& window) { return window->IsDestroyed(); });
    // Only each 50th step lets things settle and checks them, which leaves the steps between free
    // to overlap.
    if (step % 50) continue;
    game.Advance(.6);
    ASSERT_FALSE(InputLock::IsLocked()) << step;
    auto top = History().GetCurrentWindow();
    ASSERT_TRUE(!top || !top->IsDestroyed()) << step;
  }
  for (auto& window : windows) window->Destroy();
  // These references would keep the windows alive, and the count below could not reach 0.
  windows.clear();
  game.Advance(1);
  EXPECT_EQ(alive, 0);
  EXPECT_FALSE(InputLock::IsLocked());
  EXPECT_FALSE(game.Find("Veil"));
  EXPECT_EQ(Get<WindowManager>().Parent().ChildCount(), 0);
  // The final proof that the manager still works after all this.
  auto last = Open("last");
  EXPECT_EQ(last->State(), VisibilityState::Showed);
}

TEST_F(GameWindows, ShowAPlainViewWhereTheirOwnIsMissing) {
  ExpectLog("There is no view UI/None/None for TracedWindow");
  auto window = Make<TracedWindow>("w", "UI/None/None");
  window->SetActive(true);
  // The plain view is titled with the class name and can still be closed by the player.
  game.Expect("Title", "TracedWindow");
  game.Tap("Close");
  game.Advance(.5);
  EXPECT_TRUE(window->IsDestroyed());
}

TEST_F(GameWindows, ThatFailToLoadAreGone) {
  ExpectLog("no hinges");
  auto view = LoadNow<Template>("UI/Common/Sheet");
  // Added to the loaded template itself, so the window's copy gets it too. It is removed again
  // below, as the template may be used after this test.
  auto* hinges = view->Root->Add<FailingVisibility>();
  auto window = Make<TracedWindow>("w", "UI/Common/Sheet");
  window->SetActive(true);
  game.Advance(.5);
  hinges->DestroyNow();
  // Whoever waits for the end of the window must be released even though it never appeared.
  EXPECT_TRUE(window->WhenDestroyed().IsOver());
  EXPECT_FALSE(window->IsActive() || window->SceneObject());
  EXPECT_EQ(Get<WindowManager>().Parent().ChildCount(), 0);
}

TEST_F(GameWindows, ClosedWhileLoadingAreNeverSeen) {
  auto window = Make<TracedWindow>("w", "Gallery/QuestionWindow/QuestionWindow");
  // A window counts as active from its creation, so the SetActive that follows changes nothing.
  EXPECT_TRUE(window->IsActive());
  window->SetActive(true);
  window->Destroy();
  game.Advance(1);
  // Disposed without "+" or "-", since it was never activated.
  EXPECT_EQ(Take(), "wx ");
  EXPECT_TRUE(window->WhenDestroyed().IsOver());
}

TEST_F(GameWindows, LeaveNothingBehind) {
  // Outlives the windows, so a binding that fails to unsubscribe would show up in its OnChange.
  auto shared = std::make_shared<Property<int>>(7);
  std::vector<std::weak_ptr<Texture>> textures;
  std::vector<std::weak_ptr<Sprite>> sprites;
  auto count = [] {
    int nodes = 0;
    Scene::Root().EachBelow([&](Node&) { ++nodes; }, true);
    return nodes;
  };
  // One whole life of a window with a binding, a texture and a sprite of its own. Only weak
  // references remain outside, so anything still alive afterwards is held by the engine or the
  // window code.
  auto openAndClose = [&] {
    auto window = Make<TracedWindow>("w");
    Wait(window);
    // Set before the binding is instantiated, so that the binding finds a property to subscribe
    // to.
    window->Price = shared;
    auto root =
        ParseTemplate(R"(<Object Rect="center 10x10"><RawImage/><TextBinding Path="Price"/><Text/></Object>)", "");
    auto sprite = LoadNow<Sprite>("Icons/lantern");  // nobody else shows it here
    sprites.push_back(std::shared_ptr<Sprite>(sprite));
    auto texture = std::make_shared<Texture>(Int2{4, 4});
    textures.push_back(texture);
    Node& shown = Instantiate(*root, window->SceneObject());
    shown.Get<RawImage>()->Texture = texture;
    shown.AddChild("Icon").Add<Image>()->Sprite = sprite;
    window->SetActive(true);
    game.Advance(.02);
    // Proves that the binding did subscribe. Otherwise the empty list at the end would prove
    // nothing.
    EXPECT_FALSE(shared->OnChange.IsEmpty());
    window->Destroy();
    for (int i = 0; i < 4; ++i) Loop::Step(.1f, false);
  };
  // The first run may create things that stay for good, so the nodes are counted only after it.
  openAndClose();
  int before = count();
  for (int i = 0; i < 1000; ++i) openAndClose();
  EXPECT_EQ(count(), before);
  EXPECT_EQ(alive, 0);
  EXPECT_TRUE(shared->OnChange.IsEmpty());
  EXPECT_FALSE(InputLock::IsLocked());
  EXPECT_EQ(History().History(), 0);
  EXPECT_TRUE(std::ranges::all_of(textures, [](auto& texture) { return texture.expired(); }));
  EXPECT_TRUE(std::ranges::all_of(sprites, [](auto& sprite) { return sprite.expired(); }));
}

TEST_F(GameWindows, AreLedByTheirLogicFromTheFirstRequestOn) {
  auto window = Make<LedWindow>();
  game.Advance(.2);
  // Loading alone doesn't start the logic. "begin" comes with the first request to show.
  EXPECT_EQ(Take(), "");
  auto first = window->ShowAsync();
  game.Advance(.5);
  EXPECT_EQ(Take(), "begin show changed ");
  auto second = window->ShowAsync();
  // A new request ends the task of the previous one, so no caller waits for ever.
  EXPECT_TRUE(first.IsOver());
  window->SetActive(false);
  window->SetActive(true);
  game.Advance(.5);
  Take();
  // Hiding and showing in between doesn't end the task. Only closing the window does.
  EXPECT_FALSE(second.IsOver());
  window->Destroy();
  game.Advance(.5);
  // AfterShow runs when the window closes, not when its motion in is over, and the logic ends
  // before the window is disposed.
  EXPECT_EQ(Take(), "after cleared changed end dispose ");
  EXPECT_TRUE(second.IsOver());
  EXPECT_TRUE(window->ShowAsync().IsOver());  // it won't come again
}

// ---- the back key, slow work ----

struct ToldWindow : Window {
  ToldWindow() : Window("Gallery/NoteWindow/NoteWindow") {}
  bool OnBackButtonClick() override {
    trace += "key ";
    // The key counts as used, and the window stays open, whereas a plain TracedWindow is closed by
    // it.
    return true;
  }
};
REFLECT(ToldWindow, Window)

TEST_F(GameWindows, TheirClassSaysWhatTheBackKeyDoes) {
  auto told = Make<ToldWindow>();
  told->SetActive(true);
  game.Advance(.5);
  Take();
  game.Key("Escape");
  EXPECT_EQ(Take(), "key ");
  EXPECT_FALSE(told->IsDestroyed());
}

TEST_F(GameWindows, TheBackKeyRestsWhileItIsLocked) {
  auto window = Open("w");
  int unused = 0;
  // Counts the key presses that no window took. The handler returns true each time, as the counter
  // is above 0 after the increment.
  auto page = Get<BackButtonManager>().Unused.Subscribe([&] { return ++unused > 0; });
  {
    BackButtonLock lock;
    game.Key("Escape");
    EXPECT_FALSE(window->IsDestroyed());
  }
  // Without its handler the window no longer reacts to the key, yet it must still keep the key
  // from what lies below.
  window->SceneObject()->Get<BackButtonHandler>()->DestroyNow();
  game.Key("Escape");
  EXPECT_EQ(unused, 0) << "a window that ignores it covers the page";
  Close(window);
  window = Open("w");
  game.Key("Escape");
  EXPECT_TRUE(window->IsDestroyed());
  EXPECT_EQ(unused, 0);
  // Lets the closed window leave, so that the next key press finds nobody and reaches Unused.
  game.Advance(.5);
  game.Key("Escape");
  EXPECT_EQ(unused, 1);
}

TEST_F(GameWindows, LockScreensShowOnlyForSlowWorkAndAlwaysGo) {
  auto below = Open("below");
  // Captures nothing and takes its arguments by value, so the coroutine depends on nothing outside
  // its own frame.
  auto work = [](double seconds, bool fails) -> Task<int> {
    co_await DelayReal(seconds);
    if (fails) throw std::runtime_error("no milk");
    co_return 7;
  };
  // Work of .2 seconds is over before the delay of .5, so input is locked but no screen appears.
  // The work of 1 second below has its screen at .9.
  auto quick = RunWithLockScreen(work(.2, false), .5, .5);
  EXPECT_TRUE(InputLock::IsLocked()) << "nobody can ask for it twice";
  game.Advance(.3);
  EXPECT_TRUE(quick.IsOver());
  EXPECT_EQ(quick.Take(), 7);
  EXPECT_FALSE(game.Find("LockScreen"));
  for (bool fails : {false, true}) {
    Time::SetScale(fails);  // also while the game stands still
    auto slow = RunWithLockScreen(work(1, fails), .5, .5);
    game.Advance(.9);
    EXPECT_TRUE(game.Find("LockScreen"));
    // The key must not reach the window under the lock screen.
    game.Key("Escape");
    EXPECT_FALSE(below->IsDestroyed());
    game.Advance(1.5);
    EXPECT_FALSE(game.Find("LockScreen"));
    ASSERT_TRUE(slow.IsOver());
    // A failure inside the work travels through the task and is thrown where its result is taken.
    if (fails) EXPECT_THROW(slow.Take(), std::runtime_error);
    else EXPECT_EQ(slow.Take(), 7);
  }
  {
    auto stopped = RunWithLockScreen(work(100, false), .1, .5);
    game.Advance(.5);
    // Stopping halfway must remove the screen and both locks, although the work itself would run
    // for 100 seconds.
    stopped.Stop();
  }
  game.Advance(1);
  EXPECT_FALSE(game.Find("LockScreen"));
  EXPECT_FALSE(InputLock::IsLocked() || BackButtonLock::IsLocked());
}

}  // namespace ui
