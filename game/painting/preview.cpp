/*
 * Draws pictures as they look with some segments painted. DrawPreview does the work on a temporary
 * copy with a camera of its own; DrawFinished hands it a save with all segments, DrawPainted the
 * player's save. LoadPreview doesn't draw here but asks SpriteAssetProvider, and LevelOf fills in
 * the level that such calls need.
 */
#include "game/painting/preview.h"

#include "engine/assets/template.h"
#include "engine/device/window.h"
#include "engine/scene/scene.h"
#include "game/foundation/container.h"
#include "game/foundation/screenshot.h"
#include "game/painting/packed_image.h"
#include "game/painting/sprite_asset_provider.h"

namespace painting {
namespace {
// The share of its own colour that a blank segment shows: where the paper has .976 and the segment
// 0, the result is .976 * .74 = .72.
constexpr float Touch = .26f;
constexpr int Layer = 30;  // nobody else looks there
}  // namespace

model::LevelDef LevelOf(const std::string& picture) {
  model::LevelDef level{.Id = picture, .Preview = PreviewName(picture)};
  // Without the list, or when the picture is not in it, SegmentsCount keeps its default.
  if (auto list = LoadNow<PictureIndex>("Pictures"))
    for (auto& info : list->Pictures)
      if (info.Key == picture) level.SegmentsCount = info.SegmentsCount;
  return level;
}

std::shared_ptr<Texture> DrawPreview(const Node& picture, const std::optional<DrawingImageSave>& save, Int2 size,
                                     std::string_view overlay) {
  if (!Window::IsOpen()) return nullptr;
  auto& node = Instantiate(picture, nullptr, {.Position = Vec3{0, 0, 0}});
  // Destroys the node on every way out, by exception as well.
  struct Guard {
    Node& node;
    ~Guard() { node.DestroyNow(); }
  } guard{node};
  auto& image = *node.Get<SegmentedImage>();
  image.Unpack();
  std::vector<char> painted(image.segments.size());
  // Works on a copy, as the save is const and FindAgain is to match it to this image before its
  // ids are read.
  if (auto progress = save) {
    progress->FindAgain(image);
    // Saved ids count from 1 and places from 0, so id 1 marks place 0. Ids beyond the image are
    // passed over.
    for (int id : progress->PaintedSegments)
      if (id >= 1 && id <= static_cast<int>(painted.size())) painted[id - 1] = true;
  }
  for (auto* segment : image.segments) {
    segment->Text->Object().SetActive(false);
    auto& shape = *segment->Shape;
    shape.Set("_PaintedColor", segment->Color);
    shape.Set("_PaintProgress", painted[segment->Id] ? 1.f : 0.f);
    shape.Set("_UnpaintedColor", Lerp(Color{1, .992f, .976f}, segment->Color, Touch));
  }
  auto& eye = Scene::Root().AddChild("Camera");
  Guard alsoEye{eye};
  eye.SetPosition({0, 0, -50});
  auto& camera = *eye.Add<Camera>();
  camera.SetEnabled(false);
  camera.Size = 5;
  // The camera stands at -50, so the overlay comes to -40, between it and the picture at 0.
  if (auto over = overlay.empty() ? nullptr : LoadNow<Template>(overlay))
    Instantiate(*over->Root, &eye, {.AtOrigin = true}).SetLocalPosition({0, 0, 10});
  eye.SetLayer(Layer);
  node.SetLayer(Layer);
  // Brings every picture to a height of 10, twice the camera's Size: one 20 high is scaled by .5.
  float scale = 10 / image.GetSize().y;
  node.SetLocalScale({scale, scale, 1});
  return TakeScreenshot(camera, 1 << Layer, size, 0);
}

std::shared_ptr<Texture> DrawFinished(const model::LevelDef& level, const Node& picture, std::string_view overlay) {
  DrawingImageSave whole;
  for (int id = 1; id <= level.SegmentsCount; ++id) whole.PaintedSegments.push_back(id);
  return DrawPreview(picture, whole, {1600, 1200}, overlay);
}

// The name is taken by value, for a reference might not outlive the wait for the template.
Task<std::shared_ptr<Texture>> DrawPainted(std::string picture) {
  auto save = LevelSaver::Read(picture);
  if (!save) co_return nullptr;
  // The save belongs to the full name, the template to the part before an '@'; without one the
  // whole name is used.
  auto drawing = co_await Load<Template>(picture.substr(0, picture.find('@')));
  if (!drawing) co_return nullptr;
  drawing.LetGo();  // much data, for once
  co_return DrawPreview(*drawing->Root, save);
}

Task<Asset<Sprite>> LoadPreview(const model::LevelDef& level) {
  return Get<SpriteAssetProvider>().GetSprite(level.GetPreview());
}

}  // namespace painting
