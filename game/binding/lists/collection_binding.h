#pragma once
#include "engine/assets/asset.h"
#include "engine/assets/template.h"
#include "game/binding/binding.h"

// Views that follow a list of models.
namespace binding {

// A model that brings its own view. Mixed into a Context: struct OfferItem : Context, IPageContext { … }.
struct IPageContext {
  std::string TemplatePath;
  explicit IPageContext(std::string path = {}) : TemplatePath(std::move(path)) {}
  virtual ~IPageContext() = default;
};

// Hears what happens to the list, after it has heard of all that is in it already. Inserts and removals come before
// the list changes.
struct CollectionBinding : Binding {
protected:
  std::shared_ptr<AnyCollection> collection;

  virtual void OnItemInsert(int index, const std::shared_ptr<binding::Context>& item) = 0;
  virtual void OnItemRemove(int index) = 0;
  virtual void OnItemsClear() = 0;  // also when it is unbound

  void Bind() override;
  void Unbind() override;
};

// One view for each item, below this object. What its relatives do differently, they override.
struct GridBinding : CollectionBinding {
  engine::Asset<engine::Template> Template;  // none: items bring their own
  bool ForceRebuildLayout = false;           // after each item
  bool RespectSorting = false;               // views stand in the order of the items, else in that of their coming

protected:
  std::vector<engine::Ref<engine::Node>> items;  // the views, by item; empty where none could be made

  virtual engine::Asset<engine::Template> TemplateFor(const binding::Context& item) const;  // empty: no view
  virtual engine::Node& ParentFor(const binding::Context& item) { return Object(); }
  virtual void OnMade(engine::Node& view, int index) {}  // it has its model already
  virtual void Leave(engine::Node& view) { view.DestroyNow(); }

  engine::Node* MakeView(int index, const std::shared_ptr<binding::Context>& item);  // into its place in `items`
  void OnItemInsert(int index, const std::shared_ptr<binding::Context>& item) override;
  void OnItemRemove(int index) override;
  void OnItemsClear() override;
};

// Copies a template below an object and binds it to its model.
engine::Node& MakeItemView(const engine::Template& from, engine::Node& parent, std::shared_ptr<Context> item,
                           int index = 0);
// Puts a model on a view that is used again.
void SetItem(engine::Node& view, std::shared_ptr<Context> item, int index);

}  // namespace binding
