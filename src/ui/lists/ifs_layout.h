// Where the slots of an IFS_Data go. A line is a row of a vertical list, or a column of a horizontal one; each is
// centred as if it were full.
#pragma once
#include "ui/lists/ifs_data.h"

namespace game {

class IFS_Layout {
 public:
  explicit IFS_Layout(const IFS_Data& list) : list_(list), vertical_(list.IsVertical()), window_(list.ViewportSize()) {}
  float Place(const std::vector<IFS_Slot>& slots);  // answers how long the content is

 private:
  // Lengths along a line are "across", those from line to line "along".
  float Across(Vector2 size) const { return vertical_ ? size.x : size.y; }
  float Along(Vector2 size) const { return vertical_ ? size.y : size.x; }
  bool Stretches(const IFS_PlaceHolder& slot) const { return vertical_ ? slot.IsStretchWidth : slot.IsStretchHeight; }
  float PaddingBefore() const { return static_cast<float>(vertical_ ? list_.padding.left : list_.padding.top); }
  float PaddingBehind() const { return static_cast<float>(vertical_ ? list_.padding.right : list_.padding.bottom); }
  float FreeAcross() const { return Across(window_) - PaddingBefore() - PaddingBehind(); }

  int MostInLine(const IFS_PlaceHolder& slot) const;
  float LineStart(const IFS_PlaceHolder& slot) const;
  float StretchedStart(const IFS_PlaceHolder& slot) const;
  bool EndsLine(const IFS_PlaceHolder& slot, const IFS_PlaceHolder& next, int inLine) const;
  Vector2 Corner(float across, float along) const {
    return vertical_ ? Vector2{across, -along} : Vector2{along, -across};
  }

  const IFS_Data& list_;
  bool vertical_;
  Vector2 window_;
};

}  // namespace game
