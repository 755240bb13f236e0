/*
 * Lists the fields of the main screen's settings for reflection, the inherited view path among
 * them, and ties the whole struct to the section "MainScreenComponents".
 */
#include "game/meta/main_screen/main_screen_def.h"

#include "game/model/sections.h"

namespace meta {

REFLECT(MainScreenComponentDef, void, PrefabPath)
REFLECT(DashboardScreenComponentDef, MainScreenComponentDef, IsTakeCanCompleteAnyQuest)
REFLECT(ResourceBarComponentDef, void, IsShowQuestsOnStarResourceClick)
REFLECT(SettingsComponentDef, void, Restriction)
REFLECT(MainScreenComponentsDef, void, DashboardScreenComponent, StoryGameScreenComponent, ResourceBarComponent,
        SettingsComponent)
SECTION(MainScreenComponentsDef, "MainScreenComponents")

}  // namespace meta
