/*
 * Components that tie an object's look to a condition written as JSON in the room's template. The
 * base parses the text once, evaluates it at the start and after each installation in a slot, and
 * hands the result to ApplyNewValue if it has changed. The derived ones turn that into activity,
 * an animator parameter or a material.
 */
#include "engine/motion/animator.h"
#include "engine/render/mesh_renderer.h"
#include "game/foundation/moments.h"
#include "game/model/restrictions.h"
#include "game/world/slots/slots_controller.h"

// What in a room depends on a condition of the game: <ActiveRestrictionBinding restriction="[…]"/>, as in definitions.
// It is asked when the thing comes into being, and whenever something was installed.
namespace world {

struct RestrictionBinding : Component {
  std::string restriction;  // JSON
  bool invert = false;

  void OnStart() override {
    if (Container::Find<SlotsData>())  // else nothing can be installed, as in the gallery
      installed = Container::Get<SlotsController>().SlotInstalled.Subscribe([this] { UpdateRestriction(false); });
    UpdateRestriction(false);
  }
  void UpdateRestriction(bool force) {
    // Parsed on the first call, whoever makes it, so OnEnable can ask without waiting for OnStart.
    if (!cachedRestriction) {
      cachedRestriction.emplace();
      if (!restriction.empty()) FillValue(valueType<model::Restrictions>, &*cachedRestriction, ParseJson(restriction));
    }
    // Comparing with invert flips the result: passing with invert set gives false, failing gives
    // true.
    bool value = IsPasses(*cachedRestriction) != invert;
    // At first lastValue is empty and differs from both true and false, so the first result is
    // applied in any case.
    if (std::exchange(lastValue, value) != value || force) ApplyNewValue(value);
  }

protected:
  virtual void ApplyNewValue(bool value) = 0;

private:
  std::optional<model::Restrictions> cachedRestriction;
  std::optional<bool> lastValue;
  // Belongs to the component and not to its active state, so an object that has hidden itself
  // still hears of installations and can come back.
  Subscription installed;
};
REFLECT(RestrictionBinding, Component, restriction, invert)

struct ActiveRestrictionBinding : RestrictionBinding {
  void ApplyNewValue(bool value) override { Object().SetActive(value); }
};
REFLECT(ActiveRestrictionBinding, RestrictionBinding)

struct AnimatorRestrictionBinding : RestrictionBinding {
  std::string parameter;
  // Forced, so the parameter is written anew each time the object is enabled, even if the
  // condition gives the same as before.
  void OnEnable() override { UpdateRestriction(true); }
  // Needs an Animator on the same object.
  void ApplyNewValue(bool value) override { Get<Animator>()->Set(parameter, value); }
};
REFLECT(AnimatorRestrictionBinding, RestrictionBinding, parameter)

struct SwitchActiveRestrictionBinding : RestrictionBinding {
  Ref<Node> trueSceneObject, falseSceneObject;
  void ApplyNewValue(bool value) override {
    // Either object may be left out; the other is still switched.
    if (trueSceneObject) trueSceneObject->SetActive(value);
    if (falseSceneObject) falseSceneObject->SetActive(!value);
  }
};
REFLECT(SwitchActiveRestrictionBinding, RestrictionBinding, trueSceneObject, falseSceneObject)

struct SwitchMaterialRestrictionBinding : RestrictionBinding {
  Asset<Material> trueMaterial, falseMaterial;
  // Needs a MeshRenderer on the same object.
  void ApplyNewValue(bool value) override { Get<MeshRenderer>()->Material = value ? trueMaterial : falseMaterial; }
};
REFLECT(SwitchMaterialRestrictionBinding, RestrictionBinding, trueMaterial, falseMaterial)

}  // namespace world
