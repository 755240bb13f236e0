#pragma once
#include "engine/ui/controls.h"

namespace binding {

// Turns a horizontal scroll view into a carousel: the item nearest the middle is the current one, grows, and glides
// there once the finger is up and the throw has slowed.
struct SnapScroll : engine::Component {
  float Size = 400;  // from the middle of one item to that of the next
  float SnapSpeed = 8;
  float ScaleDistance = 250;  // an item so far from the middle has its full size
  float MinScale = .5f, MaxScale = 1, ScaleSpeed = 10;
  float ScrollVelocityThreshold = 400;  // units a second: below it, the glide takes over

  engine::Event<> OnCurrentIndexChanged;
  std::optional<int> CurrentIndex() const { return currentIndex; }
  void SetCurrentIndex(std::optional<int> index);

  void Insert(int index, engine::Node& item);
  void Add(engine::Node& item) { Insert(static_cast<int>(items.size()), item); }
  void Remove(int index);
  void Clear();

  void OnWake() override { Prepare(); }
  void OnUpdate() override;
  void OnRectChanged() override { Arrange(); }
  void OnBeginDrag(engine::PointerEvent&) override;
  void OnDrag(engine::PointerEvent&) override {}
  void OnEndDrag(engine::PointerEvent&) override { isDragging = false; }

private:
  bool Prepare();  // a list may fill it before it wakes
  void Arrange();
  engine::Ref<engine::ScrollView> scroll;
  std::vector<engine::Ref<engine::Node>> items;
  std::optional<int> currentIndex;
  bool isDragging = false;
};

}  // namespace binding
