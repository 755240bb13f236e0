/*
 * Lets a lesson wait for fingers and elements, and hide, lock, scroll or light what is on the
 * screen. Waiting words are tasks over Until or a Completion; words with a lasting effect hand
 * back a Subscription that takes it back when it ends. WithEach spreads such an effect over
 * elements that appear later, and both locking and hiding are built on it. The finger, the arrow
 * and the hint bubbles are endless tasks kept going by While, which ask Targets for places again
 * in each frame.
 */
#include "engine/async/waits.h"
#include "engine/device/input.h"
#include "engine/motion/clip.h"
#include "engine/ui/controls.h"
#include "engine/ui/text.h"
#include "game/foundation/scene_utils.h"
#include "game/foundation/service.h"
#include "game/platform/asset_service.h"
#include "game/platform/localization.h"
#include "game/story/tutorial/lesson_run.h"
#include "game/story/tutorial/lesson_word.h"
#include "game/story/tutorial/targets.h"
#include "game/ui/elements/highlighter.h"
#include "game/ui/elements/tutorial_state.h"
#include "game/ui/motion/scroll_to.h"
#include "game/ui/windows/history_window_manager.h"

// Words about what is on the screen: fingers, elements, light.
namespace story {
namespace {

using platform::AssetService;

// ---- fingers ----

bool IsPressed() { return Input::MouseDown(0) || !Input::Touches().empty(); }
// Not simply the opposite of IsPressed: this asks MouseHeld, that one MouseDown. Neither the mouse
// nor a touch may be left.
bool IsReleased() { return !Input::MouseHeld(0) && Input::Touches().empty(); }

// A finger that already lies on the screen counts as a press.
const LessonWord press("press", [](LessonCall) -> Task<> { co_await Until(IsPressed); });
const LessonWord release("release", [](LessonCall) -> Task<> { co_await Until(IsReleased); });
const LessonWord pressAndWait("press and Seconds", [](LessonCall call) -> Task<> {
  co_await Until(IsPressed);
  co_await Delay(call.Get<float>(0));
});
const LessonWord presses("presses Count", [](LessonCall call) -> Task<> {
  // Waiting for the release first keeps one long touch from counting twice, and a finger that is
  // down at the start from counting at all. A count of 2 ends with the second press, not its
  // release; 0 ends at once.
  for (int left = call.Get<int>(0); left > 0; --left) {
    co_await Until(IsReleased);
    co_await Until(IsPressed);
  }
});

// ---- elements ----

const LessonWord tap("tap Element", [](LessonCall call) -> Task<> {
  Targets targets(call.Get(0));
  Completion<> done;
  // The local keeps the listening alive for as long as the task waits. One tap on one of the
  // targets is enough.
  auto listening = targets.WhenTapped([done] { done.Complete(); });
  co_await done;
});
const LessonWord see("see Element", [](LessonCall call) -> Task<> {
  Targets targets(call.Get(0));
  co_await Until([&] { return targets.AreSeen(); });
});
const LessonWord gone("gone Element", [](LessonCall call) -> Task<> {
  // Over at once when nothing of that name is seen yet, so a lesson that waits for a thing to come
  // and go needs "see" before it.
  Targets targets(call.Get(0));
  co_await Until([&] { return !targets.AreSeen(); });
});
const LessonWord click("click Element", [](LessonCall call) -> Task<> {
  Button* button = nullptr;
  // Keeps the first button found, so one is clicked even if the pattern fits several elements.
  // Elements without a button are passed over and the wait goes on.
  auto find = [&](auto& element) { button = button ? button : element.FindButton(); };
  auto group = Get<ui::ElementManager>().RegisterGroup(PatternOf(call.Get(0)), find, [](auto&) {});
  co_await Until([&] { return button != nullptr; });
  button->Clicked();
});

// For each element that there is, or that comes.
template <class Each>
Subscription WithEach(const std::string& name, Each begin) {
  // Holds one subscription for each element that is there now. Members are destroyed from the last
  // to the first, so group goes before held, which its callbacks use.
  struct All : Subscription::Slot {
    std::map<ui::BehaviourElement*, Subscription> held;
    Subscription group;
    void End() override { group.End(); }
  };
  auto all = std::make_shared<All>();
  // The callbacks get a plain pointer to held. A shared pointer to the slot would make it own
  // itself through group, and it would never be freed. The slot must exist before this call,
  // because elements already present can be handed to begin during it.
  all->group = Get<ui::ElementManager>().RegisterGroup(
      PatternOf(name), [begin, held = &all->held](auto& element) { (*held)[&element] = begin(element); },
      [held = &all->held](auto& element) { held->erase(&element); });
  return Subscription(all);
}

const LessonWord lock("lock Element", [](LessonCall call) {
  // Regions of that name come first; only when there are none are the elements themselves locked.
  if (auto regions = LockRegions(call.Get(0))) return regions;
  return WithEach(call.Get(0), [](ui::BehaviourElement& element) { return element.Locks.Hold(); });
});

// An element, or a part of it by its path.
Subscription Turn(const std::string& name, const std::string& part, bool isSeen) {
  return WithEach(name, [part, isSeen](ui::BehaviourElement& element) {
    auto* node = part.empty() ? &element.Object() : element.Object().Find(part);
    // A missing part, or one that is already as wanted, gets an empty subscription. Otherwise the
    // end would flip a thing that this line never changed: "show" on a visible node would hide it
    // afterwards.
    if (!node || node->IsActiveSelf() == isSeen) return Subscription();
    node->SetActive(isSeen);
    // A Ref, because the node may be destroyed before the effect ends.
    return Afterwards([isSeen, turned = Ref(*node)] {
      if (turned) turned->SetActive(!isSeen);
    });
  });
}
const LessonWord hide("hide Element ? Part", [](LessonCall call) { return Turn(call.Get(0), call.Get(1), false); });
const LessonWord show("show Element ? Part", [](LessonCall call) { return Turn(call.Get(0), call.Get(1), true); });

// What is hidden beyond the end of a lesson, until another one shows it again. A restart forgets them.
class GroupStorage {
public:
  void ActivateGroup(const std::string& id, const std::string& elements) {
    // An id that is held already keeps its first elements, and the new pattern is ignored.
    if (!groups.contains(id)) groups.emplace(id, Turn(elements, "", false));
  }
  // Dropping the subscription ends Turn's effect, which shows the elements again. An unknown id
  // changes nothing.
  void DestroyGroup(const std::string& id) { groups.erase(id); }

private:
  std::map<std::string, Subscription> groups;
};
SERVICE(GroupStorage)
const LessonWord hideGroup("hide group Element Group",
                           [](LessonCall call) { Get<GroupStorage>().ActivateGroup(call.Get(1), call.Get(0)); });
const LessonWord showGroup("show group Group", [](LessonCall call) { Get<GroupStorage>().DestroyGroup(call.Get(0)); });

// ---- lists ----

// The lists of the page or window on top, which fingers don't move meanwhile.
const LessonWord holdList("hold list", [](LessonCall) {
  // Only lists that are enabled now are remembered, so one that was off before stays off
  // afterwards. Refs, since a list may vanish with its window meanwhile.
  std::vector<Ref<ScrollView>> held;
  auto window = Get<ui::HistoryWindowManager>().GetCurrentWindowOrScreen();
  if (auto* view = window ? window->SceneObject() : nullptr)
    for (auto* list : view->AllBelow<ScrollView>())
      if (list->IsEnabled()) held.emplace_back(list);
  for (auto& list : held) list->SetEnabled(false);
  return Afterwards([held] {
    for (auto& list : held)
      if (list) list->SetEnabled(true);
  });
});

constexpr float ScrollSeconds = .2f;
Task<> Scroll(ScrollView& view, Vec2 to, float seconds) {
  // The start is read once, when the tween is made, and both axes run from it to the goal.
  co_await Tween::Value(view, 0.f, 1.f, seconds,
                        [&view, from = view.Position(), to](float share) { view.SetPosition(Lerp(from, to, share)); });
}
// From 0, its beginning, to 1.
const LessonWord scroll("scroll Element Position", [](LessonCall call) -> Task<> {
  auto* element = Get<ui::ElementManager>().FindElement(call.Get(0));
  auto* view = element ? element->Object().GetBelow<ScrollView>() : nullptr;
  if (!view) co_return;
  float to = call.Get<float>(1);
  // Vertical positions count from the bottom, so the share is turned round: 0.25 from the
  // beginning becomes y = 0.75. The other axis keeps its place.
  co_await Scroll(*view, view->Horizontal ? Vec2{to, view->Position().y} : Vec2{view->Position().x, 1 - to},
                  ScrollSeconds);
});

const LessonWord scrollTo("scroll to Element ? Seconds", [](LessonCall call) -> Task<> {
  auto* element = Get<ui::ElementManager>().FindElement(call.Get(0));
  // Looks upwards for the list that holds the element, where "scroll" looks for one below it.
  // Without a list or its content the word is over at once.
  auto* view = element ? element->Object().GetAbove<ScrollView>() : nullptr;
  if (!view || !view->Content) co_return;
  co_await Scroll(*view, ui::PositionFor(element->Object(), *view), call.Get<float>(1, ScrollSeconds));
});

// ---- light ----

const LessonWord dark("dark", [](LessonCall) { return Get<ui::HighlighterFadeScreen>().Use(); });

// A finger taps beside what the player may touch next. Near the lower edge it comes from above.
Task<> Point(Node& stage, std::string name) {
  Targets targets(name);
  Shown finger{&AssetService::GetAssetInstanceSync("UI/TutorialHighlighter/FingerPrefab", &stage)};
  constexpr float Unit = 10 / 1080.f, Lowest = -3.6f;
  // The way from the thing to the finger's node, about 0.23 to the right and 0.52 down. Below
  // Lowest the finger is mirrored and the second part turns upwards: for a thing at y = -4 it
  // stands at about -3.48.
  constexpr Vec3 ToTip{25 * Unit, -56 * Unit, 0};
  while (finger.node) {
    auto at = targets.Place();
    // A thing without a place only hides the finger; the loop goes on and shows it again when the
    // thing returns. It ends when the finger's node is gone.
    finger.node->SetActive(at.has_value());
    if (at) {
      float side = at->y < Lowest ? -1.f : 1.f;
      finger.node->SetPosition(*at + Vec3{ToTip.x, ToTip.y * side, 0});
      finger.node->SetLocalScale({1, side, 1});
    }
    co_await NextFrame();
  }
}

// The numbers are quarter turns, counterclockwise from the right, and PointFrom and SetAlignment
// reckon with them, so the order must stay.
enum class HintAlignment { Right = 0, Top, Left, Bottom };  // where it is seen from the thing

// An arrow at one side of it: for what is too small for a finger, or would lie below it.
Task<> PointFrom(Node& stage, std::string name, HintAlignment side, float distance) {
  Targets targets(name);
  Shown arrow{&AssetService::GetAssetInstanceSync("UI/TutorialHighlighter/ArrowPrefab", &stage)};
  // Top is 1 and gives no turn, so the prefab is used as it is above a thing. Left gives 90
  // degrees, which also swings the offset from straight up to the left.
  auto turn = Quat::Around({0, 0, 1}, 90 * (static_cast<float>(side) - 1));
  constexpr float Unit = 10 / 1080.f;
  while (arrow.node) {
    auto at = targets.Place();
    arrow.node->SetActive(at.has_value());
    if (at) arrow.node->SetPosition(*at + turn * Vec3{0, distance * Unit, 0});
    arrow.node->SetLocalRotation(turn);
    co_await NextFrame();
  }
}

// Bundles the parts of one light so that they end together. Light fills only those that were asked
// for.
struct Both : Subscription::Slot {
  Subscription light, lifted, finger, leads, regions;
  void End() override {
    light.End();
    lifted.End();
    finger.End();
    leads.End();
    regions.End();
  }
};

Subscription Light(LessonCall& call, bool isOnly) {
  auto both = std::make_shared<Both>();
  // Stays empty for "light". For "only" it is a function that does nothing, which Highlight can
  // tell from an empty one.
  std::function<void()> beside;
  if (isOnly) beside = [] {};
  // Options come as Name=value: "light Cat Dark=no Arrow=Left" leaves out the highlight and shows
  // an arrow. Regions are lifted if there are some, otherwise the thing itself.
  if (call.Get("Dark", true)) {
    both->light = ui::Highlight(PatternOf(call.Get(0)), beside);
    auto lifted = LiftRegions(call.Get(0));
    if (!lifted) lifted = LiftThing(call.Get(0));
    if (lifted) both->lifted = ui::Darken(std::move(lifted));
  }
  if (isOnly) both->leads = Get<ui::ITutorialController>().Leads.Hold();
  if (isOnly) both->regions = LockRegions(call.Get(0), true);
  // An arrow takes the place of the finger, and Finger=no is looked at only when no Arrow is
  // given.
  if (call.More.contains("Arrow"))
    both->finger = While(PointFrom(call.Run.Stage(), call.Get(0), call.Get("Arrow", HintAlignment::Top),
                                   call.Get("ArrowDistance", 80.f)));
  else if (call.Get("Finger", true)) both->finger = While(Point(call.Run.Stage(), call.Get(0)));
  return Subscription(both);
}
const LessonWord light("light Element", [](LessonCall call) { return Light(call, false); });
const LessonWord only("only Element", [](LessonCall call) { return Light(call, true); });

// ---- what a lesson shows ----

const LessonWord widget("widget View", [](LessonCall call) {
  Ref widget = AssetService::GetAssetInstanceSync(call.Get(0), &call.Run.Stage());
  return Afterwards([widget] {
    if (widget) widget->Destroy();
  });
});

const LessonWord add("add View Element", [](LessonCall call) {
  // Nothing takes the added view away when the state ends. Without the element nothing is made.
  if (auto* element = Get<ui::ElementManager>().FindElement(call.Get(1)))
    AssetService::GetAssetInstanceSync(call.Get(0), &element->Object());
});

// The clips of an element and of what is below it, one after the other.
const LessonWord animate("animate Element ? Delay", [](LessonCall call) -> Task<> {
  auto* element = Get<ui::ElementManager>().FindElement(call.Get(0));
  if (!element) co_return;
  // Refs, because players may be destroyed during the delays between them.
  std::vector<Ref<ClipPlayer>> players;
  for (auto* player : element->Object().AllBelow<ClipPlayer>()) players.emplace_back(player);
  for (auto& player : players) {
    if (player) player->Play();
    // Waits between starts, not for a clip to end, and after the last one too: three players with
    // a delay of 0.5 start at 0, 0.5 and 1, and the word ends at 1.5.
    co_await Delay(call.Get<float>(1, 0));
  }
});

// A bubble of words that points at a thing.
struct TutorialHint : Component {
  Ref<Node> hintRect, tail;
  Ref<Text> text;

  void SetAlignment(HintAlignment alignment, float distance) {
    float turns = static_cast<float>(alignment);
    // For Top, way is (0, 1) and side (0.5, 0): the bubble is held at the middle of its lower
    // edge, the one nearest the thing, and the tail is anchored there. Overlap then pushes the
    // tail 10 into the bubble.
    Vec2 way = Vec2(Quat::Around({0, 0, 1}, 90 * turns) * Vec3{1, 0, 0}), side = (Vec2{1, 1} - way) / 2;
    constexpr float Overlap = 10;
    hintRect->SetRectAnchors({.Pivot = side, .Position = way * distance, .Size = hintRect->Size()});
    tail->SetRectAnchors(
        {.Min = side, .Max = side, .Pivot = {.5f, 1}, .Position = way * Overlap, .Size = tail->Size()});
    tail->SetLocalRotation(Quat::Around({0, 0, 1}, 90 * (turns - 1)));
  }
};

// One beside each thing of that name.
Task<> Hint(Ref<Node> stage, std::string name, std::string words, HintAlignment alignment, float distance) {
  Targets targets(name);
  std::vector<std::unique_ptr<Shown>> bubbles;
  for (; stage; co_await NextFrame()) {
    // Bubbles belong to places by index, not to certain things. They all look alike, so when one
    // thing goes the last bubble is dropped and the others move over.
    auto places = targets.Places();
    while (bubbles.size() > places.size()) bubbles.pop_back();
    while (bubbles.size() < places.size()) {
      auto& made = AssetService::GetAssetInstanceSync("UI/TutorialHint/TutorialHintPrefab", &*stage);
      bubbles.push_back(std::make_unique<Shown>(&made));
      // The prefab must carry a TutorialHint, which is used here without a check.
      auto& hint = *made.Get<TutorialHint>();
      hint.text->Value = words;
      hint.SetAlignment(alignment, distance);
    }
    for (std::size_t i = 0; i < places.size(); ++i)
      if (bubbles[i]->node) bubbles[i]->node->SetPosition(places[i]);
  }
}
const LessonWord hint("hint Element Words", [](LessonCall call) {
  return While(Hint(call.Run.Stage(), call.Get(0), platform::Localize(call.Get(1)),
                    call.Get("HintAlignment", HintAlignment::Top), call.Get("HintDistance", 80.f)));
});

}  // namespace

REFLECT_ENUM(HintAlignment, Right, Top, Left, Bottom)
REFLECT(TutorialHint, Component, hintRect, tail, text)

}  // namespace story
