#pragma once

namespace engine {

// An OpenGL context without display, window or graphics card, current on this thread. False when there is none.
bool OpenHeadless();

}  // namespace engine
