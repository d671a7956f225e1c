/*
 * Shows a long grid through a small set of views that get other records as the content scrolls.
 * ShowAll measures the cell first, because the content height, the number of views and their
 * places are all worked out from it. It then makes the missing views and starts listening. From
 * there on a scroll event refills the views once another row has become the first one, or runs
 * ShowAll again when the window needs more views. The derived class holds its items in the same
 * order as views_, so one index serves both.
 */
#include "ui/lists/virtual_grid_scroll.h"

#include "engine/base/numbers.h"
#include "ui/lists/own_content.h"

namespace game {

constexpr size_t MadePerPicture = 8;
constexpr Vector2 UpperLeft{0, 1};

void VirtualGrid::OnChecked() {
  // The column count is a divisor below, so it may not be zero.
  columns = std::max(columns, 1);
  if (!scrollRect) scrollRect = Get<ScrollView>();
  if (!content && scrollRect) content = scrollRect->Content();
  if (content) TakeOverContent(content);
}

Task<> VirtualGrid::ShowAll() {
  cellSize_ = itemPrefab->Size();
  // At least 1, because offsets and window heights are divided by it.
  cellHeight_ = std::max(cellSize_.y + spacing.y, 1.0f);
  content->SetSizeDelta({content->SizeDelta().x, ContentHeight()});
  ScrollBackIntoReach(*scrollRect);
  activeCount_ = ViewsNeeded();
  for (size_t made = 0; views_.size() < activeCount_;) {
    MakeView();
    // After every eighth view the ones made so far are filled and a frame passes, so a big grid
    // appears in portions.
    if (++made % MadePerPicture) continue;
    UpdateVisibleItems(true);
    co_await NextPicture(EndOf(*this));
  }
  // A shorter list leaves views over. They stay in the pool, switched off, for a later longer
  // list.
  for (size_t i = activeCount_; i < views_.size(); ++i) views_[i]->Owner().SetActive(false);
  UpdateVisibleItems(true);
  // ShowAll can run many times; without this the handler would be added again on each run.
  scrollRect->onValueChanged.RemoveAll();
  scrollRect->onValueChanged.Add(this, &VirtualGrid::OnScrolled);
}

void VirtualGrid::MakeView() {
  const Ref<RectTransform> view = Instantiate(itemPrefab, Ref<SceneObject>(content->Owner()));
  view->Owner().SetActive(false);  // until it has something to show
  view->SetPivot(UpperLeft);
  view->SetAnchors(UpperLeft, UpperLeft);
  views_.push_back(view);
  AddItem(view);
}

// A long window shows more rows than the author had in mind.
int VirtualGrid::RowsInView() const {
  // A window 500 high with rows of 110 gives 4.5, so 5 rows, even if visibleRows is 3.
  return std::max(visibleRows, RoundUp(scrollRect->Viewport()->Height() / cellHeight_));
}

size_t VirtualGrid::ViewsNeeded() const {
  // The two extra rows cover those cut by the window's edges: 3 columns and 5 rows make 21 views,
  // fewer if there are fewer records.
  return static_cast<size_t>(std::min(columns * (RowsInView() + 2), DataCount()));
}

// When the game no longer shares the phone's screen, its longer window needs more views.
void VirtualGrid::OnScrolled(Vector2) {
  if (activeCount_ < ViewsNeeded())
    Start(ShowAll());
  else
    UpdateVisibleItems(false);
}

float VirtualGrid::ContentHeight() const {
  // Rounds up: 10 records in 3 columns take 4 rows. The last row has no spacing below it, hence
  // the subtraction.
  const int rows = (DataCount() + columns - 1) / columns;
  return rows ? paddingTop + static_cast<float>(rows) * cellHeight_ - spacing.y : paddingTop;
}

float VirtualGrid::CenteringOffset() const {
  const auto count = static_cast<float>(columns);
  // Three cells of 100 with spacing 10 take 320; in a content 400 wide that leaves 40 on the left.
  // Rows wider than the content start at 0.
  return std::max(0.0f, (content->Width() - (count * cellSize_.x + (count - 1) * spacing.x)) / 2);
}

void VirtualGrid::UpdateVisibleItems(bool isInit) {
  // Clamped, so that pulling the list past its ends doesn't yield rows that don't exist.
  const float offset = std::clamp(content->AnchoredPosition().y, 0.0f, LongestScroll(*scrollRect));
  const int firstRow = RoundDown(offset / cellHeight_);
  if (firstRow == lastFirstRow_ && !isInit) return;
  lastFirstRow_ = firstRow;
  const float left = CenteringOffset();
  const int first = FirstIndexAt(firstRow);
  // While ShowAll is still making views there are fewer than activeCount_.
  for (size_t i = 0; i < std::min(activeCount_, views_.size()); ++i) {
    const int index = first + static_cast<int>(i);
    views_[i]->Owner().SetActive(index < DataCount());
    if (index >= DataCount()) continue;
    SetItem(i, index);
    // With 3 columns, index 7 lands in column 1 of row 2. Places count from the upper left, so y
    // is negative.
    const auto column = static_cast<float>(index % columns), row = static_cast<float>(index / columns);
    views_[i]->SetAnchoredPosition({left + column * (cellSize_.x + spacing.x), -paddingTop - row * cellHeight_});
    views_[i]->SetSizeDelta(cellSize_);
  }
}

void VirtualGrid::JumpTo(int index) {
  if (DataCount() == 0) return;
  const int row = std::clamp(index, 0, DataCount() - 1) / columns;
  const float target = std::min(static_cast<float>(row) * cellHeight_, LongestScroll(*scrollRect));
  content->SetAnchoredPosition({content->AnchoredPosition().x, target});
  UpdateVisibleItems(false);
}

Ref<RectTransform> VirtualGrid::TryGetItemRectByIndex(int dataIndex) const {
  if (dataIndex < 0 || dataIndex >= DataCount()) return {};
  const float offset = CenteringOffset();
  for (const Ref<RectTransform>& view : views_) {
    if (!view || !view->Owner().IsActiveInScene()) continue;
    const Vector2 place = view->AnchoredPosition();
    // Undoes the placement of UpdateVisibleItems; rounding absorbs small float errors. Views that
    // are off keep an old place and were skipped above.
    const int row = RoundHalfToEven((-place.y - paddingTop) / cellHeight_);
    const int column = RoundHalfToEven((place.x - offset) / (cellSize_.x + spacing.x));
    if (column + row * columns == dataIndex) return view;
  }
  return {};
}

}  // namespace game
