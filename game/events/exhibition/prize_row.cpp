#include "engine/async/waits.h"
#include "engine/ui/graphic.h"
#include "engine/ui/layout.h"
#include "game/ui/sound/sound_manager.h"
#include "game/ui/tween_nodes/tween_node.h"

// What happens in a row of prizes when one of them is bought.
namespace events {
namespace {

// Something in a row moves to the left, to another place. Those between make room for it.
struct MoveHorizontalLayoutItemTweenNode : ui::TweenNode {
  std::string oldIndexField, newIndexField;  // of the message
  float duration = .5f;
  Ref<LayoutGroup> layout;
  Ease ease = Ease::InOutCubic;
  Curve itemMovingCurve;  // how far it is off its way, over times from 0 to 1
  Vec3 itemMovingOffset;
  Ref<TweenNode> parallelMovingNode;  // may be missing

  Task<> Play(ui::TweenArgs args) override {
    int from = args.GetInt(oldIndexField), to = args.GetInt(newIndexField);
    if (from <= to) co_return;
    Moving moving(ui::Need(layout));
    std::vector<Ref<Node>> items;
    std::vector<Vec3> places;
    for (auto& child : layout->Object().Children()) {
      items.push_back(*child);
      places.push_back(child->LocalPosition());
    }
    for (int i = to; i < from; ++i) Tween::Move(*items.at(i), places.at(i + 1), duration).With(ease);
    if (parallelMovingNode) Detach(ui::PlayNode(parallelMovingNode, args));
    auto& item = *items.at(from);
    auto move = [this, &item, start = places[from], end = places[to]](float part) {
      item.SetLocalPosition(Lerp(start, end, Clamp01(part)) + itemMovingOffset * itemMovingCurve.At(part));
    };
    co_await Tween::Value(item, 0.f, 1.f, duration, move).With(ease);
    if (items[from]) items[from]->SetSiblingIndex(to);
  }

private:
  struct Moving {  // the row places nobody meanwhile
    Ref<LayoutGroup> row;
    explicit Moving(LayoutGroup& row) : row(row) { row.SetEnabled(false); }
    Moving(const Moving&) = delete;
    ~Moving() {
      if (row) row->SetEnabled(true);
    }
  };
};
REFLECT(MoveHorizontalLayoutItemTweenNode, ui::TweenNode, oldIndexField, newIndexField, duration, layout, ease,
        itemMovingCurve, itemMovingOffset, parallelMovingNode)

struct ExhibitionHighlightable : Component {
  Ref<Graphic> highlight;
  float appearDuration = .15f, fadeDuration = .35f;
  ui::SoundManager::Clip audioClip;  // may be missing
  ui::SoundChannelType channel = ui::SoundChannelType::UI;

  void Highlight() {
    lighting.Kill();
    if (audioClip) ui::SoundManager::PlayEffect(audioClip, channel);
    auto& light = ui::Need(highlight);
    lighting =
        Sequence(light).Append(Tween::Alpha(light, 1, appearDuration)).Append(Tween::Alpha(light, 0, fadeDuration));
  }

private:
  Tween lighting;
};
REFLECT(ExhibitionHighlightable, Component, highlight, appearDuration, fadeDuration, audioClip, channel)

// One after the other: what is still to be had.
struct ExhibitionHighlightItemsTweenNode : ui::TweenNode {
  std::string skipItemsField;  // of the message: so many of the row are passed over
  int skipItemsOffset = 0;
  Ref<Node> layoutTransform;
  std::vector<Ref<ExhibitionHighlightable>> anotherItems;  // after those of the row
  float delay = .1f;

  Task<> Play(ui::TweenArgs args) override {
    int skip = args.GetInt(skipItemsField) + skipItemsOffset;
    std::vector<Ref<ExhibitionHighlightable>> items;
    for (auto& child : ui::Need(layoutTransform).Children())
      if (auto* item = skip-- > 0 ? nullptr : child->GetBelow<ExhibitionHighlightable>()) items.push_back(*item);
    for (auto& item : anotherItems)
      if (std::ranges::count(items, item) == 0) items.push_back(item);
    for (auto& item : items) {
      co_await Delay(delay);
      if (item) item->Highlight();
    }
  }
};
REFLECT(ExhibitionHighlightItemsTweenNode, ui::TweenNode, skipItemsField, skipItemsOffset, layoutTransform,
        anotherItems, delay)

}  // namespace
}  // namespace events
