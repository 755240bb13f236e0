#include "engine/async/waits.h"
#include "engine/core/time.h"
#include "engine/motion/motion.h"
#include "engine/render/mesh_renderer.h"
#include "engine/ui/graphic.h"

// Animations of pictures that others have drawn frame by frame.
namespace ui {
namespace {

// Which part of its picture something shows: an image of the interface, or a thing in a room whose material is
// RoomMoving.
void ShowPart(const Component& beside, Rect part) {
  if (auto* image = beside.Get<RawImage>()) image->Part = part;
  else if (auto* thing = beside.Get<MeshRenderer>()) thing->Set("_Part", Vec4{part.x, part.y, part.width, part.height});
}

enum class AnimationPlayMode { Once = 0, Loop = 1, PingPong = 2 };
REFLECT_ENUM(AnimationPlayMode, Once, Loop, PingPong)

struct ImageAnimation : Component {
  std::vector<Asset<Sprite>> Sprites;
  float FramesPerSecond = 12;
  AnimationPlayMode Mode{};
  void OnEnable() override { Run(Play()); }
  void OnDisable() override { StopTasks(); }

private:
  Task<> Play() {
    int count = static_cast<int>(Sprites.size()), step = 1;
    for (int i = 0; count > 0 && FramesPerSecond > 0; i += step) {
      if (auto* image = Get<Image>()) image->Sprite = Sprites[i];
      co_await Delay(1 / FramesPerSecond);
      bool isLast = i + step < 0 || i + step >= count;
      if (!isLast) continue;
      if (Mode == AnimationPlayMode::Once || count == 1) co_return;
      if (Mode == AnimationPlayMode::Loop) i = -1;
      else step = -step;
    }
  }
};
REFLECT(ImageAnimation, Component, Sprites, FramesPerSecond, Mode)

// A picture with all frames in rows, from its upper left.
struct TextureAnimation : Component {
  int cols = 1, rows = 1;
  float fps = 12;
  void OnEnable() override { Run(Play()); }
  void OnDisable() override { StopTasks(); }

private:
  Task<> Play() {
    int across = std::max(cols, 1), down = std::max(rows, 1);
    Vec2 size{1.f / static_cast<float>(across), 1.f / static_cast<float>(down)};
    for (int i = 0; fps > 0; i = (i + 1) % (across * down)) {
      Vec2 frame{static_cast<float>(i % across), static_cast<float>(down - 1 - i / across)};
      ShowPart(*this, {frame.x * size.x, frame.y * size.y, size.x, size.y});
      co_await Delay(1 / fps);
    }
  }
};
REFLECT(TextureAnimation, Component, cols, rows, fps)

// A pattern that wanders on for ever.
struct TileTextureMaterialAnimator : Component {
  Vec2 speed{1, 0}, defaultOffset;  // in pictures a second
  void OnStart() override { offset = defaultOffset; }
  void OnUpdate() override {
    if (Motion::Rests(0)) return;
    offset += speed * Time::Delta();
    offset = {offset.x - std::floor(offset.x), offset.y - std::floor(offset.y)};
    auto* image = Get<RawImage>();
    Vec2 size = image ? image->Part.Size() : Vec2{1, 1};
    constexpr float Steps = 4096;  // in a picture: less can't be seen, and what hasn't moved isn't drawn anew
    ShowPart(*this, {std::floor(offset.x * Steps) / Steps, std::floor(offset.y * Steps) / Steps, size.x, size.y});
  }

private:
  Vec2 offset;
};
REFLECT(TileTextureMaterialAnimator, Component, speed, defaultOffset)

// Swings like what hangs on a string, when it is carried sideways.
struct ColorWobble : Component {
  float MaxWobble = .03f, WobbleSpeed = 1, Recovery = 1, MinAngle = -45, MaxAngle = 45;
  void OnEnable() override { lastPos = Object().Position().x; }
  void OnUpdate() override {
    float delta = Time::Delta(), at = Object().Position().x;
    if (delta <= 0) return;
    time += delta;
    wobble *= 1 - Clamp01(delta * Recovery);
    float swing = std::sin(WobbleSpeed * 2 * Pi * time) * wobble;
    Vec3 angles = Object().LocalRotation().ToEuler();
    Object().SetLocalRotation(Quat::Euler({angles.x, angles.y, Lerp(MinAngle, MaxAngle, (swing + 1) / 2)}));
    wobble += std::clamp((std::exchange(lastPos, at) - at) / delta * MaxWobble, -MaxWobble, MaxWobble);
  }

private:
  float lastPos = 0, wobble = 0, time = .5f;
};
REFLECT(ColorWobble, Component, MaxWobble, WobbleSpeed, Recovery, MinAngle, MaxAngle)

}  // namespace
}  // namespace ui
