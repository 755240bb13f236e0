#pragma once
#include "game/model/economy/in_app_service.h"  // moved there; this file goes when no branch from before is open
