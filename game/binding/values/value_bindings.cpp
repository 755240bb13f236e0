/*
 * Carries values between a model's properties and the components of a view. The first group
 * overrides OnChange and writes what the property holds into the object, or hands it to callbacks;
 * the second takes drags, sizes, typed text or the object itself and writes them into the
 * property. In InputBinding and RectHorizontalDragProgressBinding a flag held during the write
 * keeps the binding from answering its own change.
 */
#include "engine/core/convert.h"
#include "engine/core/time.h"
#include "engine/render/camera.h"
#include "engine/scene/callbacks.h"
#include "engine/ui/controls.h"
#include "game/binding/binding.h"

namespace binding {

// ---- from the model to the view ----

struct LocalPositionBinding : ValueBinding<Vec3> {
  void OnChange() override {
    if (Value()) Object().SetLocalPosition(*Value());
  }
};
REFLECT(LocalPositionBinding, Binding)

struct PositionBinding : ValueBinding<Vec3> {
  Vec3 offset;
  void OnChange() override {
    if (Value()) Object().SetPosition(*Value() + offset);
  }
};
REFLECT(PositionBinding, Binding, offset)

// Keeps its size in the world equal to that of another object.
struct LossyScaleUpdateBinding : PropertyBinding {
  float speed = 0;  // within 0.02 s
  // The wanted local scale is the present one times the ratio of both world scales, measured on x
  // alone: with a local scale of 1, an own world scale of 2 and 3 for the other, it is 1.5. Each
  // call goes towards it by speed.
  void OnFixedUpdate() override {
    if (!property || property->Type().kind != ValueType::Reference) return;
    auto* living = static_cast<const ReferenceType&>(property->Type()).Get(property->Address());
    // The reference may name a component or a node; a null one passes both casts as null and ends
    // at the check of other.
    auto* component = dynamic_cast<Component*>(living);
    auto* other = component ? &component->Object() : dynamic_cast<Node*>(living);
    float own = Object().WorldScale().x;
    if (!other || own == 0) return;
    Vec3 scale = Object().LocalScale();
    Object().SetLocalScale(MoveTowards(scale, scale * (other->WorldScale().x / own), speed));
  }
};
REFLECT(LossyScaleUpdateBinding, PropertyBinding, speed)

// So that views made for a list can be told apart.
struct ObjectNameBinding : ValueBinding<std::string> {
  void OnChange() override {
    if (auto* name = Value()) Object().Name = *name;
  }
};
REFLECT(ObjectNameBinding, Binding)

// For methods that the view names.
template <class T>
struct ValueEventBinding : PropertyBinding {
  ValueCallbacks OnValueChanged;
  // Converts whatever type the property has to T, lets Change alter it and then calls the
  // callbacks.
  void OnChange() override {
    if (property) OnValueChanged(Change(Convert<T>(property->Type(), property->Address())));
  }

protected:
  virtual T Change(T value) { return value; }
};
struct FloatEventBinding : ValueEventBinding<float> {};
struct IntEventBinding : ValueEventBinding<int> {};
struct BoolEventBinding : ValueEventBinding<bool> {
  bool Invert = false;

protected:
  bool Change(bool value) override { return value != Invert; }
};
REFLECT(FloatEventBinding, PropertyBinding, OnValueChanged)
REFLECT(IntEventBinding, PropertyBinding, OnValueChanged)
REFLECT(BoolEventBinding, PropertyBinding, OnValueChanged, Invert)

// ---- from the view to the model ----

struct ObjectBinding : Binding {
protected:
  void Bind() override {
    if (auto property = FindProperty(Path)) property->SetObject(&Object());
  }
};
REFLECT(ObjectBinding, Binding)

struct ComponentBinding : Binding {
  Ref<Component> Target;

protected:
  void Bind() override {
    if (auto property = FindProperty(Path)) property->SetObject(Target.Get());
  }
};
REFLECT(ComponentBinding, Binding, Target)

// Both ways: the field shows what the model has, and the model hears what is typed.
struct InputBinding : PropertyBinding {
  // While Tell writes, the model's answer must not replace the text that is being typed.
  void OnChange() override {
    if (property && !isTyping) Own<InputField>().SetText(property->GetStringValue());
  }

protected:
  void Bind() override {
    PropertyBinding::Bind();
    if (property) subscriptions.push_back(Own<InputField>().Changed.Subscribe([this](auto& text) { Tell(text); }));
  }

private:
  void Tell(const std::string& text) {
    Ref self = this;  // the model may end this view
    isTyping = true;
    auto told = property;
    told->SetStringValue(text);
    // If the write has destroyed this view, self is null and isTyping, a member of it, must not be
    // touched.
    if (self) isTyping = false;
  }
  bool isTyping = false;
};
REFLECT(InputBinding, PropertyBinding)

struct RectWidthBinding : ValueBinding<float> {
  void OnRectChanged() override { OnChange(); }

protected:
  void Bind() override { property = FindProperty<float>(Path); }
  // Writes the property instead of reading it: the width goes only from the view to the model.
  void OnChange() override {
    if (property) *property = Object().Size().x;
  }
};
REFLECT(RectWidthBinding, Binding)

// The model's position follows the finger, on the plane of this object.
struct DragPositionBinding : ValueBinding<Vec3> {
  void OnDrag(PointerEvent& event) override {
    if (!property || !event.PressCamera) return;
    // Shifts the model's point on the screen by the finger's step, so the thing keeps its distance
    // from the finger: (100, 50) with a step of (4, -2) gives (104, 48), which is then put back on
    // the plane.
    Vec3 screen = event.PressCamera->WorldToScreen(property->Value()), world;
    if (event.PressCamera->PointOn(Object(), Vec2{screen.x, screen.y} + event.Delta, world)) *property = world;
  }
};
REFLECT(DragPositionBinding, Binding)

// How far across this rectangle the finger is, from 0 to 1. The value follows it; all of the way takes so long.
struct RectHorizontalDragProgressBinding : ValueBinding<float> {
  float maxCatchUpTime = 0;

  void OnDrag(PointerEvent& event) override {
    Vec3 at;
    if (!event.PressCamera || !event.PressCamera->PointOn(Object(), event.Position, at)) return;
    Rect rect = Object().LocalRect();
    // With x = -50 and a width of 200, a local x of 50 gives (50 + 50) / 200 = 0.5; an empty
    // rectangle gives 0 instead of a division by zero.
    target = rect.width == 0 ? 0 : Clamp01((Object().ToLocal(at).x - rect.x) / rect.width);
  }
  void OnUpdate() override {
    if (!property || now == target) return;
    // With 0.5 s for the whole way, a frame of 0.02 s moves at most 0.04; without a time the step
    // of 1 covers the whole range at once.
    float step = maxCatchUpTime > 0 ? Time::Delta() / maxCatchUpTime : 1;
    isMine = true;
    *property = now = now + std::clamp(target - now, -step, step);
    isMine = false;
  }

protected:
  void OnChange() override {
    // A change from elsewhere sets both, so the value doesn't glide back to where the finger was.
    if (property && !isMine) now = target = property->Value();
  }

private:
  float now = 0, target = 0;
  bool isMine = false;
};
REFLECT(RectHorizontalDragProgressBinding, Binding, maxCatchUpTime)

struct CameraToRenderTextureBinding : ValueBinding<std::shared_ptr<Texture>> {
  Int2 Resolution;
  int Depth = 16;

  void OnEnable() override { SetUp(); }
  void OnDisable() override { CleanUp(); }

protected:
  void Bind() override {
    property = FindProperty<std::shared_ptr<Texture>>(Path);
    // OnEnable and Bind may come in either order: SetUp does nothing without a property, and while
    // the view is off it is left to OnEnable.
    if (IsActive()) SetUp();
  }
  void Unbind() override {
    // Comes first, while property can still be set to null.
    CleanUp();
    ValueBinding::Unbind();
  }

private:
  void SetUp() {
    CleanUp();
    if (!property || Resolution.x <= 0 || Resolution.y <= 0) return;
    auto& camera = Own<Camera>();
    camera.Target = std::make_shared<RenderTexture>(Resolution, Depth);
    camera.SetEnabled(true);
    *property = camera.Target;
  }
  void CleanUp() {
    if (auto* camera = Get<Camera>()) {
      camera->SetEnabled(false);
      camera->Target = nullptr;
    }
    if (property) *property = nullptr;
  }
};
REFLECT(CameraToRenderTextureBinding, Binding, Resolution, Depth)

// The same without a model: what the camera sees is on the image.
struct CreateRenderTextureOnActivate : Component {
  Int2 resolution;
  int depth = 16;
  Ref<Camera> camera;
  Ref<RawImage> output;

  void OnEnable() override { Show(std::make_shared<RenderTexture>(resolution, depth)); }
  void OnDisable() override { Show(nullptr); }

private:
  void Show(const std::shared_ptr<RenderTexture>& seen) {
    if (camera) camera->Target = seen;
    if (output) output->Texture = seen;
  }
};
REFLECT(CreateRenderTextureOnActivate, Component, resolution, depth, camera, output)

}  // namespace binding
