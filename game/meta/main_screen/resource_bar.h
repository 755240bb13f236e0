#pragma once

namespace meta {

// The next value of a number that runs to another one: a part of the way, but at least one.
int RunAfter(int current, int target, float part);

}  // namespace meta
