#pragma once
// What many files of the game include. An edit of any of these builds the whole game anew, so only settled ones are
// here.
#include <charconv>
#include <deque>
#include <filesystem>
#include <set>
#include <sstream>

#include "engine/async/waits.h"
#include "engine/core/format.h"
#include "engine/core/json.h"
#include "engine/motion/tween.h"
#include "engine/precompiled.h"
#include "engine/ui/text.h"

// The names of these three are known everywhere in the game, and differ.
namespace foundation {}
namespace binding {}
using namespace engine;
using namespace foundation;
using namespace binding;

#include "game/foundation/service.h"
#include "game/model/economy/resources.h"
#include "game/model/sections.h"
#include "game/state/game_state_controller.h"
#include "game/ui/windows/window.h"
