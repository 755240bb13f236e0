#include "engine/core/testing.h"
#include "engine/core/time.h"
#include "engine/render/camera.h"
#include "engine/render/canvas.h"
#include "engine/render/draw_list.h"
#include "engine/render/headless.h"
#include "engine/render/player.h"
#include "engine/scene/scene.h"

using namespace engine;

namespace {

// A rectangle of the interface, as simple as can be.
struct Box : Renderer {
  Vec2 Size{1, 1};
  engine::Color Color;
  std::shared_ptr<Texture> Picture;
  int built = 0;

  void Refresh() override { Tint(Color); }
  void Build(Geometry& geometry) override {
    ++built;
    geometry.texture = Picture;
    geometry.AddQuad(Size * -.5f, Size * .5f, {0, 0}, {1, 1});
  }
  bool InTreeOrder() const override { return true; }
};

class Rendering : public testing::Test {
protected:
  void SetUp() override {
    if (!OpenHeadless()) GTEST_SKIP() << "there is no OpenGL";
    Node& eye = Scene::Root().AddChild("Camera");
    eye.SetPosition({0, 0, -50});
    camera = eye.Add<Camera>();
  }
  void TearDown() override {
    Scene::Clear();
    Time::Reset();
  }
  static Box& Add(Vec2 at, Vec2 size, Color color, Node& parent = Scene::Root()) {
    Node& node = parent.AddChild("Box");
    node.SetLocalPosition(at);
    auto* box = node.Add<Box>();
    box->Size = size, box->Color = color;
    return *box;
  }
  // The world's point x, y, from -5 to 5.
  Color At(float x, float y) {
    camera->Render(*image);
    return image->Pixel(static_cast<int>((x + 5) * 6.4f), static_cast<int>((y + 5) * 6.4f));
  }
  Camera* camera = nullptr;
  std::shared_ptr<RenderTexture> image = std::make_shared<RenderTexture>(Int2{64, 64});
};

constexpr Color Red{1, 0, 0, 1}, Green{0, 1, 0, 1}, Blue{0, 0, 1, 1}, Black{0, 0, 0, 1};

}  // namespace

TEST_F(Rendering, ShowsWhatIsWhereItIsInItsColour) {
  auto& box = Add({2, 1}, {2, 2}, Red);
  EXPECT_EQ(At(2, 1), Red);
  EXPECT_EQ(At(0, 0), Black);
  box.Object().SetPosition({-2, -1, 0});
  box.Color = Green;
  EXPECT_EQ(At(-2, -1), Green);
  EXPECT_EQ(At(2, 1), Black);
  EXPECT_EQ(box.built, 1);
}
