/*
 * Keeps the player's amounts of energy, gold and the like, and changes them through one
 * controller. ResourcesData holds a record per resource with amount, capacity and flags;
 * ResourcesController adds and spends on these records, raises events and reports to analytics.
 * Changes of an amount go through SetAmount, which keeps IsFull in step with the capacity.
 * Restrictions, a tween node and report parameters at the end read or use the same records.
 */
#include "game/model/economy/resources.h"

#include <limits>

#include "game/analytics/resources.h"
#include "game/foundation/service.h"
#include "game/model/sections.h"
#include "game/ui/tween_nodes/tween_node.h"

namespace model {

SERVICE(ResourcesController)

REFLECT_ENUM(ResourceType, Energy, Gold, Star, Token, Paint, Bucks, Likes, AdTicket)
REFLECT(ResourceDef, void, Type, Icon, StartAmount, Restriction)
REFLECT(ResourcesDef, void, Resources)
REFLECT(CostDef, void, Amount, Type)
REFLECT(ResourceSave, void, Type, Amount)
REFLECT(ResourcesSave, void, Resources)
REFLECT(ResourceData, Context, Type, Amount, Capacity, IsLimited, IsInfinite, IsFull, IsAvailable)
REFLECT(ResourcesData, Context, Energy, Star, Gold, Paint, Bucks, Likes, AdTickets)
SECTION(ResourcesDef, "Resources")
SAVED_SECTION(ResourcesData, "Resources")

const ResourceDef* ResourcesDef::Find(ResourceType type) const {
  auto found = std::ranges::find(Resources, type, &ResourceDef::Type);
  return found == Resources.end() ? nullptr : &*found;
}

// A capacity below zero means that there is no limit.
ResourceData::ResourceData(ResourceType type, int capacity)
    : Type(static_cast<int>(type)), Capacity(capacity), IsLimited(capacity >= 0), ownCapacity(capacity) {}

void ResourceData::SetAmount(int amount) {
  Amount = amount;
  IsFull = IsLimited && amount >= Capacity;  // also when the amount stays: the capacity may have changed
}

// Several owners may make it infinite at once, and it stays so until the last of them takes it
// back. With two owners, the first one's false changes nothing visible.
void ResourceData::SetInfinite(const void* owner, bool isInfinite) {
  if (isInfinite) infiniteBy.insert(owner);
  else infiniteBy.erase(owner);
  IsInfinite = !infiniteBy.empty();
}

// Raised capacities don't add up, the highest wins: with 100 of its own and owners raising to 120
// and 150, the capacity is 150, and 120 once the second lowers it. A repeated call by one owner
// replaces its earlier value.
void ResourceData::RaiseCapacity(const void* owner, int capacity) {
  raisedBy[owner] = capacity;
  UpdateCapacity();
}
void ResourceData::LowerCapacity(const void* owner) {
  raisedBy.erase(owner);
  UpdateCapacity();
}
// Changes the resource's own capacity for good; a higher value raised by an owner still hides it.
void ResourceData::AddCapacity(int delta) {
  if (!IsLimited) throw std::logic_error("Resource must be limited");
  ownCapacity += delta;
  UpdateCapacity();
}
void ResourceData::UpdateCapacity() {
  if (!IsLimited) return;
  int capacity = ownCapacity;
  for (auto& [owner, raised] : raisedBy) capacity = std::max(capacity, raised);
  Capacity = capacity;
  // The same amount is set again to renew IsFull. It isn't cut: what lies above a lowered capacity
  // stays with the player.
  SetAmount(Amount);
}

ResourcesData::ResourcesData(ResourcesDef* def)
    : Energy(std::make_shared<ResourceData>(ResourceType::Energy, 100)),
      Star(std::make_shared<ResourceData>(ResourceType::Star)),
      Gold(std::make_shared<ResourceData>(ResourceType::Gold)),
      Paint(std::make_shared<ResourceData>(ResourceType::Paint)),
      Bucks(std::make_shared<ResourceData>(ResourceType::Bucks)),
      Likes(std::make_shared<ResourceData>(ResourceType::Likes)),
      AdTickets(std::make_shared<ResourceData>(ResourceType::AdTicket)) {
  // Without definitions the records keep the amounts they were made with. Otherwise start amounts
  // are cut to the capacity: 150 of Energy would become 100.
  if (!def) return;
  for (auto& resource : def->Resources)
    if (auto* record = Find(resource.Type))
      record->SetAmount(record->IsLimited ? std::min<int>(resource.StartAmount, record->Capacity)
                                          : resource.StartAmount);
}

ResourceData* ResourcesData::Find(ResourceType type) const {
  switch (type) {
    case ResourceType::Energy: return Energy.operator->();
    case ResourceType::Star: return Star.operator->();
    case ResourceType::Gold: return Gold.operator->();
    case ResourceType::Paint: return Paint.operator->();
    case ResourceType::Bucks: return Bucks.operator->();
    case ResourceType::Likes: return Likes.operator->();
    case ResourceType::AdTicket: return AdTickets.operator->();
    // Token has no record, so Find gives null for it and Get throws.
    default: return nullptr;
  }
}
ResourceData& ResourcesData::Get(ResourceType type) const {
  if (auto* found = Find(type)) return *found;
  throw std::out_of_range("There is no record of " + EnumName(type));
}
std::vector<std::shared_ptr<ResourceData>> ResourcesData::Resources() const {
  return {Energy.Value(), Star.Value(), Gold.Value(), Paint.Value(), Bucks.Value(), Likes.Value(), AdTickets.Value()};
}

// Only type and amount are saved; capacities and infinity have to be set again by their owners
// after a start.
ResourcesSave ResourcesData::Save() const {
  ResourcesSave save;
  for (auto& resource : Resources())
    save.Resources.emplace_back(static_cast<ResourceType>(resource->Type.Value()), resource->Amount);
  return save;
}
void ResourcesData::Restore(const ResourcesSave& save) {
  // Amounts are taken as saved, even above the capacity. Resources that the save doesn't name keep
  // theirs, and types without a record are skipped.
  for (auto& saved : save.Resources)
    if (auto* resource = Find(saved.Type)) resource->SetAmount(saved.Amount);
}

// Returns what did not fit. With Energy at 95 of 100, adding 20 gives 5 and returns 15; with
// overCapacity all 20 are added and 0 is returned.
int ResourcesController::Add(ResourceType type, int value, ResourceChangedReason reason, bool overCapacity) {
  auto& resource = GetResource(type);
  if (value < 0) throw std::invalid_argument("Value must be positive");
  int before = resource.Amount;
  // The room up to the largest int, so that the sum below can't overflow. A negative amount counts
  // as 0 here, or the subtraction itself would overflow.
  int room = std::numeric_limits<int>::max() - std::max(before, 0);
  if (resource.IsLimited && !overCapacity) {
    // Full or above already: nothing is changed, told or reported.
    if (before >= resource.Capacity) return value;
    room = resource.Capacity - before;
  }
  int added = std::min(value, room);
  resource.SetAmount(before + added);
  // The amount is raised at once; this remembers the part that an animation has yet to show.
  if (data.IsAnimating) resource.UnappliedAmount += added;
  // Listeners and reports get what was really added, not what was asked for.
  ResourceAdded(type, added);
  if (reason != ResourceChangedReason::None) analytics::TrackReceive(EnumName(type), added, reason);
  return value - added;
}

void ResourcesController::Spend(ResourceType type, int value, ResourceChangedReason reason, const std::string& params,
                                const OrderedMap<std::string, std::string>& more) {
  auto& resource = GetResource(type);
  if (value < 0) throw std::invalid_argument("Value must be positive");
  if (!HasEnough(type, value)) throw std::runtime_error("Not enough amount");
  // While it is infinite nothing is taken and ResourceSpent isn't raised, but the report below
  // still names the full value.
  if (!resource.IsInfinite) {
    resource.SetAmount(resource.Amount - value);
    ResourceSpent(type, value);
  }
  if (reason != ResourceChangedReason::None)
    analytics::TrackSpend(EnumName(type), value, reason, params, {more.begin(), more.end()});
}

void ResourcesController::Charge(ResourceType type, int requiredAmount, ResourceChangedReason reason) {
  // Fills up to the required amount, past the capacity if need be: with 30 of 50 it adds 20, with
  // 60 nothing. The factor 1. makes the subtraction one of doubles, which can't overflow as ints
  // could.
  if (int missing = ToInt(1. * requiredAmount - Get(type)); missing > 0) Add(type, missing, reason, true);
}

// Done as spending, so it is told and reported like that. An infinite resource keeps its amount.
void ResourcesController::ResetResource(ResourceType type, ResourceChangedReason reason) {
  Spend(type, Get(type), reason);
}
void ResourcesController::ResetResources(ResourceChangedReason reason) {
  // Follows the definitions: a resource that isn't defined keeps its amount.
  for (auto& resource : def.Resources) ResetResource(resource.Type, reason);
}

bool ResourcesController::HasEnough(ResourceType type, int value) const {
  auto& resource = GetResource(type);
  return resource.IsInfinite || resource.Amount >= value;
}

bool ResourcesController::IsAvailable(ResourceType type) const {
  if (auto* resource = def.Find(type)) return IsPasses(resource->Restriction);
  throw std::out_of_range("There is no definition of " + EnumName(type));
}
// Stores the answers in the records as they are at this moment. They don't follow the restrictions
// by themselves, while IsAvailable of the controller checks anew.
void ResourcesController::UpdateAvailability() {
  for (auto& resource : def.Resources)
    if (auto* record = data.Find(resource.Type)) record->IsAvailable = IsPasses(resource.Restriction);
}

void ResourcesController::EndAnimation() {
  // The amounts already hold everything that was added, so clearing the part not yet shown loses
  // nothing.
  for (auto& resource : data.Resources()) resource->UnappliedAmount = 0;
  data.IsAnimating = false;
}

// Sums costs by type and skips empty ones: 10 Gold, none and 5 Gold give a single entry of 15. A
// type that no cost names has no entry.
std::map<ResourceType, int> Group(const std::vector<std::optional<CostDef>>& costs) {
  std::map<ResourceType, int> sums;
  for (auto& cost : costs)
    if (cost) sums[cost->Type] += cost->Amount;
  return sums;
}

// ---- conditions ----

struct ResourceRestrictionDef : RestrictionDef {
  model::ResourceType ResourceType{};
  int RequiredAmount = 0;
  // Looks at the amount alone: being infinite doesn't help to pass, unlike in HasEnough.
  bool IsPasses() const override { return Get<ResourcesData>().Get(ResourceType).Amount >= RequiredAmount; }
};
REFLECT(ResourceRestrictionDef, RestrictionDef, ResourceType, RequiredAmount)

struct HasExactAmountOfResourcesRestrictionDef : RestrictionDef {
  model::ResourceType ResourceType{};
  int Amount = 0;
  bool IsPasses() const override { return Get<ResourcesData>().Get(ResourceType).Amount == Amount; }
};
REFLECT(HasExactAmountOfResourcesRestrictionDef, RestrictionDef, ResourceType, Amount)

enum class ResourceEqualityOperator { Equals, NotEquals, Less, Greater, LessOrEquals, GreaterOrEquals };
REFLECT_ENUM(ResourceEqualityOperator, Equals, NotEquals, Less, Greater, LessOrEquals, GreaterOrEquals)

struct ResourceEqualityRestrictionDef : RestrictionDef {
  model::ResourceType ResourceType{};
  ResourceEqualityOperator Operator{};
  int Amount = 0;
  bool IsPasses() const override {
    int has = Get<ResourcesData>().Get(ResourceType).Amount;
    switch (Operator) {
      case ResourceEqualityOperator::Equals: return has == Amount;
      case ResourceEqualityOperator::NotEquals: return has != Amount;
      case ResourceEqualityOperator::Less: return has < Amount;
      case ResourceEqualityOperator::Greater: return has > Amount;
      case ResourceEqualityOperator::LessOrEquals: return has <= Amount;
      case ResourceEqualityOperator::GreaterOrEquals: return has >= Amount;
    }
    // Reached only by a value outside the enum, which then doesn't pass.
    return false;
  }
};
REFLECT(ResourceEqualityRestrictionDef, RestrictionDef, ResourceType, Operator, Amount)

// ---- in views ----

// Its icon has landed: the counter may show what came with it.
struct ApplyResourceTweenNode : ui::TweenNode {
  ResourceType Resource{};
  Task<> Play(ui::TweenArgs) override {
    Container::Get<ResourcesController>().Animate(Resource);
    co_return;
  }
};
REFLECT(ApplyResourceTweenNode, ui::TweenNode, Resource)

// ---- what every report tells ----

namespace {
// The type is a template parameter, so each resource gets a plain function that the registrations
// below can take without a capture.
template <ResourceType Type>
analytics::EventValue Amount() {
  auto* data = Find<ResourcesData>();
  // A report may be sent before there is player data; the parameter is then empty rather than 0.
  if (!data) return "";
  return std::int64_t{data->Get(Type).Amount};
}
COMMON_PARAM("GoldAmount", Amount<ResourceType::Gold>)
COMMON_PARAM("EnergyAmount", Amount<ResourceType::Energy>)
COMMON_PARAM("StarAmount", Amount<ResourceType::Star>)
COMMON_PARAM("AdTicketAmount", Amount<ResourceType::AdTicket>)
}  // namespace

}  // namespace model
