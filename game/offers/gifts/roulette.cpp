/*
 * Draws sectors from a weighted wheel with a limited stock of each, once an ad or ticket has paid
 * for the turn. PrepareRewards settles the contexts, and the draw reads its reward by the same
 * ones, so it has to be called before a turn. GenerateReward pays through Draw, which lets
 * GenerateRewardIdx pick and then saves. The reward waits in the saved data until ApplyReward
 * hands it over, and no other turn can start before that.
 */
#include "game/offers/gifts/roulette.h"

#include "game/analytics/resources.h"
#include "game/foundation/random_utils.h"
#include "game/foundation/service.h"
#include "game/model/sections.h"
#include "game/ui/elements/tutorial_state.h"

namespace offers {

SERVICE(RouletteController)
REFLECT(RouletteContextDef, void, Id, Restriction, ButtonIcon)
REFLECT(RouletteSectorDef, void, Weight, Amount, DefaultReward, SpecialRewards)
REFLECT(RouletteDef, void, AdPlacementId, DefaultButtonIcons, FirstSectorIdx, Contexts, Sectors)
SECTION(RouletteDef, "RouletteGameOver")
REFLECT(RouletteData, Context, SectorAmounts, NumAttempts, LastGeneratedReward)
SAVED_SECTION(RouletteData, "Roulette")

model::Reward RouletteSectorDef::GetReward(const std::vector<std::string>& contextIds) const {
  // The order of SpecialRewards decides, not that of the ids.
  for (auto& [id, reward] : SpecialRewards)
    if (std::ranges::count(contextIds, id) > 0) return reward;
  return DefaultReward;
}

bool RouletteController::IsAvailable() const {
  if (ui::IsNewcomer()) return false;
  auto isFilled = [](auto& sector) { return sector.DefaultReward != nullptr; };
  // The check for no sectors is needed because all_of holds for an empty list.
  return !def.Sectors.empty() && std::ranges::all_of(def.Sectors, isFilled) && ads.IsAdAvailable(def.AdPlacementId);
}

std::vector<std::string> RouletteController::GetContextIds() const {
  std::vector<std::string> ids;
  for (auto& context : def.Contexts)
    if (IsPasses(context.Restriction)) ids.push_back(context.Id);
  return ids;
}

// Those of the contexts take the places of the first usual ones.
std::vector<std::string> RouletteController::GetRouletteButtonIcons() const {
  std::vector<std::string> icons;
  for (auto& id : GetContextIds())
    icons.push_back(std::ranges::find(def.Contexts, id, &RouletteContextDef::Id)->ButtonIcon);
  // With two context icons and four usual ones, the usual ones at 2 and 3 follow. With more
  // context icons than usual ones, nothing is added or cut.
  for (auto i = icons.size(); i < def.DefaultButtonIcons.size(); ++i) icons.push_back(def.DefaultButtonIcons[i]);
  return icons;
}

model::Rewards RouletteController::PrepareRewards() {
  data.ContextIds = GetContextIds();
  model::Rewards all;
  for (auto& sector : def.Sectors) all.push_back(sector.GetReward(data.ContextIds));
  return all;
}

Completion<int> RouletteController::GenerateReward() {
  if (data.LastGeneratedReward) throw std::logic_error("Награда уже сгенерирована");
  Completion<int> answer;
  // A second call while the first is being paid gets -1 at once and starts no other ad.
  if (isPaying) answer.Complete(-1);
  else Detach(Draw(answer));
  return answer;
}

Task<> RouletteController::Draw(Completion<int> answer) {
  isPaying = true;
  auto view = co_await ads.UsePlacement(def.AdPlacementId, model::ResourceChangedReason::SpinRouletteByAdTicket);
  isPaying = false;
  int sector = view.Status == ads::AdStatus::Viewed ? GenerateRewardIdx() : -1;
  if (sector >= 0) state.Save("SpinRoulette");  // together with the ticket that it cost
  answer.Complete(sector);
}

int RouletteController::GenerateRewardIdx() {
  auto& amounts = data.SectorAmounts;
  auto isLeft = [](int amount) { return amount > 0; };
  // A new round begins when nothing is left, and also when the number of sectors no longer fits
  // what was saved, as before the first turn. Amounts of 1 and 2 last for three turns.
  if (amounts.size() != def.Sectors.size() || std::ranges::none_of(amounts, isLeft)) {
    amounts.clear();
    for (auto& sector : def.Sectors) amounts.push_back(sector.Amount);
  }
  int drawn = def.FirstSectorIdx;
  // The first turn isn't left to chance unless FirstSectorIdx lies outside the wheel.
  if (data.NumAttempts > 0 || drawn < 0 || drawn >= std::ssize(amounts)) {
    std::vector<int> left;
    for (int i = 0; i < std::ssize(amounts); ++i)
      if (isLeft(amounts[i])) left.push_back(i);
    // The callback gets a position in left, not a sector, hence left[i]. Weights count relative to
    // those still left: 3 and 1 come up three times in four and once in four.
    auto* found = GetWeightedRandom(left, [&](int i) { return def.Sectors[left[i]].Weight; });
    if (!found) {
      Console::Error("The wheel has no sector that could come up");
      return -1;
    }
    drawn = *found;
  }
  --amounts[drawn];
  data.NumAttempts += 1;
  data.LastGeneratedReward = def.Sectors[drawn].GetReward(data.ContextIds);
  return drawn;
}

model::Reward RouletteController::ApplyReward() {
  // The slot is emptied before anything is given, so a second call finds nothing. The save below
  // then holds both the reward and the empty slot.
  auto reward = std::exchange(data.LastGeneratedReward, nullptr);
  if (!reward) {
    Console::Error("Награда еще не сгенерирована");
    return nullptr;
  }
  rewards.ApplyAll({reward}, model::ResourceChangedReason::Roulette);
  state.Save("ApplyRouletteReward");
  return reward;
}

}  // namespace offers
