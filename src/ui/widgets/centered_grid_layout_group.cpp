/*
 * Places cells in a grid, one axis per call of Arrange. ChooseShape settles rows, columns and
 * scale: from a fixed count, from what the room holds, or by trying shapes in LargestCells. Needed
 * then gives the size of the block, and Arrange turns the space left over into a start offset. A
 * last line that is not full can get a shift of its own.
 */
#include "ui/widgets/centered_grid_layout_group.h"

#include "engine/base/numbers.h"
#include "engine/base/register.h"

COMPONENT(game::CenteredGridLayoutGroup)

namespace game {

// Rounds up, so that a started line counts: 7 cells in lines of 3 give (7 + 2) / 3 = 3 lines.
static int DivideUp(int count, int by) { return (count + by - 1) / by; }

Vector2 CenteredGridLayoutGroup::Needed(int rows, int columns, float scale) const {
  // There is one gap fewer than cells, and the scale changes the cells alone: 3 cells of 100 with
  // gaps of 10 take 320.
  const auto length = [](float cell, float gap, int count) {
    return cell * static_cast<float>(count) + gap * static_cast<float>(count - 1);
  };
  return {length(cellSize.x * scale, spacing.x, columns), length(cellSize.y * scale, spacing.y, rows)};
}

float CenteredGridLayoutGroup::FittingScale(int rows, int columns, Vector2 room) const {
  const auto factor = [](float needed, float there) { return needed > 0 && needed > there ? there / needed : 1; };
  const Vector2 needed = Needed(rows, columns);
  // The tighter axis decides: 400 needed where there are 200 gives 0.5, while an axis with room to
  // spare gives 1.
  return std::min(factor(needed.x, room.x), factor(needed.y, room.y));
}

// Among equally large cells, as many in a line as there is room for.
CenteredGridLayoutGroup::Shape CenteredGridLayoutGroup::LargestCells(int count, Vector2 room) const {
  constexpr float Equal = 0.001f, Tolerance = 0.1f;
  const bool byRows = startAxis == Axis::Horizontal;
  // With a scale of 0 this gives way to the first shape that has a real one.
  Shape best{1, 1, 0};
  for (int line = 1; line <= count; ++line) {
    const int lines = DivideUp(count, line);
    const int rows = byRows ? lines : line, columns = byRows ? line : lines;
    const float scale = FittingScale(rows, columns, room);
    if (scale > best.scale + Equal) {
      best = {rows, columns, scale};
    } else if (std::abs(scale - best.scale) <= Equal) {
      // This is the size at full scale, so on a tie the longer line wins only if it fits unshrunk.
      // Two cells of 100 without gaps in a room of 200 by 200 reach scale 1 either way, and the
      // line of two is taken.
      const Vector2 needed = Needed(rows, columns);
      if (byRows ? columns > best.columns && needed.x <= room.x + Tolerance
                 : rows > best.rows && needed.y <= room.y + Tolerance)
        best = {rows, columns, best.scale};
    }
  }
  return best;
}

CenteredGridLayoutGroup::Shape CenteredGridLayoutGroup::ChooseShape(int count, Vector2 room) const {
  const auto fitting = [count](float there, float cell, float gap) {
    // The extra gap makes up for the last cell, which has none after it: (320 + 10) / (100 + 10) =
    // 3 cells. The small addend keeps an exact fit from being cut to 2 by rounding. The count must
    // be at least 1 for the clamp, which Arrange sees to.
    return std::clamp(Truncate((there + gap + 0.001f) / (cell + gap)), 1, count);
  };
  Shape shape{1, 1, 1};
  // A count of 0 would make DivideUp divide by zero.
  const int wanted = std::max(constraintCount, 1);
  if (constraint == GridConstraint::FixedRowCount) {
    shape = {wanted, DivideUp(count, wanted), 1};
  } else if (constraint == GridConstraint::FixedColumnCount) {
    shape = {DivideUp(count, wanted), wanted, 1};
  } else if (autoControlChildSize) {
    return LargestCells(count, room);
  } else if (startAxis == Axis::Horizontal) {
    const int columns = fitting(room.x, cellSize.x, spacing.x);
    shape = {DivideUp(count, columns), columns, 1};
  } else {
    const int rows = fitting(room.y, cellSize.y, spacing.y);
    shape = {rows, DivideUp(count, rows), 1};
  }
  if (autoControlChildSize) shape.scale = FittingScale(shape.rows, shape.columns, room);
  return shape;
}

void CenteredGridLayoutGroup::Arrange(Axis axis) {
  const auto& children = LayoutChildren();
  const int count = static_cast<int>(children.size());
  if (count == 0) return;
  const Vector2 size = GetRect().Size();
  const Vector2 room{std::max(size.x - padding.Of(Axis::Horizontal), 0.0f),
                     std::max(size.y - padding.Of(Axis::Vertical), 0.0f)};
  const auto [rows, columns, wantedScale] = ChooseShape(count, room);
  const float scale = std::clamp(wantedScale, 0.01f, 1.0f);
  const Vector2 block = Needed(rows, columns, scale);

  // All below is along the one axis that is being placed.
  const bool across = axis == Axis::Horizontal;
  const float cell = (across ? cellSize.x : cellSize.y) * scale, gap = across ? spacing.x : spacing.y;
  const float blockLength = across ? block.x : block.y, free = (across ? room.x : room.y) - blockLength;
  // When the block is larger than the room, free is negative, and a centred grid sticks out
  // equally at both ends.
  const float start = padding.Start(axis) + free * (centerGrid ? 0.5f : AlignmentPart(axis));
  const bool byRows = startAxis == Axis::Horizontal;
  const int line = byRows ? columns : rows;  // cells in a full line
  // Only a line that runs along this axis can be short.
  const bool centersLast = byRows == across && (byRows ? centerLastRow : centerLastColumn);
  // With 7 cells in 3 rows of 3, the last row has index 2 and holds 7 - 6 = 1 cell. For cells of
  // 100 and gaps of 10 it is shifted by (320 - 100) / 2 = 110.
  const int lastLine = (byRows ? rows : columns) - 1, inLast = count - line * lastLine;
  const float shift =
      centersLast && inLast < line
          ? (blockLength - (cell * static_cast<float>(inLast) + gap * static_cast<float>(inLast - 1))) / 2
          : 0;

  for (int i = 0; i < count; ++i) {
    // Along the line the remainder counts, across it the quotient: in rows of 3, cell 5 stands in
    // column 2 of row 1.
    const int place = byRows == across ? i % line : i / line;
    const float own = i / line == lastLine ? shift : 0;
    children[static_cast<size_t>(i)]->SetInsetAndSize(axis, start + own + (cell + gap) * static_cast<float>(place),
                                                      cell);
  }
}

}  // namespace game
