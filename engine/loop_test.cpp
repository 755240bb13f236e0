/*
 * Checks through Loop::Step that a frame is drawn when something on the screen has changed, and
 * that drawing stops again afterwards. A small scene is built for a test, and DrawnOf steps it and
 * counts the frames that gave a new picture. The first test makes one change after another to the
 * same scene, the second makes changes that cannot be seen.
 */
#include "engine/loop.h"

#include <gtest/gtest.h>

#include "engine/assets/catalogue.h"
#include "engine/core/time.h"
#include "engine/device/window.h"
#include "engine/render/camera.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/player.h"
#include "engine/scene/scene.h"
#include "engine/ui/canvas.h"
#include "engine/ui/graphic.h"
#include "engine/ui/text.h"

using namespace engine;

namespace {

// 64 bytes are 4 × 4 pixels of four channels. All of them get `shade`, the alpha too, so
// Plain(200) is slightly transparent.
std::shared_ptr<Texture> Plain(std::uint8_t shade) {
  return std::make_shared<Texture>(Int2{4, 4}, Texture::Color, std::vector<std::uint8_t>(64, shade));
}

// A page with an image, a text, a region that is painted, and what a second camera films elsewhere.
struct Still : testing::Test {
  // The window and the player are opened before anything that draws is made. The screen size is
  // set by hand, since Loop::Run, which takes it from the window, does not run here.
  Still() {
    Window::Open("Test", {64, 64}, false);
    Player::Open();
    Catalogue::Open("build/content");
    Screen::SetSize({64, 64});
    camera = &AddCamera({0, 0, -50});
    Node& page = Scene::Root().AddChild("Page");
    page.SetRectAnchors({});
    canvas = page.Add<Canvas>();
    canvas->FillsScreen = true;
    auto add = [&](Vec2 at) -> Node& {
      Node& node = page.AddChild("Graphic");
      node.SetRectAnchors({.Position = at, .Size = {300, 300}});
      return node;
    };
    image = add({}).Add<RawImage>();
    image->Texture = Plain(200);
    text = add({}).Add<Text>();
    text->Value = "3";

    // Region and Filmed share this mesh, so a change to its corners concerns both cameras.
    auto disc = std::make_shared<Mesh>();
    disc->AddQuad({-1, -1}, {1, 1}, {0, 0}, {1, 1});
    region = Scene::Root().AddChild("Region").Add<MeshRenderer>();
    region->Mesh = disc;
    region->Material = std::make_shared<Material>("Segment");
    filmed = Scene::Root().AddChild("Filmed").Add<MeshRenderer>();
    filmed->Mesh = disc;
    // 100 units to the side, where the second camera stands. A change to it is meant to reach the
    // window by way of that camera's target.
    filmed->Object().SetPosition({100, 0, 0});
    auto& film = AddCamera({100, 0, -50});
    film.Depth = 1;  // after the page that shows it
    film.Target = std::make_shared<RenderTexture>(Int2{16, 16});
    // The page shows what the second camera films. As that camera comes later in the order, its
    // new picture may reach the page a frame late, and the tests leave more than one frame for a
    // change to arrive.
    add({200, 0}).Add<RawImage>()->Texture = film.Target;
  }
  // The scene goes first, while the player and the window it draws with are still open. Time and
  // screen size outlive a test, so they are put back for the next one.
  ~Still() override {
    Scene::Clear();
    Player::Close();
    Window::Close();
    Time::Reset();
    Screen::SetSize({1920, 1080});
  }
  static Camera& AddCamera(Vec3 at) {
    Node& node = Scene::Root().AddChild("Camera");
    node.SetPosition(at);
    return *node.Add<Camera>();
  }
  // Step gives true for a frame with a new picture, which adds 1 here; DrawnOf(5) is therefore
  // between 0 and 5.
  static int DrawnOf(int frames) {
    int drawn = 0;
    for (int i = 0; i < frames; ++i) drawn += Loop::Step(.02f);
    return drawn;
  }
  Camera* camera;
  Canvas* canvas;
  RawImage* image;
  Text* text;
  MeshRenderer *region, *filmed;
};

}  // namespace

// The first frames must draw, or the zeros that follow would prove nothing.
TEST_F(Still, OnlyFramesInWhichSomethingHasChangedAreDrawn) {
  EXPECT_GT(DrawnOf(5), 0);
  EXPECT_EQ(DrawnOf(5), 0);
  const std::uint8_t dark[] = {0, 0, 0, 255};
  // The changes add up, as all work on one scene, so their order matters: "pixels" writes into the
  // texture that the entry before it has put in, and nothing after "something gone" may touch
  // `text`.
  std::pair<const char*, std::function<void()>> changes[] = {
      {"colour", [&] { image->Color = {1, .5f, 0, 1}; }},
      {"alpha of a group", [&] { canvas->Object().Add<CanvasGroup>()->Alpha = .5f; }},
      {"position", [&] { image->Object().SetLocalPosition({5, 0}); }},
      {"text", [&] { text->Value = "2"; }},
      {"an image that has loaded", [&] { image->Texture = Plain(100); }},
      {"pixels", [&] { image->Texture->SetPixels({1, 1}, {1, 1}, dark); }},
      {"paint that spreads", [&] { region->Set("_PaintProgress", .5f); }},
      {"a value of a material", [&] { region->Material->Set("_UnpaintedColor", Color{0, 1, 0, 1}); }},
      {"what another camera films", [&] { filmed->Set("_Color", Color{1, 0, 0, 1}); }},
      {"corners",
       [&] {
         region->Mesh->vertices[0].position.x = -2;
         region->Mesh->Changed();
       }},
      {"a value for all shaders that read it", [&] { Globals::Set("_HatchDrift", 3.f); }},
      {"something new", [&] { canvas->Object().AddChild("New").Add<Image>(); }},
      {"something gone", [&] { text->Object().DestroyNow(); }},
      {"the camera", [&] { camera->Size = 6; }},
      {"the background", [&] { camera->Background = {1, 1, 1, 1}; }},
      {"a camera gone",
       [&] {
         AddCamera({0, 0, -40}).Depth = 2;
         // The added camera must have been drawn before one is taken away, or its coming and the
         // other's going would be a single change.
         DrawnOf(2);
         Camera::Main()->Object().DestroyNow();
       }},
      {"the window's size", [&] { Screen::SetSize({64, 32}); }},
      {"an exposed window", [&] { Player::Forget(); }},
  };
  // Three frames are given to show a change and three more must be still, which also catches a
  // change that would keep the screen drawing for good.
  for (auto& [what, change] : changes) {
    change();
    EXPECT_GT(DrawnOf(3), 0) << what;
    EXPECT_EQ(DrawnOf(3), 0) << "after " << what;
  }
}

TEST_F(Still, WhatNobodySeesCostsNoFrame) {
  DrawnOf(5);
  // Leaving the view is itself a change and has to be drawn. What happens to the region after that
  // is not.
  region->Object().SetPosition({0, 200, 0});
  EXPECT_GT(DrawnOf(2), 0);
  region->Set("_PaintProgress", .3f);
  EXPECT_EQ(DrawnOf(3), 0) << "out of view";
  camera->FromOrder = canvas->Order + 1;
  EXPECT_GT(DrawnOf(2), 0);
  text->Value = "2";
  image->Object().SetLocalPosition({5, 0});
  EXPECT_EQ(DrawnOf(3), 0) << "covered";
  // With the old order the canvas shows again, now with the text and the position that were set
  // while it was covered, so a picture is due.
  camera->FromOrder = canvas->Order;
  EXPECT_GT(DrawnOf(2), 0);
}
