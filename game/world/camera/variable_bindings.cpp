#include "engine/render/mesh_renderer.h"
#include "game/foundation/container.h"
#include "game/model/variables.h"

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
    int hour = std::atoi(Value().value_or("").c_str());
    bool within = hour >= 0 && hour <= 24;
    Object().SetActive(End >= Start ? Start <= hour && hour <= End : within && (hour >= Start || hour <= End));
  }
};
REFLECT(VariableHourActiveBinding, VariableBinding, Start, End)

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

}  // namespace
}  // namespace world
