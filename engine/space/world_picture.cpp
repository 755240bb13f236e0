#include "engine/space/world_picture.h"

#include "engine/assets/template.h"
#include "engine/audio/audio.h"
#include "engine/core/time.h"
#include "engine/render/drawing.h"
#include "engine/render/pass.h"
#include "engine/render/player.h"
#include "engine/scene/scene.h"

namespace engine {

REFLECT(WorldPicture, Component, Layers)
REFLECT(CameraMaterialPostEffect, Component, Material)
REFLECT(CameraWireframe, Component)

WorldPicture& WorldPicture::Find() {
  if (auto* found = Scene::First<WorldPicture>()) return *found;
  return *Instantiate(*LoadNow<Template>("Rooms/WorldCamera")->Root).Get<WorldPicture>();
}

void WorldPicture::OnStart() {
  auto add = [&](const char* name, int layers) {
    auto* camera = Object().AddChild(name).Add<Camera>();
    camera->SetEnabled(false);  // drawn from here
    camera->Layers = layers;
    return camera;
  };
  room = add("Room", Layers);
  people = add("People", 1 << PeopleLayer);
  people->Clear = Camera::Nothing;
  room->Background = {0, 0, 0, 1};
}

// A room that nobody sees isn't heard either.
void WorldPicture::OnUpdate() {
  if (auto* ears = Get<AudioListener>()) ears->SetEnabled(Time::Frame() <= wantedAt + 1);
}

void WorldPicture::Want() { wantedAt = Time::Frame(); }

// Dense screens need no smoother edges.
static int Smoothing() { return Screen::Size().y <= 1200 ? 2 : 1; }

void WorldPicture::Fit() {
  Int2 size = Screen::Size();
  if (frame && frame->Size() == size) return;
  coarse = RenderTexture::WithDepth(size);
  fine = next = shade = crowd = nullptr;
  for (auto* one : {&kept, &frame}) *one = std::make_shared<RenderTexture>(size, 0);
  effects = {};
  groups.clear();
  image = frame;
  step = 0;
}

DrawList& WorldPicture::Prepare(Camera& part, const Camera& eye, RenderTexture& target) {
  part.Orthographic = eye.Orthographic;
  part.Size = eye.Size;
  part.FieldOfView = eye.FieldOfView;
  part.Near = eye.Near;
  part.Far = eye.Far;
  part.Aspect = eye.Aspect;
  part.Wireframe = eye.Wireframe;
  return part.Prepare(&target);
}

void WorldPicture::Paint(Camera& eye) {
  if (!room || Time::Frame() > wantedAt + 1) return;
  Fit();
  if (!Player::IsOpen()) {  // who is in sight is known all the same
    Prepare(*room, eye, *coarse);
    Prepare(*people, eye, *kept);
    return;
  }
  bool roomChanged = DrawRoom(eye);
  bool changed = DrawPeople(eye, roomChanged);
  RunEffects(changed);
}

// Makes what is shown of what was drawn: sky, air, shade where things meet, lines around what can be bought.
void WorldPicture::Develop(const Camera& eye, const char* way, const std::shared_ptr<RenderTexture>& from,
                           RenderTexture& to, PixelRect part) {
  Material material = *LoadNow<Material>(way);  // a copy: the images go with it
  auto& place = eye.Object();
  float up = std::tan(eye.FieldOfView * ToRadians / 2);
  float aspect = static_cast<float>(to.Size().x) / static_cast<float>(to.Size().y);
  auto set = [&](const char* name, Vec3 v, float w) { material.Set(name, Vec4{v.x, v.y, v.z, w}); };
  set("_Eye", place.Position(), eye.Near);
  set("_Right", place.DirectionToWorld({1, 0, 0}) * (up * aspect), eye.Far);
  set("_Up", place.DirectionToWorld({0, 1, 0}) * up, 0);
  set("_Ahead", place.DirectionToWorld({0, 0, 1}), 0);
  material.Set("_Depth", from->Depth());
  material.Set("_Shade", std::shared_ptr<Texture>(shade));
  DrawOver(to, material, from, part);
}

// Cameras that come to rest may still move by a hair.
static bool IsSame(const Matrix& a, const Matrix& b) {
  return std::ranges::equal(a.m, b.m, [](float x, float y) { return std::abs(x - y) < .01f; });
}

bool WorldPicture::DrawRoom(const Camera& eye) {
  DrawList& list = Prepare(*room, eye, *coarse);
  if (Player::IsStale(list)) {
    // What hardly changes is seen once it is fine: the plain picture of all the room for that long would be a flash.
    // Whatever has come or gone is seen at once, as it may have been among the people until now.
    bool isLittle = IsKept() && !list.changed && IsSame(list.camera, seen) && Player::LastLoss() < list.played;
    fine = next = shade = nullptr;  // they show what it was
    depth = nullptr;
    Player::Play(list);
    if (!isLittle) Develop(eye, "RoomAir", coarse, *kept);
    step = 0;
    seen = list.camera;
    drawnAt = Time::Frame();
    return !isLittle;
  }
  if (IsKept()) return next && ShowNext();
  if (Time::Frame() < drawnAt + Patience) return false;
  if (step == 0) {
    Int2 size = frame->Size();
    fine = RenderTexture::WithDepth({size.x * Smoothing(), size.y * Smoothing()});
    depth = fine->Depth();
    for (auto* one : {&next, &shade}) *one = std::make_shared<RenderTexture>(size, 0);
  }
  int stage = step / Strips, strip = step++ % Strips;
  RenderTexture& to = *std::array{fine, shade, next}[stage];
  int low = to.Size().y * strip / Strips, high = to.Size().y * (strip + 1) / Strips;
  PixelRect part{0, low, to.Size().x, high - low};
  if (stage == 0) {
    DrawView usual = list;
    list.target = &to;
    list.size = to.Size();
    list.part = part;
    list.pixel *= static_cast<float>(usual.size.y) / static_cast<float>(to.Size().y);
    Player::Play(list);
    static_cast<DrawView&>(list) = usual;
  } else {
    Develop(eye, stage == 1 ? "RoomShade" : "RoomAirFine", fine, to, part);
  }
  if (step < Steps) return false;
  fine = shade = nullptr;  // together they are as large as all else
  Player::Release(*coarse);
  shown = 0;
  return ShowNext();
}

bool WorldPicture::ShowNext() {
  constexpr float Seconds = .25f;
  float part = Time::Delta() / (Seconds - shown);  // of what is still missing
  shown += Time::Delta();
  if (part >= 1) {
    kept = std::exchange(next, nullptr);
  } else {
    Material layer("Layer");
    layer.Set("_Opacity", part);
    DrawOver(*kept, layer, next);
  }
  return true;
}

// Room for the largest of them, in steps, so that it seldom changes.
static Int2 RoomFor(const std::vector<PixelRect>& parts, Int2 most) {
  constexpr int Step = 256;
  Int2 room;
  for (auto& part : parts) room = {std::max(room.x, part.width), std::max(room.y, part.height)};
  return {std::min(most.x, (room.x + Step) / Step * Step), std::min(most.y, (room.y + Step) / Step * Step)};
}

bool WorldPicture::DrawPeople(const Camera& eye, bool roomChanged) {
  static const auto plain = std::make_shared<Material>("Interface");
  DrawList& list = Prepare(*people, eye, *kept);
  if (!roomChanged && !Player::IsStale(list)) return false;
  int smoothing = IsKept() ? Smoothing() : 1;  // while the picture moves nobody sees how fine its edges are
  DrawView usual = list;
  list.size = {usual.size.x * smoothing, usual.size.y * smoothing};
  list.pixel /= static_cast<float>(smoothing);
  bool isNew = roomChanged || Player::LastLoss() > list.played || std::ranges::any_of(list.calls, [&](auto& call) {
                 return Player::HasChanged(*call.shader, list.played);
               });
  auto before = std::exchange(groups, {});
  if (isNew) before.clear();
  std::vector<PixelRect> covered, moved;
  for (auto part : Drawing::Covered(*people)) {
    int x = part.x / smoothing, y = part.y / smoothing;  // whole pixels: half of one would show who was there before
    int right = (part.x + part.width) / smoothing, top = (part.y + part.height) / smoothing;
    Group group{{x, y, right - x, top - y}, Drawing::StateOf(*people, part)};
    groups.push_back(group);
    covered.push_back({x * smoothing, y * smoothing, (right - x) * smoothing, (top - y) * smoothing});
    if (std::erase(before, group) == 0) moved.push_back(covered.back());
  }
  if (isNew) Player::Copy(*kept, *frame);
  for (auto& group : before) Player::Copy(*kept, *frame, group.place);

  Int2 room = RoomFor(covered, list.size);
  if (covered.empty()) crowd = nullptr;
  else if (!crowd || crowd->Size() != room) crowd = std::make_shared<RenderTexture>(room);
  list.played = NewChange();
  list.target = crowd.get();
  // One after the other in the same place: people stand far apart, and all between them would cost memory.
  for (auto& part : moved) {
    int left = std::min(part.x, list.size.x - room.x) / smoothing,
        low = std::min(part.y, list.size.y - room.y) / smoothing;
    Int2 corner{left * smoothing, low * smoothing};
    Player::Clear(*crowd, corner, IsKept() ? *depth : *coarse->Depth(), part);
    list.corner = {-corner.x, -corner.y};
    list.part = {part.x - corner.x, part.y - corner.y, part.width, part.height};
    Drawing::PlayPart(*people, part);
    PixelRect place{part.x / smoothing, part.y / smoothing, part.width / smoothing, part.height / smoothing};
    DrawOver(*frame, *plain, crowd, place, {left, low, room.x / smoothing, room.y / smoothing});
  }
  static_cast<DrawView&>(list) = usual;
  return true;
}

void WorldPicture::RunEffects(bool changed) {
  std::vector<std::uint32_t> versions;
  for (auto* effect : Object().GetAll<CameraMaterialPostEffect>())
    if (effect->IsActive() && effect->Material) versions.push_back(effect->Material->values.Version());
  if (std::exchange(effectVersions, versions) == versions && !changed) return;
  std::shared_ptr<Texture> from = frame;
  std::size_t turn = 0;
  for (auto* effect : Object().GetAll<CameraMaterialPostEffect>()) {
    if (!effect->IsActive() || !effect->Material) continue;
    auto& to = effects[turn++ % 2];
    if (!to) to = std::make_shared<RenderTexture>(frame->Size(), 0);
    DrawOver(*to, *effect->Material, from);
    from = to;
  }
  image = from;
}

}  // namespace engine
