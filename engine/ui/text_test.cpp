/*
 * Draws texts through a camera into an image of 100 by 100 pixels and checks how often they are
 * filled, how many vertices they have, or single pixels. The fixture puts one counting text before
 * the camera for each test, while window and player stay open for the whole suite. Where pixels
 * are read, one em is made 80 of them high, so that a stroke is wide enough to hit.
 */
#include "engine/ui/text.h"

#include <gtest/gtest.h>

#include "engine/core/testing.h"
#include "engine/core/time.h"
#include "engine/device/window.h"
#include "engine/render/camera.h"
#include "engine/render/player.h"
#include "engine/scene/scene.h"

using namespace engine;

namespace {

// Passes on to the real Fill, so what is counted is also what is drawn.
struct CountedText : Text {
  int filled = 0;
  std::size_t vertices = 0;
  void Fill(Geometry& geometry) override {
    Text::Fill(geometry);
    ++filled;
    vertices = geometry.vertices.size();
  }
};

class ShownTexts : public testing::Test {
protected:
  static void SetUpTestSuite() {
    Catalogue::Open("build/content");
    Window::Open("Test", {64, 64}, false);
    Player::Open();
  }
  static void TearDownTestSuite() {
    Player::Close();
    Window::Close();
  }
  void SetUp() override {
    Node& eye = Scene::Root().AddChild("Camera");
    eye.SetPosition({0, 0, -50});
    camera = eye.Add<Camera>();
    Node& node = Scene::Root().AddChild("Text");
    node.SetRectAnchors({.Position = {}, .Size = {400, 100}});
    // The 400 by 100 units become 4 by 1 in the world.
    node.SetLocalScale({.01f, .01f, 1});
    text = node.Add<CountedText>();
  }
  void TearDown() override {
    Scene::Clear();
    Time::Reset();
  }
  int Draw() {  // answers how often it has been filled
    camera->Prepare(&image);
    return text->filled;
  }
  Camera* camera = nullptr;
  CountedText* text = nullptr;
  RenderTexture image{{100, 100}};
};

}  // namespace

TEST_F(ShownTexts, FourVerticesForEachLetterAndNothingWhileNothingChanges) {
  text->Value = "<b>a</b> b\nc";
  EXPECT_EQ(Draw(), 1);
  // Three letters with four each; tags, the space and the line break add none.
  EXPECT_EQ(text->vertices, 12u);
  text->Object().SetLocalPosition({1, 1});
  text->Color = {1, 0, 0, .5f};
  // Moving and recolouring alone need no new vertices.
  EXPECT_EQ(Draw(), 1);
  text->Value = "a";
  EXPECT_EQ(Draw(), 2);
  text->Style = "Title";  // an outline below all letters
  EXPECT_EQ(Draw(), 3);
  // One quad for the outline and one for the letter.
  EXPECT_EQ(text->vertices, 8u);
  TextLayout::SetLanguage("ja");
  EXPECT_EQ(Draw(), 4);
  // The language is shared by all texts, so it has to be set back for later tests.
  TextLayout::SetLanguage("en");
}

TEST_F(ShownTexts, WhatIsNotItsOwnComesFromTheStyle) {
  Color ink = TextStyle::Named("Text").Color, white = TextStyle::Named("Title").Color;
  EXPECT_EQ(text->Color, ink);  // at once
  text->Color.a = .3f;
  text->Style = "Title";
  // Measuring is enough to take over the new style, without a drawing.
  float wide = text->Preferred(0);
  EXPECT_EQ(text->Color, white.WithAlpha(.3f));
  // This is neither style's colour, so it counts as the text's own and outlives the next change of
  // style.
  text->Color = {1, 0, 0, 1};
  text->Size = 20;
  text->Value = "Gallery";
  EXPECT_GT(text->Preferred(0), wide);
  text->Style = "Text";
  Draw();
  EXPECT_EQ(text->Color, (Color{1, 0, 0, 1}));
  EXPECT_EQ(text->Size, 20);
  // The error comes only at the first request for a name, so no earlier test may ask for this one.
  ExpectLog("There is no text style Nonsense");
  text->Style = "Nonsense";
  Draw();
}

TEST_F(ShownTexts, WhatLiesOnlyOnTheCardIsThereAgainAfterItsLoss) {
  text->Style = "Title";
  text->Size = 800;  // 8 units high
  auto middle = [&](const char* letter) {
    text->Value = letter;
    camera->Render(image);
    return image.Pixel(50, 50);
  };
  for (int context = 0; context < 2; ++context) {
    Player::Open();
    EXPECT_EQ(middle("l"), Color::White());
    EXPECT_EQ(middle("I"), Color::White()) << "it comes to a page that has left main memory";
    // A dot leaves the middle empty, which shows that the white before and after it is freshly
    // drawn.
    EXPECT_EQ(middle("."), Color(0, 0, 0, 1));
    EXPECT_EQ(middle("I"), Color::White());
  }
  // Here no new value gives the text a reason to be filled again.
  Player::Open();
  camera->Render(image);
  EXPECT_EQ(image.Pixel(50, 50), Color::White()) << "nothing has changed but the card";
}

TEST_F(ShownTexts, LettersCoverTheirOutlineWhichIsHeavierBelow) {
  text->Value = "l";  // an upright stroke with round ends
  text->Style = "Title";
  text->OutlineColor = {0, 0, 1, 1};
  text->Size = 800;  // 8 units high
  text->Object().SetSize(0, 800);
  auto at = [&](float x, float y) {  // in em from the middle
    camera->Render(image);
    // 800 * .01 makes an em 8 units, which are 80 pixels: .13 lands in column 60.
    return image.Pixel(static_cast<int>(50 + x * 80), static_cast<int>(50 + y * 80));
  };
  Color blue{0, 0, 1, 1}, background{0, 0, 0, 1};
  EXPECT_EQ(at(0, 0), Color::White());
  EXPECT_EQ(at(.13f, 0), blue);
  EXPECT_EQ(at(-.13f, 0), blue);
  EXPECT_EQ(at(.25f, 0), background);
  text->Value = "<color=#00FF00>l</color>";
  EXPECT_EQ(at(0, 0), (Color{0, 1, 0, 1}));
  // The tag colours the letter but not its outline.
  EXPECT_EQ(at(.13f, 0), blue);
}

TEST_F(ShownTexts, LinksAreFoundUnderAPoint) {
  text->Value = "Read the <link=terms>terms</link>";
  text->Alignment = Align::Right;
  // Places of links come from the arranged layout, so a drawing has to come first.
  Draw();
  // The rectangle ends at x = 2, where right alignment puts the last word.
  EXPECT_EQ(text->LinkAt({1.9f, 0, 0}), "terms");
  EXPECT_EQ(text->LinkAt({0, 0, 0}), "");
}
