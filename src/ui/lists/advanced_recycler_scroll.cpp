/*
 * Shows a long vertical list with cells only for the rows in the window. Initialize turns the row
 * heights into two rising arrays of edges, starts_ and ends_; UpdateVisibleCells searches them for
 * the visible range, moves cells that left it into spares_ and has ShowRow fill the rows that came
 * in. A cell in use is in active_, a waiting one in spares_ under its kind, and Take is the way
 * out of the spares. Jumps and glides move the content, and the cells follow from its position.
 */
#include "ui/lists/advanced_recycler_scroll.h"

#include "engine/base/ease.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "ui/lists/own_content.h"

COMPONENT(game::AdvancedRecyclerScroll)

namespace game {

constexpr Vector2 TopCenter{0.5f, 1};

void AdvancedRecyclerScroll::OnChecked() {
  // References that are already set are kept. The content is looked up through the scroll view, so
  // that one has to be found first.
  if (!ScrollRect) ScrollRect = Get<ScrollView>();
  if (!Content && ScrollRect) Content = ScrollRect->Content();
  if (Content) TakeOverContent(Content);
}
void AdvancedRecyclerScroll::OnCreated() { ScrollRect->onValueChanged.Add(this, &AdvancedRecyclerScroll::OnScrolled); }
void AdvancedRecyclerScroll::OnDestroyed() {
  if (ScrollRect) ScrollRect->onValueChanged.Remove(this, &AdvancedRecyclerScroll::OnScrolled);
}

void AdvancedRecyclerScroll::Initialize(std::vector<RecyclerRow> data) {
  // The cells keep their row number here, which Take searches for. They also stay switched on
  // until SwitchOffSpares.
  for (Cell& cell : active_) spares_[cell.type].push_back(cell);
  active_.clear();
  rows_ = std::move(data);
  // The new rows may give the same visible range as the old ones; without this, UpdateVisibleCells
  // would return early and leave them without cells.
  firstVisible_ = lastVisible_ = -1;
  starts_.clear(), ends_.clear();
  float y = PaddingTop;
  for (const RecyclerRow& row : rows_) {
    // With padding 10, spacing 10 and heights 100 and 50, the starts are 10 and 120, the ends 110
    // and 170, and the content is 180 high. A null row has no height but still takes its spacing.
    if (!starts_.empty()) y += Spacing;
    starts_.push_back(y);
    y += row ? row->CellHeight : 0;
    ends_.push_back(y);
  }
  Content->SetSizeDelta({Content->SizeDelta().x, y + PaddingBottom});
  ScrollBackIntoReach(*ScrollRect);
  // UpdateVisibleCells returns at once for an empty list, so the cells of the former rows have to
  // be switched off here.
  if (rows_.empty())
    SwitchOffSpares();
  else
    UpdateVisibleCells();
}

// ---- which rows have cells ----

int AdvancedRecyclerScroll::FindFirstVisibleIndex(float offset) const {
  // The first row that ends below the offset: with ends 110 and 170, an offset of 110 gives row 1.
  // An offset past all ends falls back to row 0.
  const auto found = std::ranges::upper_bound(ends_, offset);
  return found == ends_.end() ? 0 : static_cast<int>(found - ends_.begin());
}
// -1 while the list has no height.
int AdvancedRecyclerScroll::FindLastVisibleIndex(float offset) const {
  // Counts the rows that start above the offset. With starts 10 and 120, an offset of 120 gives
  // row 0: a row that only touches the lower edge needs no cell.
  return static_cast<int>(std::ranges::lower_bound(starts_, offset) - starts_.begin()) - 1;
}

void AdvancedRecyclerScroll::UpdateVisibleCells() {
  if (rows_.empty()) return;
  // Pulled beyond an end, it shows the same as at that end.
  const float offset = std::clamp(Content->AnchoredPosition().y, 0.0f, LongestScroll(*ScrollRect));
  const int first = FindFirstVisibleIndex(offset), last = FindLastVisibleIndex(offset + ViewportHeight());
  if (first == firstVisible_ && last == lastVisible_) return;
  // Leaving rows go first, so that ShowRow finds their cells among the spares instead of making
  // new ones.
  std::erase_if(active_, [&](const Cell& cell) {
    const bool leaves = cell.row < first || cell.row > last;
    if (leaves) spares_[cell.type].push_back(cell);
    return leaves;
  });
  for (int row = first; row <= last; ++row)
    if (std::ranges::find(active_, row, &Cell::row) == active_.end()) ShowRow(row);
  SwitchOffSpares();
  const bool startChanged = first != firstVisible_;
  // The range is stored before the event goes out, so a handler that jumps or fills the list anew
  // finds this update finished.
  firstVisible_ = first, lastVisible_ = last;
  if (startChanged) OnStartIndexChanged(first);
}

void AdvancedRecyclerScroll::ShowRow(int index) {
  const RecyclerRow& row = rows_[static_cast<size_t>(index)];
  if (!row) return;
  Cell cell = Take(row->CellType, index);
  // A kind that yields no cell leaves a gap: the row's place in starts_ and ends_ stays.
  if (!cell.rect) return;
  cell.row = index;
  // Filled before it is switched on, so that the former row's content does not show.
  cell.shown->SetData(*row);
  cell.rect->Owner().SetActive(true);
  // The starts count downwards while y grows upwards, so a row that starts at 120 goes to -120.
  // This is the cell's top edge because Take put the pivot there.
  cell.rect->SetAnchoredPosition({0, -starts_[static_cast<size_t>(index)]});
  cell.rect->SetSizeDelta({cell.rect->SizeDelta().x, row->CellHeight});
  active_.push_back(cell);
}

// ---- cells ----

const RecyclerPrefabConfig* AdvancedRecyclerScroll::FindPrefab(CellType type) const {
  const auto found = std::ranges::find(PrefabConfigs, type, &RecyclerPrefabConfig::CellType);
  return found == PrefabConfigs.end() ? nullptr : &*found;
}

// The one that showed the row before, so that a finger may rest on it while the list is filled anew; the one that waits
// longest; a new one. None for a kind without a template, or with one that is no cell.
AdvancedRecyclerScroll::Cell AdvancedRecyclerScroll::Take(CellType type, int row) {
  std::vector<Cell>& spares = spares_[type];
  if (!spares.empty()) {
    const auto own = std::ranges::find(spares, row, &Cell::row);
    const auto taken = own == spares.end() ? spares.begin() : own;
    // Copied before the erase, which invalidates the iterator.
    const Cell cell = *taken;
    spares.erase(taken);
    return cell;
  }
  const RecyclerPrefabConfig* const config = FindPrefab(type);
  if (!config || !config->Prefab || !config->Prefab->Get<IRecyclerCell>()) return {};
  const Ref<RectTransform> rect = Instantiate(config->Prefab, Ref<SceneObject>(Content->Owner()));
  // Whatever the template had: ShowRow counts on a pivot and anchors at the top centre.
  rect->SetPivot(TopCenter);
  rect->SetAnchors(TopCenter, TopCenter);
  return {-1, type, rect, rect->Get<IRecyclerCell>().Get()};
}

// Only now: most that left a moment ago are in use again.
void AdvancedRecyclerScroll::SwitchOffSpares() {
  for (auto& [type, cells] : spares_)
    for (Cell& cell : cells)
      if (cell.rect->Owner().IsActive()) cell.rect->Owner().SetActive(false);
}

void AdvancedRecyclerScroll::PreWarmPools() {
  for (const RecyclerPrefabConfig& config : PrefabConfigs) {
    std::vector<Cell> taken;  // those that wait already, then new ones
    // Cells are held aside until the count is reached; put back at once, the same spare would be
    // taken again and again. With a count of 5 and 2 spares, 3 new ones are made.
    for (int i = 0; i < config.PreWarmCount; ++i)
      if (const Cell cell = Take(config.CellType, -1); cell.rect) taken.push_back(cell);
    std::ranges::copy(taken, std::back_inserter(spares_[config.CellType]));
  }
  SwitchOffSpares();
}

float AdvancedRecyclerScroll::GetHeightData(CellType cellType) const {
  // Goes on past entries without a template, whereas FindPrefab stops at the first entry of the
  // kind.
  for (const RecyclerPrefabConfig& config : PrefabConfigs)
    if (config.CellType == cellType && config.Prefab) return config.Prefab->Height();
  return 0;
}

// ---- going to a row ----

float AdvancedRecyclerScroll::TargetOf(int row) const {
  // Rows near the end cannot reach the top: with starts 10 and 120, content 180 and a window of
  // 100, row 1 stops at 80.
  return std::clamp(starts_[static_cast<size_t>(row)], 0.0f, LongestScroll(*ScrollRect));
}

bool AdvancedRecyclerScroll::IsSeenWhole(int index) const {
  if (!HasRow(index)) return false;
  // Not clamped as in UpdateVisibleCells, so this judges the content where it really stands, even
  // when pulled beyond an end.
  const float offset = Content->AnchoredPosition().y;
  const auto row = static_cast<size_t>(index);
  return starts_[row] >= offset && ends_[row] <= offset + ViewportHeight();
}

void AdvancedRecyclerScroll::JumpToIndex(int index) {
  if (!HasRow(index)) return;
  // A glide left running would move the content away again in its next frame.
  smoothScroll_.Stop();
  ScrollRect->StopMovement();
  Content->SetAnchoredPosition({Content->AnchoredPosition().x, TargetOf(index)});
  UpdateVisibleCells();
}

void AdvancedRecyclerScroll::SmoothScrollToIndex(int index, float duration) {
  if (!HasRow(index)) return;
  smoothScroll_.Stop();
  ScrollRect->StopMovement();
  smoothScroll_ = StartRoutine(Glide(TargetOf(index), duration));
}

Task<> AdvancedRecyclerScroll::Glide(float targetY, float duration) {
  const Vector2 start = Content->AnchoredPosition();
  for (float elapsed = 0; elapsed < duration;) {
    elapsed += Time::Delta();
    Content->SetAnchoredPosition({start.x, Lerp(start.y, targetY, SmoothStep(elapsed / duration))});
    co_await NextFrame();
  }
  // The last frame may overshoot the duration, and a duration of zero skips the loop; either way
  // the content ends exactly on the target.
  Content->SetAnchoredPosition({start.x, targetY});
  smoothScroll_ = {};  // who is told may ask whether it has arrived, or send it on
  OnStartIndexChanged(firstVisible_);
}

}  // namespace game
