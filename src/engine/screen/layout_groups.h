// Groups that place their children: in a row, a column or a grid.
//
//   "VerticalLayoutGroup": {"padding": {"left": 20, "right": 20}, "spacing": 12, "childAlignment": "UpperCenter"}
#pragma once
#include <vector>

#include "engine/screen/layout.h"

namespace engine {

struct Padding {
  int left = 0, right = 0, top = 0, bottom = 0;
  DESCRIBE(Padding, left, right, top, bottom)
  bool operator==(const Padding&) const = default;
  float Of(Axis axis) const { return static_cast<float>(axis == Axis::Horizontal ? left + right : top + bottom); }
  float Start(Axis axis) const { return static_cast<float>(axis == Axis::Horizontal ? left : top); }
};

enum class ChildAlignment {
  UpperLeft,
  UpperCenter,
  UpperRight,
  MiddleLeft,
  MiddleCenter,
  MiddleRight,
  LowerLeft,
  LowerCenter,
  LowerRight
};
DESCRIBE_ENUM(ChildAlignment, UpperLeft, UpperCenter, UpperRight, MiddleLeft, MiddleCenter, MiddleRight, LowerLeft,
              LowerCenter, LowerRight)

class LayoutGroup : public LayoutPart, public LayoutSource, public LayoutController, public SizeListener {
 public:
  const engine::Padding& Padding() const { return padding; }
  void SetPadding(const engine::Padding& value) { Write(padding, value); }
  void SetChildAlignment(ChildAlignment value) { Write(childAlignment, value); }

  // Collects the children that take part, in their order. What derives from a group adds its own wishes.
  void MeasureLayout(Axis axis) override;
  float MinSize(Axis axis) const override { return wishes_[static_cast<size_t>(axis)].min; }
  float PreferredSize(Axis axis) const override { return wishes_[static_cast<size_t>(axis)].preferred; }
  float FlexibleSize(Axis axis) const override { return wishes_[static_cast<size_t>(axis)].flexible; }

  void OnSizeChanged() override { MarkForLayout(); }

 protected:
  RectTransform& GetRect() const { return *RectTransform::Of(Owner()); }
  std::vector<RectTransform*>& LayoutChildren() { return children_; }
  void SetWishes(Axis axis, float min, float preferred, float flexible) {
    wishes_[static_cast<size_t>(axis)] = {min, preferred, flexible};
  }
  float AlignmentPart(Axis axis) const;  // 0: left or top, 1: right or bottom
  // Where the first child begins, for a block of children of that size.
  float StartOffset(Axis axis, float blockSize) const;

  engine::Padding padding;
  ChildAlignment childAlignment = ChildAlignment::UpperLeft;
  DESCRIBE(LayoutGroup, padding, childAlignment)

 private:
  struct Wishes {
    float min = 0, preferred = 0, flexible = 0;
  };
  Wishes wishes_[2];
  std::vector<RectTransform*> children_;
};

// A row or a column. `childControl`: it also sets the children's sizes; else each keeps its own.
class LineLayoutGroup : public LayoutGroup {
 public:
  float Spacing() const { return spacing; }
  void SetSpacing(float value) { Write(spacing, value); }
  void SetChildControl(bool width, bool height) { Write(childControlWidth, width), Write(childControlHeight, height); }
  // They share all room, whatever they ask for.
  void SetChildForceExpand(bool width, bool height) {
    Write(childForceExpandWidth, width), Write(childForceExpandHeight, height);
  }

  void MeasureLayout(Axis axis) override;
  void Arrange(Axis axis) override;

 protected:
  virtual Axis Direction() const = 0;

  float spacing = 0;
  bool childControlWidth = false, childControlHeight = false;
  bool childForceExpandWidth = false, childForceExpandHeight = false;
  bool reverse = false;
  DESCRIBE_MORE(LineLayoutGroup, LayoutGroup, spacing, childControlWidth, childControlHeight, childForceExpandWidth,
                childForceExpandHeight, reverse)

 private:
  struct Share {
    float min, preferred, flexible;
  };
  Share ShareOf(const RectTransform& child, Axis axis) const;
  void ArrangeAlong(Axis axis);
  void ArrangeAcross(Axis axis);
};

class HorizontalLayoutGroup final : public LineLayoutGroup {
  Axis Direction() const override { return Axis::Horizontal; }
};
class VerticalLayoutGroup final : public LineLayoutGroup {
  Axis Direction() const override { return Axis::Vertical; }
};

enum class GridConstraint { Flexible, FixedColumnCount, FixedRowCount };
DESCRIBE_ENUM(GridConstraint, Flexible, FixedColumnCount, FixedRowCount)

class GridLayoutGroup : public LayoutGroup {
 public:
  Vector2 CellSize() const { return cellSize; }
  void SetCellSize(Vector2 value) { Write(cellSize, value); }
  Vector2 Spacing() const { return spacing; }
  void SetSpacing(Vector2 value) { Write(spacing, value); }
  void SetStartAxis(Axis value) { Write(startAxis, value); }  // filled row by row, or column by column
  void SetConstraint(GridConstraint kind, int count = 2) { Write(constraint, kind), Write(constraintCount, count); }

  void MeasureLayout(Axis axis) override;
  void Arrange(Axis axis) override;

 protected:
  Vector2 cellSize{100, 100}, spacing;
  Axis startAxis = Axis::Horizontal;
  GridConstraint constraint = GridConstraint::Flexible;
  int constraintCount = 2;
  DESCRIBE_MORE(GridLayoutGroup, LayoutGroup, cellSize, spacing, startAxis, constraint, constraintCount)

 private:
  Vector2Int Shape() const;  // columns and rows, for the present size
};

}  // namespace engine
