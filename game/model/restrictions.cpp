/*
 * Combines conditions into larger ones. And, Or and Not hold others and ask them through
 * model::IsPasses, so they can be nested, while Always and Never answer without looking at
 * anything.
 */
#include "game/model/restrictions.h"

#include "engine/core/reflect.h"

namespace model {

REFLECT(RestrictionDef, void)

struct AndRestrictionDef : RestrictionDef {
  // The model:: is needed, as the field has the name of its type.
  model::Restrictions Restrictions;
  bool IsPasses() const override { return model::IsPasses(Restrictions); }
};
REFLECT(AndRestrictionDef, RestrictionDef, Restrictions)

struct OrRestrictionDef : RestrictionDef {
  model::Restrictions Restrictions;
  bool IsPasses() const override {
    // Stops at the first that passes. An empty list has none, so it fails.
    return std::ranges::any_of(Restrictions, [](auto& restriction) { return model::IsPasses(restriction); });
  }
};
REFLECT(OrRestrictionDef, RestrictionDef, Restrictions)

struct NotRestrictionDef : RestrictionDef {
  model::Restriction Restriction;
  bool IsPasses() const override { return !model::IsPasses(Restriction); }
};
REFLECT(NotRestrictionDef, RestrictionDef, Restriction)

struct AlwaysRestrictionDef : RestrictionDef {
  bool IsPasses() const override { return true; }
};
REFLECT(AlwaysRestrictionDef, RestrictionDef)

struct NeverRestrictionDef : RestrictionDef {
  bool IsPasses() const override { return false; }
};
REFLECT(NeverRestrictionDef, RestrictionDef)

}  // namespace model
