#pragma once
#include <vector>

namespace engine {

struct Camera;
struct DrawList;
class RenderTexture;

// What the window shows. It is kept while only parts of it change: these alone are drawn anew. When much of it goes on
// moving, what rests below and above is kept as pictures, too.
struct WindowPicture {
  // False when the window shows all of it already.
  static bool Show(const std::vector<Camera*>& cameras, const std::vector<DrawList*>& lists);
  static RenderTexture* Kept();  // null unless it is what the window shows
};

}  // namespace engine
