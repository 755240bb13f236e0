/*
 * The command "fingers" fails when an active button offers less than a fingertip to touch, or has
 * its middle off the screen. Add joins the areas of all graphics below a button that take touches,
 * and the command turns the result from world units into pixels.
 */
#include "engine/render/camera.h"
#include "engine/scene/scene.h"
#include "engine/ui/controls.h"
#include "engine/ui/graphic.h"
#include "tools/player/command.h"

namespace ui {
namespace {

// In pixels of a screen of 1920 x 1080, which is 10 units high.
constexpr float Pixels = 108, Fingertip = 100;

// Widens least and most, which must start crossed over. Buttons further down are left out, as they
// are measured by themselves.
void Add(Node& node, Vec2& least, Vec2& most) {
  for (auto& component : node.Components()) {
    auto* graphic = dynamic_cast<Graphic*>(component.get());
    if (!graphic || !graphic->IsActive() || !graphic->TakesTouches) continue;
    auto* area = dynamic_cast<HitArea*>(graphic);
    float outset = area ? area->Outset : 0;
    Rect rect = node.LocalRect();
    for (Vec2 corner :
         {Vec2{rect.x - outset, rect.y - outset}, Vec2{rect.x + rect.width + outset, rect.y + rect.height + outset}}) {
      Vec3 world = node.ToWorld({corner.x, corner.y, 0});
      least = {std::min(least.x, world.x), std::min(least.y, world.y)};
      most = {std::max(most.x, world.x), std::max(most.y, world.y)};
    }
  }
  for (auto& child : node.Children())
    if (!child->Get<Button>()) Add(*child, least, most);
}

const ::Command fingers("fingers", [](TestGame&, ::Words&) {
  auto& camera = *Camera::Main();
  Vec3 from = camera.ViewportToWorld({0, 0, 1}), to = camera.ViewportToWorld({1, 1, 1});
  Rect screen{from.x, from.y, to.x - from.x, to.y - from.y};
  std::string faults;
  for (auto* button : Scene::All<Button>()) {
    if (!button->IsActive() || button->Object().LocalScale().x < 1) continue;  // some shrink where a list ends
    Vec2 least{1e9f, 1e9f}, most{-1e9f, -1e9f};
    Add(button->Object(), least, most);
    // A button .9 units wide gives 97 pixels and is too small.
    auto width = std::lround((most.x - least.x) * Pixels), height = std::lround((most.y - least.y) * Pixels);
    // Where nothing takes touches, least and most are still crossed over, and there is nothing to
    // measure.
    if (width <= 0) continue;
    if (width < Fingertip || height < Fingertip)
      faults += "\n" + button->Object().Path() + " " + std::to_string(width) + " x " + std::to_string(height);
    // In a ScrollView a button may be out of sight, as it can be scrolled in.
    if (!screen.Contains((least + most) / 2) && !button->Object().GetAbove<ScrollView>())
      faults += "\n" + button->Object().Path() + " is out of sight";
  }
  if (!faults.empty())
    throw std::runtime_error("what can be tapped is smaller than a fingertip, or out of sight:" + faults);
});

}  // namespace
}  // namespace ui
