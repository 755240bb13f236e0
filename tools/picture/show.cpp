/*
 * Renders an imported picture with the game's own scene and returns a PNG of two views side by
 * side, unpainted on the left and fully painted on the right. The catalogue, window and player are
 * opened before anything is loaded or rendered. The scene is cleared before the player and the
 * window close.
 */
#include "tools/picture/show.h"

#include <cstring>
#include <filesystem>

#include "engine/assets/template.h"
#include "engine/device/window.h"
#include "engine/render/camera.h"
#include "engine/render/player.h"
#include "engine/scene/scene.h"
#include "game/painting/segmented_image.h"

namespace painting {

std::string Show(const Import& import, float zoom, Vec2 middle) {
  constexpr Int2 Size{1440, 1080};
  constexpr float World = 10;
  // An executable at /a/bin/show finds its content in /a/content.
  Catalogue::Open(std::filesystem::read_symlink("/proc/self/exe").parent_path().parent_path() / "content");
  Window::Open("Picture", {64, 64}, false);
  Player::Open();

  auto& eye = Scene::Root().AddChild("Camera");
  eye.SetPosition({0, 0, -50});
  auto& camera = *eye.Add<Camera>();
  auto shared = LoadNow<Template>("Painting/Picture");
  if (!shared) throw std::runtime_error("the content is not built");
  auto& object = Instantiate(*shared->Root);
  auto& image = *object.Get<SegmentedImage>();
  image.packedData2 = std::make_shared<PackedSegmentedImage2>(import.Image);
  image.Unpack();
  image.SetUpVisibilityDistances();
  float scale = World / Drawing::Canvas.height * zoom;
  object.SetLocalScale({scale, scale, 1});
  // The middle is a share of the picture from its upper left corner: .5,.5 leaves the centre at
  // the origin, while 1,0 brings the upper right corner there.
  object.SetPosition({Vec2{.5f - middle.x, middle.y - .5f} * Drawing::Canvas.Size() * scale});
  Globals::Set("_CameraDistance", 0.f);  // all numbers that are large enough

  Texture both({Size.x * 2, Size.y});
  RenderTexture half(Size);
  for (int side : {0, 1}) {
    if (side == 1)
      for (auto* segment : image.segments) {
        segment->Shape->Set("_PaintedColor", segment->Color);
        segment->Shape->Set("_PaintProgress", 1.f);
        segment->Text->Object().SetActive(false);
      }
    camera.Render(half);
    both.SetPixels({side * Size.x, 0}, Size, half.Pixels());
  }
  auto png = both.ToPng();
  Scene::Clear();
  Player::Close();
  Window::Close();
  return png;
}

}  // namespace painting
