#pragma once
#include "engine/motion/tween.h"
#include "game/binding/lists/collection_binding.h"
#include "game/binding/lists/recycable.h"

namespace binding {

enum class ScrollAlignment { Left = 0, Center = 1, Right = 2 };  // where the selected cell comes to stand
enum class ScrollOutOfRangeBehaviour { ScrollToEdge = 0, DontScroll = 1 };

// A model that wants to know when it comes into sight.
struct IRecycableCellContext {
  virtual void OnFill() = 0;
  virtual ~IRecycableCellContext() = default;
};

// Long rows in which every item has an empty cell, and those in sight a view. They scroll to what is selected. The
// content hangs on the left of the viewport.
struct ScrollGridBinding : Binding {
  engine::Asset<engine::Template> CellTemplate;
  engine::Ref<binding::RecycableCells> RecycableCells;
  engine::Ref<engine::Node> ContentRect, ViewportRect;
  float ScrollDuration = 0;  // 0: at once
  ScrollAlignment Alignment = ScrollAlignment::Left;

  void ScrollTo(int index);
  engine::Task<> ScrollTo(int index, float speed, float maxDuration, engine::Ease ease);  // units a second
  virtual int ClampIdx(int index) const = 0;  // near its ends the list stays at the end
  engine::Vec2 CalculateScrollPosition(int index) const;

protected:
  std::shared_ptr<AnyCollection> collection;
  std::vector<engine::Ref<engine::Node>> rects;  // the cells, by item
  engine::Tween scrollTween;                     // a new one ends the one before

  virtual void CreateCells() = 0;
  virtual void UpdateSelectionPosition() = 0;
  virtual float ClampPosition(float x) const { return std::max(0.f, x); }
  void AddCell(engine::Node& parent);
  void Fill(int index, engine::Node& view);
  void Bind() override;
  void Unbind() override;
};

// Cells in blocks of a size, with something between the blocks.
struct ChunkGridBinding : ScrollGridBinding {
  int ChunkSize = 10;
  engine::Asset<engine::Template> ChunkBlockTemplate, SeparatorBlockTemplate;
  int ScrollBorder = 6;
  ScrollOutOfRangeBehaviour OutOfRangeBehaviour = ScrollOutOfRangeBehaviour::ScrollToEdge;

  int ClampIdx(int index) const override;

protected:
  void CreateCells() override;
  void UpdateSelectionPosition() override;
};

struct RecycableCellsBinding : ScrollGridBinding {
  int StartScrollBorder = 6, EndScrollBorder = 6;
  bool ClampScrolling = false;  // the content stays within its parent
  bool RefillOnClear = false;   // the list is cleared and filled in one go: the cells stay
  bool IgnoreNegativeIndex = false;

  RecycableCellsBinding() { ScrollDuration = .1f; }
  void StopScrolling() { scrollTween.Kill(); }
  void SetScrollingBlocked(bool isBlocked);
  int ClampIdx(int index) const override;

protected:
  void Bind() override;
  void CreateCells() override;
  void UpdateSelectionPosition() override;
  float ClampPosition(float x) const override;

private:
  engine::Task<> RefillItems();
  bool isScrollingBlocked = false;
};

}  // namespace binding
