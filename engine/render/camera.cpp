#include "engine/render/camera.h"

#include "engine/render/drawing.h"
#include "engine/render/player.h"
#include "engine/render/window_picture.h"
#include "engine/scene/scene.h"

namespace engine {
namespace {
Int2 screenSize{1920, 1080}, screenCorner;
Rect notches;  // their widths, on the left and right, at the bottom and top
}  // namespace

Int2 Screen::Size() { return screenSize; }
Int2 Screen::Corner() { return screenCorner; }
void Screen::SetSize(Int2 size, Int2 corner) {
  screenSize = {std::max(size.x, 1), std::max(size.y, 1)};
  screenCorner = corner;
}
Rect Screen::SafeArea() {
  return {notches.x, notches.y, static_cast<float>(screenSize.x) - notches.x - notches.width,
          static_cast<float>(screenSize.y) - notches.y - notches.height};
}
void Screen::SetNotches(float left, float top, float right, float bottom) { notches = {left, bottom, right, top}; }

Camera::Camera() : view(std::make_unique<View>()) {}
Camera::~Camera() = default;

DrawList& Camera::Prepare(RenderTexture* target) {
  DrawView from;
  from.target = target;
  from.size = target ? target->Size() : Screen::Size();
  from.camera = Projection(from.size) * Object().World().Inverse();
  float half = Orthographic ? Size : std::tan(FieldOfView * ToRadians / 2);
  from.pixel = 2 * half / static_cast<float>(from.size.y);
  from.clearColor = Clear == Colors;
  from.clearDepth = Clear != Nothing;
  from.background = Background;
  from.wireframe = Wireframe;
  Vec2 all{static_cast<float>(from.size.x), static_cast<float>(from.size.y)};
  Vec2 corner = Part.Min() * all, size = Part.Size() * all;
  from.part = {ToInt(corner.x), ToInt(corner.y), ToInt(size.x), ToInt(size.y)};
  if (DrawView& last = view->list; last != from) {
    last = from;
    view->list.change = NewChange();
    view->isNew = true;
  }
  return Drawing::Prepare(*this);
}

std::vector<Renderer*> Camera::FrontToBack() {
  std::vector<Renderer*> all;
  if (view->gathered != Drawing::Gathering()) Prepare(Target.get());  // some have come or gone since it drew
  for (auto it = view->items.rbegin(); it != view->items.rend(); ++it) all.push_back(it->renderer);
  return all;
}

void Camera::Render(RenderTexture& target) { Player::Play(Prepare(&target)); }

namespace {
void Paint(Camera& camera) {
  try {
    camera.Painter->Paint(camera);
  } catch (...) {
    LogCurrentException(camera.Object().Path() + ": Paint");
  }
}
std::multimap<int, Camera*> ByDepth() {
  std::multimap<int, Camera*> cameras;
  for (Camera* camera : Scene::All<Camera>())
    if (camera->IsActive()) cameras.emplace(camera->Depth, camera);
  return cameras;
}
}  // namespace

Camera* Camera::Main() {
  Camera* main = nullptr;
  for (Camera* camera : Scene::All<Camera>())
    if (camera->IsActive() && !camera->Target && !camera->Painter && (!main || camera->Depth > main->Depth))
      main = camera;
  return main;
}

bool Camera::RenderAll(RenderTexture* screen) {
  std::vector<Camera*> cameras;
  std::vector<DrawList*> lists;
  for (auto& [depth, camera] : ByDepth()) {
    if (camera->Painter) {
      Paint(*camera);
      continue;
    }
    auto& list = camera->Prepare(camera->Target ? camera->Target.get() : screen);
    if (!camera->Target) {
      cameras.push_back(camera);
      lists.push_back(&list);
    } else if (Player::IsStale(list)) {
      Player::Play(list);
    }
  }
  Drawing::TellVisible();
  if (!screen) return WindowPicture::Show(cameras, lists);
  for (auto* list : lists) Player::Play(*list);
  return true;
}

RenderTexture* Camera::KeptWindow() { return WindowPicture::Kept(); }

void Camera::PrepareAll() {
  for (auto& [depth, camera] : ByDepth())
    if (camera->Painter) Paint(*camera);
    else camera->Prepare(camera->Target.get());
  Drawing::TellVisible();
}

// ---- points ----

Int2 Camera::PixelSize() const { return Target ? Target->Size() : Screen::Size(); }

Matrix Camera::Projection(Int2 size) const {
  float aspect = Aspect > 0 ? Aspect : static_cast<float>(size.x) / static_cast<float>(size.y);
  return Orthographic ? Matrix::Orthographic(Size * aspect, Size, Near, Far)
                      : Matrix::Perspective(FieldOfView, aspect, Near, Far);
}

Vec3 Camera::WorldToViewport(Vec3 world) const {
  Vec3 local = Object().ToLocal(world), at = Projection(PixelSize()).Project(local);
  return {at.x * .5f + .5f, at.y * .5f + .5f, local.z};
}

Vec3 Camera::ViewportToWorld(Vec3 viewport) const {
  // What lies at the corner of the view at distance 1, or at any for a parallel one.
  Matrix projection = Projection(PixelSize());
  Vec2 edge{1 / projection.m[0], 1 / projection.m[5]};
  Vec2 at = (Vec2(viewport) * 2 - Vec2{1, 1}) * edge;
  if (!Orthographic) at *= viewport.z;
  return Object().ToWorld({at, viewport.z});
}

Vec3 Camera::WorldToScreen(Vec3 world) const {
  Vec3 at = WorldToViewport(world);
  return {at.x * static_cast<float>(PixelSize().x), at.y * static_cast<float>(PixelSize().y), at.z};
}

Vec3 Camera::ScreenToWorld(Vec3 screen) const {
  return ViewportToWorld(
      {screen.x / static_cast<float>(PixelSize().x), screen.y / static_cast<float>(PixelSize().y), screen.z});
}

engine::Ray Camera::RayThrough(Vec2 screen) const {
  Vec3 near = ScreenToWorld({screen, Near}), far = ScreenToWorld({screen, Near + 1});
  return {near, Normalized(far - near)};
}

bool Camera::PointOn(const Node& plane, Vec2 screen, Vec3& world) const {
  engine::Ray ray = RayThrough(screen);
  Vec3 normal = plane.DirectionToWorld({0, 0, 1});
  float towards = Dot(normal, ray.direction);
  if (std::abs(towards) < 1e-6f) return false;
  float distance = Dot(normal, plane.Position() - ray.origin) / towards;
  if (distance < 0) return false;
  world = ray.At(distance);
  return true;
}

REFLECT(Camera, Component, Orthographic, Size, FieldOfView, Near, Far, Aspect, Depth, Clear, Background, Layers)
REFLECT_ENUM(Camera::Clearing, Colors, DepthOnly, Nothing)

}  // namespace engine
