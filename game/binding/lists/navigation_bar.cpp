#include "game/binding/lists/navigation_bar.h"

#include "engine/core/time.h"
#include "engine/ui/controls.h"
#include "game/binding/lists/collection_binding.h"

namespace binding {

// The label of what is in sight is selected, and the row of labels stands so that it can be read.
struct NavigationBarBinding : GridBinding {
  Ref<ScrollView> inputScroll;  // none: the one in which it stands
  float elasticity = .1f;       // the seconds that it lags behind

  void OnStart() override {
    GridBinding::OnStart();
    if (!inputScroll) inputScroll = Object().GetAbove<ScrollView>();
  }
  void OnEnable() override { velocity = 0; }
  void OnLateUpdate() override {
    if (!inputScroll || !collection || collection->Count() == 0) return;
    Vec2 at = inputScroll->Position();
    float to = ConvertScrollPosition(inputScroll->Horizontal ? at.x : 1 - at.y);
    auto anchors = Object().RectAnchors();
    if (std::abs(anchors.Pivot.x - to) < .0005f) return;
    anchors.Pivot = {SmoothDamp(anchors.Pivot.x, to, velocity, elasticity, Time::Delta()), .5f};
    anchors.Position = {};
    Object().SetRectAnchors(anchors);
  }

private:
  INavigationItem& Label(int index) const { return dynamic_cast<INavigationItem&>(*collection->GetBaseItem(index)); }
  // Which part of the row belongs to a place of the list.
  float ConvertScrollPosition(float position) {
    int last = collection->Count() - 1;
    float at = Clamp01(position) * static_cast<float>(Label(last).EndIndex());
    int now = 0;
    while (now < last && at >= static_cast<float>(Label(now).EndIndex() + 1)) ++now;
    if (std::exchange(selected, now) != now)
      for (int i = 0; i <= last; ++i) Label(i).SetSelected(i == now);
    float from = static_cast<float>(Label(now).StartIndex()), way = static_cast<float>(Label(now).EndIndex()) - from;
    Node* view = now < std::ssize(items) ? items[now].Get() : nullptr;
    if (!view || Object().Size().x <= 0) return 0;
    Rect row = Object().LocalRect(), place = view->LocalRect();
    float begin = view->LocalPosition().x + place.x - row.x;
    float part = (begin + place.width * (way > 0 ? Clamp01((at - from) / way) : 0)) / row.width;
    float half = std::min(.5f, Object().Parent()->Size().x / row.width / 2);  // what is in sight, on either side of it
    return std::clamp(part, half, 1 - half);
  }
  int selected = -1;
  float velocity = 0;
};
REFLECT(NavigationBarBinding, GridBinding, inputScroll, elasticity)

}  // namespace binding
