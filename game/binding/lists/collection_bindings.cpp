/*
 * Grid lists that mostly differ in the answers they give to GridBinding: which template an item
 * gets, which parent its view goes under, and what happens when it is made or removed. ParentFor
 * is asked before the new view exists, so rows and columns are chosen by what they hold at that
 * moment. Lists that put views under parents given from outside must empty those themselves in
 * OnItemsClear, because the base only empties this object. The recycling list is the exception: it
 * keeps no views and passes counts and models to another component.
 */
#include "engine/ui/layout.h"
#include "game/binding/lists/animated_items.h"
#include "game/binding/lists/collection_binding.h"
#include "game/binding/lists/recycable.h"
#include "game/binding/lists/snap_scroll.h"
#include "game/foundation/scene_utils.h"

// Lists that differ in where their views go.
namespace binding {

struct TemplateByType {
  std::string Type;  // of the item
  Asset<Template> Template;
};
REFLECT(TemplateByType, void, Type, Template)

struct GridBindingByType : GridBinding {
  std::vector<TemplateByType> Types;

protected:
  Asset<engine::Template> TemplateFor(const binding::Context& item) const override {
    // The first entry with the item's type name wins. Without a match there is no view, and the
    // inherited Template is not tried.
    auto found = std::ranges::find(Types, TypeName(item), &TemplateByType::Type);
    return found == Types.end() ? nullptr : found->Template;
  }
};
REFLECT(GridBindingByType, GridBinding, Types)

struct PageCollectionBinding : GridBinding {
  PageCollectionBinding() { RespectSorting = true; }
};
REFLECT(PageCollectionBinding, GridBinding)

namespace {

void ClearAll(const std::vector<Ref<Node>>& parents) {
  for (auto& parent : parents)
    if (parent) DestroyChildren(*parent);
}

}  // namespace

// A strip of tabs: the chosen one stands in a place of its own, with no other before it.
struct TabsCollectionBinding : GridBinding {
  Ref<Node> NotSelectedParent, SelectedParent;

protected:
  Node& ParentFor(const binding::Context&) override { return NotSelectedParent ? *NotSelectedParent : Object(); }
  void Bind() override {
    GridBinding::Bind();
    if (!collection) return;
    subscriptions.push_back(collection->OnSelectionChange.Subscribe([this] { Place(); }));
    // Inserts are announced before the list changes, so the views are placed again once the count
    // has changed.
    subscriptions.push_back(collection->ItemsCount.OnChange.Subscribe([this] { Place(); }));
    Place();
  }
  void OnItemsClear() override {
    // With `items` empty, Place has nothing to loop over and so does not touch `collection`, which
    // is null when this runs on unbinding.
    items.clear();
    ClearAll({NotSelectedParent, SelectedParent});
  }

private:
  void Place() {
    for (int i = 0; i < std::ssize(items); ++i) {
      // A selected index that fits no item, such as -1, sends all views to NotSelectedParent.
      auto& parent = i == collection->SelectedIndex ? SelectedParent : NotSelectedParent;
      if (items[i] && parent && items[i]->Parent() != &*parent) items[i]->SetParent(&*parent);
    }
  }
};
REFLECT(TabsCollectionBinding, GridBinding, NotSelectedParent, SelectedParent)

// The first row with room; the last one takes what is too much.
struct RowsBinding : GridBinding {
  std::vector<Ref<Node>> Rows;
  int ItemsPerRow = 3;

protected:
  Node& ParentFor(const binding::Context&) override {
    Node* last = &Object();
    // `last` is set before its children are counted, so it ends as the last row if none has room.
    // With 3 items per row, rows of 3, 1 and 0 give the second, and rows of 3, 3 and 3 the third.
    // Without rows the view goes below this object.
    for (auto& row : Rows)
      if (row && (last = row.Get())->ChildCount() < ItemsPerRow) break;
    return *last;
  }
  void OnItemsClear() override {
    items.clear();
    ClearAll(Rows);
  }
};
REFLECT(RowsBinding, GridBinding, Rows, ItemsPerRow)

// The shortest column.
struct ColumnsBinding : GridBinding {
  std::vector<Ref<Node>> Columns;

protected:
  Node& ParentFor(const binding::Context&) override {
    // Sizes must include the views made just before, or several items in a row would pick the same
    // column. This costs a layout for each item.
    LayoutAll();
    Node* shortest = nullptr;
    for (auto& column : Columns)
      if (column && (!shortest || column->Size().y < shortest->Size().y)) shortest = column.Get();
    return shortest ? *shortest : Object();
  }
  void OnItemsClear() override {
    items.clear();
    ClearAll(Columns);
  }
};
REFLECT(ColumnsBinding, GridBinding, Columns)

// Makes rows as it needs them. Views stay until the list is cleared.
struct DynamicRowBinding : GridBinding {
  Asset<engine::Template> RowTemplate;
  int MaxItemsPerRow = 2;

protected:
  Node& ParentFor(const binding::Context&) override {
    // Rows are tried from the last to the first, and one is added when none has room.
    for (int i = Object().ChildCount(); i-- > 0;)
      if (Object().Child(i)->ChildCount() < MaxItemsPerRow) return *Object().Child(i);
    // While the list is being bound, this is caught and logged for each item, whose slot stays
    // empty.
    if (!RowTemplate) throw std::runtime_error("there is no template for rows");
    Node& row = Instantiate(*RowTemplate->Root, &Object(), {.AtOrigin = true});
    // The new row is already counted as a child, hence the -1.
    row.Name = std::to_string(Object().ChildCount() - 1);
    return row;
  }
  void OnItemRemove(int) override {}
};
REFLECT(DynamicRowBinding, GridBinding, RowTemplate, MaxItemsPerRow)

// With something between neighbours, such as an arrow from one step to the next.
struct SeparatedGridBinding : GridBinding {
  Asset<engine::Template> SeparatorTemplate;

protected:
  void OnItemInsert(int index, const std::shared_ptr<binding::Context>& item) override {
    // The separator is made before the view, so that it stands ahead of it among the children. The
    // one before item 2 is separators[1].
    if (index > 0 && SeparatorTemplate)
      separators.emplace(separators.begin() + std::min<std::ptrdiff_t>(index - 1, std::ssize(separators)),
                         Instantiate(*SeparatorTemplate->Root, &Object(), {.AtOrigin = true}));
    GridBinding::OnItemInsert(index, item);
  }
  void OnItemRemove(int index) override {
    // The upper bound also covers a list without a SeparatorTemplate, where there are no
    // separators to take away.
    if (index > 0 && index <= std::ssize(separators)) {
      if (auto& separator = separators[index - 1]) separator->DestroyNow();
      separators.erase(separators.begin() + index - 1);
    }
    GridBinding::OnItemRemove(index);
  }
  void OnItemsClear() override {
    // Only the references are dropped here; the separators are children of this object and go with
    // the views in the base.
    separators.clear();
    GridBinding::OnItemsClear();
  }

private:
  std::vector<Ref<Node>> separators;  // the first stands before the second item
};
REFLECT(SeparatedGridBinding, GridBinding, SeparatorTemplate)

// Around the middle, each item turned further. Shows what is there when it is bound.
struct RoundCollectionBinding : GridBinding {
  float Angle = -45;

protected:
  void Bind() override {
    GridBinding::Bind();
    // Later changes are no longer heard. Unbind still clears the views, since it calls
    // OnItemsClear itself.
    subscriptions.clear();
  }
  void OnMade(Node& view, int index) override {
    // At -45 degrees, item 0 stands upright and item 2 is turned by -90.
    view.SetLocalRotation(Quat::Euler({0, 0, Angle * static_cast<float>(index)}));
  }
};
REFLECT(RoundCollectionBinding, GridBinding, Angle)

// Each item is seen for a while, however long it stays in the list.
struct NotificationQueueBinding : GridBinding {
  float NotificationLifetime = 1;
  void OnDisable() override { OnItemsClear(); }

protected:
  void OnItemInsert(int index, const std::shared_ptr<binding::Context>& item) override {
    // An item that arrives while this is inactive gets no view, and none is made up for later.
    auto from = item && IsActive() ? TemplateFor(*item) : nullptr;
    if (!from) return;
    Node& view = MakeItemView(*from, Object(), item, index);
    // Here `items` holds what is on show, in order of arrival, and is not indexed like the
    // collection.
    items.emplace_back(&view);
    Run(Show(view.Get<AnimatedItem>()));
  }
  void OnItemRemove(int) override {}
  void OnItemsClear() override {
    for (auto& view : std::exchange(items, {}))
      if (view) Leave(*view);
  }
  void Leave(Node& view) override {
    if (auto* item = view.Get<AnimatedItem>()) item->Leave();
    else view.DestroyNow();
  }

private:
  Task<> Show(Ref<AnimatedItem> item) {
    if (!item) throw std::runtime_error("notifications need an animated item");
    item->Show();
    co_await Delay(NotificationLifetime);
    // The view may have been cleared and destroyed during the wait.
    if (!item) co_return;
    // It is taken out before it leaves, so that a later clear does not make it leave again.
    std::erase(items, &item->Object());
    item->Leave();
  }
};
REFLECT(NotificationQueueBinding, GridBinding, NotificationLifetime)

// Thousands of items: the list on the same object has views only for those in sight.
struct RecycableListBinding : CollectionBinding {
  void OnUpdate() override {
    // However many changes came since the last update, the list is set up once. Waiting also
    // matters because inserts and removals are announced before the list changes, when Count is
    // still the old one.
    if (!collection || !std::exchange(needToUpdate, false)) return;
    Own<RecycableList>().Init(collection->Count());
  }

protected:
  void Bind() override {
    CollectionBinding::Bind();
    subscriptions.push_back(Own<RecycableList>().Fill.Subscribe([this](int index, Node* view) {
      if (collection) SetItem(*view, collection->GetBaseItem(index), index);
    }));
    needToUpdate = true;
  }
  void OnItemInsert(int, const std::shared_ptr<binding::Context>&) override { needToUpdate = true; }
  void OnItemRemove(int) override { needToUpdate = true; }
  void OnItemsClear() override {
    needToUpdate = true;
    // After unbinding, OnUpdate returns early for want of a collection, so the list is emptied
    // here. A clear while bound is left to the next update.
    if (auto* list = Get<RecycableList>(); list && !collection) list->Init(0);
  }

private:
  bool needToUpdate = false;
};
REFLECT(RecycableListBinding, CollectionBinding)

// A carousel that selects the item in its middle.
struct SnapSrollBinding : GridBinding {
protected:
  void Bind() override {
    // This must come before the base binds, because the replayed items reach OnMade, which uses
    // `scroll`.
    scroll = Own<SnapScroll>();
    GridBinding::Bind();
    // Subscribed after the filling, so that views being inserted do not change the selection; the
    // call below then selects once.
    subscriptions.push_back(scroll->OnCurrentIndexChanged.Subscribe([this] { OnCurrentIndexChanged(); }));
    OnCurrentIndexChanged();
  }
  void OnMade(Node& view, int index) override { scroll->Insert(index, view); }
  void OnItemRemove(int index) override {
    if (index < std::ssize(items)) items.erase(items.begin() + index);
    scroll->Remove(index);
  }
  void OnItemsClear() override {
    items.clear();
    if (scroll) scroll->Clear();
  }

private:
  void OnCurrentIndexChanged() {
    // When the carousel has no current item, -1 is selected.
    if (collection) collection->SelectItem(scroll->CurrentIndex().value_or(-1));
  }
  Ref<SnapScroll> scroll;
};
REFLECT(SnapSrollBinding, GridBinding)

}  // namespace binding
