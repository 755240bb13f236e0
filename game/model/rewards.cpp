/*
 * Describes rewards for the screen and gives them to the player. Giving runs through Unpack, which
 * settles what a reward stands for, to ApplySingleReward, which hands each part to the applier for
 * its exact type. Names and makers of appliers are registered in two static maps during static
 * initialisation; the controller makes an applier at first need and keeps it.
 */
#include "game/model/rewards.h"

#include "engine/core/format.h"
#include "game/analytics/resources.h"
#include "game/foundation/service.h"
#include "game/model/reward_names.h"
#include "game/platform/localization.h"

namespace model {

SERVICE(RewardsController)

REFLECT(RewardDef, void, Amount, Icon, Description, Tags)

RewardDef::~RewardDef() = default;

std::string RewardDef::ToString() const {
  return "[Type=" + TypeName(*this) + ", Amount=" + std::to_string(GetAmount()) + "]";
}

std::string GetDefaultIcon(const RewardDef& reward) { return "Icons/Rewards/" + reward.GetDefaultIconName(); }
std::string GetIcon(const RewardDef& reward) {
  auto icon = reward.Icon.empty() ? reward.GetPicture() : reward.Icon;
  return icon.empty() ? GetDefaultIcon(reward) : icon;
}
std::string GetEffectTarget(const RewardDef& reward) {
  // After a target of its own the default icon name decides, not Icon, so gold with a special
  // picture still flies to the gold counter.
  if (auto target = reward.GetRewardEffectTarget(); !target.empty()) return target;
  auto icon = reward.GetDefaultIconName();
  if (icon == "gold") return "ResourceBar/Gold/Icon";
  if (icon == "energy") return "ResourceBar/Energy/Icon";
  if (icon == "star") return "ResourceBar/Stars/Icon";
  return "MainScreen/PlayButton";
}
bool HasIcon(const RewardDef& reward) {
  // Has to be asked apart, since GetIcon is never empty: with nothing set it still returns the
  // bare folder.
  return !reward.Icon.empty() || !reward.GetPicture().empty() || !reward.GetDefaultIconName().empty();
}
bool HasTag(const RewardDef& reward, std::string_view tag) {
  return std::ranges::find(reward.Tags, tag) != reward.Tags.end();
}

// The pointers hold only as long as the rewards in the list live. All conditions are settled
// before the caller acts on any part, unlike in Apply.
std::vector<const RewardDef*> Unpack(const Rewards& rewards) {
  std::vector<const RewardDef*> parts;
  for (auto& reward : rewards)
    if (reward) reward->Unpack([&](const RewardDef& part) { parts.push_back(&part); });
  return parts;
}

// Gold 100, a reward without an id and gold 50 become gold 150 followed by the other one. Rewards
// are not unpacked here, and null ones are dropped.
Rewards Group(const Rewards& rewards) {
  Rewards grouped, others;
  OrderedMap<std::string, Reward> groups;
  for (auto& reward : rewards) {
    if (!reward) continue;
    auto id = reward->GetGroupId();
    if (id.empty()) {
      others.push_back(reward);
    } else if (auto* sum = groups.Find(id)) {
      (*sum)->Amount += reward->GetAmount();
    } else {
      // The map and the list share this one copy, so later amounts added through the map show up
      // in the list while the original keeps its own.
      groups[id] = grouped.emplace_back(Clone(*reward));
    }
  }
  grouped.insert(grouped.end(), others.begin(), others.end());
  return grouped;
}

std::string InWords(const Rewards& rewards) {
  std::string text;
  for (auto* part : Unpack(rewards)) {
    auto name = GetName(*part), icon = part->GetDefaultIconName();
    if (name.empty() && icon.empty()) continue;  // nothing that one sees
    if (!text.empty()) text += "\n";
    text += platform::Localize(name.empty() ? "ui.resource." + icon : name);
    // A named thing gets a number only from 2 upwards, an unnamed one even for 1. The no-break
    // spaces keep the number on the line of its name.
    if (name.empty() || part->GetAmount() > 1) text += Format("\u00A0×\u00A0{0:N0}", part->GetAmount());
  }
  return text;
}

namespace {

// Static initialisers of other files call in here in no fixed order, so the map is made at first
// use.
std::unordered_map<std::type_index, detail::RewardName>& Names() {
  static std::unordered_map<std::type_index, detail::RewardName> names;
  return names;
}
std::unordered_map<std::type_index, detail::MakeApplier>& Makers() {
  static std::unordered_map<std::type_index, detail::MakeApplier> makers;
  return makers;
}

}  // namespace

bool detail::AddRewardName(const std::type_info& reward, RewardName name) {
  return Names().emplace(reward, name).second;
}
std::string GetName(const RewardDef& reward) {
  // Looks up the exact type: a name given to a base kind does not count for those below it.
  auto found = Names().find(typeid(reward));
  return found == Names().end() ? "" : found->second(reward);
}

bool detail::AddRewardApplier(const std::type_info& reward, MakeApplier make) {
  // Leaving a static initialiser, this exception ends the program at its start.
  if (!Makers().emplace(reward, make).second) throw std::logic_error("There are two appliers for " + ShortName(reward));
  return true;
}

IRewardApplier& RewardsController::GetApplier(const RewardDef& reward) {
  // This may add an empty slot, which stays empty if making fails, so the pointer is tested and
  // the next call tries again.
  auto& applier = appliers[typeid(reward)];
  if (!applier) {
    auto maker = Makers().find(typeid(reward));
    if (maker == Makers().end()) throw std::runtime_error("Can't find applier for type " + TypeName(reward));
    applier = maker->second();
  }
  return *applier;
}

void RewardsController::ApplySingleReward(const RewardDef& part, ResourceChangedReason reason,
                                          const std::string& params) {
  Console::Important("[RewardsController] Applying reward: " + part.ToString());
  // Must stay alive until the applier returns, as params go nowhere else.
  analytics::ResourceContext context(params);
  GetApplier(part).Apply(part, reason);
}

void RewardsController::Apply(const RewardDef& reward, ResourceChangedReason reason, const std::string& params) {
  reward.Unpack([&](const RewardDef& part) { ApplySingleReward(part, reason, params); });
}
void RewardsController::Apply(const Rewards& rewards, ResourceChangedReason reason, const std::string& params) {
  for (auto& reward : rewards)
    if (reward) Apply(*reward, reason, params);
}

void RewardsController::ApplyAll(const Rewards& rewards, ResourceChangedReason reason, const std::string& params) {
  for (auto& reward : rewards) try {
      // Thrown only to reach the log below; Apply skips such a reward silently.
      if (!reward) throw std::runtime_error("there is a reward without a kind");
      reward->Unpack([&](const RewardDef& part) {
        // Caught inside the callback, so Unpack carries on: if the second of three parts fails,
        // the third is still given. The outer catch takes what Unpack itself throws, such as a
        // failing condition.
        try {
          ApplySingleReward(part, reason, params);
        } catch (...) {
          LogCurrentException("[RewardsController] " + part.ToString());
        }
      });
    } catch (...) {
      LogCurrentException("[RewardsController] " + params);
    }
}

// Does not unpack, so a kind without an applier of its own makes this throw.
bool RewardsController::CanBeApplied(const RewardDef& reward) { return GetApplier(reward).CanBeApplied(reward); }
bool RewardsController::IsAlreadyApplied(const RewardDef& reward) {
  // Stays true for a reward that has no parts.
  bool all = true;
  reward.Unpack([&](const RewardDef& part) {
    auto isNeeded = GetApplier(part).IsNeeded(part);
    if (!isNeeded) throw std::logic_error("Nobody can say whether this is applied already: " + part.ToString());
    all = all && !*isNeeded;
  });
  return all;
}
std::optional<bool> RewardsController::IsNeeded(const Rewards& rewards) {
  std::optional<bool> isNeeded;
  for (auto* part : Unpack(rewards)) try {
      // Gold alone leaves this empty; gold with an owned coat gives false, and a second coat still
      // lacking turns it to true.
      if (auto answer = GetApplier(*part).IsNeeded(*part)) isNeeded = isNeeded.value_or(false) || *answer;
    } catch (const std::exception&) {  // of a kind that nobody gives: it keeps nobody from the others
    }
  return isNeeded;
}

}  // namespace model
