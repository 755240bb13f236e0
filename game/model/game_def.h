#pragma once
#include "game/model/sections.h"

namespace model {

// The root of all that is configured.
class GameDef : public Sections<GameDef> {
public:
  GameDef() : Sections(true) {}
};

}  // namespace model
