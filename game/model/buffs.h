#pragma once
#include "game/model/economy/buffs.h"  // moved there; this file goes when no branch from before is open
