#pragma once
#include "game/model/restrictions.h"

namespace meta {

struct MainScreenComponentDef {
  std::string PrefabPath;  // its view
};
struct DashboardScreenComponentDef : MainScreenComponentDef {
  bool IsTakeCanCompleteAnyQuest = true;  // its badge tells of quests that can be paid, not only of new ones
};
struct ResourceBarComponentDef {
  bool IsShowQuestsOnStarResourceClick = true;  // when one can be paid
};
struct SettingsComponentDef {
  model::Restrictions Restriction;  // of the pause button in a picture
};

// What can be tried out on the main screen without a new version of the game.
struct MainScreenComponentsDef {
  DashboardScreenComponentDef DashboardScreenComponent{{"UI/MainScreen/DashboardScreenComponent"}};
  MainScreenComponentDef StoryGameScreenComponent{"UI/MainScreen/PlayButton"};
  ResourceBarComponentDef ResourceBarComponent;
  SettingsComponentDef SettingsComponent;
};

}  // namespace meta
