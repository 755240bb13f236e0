/*
 * Puts the card game beside the picture of a level. Tools applied to the picture send sparks to
 * the hat, each landing adds a charge, and a full hat offers an ad that opens the card window.
 * CardsBesidePicture ties this together: it makes the hat, gives it and the window their
 * callbacks, and stops the picker when the level is left. Hat, window and level part share one
 * PickerController, which holds the state and reports changes through DataChanged. The callbacks
 * must be set before the first click, as they are called unchecked.
 */
#include "engine/async/waits.h"
#include "engine/core/random.h"
#include "game/analytics/resources.h"
#include "game/events/cards/picker.h"
#include "game/foundation/cheats.h"
#include "game/foundation/random_utils.h"
#include "game/level_parts/boosters/glitter.h"
#include "game/level_parts/extras/extras.h"
#include "game/model/reward_kinds.h"
#include "game/paint_screen/finds.h"
#include "game/paint_screen/game_stats.h"
#include "game/platform/localization.h"
#include "game/play/tool.h"
#include "game/rewards/reward_windows.h"
#include "game/state/game_state_controller.h"
#include "game/ui/motion/flight.h"

namespace events {
namespace {

struct PickerRewardItem : Context {
  Property<std::string> Icon, AmountText;
  Property<bool> IsShown{true}, IsTaken;
  std::function<void()> pick;
  explicit PickerRewardItem(const model::Reward& reward) { Set(reward); }
  void Set(const model::Reward& reward) {
    ui::Given given(reward);
    Icon = given.Icon;
    AmountText = given.AmountText.Value();
  }
  void OnClick() { pick(); }
};
REFLECT(PickerRewardItem, Context, Icon, AmountText, IsShown, IsTaken, OnClick)

// They are shown, turned over and mixed; one is picked, and the others tell what they would have been. The one that is
// picked is the player's at once, whatever he sees of it.
struct PickerRewardsWindow : ui::Window {
  Collection<PickerRewardItem> Items;
  Property<bool> IsMixing, CanChooseReward, CanCloseWindow;
  bool IsLast;  // of this pack
  // A moment, not a span: at 1000 with 600 left it is 1600.
  std::int64_t RestartTime;
  std::function<void(Vec3 from, const model::RewardDef&)> give;

  PickerRewardsWindow() {
    auto& time = Get<TimeProvider>();
    for (auto& reward : picker.PrepareRewards()) {
      auto item = std::make_shared<PickerRewardItem>(reward);
      // The count is read before the item is added, so it equals the index the item is about to
      // get. Clicks during the mixing or after a pick are dropped here.
      item->pick = [this, index = Items.Count()] {
        if (CanChooseReward) Detach(Pick(index));
      };
      Items.Add(std::move(item));
    }
    IsLast = Items.Count() == 1;
    RestartTime = time.GetUtcTime() + picker.GetTimeToRestart();
    CanCloseWindow = Items.Count() == 0;
  }
  void OnClick() {
    if (CanCloseWindow) Destroy();
  }
  bool OnBackButtonClick() override {
    OnClick();
    return true;
  }

protected:
  void OnActivated() override {
    // Activation during the mixing leaves the running one alone. An empty window can be closed
    // from the start and so never mixes.
    if (mixing.IsOver() && !CanChooseReward && !CanCloseWindow) mixing = Mix();
  }

private:
  Task<> Mix() {
    // A single card has nothing to be mixed with and can be chosen at once. Otherwise the choice
    // opens 1.4 seconds after DelayBeforeClosingItems has passed.
    if (Items.Count() > 1) {
      co_await DelayReal(picker.Def.DelayBeforeClosingItems);
      for (auto item : Items) item->IsShown = false;
      co_await DelayReal(.4);
      IsMixing = true;
      co_await DelayReal(1);
    }
    CanChooseReward = true;
  }
  Task<> Pick(int index) {
    // Cleared before the first wait, so a second click can't draw another card.
    CanChooseReward = false;
    auto picked = Items[index];
    // The controller draws by weight and doesn't know which card was clicked. The clicked item
    // merely takes on the drawn reward, whatever it showed before; its index goes to analytics
    // alone.
    auto reward = picker.TakeRandomReward();
    picked->Set(reward);
    {
      // Counted from 1, so index 0 is reported as "1". The braces end the context right after the
      // reward is given.
      analytics::ResourceContext number(std::to_string(index + 1));
      give(PlaceOf(*picked), *reward);
    }
    // Giving and saving both come before the first wait, so closing the game during the animation
    // doesn't cost the player his reward.
    Get<state::GameStateController>().Save("PickerReward", true);
    picked->IsTaken = picked->IsShown = true;
    co_await DelayReal(picker.Def.DelayBeforeOpenOtherItems);
    CanCloseWindow = true;
    // The drawn card has left the pack by now, so of three cards two remain for the two other
    // items.
    auto others = foundation::Shuffle(picker.PrepareRewards());
    for (auto item : Items) {
      if (item == picked || others.empty()) continue;
      item->Set(others.back());
      others.pop_back();
      // The waits follow one another: with a range of 3 each takes up to a second, and two cards
      // up to two.
      co_await DelayReal(Random::Value() * picker.Def.OpeningTimeRange / 3);
      item->IsShown = true;
    }
  }
  // Finds the view by the address of its item. Without a scene object or a matching view the
  // reward starts from the origin.
  Vec3 PlaceOf(const PickerRewardItem& item) const {
    if (SceneObject())
      for (auto* view : SceneObject()->AllBelow<ItemDataContext>())
        if (view->Context.get() == &item) return ui::MiddleOf(view->Object());
    return {};
  }
  PickerController& picker = Get<PickerController>();
  Task<> mixing;
};
REFLECT(PickerRewardsWindow, ui::Window, Items, IsMixing, CanChooseReward, CanCloseWindow, IsLast, RestartTime, OnClick)

// Bibi's hat beside the picture.
struct PickerComponent : level_parts::ExtraItem {
  Property<int> ChargesCount, MaxCharges;
  Property<bool> IsFullCharged;
  std::function<void()> explain, open;
  PickerController& picker = Get<PickerController>();
  Subscription changes;

  PickerComponent() : ExtraItem(Get<PickerDef>().AdPlacementId) {
    MaxCharges = picker.Def.MaximumChargesCount;
    changes = picker.DataChanged.Subscribe([this] { Update(); });
    Update();
  }
  void Update() {
    ChargesCount = picker.ChargeCount();
    IsFullCharged = picker.IsFullCharged();
  }
  void OnClick() {
    if (!IsFullCharged) return explain();
    // A click while an ad is being asked for is ignored, so two can't run at once.
    if (asking.IsOver()) asking = Ask();
  }

private:
  Task<> Ask() {
    if (!picker.IsAdAvailable()) ui::Window::Open("NoAdsWindow");  // a ticket doesn't help either
    else if (co_await picker.ShowAd()) open();
  }
  Task<> asking;
};
REFLECT(PickerComponent, level_parts::ExtraItem, ChargesCount, MaxCharges, IsFullCharged, OnClick)

struct Spark : model::RewardDef {
  std::string GetDefaultIconName() const override { return "star"; }
};

struct CardsBesidePicture : paint_screen::LevelPart {
  paint_screen::Level& level;
  PickerController& picker = Get<PickerController>();
  std::shared_ptr<PickerComponent> item;
  Ref<Node> view;
  Subscription applied, changes;
  bool isFlying = false;

  explicit CardsBesidePicture(paint_screen::Level& level) : level(level) {
    // Without an item Start() does nothing either, so a refused level gets no hat and no charges.
    if (!picker.CanBeStarted()) return;
    item = std::make_shared<PickerComponent>();
    struct Place {
      std::string_view Panel;
      Vec3 Beside;  // where it explains itself
      ui::HintAlignment Side;
    };
    // Indexed by the numeric value of PickerLayout, so both must keep the same order. It is static
    // because the explain callback holds a reference into it after the constructor has ended.
    static constexpr Place Places[] = {{"RightItems", {-.6f, 0, 0}, ui::HintAlignment::Right},
                                       {"LeftItems", {.6f, 0, 0}, ui::HintAlignment::Left},
                                       {"TopRightItems", {0, -.6f, 0}, ui::HintAlignment::Top}};
    auto& place = Places[static_cast<int>(picker.Def.Layout)];
    view = level_parts::ShowExtra(level, "UI/PickerComponent/PickerComponent", item, place.Panel);
    item->open = [this] { Open(); };
    item->explain = [this, &place] {
      auto hint = std::make_shared<rewards::HelpHint>(platform::Localize("ui.PickerComponent.NotEnoughCharges"));
      Detach(Get<ui::HintManager>().ShowHint(std::move(hint), ui::MiddleOf(*view) + place.Beside, place.Side, 520, 3));
    };
  }
  // Stop() returns at once if the picker isn't enabled, so this also suits a level that got no
  // hat.
  ~CardsBesidePicture() override { picker.Stop(); }

  Task<> Start() override {
    if (!item) co_return;
    // Both subscriptions come before picker.Start(), which reports a change itself.
    applied = Subscribe([this](const play::ToolApplied& tool) { Charge(tool); });
    changes = picker.DataChanged.Subscribe([this] {
      if (picker.IsCompleted() && view) view->Destroy();
    });
    if (picker.Start()) opening = OpenByItself();
  }

private:
  static bool IsFind(const painting::DrawingSegment* segment) { return paint_screen::Finds::WasIn(*segment); }
  // One at a time. A magnifying glass paints nothing, and glitter not much; where something was found, that is enough.
  void Charge(const play::ToolApplied& tool) {
    if (isFlying || dynamic_cast<const level_parts::GlitterTool*>(tool.Tool) || !picker.IsEnabled ||
        tool.Segments.empty() || std::ranges::any_of(tool.Segments, IsFind) || !picker.IsChargeCooldownReceived())
      return;
    // The charging cooldown is drawn anew only on landing. Until then it still counts as passed,
    // and this flag alone keeps a second stroke from charging again.
    isFlying = true;
    Spark spark;
    spark.Amount = 1;
    // The charge counts even if the level is gone by then, so the controller is captured apart
    // from this. The item lives as long as this part; once it has expired, this must not be
    // touched.
    auto landed = [this, &hat = picker, alive = std::weak_ptr(item)](int) {  // the picture may be left meanwhile
      hat.TryToAddCharge();
      if (alive.lock()) isFlying = false;
    };
    ui::FlyReward(tool.ClickPosition, spark, landed, "PickerComponent");
  }
  void Open() {
    auto window = ui::Make<PickerRewardsWindow>();
    // Set before the window is activated. If the level has been left, the reward is still given,
    // but there is no picture to fly from and no level to count it for.
    window->give = [this, alive = std::weak_ptr(item)](Vec3 from, const model::RewardDef& reward) {
      if (!alive.lock()) return level_parts::Give(reward, model::ResourceChangedReason::PickerReward);
      level_parts::GiveBesidePicture(level, from, reward, model::ResourceChangedReason::PickerReward);
      if (auto* resource = dynamic_cast<const model::ResourceRewardDef*>(&reward))
        paint_screen::CountEarned(level, EnumName(resource->ResourceType) + "Resource", resource->Amount);
      else if (auto* booster = dynamic_cast<const play::BoosterRewardDef*>(&reward))
        paint_screen::CountEarned(level, EnumName(booster->BoosterType) + "Booster", booster->Amount);
    };
    window->SetActive(true);
  }
  Task<> OpenByItself() {
    co_await Delay(picker.Def.DelayBeforeAutoOpening);
    Open();
  }
  Task<> opening;
};
LEVEL_PART(CardsBesidePicture, Before("BoosterButtons"))

// ---- for testers ----

std::string Left(const char* command, int seconds, int all) {
  return Format("{0} ({1})", command, seconds < 1 ? std::string("Ready") : Format("{0}s left / {1}", seconds, all));
}
std::vector<Cheat> Commands() {
  auto& picker = Get<PickerController>();
  return {
      {Left("Reset cooldown", picker.GetTimeToRestart(), picker.Def.Cooldown), [&] { picker.ResetCooldown(); }, true},
      {Left("Reset charge cooldown", picker.GetTimeToCharge(), picker.ChargingCooldown()),
       [&] { picker.ResetChargeCooldown(); }, true},
      {"Charge picker immediately", [&] { picker.ChargePickerImmediately(); }, true}};
}
CHEATS_AT(After("BOTTLE"), "PICKER", Commands())

}  // namespace
}  // namespace events
