/*
 * Shows a row or column of items that repeats without end, fills it from a collection and moves
 * it. The position is kept within one length of the tape, and the late update works out which
 * places are in sight, maps them to items by remainder and gives them pooled views. The binding
 * gathers changes of the collection into one `Init` in its next update. The scroller touches the
 * ring through its content position alone, so drifting and dragging need no knowledge of the
 * views.
 */
#include "game/binding/lists/ring.h"

#include "engine/core/time.h"
#include "engine/motion/motion.h"
#include "engine/render/camera.h"
#include "engine/ui/pointers.h"
#include "game/binding/lists/collection_binding.h"

namespace binding {

REFLECT(RingRecycleList, Component, ItemTemplate, ViewportRect, ContentPivot, Space, Axis)

void RingRecycleList::Init(int items) {
  if (!ItemTemplate || !ViewportRect || !ContentPivot) throw std::runtime_error("the ring lacks a part");
  if (!pool) pool.emplace(*ItemTemplate->Root, *ContentPivot);
  pool->UnspawnAll();
  visible.clear();
  count = std::max(0, items);
}

std::vector<Node*> RingRecycleList::GetVisibleItems() const {
  std::vector<Node*> views;
  for (auto& [key, view] : visible)
    if (view) views.push_back(view.Get());
  return views;
}

float RingRecycleList::GetBlockSize() const { return ItemTemplate->Root->Size()[static_cast<int>(Axis)] + Space; }
float RingRecycleList::GetContentPosition() const {
  return ContentPivot->RectAnchors().Position[static_cast<int>(Axis)] * Direction();
}
// Wraps into the range from 0 up to the tape's length: with a tape of 500, -60 becomes 440. The
// picture stays the same, as it repeats after that length, but the places in sight shift by
// `count`, so views are handed back and filled again at the jump. An empty tape is left where it
// is.
void RingRecycleList::SetContentPosition(float position) {
  float tape = GetTapeSize();
  if (tape <= 0) return;
  auto anchors = ContentPivot->RectAnchors();
  anchors.Position[static_cast<int>(Axis)] = (position - tape * std::floor(position / tape)) * Direction();
  ContentPivot->SetRectAnchors(anchors);
}

void RingRecycleList::OnLateUpdate() {
  if (count == 0 || !ViewportRect || !ContentPivot) return;
  Rect sight = ViewportRect->LocalRect();
  Vec3 start = ViewportRect->ToLocal(ContentPivot->Position());
  bool isVertical = Axis == RecycableListAxis::Vertical;
  // `from` and `to` are the edges of the viewport measured along the tape from the first item,
  // downwards in a column, which is why the vertical case has its sign turned.
  float from = isVertical ? start.y - sight.Max().y : sight.x - start.x, half = (GetBlockSize() - Space) / 2;
  float to = from + ViewportRect->Size()[static_cast<int>(Axis)];
  // An item reaches half its size to both sides of its place. With items of 100, a block of 110
  // and a viewport from 0 to 300, the range is ceil(-50 / 110) = 0 to floor(350 / 110) = 3; item 3
  // has its centre at 330 and begins at 280.
  int first = ToInt(std::ceil((from - half) / GetBlockSize())), last = ToInt(std::floor((to + half) / GetBlockSize()));

  std::erase_if(visible, [&](auto& item) {  // what leaves is free for what comes
    bool isOut = item.first < first || item.first > last || !item.second;
    if (isOut) pool->Unspawn(item.second.Get());
    return isOut;
  });
  for (int key = first; key <= last; ++key) {
    if (visible.contains(key)) continue;
    Node& view = pool->Spawn();
    visible[key] = &view;
    float at = GetBlockSize() * static_cast<float>(key) * Direction();
    view.SetLocalPosition(isVertical ? Vec3(0, at, 0) : Vec3(at, 0, 0));
    // The remainder of a negative place is negative in C++, so `count` is added: place -1 of 5
    // items gives -1, then 4, the last item.
    int index = (key % count + count) % count;
    view.Name = std::to_string(index);
    Fill(index, &view);
  }
}

struct RingRecycleListBinding : CollectionBinding {
  void OnUpdate() override {
    // However many changes came since the last update, the ring is set up once, with the count as
    // it is now.
    if (std::exchange(needToUpdate, false)) Own<RingRecycleList>().Init(collection ? collection->Count() : 0);
  }

protected:
  void Bind() override {
    CollectionBinding::Bind();
    subscriptions.push_back(Own<RingRecycleList>().Fill.Subscribe([this](int index, Node* view) {
      // Until the next update the ring still has its old count, so it may ask for an item that has
      // just been removed.
      if (collection && index < collection->Count()) SetItem(*view, collection->GetBaseItem(index), index);
    }));
    needToUpdate = true;
  }
  void OnItemInsert(int, const std::shared_ptr<binding::Context>&) override { needToUpdate = true; }
  void OnItemRemove(int) override { needToUpdate = true; }
  void OnItemsClear() override { needToUpdate = true; }

private:
  bool needToUpdate = false;
};
REFLECT(RingRecycleListBinding, CollectionBinding)

// The ring drifts by itself, follows a finger, and comes back to its pace when it was thrown.
struct RingRecycleListScroller : Component {
  float Autospeed = -60;    // units a second
  float DecreaseSpeed = 2;  // the higher, the sooner

  void OnEnable() override { speed = Autospeed; }
  void OnBeginDrag(PointerEvent& event) override { held = PlaceOf(event); }
  void OnDrag(PointerEvent& event) override {
    auto at = PlaceOf(event);
    // Without a place before or now, as when the pointer's ray missed the object, there is no
    // distance to go. `held` is then set to the new place, so the ring doesn't leap when the
    // finger is found again.
    if (held && at) {
      Move(*at - *held);
      // The speed of the last step is what the throw starts with: 5 units in 0.02 s make 250 units
      // a second.
      if (Time::Delta() > 0) speed = (*at - *held) / Time::Delta();
    }
    held = at;
  }
  void OnEndDrag(PointerEvent&) override { held.reset(); }
  void OnUpdate() override {
    if (held || Motion::Rests(0)) return;
    // A share of the difference goes each frame: from 300 towards -60 with a `DecreaseSpeed` of 2
    // and 0.02 s, 4% of 360 are lost, leaving 285.6. The clamp keeps a long frame from
    // overshooting `Autospeed`.
    speed += (Autospeed - speed) * Clamp01(DecreaseSpeed * Time::Delta());
    Move(speed * Time::Delta());
  }

private:
  std::optional<float> PlaceOf(const PointerEvent& event) const {
    Vec3 at;
    if (!event.PressCamera || !event.PressCamera->PointOn(Object(), event.Position, at)) return {};
    Vec3 local = Object().ToLocal(at);
    // The sign agrees with the ring's content position, which grows downwards in a column, so the
    // tape goes with the finger.
    return Get<RingRecycleList>()->Axis == RecycableListAxis::Vertical ? -local.y : local.x;
  }
  void Move(float delta) {
    auto& ring = *Get<RingRecycleList>();
    ring.SetContentPosition(ring.GetContentPosition() + delta);
  }
  std::optional<float> held;  // where the finger was
  float speed = 0;
};
REFLECT(RingRecycleListScroller, Component, Autospeed, DecreaseSpeed)

}  // namespace binding
