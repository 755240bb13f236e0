/*
 * Fills a place in a view with something the model supplies: an existing object, a view for a
 * single model, or a page whose template is loaded by path. ModelBinding resolves the path and its
 * subclasses rebuild their content in OnChange, asking Model() for the current model each time.
 * The collection at the end closes the gap that a leaving page would otherwise leave abruptly.
 */
#include "engine/assets/asset.h"
#include "engine/motion/tween.h"
#include "engine/ui/layout.h"
#include "game/binding/lists/collection_binding.h"
#include "game/binding/values/latest_load.h"
#include "game/binding/values/visibility.h"
#include "game/foundation/scene_utils.h"

// Places in a view that the model fills.
namespace binding {

// Shows the very object that the model holds.
struct SceneObjectBinding : ValueBinding<Ref<Node>> {
  bool ResetSizeDelta = false;

protected:
  void OnChange() override {
    Node* view = Value() ? Value()->Get() : nullptr;
    // The object to show is spared because it may already be a child here. With no value, `view`
    // is null and the place is emptied.
    DestroyChildren(Object(), [&](Node& child) { return &child != view; });
    if (!view) return;
    view->SetParent(&Object(), Placement::KeepLocal);
    view->SetLocalRotation({});
    view->SetLocalScale({1, 1, 1});
    Anchors anchors = view->RectAnchors();
    anchors.Position = {};
    if (ResetSizeDelta) anchors.Size = {};
    if (view->HasRect()) view->SetRectAnchors(anchors);
    else view->SetLocalPosition({});
  }
};
REFLECT(SceneObjectBinding, Binding, ResetSizeDelta)

// Follows one model: in a property, or in a place where it can be replaced.
struct ModelBinding : Binding {
protected:
  void Bind() override {
    auto* from = FindContext();
    if (!from) return;
    auto path = GetFullCleanPath(Path);
    // A model found directly at the path stays the same until unbinding; only when there is none
    // is a property looked up and followed.
    model = from->FindContext(path, this);
    if (!model) Follow(property = from->FindProperty(path, this));
  }
  void Unbind() override {
    Binding::Unbind();
    property = nullptr;
    model = nullptr;
  }
  std::shared_ptr<binding::Context> Model() const {
    auto* type = property ? dynamic_cast<const ModelType*>(&property->Type()) : nullptr;
    auto* held = type ? type->AsContext(const_cast<void*>(property->Address())) : nullptr;
    // The property is read on each call, so a replaced model is seen. shared_from_this needs the
    // model to be owned by a shared_ptr already. If the property holds nothing the result is null,
    // as `model` is empty then.
    return held ? held->shared_from_this() : model;
  }

private:
  std::shared_ptr<AnyProperty> property;
  std::shared_ptr<binding::Context> model;
};
REFLECT(ModelBinding, Binding)

struct ItemBinding : ModelBinding {
  Asset<engine::Template> Template;

protected:
  void OnChange() override {
    // The old view goes on each change, also when there is no new model to show.
    if (widget) widget->DestroyNow();
    auto item = Model();
    if (item && Template) widget = MakeItemView(*Template, Object(), item);
  }

private:
  Ref<Node> widget;
};
REFLECT(ItemBinding, ModelBinding, Template)

// The model is an IPageContext.
struct PageBinding : ModelBinding {
  bool ResetTransform = false;

protected:
  void Unbind() override {
    ModelBinding::Unbind();
    load.Stop();
  }
  void OnChange() override {
    // Without this, the page of the former model could still arrive and be added beside the new
    // one.
    load.Stop();
    DestroyChildren(Object());
    auto item = Model();
    auto* page = dynamic_cast<IPageContext*>(item.get());
    if (!page) return;
    // Capturing `item` keeps the model alive until its template has come.
    load.Start(page->TemplatePath, [this, item](const Asset<Template>& view) {
      if (!view) return Console::ErrorOnce(Object().Path() + ": there is no view for " + TypeName(*item));
      Node& shown = Instantiate(*view->Root, &Object(), {.AtOrigin = ResetTransform});
      if (ResetTransform) shown.SetLocalScale({1, 1, 1});
      SetItem(shown, item, 0);
    });
  }

private:
  LatestLoad<Template> load;
};
REFLECT(PageBinding, ModelBinding, ResetTransform)

// Pages that close up when one of them leaves.
struct VisibilityAnimatedPageCollectionBinding : GridBinding {
  Curve closeEaseCurve;
  float closeDuration = 0;
  VisibilityAnimatedPageCollectionBinding() { RespectSorting = true; }

protected:
  void Leave(Node& view) override { Detach(Close(&view, closeEaseCurve, closeDuration)); }

private:
  // Being static, with its own copies of the curve and the duration, it needs nothing from the
  // list after it starts.
  static Task<> Close(Ref<Node> view, Curve ease, float duration) {  // goes on without this list
    auto* visibility = view->Get<IVisibilityComponent>();
    if (!visibility) visibility = view->Add<ActiveVisibilityComponent>();
    visibility->SetVisible(false, VisibilityOptions::Destroying);
    auto& element = GetOrAdd<LayoutElement>(*view);
    // The size is pinned to what the view prefers now, so that the tween shrinks it from there to
    // zero and its neighbours move up gradually.
    for (int axis : {0, 1}) element.Preferred[axis] = PreferredSize(*view, axis);
    auto closing = Tween::Field(element, &LayoutElement::Preferred, Vec2(), duration);
    if (!ease.keys.empty()) closing.With(ease);
    co_await Delay(duration);
    // Clearing the list may have destroyed the view during the wait.
    if (view) view->DestroyNow();
  }
};
REFLECT(VisibilityAnimatedPageCollectionBinding, GridBinding, closeEaseCurve, closeDuration)

}  // namespace binding
