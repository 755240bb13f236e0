#pragma once
#include <map>

#include "game/binding/lists/recycable.h"

namespace binding {

// An endless tape: behind its last item comes the first. Only those in sight have views, a few items may have several.
struct RingRecycleList : engine::Component {
  engine::Asset<engine::Template> ItemTemplate;
  engine::Ref<engine::Node> ViewportRect, ContentPivot;  // the second one moves; the first item hangs on it
  float Space = 0;
  RecycableListAxis Axis = RecycableListAxis::Horizontal;

  engine::Event<int, engine::Node*> Fill;

  void Init(int items);
  void Clear() { Init(0); }
  std::vector<engine::Node*> GetVisibleItems() const;  // in the order of the tape
  float GetBlockSize() const;                          // from one item to the next
  float GetTapeSize() const { return GetBlockSize() * static_cast<float>(count); }
  float GetContentPosition() const;
  void SetContentPosition(float position);  // any: the tape has no end
  void OnLateUpdate() override;

private:
  float Direction() const { return Axis == RecycableListAxis::Vertical ? -1.f : 1.f; }  // downwards
  std::optional<foundation::Pool<engine::Node>> pool;
  std::map<int, engine::Ref<engine::Node>> visible;  // by their place on the tape, from which it goes on both ways
  int count = 0;
};

}  // namespace binding
