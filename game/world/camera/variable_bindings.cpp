#include "engine/async/waits.h"
#include "engine/motion/animator.h"
#include "engine/render/mesh_renderer.h"
#include "engine/space/room_light.h"
#include "game/foundation/container.h"
#include "game/model/variables.h"
#include "game/world/rooms/transitions.h"

// What in a room follows the player's variables.
namespace world {
namespace {

struct VariableBinding : Component {
  std::string Variable;

  void OnWake() override {
    if (!foundation::Find<model::VariablesData>()) return;  // its icon is being drawn
    changed = Data().VariableChanged.Subscribe([this](const std::string& name) {
      if (name == Variable) Apply();
    });
    Apply();
  }

protected:
  std::optional<std::string> Value() const { return Data().GetVariable(Variable); }
  int Number() const {  // 0 for what is no whole one
    auto text = Value().value_or("");
    int number = 0;
    auto* end = text.data() + text.size();
    return std::from_chars(text.data(), end, number).ptr == end ? number : 0;
  }
  virtual void Apply() {}

private:
  Subscription changed;  // also while it is hidden
  static model::VariablesData& Data() { return foundation::Get<model::VariablesData>(); }
};
REFLECT(VariableBinding, Component, Variable)

struct VariableBoolBinding : VariableBinding {
  bool Invert = false;

protected:
  bool IsOn() const { return (Value() == "1") != Invert; }
  void Apply() override { ApplyNewValue(IsOn()); }
  virtual void ApplyNewValue(bool on) {}
};
REFLECT(VariableBoolBinding, VariableBinding, Invert)

struct VariableBoolActiveBinding : VariableBoolBinding {
  void ApplyNewValue(bool on) override { Object().SetActive(on); }
};
REFLECT(VariableBoolActiveBinding, VariableBoolBinding)

struct VariableBoolMaterialBinding : VariableBoolBinding {
  Ref<MeshRenderer> Target;
  Asset<Material> TrueMaterial, FalseMaterial;
  void ApplyNewValue(bool on) override {
    if (Target) Target->Material = on ? TrueMaterial : FalseMaterial;
  }
};
REFLECT(VariableBoolMaterialBinding, VariableBoolBinding, Target, TrueMaterial, FalseMaterial)

// From Start to End, both included; also over midnight.
struct VariableHourActiveBinding : VariableBinding {
  int Start = 0, End = 24;
  void Apply() override {
    int hour = Number();
    bool within = hour >= 0 && hour <= 24;
    Object().SetActive(End >= Start ? Start <= hour && hour <= End : within && (hour >= Start || hour <= End));
  }
};
REFLECT(VariableHourActiveBinding, VariableBinding, Start, End)

// The light of a room with it has another colour at each hour.
struct VariableHourAmbientColorBinding : VariableBinding {
  Gradient DailyGradient;  // from 0, which is midnight, to 1
  float MaxLightIntensity = 5;
  void Apply() override {
    auto hour = static_cast<float>(std::clamp(Number(), 0, 24));
    if (auto* light = Get<RoomLight>()) light->SetAmbientColor(DailyGradient.At(hour / 24), MaxLightIntensity);
  }
};
REFLECT(VariableHourAmbientColorBinding, VariableBinding, DailyGradient, MaxLightIntensity)

struct StringSceneObjectPair {
  std::string Value;
  Ref<Node> SceneObject;
};
REFLECT(StringSceneObjectPair, void, Value, SceneObject)

struct VariableStringSwitchBinding : VariableBinding {
  std::vector<StringSceneObjectPair> Pairs;
  void Apply() override {
    for (auto& [value, object] : Pairs)
      if (object) object->SetActive(Value() == value);
  }
};
REFLECT(VariableStringSwitchBinding, VariableBinding, Pairs)

// ---- what moves on the way from one to the other ----

// Plays a clip forwards when the variable turns on, and backwards when it turns off.
struct VariableBoolAnimationBinding : VariableBoolBinding {
  Ref<ClipPlayer> Animation;  // none: the one beside it
  std::string ClipName;

  void ApplyNewValue(bool on) override {
    auto* player = Animation ? Animation.Get() : Get<ClipPlayer>();
    if (!player) return;
    if (std::exchange(isShown, true)) PlayTo(*player, ClipName, on);
    else player->Sample(ClipName, on ? 1 : 0);
  }

private:
  bool isShown = false;
};
REFLECT(VariableBoolAnimationBinding, VariableBoolBinding, Animation, ClipName)

struct VariableBoolAnimatorBinding : VariableBoolBinding {
  Ref<engine::Animator> Animator;  // none: the one beside it
  std::string Parameter;
  float Delay = 0;

  void OnEnable() override { Set(IsOn()); }
  void ApplyNewValue(bool on) override {
    waiting.Stop();
    if (Delay > 0 && IsActive()) waiting = Run(SetLater(on));
    else Set(on);
  }

private:
  Running waiting;
  void Set(bool on) {
    if (auto* animator = Animator ? Animator.Get() : Get<engine::Animator>()) animator->Set(Parameter, on);
  }
  Task<> SetLater(bool on) {
    co_await engine::Delay(Delay);
    Set(on);
  }
};
REFLECT(VariableBoolAnimatorBinding, VariableBoolBinding, Animator, Parameter, Delay)

// Fades a body in and out. It needs the material RoomFading.
struct VariableBoolFadeVisibilityBinding : VariableBoolBinding {
  Ref<engine::MeshRenderer> MeshRenderer;  // none: the one beside it
  float Speed = 1;
  bool DeactivateWhenHidden = false;

  void ApplyNewValue(bool on) override {
    auto* renderer = MeshRenderer ? MeshRenderer.Get() : Get<engine::MeshRenderer>();
    if (!renderer) return;
    bool isFirst = !initialAlpha;
    if (isFirst) initialAlpha = renderer->Value("_Alpha").x;
    fade.Kill();
    if (DeactivateWhenHidden) renderer->Object().SetActive(on || !isFirst);
    fade = FadeTo(*renderer, on ? *initialAlpha : 0, isFirst ? 0 : Speed);
    if (!on && DeactivateWhenHidden) fade.OnEnd([node = Ref(renderer->Object())] { node->SetActive(false); });
  }

private:
  std::optional<float> initialAlpha;
  Tween fade;
};
REFLECT(VariableBoolFadeVisibilityBinding, VariableBoolBinding, MeshRenderer, Speed, DeactivateWhenHidden)

}  // namespace
}  // namespace world
