#pragma once
#include "game/ui/elements/mvvm_element.h"

namespace ui {

struct RecycableCellsElementView : ViewFacade {
  engine::Ref<engine::Node> Bounds;  // what is in sight
  int ElementMargin = 0;             // so many more on each side
  engine::Ref<engine::Node> CellsContainer;
  engine::Asset<engine::Template> CellTemplate;  // an empty place

  engine::Event<> LateUpdated;
  void OnLateUpdate() override { LateUpdated(); }
};

class RecycableCellsElementLogic;

// A long list of elements. Each has a place, but only those in sight have a view.
class RecycableCellsElementModel : public MvvmElement<RecycableCellsElementLogic> {
public:
  using Elements = std::vector<std::shared_ptr<IWindowElement>>;
  using MvvmElement::MvvmElement;
  void SetElements(Elements to);
  const Elements& GetElements() const { return elements; }

private:
  void Dispose() override { elements.clear(); }
  Elements elements;
};

class RecycableCellsElementLogic : public ViewLogic<RecycableCellsElementView, RecycableCellsElementModel> {
public:
  void HideAll();
  void Rebuild();

private:
  void InitializeInternal() override {}
  void DeInitializeInternal() override;
  void ShowVisible();
  std::vector<engine::Ref<engine::Node>> cells;  // they stay when the list changes
  std::vector<char> showFlags;
};

// A pool of views from one template, for elements that come and go.
struct PoolView : ViewFacade {
  engine::Ref<engine::Node> PoolContainer;
  int StartCapacity = 0;
};

class PoolLogic;

class PoolModel : public MvvmElement<PoolLogic> {
public:
  const std::string TemplatePath;
  explicit PoolModel(std::string templatePath) : TemplatePath(std::move(templatePath)) {}
  std::shared_ptr<ViewPool> GetPool() const;  // empty before it has its object
};

class PoolLogic : public ViewLogic<PoolView, PoolModel> {
public:
  std::shared_ptr<ViewPool> pool;

private:
  void InitializeInternal() override;
};

}  // namespace ui
