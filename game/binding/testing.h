#pragma once
#include <gtest/gtest.h>

#include "engine/assets/catalogue.h"
#include "engine/assets/template.h"
#include "engine/core/testing.h"
#include "engine/core/time.h"
#include "engine/loop.h"
#include "engine/scene/scene.h"
#include "game/binding/binding.h"

namespace binding {

// Views over a model, without a window.
class ViewTest : public testing::Test {
protected:
  void SetUp() override {
    engine::Time::Reset();  // tests of the engine leave theirs behind
    engine::Catalogue::Open("build/content");
  }
  void TearDown() override {
    engine::Scene::Clear();
    engine::Time::Reset();
  }
  static engine::Node& Show(std::shared_ptr<Context> model, const std::string& xml) {
    auto root = engine::ParseTemplate("<Object Name=\"View\"><DataContext/>" + xml + "</Object>", "view.xml");
    engine::Node& view = engine::Instantiate(*root);
    view.Get<DataContext>()->Context = std::move(model);
    Step();
    return view;
  }
  static void Step(float seconds = .01f) { engine::Loop::Step(seconds, false); }
  static void Wait(float seconds) {  // in steps that the clock doesn't cut
    for (; seconds > .05f; seconds -= .05f) Step(.05f);
    Step(seconds);
  }
};

}  // namespace binding
