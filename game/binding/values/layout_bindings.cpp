#include "engine/motion/tween.h"
#include "engine/ui/controls.h"
#include "engine/ui/layout.h"
#include "game/binding/binding.h"

// Places, sizes and scrolling of views, and what fingers do with them.
namespace binding {

struct RectScaleBinding : ValueBinding<Vec3> {
protected:
  void OnChange() override {
    if (auto* scale = Value()) Object().SetLocalScale(*scale);
  }
};
REFLECT(RectScaleBinding, Binding)

// The value is a place within a box: 0,0 is its corner Min, 1,1 is Max.
struct RelativePositionBinding : ValueBinding<Vec2> {
  Vec2 Min, Max;
  bool DependsOnParent = false;  // Max is the parent's size

protected:
  void OnChange() override {
    if (!Value()) return;
    if (DependsOnParent && Object().Parent()) Max = Object().Parent()->Size();
    Anchors anchors = Object().RectAnchors();
    for (int axis : {0, 1}) anchors.Position[axis] = Lerp(Min[axis], Max[axis], (*Value())[axis]);
    Object().SetRectAnchors(anchors);
  }
};
REFLECT(RelativePositionBinding, Binding, Min, Max, DependsOnParent)

// The value is a place along its parent, whatever that one's size is: 0 is its left edge, 1 its right one.
struct AnchorBinding : ValueBinding<float> {
  bool FromRight = false;

protected:
  void OnChange() override {
    if (!Value()) return;
    Anchors anchors = Object().RectAnchors();
    anchors.Min.x = anchors.Max.x = FromRight ? 1 - *Value() : *Value();
    Object().SetRectAnchors(anchors);
  }
};
REFLECT(AnchorBinding, Binding, FromRight)

// How much room a row, column or grid leaves at one of its sides: so much for each of what is counted.
enum class PaddingType { Left, Right, Top, Bottom };
REFLECT_ENUM(PaddingType, Left, Right, Top, Bottom)
struct LayoutGroupPaddingBinding : ValueBinding<int> {
  PaddingType Type{};
  float Multiplier = 1, Offset = 0;

protected:
  void OnChange() override {
    if (!Value()) return;
    auto& padding = Own<LayoutGroup>().Padding;
    int* sides[] = {&padding.Left, &padding.Right, &padding.Top, &padding.Bottom};
    *sides[static_cast<int>(Type)] = ToInt(std::nearbyint(Multiplier * static_cast<float>(*Value()) + Offset));
  }
};
REFLECT(LayoutGroupPaddingBinding, Binding, Type, Multiplier, Offset)

// ---- scrolling ----

struct SelectionBinding : Binding {
protected:
  void Bind() override {
    collection = FindCollection(Path);
    if (collection) subscriptions.push_back(collection->OnSelectionChange.Subscribe([this] { OnChange(); }));
  }
  void Unbind() override {
    Binding::Unbind();
    collection = nullptr;
  }
  std::shared_ptr<AnyCollection> collection;
};
REFLECT(SelectionBinding, Binding)

struct ScrollToSelectedItemBinding : SelectionBinding {
  float Duration = 1;
  int ChunkSize = 1;     // items in a row or column
  int ScrollBorder = 0;  // so many of these at either end stay at the end
  bool Invert = false;
  bool ForceRebuildLayout = false;

  void SetDuration(float duration) { Duration = duration; }
  float CalculateScrollPosition(int index) const {
    int size = std::max(1, ChunkSize), chunk = index / size, chunks = collection->Count() / size;
    if (chunk <= ScrollBorder) return 0;
    if (chunks - 1 - chunk <= ScrollBorder) return 1;
    return chunks < 2 ? 0 : static_cast<float>(chunk) / static_cast<float>(chunks - 1);
  }

protected:
  void OnChange() override {
    auto* view = Get<ScrollView>();
    if (!collection || !view) return;
    float part = CalculateScrollPosition(collection->SelectedIndex);
    if (ForceRebuildLayout) LayoutNow(Object());
    if (Invert) part = 1 - part;
    scroll.Kill();
    scroll = Tween::Scroll(*view, {part, part}, Duration);  // only where it can
  }

private:
  Tween scroll;
};
REFLECT(ScrollToSelectedItemBinding, SelectionBinding, Duration, ChunkSize, ScrollBorder, Invert, ForceRebuildLayout,
        SetDuration)

// Back to where the list begins, when one of the first is chosen.
struct ScrollToCollectionStartBinding : SelectionBinding {
  float Duration = 1;
  int ScrollBorder = 0;  // so many are the first

  void StopScrolling() { scroll.Kill(); }
  void SetScrollingBlocked(bool isBlocked) {
    if (std::exchange(this->isBlocked, isBlocked) != isBlocked) StopScrolling();
  }

protected:
  void OnChange() override {
    auto* view = Get<ScrollView>();
    if (!collection || !view || isBlocked || collection->SelectedIndex >= ScrollBorder) return;
    scroll.Kill();
    scroll = Tween::Scroll(*view, {}, Duration);  // only where it can
  }

private:
  Tween scroll;
  bool isBlocked = false;
};
REFLECT(ScrollToCollectionStartBinding, SelectionBinding, Duration, ScrollBorder, StopScrolling, SetScrollingBlocked)

struct StopScrollingOnSelectBinding : SelectionBinding {
protected:
  void OnChange() override {
    if (auto* view = Get<ScrollView>(); view && collection) view->Stop();
  }
};
REFLECT(StopScrollingOnSelectBinding, SelectionBinding)

// ---- what fingers do, told to the model ----

// Whoever is above gets the drag, too.
struct IsDraggingBinding : ValueBinding<bool> {
  void OnBeginDrag(PointerEvent& event) override {
    Tell(true);
    Pass(event, hook::OnBeginDrag, &Component::OnBeginDrag);
  }
  void OnDrag(PointerEvent& event) override { Pass(event, hook::OnDrag, &Component::OnDrag); }
  void OnEndDrag(PointerEvent& event) override {
    Tell(false);
    Pass(event, hook::OnEndDrag, &Component::OnEndDrag);
  }
  void OnDisable() override { Tell(false); }

private:
  void Tell(bool isDragging) {
    if (property) *property = isDragging;
  }
  void Pass(PointerEvent& event, unsigned hook, void (Component::*call)(PointerEvent&)) {
    Node* to = FindHandler(Object().Parent(), hook);
    if (!to) return;
    for (auto* component : to->GetAll<Component>())
      if (component->IsActive() && component->hooks & hook) (component->*call)(event);
  }
};
REFLECT(IsDraggingBinding, Binding)

struct IsMouseOverBinding : ValueBinding<bool> {
  void OnPointerEnter(PointerEvent&) override { Tell(true); }
  void OnPointerExit(PointerEvent&) override { Tell(false); }
  void OnDisable() override { Tell(false); }

private:
  void Tell(bool isOver) {
    if (property) *property = isOver;
  }
};
REFLECT(IsMouseOverBinding, Binding)

}  // namespace binding
