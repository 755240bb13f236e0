/*
 * Checks rendering by its results: the tests build small scenes, draw them through a camera into
 * an image or the window, and compare pixels, counts of draw calls, logged errors and what
 * listeners were told. The fixture opens the window and the player once for the suite, while each
 * test gets a new scene, camera and 64 by 64 image. At draws the scene anew for each pixel asked
 * for, so a change to a box shows in the next call. Tests of the window use Camera::RenderAll
 * instead, where KeptWindow tells whether the last picture was kept and drawn over in part. Shader
 * globals, the screen size and the folder of kept programs are static and outlive a test.
 */
#include <GLES3/gl3.h>
#include <gtest/gtest.h>

#include <fstream>
#include <set>
#include <sstream>

#include "engine/core/testing.h"
#include "engine/core/time.h"
#include "engine/device/testing.h"
#include "engine/device/window.h"
#include "engine/render/camera.h"
#include "engine/render/canvas.h"
#include "engine/render/draw_list.h"
#include "engine/render/kept_programs.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/particles.h"
#include "engine/render/pass.h"
#include "engine/render/player.h"
#include "engine/scene/scene.h"

using namespace engine;

namespace {

// A rectangle of the interface, as simple as can be.
struct Box : Renderer {
  // Read in Build alone, as Picture is, so a change to either needs Rebuild. Color goes through
  // Refresh and needs none.
  Vec2 Size{1, 1};
  engine::Color Color;
  std::shared_ptr<Texture> Picture;
  // Counts the calls of Build, to prove that moving, tinting or masking a box leaves its geometry
  // as it was.
  int built = 0;

  void Refresh() override {
    // Lets a test see what becomes of a renderer whose Refresh fails: the error is logged and the
    // last good tint stays.
    if (Color.r < 0) throw std::runtime_error("no such colour");
    Tint(Color);
  }
  void Build(Geometry& geometry) override {
    ++built;
    geometry.texture = Picture;
    // The quad is centred on the node: Size {2, 2} at {2, 1} covers x from 1 to 3 and y from 0 to
    // 2.
    geometry.AddQuad(Size * -.5f, Size * .5f, {0, 0}, {1, 1});
  }
  // A later sibling covers an earlier one, whatever its depth. The sprites in the test of order
  // are sorted by depth instead.
  bool InTreeOrder() const override { return true; }
};

class Rendering : public testing::Test {
protected:
  static void SetUpTestSuite() {
    Window::Open("Test", {64, 64}, false);
    Player::Open();
  }
  static void TearDownTestSuite() {
    Player::Close();
    Window::Close();
  }
  void SetUp() override {
    Catalogue::Open("build/content");
    Node& eye = Scene::Root().AddChild("Camera");
    eye.SetPosition({0, 0, -50});
    camera = eye.Add<Camera>();
  }
  void TearDown() override {
    // Scene and Time are static, so without this the next test would start with these nodes and
    // this clock.
    Scene::Clear();
    Time::Reset();
  }
  // The scene owns the box. The reference is good until its node is destroyed or the scene is
  // cleared.
  static Box& Add(Vec2 at, Vec2 size, Color color, Node& parent = Scene::Root()) {
    Node& node = parent.AddChild("Box");
    node.SetLocalPosition(at);
    auto* box = node.Add<Box>();
    box->Size = size;
    box->Color = color;
    return *box;
  }
  // The world's point x, y, from -5 to 5.
  Color At(float x, float y) {
    camera->Render(*image);
    // Ten units of the world span 64 pixels, 6.4 each: x = 2 gives 7 * 6.4 = 44.8, so pixel 44. A
    // coordinate of 5 would give 64, one past the last pixel.
    return image->Pixel(static_cast<int>((x + 5) * 6.4f), static_cast<int>((y + 5) * 6.4f));
  }
  std::size_t Calls() { return camera->Prepare(image.get()).calls.size(); }
  // Belongs to the scene and goes with it, so SetUp sets it anew for each test.
  Camera* camera = nullptr;
  std::shared_ptr<RenderTexture> image = std::make_shared<RenderTexture>(Int2{64, 64});
};

std::shared_ptr<Texture> Plain(Color color, Int2 size = {4, 4}) {
  std::vector<std::uint8_t> pixels;
  // Nothing clamps here, so the parts have to lie from 0 to 1. The cast cuts off: .5 becomes 127.
  for (int i = 0; i < size.x * size.y; ++i)
    for (float part : {color.r, color.g, color.b, color.a}) pixels.push_back(static_cast<std::uint8_t>(part * 255));
  return std::make_shared<Texture>(size, Texture::Color, pixels);
}

constexpr Color Red{1, 0, 0, 1}, Green{0, 1, 0, 1}, Blue{0, 0, 1, 1}, Black{0, 0, 0, 1};

}  // namespace

TEST_F(Rendering, SmallChangesOfTheWindowDrawOnlyTheirOwnPart) {
  Screen::SetSize({64, 64});
  Add({0, 0}, {9, 9}, {1, 1, 1, 1});
  Box& clock = Add({-3, 3}, {1, 1}, {1, 0, 0, 1});
  Box& hand = Add({-3, 3.4f}, {2, .5f}, {0, 0, 1, .5f});  // over it
  Box& wide = Add({0, -3}, {8, 3}, {0, 1, 0, 1});
  // A second camera, since drawing the first one into an image would make the window begin anew
  // and spoil the next step. It is inactive so that RenderAll passes it over.
  auto& whole = *Instantiate(camera->Object()).Get<Camera>();  // draws all of it, for comparison
  whole.Object().SetActive(false);
  EXPECT_TRUE(Camera::RenderAll());
  EXPECT_FALSE(Camera::RenderAll());
  // The steps run in this order on one scene, each starting from what the last one left. The one
  // that destroys the hand has to be the last to use it.
  const std::function<void()> little[] = {
      [&] { clock.Color = {0, 1, 0, 1}; },
      [&] { clock.Object().SetLocalPosition({-2, 2}); },  // leaves nothing behind
      [&] {
        clock.Size = {.5f, 2};
        clock.Rebuild();
      },
      [&] {
        clock.Picture = Plain({1, 1, 0, 1});
        clock.Rebuild();
      },
      [&] { hand.Object().SetActive(false); },
      [&] { hand.Object().SetActive(true); },
      [&] { clock.Object().SetSiblingIndex(wide.Object().SiblingIndex()); },  // now it lies over its hand
      [&] { Add({3, 3}, {1, 1}, {0, 1, 1, .5f}); },
      [&] {
        hand.Object().DestroyNow();
        Add({3, 2.5f}, {1, 1}, {1, 0, 1, .5f});
      },
  };
  for (std::size_t i = 0; i < std::size(little); ++i) {
    little[i]();
    EXPECT_TRUE(Camera::RenderAll());
    // Without a kept window there was no partial drawing to compare, so the test stops here rather
    // than follow a null pointer.
    ASSERT_TRUE(Camera::KeptWindow()) << i;
    whole.Render(*image);
    EXPECT_TRUE(Camera::KeptWindow()->Pixels() == image->Pixels()) << i;
  }

  camera->Render(*image);  // the window begins anew after it
  EXPECT_TRUE(Camera::RenderAll());
  wide.Color = {1, 0, 0, 1};
  // Centred at y = -3 and 16 high, it reaches from -11 to 5 and covers the whole view, so nothing
  // is left worth keeping.
  wide.Size = {10, 16};
  wide.Rebuild();
  EXPECT_TRUE(Camera::RenderAll());
  EXPECT_FALSE(Camera::KeptWindow());
}

TEST_F(Rendering, WhatRestsAroundSomethingThatMovesIsKept) {
  Screen::SetSize({64, 64});
  Box& wall = Add({0, 0}, {10, 10}, {.5f, .5f, 1, 1});
  Box& board = Add({0, 0}, {9, 9}, {1, .5f, 0, .5f});
  Add({2, 2}, {9, 5}, {0, 1, 0, .5f});  // panels above it
  Box& panel = Add({-3, -3}, {2, 2}, {1, 1, 0, 1});
  // Copies the window's pixels before it draws the camera into the image, because that drawing
  // makes the window begin anew. It is false, too, when no window was kept.
  auto isSame = [&] {
    Camera::RenderAll();
    auto* kept = Camera::KeptWindow();
    if (!kept) return false;
    auto window = kept->Pixels();
    camera->Render(*image);
    auto whole = image->Pixels();
    for (std::size_t i = 0; i < whole.size(); ++i)
      if (std::abs(window[i] - whole[i]) > 1) return false;  // they are rounded once more
    return true;
  };
  Camera::RenderAll();
  // Several frames in which only the board moves, from x = 0 to 1.5, give the renderer the chance
  // to keep the rest apart.
  for (int i = 0; i < 6; ++i) {
    board.Object().SetLocalPosition({static_cast<float>(i) * .3f, 0});
    Camera::RenderAll();
  }
  // A place the board has not been in before, so the picture has to be put together from what
  // rests and what moves.
  board.Object().SetLocalPosition({-1, 1});
  EXPECT_TRUE(isSame());
  panel.Color = {1, 0, 0, 1};
  board.Object().SetLocalPosition({-1, .5f});
  // A change in what rested may be answered by drawing all anew or by a right partial picture.
  // Both pass.
  EXPECT_TRUE(isSame() || !Camera::KeptWindow()) << "what rested has changed";
  wall.Color = {0, 0, 0, 1};
  panel.Color = {1, 1, 1, 1};
  // The same run again, now with a new wall and panel: what was kept from before must not come
  // back.
  for (int i = 0; i < 6; ++i) {
    board.Object().SetLocalPosition({static_cast<float>(i) * .3f, 0});
    Camera::RenderAll();
  }
  board.Object().SetLocalPosition({-2, 0});
  EXPECT_TRUE(isSame());
}

TEST_F(Rendering, APictureThatChangesInPartsDrawsTheseAnew) {
  Screen::SetSize({64, 64});
  auto room = std::make_shared<RenderTexture>(Int2{64, 64}, 0);
  auto plain = std::make_shared<Material>("Interface");
  DrawOver(*room, *plain, Plain(Blue));
  // It fills the view, so a pixel of the room falls on the same pixel of the window.
  Box& view = Add({0, 0}, {10, 10}, {1, 1, 1, 1});
  view.Picture = room;
  view.Material = std::make_shared<Material>("RoomImage");
  // Covers x and y from -2.9 to -2.5, about pixels 14 and 15, inside the red part drawn later.
  Add({-2.7f, -2.7f}, {.4f, .4f}, {0, 0, 0, .5f});  // above it
  Camera::RenderAll();
  Camera::RenderAll();
  // The parts are corner, then size: this one covers pixels 8 to 15 both ways, the next one x from
  // 40 to 47 and y from 40 to 55.
  DrawOver(*room, *plain, Plain(Red), {8, 8, 8, 8});
  DrawOver(*room, *plain, Plain(Green), {40, 40, 8, 16});
  Camera::RenderAll();
  ASSERT_TRUE(Camera::KeptWindow());
  EXPECT_EQ(Camera::KeptWindow()->Pixel(10, 10), Red);
  EXPECT_EQ(Camera::KeptWindow()->Pixel(42, 54), Green);
  // Half black over the new red. The box above did not change itself but has to be drawn again
  // where the picture below it did.
  EXPECT_NEAR(Camera::KeptWindow()->Pixel(14, 14).r, .5f, .01f);
  EXPECT_EQ(Camera::KeptWindow()->Pixel(30, 30), Blue);
  DrawOver(*room, *plain, Plain(Black));
  Camera::RenderAll();
  EXPECT_FALSE(Camera::KeptWindow()) << "all of it has changed";
}

TEST_F(Rendering, ShowsWhatIsWhereItIsInItsColour) {
  auto& box = Add({2, 1}, {2, 2}, Red);
  EXPECT_EQ(At(2, 1), Red);
  EXPECT_EQ(At(0, 0), Black);
  box.Object().SetPosition({-2, -1, 0});
  box.Color = Green;
  EXPECT_EQ(At(-2, -1), Green);
  EXPECT_EQ(At(2, 1), Black);
  // Still the first geometry, though the box has moved and changed its colour.
  EXPECT_EQ(box.built, 1);
  box.Color = Green.WithAlpha(1.6f);  // such values occur
  EXPECT_EQ(At(-2, -1), Green);
  box.Color.r = -1;
  ExpectLog("Box: Box.Refresh: no such colour");
  EXPECT_EQ(At(-2, -1), Green) << "as it was";
  box.Object().SetActive(false);
  EXPECT_EQ(At(-2, -1), Black);
}

TEST_F(Rendering, OrderOfCanvasThenOwnOrderThenTreeThenDepth) {
  // Each next one covers all before.
  auto add = [&](Color color, Node& parent = Scene::Root()) -> Box& { return Add({}, {4, 4}, color, parent); };
  Node& above = Scene::Root().AddChild("Canvas");
  auto* canvas = above.Add<CanvasOrder>();
  Node& nested = above.AddChild("Nested");
  // An Order inside another canvas counts for nothing by itself. If it did, blue would cover red
  // and green in the first check.
  nested.Add<CanvasOrder>()->Order = 99;  // has no say: it does not set its own
  auto& inCanvas = add(Blue, nested);
  add(Red);
  add(Green);
  EXPECT_EQ(At(0, 0), Green);
  canvas->Order = 1;
  EXPECT_EQ(At(0, 0), Blue);
  canvas->Order = 0;
  inCanvas.Order = 1;
  EXPECT_EQ(At(0, 0), Blue);
  inCanvas.Order = 0;

  auto sprite = [&](Color color, float z) {
    Node& node = Scene::Root().AddChild("Sprite");
    // First in the tree would put it below all the boxes, so that it shows on top cannot come from
    // the tree.
    node.SetSiblingIndex(0);
    // The camera stands at z = -50 and looks towards greater z. Blue at -1 is 49 away and green at
    // 1 is 51, so blue covers green though it was added earlier.
    node.SetPosition({0, 0, z});
    auto* sprite = node.Add<SpriteRenderer>();
    sprite->Sprite = std::make_shared<Sprite>(Sprite{.Texture = Plain({}), .Place = {0, 0, 4, 4}});
    sprite->Size = {1, 1};
    sprite->Color = color;
  };
  sprite(Red, 5);  // far away, and yet above the graphics
  EXPECT_EQ(At(0, 0), Red);
  sprite(Blue, -1);
  sprite(Green, 1);
  EXPECT_EQ(At(0, 0), Blue);
}

TEST_F(Rendering, MasksCutAndNestedOnesIntersect) {
  auto mask = [](Node& parent, Vec2 at, Vec2 size) -> Node& {
    Node& node = parent.AddChild("Mask");
    node.SetRectAnchors({.Position = at, .Size = size});
    node.Add<ClipArea>();
    return node;
  };
  Node& outer = mask(Scene::Root(), {-1, 0}, {4, 4});
  // Placed relative to the outer one, its centre is at x = 1. Outer covers -3 to 1 and inner -1 to
  // 3, which leaves -1 to 1: 0 is seen, -2 and 2 are cut.
  Node& inner = mask(outer, {2, 0}, {4, 4});
  auto& box = Add({}, {9, 9}, Red, inner);
  EXPECT_EQ(At(-2, 0), Black);
  EXPECT_EQ(At(0, 0), Red);
  EXPECT_EQ(At(2, 0), Black);
  EXPECT_EQ(At(0, 3), Black);
  // Both masks move by 2 as the inner one is a child: -1 to 3 and 1 to 5 now share 1 to 3, and 2
  // is seen.
  outer.SetPosition({1, 0, 0});
  EXPECT_EQ(At(2, 0), Red);
  EXPECT_EQ(box.built, 1);
  // Softens the lower edge over 2 units. The mask ends at y = -2, so y = -1 is halfway and shows
  // half the red, while y = 1 keeps it all.
  inner.Get<ClipArea>()->Soft = {0, 2, 0, 0};
  EXPECT_EQ(At(2, 1), Red);
  EXPECT_NEAR(At(2, -1).r, .5f, .05f);
  outer.DestroyNow();
  EXPECT_EQ(At(0, 0), Black);
}

TEST_F(Rendering, BarsFillWhatTheWindowHasBesideThePicture) {
  Int2 before = Screen::Size();
  // The picture takes rows 8 to 55 of the 64, which leaves bars of 8 rows below and above it.
  Screen::SetSize({64, 48}, {0, 8});
  camera->Background = {0, 1, 0, 1};
  auto& box = Add({}, {1, 1}, {1, 0, 0, 1});
  auto green = [](int y) {
    std::array<unsigned char, 4> pixel{};
    // Framebuffer 0 is the window's own, the place where the bars can be seen. Of what is drawn,
    // the background alone has green in it, so that part tells picture from bar.
    glBindFramebuffer(GL_READ_FRAMEBUFFER, 0);
    glReadPixels(1, y, 1, 1, GL_RGBA, GL_UNSIGNED_BYTE, pixel.data());
    return pixel[1];
  };
  for (float blue : {0.f, .5f, 1.f}) {  // all is drawn, then only what has changed
    box.Color.b = blue;
    Time::Advance(.1f);
    Camera::RenderAll();
    for (int inside : {8, 55}) EXPECT_EQ(green(inside), 255) << inside;
    for (int bar : {0, 7, 56, 63}) EXPECT_EQ(green(bar), 0) << bar;
  }
  Screen::SetSize(before);
}

TEST_F(Rendering, AFullScreenTakesAHandfulOfDrawCalls) {
  std::vector<std::shared_ptr<Texture>> pages{Plain(Red), Plain(Green), Plain(Blue)};
  // The pictures take turns, so one call for each run of the same texture would make 300 calls. An
  // empty Color tints with white and shows the picture as it is.
  for (int i = 0; i < 300; ++i) Add({i * .02f - 3, 0}, {1, 1}, {}).Picture = pages[i % 3];
  auto glyphs = std::make_shared<Texture>(Int2{8, 8}, Texture::Distance);
  for (int i = 0; i < 100; ++i) Add({0, i * .02f}, {1, 1}, {}).Picture = glyphs;
  Node& list = Scene::Root().AddChild("List");
  list.SetRectAnchors({.Size = {6, 6}});
  list.Add<ClipArea>();
  // Every second box brings a texture of its own, ten in all, and these have to share calls as
  // well.
  for (int i = 0; i < 20; ++i) Add({0, i * .1f}, {1, 1}, {}, list).Picture = i % 2 ? pages[0] : Plain(Blue);
  EXPECT_LE(Calls(), 6u);
  // The last of the 300 is centred at 2.98 and reaches from 2.48 to 3.48. It has page 299 % 3 = 2,
  // blue, and must still cover the others once they are joined.
  EXPECT_EQ(At(2.7f, 0), Blue);

  auto before = Calls();
  // This box can't share a call with those before it, nor the plain one after it with this one,
  // hence two more.
  Add({}, {1, 1}, {}).Set("_StencilPass", 2.f);
  Add({}, {1, 1}, {});
  EXPECT_EQ(Calls(), before + 2);
}

TEST_F(Rendering, HighlightedThingsShineThroughTheFadeScreen) {
  auto& lit = Add({-1, 0}, {2, 2}, Red);
  Add({1, 0}, {2, 2}, Red);
  Add({}, {10, 10}, Black).Material = std::make_shared<Material>("UI/FadeScreen");
  EXPECT_EQ(At(-1, 0), Black);
  // The fade screen leaves out what carries this mark, although it is drawn later and covers the
  // box.
  lit.Set("_StencilPass", 2.f);
  EXPECT_EQ(At(-1, 0), Red);
  EXPECT_EQ(At(1, 0), Black);
  lit.Set("_StencilPass", 0.f);
  EXPECT_EQ(At(-1, 0), Black);
}

TEST_F(Rendering, ValuesOfARendererStandOverThoseOfItsMaterial) {
  auto shader = Shader::Parse("Test", "test.glsl", R"(
#value float _Red 0.2
#value color _More 0 0 0 0
#value vec2 _Two
#global float _Blue
#keyword BRIGHT
#fragment
vec4 Fragment() {
#ifdef BRIGHT
  return vec4(1.0);
#endif
  return vec4(_Red + _More.r, _Two.y, _Blue, 1.0);
})");
  auto material = std::make_shared<Material>(shader);
  auto& a = Add({-1, 0}, {2, 2}, {});
  auto& b = Add({1, 0}, {2, 2}, {});
  a.Material = b.Material = material;
  // Neither the material nor the box has set it, so the shader's own default of 0.2 holds.
  EXPECT_NEAR(At(-1, 0).r, .2f, .01f);
  material->Set("_Red", .4f);
  b.Set("_Red", 1.f);
  b.Set("_Two", Vec4{0, 1});
  EXPECT_NEAR(At(-1, 0).r, .4f, .01f);
  // Red is the box's own 1 over the material's .4, green is the y of _Two, and blue is the global,
  // still 0.
  EXPECT_EQ(At(1, 0), Color(1, 1, 0, 1));
  EXPECT_EQ(a.Value("_Red").x, .4f);
  auto own = Plain(Red), shared = Plain(Green);
  material->Set("_SecondTex", shared);
  b.Set("_SecondTex", own);
  EXPECT_EQ(a.TextureValue("_SecondTex"), shared);
  EXPECT_EQ(b.TextureValue("_SecondTex"), own);
  EXPECT_EQ(b.Value("_Red").x, 1);
  // Values of their own don't part the two boxes: they share a material and go out in one call.
  EXPECT_EQ(Calls(), 1u);
  Globals::Set("_Blue", 1.f);
  EXPECT_EQ(At(1, 0), Color::White());
  // With this back at 0 the left box would be a dark red, so the white that follows can only come
  // from the keyword. Globals outlast the test, too, which is why the keyword is taken back at the
  // end.
  Globals::Set("_Blue", 0.f);
  Globals::SetKeyword("BRIGHT", true);
  EXPECT_EQ(At(-1, 0), Color::White());
  Globals::SetKeyword("BRIGHT", false);
}

TEST_F(Rendering, ABrokenShaderIsNamedWithItsLineAndReplaced) {
  // An unknown type is found by Parse itself. The faulty GLSL below passes Parse and shows up when
  // it is first drawn.
  EXPECT_THROW(Shader::Parse("Test", "test.glsl", "#value colour _Red\n#fragment\n"), std::runtime_error);
  Add({}, {2, 2}, Red).Material = std::make_shared<Material>(
      Shader::Parse("Test", "test.glsl", "#value float _X\n#fragment\n\nvec4 Fragment() {\n  return nothing;\n}\n"));
  ExpectLog("test.glsl:5:");
  EXPECT_EQ(At(0, 0), Red);
  static int times = 0;  // each is logged once
  // When the tests are repeated in one process, a name already logged would stay silent and the
  // expected message would be missing.
  std::string nowhere = "Nowhere" + std::to_string(++times);
  ExpectLog("There is no shader " + nowhere);
  Add({3, 0}, {2, 2}, Green).Material = std::make_shared<Material>(nowhere);
  EXPECT_EQ(At(3, 0), Green);
}

TEST_F(Rendering, TranslatedShadersServeTheNextRun) {
  TempFolder folder;
  KeptPrograms::Open(folder.path);
  Box& box = Add({}, {2, 2}, Red);
  auto shown = [&](const std::string& color) {  // read anew, as by the next run
    box.Material = std::make_shared<Material>(
        Shader::Parse("Kept", "kept.glsl", "#fragment\nvec4 Fragment() { return vec4(" + color + ", 1.0); }\n"));
    return At(0, 0);
  };
  // Gives the first file it hasn't given before, or an empty path when there is none. The set
  // lives in the lambda from call to call, so it finds green's file first and then blue's.
  auto newest = [&, known = std::set<std::filesystem::path>()]() mutable {
    for (auto& file : std::filesystem::directory_iterator(folder.path))
      if (known.insert(file.path()).second) return file.path();
    return std::filesystem::path();
  };
  EXPECT_EQ(shown("0.0, 1.0, 0.0"), Green);
  auto green = newest();
  EXPECT_EQ(shown("0.0, 0.0, 1.0"), Blue);
  auto blue = newest();
  if (green.empty()) GTEST_SKIP() << "this driver gives no programs away";

  std::stringstream text;
  text << std::ifstream(green).rdbuf();
  // A file is a head that ends with a zero byte, then the program. The head keeps that byte, and
  // the program is taken from just after it.
  auto head = text.str().substr(0, text.str().find('\0') + 1);
  text.str("");
  text << std::ifstream(blue).rdbuf();
  auto program = text.str().substr(text.str().find('\0') + 1);
  // Blue's program under green's head: if green's source now shows blue, the program came from the
  // file and not from a translation.
  std::ofstream(green) << head << program;
  EXPECT_EQ(shown("0.0, 1.0, 0.0"), Blue) << "it isn't translated again";
  std::ofstream(green) << head << program.substr(0, 50);
  EXPECT_EQ(shown("0.0, 1.0, 0.0"), Green) << "a damaged one is";
  // The line in front changes the head, so the file no longer fits and the source is translated
  // after all. Blue here would mean that the head was ignored.
  std::ofstream(green) << "Another driver\n" << head << program;
  EXPECT_EQ(shown("0.0, 1.0, 0.0"), Green);
  KeptPrograms::Open({});
}

TEST_F(Rendering, AMeshHasAMaterialForEachPart) {
  auto mesh = std::make_shared<Mesh>();
  mesh->AddQuad({-2, -1}, {0, 1}, {}, {}, PackColor(Red));
  // The second part starts at index 6, after the two triangles of the first quad.
  mesh->parts.push_back(6);
  mesh->AddQuad({0, -1}, {2, 1}, {}, {}, PackColor(Green));
  auto* renderer = Scene::Root().AddChild("Mesh").Add<MeshRenderer>();
  renderer->Mesh = mesh;
  EXPECT_EQ(renderer->WorldBounds().Size(), Vec3(4, 2, 0));
  auto white =
      std::make_shared<Material>(Shader::Parse("White", "", "#fragment\nvec4 Fragment() { return vec4(1.0); }"));
  // A part without a material is not drawn, while the parts after it keep theirs.
  renderer->Materials = {nullptr, white};
  EXPECT_EQ(At(-1, 0), Black);
  EXPECT_EQ(At(1, 0), Color::White());
  renderer->Materials = {Material::Plain(), white};
  EXPECT_EQ(At(-1, 0), Red);
  // Corners 0 and 1 are the left ones, so the red quad now reaches from -4 to 0. Whoever edits a
  // mesh in place has to call Changed for it to be seen.
  mesh->vertices[0].position.x = mesh->vertices[1].position.x = -4;
  mesh->Changed();
  EXPECT_EQ(At(-3, 0), Red);
  // The mesh grows from 8 to 88 corners, more than it had when it was first drawn. The new
  // triangles follow index 6 and so belong to the white part.
  for (int i = 0; i < 20; ++i) mesh->AddQuad({3, -1}, {4, 1}, {}, {});
  mesh->Changed();
  EXPECT_EQ(renderer->WorldBounds().max, Vec3(4, 1, 0));  // asked before it is drawn
  EXPECT_EQ(At(3.5f, 0), Color::White());
  // There are 88 corners, so 999 points at none. The mesh is then refused with a message.
  mesh->triangles[0] = 999;
  mesh->Changed();
  ExpectLog("a triangle without corners");
  EXPECT_EQ(At(-3, 0), Black);
}

TEST_F(Rendering, TexturesAreReadAndChangedAndSurviveAsPng) {
  auto texture =
      std::make_shared<Texture>(Int2{2, 2}, Texture::Color,
                                std::vector<std::uint8_t>{255, 0, 0, 255, 0, 255, 0, 255, 0, 0, 255, 255, 0, 0, 0, 0});
  Add({}, {8, 8}, {}).Picture = texture;
  // The first row of pixels is the lowest: red lies bottom left, green bottom right and blue top
  // left.
  EXPECT_EQ(At(-3, -3), Red);
  EXPECT_EQ(At(3, -3), Green);
  EXPECT_EQ(At(-3, 3), Blue);
  EXPECT_EQ(texture->Pixel(1, 0), Green);  // read back: it lies only on the card
  const std::uint8_t blue[] = {0, 0, 255, 255};
  texture->SetPixels({1, 0}, {1, 1}, blue);
  EXPECT_EQ(At(3, -3), Blue);
  EXPECT_EQ(At(-3, -3), Red);
  EXPECT_THROW(texture->SetPixels({2, 0}, {1, 1}, blue), std::out_of_range);

  std::string png = texture->ToPng();
  auto copy = Texture::FromImage({reinterpret_cast<const std::uint8_t*>(png.data()), png.size()});
  ASSERT_TRUE(copy);
  EXPECT_EQ(copy->Pixels(), texture->Pixels());
  EXPECT_FALSE(Texture::FromImage({}));

  std::vector<std::uint8_t> chess(32 * 32 * 4, 255);  // seen from afar it is grey
  // Adding the row shifts the pattern by one from row to row. With i alone, 32 being even, it
  // would be stripes.
  for (int i = 0; i < 32 * 32; ++i)
    if ((i + i / 32) % 2)
      for (int c : {0, 1, 2}) chess[i * 4 + c] = 0;
  auto board = std::make_shared<Texture>(Int2{32, 32}, Texture::Color, chess);
  board->Mipmaps = 2;
  // Its 32 pixels fall on about 6.4 of the image, five to one. Without smaller copies to read
  // from, single black or white ones would be picked instead of their mean.
  Add({}, {1, 1}, {}).Picture = board;
  EXPECT_NEAR(At(0, 0).r, .5f, .01f);

  RenderTexture small({1, 1});
  small.CopyFrom(*Plain(Green, {8, 8}));
  EXPECT_EQ(small.Pixel(0, 0), Green);
}

TEST_F(Rendering, PointsOfTheScreenAndTheWorld) {
  auto *room = Scene::Root().AddChild("Room").Add<Camera>(), *preview = Scene::Root().AddChild("Preview").Add<Camera>();
  room->Depth = -1;
  preview->Depth = 1;
  preview->Target = image;
  // The preview has the greater Depth but draws into an image, and the room lies lower, so neither
  // is the main one.
  EXPECT_EQ(Camera::Main(), camera);
  Screen::SetSize({200, 100});
  // The view is 10 high, and at 200 by 100 it is 20 wide, so {10, 5} is the top right corner. The
  // third number is the distance from the camera: 0 - (-50) = 50.
  EXPECT_EQ(camera->WorldToScreen({10, 5, 0}), Vec3(200, 100, 50));
  EXPECT_EQ(camera->ScreenToWorld({0, 0, 50}), Vec3(-10, -5, 0));
  camera->Orthographic = false;
  camera->FieldOfView = 90;
  camera->Object().SetPosition({1, 0, -10});
  camera->Object().SetRotation(Quat::Euler({0, 30, 0}));
  Vec3 world{2, 3, 4}, back = camera->ScreenToWorld(camera->WorldToScreen(world));
  EXPECT_LT(Distance(world, back), 1e-4f);
  Ray ray = camera->RayThrough(camera->WorldToScreen(world));
  // At takes a distance in units of the world, which holds only while the ray's direction has
  // length 1.
  EXPECT_LT(Distance(ray.At(Distance(ray.origin, world)), world), 1e-3f);
  Node plane("Plane");
  Vec3 hit;
  EXPECT_TRUE(camera->PointOn(plane, {100, 50}, hit));
  EXPECT_NEAR(hit.z, 0, 1e-4f);
  Screen::SetSize({1920, 1080});
}

TEST_F(Rendering, TellsWhoComesIntoView) {
  // Static because the methods of a local class can't reach the test's own variables. It is
  // cleared below in case the test is repeated.
  static std::string said;
  struct Listener : Component {
    void OnVisible() override { said += "on "; }
    void OnInvisible() override { said += "off "; }
  };
  said.clear();
  auto& box = Add({}, {1, 1}, Red);
  box.Object().Add<Listener>();
  auto frame = [&] {
    Time::Advance(.01f);
    Camera::RenderAll(image.get());
  };
  frame();
  // A second frame without a change must not tell it again.
  frame();
  EXPECT_EQ(said, "on ");
  EXPECT_TRUE(box.IsVisible());
  box.Object().SetPosition({20, 0, 0});
  frame();
  frame();
  EXPECT_EQ(said, "on off ");
  EXPECT_FALSE(box.IsVisible());
  box.Object().SetPosition({});
  frame();
  box.Object().DestroyNow();
  frame();
  // Destroyed while in view, it is not told "off".
  EXPECT_EQ(said, "on off on ");
}

TEST_F(Rendering, ParticlesAreBornAfterActivationAndKeepTheirSlots) {
  Node& node = Scene::Root().AddChild("Effect");
  auto* particles = node.Add<Particles>();
  particles->Bursts = {{}};
  particles->Speed = {0, 0};
  particles->Lifetime = {1, 1};
  EXPECT_TRUE(particles->IsPlaying());
  // Being active is not enough: the burst comes with the first step, so its count can still be set
  // after activation.
  EXPECT_TRUE(std::ranges::none_of(particles->Live(), &Particle::Alive));
  particles->SetBurstCount(3);
  auto step = [](float seconds) {
    Time::Advance(seconds);
    Particles::StepAll();
  };
  step(.01f);
  EXPECT_EQ(std::ranges::count_if(particles->Live(), &Particle::Alive), 3);
  // Live holds the slots, dead ones too. With no speed, the particle stays where it is put, which
  // shows that the next step neither moves it to another slot nor writes over it.
  particles->Live()[1].Position = {2, 0, 0};
  step(.01f);
  EXPECT_EQ(particles->Live()[1].Position, Vec3(2, 0, 0));
  particles->Size = {1, 1};
  particles->StartColor = Red;
  node.SetPosition({-2, 0, 0});
  particles->Emit(1);
  EXPECT_EQ(At(-2, 0), Red);
  particles->DestroyWhenDone = true;
  Ref<Node> effect = node;
  auto* sparks = node.AddChild("Sparks").Add<Particles>();
  sparks->Rate = 10;
  sparks->Duration = 2;
  // After 1.5 seconds the effect's own particles, which live for 1, are gone, but the sparks below
  // go on for 2. DestroyWhenDone has to wait for them.
  for (int i = 0; i < 15; ++i) step(.1f);
  Scene::EndFrame();
  EXPECT_TRUE(effect) << "some below still fly";
  for (int i = 0; i < 20; ++i) step(.1f);
  // The node goes at the end of a frame, not within the step, and the Ref then turns false.
  Scene::EndFrame();
  EXPECT_FALSE(effect);
}
