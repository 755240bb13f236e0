#pragma once
#include <set>

#include "game/binding/context.h"
#include "game/model/restrictions.h"

namespace analytics {
enum class ResourceChangedReason;
}

namespace model {

using analytics::ResourceChangedReason;

enum class ResourceType { Energy, Gold, Star, Token, Paint, Bucks, Likes, AdTicket };

struct ResourceDef {
  ResourceType Type{};
  std::string Icon;
  int StartAmount = 0;  // what a new player has
  Restrictions Restriction;
};

struct ResourcesDef {
  std::vector<ResourceDef> Resources;
  const ResourceDef* Find(ResourceType type) const;
};

struct ResourceSave {
  ResourceType Type{};
  int Amount = 0;
};
struct ResourcesSave {
  std::vector<ResourceSave> Resources;
};

// One currency, as views follow it.
struct ResourceData : Context {
  Property<int> Type, Amount, Capacity;  // a capacity of -1 is none
  Property<bool> IsLimited, IsInfinite, IsFull, IsAvailable;
  int UnappliedAmount = 0;  // added while rewards fly, and not yet shown

  explicit ResourceData(ResourceType type = {}, int capacity = -1);
  void SetAmount(int amount);

  // Several may give the same at once, such as a buff and a subscription: it ends with the last one.
  void SetInfinite(const void* owner, bool isInfinite);
  void RaiseCapacity(const void* owner, int capacity);  // to at least this much
  void LowerCapacity(const void* owner);                // to what the others have raised it to
  void AddCapacity(int delta);

private:
  void UpdateCapacity();
  std::set<const void*> infiniteBy;
  std::map<const void*, int> raisedBy;
  int ownCapacity;
};

// All that the player has of them. There are no records of tokens.
struct ResourcesData : Context {
  VariableContext<ResourceData> Energy, Star, Gold, Paint, Bucks, Likes, AdTickets;
  bool IsAnimating = false;

  explicit ResourcesData(ResourcesDef* def);   // what a new player has; a saved state comes over it
  ResourceData& Get(ResourceType type) const;  // throws for one without a record
  ResourceData* Find(ResourceType type) const;
  std::vector<std::shared_ptr<ResourceData>> Resources() const;

  ResourcesSave Save() const;
  void Restore(const ResourcesSave& save);
};

// The one way in which amounts change.
class ResourcesController {
public:
  Event<ResourceType, int> ResourceAdded, ResourceSpent;

  ResourcesController(ResourcesData& data, ResourcesDef& def) : data(data), def(def) {}

  // Answers what did not fit. Only over the capacity does all of it.
  int Add(ResourceType type, int value, ResourceChangedReason reason, bool overCapacity = false);
  // Throws when there is not enough. `more` are further parameters of the event.
  void Spend(ResourceType type, int value, ResourceChangedReason reason, const std::string& params = {},
             const OrderedMap<std::string, std::string>& more = {});
  void Charge(ResourceType type, int requiredAmount, ResourceChangedReason reason);  // up to this amount
  void AddCapacity(ResourceType type, int delta) { GetResource(type).AddCapacity(delta); }
  void ResetResource(ResourceType type, ResourceChangedReason reason);
  void ResetResources(ResourceChangedReason reason);

  int Get(ResourceType type) const { return GetResource(type).Amount; }
  ResourceData& GetResource(ResourceType type) const { return data.Get(type); }
  bool HasEnough(ResourceType type, int value) const;
  bool IsFull(ResourceType type) const { return GetResource(type).IsFull; }
  bool IsAvailable(ResourceType type) const;
  void UpdateAvailability();

  // While rewards fly, the bar on the screen shows what has landed.
  void BeginAnimation() { data.IsAnimating = true; }
  void Animate(ResourceType type) { GetResource(type).UnappliedAmount = 0; }
  void EndAnimation();

private:
  ResourcesData& data;
  ResourcesDef& def;
};

// A price. What has none is free.
struct CostDef {
  int Amount = 0;
  ResourceType Type{};
};
std::map<ResourceType, int> Group(const std::vector<std::optional<CostDef>>& costs);  // what all of them take together

}  // namespace model
