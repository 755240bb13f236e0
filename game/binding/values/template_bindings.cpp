/*
 * Each change of a value first clears the children, unless RepeatTemplateBinding is told to keep
 * them, and then puts instances of a template there. The template is the value itself, one of two
 * chosen by a bool, one repeated by a number, or one loaded by a name made from text. ShowTemplate
 * places single views, while the repeating binding instantiates directly. The two that load keep a
 * LatestLoad, which they stop when disabled or unbound.
 */
#include "engine/assets/template.h"
#include "engine/async/waits.h"
#include "engine/core/format.h"
#include "game/binding/values/boolean_binding.h"
#include "game/binding/values/latest_load.h"
#include "game/binding/values/string_arguments.h"
#include "game/foundation/scene_utils.h"

// Views within a view that a value chooses. They take the place of whatever is below their object.
namespace binding {
namespace {

// The template's Root must be there, as it is dereferenced. Without resetTransform the view keeps
// the scale that it was made with.
Node& ShowTemplate(const Template& view, Node& place, bool resetTransform, bool resetSizeDelta, bool inheritLayer) {
  Node& shown = Instantiate(*view.Root, &place, {.AtOrigin = resetTransform});
  if (resetTransform) shown.SetLocalScale({1, 1, 1});
  if (resetSizeDelta) {
    Anchors anchors = shown.RectAnchors();
    anchors.Size = {};
    shown.SetRectAnchors(anchors);
  }
  if (inheritLayer) shown.SetLayer(place.Layer());
  return shown;
}

}  // namespace

struct TemplateBinding : ValueBinding<Asset<Template>> {
  bool ResetSizeDelta = false, InheritLayer = false;
  void OnChange() override {
    DestroyChildren(Object());
    // Either the value or the asset in it can be missing. The place then stays empty, since the
    // old view is destroyed already.
    if (Value() && *Value()) ShowTemplate(**Value(), Object(), true, ResetSizeDelta, InheritLayer);
  }
};
REFLECT(TemplateBinding, Binding, ResetSizeDelta, InheritLayer)

struct BoolTemplateBinding : BooleanBinding {
  Asset<Template> TrueTemplate, FalseTemplate;
  bool ResetSizeDelta = false, InheritLayer = false;
  void ApplyNewValue(bool value) override {
    DestroyChildren(Object());
    auto& view = value ? TrueTemplate : FalseTemplate;
    // The old view is gone by now, so nothing of the other state remains on screen when this
    // throws.
    if (!view) throw std::runtime_error(value ? "It has no TrueTemplate" : "It has no FalseTemplate");
    ShowTemplate(*view, Object(), true, ResetSizeDelta, InheritLayer);
  }
};
REFLECT(BoolTemplateBinding, BooleanBinding, TrueTemplate, FalseTemplate, ResetSizeDelta, InheritLayer)

struct RepeatTemplateBinding : PropertyBinding {
  Asset<engine::Template> Template;  // so many of them
  int Additive = 0, Multiplayer = 1;
  bool DontDestroyChildren = false;

protected:
  void OnChange() override {
    if (!property || !Template) return;
    // Additive 1 and Multiplayer 2 make 7 copies of a value of 3. A result of zero or less makes
    // none, though the children are still cleared.
    int count = Additive + Multiplayer * ToInt(property->GetFloatValue());
    // When the children are kept, each change adds its copies to those from before.
    if (!DontDestroyChildren) DestroyChildren(Object());
    for (; count > 0; --count) Instantiate(*Template->Root, &Object(), {.AtOrigin = true});
  }
};
REFLECT(RepeatTemplateBinding, PropertyBinding, Template, Additive, Multiplayer, DontDestroyChildren)

struct StringTemplateBinding : PropertyBinding {
  std::string Format = "{0}";
  bool ResetSizeDelta = false, ResetTransform = true, InheritLayer = false;
  bool IgnoreEmpty = false;
  float Delay = 0;
  std::string Name;  // of the view; empty: as it is

  void OnEnable() override {
    // This catches up on a change that came while it was hidden, and on a load that hiding cut
    // off.
    if (needInstantiate) OnChange();
  }
  void OnDisable() override { load.Stop(); }

protected:
  void OnChange() override {
    // Both the load and the delayed task of the earlier value end here, so that neither can show
    // its view over the new one.
    load.Stop();
    StopTasks();
    needInstantiate = true;
    if (!IsActive()) return;  // when it is shown
    if (Delay > 0) Run(ChangeLater());
    else ChangeTemplate();
  }

private:
  // Only a view that was really shown clears this. After an ignored value or a load without a
  // result, the next enabling tries again.
  bool needInstantiate = false;
  LatestLoad<Template> load;

  Task<> ChangeLater() {
    co_await engine::Delay(Delay);
    ChangeTemplate();
  }
  void ChangeTemplate() {
    DestroyChildren(Object());
    std::string value = property ? property->GetStringValue() : "";
    // An ignored value still leaves the place empty, because the children went first. Without
    // IgnoreEmpty, an empty value is put into Format like any other.
    if (!property || (IgnoreEmpty && value.empty())) return;
    load.Start(engine::Format(Format, value), [this](const Asset<Template>& view) {
      if (!view) return;
      needInstantiate = false;
      Node& shown = ShowTemplate(*view, Object(), ResetTransform, ResetSizeDelta, InheritLayer);
      if (!Name.empty()) shown.Name = Name;
    });
  }
};
REFLECT(StringTemplateBinding, PropertyBinding, Format, ResetSizeDelta, ResetTransform, InheritLayer, IgnoreEmpty,
        Delay, Name)

struct MultiStringTemplateBinding : MultiStringBinding {
  bool ResetSizeDelta = false, InheritLayer = false;

protected:
  void Unbind() override {
    MultiStringBinding::Unbind();
    // A load that ends late must not fill a view that is no longer bound.
    load.Stop();
  }
  void OnChange() override {
    DestroyChildren(Object());
    load.Start(Compose(), [this](const Asset<Template>& view) {
      if (view) ShowTemplate(*view, Object(), true, ResetSizeDelta, InheritLayer);
    });
  }

private:
  LatestLoad<Template> load;
};
REFLECT(MultiStringTemplateBinding, MultiStringBinding, ResetSizeDelta, InheritLayer)

}  // namespace binding
