#pragma once
#include "engine/async/task.h"
#include "engine/async/waits.h"
#include "engine/core/json.h"
#include "engine/core/reflect.h"
#include "engine/precompiled.h"
#include "engine/scene/node.h"

// The names of these three are known everywhere in the game, and differ.
namespace foundation {}
namespace binding {}
using namespace engine;
using namespace foundation;
using namespace binding;
