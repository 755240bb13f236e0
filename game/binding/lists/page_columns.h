#pragma once
#include "game/binding/lists/collection_binding.h"

namespace binding {

// Where a view wants to stand in a PageColumnsBinding.
struct ColumnPriority : engine::Component {
  int ColumnIndex = 0;
  float Priority = 0;  // higher ones first
};

// Whether it is to be seen there.
struct ColumnVisibility : engine::Component {
  bool isVisible = false;
  engine::Event<> VisibilityChanged;
  bool IsVisible() const { return isVisible; }
  void SetVisible(bool visible) {
    if (std::exchange(isVisible, visible) != visible) VisibilityChanged();
  }
};

// Spreads views over columns with a limited number of places; those of the least priority find none.
struct PageColumnsBinding : GridBinding {
  struct Column {
    engine::Ref<engine::Node> Transform;
    int MaxAmount = 0;
  };
  std::vector<Column> Columns;

  void RearrangeItems();

protected:
  void Bind() override;
  void OnMade(engine::Node& view, int index) override;
  void OnItemInsert(int index, const std::shared_ptr<binding::Context>& item) override;
  void OnItemRemove(int index) override;
  void OnItemsClear() override;

private:
  bool isFilling = false;
  std::vector<engine::Subscription> visibilities;
};

}  // namespace binding
