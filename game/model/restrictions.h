#pragma once
#include <memory>
#include <vector>

// Conditions that content sets for nearly everything. A kind is a struct below RestrictionDef with its parameters and
// one test; it needs no header, since content names it by "$Type".
namespace model {

struct RestrictionDef {
  virtual ~RestrictionDef() = default;
  virtual bool IsPasses() const = 0;  // asked anew each time: nothing is remembered
};

using Restriction = std::shared_ptr<RestrictionDef>;
using Restrictions = std::vector<Restriction>;

// What is missing restricts nothing.
inline bool IsPasses(const Restriction& restriction) { return !restriction || restriction->IsPasses(); }
inline bool IsPasses(const Restrictions& restrictions) {
  for (auto& restriction : restrictions)
    if (!IsPasses(restriction)) return false;
  return true;
}

}  // namespace model
