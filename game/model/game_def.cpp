/*
 * Lists the fields of the common settings and of the patches, and registers both as sections.
 */
#include "game/model/game_def.h"

#include "game/model/common.h"
#include "game/model/definition_patches.h"

namespace model {

REFLECT(CommonDef, void, CompatibleVersion, Password, IsNoAdsEnabled)
SECTION(CommonDef, "Common")

REFLECT(PatchDef, void)
REFLECT(PatchesDef, void, Patches)
SECTION(PatchesDef, "Patches")

}  // namespace model
