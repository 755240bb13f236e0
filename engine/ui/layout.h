#pragma once
#include "engine/scene/node.h"

// Rows, columns and grids. A group places its children each frame, after the updates; a disabled one leaves them where
// they are.
namespace engine {

enum class Align { TopLeft, Top, TopRight, Left, Center, Right, BottomLeft, Bottom, BottomRight };

// Whatever knows how large it would like to be: texts, images, groups.
struct Measured {
  virtual ~Measured() = default;
  virtual float Preferred(int axis) const = 0;
};

struct LayoutElement : Component {
  Vec2 Preferred{-1, -1};  // negative: as its content says
  Vec2 Least{-1, -1};      // it gives way down to this where a row or column has too little room; negative: never
  bool Ignore = false;     // stays where it is
};

struct Padding {
  int Left = 0, Right = 0, Top = 0, Bottom = 0;
  constexpr bool operator==(const Padding&) const = default;
};

struct LayoutGroup : Component, Measured {
  engine::Padding Padding;
  Align ChildAlign = Align::TopLeft;

  virtual void Place() = 0;

protected:
  struct Child {
    Node* node;
    Vec2 size, least;
  };
  std::vector<Child> Visible() const;  // the children that take part, with their sizes
  static void Put(Node& child, int axis, float from, float length, float whole);
  float Pad(int axis) const {
    return static_cast<float>(axis == 0 ? Padding.Left + Padding.Right : Padding.Top + Padding.Bottom);
  }
  float Start(int axis, float used, float whole) const;  // where the first one begins, from the left or top
};

// Children side by side. Those stretched across the line by their anchors keep doing so.
struct LineLayout : LayoutGroup {
  float Spacing = 0;
  bool Expand = false;  // children share what room is left
  void Place() override;
  float Preferred(int axis) const override;
  virtual int Axis() const = 0;
};
struct RowLayout : LineLayout {
  int Axis() const override { return 0; }
};
struct ColumnLayout : LineLayout {
  int Axis() const override { return 1; }
};

struct GridLayout : LayoutGroup {
  Vec2 CellSize{100, 100}, Spacing;
  int Columns = 0;  // 0: as many as fit
  float Give = 0;   // so much smaller cells may be drawn for one more to fit; then all are scaled until the row is full
  void Place() override;
  float Preferred(int axis) const override;

private:
  int ColumnCount() const;
  float Scale() const;
};

// Makes the rectangle as large as its content.
struct FitContent : Component {
  bool Width = true, Height = true;
};

// Keeps width / height, within the parent or by one side.
struct KeepAspect : Component {
  enum Mode { Inside, Around, WidthFromHeight, HeightFromWidth };
  float Aspect = 0;  // 0: that of its image
  Mode By = Inside;
};

// What an object would take along an axis.
float PreferredSize(const Node& node, int axis);

void LayoutNow(Node& below);  // in the call
void LayoutAll();

}  // namespace engine
