/*
 * Gives currencies, makes pictures of rewards, and resolves the kinds that stand for others. The
 * appliers that change a balance go through Change, directly or by way of Add, so the log has the
 * balance on both sides of it. Kinds that stand for others have no applier here: their Unpack
 * hands on the parts chosen at that moment and never themselves. Appliers enter a shared table
 * during static initialisation, and the controller finds them there by the type of a part.
 */
#include "game/model/reward_kinds.h"

#include "engine/core/random.h"
#include "engine/core/text.h"
#include "game/foundation/container.h"

namespace model {
namespace {

// Goes through Unpack instead of calling each directly, so a collection inside a condition still
// comes down to single rewards. A null reward yields no part.
void UnpackOne(const Reward& reward, const RewardDef::Each& each) {
  if (reward) reward->Unpack(each);
}

// Adds to a currency and tells support what the player had and has.
struct Change {
  explicit Change(ResourceType type) : type(type) { Tell("Before"); }
  ~Change() { Tell("After"); }
  void Tell(const char* when) const {
    Console::Important(std::string(when) + ": " + std::to_string(controller.Get(type)));
  }
  ResourcesController& controller = Get<ResourcesController>();
  ResourceType type;
};
void Add(ResourceType type, int amount, ResourceChangedReason reason, bool overCapacity = false) {
  // The temporary lives until the end of the full expression, so "After" is logged once Add has
  // returned, or while its exception unwinds.
  Change(type).controller.Add(type, amount, reason, overCapacity);
}

}  // namespace

// ---- currencies ----

std::string ResourceRewardDef::GetDefaultIconName() const { return ToLower(EnumName(ResourceType)); }
std::string ResourceRewardDef::ToString() const {
  return "[Type=" + TypeName(*this) + ", ResourceType=" + EnumName(ResourceType) +
         ", Amount=" + std::to_string(Amount) + "]";
}
REFLECT(ResourceRewardDef, RewardDef, ResourceType)
struct ResourceRewardApplier : RewardApplier<ResourceRewardDef> {
  void Apply(const ResourceRewardDef& reward, ResourceChangedReason reason) override {
    Add(reward.ResourceType, reward.Amount, reason);
  }
};
REWARD_APPLIER(ResourceRewardApplier)

REFLECT(StarRewardDef, RewardDef)
struct StarRewardApplier : RewardApplier<StarRewardDef> {
  void Apply(const StarRewardDef& reward, ResourceChangedReason reason) override {
    Add(ResourceType::Star, reward.Amount, reason);
  }
};
REWARD_APPLIER(StarRewardApplier)

// Only shown, in place of stars.
struct NewStarRewardDef : RewardDef {
  model::ResourceType ResourceType = model::ResourceType::Star;
  NewStarRewardDef() { Icon = "Icons/Rewards/star"; }
  std::string GetRewardType() const override { return EnumName(ResourceType); }
  std::string GetDefaultIconName() const override { return "newStar"; }
  std::string GetGroupId() const override { return EnumName(ResourceType); }
};
REFLECT(NewStarRewardDef, RewardDef, ResourceType)

struct RandomGoldRewardDef : RewardDef {
  int Min = 0, Max = 0;
  std::string GetDefaultIconName() const override { return "gold"; }
  std::string GetGroupId() const override { return "Gold"; }
  // Overwrites Amount at each call. With Min 10 and Max 20 it asks Range for 10 and 21.
  void Randomize() override { Amount = Random::Range(Min, Max + 1); }
};
REFLECT(RandomGoldRewardDef, RewardDef, Min, Max)
struct RandomGoldRewardApplier : RewardApplier<RandomGoldRewardDef> {
  void Apply(const RandomGoldRewardDef& reward, ResourceChangedReason reason) override {
    // An Amount of 0 means that nothing has been drawn, so Randomize has to run before this. Apply
    // passes the exception on, while ApplyAll logs it and goes on with the next part.
    if (reward.Amount == 0) throw std::runtime_error("Перед начислением награды ее нужно рандомизировать");
    Add(ResourceType::Gold, reward.Amount, reason);
  }
};
REWARD_APPLIER(RandomGoldRewardApplier)

struct OverEnergyRewardDef : RewardDef {
  std::string GetDefaultIconName() const override { return "energy"; }
  // An id of its own keeps this apart from ordinary energy in Group, where the kind of the first
  // reward would otherwise decide for the whole sum.
  std::string GetGroupId() const override { return "OverEnergy"; }
};
REFLECT(OverEnergyRewardDef, RewardDef)
struct OverEnergyRewardApplier : RewardApplier<OverEnergyRewardDef> {
  void Apply(const OverEnergyRewardDef& reward, ResourceChangedReason reason) override {
    Add(ResourceType::Energy, reward.Amount, reason, true);
  }
};
REWARD_APPLIER(OverEnergyRewardApplier)

struct ChargeEnergyRewardDef : RewardDef {};
REFLECT(ChargeEnergyRewardDef, RewardDef)
struct ChargeEnergyRewardApplier : RewardApplier<ChargeEnergyRewardDef> {
  void Apply(const ChargeEnergyRewardDef& reward, ResourceChangedReason reason) override {
    Change(ResourceType::Energy).controller.Charge(ResourceType::Energy, reward.Amount, reason);
  }
};
REWARD_APPLIER(ChargeEnergyRewardApplier)

REFLECT(FakeRewardDef, RewardDef, Banner, Like)
struct FakeRewardApplier : RewardApplier<FakeRewardDef> {
  // Does nothing but must exist: without an applier, GetApplier would throw for a picture among
  // the rewards given.
  void Apply(const FakeRewardDef&, ResourceChangedReason) override {}
};
REWARD_APPLIER(FakeRewardApplier)

Rewards Noted(const Rewards& rewards) {
  Rewards noted;
  try {
    // Conditions are settled here, so the notes keep showing this choice even if giving the
    // rewards changes the outcome.
    for (auto* part : Unpack(rewards)) {
      auto note = std::make_shared<FakeRewardDef>();
      if (HasIcon(*part)) note->Icon = GetIcon(*part);
      note->Amount = part->GetAmount();
      // The parts belong to the rewards passed in, so a copy lets the note outlive them.
      note->Like = Clone(*part);
      noted.push_back(std::move(note));
    }
  } catch (...) {  // they are given all the same
    // The parts noted before the failure are still returned.
    LogCurrentException("[Rewards]");
  }
  return noted;
}

// ---- rewards that stand for others ----

struct EmptyRewardDef : RewardDef {
  // Without parts, no applier is ever looked up, and IsAlreadyApplied answers true.
  void Unpack(const Each&) const override {}
};
REFLECT(EmptyRewardDef, RewardDef)

void CollectionRewardDef::Unpack(const Each& each) const {
  for (auto& reward : Rewards) UnpackOne(reward, each);
}
REFLECT(CollectionRewardDef, RewardDef, Rewards)

struct EitherRewardDef : RewardDef {
  model::Restriction Restriction;
  model::Reward Reward, OtherReward;
  // A missing Restriction passes, so Reward is taken. The choice is made anew at each call and may
  // differ between showing and giving.
  void Unpack(const Each& each) const override { UnpackOne(IsPasses(Restriction) ? Reward : OtherReward, each); }
};
REFLECT(EitherRewardDef, RewardDef, Restriction, Reward, OtherReward)

struct RewardVariant {
  Restrictions Restriction;
  model::Reward Reward;
};
REFLECT(RewardVariant, void, Restriction, Reward)

struct DynamicRewardDef : RewardDef {
  std::vector<RewardVariant> Variants;
  Reward Default;
  void Unpack(const Each& each) const override {
    // The first variant that passes wins, so order matters: one with an empty list of restrictions
    // passes at once and hides all behind it. If the winner has no Reward, nothing is given and
    // Default is not used.
    for (auto& variant : Variants)
      if (IsPasses(variant.Restriction)) return UnpackOne(variant.Reward, each);
    UnpackOne(Default, each);
  }
};
REFLECT(DynamicRewardDef, RewardDef, Variants, Default)

}  // namespace model
