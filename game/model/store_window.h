#pragma once
#include "game/model/economy/store_window.h"  // moved there; this file goes when no branch from before is open
