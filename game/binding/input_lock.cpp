/*
 * Keeps one count for all locks: the first turns the event system off, the end of the last turns
 * it on.
 */
#include "game/binding/input_lock.h"

#include "engine/ui/pointers.h"

namespace binding {

static int locks = 0;

InputLock::InputLock() {
  if (locks++ == 0) EventSystem::SetEnabled(false);
}
InputLock::~InputLock() {
  if (--locks == 0) EventSystem::SetEnabled(true);
}
bool InputLock::IsLocked() { return locks > 0; }

}  // namespace binding
