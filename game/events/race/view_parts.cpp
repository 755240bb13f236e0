#include "engine/motion/tween.h"
#include "engine/ui/controls.h"
#include "engine/ui/text.h"
#include "game/binding/lists/collection_binding.h"

// What the fence's views need beside the usual bindings.
namespace events {
namespace {

using binding::ValueBinding;

// A list in places that the view has fixed: each item takes the first that is free. Whoever finds none is not shown.
struct CellsBinding : binding::GridBinding {
  std::vector<Ref<Node>> Cells;  // with nothing in them
  bool DeactivateUnusedCells = false;

  void OnWake() override { Refresh(); }

protected:
  Asset<engine::Template> TemplateFor(const Context& item) const override {
    return FindFree() ? GridBinding::TemplateFor(item) : nullptr;
  }
  Node& ParentFor(const Context&) override {
    Node& cell = *FindFree();
    if (DeactivateUnusedCells) cell.SetActive(true);
    return cell;
  }
  void OnItemRemove(int index) override {
    GridBinding::OnItemRemove(index);
    Refresh();
  }
  void OnItemsClear() override {
    for (auto& view : items)
      if (view) view->DestroyNow();
    items.clear();
    Refresh();
  }

private:
  Node* FindFree() const {
    auto free = std::ranges::find_if(Cells, [](auto& cell) { return cell && cell->ChildCount() == 0; });
    return free == Cells.end() ? nullptr : free->Get();
  }
  void Refresh() {
    if (!DeactivateUnusedCells) return;
    for (auto& cell : Cells)
      if (cell) cell->SetActive(cell->ChildCount() > 0);
  }
};
REFLECT(CellsBinding, binding::GridBinding, Cells, DeactivateUnusedCells)

// How long the text in the field beside it may be.
struct InputCharacterLimitBinding : ValueBinding<int> {
protected:
  void OnChange() override {
    if (Value()) Own<InputField>().Limit = *Value();
  }
};
REFLECT(InputCharacterLimitBinding, binding::Binding)

// Tells the model on which side of another object this one lies. Path: that other one, ResultPath: the flag.
enum class RelativePositionType { IsAbove, IsBelow, IsLeft, IsRight };
REFLECT_ENUM(RelativePositionType, IsAbove, IsBelow, IsLeft, IsRight)

struct TransformIsRelativeToTargetBinding : ValueBinding<Ref<Node>> {
  std::string ResultPath;
  RelativePositionType Type{};

  void OnLateUpdate() override {
    if (!result) return;
    auto* target = Value() ? Value()->Get() : nullptr;
    Vec3 apart = target ? Object().Position() - target->Position() : Vec3();
    using enum RelativePositionType;
    *result = Type == IsAbove   ? apart.y > 0
              : Type == IsBelow ? apart.y < 0
              : Type == IsLeft  ? apart.x < 0
                                : apart.x > 0;
  }

protected:
  void Bind() override {
    ValueBinding::Bind();
    result = FindProperty<bool>(ResultPath);
  }
  void Unbind() override {
    ValueBinding::Unbind();
    result = nullptr;
  }

private:
  std::shared_ptr<Property<bool>> result;
};
REFLECT(TransformIsRelativeToTargetBinding, binding::Binding, ResultPath, Type)

// A bar that is full at each multiple of `divider`, and then begins anew.
struct TweenModulusRectSizeBinding : ValueBinding<float> {
  Vec2 minSize, maxSize;
  float divider = 1, duration = .1f;

  void OnEnable() override { CatchUp(); }
  void OnDisable() override { growing.Kill(); }

protected:
  void OnChange() override {
    if (!Value()) return;
    if (!std::exchange(isInited, true)) Show(*Value());
    CatchUp();
  }

private:
  void CatchUp() {
    if (!Value() || !IsActive() || currentValue == *Value()) return;
    growing.Kill();
    growing =
        Tween::Value(*this, currentValue, *Value(), duration, [this](float value) { Show(value); }).With(Ease::Linear);
  }
  void Show(float value) {
    currentValue = value;
    Anchors anchors = Object().RectAnchors();
    anchors.Size = Lerp(minSize, maxSize, std::clamp(std::fmod(value, divider) / divider, 0.f, 1.f));
    Object().SetRectAnchors(anchors);
  }
  float currentValue = 0;
  bool isInited = false;
  Tween growing;
};
REFLECT(TweenModulusRectSizeBinding, binding::Binding, minSize, maxSize, divider, duration)

// Lets an object of a row or column take its room little by little, so that its neighbours move aside.
enum class DimensionType { Width, Height };
REFLECT_ENUM(DimensionType, Width, Height)

struct PreferredSizeTweenSetter : Component {
  DimensionType dimension{};
  float tweenDuration = 0;

  void SetDuration(float duration) { tweenDuration = duration; }
  void SetTargetSize(float targetSize) { SetSize(tweenDuration, PreferredSize(Object(), Axis()), targetSize); }
  void SetNaturalSize() {  // that of its content
    float start = PreferredSize(Object(), Axis());
    Take(-1);
    LayoutNow(Object());
    SetSize(tweenDuration, start, PreferredSize(Object(), Axis()), [this] { Take(-1); });
  }
  void SetSize(float duration, float startSize, float targetSize, std::function<void()> onComplete = {}) {
    if (!IsEnabled()) return;
    changing.Complete();
    Take(startSize);
    changing = Tween::Value(*this, startSize, targetSize, duration, [this](float size) { Take(size); });
    if (onComplete) changing.OnEnd(std::move(onComplete));
  }

private:
  int Axis() const { return static_cast<int>(dimension); }
  void Take(float size) {
    auto* element = Get<LayoutElement>();
    if (!element) throw std::runtime_error("There is no LayoutElement beside it");
    element->Preferred[Axis()] = element->Least[Axis()] = size;
  }
  Tween changing;
};
REFLECT(PreferredSizeTweenSetter, Component, dimension, tweenDuration, SetDuration, SetTargetSize, SetNaturalSize)

// Ends in "..." where its object does, but gets smaller first, and may break long words over several lines.
struct TextWithEllipsis : Text {
  float EPSILON = .001f;

protected:
  bool HasChanged() override {
    if (Vec2 size = Object().Size(); Value != newText || size != cutFor) {
      if (Value != newText) oldText = Value;
      cutFor = size;
      Value = newText = Cut();
    }
    return Text::HasChanged();
  }

private:
  bool HasRoomFor(const std::string& text) {
    if (!Wrap) return WidthOf(text) <= (cutFor.x + EPSILON) * (Fit ? Size / LeastSize : 1);
    Value = text;
    float full = std::exchange(Size, Fit ? LeastSize : Size), height = Preferred(1);
    Size = full;
    return height <= cutFor.y;
  }
  std::string Cut() {
    if (HasRoomFor(oldText)) return oldText;
    for (auto end = oldText.size(); end > 0;) {
      while (--end > 0 && (oldText[end] & 0xC0) == 0x80) {}  // whole letters
      if (auto text = oldText.substr(0, end) + "..."; HasRoomFor(text)) return text;
    }
    return "...";
  }
  std::string oldText, newText;  // as it was given, and as it is shown
  Vec2 cutFor{-1, -1};
};
REFLECT(TextWithEllipsis, Text, EPSILON)

}  // namespace
}  // namespace events
