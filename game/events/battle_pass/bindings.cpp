#include "engine/core/time.h"
#include "engine/motion/tween.h"
#include "engine/ui/graphic.h"
#include "game/binding/values/boolean_binding.h"
#include "game/binding/values/seconds_binding.h"
#include "game/foundation/container.h"
#include "game/foundation/time_provider.h"

// Bindings of the views of the pass.
namespace events {

// The first value, also after a pause, is there at once.
struct BoolTweenColorBinding : binding::BooleanBinding {
  Color TrueColor, FalseColor;
  float Duration = 0;
  bool ResetInitOnDisable = false;
  void OnDisable() override {
    if (ResetInitOnDisable) isInited = false;
  }

protected:
  void ApplyNewValue(bool value) override {
    tween.Kill();
    tween = Tween::Color(Own<Graphic>(), value ? TrueColor : FalseColor, std::exchange(isInited, true) ? Duration : 0);
  }

private:
  Tween tween;
  bool isInited = false;
};
REFLECT(BoolTweenColorBinding, binding::BooleanBinding, TrueColor, FalseColor, Duration, ResetInitOnDisable)

// Changes a flag of one item of a list, for callbacks:
// "Levels:ChangeCollectionItemBoolBinding.ChangeCollectionItemBool(1)".
struct ChangeCollectionItemBoolBinding : binding::Binding {
  enum Mode { TurnOff = 0, TurnOn = 1, Flip = 2, FlipTwice = 3 };
  std::string OffsetPath, ItemPropertyPath;  // OffsetPath: a number that is added to the index; none: 0
  Mode ChangeMode = TurnOff;

  void ChangeCollectionItemBool(int index) {
    if (offset) index += static_cast<int>(offset->GetNumber());
    auto item = collection ? collection->GetBaseItem(index) : nullptr;
    auto flag = item ? item->FindProperty<bool>(ItemPropertyPath, this) : nullptr;
    if (!flag) return;
    bool before = *flag;
    *flag = ChangeMode == TurnOn || (ChangeMode != TurnOff && !before);
    if (ChangeMode == FlipTwice) *flag = before;
  }

protected:
  void Bind() override {
    collection = FindCollection(Path);
    if (!OffsetPath.empty()) offset = FindProperty(OffsetPath);
  }
  void Unbind() override {
    collection = nullptr;
    offset = nullptr;
  }

private:
  std::shared_ptr<binding::AnyCollection> collection;
  std::shared_ptr<AnyProperty> offset;
};
REFLECT_ENUM(ChangeCollectionItemBoolBinding::Mode, TurnOff, TurnOn, Flip, FlipTwice)
REFLECT(ChangeCollectionItemBoolBinding, binding::Binding, OffsetPath, ItemPropertyPath, ChangeMode,
        ChangeCollectionItemBool)

// Stands at a number, along a row of equal items.
struct DividerPositionBinding : binding::PropertyBinding {
  float Multiplier = 0, Offset = 0;
  float Duration = 0;  // it gets there within; the first time it is there

protected:
  void OnChange() override {
    if (!property) return;
    Vec3 place{Multiplier * property->GetFloatValue() + Offset, 0, 0};
    moving.Kill();
    moving = Tween::Move(Object(), place, std::exchange(isInited, true) ? Duration : 0);
  }

private:
  Tween moving;
  bool isInited = false;
};
REFLECT(DividerPositionBinding, binding::Binding, Multiplier, Offset, Duration)

// How much of the time between two moments is left.
struct TimeToFillAmountBinding : binding::SecondsBinding {
  std::string EndPath;
  void OnUpdate() override { OnChange(); }

protected:
  void Bind() override {
    SecondsBinding::Bind();
    Follow(end = FindProperty(EndPath));
  }
  void Unbind() override {
    SecondsBinding::Unbind();
    end = nullptr;
  }
  void OnChange() override {
    if (!property || !end) return;
    double left = end->GetNumber() - static_cast<double>(Container::Get<TimeProvider>().GetUtcTime());
    double length = end->GetNumber() - property->GetNumber();
    constexpr double Steps = 500;  // more can't be seen
    Own<Image>().Amount =
        length > 0 ? static_cast<float>(std::round(std::clamp(left / length, 0., 1.) * Steps) / Steps) : 0;
  }

private:
  std::shared_ptr<AnyProperty> end;
};
REFLECT(TimeToFillAmountBinding, binding::SecondsBinding, EndPath)

}  // namespace events
