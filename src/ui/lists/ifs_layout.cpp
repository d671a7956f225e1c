/*
 * Places the slots in one pass and answers the length of the content. Place walks them in order
 * with the distance along the list and the place in the line; the first element of a line decides
 * where it starts, and EndsLine whether the next slot opens a new one. Lengths stay in across and
 * along until Corner turns them into x and y, so both directions share the code.
 */
#include "ui/lists/ifs_layout.h"

#include "engine/base/numbers.h"

namespace game {

int IFS_Layout::MostInLine(const IFS_PlaceHolder& slot) const {
  if (Stretches(slot)) return 1;
  const float gap = Across(list_.spacing);
  // A line has one gap fewer than elements, so one gap is added before dividing. The larger
  // padding counts twice because lines are centred. Window 500, paddings 10 and 20, gap 10 and
  // size 100 give 470 / 110, so 4 fit.
  const float room = gap + Across(window_) - 2 * std::max(PaddingBefore(), PaddingBehind());
  const int fitting = std::max(RoundDown(room / (gap + Across(slot.Size))), 1);
  const IFS_Element& element = *slot.BaseElement;
  return element.ElementType() == IFS_ElementType::Fixed ? std::min(element.NumberFixed(), fitting) : fitting;
}

float IFS_Layout::LineStart(const IFS_PlaceHolder& slot) const {
  const auto count = static_cast<float>(MostInLine(slot));
  const float length = Across(slot.Size) + (Stretches(slot) ? FreeAcross() : 0);
  // In that example 4 elements take 430 of 500, so the line starts at 35.
  return (Across(window_) - (length * count + Across(list_.spacing) * (count - 1))) / 2;
}

// A stretched element keeps the distances of its template.
float IFS_Layout::StretchedStart(const IFS_PlaceHolder& slot) const {
  const float own = std::abs(Across(slot.Size)) * Across(slot.Pivot) + Across(slot.RootAnchoredPosition);
  return (PaddingBefore() - PaddingBehind()) / 2 + (vertical_ ? own : -own);
}

bool IFS_Layout::EndsLine(const IFS_PlaceHolder& slot, const IFS_PlaceHolder& next, int inLine) const {
  return next.IsSpace() || Stretches(slot) || Stretches(next) || slot.IsStretchWidth || inLine >= MostInLine(slot);
}

float IFS_Layout::Place(const std::vector<IFS_Slot>& slots) {
  const float paddingFirst = static_cast<float>(vertical_ ? list_.padding.top : list_.padding.left);
  const float paddingLast = static_cast<float>(vertical_ ? list_.padding.bottom : list_.padding.right);
  const float gapAcross = Across(list_.spacing), gapAlong = Along(list_.spacing);
  float along = paddingFirst, length = 0, lineStart = 0;
  int inLine = 1;  // the place of the next element in its line, from 1
  for (size_t i = 0; i < slots.size(); ++i) {
    IFS_PlaceHolder& slot = *slots[i];
    const IFS_PlaceHolder* const next = i + 1 < slots.size() ? slots[i + 1].get() : nullptr;
    if (slot.IsSpace()) {
      // EndsLine has already closed the line before a space. Adding to the length as well lets a
      // space at the end of the list count.
      length += slot.Spacing;
      along += gapAlong + slot.Spacing;
      inLine = 1;
      continue;
    }
    const bool stretches = Stretches(slot);
    const float step = Across(slot.Size) + (stretches ? FreeAcross() : 0) + gapAcross;
    if (inLine == 1) lineStart = stretches ? StretchedStart(slot) : LineStart(slot);
    slot.SetPositionData(Corner(lineStart + step * static_cast<float>(inLine - 1), along));
    // Elements of one line may differ in length, so the farthest end is kept. The next line begins
    // after the element that closed this one.
    length = std::max(length, along + Along(slot.Size) + paddingLast);
    if (!next) break;
    if (EndsLine(slot, *next, inLine)) {
      along += gapAlong + Along(slot.Size);
      inLine = 1;
    } else {
      ++inLine;
    }
  }
  return length;
}

}  // namespace game
