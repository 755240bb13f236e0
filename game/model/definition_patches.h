#pragma once
#include "game/model/game_def.h"

namespace model {

// Changes the loaded definitions by code, in the order of the list. Kinds are named by "$Type".
struct PatchDef {
  virtual ~PatchDef() = default;
  virtual void Apply(GameDef& def) const = 0;
};

struct PatchesDef {
  std::vector<std::shared_ptr<PatchDef>> Patches;
};

}  // namespace model
