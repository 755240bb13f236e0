#pragma once
#include "game/model/levels.h"

namespace library {

// One of a list from which players choose.
struct LevelDataExt {
  int Idx = -1;
  model::LevelDef Def;
  bool IsNew = false, InProgress = false, IsCompleted = false;
};
using Levels = std::vector<LevelDataExt>;

}  // namespace library
