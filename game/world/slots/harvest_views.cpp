#include "engine/async/waits.h"
#include "engine/motion/tween.h"
#include "engine/space/world_picture.h"
#include "game/foundation/container.h"
#include "game/state/game_state_controller.h"
#include "game/ui/motion/flight.h"
#include "game/ui/windows/give_window.h"
#include "game/world/rooms/location_manager.h"
#include "game/world/rooms/scene_visibility.h"
#include "game/world/slots/effects.h"
#include "game/world/slots/energy_tree.h"
#include "game/world/slots/magic_box.h"

// Things in a room that have something for the player. A drop stands above them until they are tapped.
namespace world {
namespace {

struct HarvestView : UserInteractionEffect {
  Ref<Node> bubble;

  void OnWake() override {
    if (bubble) {
      above = bubble->LocalPosition();
      usual = bubble->LocalScale();
    }
  }
  void OnEnable() override { Update(); }
  // Nearer than anybody stands, and as large as if it were above its thing: nobody hides it from eyes and fingers.
  void OnLateUpdate() override {
    Update();
    if (!bubble || !bubble->IsActiveSelf()) return;
    Vec3 at = Object().ToWorld(above), eye = WorldPicture::Find().Object().Position();
    float nearer = std::clamp((at.z - WorldPlace.z - Front) / (at.z - eye.z), 0.f, .6f);
    bubble->SetPosition(Lerp(at, eye, nearer));
    bubble->SetRotation({});  // it faces the player, however the thing stands
    bubble->SetLocalScale(usual * (grown * (1 - nearer)));
  }
  void Play() override {
    if (!IsRipe()) return;
    Vec3 from = OnScreen(bubble ? bubble->Position() : Object().Position());
    Harvest(from);
    Container::Get<state::GameStateController>().Save("Harvest");
  }

protected:
  virtual bool IsRipe() const = 0;
  virtual void Harvest(Vec3 from) = 0;
  void Update() {
    auto seen = Container::Get<SceneVisibilityManager>().GetVisibleCategories();
    bool calls = IsRipe() && Without(SceneVisibilityCategory::WorldUi, seen) == SceneVisibilityCategory::None;
    if (!bubble || bubble->IsActiveSelf() == calls) return;
    bubble->SetActive(calls);
    if (calls) Tween::Value(*this, 0.f, 1, .35f, [this](float t) { grown = t; }).With(Ease::OutBack);
  }

private:
  static constexpr float Front = -2.6f;  // of a place; people come to -1.85
  Vec3 above, usual{1, 1, 1};
  float grown = 0;
};

// Energy on its way to its counter.
struct Picked : model::RewardDef {
  explicit Picked(int amount) { Amount = amount; }
  std::string GetDefaultIconName() const override { return "energy"; }
  std::string GetRewardEffectTarget() const override { return "ResourceBar/Energy/Icon"; }
};

}  // namespace

// Bare, in flower, and with fruit.
struct EnergyTreeView : HarvestView {
  Ref<Node> flowers, fruits;

  void OnEnable() override {
    HarvestView::OnEnable();
    Run(Grow());
  }

private:
  EnergyTreeController& Tree() const { return Container::Get<EnergyTreeController>(); }
  bool IsRipe() const override { return Container::Get<EnergyTreeData>().HasGeneratedEnergy; }
  void Harvest(Vec3 from) override {
    ui::FlyReward(from, Picked(Container::Get<EnergyTreeDef>().Amount));
    Tree().TakeEnergy();
    Show();
  }
  Task<> Grow() {
    for (;; co_await Delay(1)) Show();
  }
  void Show() {
    bool isOn = Container::Get<EnergyTreeData>().IsEnabled;
    flowers->SetActive(isOn && !IsRipe() && Tree().GetGrowth() >= .5f);
    fruits->SetActive(!isOn || IsRipe());  // a tree that is only tried shows what it can do
    Update();
  }
};
REFLECT(EnergyTreeView, UserInteractionEffect, flowers, fruits, bubble)

struct MagicBoxView : HarvestView {
  void OnEnable() override {
    waiting = Container::Get<MagicBoxData>().RewardIdx.OnChange.Subscribe([this] { Update(); });
    HarvestView::OnEnable();
  }
  void OnDisable() override { waiting.End(); }

private:
  Subscription waiting;
  bool IsRipe() const override { return Container::Get<MagicBoxData>().RewardIdx >= 0; }
  void Harvest(Vec3) override {
    auto& box = Container::Get<MagicBoxController>();
    std::vector<ui::GivenReward> rewards{box.GetGeneratedReward()};
    box.TakeReward();
    ui::Make<ui::GiveWindow>("UI/MagicBoxWindow/MagicBoxWindow", rewards)->SetActive(true);
  }
};
REFLECT(MagicBoxView, UserInteractionEffect, bubble)

}  // namespace world
