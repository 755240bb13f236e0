/*
 * Watches how much of the picture is painted and, at each threshold in ProgressActivation, shows a
 * button for a while that gives an armed bomb for an ad. Look runs after every painted region and
 * moves on to the next threshold, Offer counts the time down, and Take shows the ad and hands out
 * the bomb. Offer and Take meet in the item's IsVisible: once Take clears it, Offer ends and marks
 * the next threshold. Without a bomb or thresholds there is no item, and Start does nothing.
 */
#include "engine/async/waits.h"
#include "engine/core/time.h"
#include "game/ads/ads_controller.h"
#include "game/level_parts/boosters/bomb.h"
#include "game/paint_screen/boosters_manager.h"
#include "game/paint_screen/level.h"
#include "game/paint_screen/progress_bar.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/state/game_state_controller.h"

// Where content says so, whoever gets on well is offered a bomb for an ad, for a while.
namespace level_parts {

struct LevelProgressEvent {
  int Spent_Time = 0;
  std::string LevelId;
  // The threshold that was passed, in percent, and not the exact state of the picture.
  int Progress = 0;
  model::LevelSize LevelSize{};
  int LevelQuality = 0;
};
REFLECT(LevelProgressEvent, void, Spent_Time, LevelId, Progress, LevelSize, LevelQuality)

namespace {

struct ChargedBombItem : Context {
  Property<bool> IsVisible;
  Property<float> Progress;  // of the time that is left, from 1 to 0
  std::function<void()> take;
  // Filled in right after the item is made, before the view gets to see it.
  void OnClick() { take(); }
};
REFLECT(ChargedBombItem, Context, IsVisible, Progress, OnClick)

struct ChargedBomb : paint_screen::LevelPart {
  paint_screen::Level& level;
  paint_screen::BoosterItem* bomb;
  std::shared_ptr<BombBoosterDef> def;
  std::shared_ptr<ChargedBombItem> item;  // none: it is never offered
  Ref<paint_screen::ProgressBar> bar;     // tells where the next one waits
  // Index of the first threshold not yet passed. Only this one is compared, so the list has to
  // ascend.
  std::size_t next = 0;
  double began = Time::Real();
  bool isAsking = false;
  Task<> offer;
  Subscription painted;

  explicit ChargedBomb(paint_screen::Level& level) : level(level), bomb(level.Boosters.Get(play::BoosterType::Bomb)) {
    if (bomb) def = std::dynamic_pointer_cast<BombBoosterDef>(bomb->Def);
    if (!def || def->ProgressActivation.empty()) return;
    item = std::make_shared<ChargedBombItem>();
    item->take = [this] { Detach(Take()); };
    level.AddItem("LeftItems", "UI/PaintingScreen/ChargedBomb").Add<ItemDataContext>()->SetContext(item);
  }
  Task<> Start() override {
    if (!item || level.Image.IsFinished()) co_return;
    bar = level.Screen.GetBelow<paint_screen::ProgressBar>();
    painted = level.Image.OnFragmentPainted.Subscribe([this](auto*) { Look(); });
    ShowNext();
  }

  // The marker shows the coming threshold, and vanishes when none is left.
  void ShowNext() {
    if (!bar) return;
    bool isLeft = next < def->ProgressActivation.size();
    if (isLeft) bar->SetNextRewardMarker(def->ProgressActivation[next], "Icons/bomb");
    bar->SetRewardMarkerVisible(isLeft);
  }
  void Look() {
    if (next >= def->ProgressActivation.size() || level.Image.PaintedPart() < def->ProgressActivation[next]) return;
    // Moves on at once, so each threshold is reported one time and ShowNext finds the following
    // one when the offer is over.
    Report(def->ProgressActivation[next++]);
    Get<ads::AdsController>().UpdatePlacementShowInfo(def->UseAdPlacement);
    if (bar) bar->SetRewardMarkerVisible(false);
    // An offer that is still running is not started anew.
    if (offer.IsOver()) offer = Offer();
  }
  void Report(float reached) const {
    analytics::EventParams more;
    auto* playing = Get<play::LobbyController>().GetPlayingLevel();
    // An Idx of -1 is not sent along.
    if (playing && playing->Level.Idx != -1) more["LevelIdx"] = std::int64_t{playing->Level.Idx};
    analytics::Send(LevelProgressEvent{.Spent_Time = ToInt(std::ceil(static_cast<float>(Time::Real() - began))),
                                       .LevelId = level.Def.Id,
                                       .Progress = static_cast<int>(reached * 100),
                                       .LevelSize = level.Def.GetSize(),
                                       .LevelQuality = level.Def.Quality},
                    {.More = std::move(more)});
  }

  Task<> Offer() {
    item->IsVisible = true;
    for (float left = def->ActivationTime; left > 0 && item->IsVisible; left -= Time::Delta()) {
      // With 3 of 5 seconds left this is .6.
      item->Progress = left / def->ActivationTime;
      co_await NextFrame();
    }
    // Needed if the time ran out; Take has hidden it already otherwise.
    item->IsVisible = false;
    ShowNext();
  }
  Task<> Take() {
    // Further taps do nothing while the ad is up. The flag is cleared right after it, so whoever
    // broke it off may try again while the button is there.
    if (std::exchange(isAsking, true)) co_return;
    auto view = co_await Get<ads::AdsController>().ShowAd(def->UseAdPlacement);
    isAsking = false;
    if (view.Status != ads::AdStatus::Viewed) co_return;
    item->IsVisible = false;
    if (level.Image.IsFinished()) {  // by a bucket, meanwhile: it is good for another picture
      def->Owned().Add(1);
      co_return Get<state::GameStateController>().Save("ChargedBomb");
    }
    // The cast throws if the tool is no BombTool. It is armed before it is selected, so this bomb
    // is the one that the ad has paid for.
    dynamic_cast<BombTool&>(*bomb->Tool).Arm();
    level.MustSave();
    level.Boosters.SelectTool(bomb->Tool);
  }
};
// The constructor looks up the bomb's button, so the buttons come first.
LEVEL_PART(ChargedBomb, After("BoosterButtons"))

}  // namespace
}  // namespace level_parts
