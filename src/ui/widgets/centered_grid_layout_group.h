// A grid that stands in the middle, with a last row that isn't full in the middle as well, and cells that shrink to
// fit.
#pragma once
#include "core/prelude.h"
#include "engine/screen/layout_groups.h"

namespace game {

class CenteredGridLayoutGroup : public GridLayoutGroup {
 public:
  void Arrange(Axis axis) override;

  bool centerGrid = true;             // else it stands as childAlignment says
  bool autoControlChildSize = false;  // shrinks all cells alike so that they fit
  bool centerLastRow = true, centerLastColumn = true;
  DESCRIBE_MORE(CenteredGridLayoutGroup, GridLayoutGroup, centerGrid, autoControlChildSize, centerLastRow,
                centerLastColumn)

 private:
  struct Shape {
    int rows, columns;
    float scale;
  };
  Vector2 Needed(int rows, int columns, float scale = 1) const;  // the size of such a block
  float FittingScale(int rows, int columns, Vector2 room) const;
  Shape ChooseShape(int count, Vector2 room) const;
  Shape LargestCells(int count, Vector2 room) const;
};

}  // namespace game
