/*
 * Makes one OpenGL ES 3 context without surfaces on the first call and keeps the result, even a
 * failure; each call then makes it current on the calling thread and, if that works, has Player
 * begin afresh.
 */
#include "engine/render/headless.h"

#include <epoxy/egl.h>

#include "engine/render/player.h"

namespace engine {

bool OpenHeadless() {
  static EGLDisplay display = EGL_NO_DISPLAY;
  static const EGLContext context = []() -> EGLContext {
    if (!epoxy_has_egl_extension(EGL_NO_DISPLAY, "EGL_MESA_platform_surfaceless")) return nullptr;
    display = eglGetPlatformDisplayEXT(EGL_PLATFORM_SURFACELESS_MESA, EGL_DEFAULT_DISPLAY, nullptr);
    if (!eglInitialize(display, nullptr, nullptr) || !eglBindAPI(EGL_OPENGL_ES_API)) return nullptr;
    // A surface type of 0 demands none; left out, EGL would ask for configurations that can draw
    // to windows.
    const EGLint wanted[] = {EGL_RENDERABLE_TYPE, EGL_OPENGL_ES3_BIT, EGL_SURFACE_TYPE, 0, EGL_NONE};
    EGLConfig config = nullptr;
    EGLint count = 0;
    if (!eglChooseConfig(display, wanted, &config, 1, &count) || count == 0) return nullptr;
    const EGLint version[] = {EGL_CONTEXT_CLIENT_VERSION, 3, EGL_NONE};
    return eglCreateContext(display, config, EGL_NO_CONTEXT, version);
  }();
  if (!context || !eglMakeCurrent(display, EGL_NO_SURFACE, EGL_NO_SURFACE, context)) return false;
  Player::Open();
  return true;
}

}  // namespace engine
