/*
 * Runs a prize wheel from the filling of its sectors to the showing of the prize. Draw chooses a
 * kind by what is left of it in the round and puts likes or unbought goods on the sectors. Spin
 * gives the prize, adjusts the round's counts and raises HasUnseenReward, which blocks further
 * turns until MarkAsSeen draws the next wheel. All of this state lies in FairRouletteData and is
 * saved with it. Turns come in as a reward, and leftover ones can be taken out again.
 */
#include "game/events/fair/roulette.h"

#include <numeric>

#include "game/analytics/resources.h"
#include "game/foundation/cheats.h"
#include "game/foundation/moments.h"
#include "game/foundation/service.h"
#include "game/live_events/events_controller.h"
#include "game/live_events/leftovers.h"
#include "game/model/reward_kinds.h"
#include "game/model/show_window.h"
#include "game/platform/localization.h"
#include "game/rewards/reward_windows.h"

namespace events {

using model::ResourceChangedReason;
using Kind = FairRouletteRewardType;

REFLECT_ENUM(RouletteRewardType, Likes, Level, Decor, Skin, Minion)
REFLECT(FairRouletteReward, void, Type, CategoryId, Id, Amount, Quality)
REFLECT(FairRouletteData, Context, NumSpins)
REFLECT(FairRouletteSave, void, RewardPool, NumTakenRewards, GeneratedRewards, NextRewardIdx, NextRewardPoolIdx,
        HasUnappliedReward, HasUnseenReward, NumSpins, Seed)
REFLECT(FairSave, void, Roulette)
SAVED_SECTION(FairRouletteData, "Fair")
SERVICE(FairRouletteController)

constexpr int Kinds = 7;
constexpr int InPlace = 200;  // likes, where there is nothing to be had
// One key for analytics, for GiveInGold and for the leftovers.
constexpr auto Turns = "FairRouletteSpins";

// Filled by position, so the order must follow the fields of FairRouletteSave. Two lists or two
// flags that changed places would still compile.
FairSave FairRouletteData::Save() const {
  return {{RewardPool, NumTakenRewards, GeneratedRewards, NextRewardIdx, NextRewardPoolIdx, HasUnappliedReward,
           HasUnseenReward, NumSpins, Seed}};
}
void FairRouletteData::Restore(const FairSave& save) {
  auto& wheel = save.Roulette;
  RewardPool = wheel.RewardPool;
  NumTakenRewards = wheel.NumTakenRewards;
  GeneratedRewards = wheel.GeneratedRewards;
  NextRewardIdx = wheel.NextRewardIdx;
  NextRewardPoolIdx = wheel.NextRewardPoolIdx;
  HasUnappliedReward = wheel.HasUnappliedReward;
  HasUnseenReward = wheel.HasUnseenReward;
  NumSpins = wheel.NumSpins;
  Seed = wheel.Seed;
}

// ---- what is on it ----

static model::Reward Likes(int amount) {
  auto likes = std::make_shared<model::ResourceRewardDef>();
  likes->ResourceType = model::ResourceType::Likes;
  likes->Amount = amount;
  return likes;
}

std::optional<FairGood> FairRouletteController::GoodOf(const FairRouletteReward& reward) const {
  using enum RouletteRewardType;
  switch (reward.Type) {
    case Likes: break;
    case Level: return fair.FindGood(FairCategory::Levels, reward.Id);
    case Decor: return fair.FindGood(FairCategory::SlotItems, reward.Id);
    // A skin's Id is stored in two parts and joined here: CategoryId "A" and Id "B" look for
    // "ABSkin". Describe has to split it to match.
    case Skin: return fair.FindGood(FairCategory::Skins, reward.CategoryId + reward.Id + "Skin");
    case Minion: return fair.FindGood(FairCategory::Minions, reward.Id);
  }
  return {};
}
static FairRouletteReward Describe(const FairGood& good) {
  using enum RouletteRewardType;
  // Indexed by the number of the category, so a change to the order of FairCategory must be made
  // here too.
  constexpr RouletteRewardType types[] = {Skin, Level, Decor, Minion};  // by the category
  FairRouletteReward reward{types[static_cast<int>(good.Category)], "", good.Id};
  if (reward.Type != Skin) return reward;
  // Only skins get this far, and their Clothes must be set.
  auto look = good.Clothes->Look();
  reward.CategoryId = EnumName(look.Hero.value());
  reward.Id = look.Skin.value();
  return reward;
}

model::Reward FairRouletteController::Show(const FairRouletteReward& reward) const {
  if (reward.Type == RouletteRewardType::Likes) return Likes(reward.Amount);
  auto thing = std::make_shared<model::FakeRewardDef>();
  thing->Amount = 1;
  if (auto good = GoodOf(reward)) thing->Icon = good->Picture;
  return thing;
}

// The player has bought something that is on it, or content has changed.
bool FairRouletteController::IsOutdated() const {
  // An index of -1 means that nothing has been drawn yet, and a different size that the tape has
  // changed.
  return data.GeneratedRewards.size() != def.Tape.size() || data.NextRewardIdx < 0 ||
         std::ranges::any_of(
             data.GeneratedRewards,
             [this](auto& reward) {
               // A sector that names a good the fair no longer has is as stale as one whose good
               // is bought. Likes never go stale.
               auto good = GoodOf(reward);
               return good ? fair.IsPurchased(*good) : reward.Type != RouletteRewardType::Likes;
             });
}

const std::vector<FairRouletteReward>& FairRouletteController::GetRewards() {
  // While a prize is unseen the wheel must stay as it is. That prize has just been given, so its
  // sector would count as outdated and be redrawn under the player's eyes.
  if (!data.HasUnseenReward && IsOutdated()) {
    Draw();
    state.Save("FairRouletteDrawn");
  }
  return data.GeneratedRewards;
}

// Once all that can come up has done so as often as it should, a new round begins.
void FairRouletteController::Fill() {
  // In a new save both lists are empty; this brings them to one entry for each kind, with zeros
  // for the new ones.
  data.RewardPool.resize(Kinds);
  data.NumTakenRewards.resize(Kinds);
  auto isLeft = [this](Kind kind) { return data.RewardPool[static_cast<int>(kind)] > 0; };
  // Only kinds on the tape can keep a round going. A count left for a kind that has been taken off
  // it would otherwise hold up the next round for ever.
  if (std::ranges::any_of(def.Tape, isLeft)) return;
  std::ranges::fill(data.RewardPool, 0);
  for (auto& reward : def.Rewards) {
    int kind = static_cast<int>(reward.Type), last = static_cast<int>(reward.Amount.size()) - 1;
    // The wins so far choose the entry, and the last one repeats. With amounts 3, 2, 1 a kind won
    // once gets 2, and one won five times gets min(5, 2), the third entry: 1. Kinds without
    // amounts stay at 0.
    if (last >= 0) data.RewardPool[kind] = reward.Amount[std::min(data.NumTakenRewards[kind], last)];
  }
}

namespace {

// Goods that are still to be had. None stands on the wheel twice.
class Prizes {
public:
  Prizes(const FairController& fair, foundation::RandomGenerator& random) : fair(fair), random(random) {}

  // Reads a category's goods on first use and then takes from its own list, so a good handed out
  // once can't come up again during the same Draw. Empty when nothing unbought is left.
  std::optional<FairGood> Take(FairCategory category) {
    auto [found, isFirst] = left.try_emplace(category);
    auto& goods = found->second;
    if (isFirst) {
      goods = fair.GetGoods(category);
      std::erase_if(goods, [this](auto& good) { return fair.IsPurchased(good); });
    }
    if (goods.empty()) return {};
    std::vector<FairGood*> best;  // furniture for which there is room comes first
    for (auto& good : goods)
      if (category == FairCategory::SlotItems && fair.CanBeInstalled(good)) best.push_back(&good);
    // A copy, because the erasing below moves the goods that the pointers in best lead to.
    FairGood taken = best.empty() ? random.GetRandom(goods) : *random.GetRandom(best);
    std::erase_if(goods, [&](auto& good) { return good.Id == taken.Id; });
    return taken;
  }

private:
  const FairController& fair;
  foundation::RandomGenerator& random;
  std::map<FairCategory, std::vector<FairGood>> left;
};

}  // namespace

// These are the weights in Draw. A kind that isn't on the tape weighs nothing, even if the pool
// still holds a count for it.
int FairRouletteController::CountLeft(Kind kind) const {
  return std::ranges::count(def.Tape, kind) > 0 ? std::max(0, data.RewardPool[static_cast<int>(kind)]) : 0;
}

void FairRouletteController::Draw() {
  // Comes first, since the weights below read the pool that it refills.
  Fill();
  Kind drawn{random.GetWeightedRandomIndex(Kinds, [this](int kind) { return CountLeft(Kind(kind)); })};
  data.NextRewardPoolIdx = static_cast<int>(drawn);
  Prizes prizes(fair, random);
  data.GeneratedRewards.clear();
  for (auto kind : def.Tape) {
    // Taken before the sector is added, so the size is the index it will get. If a kind stands on
    // the tape twice, the later sector is the stop.
    if (kind == drawn) data.NextRewardIdx = static_cast<int>(data.GeneratedRewards.size());
    std::optional<FairGood> good;
    if (kind == Kind::Level) good = prizes.Take(FairCategory::Levels);
    if (kind == Kind::Decor) good = prizes.Take(FairCategory::SlotItems);
    if (kind == Kind::SkinMinion) good = prizes.Take(random.Dice(50) ? FairCategory::Skins : FairCategory::Minions);
    auto& reward = data.GeneratedRewards.emplace_back(good ? Describe(*good) : FairRouletteReward());
    // A reward without a good has the type Likes by default. Kinds below Level give likes by their
    // number, so kind 1 gives 50 * 2 = 100; kinds of goods with nothing left to offer give
    // InPlace, 200.
    if (!good) reward.Amount = kind < Kind::Level ? 50 * (static_cast<int>(kind) + 1) : InPlace;
    reward.Quality = def.GetDef(kind).Quality;
  }
}

// ---- turns ----

void FairRouletteController::AddSpins(int amount, ResourceChangedReason reason) {
  if (amount <= 0)
    throw std::invalid_argument("Попытка добавить неположительное количество спинов: " + std::to_string(amount));
  data.NumSpins += amount;
  analytics::TrackReceive(Turns, amount, reason);
  state.Save("FairRouletteSpins");
}

void FairRouletteController::GiveNext() {
  auto& reward = data.GeneratedRewards.at(data.NextRewardIdx);
  auto good = GoodOf(reward);
  if (good && !fair.IsPurchased(*good)) return fair.Give(*good, ResourceChangedReason::FairRouletteSpin);
  // The good was bought after the drawing or is gone. The sector itself is overwritten, so
  // GetUnseenReward later shows the 200 likes that were really given.
  if (reward.Type != RouletteRewardType::Likes) reward = {.Amount = InPlace, .Quality = reward.Quality};
  Get<model::RewardsController>().Apply(*Show(reward), ResourceChangedReason::FairRouletteSpin);
}

// Older versions gave a prize only when it had been seen.
void FairRouletteController::GiveUnappliedReward() {
  // Cleared before anything else, so the prize can't be given a second time by another call.
  bool isDue = std::exchange(data.HasUnappliedReward, false);
  // The index comes from the save and may not fit the list; GiveNext would throw.
  if (!isDue || data.NextRewardIdx < 0 || data.NextRewardIdx >= std::ssize(data.GeneratedRewards)) return;
  GiveNext();
  data.HasUnseenReward = true;
  state.Save("FairRouletteSpin", true);
}
AT(Init, Before("Events"), "FairRoulette", [] { Get<FairRouletteController>().GiveUnappliedReward(); })

int FairRouletteController::Spin() {
  if (!CanSpin()) throw std::logic_error("[FairRouletteController] Can't spin");
  // May redraw an outdated wheel, so it must run before the prize is given and the index is read.
  GetRewards();
  GiveNext();
  auto kind = def.Tape[data.NextRewardIdx];
  auto& amounts = def.GetDef(kind).Amount;
  int &left = data.RewardPool[static_cast<int>(kind)], &taken = data.NumTakenRewards[static_cast<int>(kind)];
  taken += 1;
  // After a win the count starts from the entry for the new number of wins. With amounts 3, 2, 1
  // the first win leaves 2 - 1 = 1 and the second 1 - 1 = 0; beyond the list it just goes down by
  // one.
  left = std::max(0, (taken < std::ssize(amounts) ? amounts[taken] : left) - 1);
  data.NumSpins -= 1;
  data.HasUnseenReward = true;
  analytics::TrackSpend(Turns, 1, ResourceChangedReason::FairRouletteSpin);
  // Prize, counts, turn and flag have all changed by now, so a game that is cut off while the
  // wheel turns finds them in agreement.
  state.Save("FairRouletteSpin", true);
  return data.NextRewardIdx;
}

model::Reward FairRouletteController::GetUnseenReward() const {
  return data.HasUnseenReward && data.NextRewardIdx < std::ssize(data.GeneratedRewards) ? Show(Next()) : nullptr;
}

void FairRouletteController::MarkAsSeen() {
  if (!data.HasUnseenReward) return;
  data.HasUnseenReward = false;
  // Draws even if no sector is outdated, because a new stop has to be chosen. This replaces the
  // sectors, so the prize must be read before MarkAsSeen is called.
  Draw();
  state.Save("FairRouletteSeen");
}

namespace {

REFLECT(FairRouletteSpinRewardDef, model::RewardDef)
struct FairRouletteSpinRewardApplier : model::RewardApplier<FairRouletteSpinRewardDef> {
  void Apply(const FairRouletteSpinRewardDef& reward, ResourceChangedReason reason) override {
    if (live_events::GiveInGold(Turns, reward.Amount)) return;  // the store was slow
    Get<FairRouletteController>().AddSpins(reward.Amount, reason);
  }
  std::optional<bool> IsNeeded(const FairRouletteSpinRewardDef&) override {
    return Get<live_events::EventsController>().GetEventOfType("FairEventDef") != nullptr;
  }
};
REWARD_APPLIER(FairRouletteSpinRewardApplier)
static int TakeTurns() {
  auto& turns = Get<FairRouletteController>().NumSpins();
  // Read before the zero is written, so the same turns can't be taken twice.
  int left = turns;
  turns = 0;
  return left;
}
LEFTOVER(.Kind = Turns, .Event = "FairEventDef", .Take = TakeTurns, .IsKept = IsFairToCome)

// The game was cut off while the wheel turned. What it would have stopped at is the player's; he is told at home.
struct ShowFairRouletteRewardActionDef : model::ShowWindowActionDef {
  std::string GetDescription() const override { return "Показать награду рулетки ярмарки, если игру закрыли"; }
  std::shared_ptr<ui::Window> MakeWindow() const override {
    auto& wheel = Get<FairRouletteController>();
    auto reward = wheel.GetUnseenReward();
    if (!reward) return nullptr;
    // Comes after the reward was fetched, since it redraws the wheel.
    wheel.MarkAsSeen();
    auto window = ui::Make<rewards::RewardWindow>(platform::Localize("event.StopMarket.name"), model::Rewards{reward});
    window->NeedToPlayEffect = true;
    return window;
  }
};
REFLECT(ShowFairRouletteRewardActionDef, model::ActionDef)

void AddTurns() { Get<FairRouletteController>().AddSpins(5, ResourceChangedReason::None); }
CHEATS("Fair", {"Add 5 turns", AddTurns})

}  // namespace
}  // namespace events
