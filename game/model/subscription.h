#pragma once
#include "game/model/economy/subscription.h"  // moved there; this file goes when no branch from before is open
