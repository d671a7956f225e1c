/*
 * Shows a long list with a few views that are used again and again. ShowAll makes the views, sizes
 * the content and listens to scrolling; UpdateVisibleItems then gives view i the item at the first
 * visible index plus i. ShowAll has to come first, because it sets the cell height by which the
 * other methods divide.
 */
#include "core/virtual_grid_scroll.h"

#include "engine/base/numbers.h"

namespace game {

constexpr size_t MadePerFrame = 8;
constexpr Vector2 UpperLeft{0, 1};

Task<> VirtualGrid::ShowAll() {
  cellSize_ = itemPrefab->Size();
  cellHeight_ = cellSize_.y + spacing.y;
  // Two rows more than fit, for those partly scrolled in: 4 columns and 5 visible rows make 28
  // views, or fewer if there is less data.
  activeCount_ = static_cast<size_t>(std::min(columns * (visibleRows + 2), DataCount()));
  // Views of an earlier call are kept, so only missing ones are made.
  for (size_t made = 0; views_.size() < activeCount_;) {
    const Ref<RectTransform> view = Instantiate(itemPrefab, Ref<SceneObject>(content->Owner()));
    view->SetPivot(UpperLeft);
    view->SetAnchors(UpperLeft, UpperLeft);
    views_.push_back(view);
    AddItem(view);
    if (++made % MadePerFrame == 0) co_await NextFrame(EndOf(*this));
  }
  for (size_t i = activeCount_; i < views_.size(); ++i) views_[i]->Owner().SetActive(false);
  content->SetSizeDelta({content->SizeDelta().x, ContentHeight()});
  // Forced, since the data may have changed while the first row stayed the same.
  UpdateVisibleItems(true);
  // Keeps a repeated ShowAll from listening twice.
  scrollRect->onValueChanged.RemoveAll();
  scrollRect->onValueChanged.Add(this, &VirtualGrid::OnScrolled);
}

float VirtualGrid::ContentHeight() const {
  // Rounds up: 10 items in 4 columns need (10 + 3) / 4 = 3 rows.
  const int rows = (DataCount() + columns - 1) / columns;
  return rows ? paddingTop + static_cast<float>(rows) * cellHeight_ - spacing.y : paddingTop;
}

float VirtualGrid::CenteringOffset() const {
  const auto count = static_cast<float>(columns);
  // Three columns of 100 with gaps of 10 take 320; in a width of 400 they start at 40.
  return std::max(0.0f, (content->Width() - (count * cellSize_.x + (count - 1) * spacing.x)) / 2);
}

void VirtualGrid::UpdateVisibleItems(bool isInit) {
  // Pulling the list beyond its top makes the position negative, which counts as row 0.
  const int firstRow = RoundDown(std::max(0.0f, content->AnchoredPosition().y) / cellHeight_);
  if (firstRow == lastFirstRow_ && !isInit) return;
  lastFirstRow_ = firstRow;
  const float offset = CenteringOffset();
  const int first = FirstIndexAt(firstRow);
  for (size_t i = 0; i < std::min(activeCount_, views_.size()); ++i) {
    const int index = first + static_cast<int>(i);
    views_[i]->Owner().SetActive(index < DataCount());
    if (index >= DataCount()) continue;
    SetItem(i, index);
    const auto column = static_cast<float>(index % columns), row = static_cast<float>(index / columns);
    views_[i]->SetAnchoredPosition({offset + column * (cellSize_.x + spacing.x), -paddingTop - row * cellHeight_});
    views_[i]->SetSizeDelta(cellSize_);
  }
}

void VirtualGrid::JumpTo(int index) {
  if (DataCount() == 0) return;
  const int row = std::clamp(index, 0, DataCount() - 1) / columns;
  // The furthest the content may scroll; rows near the end stop here instead of reaching the top.
  const float end = std::max(0.0f, content->Height() - scrollRect->Viewport()->Height());
  content->SetAnchoredPosition({content->AnchoredPosition().x, std::min(static_cast<float>(row) * cellHeight_, end)});
  UpdateVisibleItems(false);
}

// Works the index out from where a view stands, the reverse of the placing in UpdateVisibleItems.
// An item without an active view gives an empty reference.
Ref<RectTransform> VirtualGrid::TryGetItemRectByIndex(int dataIndex) const {
  if (dataIndex < 0 || dataIndex >= DataCount()) return {};
  const float offset = CenteringOffset();
  for (const Ref<RectTransform>& view : views_) {
    if (!view || !view->Owner().IsActiveInScene()) continue;
    const Vector2 place = view->AnchoredPosition();
    const int row = RoundHalfToEven((-place.y - paddingTop) / cellHeight_);
    const int column = RoundHalfToEven((place.x - offset) / (cellSize_.x + spacing.x));
    if (column + row * columns == dataIndex) return view;
  }
  return {};
}

}  // namespace game
