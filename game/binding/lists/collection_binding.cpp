/*
 * Keeps a row of views in step with a collection. Bind subscribes to the collection and then
 * replays its present items as inserts, so subclasses handle old and new items on one path.
 * GridBinding holds one slot in `items` per item, empty where no view could be made, so that a
 * collection index also finds the view.
 */
#include "game/binding/lists/collection_binding.h"

#include "engine/ui/layout.h"
#include "game/foundation/scene_utils.h"

namespace binding {

REFLECT(CollectionBinding, Binding)
REFLECT(GridBinding, CollectionBinding, Template, ForceRebuildLayout, RespectSorting)

Node& MakeItemView(const engine::Template& from, Node& parent, std::shared_ptr<Context> item, int index) {
  Node& view = Instantiate(*from.Root, &parent, {.AtOrigin = true});
  view.SetLocalScale({1, 1, 1});
  view.Name = std::to_string(index);
  auto* data = view.Add<ItemDataContext>();
  // The index is set before the model, so that whatever SetContext sets off already sees it.
  data->Index = index;
  data->SetContext(std::move(item));
  return view;
}

void SetItem(Node& view, std::shared_ptr<Context> item, int index) {
  auto& data = GetOrAdd<ItemDataContext>(view);
  data.Index = index;
  data.SetContext(std::move(item), true);
}

void CollectionBinding::Bind() {
  collection = FindCollection(Path);
  if (!collection) return;
  subscriptions.push_back(collection->OnItemInsert.Subscribe(
      [this](int index, const std::shared_ptr<binding::Context>& item) { OnItemInsert(index, item); }));
  subscriptions.push_back(collection->OnItemRemove.Subscribe([this](int index) { OnItemRemove(index); }));
  subscriptions.push_back(collection->OnItemsClear.Subscribe([this] { OnItemsClear(); }));
  // The pointer and the count are read again on each pass, since making a view can run code that
  // unbinds this list.
  for (int i = 0; collection && i < collection->Count(); ++i) try {  // the others come all the same
      OnItemInsert(i, collection->GetBaseItem(i));
    } catch (...) {
      LogCurrentException(Object().Path() + ": " + TypeName(*this));
    }
}

void CollectionBinding::Unbind() {
  Binding::Unbind();
  // `collection` is null before OnItemsClear runs, by which overrides can tell unbinding from a
  // cleared list; a second Unbind clears nothing.
  if (auto old = std::exchange(collection, nullptr)) OnItemsClear();
}

Asset<engine::Template> GridBinding::TemplateFor(const binding::Context& item) const {
  if (Template) return Template;
  auto* page = dynamic_cast<const IPageContext*>(&item);
  if (!page) {
    Console::ErrorOnce(Object().Path() + ": there is no template, and " + TypeName(item) + " brings none");
    return nullptr;
  }
  auto own = LoadNow<engine::Template>(page->TemplatePath);
  if (!own) Console::ErrorOnce(Object().Path() + ": there is no view " + page->TemplatePath);
  return own;
}

// Views of models that list an Id are called by it, so that roads find them wherever they stand.
static const std::string* IdOf(const binding::Context& item) {
  auto* type = FindType(typeid(item));
  auto* id = type ? type->FindField("Id") : nullptr;
  if (!id || id->type != &valueType<std::string>) return nullptr;
  // The type is that of the whole object, so the field must be reached from the start of the whole
  // object, which the cast to void gives, and not from its Context part.
  return static_cast<const std::string*>(id->In(const_cast<void*>(dynamic_cast<const void*>(&item))));
}

Node* GridBinding::MakeView(int index, const std::shared_ptr<binding::Context>& item) {
  auto from = item ? TemplateFor(*item) : nullptr;
  if (!from) return nullptr;
  Node& view = MakeItemView(*from, ParentFor(*item), item, index);
  if (auto* id = IdOf(*item); id && !id->empty()) view.Name = *id;
  items[index] = &view;
  if (RespectSorting) {
    // Before the view of the next item that has one: others may stand between them, or be on their way out.
    auto next = std::ranges::find_if(items.begin() + index + 1, items.end(), [](auto& other) { return bool(other); });
    // With A and C at siblings 0 and 1, a B inserted between them finds C and takes its index 1.
    // With no later view it stays where it was added.
    if (next != items.end()) view.SetSiblingIndex((*next)->SiblingIndex());
  }
  OnMade(view, index);
  if (ForceRebuildLayout) LayoutNow(Object());
  return &view;
}

void GridBinding::OnItemInsert(int index, const std::shared_ptr<binding::Context>& item) {
  // The slot comes before the view and stays if none can be made, so later indices still match.
  items.emplace(items.begin() + std::min<std::ptrdiff_t>(index, std::ssize(items)));
  MakeView(index, item);
}

void GridBinding::OnItemRemove(int index) {
  if (index >= std::ssize(items)) return;
  auto view = items[index];
  // The slot goes at once, however long the view takes to leave, so that the indices of the others
  // stay right.
  items.erase(items.begin() + index);
  if (view) Leave(*view);
}

void GridBinding::OnItemsClear() {
  items.clear();
  DestroyChildren(Object());
}

}  // namespace binding
