/*
 * Groups turn the wishes of their children into wishes of their own, then give the children places
 * inside the padding. Measuring an axis collects the children that take part and stores the
 * group's wishes; arranging that axis reads both again, so it relies on a measure just before it.
 * Rows and columns add sizes up along their direction and take the largest across it. A grid
 * ignores what its children ask for and counts cells of one fixed size. Padding and alignment are
 * worked out in the shared base.
 */
#include "engine/screen/layout_groups.h"

#include <algorithm>
#include <cmath>

#include "engine/base/numbers.h"
#include "engine/base/register.h"

COMPONENT(engine::HorizontalLayoutGroup)
COMPONENT(engine::VerticalLayoutGroup)
COMPONENT(engine::GridLayoutGroup)

namespace engine {
namespace {

float Along(Vector2 v, Axis axis) { return axis == Axis::Horizontal ? v.x : v.y; }

// One enabled LayoutElement that says so is enough, whatever others on the child say.
bool IsIgnored(const RectTransform& child) {
  for (Component* component : child.Owner().Components())
    if (const auto* const element = CastTo<LayoutElement>(component);
        element && component->IsEnabled() && element->IgnoresLayout())
      return true;
  return false;
}

// One that fits itself to its content does so only after its place was chosen.
float OwnSize(const RectTransform& child, Axis axis) {
  // Hence the fitter is asked for the size it is going to set. If a label is 100 wide now and will
  // be fitted to 140, the row already keeps 140 for it.
  const auto fitter = child.Get<ContentSizeFitter>();
  return fitter && fitter->IsRunning() ? fitter->FittedSize(axis) : child.SizeAlong(axis);
}

}  // namespace

void LayoutGroup::MeasureLayout(Axis) {
  // Collected anew for each axis, as these are plain pointers and children may have come, gone or
  // been hidden since the last layout.
  children_.clear();
  for (SceneObject* child : Owner().Children())
    if (RectTransform* const rect = RectTransform::Of(*child); rect && child->IsActive() && !IsIgnored(*rect))
      children_.push_back(rect);
}

float LayoutGroup::AlignmentPart(Axis axis) const {
  const int place = static_cast<int>(childAlignment);
  // Relies on the order of ChildAlignment, three to a line. MiddleRight is 5: 5 % 3 = 2 gives 1
  // across, 5 / 3 = 1 gives 0.5 down.
  return static_cast<float>(axis == Axis::Horizontal ? place % 3 : place / 3) / 2;
}

float LayoutGroup::StartOffset(Axis axis, float blockSize) const {
  // In a width of 400 with 20 of padding on both sides, a block of 200 leaves 160 free; centred,
  // it starts at 20 + 80 = 100. For a block larger than the room this is negative, and a centred
  // one sticks out equally on both sides.
  const float free = GetRect().SizeAlong(axis) - padding.Of(axis) - blockSize;
  return padding.Start(axis) + free * AlignmentPart(axis);
}

// ---- rows and columns ----

LineLayoutGroup::Share LineLayoutGroup::ShareOf(const RectTransform& child, Axis axis) const {
  const bool controls = axis == Axis::Horizontal ? childControlWidth : childControlHeight;
  const bool expands = axis == Axis::Horizontal ? childForceExpandWidth : childForceExpandHeight;
  Share share;
  // A child whose size the group doesn't control can't shrink or grow, so its minimum and
  // preferred size are both the size it has.
  if (controls)
    share = {Layout::MinSize(child, axis), Layout::PreferredSize(child, axis), Layout::FlexibleSize(child, axis)};
  else
    share.min = share.preferred = OwnSize(child, axis), share.flexible = 0;
  // Applies to children that keep their size too: they get more room around them, not a larger
  // size.
  if (expands) share.flexible = std::max(share.flexible, 1.0f);
  return share;
}

void LineLayoutGroup::MeasureLayout(Axis axis) {
  LayoutGroup::MeasureLayout(axis);
  float min = 0, preferred = 0, flexible = 0;
  for (const RectTransform* child : LayoutChildren()) {
    const Share share = ShareOf(*child, axis);
    if (axis == Direction()) {
      // Each child brings one spacing with it, which is one too many. Three children at 12 add 36,
      // and 12 is taken off after the loop to leave the two gaps. An empty group skips that, or it
      // would ask for less than its padding.
      min += share.min + spacing, preferred += share.preferred + spacing, flexible += share.flexible;
    } else {
      min = std::max(min, share.min), preferred = std::max(preferred, share.preferred),
      flexible = std::max(flexible, share.flexible);
    }
  }
  if (axis == Direction() && !LayoutChildren().empty()) min -= spacing, preferred -= spacing;
  SetWishes(axis, min + padding.Of(axis), std::max(min, preferred) + padding.Of(axis), flexible);
}

void LineLayoutGroup::Arrange(Axis axis) { axis == Direction() ? ArrangeAlong(axis) : ArrangeAcross(axis); }

// Each child has its minimum, then a share of what lies between that and all it prefers, then of what is left over.
void LineLayoutGroup::ArrangeAlong(Axis axis) {
  const bool controls = axis == Axis::Horizontal ? childControlWidth : childControlHeight;
  // These wishes include the padding, as does the size, so they can be compared directly.
  const float size = GetRect().SizeAlong(axis), min = MinSize(axis), preferred = PreferredSize(axis),
              flexible = FlexibleSize(axis);
  // How far all children have come from minimum to preferred: a size of 300 between 100 and 500
  // gives 0.5. Where both are equal it is 1, which avoids dividing by zero.
  const float towardsPreferred = preferred > min ? std::clamp((size - min) / (preferred - min), 0.0f, 1.0f) : 1;
  const float left = std::max(size - preferred, 0.0f);
  // Room that flexible children take up leaves nothing to align, so they begin right at the
  // padding. Otherwise the block is as large as the size allows, between minimum and preferred,
  // and is aligned as a whole. Below the minimum it keeps its minimum and sticks out.
  float at = flexible > 0 && left > 0 ? padding.Start(axis)
                                      : StartOffset(axis, std::min(std::max(size, min), preferred) - padding.Of(axis));
  auto& children = LayoutChildren();
  for (size_t i = 0; i < children.size(); ++i) {
    RectTransform& child = *children[reverse ? children.size() - 1 - i : i];
    const Share share = ShareOf(child, axis);
    // With 90 left over and flexible shares of 1 and 2, the children get 30 and 60 on top.
    const float room =
        Lerp(share.min, share.preferred, towardsPreferred) + (flexible > 0 ? share.flexible * left / flexible : 0);
    const float own = controls ? room : OwnSize(child, axis);
    // A child that keeps its size is aligned within its room: 60 in a room of 100, centred, moves
    // in by 20. The next one starts after the room, not after the child, so the shares hold.
    child.SetInsetAndSize(axis, at + (room - own) * AlignmentPart(axis), own);
    at += room + spacing;
  }
}

void LineLayoutGroup::ArrangeAcross(Axis axis) {
  const bool controls = axis == Axis::Horizontal ? childControlWidth : childControlHeight;
  const float room = GetRect().SizeAlong(axis) - padding.Of(axis);
  for (RectTransform* child : LayoutChildren()) {
    const Share share = ShareOf(*child, axis);
    // In a room of 200, a child with minimum 50 and preferred 120 becomes 120, or 200 if it is
    // flexible. In a room of 30 it stays at 50 and sticks out. The inner max keeps the upper bound
    // from falling below the lower, which std::clamp requires.
    const float own =
        controls ? std::clamp(room, share.min,
                              share.flexible > 0 ? std::max(room, share.min) : std::max(share.preferred, share.min))
                 : OwnSize(*child, axis);
    child->SetInsetAndSize(axis, StartOffset(axis, own), own);
  }
}

// ---- grid ----

Vector2Int GridLayoutGroup::Shape() const {
  const int count = static_cast<int>(const_cast<GridLayoutGroup*>(this)->LayoutChildren().size());
  // Rounds up, so that a last line that isn't full counts: 7 children in lines of 3 need (7 + 2) /
  // 3 = 3.
  const auto needed = [count](int others) { return (count + others - 1) / others; };
  // At least 1, since the count is divided by it.
  const int wanted = std::max(constraintCount, 1);
  if (constraint == GridConstraint::FixedColumnCount) return {wanted, needed(wanted)};
  if (constraint == GridConstraint::FixedRowCount) return {needed(wanted), wanted};
  const auto fitting = [this](Axis axis) {
    // One spacing is added because n cells have n - 1 gaps: 320 of room with cells of 100 and gaps
    // of 10 gives 330 / 110 = 3. The small extra keeps a rounding error from costing a cell that
    // fits exactly.
    const float room = GetRect().SizeAlong(axis) - padding.Of(axis) + Along(spacing, axis) + 0.001f;
    return std::max(RoundDown(room / std::max(Along(cellSize, axis) + Along(spacing, axis), 0.001f)), 1);
  };
  if (startAxis == Axis::Horizontal) {
    // No more columns than children, so that a few of them in a wide grid are aligned as the block
    // they really fill. An empty grid gets one column and no rows.
    const int columns = std::clamp(fitting(Axis::Horizontal), 1, std::max(count, 1));
    return {columns, needed(columns)};
  }
  const int rows = std::clamp(fitting(Axis::Vertical), 1, std::max(count, 1));
  return {needed(rows), rows};
}

void GridLayoutGroup::MeasureLayout(Axis axis) {
  LayoutGroup::MeasureLayout(axis);
  const auto sizeOf = [&](int cells) {
    return padding.Of(axis) + (Along(cellSize, axis) + Along(spacing, axis)) * static_cast<float>(cells) -
           (cells > 0 ? Along(spacing, axis) : 0);
  };
  const int count = static_cast<int>(LayoutChildren().size());
  int min = 0, preferred = 0;
  // Heights are measured after the widths were set, so even a flexible grid knows by then how many
  // columns fit and asks for exactly the rows it needs.
  if (constraint != GridConstraint::Flexible || axis == Axis::Vertical) {
    min = preferred = count == 0 ? 0 : axis == Axis::Horizontal ? Shape().x : Shape().y;
  } else {  // as wide as it likes: roughly a square
    // Seven children prefer 3 columns, as the root of 7 is about 2.6, but make do with one.
    min = std::min(count, 1), preferred = RoundUp(std::sqrt(static_cast<float>(count)));
  }
  // Negative for flexible: the grid takes no part in sharing out what is left over, unless another
  // source on it asks.
  SetWishes(axis, sizeOf(min), sizeOf(preferred), -1);
}

void GridLayoutGroup::Arrange(Axis axis) {
  const Vector2Int shape = Shape();
  auto& children = LayoutChildren();
  const int count = static_cast<int>(children.size());
  const bool byRows = startAxis == Axis::Horizontal;
  // Lines that are not full don't move the block.
  const int cells = axis == Axis::Horizontal ? std::min(shape.x, byRows ? count : shape.x)
                                             : std::min(shape.y, byRows ? shape.y : count);
  const float cell = Along(cellSize, axis), gap = Along(spacing, axis);
  // Counts the cells in use, not those allowed: two children in a row of four fixed columns are
  // centred as two cells.
  const float start = StartOffset(axis, static_cast<float>(cells) * (cell + gap) - gap);
  for (int i = 0; i < count; ++i) {
    // Child 4 is in column 1, row 1 when rows of 3 are filled, and in column 2, row 0 when columns
    // of 2 are. The divisors are at least 1 whenever there is a child.
    const int column = byRows ? i % shape.x : i / shape.y, row = byRows ? i / shape.x : i % shape.y;
    children[static_cast<size_t>(i)]->SetInsetAndSize(
        axis, start + static_cast<float>(axis == Axis::Horizontal ? column : row) * (cell + gap), cell);
  }
}

}  // namespace engine
