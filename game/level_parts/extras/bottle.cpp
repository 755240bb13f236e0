#include "engine/core/random.h"
#include "game/ads/ads_controller.h"
#include "game/analytics/resources.h"
#include "game/foundation/cheats.h"
#include "game/foundation/events_manager.h"
#include "game/level_parts/extras/extras.h"
#include "game/model/reward_kinds.h"
#include "game/model/sections.h"
#include "game/paint_screen/level.h"
#include "game/paint_screen/palette_view.h"
#include "game/platform/localization.h"
#include "game/play/lobby/lobby_controller.h"
#include "game/rewards/reward_windows.h"
#include "game/state/game_state_controller.h"
#include "game/ui/motion/flight.h"

// A bottle beside the picture: each colour that is finished drops some coins into it. Who has filled it empties it.
namespace level_parts {

using model::ResourceChangedReason;

struct BottleBoosterDef : play::BoosterDef {
  std::string PlacementId;
  int BottleCapacity = 0;
  int BottleIncMin = 0, BottleIncMax = 0;  // coins for a colour: at least so many, and less than so many
  int ClaimsWithoutAd = 0;                 // after more, it takes a ticket or an ad
};
REFLECT(BottleBoosterDef, play::BoosterDef, PlacementId, BottleCapacity, BottleIncMin, BottleIncMax, ClaimsWithoutAd)

REFLECT(LevelBoostersData, void, CurrentCoins, ClaimsCount)
SAVED_SECTION(LevelBoostersData, "LevelBoosters")

// What happens to it, for views and whoever else listens.
struct OnCoinReached : IEvent {};
REFLECT(OnCoinReached, IEvent)
struct OnBottleAlreadyFull : IEvent {};  // by these coins
REFLECT(OnBottleAlreadyFull, IEvent)
struct OnCoinReachedToFullBottle : IEvent {};  // there is no room for them
REFLECT(OnCoinReachedToFullBottle, IEvent)
struct OnCoinRewarded : IEvent {};
REFLECT(OnCoinRewarded, IEvent)

namespace {

constexpr auto Target = "Bottle/Coins";

struct BottleBoosterItem : ExtraItem {
  Property<int> CurrentCoins, MaxCoins;
  Property<bool> IsFull;
  Property<bool> ShowAd;  // the free ones are used up

  std::shared_ptr<BottleBoosterDef> def;
  LevelBoostersData& data = Get<LevelBoostersData>();
  std::function<void(int coins)> pay;
  std::function<void()> explain;
  int fills = 0, drops = 0, opened = 0, taken = 0;

  explicit BottleBoosterItem(std::shared_ptr<BottleBoosterDef> of) : ExtraItem(of->PlacementId), def(std::move(of)) {
    MaxCoins = def->BottleCapacity;
    Update();
  }

  // They are in it at once, whatever becomes of their flight. Answers how many have found room.
  int Earn(int amount) {
    int coins = std::clamp(MaxCoins - data.CurrentCoins, 0, amount);
    data.CurrentCoins += coins;
    flying += coins;
    Save();
    return coins;
  }
  // Shows what was earned.
  void Land(int coins) {
    bool wasFull = IsFull;
    flying -= coins;
    Update();
    Emit(OnCoinReached());
    if (!IsFull) {
      ++drops;
    } else if (wasFull) {
      Emit(OnCoinReachedToFullBottle());
    } else {
      ++fills;
      Emit(OnBottleAlreadyFull());
    }
  }
  void Update() {
    CurrentCoins = std::max(data.CurrentCoins - flying, 0);
    IsFull = CurrentCoins >= MaxCoins;
    ShowAd = def->ClaimsWithoutAd < data.ClaimsCount;
  }
  void EmptyBottle() {
    ++taken;
    if (int coins = std::exchange(data.CurrentCoins, 0)) pay(coins);
    Save();
    Emit(OnCoinRewarded());
    Update();
  }
  void CountClaim() {
    ++opened;
    ++data.ClaimsCount;
    Update();
  }

  void OnClick() {
    if (!IsFull) return explain();
    if (ShowAd) return Detach(GetRewardForAd());
    EmptyBottle();
    CountClaim();
  }
  // The ticket, or the ad, comes before the coins.
  Task<> GetRewardForAd() {
    if (std::exchange(isAsking, true)) co_return;
    auto& ads = Get<ads::AdsController>();
    if (!HasAdTicket) ads.UpdatePlacementShowInfo(def->PlacementId);
    auto view = co_await ads.UsePlacement(def->PlacementId, ResourceChangedReason::Bottle);
    isAsking = false;
    if (view.Status == ads::AdStatus::Viewed) EmptyBottle();
    CountClaim();
  }

private:
  // A colour is finished only once: what it brings must not get lost with the game.
  static void Save() {
    if (auto* state = Find<state::GameStateController>()) state->Save("Bottle");
  }

  bool isAsking = false;
  int flying = 0;  // coins that the player doesn't see in it yet

public:
  Scope scope;
};
REFLECT(BottleBoosterItem, ExtraItem, CurrentCoins, MaxCoins, IsFull, ShowAd, OnClick)

model::ResourceRewardDef Coins(int amount) {
  model::ResourceRewardDef coins;
  coins.ResourceType = model::ResourceType::Gold;
  coins.Amount = amount;
  return coins;
}

struct CoinBottle : paint_screen::LevelPart {
  paint_screen::Level& level;
  std::shared_ptr<BottleBoosterItem> item;
  Subscription finished;

  explicit CoinBottle(paint_screen::Level& level) : level(level) {
    auto def = FindExtra<BottleBoosterDef>(play::BoosterType::Bottle);
    if (!def) return;
    item = std::make_shared<BottleBoosterItem>(def);
    auto& view = ShowExtra(level, "UI/Extras/Bottle", item);
    item->pay = [&](int coins) {
      GiveBesidePicture(this->level, ui::MiddleOf(view), Coins(coins), ResourceChangedReason::Bottle);
    };
    item->explain = [&] {
      auto hint = std::make_shared<rewards::HelpHint>(platform::Localize("ui.Bottle.Hint"));
      auto beside = ui::MiddleOf(view) + Vec3(.6f, 0, 0);
      Detach(Get<ui::HintManager>().ShowHint(std::move(hint), beside, ui::HintAlignment::Left, 520, 3));
    };
  }
  ~CoinBottle() override {
    if (item) item->scope.End();
  }
  Task<> Start() override {  // colours that were used up earlier have brought theirs
    if (item)
      finished = level.Image.Palette().ItemRemoved.Subscribe([this](auto* color, int) { DropCoins(color->Id); });
    co_return;
  }
  void DropCoins(int colorId) {
    int coins = Random::Range(item->def->BottleIncMin, std::max(item->def->BottleIncMax, item->def->BottleIncMin + 1));
    int earned = item->Earn(coins);
    if (level.Image.IsFinished()) return item->Land(earned);
    auto* cell = level.Palette.Find(colorId);
    auto from = cell ? ui::MiddleOf(cell->Object()) : level.Image.PaintedSegments().back()->Center();
    auto landed = [item = item, earned, left = coins](int share) mutable {
      if ((left -= share) <= 0) item->Land(earned);
    };
    ui::FlyReward(from, Coins(coins), landed, Target);
  }
  void OnGameEnded(paint_screen::GameEndReason) override {
    auto count = [this](int BottleBoosterItem::* counter) { return item ? (*item).*counter : 0; };
    TellAtEnd({{"BottleIsActive", item != nullptr},
               {"BottleFillCounter", count(&BottleBoosterItem::fills)},
               {"BottleCoinsCollect", count(&BottleBoosterItem::drops)},
               {"BottleRewardTakeCounter", count(&BottleBoosterItem::taken)},
               {"BottleClickOpenCounter", count(&BottleBoosterItem::opened)}});
  }
};
LEVEL_PART(CoinBottle, After("PaintFlask"))

Cheat Do(const char* name, void (*act)(BottleBoosterItem& bottle)) {
  return {name, [act] {
            auto* level = Get<play::LobbyController>().GetLevel();
            if (auto item = level ? level->Get<CoinBottle>().item : nullptr) act(*item);
          }};
}
CHEATS_AT(After("AD TICKETS"), "BOTTLE", Do("Bottle: Add 1 Coin", [](auto& bottle) { bottle.Land(bottle.Earn(1)); }),
          Do("Bottle: Add 10 Coins", [](auto& bottle) { bottle.Land(bottle.Earn(10)); }),
          Do("Bottle: Force Clear", [](auto& bottle) { bottle.EmptyBottle(); }))

}  // namespace
}  // namespace level_parts
