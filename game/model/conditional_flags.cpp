/*
 * Answers which configured flags are on by testing their restrictions anew at each call, so the
 * result holds only for that moment.
 */
#include "game/model/conditional_flags.h"

#include "game/foundation/service.h"
#include "game/model/section_files.h"
#include "game/model/sections.h"

namespace model {

SERVICE(ConditionalFlagsController)
REFLECT(ConditionalFlagDef, void, Id, Restriction, Tags)
REFLECT(ConditionalFlagsDef, void, Flags)
SECTION(ConditionalFlagsDef, "ConditionalFlags")
SECTION_FILES(.Section = "ConditionalFlags", .Folder = "flagdefs", .Keys = {{"Flags", "Id"}})

std::vector<std::string> ConditionalFlagsController::GetFlags() const {
  std::vector<std::string> on;
  for (auto& flag : def.Flags)
    if (IsPasses(flag.Restriction)) on.push_back(flag.Id);
  return on;
}

// Looks at the tag first, so restrictions of flags without it are not evaluated; ids come in the
// order of the definitions.
std::vector<std::string> ConditionalFlagsController::GetFlagsWithTag(const std::string& tag) const {
  std::vector<std::string> on;
  for (auto& flag : def.Flags)
    if (flag.HasTag(tag) && IsPasses(flag.Restriction)) on.push_back(flag.Id);
  return on;
}

}  // namespace model
