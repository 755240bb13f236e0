#pragma once
// What nearly every file of the engine includes.
#include <algorithm>
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <variant>
#include <vector>

#include "engine/core/console.h"
#include "engine/core/event.h"
#include "engine/core/math.h"
#include "engine/core/ref.h"
