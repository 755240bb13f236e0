#pragma once
#include "engine/assets/asset.h"
#include "engine/assets/template.h"
#include "game/foundation/pool.h"

// Long lists have views only for what is in sight. Whoever owns the list gives each view its content in `Fill`, and all
// of it: views are used again.
namespace binding {

enum class RecycableListAxis { Horizontal = 0, Vertical = 1 };

// Items of one size in a row or a column of a scroll view's content.
struct RecycableList : engine::Component {
  engine::Asset<engine::Template> ItemTemplate;
  engine::Ref<engine::Node> ViewportRect, ContentRect;
  int Space = 0;
  RecycableListAxis Axis = RecycableListAxis::Vertical;
  float StartOffset = 0, EndOffset = 0;  // what counts as visible before and behind the viewport

  engine::Event<int, engine::Node*> Fill;

  void Init(int count);
  engine::Vec3 CalculateItemPosition(int index) const;
  void OnLateUpdate() override;

private:
  float Scrolled() const;  // how much of the content lies before the viewport
  std::optional<foundation::Pool<engine::Node>> pool;
  std::vector<engine::Ref<engine::Node>> visibleItems;  // in the order of their items
  int first = 0;                                        // the item of the first of them
  int count = 0;
  float itemSize = 0;
};

// Cells that somebody else has laid out: those that overlap the bounds have a view.
struct RecycableCells : engine::Component {
  engine::Ref<engine::Node> bounds, poolTransform;
  engine::Asset<engine::Template> itemTemplate;
  int startCapacity = 0;

  engine::Event<int, engine::Node*> Fill;

  void Init(std::vector<engine::Ref<engine::Node>> cells);
  engine::Node* ViewAt(int index) const;  // null while the cell is out of sight
  void OnLateUpdate() override;

private:
  std::optional<foundation::Pool<engine::Node>> pool;
  std::vector<engine::Ref<engine::Node>> cells, items;
};

}  // namespace binding
