/*
 * Limits painting by a store of paint. The level part puts itself before each touch: the item
 * either burns paint and lets the touch through, or the region blinks and a refill is offered.
 * Paint returns by a timer, by gold or by an ad, and each change goes through SetAmount, which
 * keeps the saved amount and the values for the view in step. A single flag, RefillWindowIsActive,
 * shows and hides the offer.
 */
#include "engine/async/waits.h"
#include "engine/motion/tween.h"
#include "game/ads/ads_controller.h"
#include "game/analytics/resources.h"
#include "game/foundation/cheats.h"
#include "game/foundation/moments.h"
#include "game/level_parts/extras/extras.h"
#include "game/model/sections.h"
#include "game/paint_screen/level.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/play/shop_controller.h"
#include "game/play/tool.h"
#include "game/state/game_state_controller.h"
#include "game/ui/sound/sound_manager.h"
#include "game/ui/windows/history_window_manager.h"

// A flask of paint: each touch takes some, and it fills again by itself. Who is in a hurry can have it filled.
namespace level_parts {

using model::ResourceChangedReason, model::ResourceType;

struct FlaskDef : play::BoosterDef {
  int Vmax = 0;
  float RegenDTime = 0;  // seconds between two steps …
  int IncomeRegen = 0;   // … which bring so much
  int BurnPerSegment = 0, AddPaint = 0;
  float BlinkTime = 0;  // of a region that was touched in vain
  int BlinkCount = 0;
  int RefillPrice = 0;  // in gold
  std::string Placement;
  float PaintRunningOutLimitPercent = 0;  // from 0 to 1
};
REFLECT(FlaskDef, play::BoosterDef, Vmax, RegenDTime, IncomeRegen, BurnPerSegment, AddPaint, BlinkTime, BlinkCount,
        RefillPrice, Placement, PaintRunningOutLimitPercent)

struct FlaskData {
  int Amount = 0;  // more than it holds, if the player had it filled and painted little
};
REFLECT(FlaskData, void, Amount)
SAVED_SECTION(FlaskData, "Flask")

// Messages for features that follow how the player gets along with it.
struct OnFlaskNotEnoughPaint : IEvent {};
REFLECT(OnFlaskNotEnoughPaint, IEvent)
struct OnShowNotEnoughPaintWindow : IEvent {};
REFLECT(OnShowNotEnoughPaintWindow, IEvent)
struct OnRefillPaint : IEvent {};
REFLECT(OnRefillPaint, IEvent)

namespace {

struct FlaskItem : ExtraItem {
  Property<int> Amount, MaxAmount, RefillPrice, AddPaint;
  Property<int> RefillRegions;  // for which that is enough
  Property<float> Progress;
  Property<bool> IsEmpty, IsPaintRunningOut;
  Property<bool> RefillWindowIsActive;

  std::shared_ptr<FlaskDef> def;
  painting::DrawingImage& image;
  FlaskData& data = Get<FlaskData>();
  bool isOpenedAutomatically = false;
  int filledByGold = 0, filledByAd = 0, emptied = 0;

  FlaskItem(std::shared_ptr<FlaskDef> of, painting::DrawingImage& image)
      : ExtraItem(of->Placement), def(std::move(of)), image(image) {
    MaxAmount = def->Vmax;
    RefillPrice = def->RefillPrice;
    AddPaint = def->AddPaint;
    // With 50 paint and 10 for a region this is 5. The lower bound of 1 avoids a division by zero.
    RefillRegions = def->AddPaint / std::max(def->BurnPerSegment, 1);
    // Comes after MaxAmount, from which Progress is worked out. With a capacity of 100, a saved 20
    // becomes 100 and a saved 130 stays.
    SetAmount(std::max(def->Vmax, data.Amount));  // nobody begins with an empty one
  }

  void SetAmount(int amount) {
    IsEmpty = amount < 1;
    if (IsEmpty) ActivateWindow(false);
    // A touch that costs 10 with 3 left asks for -7; what is kept is 0.
    data.Amount = std::max(amount, 0);
    Amount = data.Amount;
    // An overfilled flask shows as just full: 130 of 100 gives 1, not 1.3.
    Progress = MaxAmount > 0 ? std::min(static_cast<float>(data.Amount) / static_cast<float>(MaxAmount), 1.f) : 0;
    IsPaintRunningOut = Progress <= def->PaintRunningOutLimitPercent;
  }

  Task<> AutoFill() {
    // Without a positive interval there is no regeneration, and the loop can't spin without a
    // pause.
    while (def->RegenDTime > 0) {
      co_await Delay(def->RegenDTime);
      Increment();
    }
  }
  void Increment() {
    constexpr int Enough = 5;  // to paint on: the offer goes
    // Tested before the step and not capped after it: from 98 of 100, a step of 5 ends at 103. A
    // flask that was filled beyond its capacity gets nothing until it is below it again.
    if (Amount >= MaxAmount) return;
    SetAmount(Amount + def->IncomeRegen);
    if (Amount == Enough) RefillWindowIsActive = false;
  }
  // For a touch. The one that takes the last drop still paints.
  bool TryBurn() {
    // Any touch closes the offer. One that is refused gets it again through NotEnoughPaintEffect,
    // which could not open it anew while the flag was still set.
    RefillWindowIsActive = false;
    // Asks only whether there is any paint, not whether it is enough: 3 left pay for a touch that
    // costs 10, and the next touch is refused.
    if (IsEmpty) return false;
    SetAmount(Amount - def->BurnPerSegment);
    if (IsEmpty) ++emptied;
    return true;
  }
  Task<> NotEnoughPaintEffect() {
    // Awaited, so that the offer opens only after the event has been dealt with.
    co_await Emit(OnFlaskNotEnoughPaint());
    ActivateWindow(false);
  }

  void ActivateWindow(bool manual) {
    // An offer that is already open keeps its way of opening and isn't reported twice.
    if (RefillWindowIsActive) return;
    RefillWindowIsActive = true;
    // Has to be set before the report, which reads it.
    isOpenedAutomatically = !manual;
    Emit(OnShowNotEnoughPaintWindow());
    Report("window_view");
  }
  void OnOpenRefillWindowButtonClick() {
    if (RefillWindowIsActive) OnCloseRefillWindowButtonClick();
    else ActivateWindow(true);
  }
  void OnCloseRefillWindowButtonClick() {
    RefillWindowIsActive = false;
    Report("window_close");
  }

  void OnBuyPaintClick() { Detach(BuyPaint()); }
  Task<> BuyPaint() {
    auto& resources = Get<model::ResourcesController>();
    if (!resources.HasEnough(ResourceType::Gold, RefillPrice)) {
      play::OpenShop(ResourceType::Gold, "Flask");
      // Buys nothing by itself afterwards: the offer comes back, and the player has to tap again.
      co_return co_await ComeBackAfterWindow();
    }
    resources.Spend(ResourceType::Gold, RefillPrice, ResourceChangedReason::Flask);
    ++filledByGold;
    Refill("fill_by_gold");
  }
  void OnPlacementViewClick() { Detach(UsePlacement()); }
  Task<> UsePlacement() {
    // A second tap while the ad is still pending does nothing, so one offer can't start two ads.
    if (std::exchange(isAsking, true)) co_return;
    auto view = co_await Get<ads::AdsController>().UsePlacement(def->Placement, ResourceChangedReason::Flask);
    isAsking = false;
    // Any status other than Viewed or Failed leaves the offer as it is.
    if (view.Status == ads::AdStatus::Viewed) {
      ++filledByAd;
      Refill("fill_by_ad");
    } else if (view.Status == ads::AdStatus::Failed) {
      co_await ComeBackAfterWindow();
    }
  }

private:
  void Refill(const std::string& how) {
    // Adds to what is left, also beyond the capacity: 20 and 100 make 120.
    SetAmount(Amount + AddPaint);
    Emit(OnRefillPaint());
    RefillWindowIsActive = false;
    ui::SoundManager::PlayEffect("bucket", ui::SoundChannelType::Gameplay);
    Report(how);
    // SetAmount doesn't ask for a save, so paint that was paid for is saved here.
    if (auto* state = Find<state::GameStateController>()) state->Save("Flask");
  }
  Task<> ComeBackAfterWindow() {
    // Closed first, or the call at the end would find the flag set and return.
    RefillWindowIsActive = false;
    auto window = [] { return Get<ui::HistoryWindowManager>().GetCurrentWindow(); };
    // Waits at most 30 frames for a window to appear; if none does, the offer returns at once.
    for (int frames = 30; frames > 0 && !window(); --frames) co_await NextFrame();  // it was only asked for
    if (auto other = window()) co_await other->WhenDestroyed();
    ActivateWindow(false);
  }
  void Report(const std::string& result) const {
    SendExtraEvent("FlaskInteraction", "flaskx",
                   {{"result", result},
                    {"open_type ", isOpenedAutomatically ? "automatic" : "manual"},  // as it is known
                    {"picture_fragments_painted", std::ssize(image.PaintedSegments())},
                    {"picture_fragments_total", std::ssize(image.Segments())}});
  }
  bool isAsking = false;

public:
  Scope scope;
};
REFLECT(FlaskItem, ExtraItem, Amount, MaxAmount, RefillPrice, AddPaint, RefillRegions, Progress, IsEmpty,
        IsPaintRunningOut, RefillWindowIsActive, OnOpenRefillWindowButtonClick, OnCloseRefillWindowButtonClick,
        OnBuyPaintClick, OnPlacementViewClick)

struct PaintFlask : paint_screen::LevelPart {
  paint_screen::Level& level;
  std::shared_ptr<FlaskItem> item;
  Tween blinking;

  explicit PaintFlask(paint_screen::Level& level) : level(level) {
    auto def = FindExtra<FlaskDef>(play::BoosterType::Flask);
    if (!def) return;
    item = std::make_shared<FlaskItem>(def, level.Image);
    ShowExtra(level, "UI/Extras/Flask", item);
    Detach(item->AutoFill());
    // Asking is also paying: a touch that is let through has already burned its paint.
    level.Finger.MayPaint = [this](painting::DrawingSegment& touched) {
      if (item->TryBurn()) return true;
      Blink(touched);
      Detach(item->NotEnoughPaintEffect());
      return false;
    };
  }
  ~PaintFlask() override {
    if (!item) return;
    // The handler captures this part and must not be called once it is gone.
    level.Finger.MayPaint = nullptr;
    item->scope.End();
  }
  void Blink(painting::DrawingSegment& segment) {
    // Brings the blink before to its end, so that its region isn't left half lit when another is
    // touched.
    blinking.Complete();
    // Each blink counts as two halves: .6 seconds for 3 blinks make .1 for each half. A count of 0
    // is taken as 1 here.
    float seconds = item->def->BlinkTime / static_cast<float>(2 * std::max(item->def->BlinkCount, 1));
    blinking = Tween::Set(*segment.Segment->Shape, "_SelectionProgress", .2f, seconds).Swing(item->def->BlinkCount);
  }
  void OnGameEnded(paint_screen::GameEndReason) override {
    // Without a flask the same names are told with zeros.
    TellAtEnd({{"paint_remains", item ? item->Amount.Value() : 0},
               {"picture_fragments_painted", item ? std::ssize(level.Image.PaintedSegments()) : 0},
               {"picture_fragments_total", item ? std::ssize(level.Image.Segments()) : 0},
               {"flask_empty_counter", item ? item->emptied : 0},
               {"flask_fill_by_ad_counter", item ? item->filledByAd : 0},
               {"flask_fill_by_gold_counter", item ? item->filledByGold : 0}});
  }
};
LEVEL_PART(PaintFlask, After("RewardCounters"))

Cheat Change(const char* name, int (*change)(int amount)) {
  return {name, [change] {
            auto* level = Get<play::LobbyController>().GetLevel();
            // Goes through SetAmount like any change, so "Minus Ten" at 4 leaves 0 and opens the
            // offer.
            if (auto item = level ? level->Get<PaintFlask>().item : nullptr) item->SetAmount(change(item->Amount));
          }};
}
CHEATS_AT(After("CORE ADS"), "FLASK", Change("Empty Flask", [](int) { return 0; }),
          Change("Minus Ten", [](int amount) { return amount - 10; }))

AT(Init, "Flask", [] {  // how much paint the player comes with
  // Reads the saved data and needs no flask in the level. TellAtEnd later writes the same name
  // with what is left.
  Get<play::LobbyController>().OnGameStarting.Always(
      [](play::PlayingLevelData* playing) { playing->LaunchParams["paint_remains"] = Get<FlaskData>().Amount; });
})

}  // namespace
}  // namespace level_parts
