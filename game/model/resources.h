#pragma once
#include "game/model/economy/resources.h"  // moved there; this file goes when no branch from before is open
