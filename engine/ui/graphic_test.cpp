/*
 * Checks with whole frames that a new alpha on a group reaches the components below it, and with
 * direct calls that an image notices a new sprite at an old address; both tests use the one scene
 * and clear it at their end.
 */
#include "engine/ui/graphic.h"

#include <gtest/gtest.h>

#include "engine/core/convert.h"
#include "engine/core/testing.h"
#include "engine/core/time.h"
#include "engine/loop.h"
#include "engine/scene/scene.h"

using namespace engine;

namespace {

std::string said;

struct Faded : Component {
  bool Fails = false;
  void OnGroupChanged() override {
    if (Fails) throw std::runtime_error("no");
    said += Object().Name + ToText(CanvasGroup::Above(Object())->ShownAlpha()) + " ";
  }
};

}  // namespace

TEST(CanvasGroups, TellAllBelowWhatHasChanged) {
  Node& page = Scene::Root().AddChild("page");
  Node& inner = page.AddChild("inner");
  auto *outer = page.Add<CanvasGroup>(), *group = inner.Add<CanvasGroup>();
  EXPECT_FALSE(page.Add<CanvasGroup>()) << "there is one";
  inner.AddChild("a").Add<Faded>()->Fails = true;
  inner.AddChild("b").Add<Faded>();
  auto frame = [] {
    Loop::Step(.02f, false);
    return std::exchange(said, "");
  };
  frame();
  outer->Alpha = .5f;
  ExpectLog("page/inner/a: Faded.OnGroupChanged: no");
  EXPECT_EQ(frame(), "b0.5 ");
  EXPECT_EQ(frame(), "");
  // The failing one would throw and log again at the next change, so it goes first; b then reads
  // .5 * .5 = .25.
  inner.Child(0)->DestroyNow();
  group->Alpha = .5f;
  EXPECT_EQ(frame(), "b0.25 ");
  Scene::Clear();
  Time::Reset();
}

TEST(Images, AreDrawnAnewWhenAnotherSpriteLiesWhereTheLastOneWas) {
  struct Shown : Image {
    using Image::HasChanged;
  };
  auto* image = Scene::Root().AddChild("image").Add<Shown>();
  Sprite place;
  auto show = [&] {
    place = Sprite{.Texture = std::make_shared<Texture>(Int2{1, 1})};
    // The pointer owns nothing and holds the same address each time, so only the texture tells the
    // sprites apart. The new texture is made before the old one is let go.
    image->Sprite = std::shared_ptr<Sprite>(std::shared_ptr<void>(), &place);
    return image->HasChanged();
  };
  EXPECT_TRUE(show());
  EXPECT_FALSE(image->HasChanged());
  EXPECT_TRUE(show());
  Scene::Clear();
}
