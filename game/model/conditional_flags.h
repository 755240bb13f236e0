#pragma once
#include <algorithm>
#include <string>

#include "game/model/restrictions.h"

// Names that are on while their conditions hold, for whoever wants to know: servers, other features.
namespace model {

struct ConditionalFlagDef {
  std::string Id;
  Restrictions Restriction;
  std::vector<std::string> Tags;
  bool HasTag(const std::string& tag) const { return std::ranges::count(Tags, tag) > 0; }
};
struct ConditionalFlagsDef {
  std::vector<ConditionalFlagDef> Flags;
};

class ConditionalFlagsController {
public:
  explicit ConditionalFlagsController(ConditionalFlagsDef& def) : def(def) {}
  std::vector<std::string> GetFlags() const;
  std::vector<std::string> GetFlagsWithTag(const std::string& tag) const;

private:
  ConditionalFlagsDef& def;
};

}  // namespace model
