/*
 * Registers the lesson words that wait for, choose or change something in the picture being
 * painted. Each handler takes a LessonCall, reads what arguments it has by index or name, and
 * reaches the picture through Picture(), which throws when none is open. Waiting words are
 * coroutines that poll with Until or await a paint event, and some others return an object that
 * undoes their effect later. Words with > in their pattern hand results back through call.Set.
 * Deeds is the shared sense of whether the player did anything, and Nearest the shared search for
 * a region.
 */
#include <set>

#include "engine/async/waits.h"
#include "engine/core/time.h"
#include "game/paint_screen/boosters_manager.h"
#include "game/paint_screen/level.h"
#include "game/paint_screen/palette_view.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/story/tutorial/lesson_run.h"
#include "game/story/tutorial/lesson_word.h"
#include "game/story/tutorial/tutorial_controller.h"

// Words about the picture that is being painted.
namespace story {
namespace {

using paint_screen::Level, painting::DrawingSegment, painting::PaletteItem;

Level& Picture() {
  if (auto* level = Get<play::LobbyController>().GetLevel()) return *level;
  throw std::logic_error("no picture is open");
}

// What the player has done since he was looked at last: painted, zoomed, moved the picture or changed the colour.
class Deeds {
public:
  // The paint handler keeps a pointer to this object, so a Deeds has to stay where it was built,
  // as a local of a waiting coroutine does.
  explicit Deeds(Level& level)
      : level(level), painted(level.Controller.OnPaintEvent.Subscribe([this](const painting::PaintTouch&) {
          hasPainted = true;
          return painting::PaintEventResult::Continue;
        })) {}
  // The baseline moves only when something counted, so small drifts add up: from a scale of 1.00,
  // steps to 1.03 and then 1.06 give false and then true. A true answer is used up by asking, and
  // the next call measures from there.
  bool AreThere() {
    auto now = Look();
    auto [scale, distance, color] = now;
    bool any = hasPainted || std::abs(scale - std::get<0>(seen)) > .05f ||
               std::abs(distance - std::get<1>(seen)) > .1f || color != std::get<2>(seen);
    if (any) {
      seen = now;
      hasPainted = false;
    }
    return any;
  }

private:
  using Seen = std::tuple<float, float, const PaletteItem*>;
  Level& level;
  bool hasPainted = false;
  Subscription painted;
  // Look() reads level, so level has to be declared before this member.
  Seen seen = Look();

  Seen Look() const {
    auto& scaler = *level.Controller.Scaler;
    return {scaler.CurrentScale(), Length(scaler.Object().Position()), level.Image.Palette().SelectedItem()};
  }
};

const LessonWord touches("touches", [](LessonCall) -> Task<> {
  Deeds deeds(Picture());
  co_await Until([&] { return deeds.AreThere(); });
});

// Each deed restarts the clock. The test is asked only once the seconds are full, and then at each
// poll until it passes. Both parameters are taken by value because the coroutine outlives the
// handler that made the lambda.
Task<> Idle(float seconds, std::function<bool(painting::DrawingImage&)> test) {
  auto& level = Picture();
  Deeds deeds(level);
  double since = Time::Now();
  co_await Until([&] {
    if (deeds.AreThere()) since = Time::Now();
    return Time::Now() - since >= seconds && test(level.Image);
  });
}
const LessonWord idle("idle Seconds",
                      [](LessonCall call) { return Idle(call.Get<float>(0), [](auto&) { return true; }); });
const LessonWord idleSearching("idle searching Seconds", [](LessonCall call) {
  return Idle(call.Get<float>(0), [](auto& image) { return image.GetSegmentToSearch() != nullptr; });
});
const LessonWord idleSquinting("idle squinting Seconds", [](LessonCall call) {
  return Idle(call.Get<float>(0), [](auto& image) { return image.GetSegmentToZoom() != nullptr; });
});

// "paints 12,14": both; without any, the next touch of the picture.
const LessonWord paints("paints ? Regions", [](LessonCall call) -> Task<> {
  std::vector<int> left;
  // With "12,14" the first pass stores 12 and keeps "14"; the second stores 14, finds no comma and
  // empties the text, which ends the loop.
  for (std::string text = call.Get(0); !text.empty();) {
    left.push_back(Parse<int>(text.substr(0, text.find(','))));
    text = text.find(',') == text.npos ? "" : text.substr(text.find(',') + 1);
  }
  Completion<> done;
  // The handler writes to left in this coroutine's frame, so painted is declared after it and
  // destroyed before it. Numbers may be struck off over several touches, while an empty list is
  // complete at the first touch, whatever it hits.
  auto painted = Picture().Controller.OnPaintEvent.Subscribe([&left, done](const painting::PaintTouch& touch) {
    for (auto* segment : touch.Segments)
      if (auto found = std::ranges::find(left, segment->Id); found != left.end()) left.erase(found);
    if (left.empty()) done.Complete();
    return painting::PaintEventResult::Continue;
  });
  co_await done;
});

const LessonWord changesColor("changes colour", [](LessonCall) -> Task<> {
  auto& palette = Picture().Image.Palette();
  auto* chosen = palette.SelectedItem();
  // Leaving no colour at all, or one that is used up, only moves chosen along, and the wait
  // continues. Leaving a colour with an Amount of 3 ends it.
  co_await Until([&] {
    if (palette.SelectedItem() == chosen) return false;
    bool isUsedUp = !chosen || chosen->Amount == 0;
    chosen = palette.SelectedItem();
    return !isUsedUp;
  });
});

// Whoever changes colour before the old one is used up knows how.
const LessonWord watchColors("watch colours", [](LessonCall) {
  auto& palette = Picture().Image.Palette();
  // When the event comes, before is still the colour being left, so its Amount can be asked. It
  // has to follow every change, and isKnown limits this handler to one FinishTutorial.
  palette.SelectedItemChanged.Always([before = palette.SelectedItem(), isKnown = false](PaletteItem* item) mutable {
    if (!isKnown && before && item != before && before->Amount > 0) {
      isKnown = true;
      Get<TutorialController>().FinishTutorial("ChangeColorTutorial");
    }
    before = item;
  });
});

// The pans that can be chosen hop, one after the other. The chosen one rests when it is its turn.
Task<> MovePalette() {
  auto& level = Picture();
  constexpr float Hop = .14f, Between = .07f;
  while (true) {
    float after = 0;
    auto* chosen = level.Image.Palette().SelectedItem();
    for (auto* cell : level.Palette.Cells->AllBelow<paint_screen::ColorCell>()) {
      if (!chosen || cell->Id != chosen->Id) {
        // Each cell starts .07 s after the one before it and takes .28 s up and down, so
        // neighbouring hops overlap.
        Tween::Scale(*cell->Shaken, 1.14f, Hop).After(after);
        Tween::Scale(*cell->Shaken, 1, Hop).After(after + Hop);
      }
      after += Between;
    }
    // With five cells after ends at .35, so the next round begins 1.55 s after this one, when the
    // last hop has been over since .56 s.
    co_await Delay(after + 1.2f);
  }
}
const LessonWord paletteMoves("palette moves", [](LessonCall) { return While(MovePalette()); });

const LessonWord zooms("zooms Times", [](LessonCall call) -> Task<> {
  auto& scaler = *Picture().Controller.Scaler;
  float times = call.Get<float>(0);
  // Times counts from the soft minimum: with a Min of .5, "zooms 2" waits for a scale above 1.
  co_await Until([&] { return scaler.CurrentScale() > times * scaler.SoftRange.Min; });
});

const LessonWord focus("focus Region", [](LessonCall call) -> Task<> {
  auto& level = Picture();
  auto* segment = level.Image.GetFragment(call.Get<int>(0));
  if (!segment) co_return;
  auto& scaler = *level.Controller.Scaler;
  // Scale is a multiple of the soft minimum, kept within the soft range: with Min .5 and Max 2 the
  // default 3 gives 1.5, while 5 would give 2.5 and is cut to 2.
  float least = scaler.SoftRange.Min, scale = std::clamp(call.Get("Scale", 3.f) * least, least, scaler.SoftRange.Max);
  // The larger scale wins, so a player who is already nearer isn't zoomed out.
  co_await scaler.FocusOn(segment->Center(), std::max(scale, scaler.CurrentScale()), call.Get("Seconds", .8f));
});
const LessonWord unfocus("unfocus", [](LessonCall call) -> Task<> {
  auto& scaler = *Picture().Controller.Scaler;
  co_await scaler.FocusOut({}, call.Get("Scale", 1.f) * scaler.SoftRange.Min, call.Get("Seconds", .5f));
});

// A brush or a bucket doesn't bring the whole picture back meanwhile.
const LessonWord staysNear("stays near", [](LessonCall) { return Picture().Controller.Scaler->StaysNear.Hold(); });

const LessonWord largest("largest >Region", [](LessonCall call) {
  const DrawingSegment* best = nullptr;
  for (auto* segment : Picture().Image.Segments())
    if (!segment->IsPainted && (!best || segment->Segment->Area > best->Segment->Area)) best = segment;
  // When everything is painted, Region isn't set at all.
  if (best) call.Set(0, std::to_string(best->Id));
});

// The one nearest to the middle of the picture.
template <class Test>
const DrawingSegment* Nearest(Test test) {
  const DrawingSegment* best = nullptr;
  float least = 0;
  for (auto* segment : Picture().Image.Segments()) {
    Vec2 place(segment->Object().LocalPosition());
    float distance = Dot(place, place);
    // The test comes before the distance, so it is asked about every region in order, even those
    // farther than the best so far. The search target below counts on that to note colours as they
    // come.
    if (test(*segment) && (!best || distance < least)) {
      best = segment;
      least = distance;
    }
  }
  return best;
}
const LessonWord centre("centre >Region", [](LessonCall call) {
  if (auto* found = Nearest([](auto&) { return true; })) call.Set(0, std::to_string(found->Id));
});

// The first region of each colour from one number to another: the nearest of them is good to be searched for.
const LessonWord searchTarget("search target >Region >Color", [](LessonCall call) {
  int least = call.Get("LowerBound", 5), most = call.Get("UpperBound", 10);
  std::set<int> seen;
  // The insert stands last, so only an unpainted region within the bounds uses its colour up. If
  // colour 5 has regions at squared distances 9 and then 1, the one at 9 is its candidate.
  auto* found = Nearest([&](const DrawingSegment& segment) {
    return !segment.IsPainted && segment.ColorId >= least && segment.ColorId <= most &&
           seen.insert(segment.ColorId).second;
  });
  if (!found) return;
  call.Set(0, std::to_string(found->Id));
  call.Set(1, std::to_string(found->ColorId));
});

const LessonWord holdPicture("hold picture", [](LessonCall) {
  // Held as a Ref because the picture may be gone when the hold ends; then there is nothing to
  // unlock.
  Ref<painting::ContentScaler> scaler = Picture().Controller.Scaler;
  scaler->SetLocked(true);
  return Afterwards([scaler] {
    if (scaler) scaler->SetLocked(false);
  });
});

// ---- boosters ----

paint_screen::BoosterItem* Booster(const LessonCall& call) {
  return Picture().Boosters.Get(call.Get<play::BoosterType>(0));
}

const LessonWord unlock("unlock Booster", [](LessonCall call) {
  if (auto* item = Booster(call)) item->SetLocked(false);
});

const LessonWord isFree("free Booster", [](LessonCall call) {
  auto id = call.Get(0);
  Picture().Boosters.MakeBoosterFree(id, true);
  // Looks the level up anew and without Picture(), which would throw if the picture has been
  // closed by then.
  return Afterwards([id] {
    if (auto* level = Get<play::LobbyController>().GetLevel()) level->Boosters.MakeBoosterFree(id, false);
  });
});

const LessonWord unlit("tools unlit", [](LessonCall) { Picture().Boosters.GetCurrentTool().EndWait(); });

const LessonWord toolOff("tool off Booster", [](LessonCall call) -> Task<> {
  auto* item = Booster(call);
  // A booster that is missing or has no tool counts as off, so the lesson goes on at once.
  co_await Until([&] { return !item || !item->Tool || !item->Tool->IsEnabled(); });
});

}  // namespace
}  // namespace story
