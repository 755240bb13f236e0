#pragma once
// What nearly every file of the engine includes.
#include <algorithm>
#include <filesystem>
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

#include "engine/async/task.h"
#include "engine/core/console.h"
#include "engine/core/event.h"
#include "engine/core/math.h"
#include "engine/core/ref.h"
#include "engine/scene/node.h"
