/*
 * Shows slots of mixed kinds in a scroll view and borrows elements from the pool for those in the
 * window. ReloadData has IFS_Layout write a position into the slots, sizes the content, moves the
 * elements already shown and calls UpdateVisible, which compares the slots with the window and
 * takes or releases elements. Scrolling reaches the same check through OnScroll, which puts some
 * of the checks off. A slot's IsVisible and currentElement change together in SetVisible. Jumps
 * work from the positions and content size of the last layout.
 */
#include "ui/lists/ifs_data.h"

#include "core/pool_holder.h"
#include "engine/base/register.h"
#include "ui/lists/ifs_layout.h"
#include "ui/lists/own_content.h"
#include "ui/ui_utility.h"

COMPONENT(game::IFS_Element)
COMPONENT(game::IFS_Data)

namespace game {

// ---- elements ----

void IFS_Element::OnChecked() {
  const RectTransform& rect = *Get<RectTransform>();
  // A stretched element fills its line alone. For the others a count below 1 would reach
  // IFS_Layout::MostInLine, which takes the smaller of this and what fits.
  numberFixed = UI_Utility::IsStretchWidth(rect) || UI_Utility::IsStretchHeight(rect) ? 1 : std::max(numberFixed, 1);
}

void IFS_Element::SetupData(Vector2 anchoredPosition, const std::any& data) {
  const Ref<RectTransform> rect = Get<RectTransform>();
  rect->SetAnchoredPosition(anchoredPosition);
  // Read after the anchored position is set, as the coordinate along the list is kept from it;
  // only the one across is put to zero for a stretched element.
  const Vector3 place = Owner().LocalPosition();
  if (UI_Utility::IsStretchWidth(*rect))
    Owner().SetLocalPosition({0, place.y, 0});
  else if (UI_Utility::IsStretchHeight(*rect))
    Owner().SetLocalPosition({place.x, 0, 0});
  const Ref<IDataLoader> loader = Get<IDataLoader>();
  // Without a loader or without data the element is only placed, not filled.
  if (loader && data.has_value()) Start(loader->SetupData(data));
}

// ---- slots ----

IFS_Slot IFS_PlaceHolder::Make(Ref<IFS_Element> baseElement, std::any data) {
  const auto slot = std::make_shared<IFS_PlaceHolder>();
  const Ref<RectTransform> rect = baseElement->Get<RectTransform>();
  slot->BaseElement = baseElement;
  slot->Data = std::move(data);
  // The template is measured once, so the layout can place slots that have no element. Later
  // changes to the template do not reach slots already made.
  slot->Size = rect->Size();
  slot->Pivot = rect->Pivot();
  slot->RootAnchoredPosition = rect->AnchoredPosition();
  slot->IsStretchWidth = UI_Utility::IsStretchWidth(*rect);
  slot->IsStretchHeight = UI_Utility::IsStretchHeight(*rect);
  return slot;
}
IFS_Slot IFS_PlaceHolder::Space(float spacing) {
  // BaseElement stays unset, which is how IsSpace knows a space.
  const auto slot = std::make_shared<IFS_PlaceHolder>();
  slot->Spacing = spacing;
  return slot;
}

void IFS_PlaceHolder::SetPositionData(Vector2 corner) {
  // Turns the upper left corner into the place of the pivot. For corner (10, -20), size 100 by 50
  // and a pivot in the middle, that is (60, -45).
  AnchoredPosition = {corner.x + Pivot.x * Size.x, corner.y + (Pivot.y - 1) * Size.y};
}

void IFS_PlaceHolder::SetVisible(bool visible, Ref<SceneObject> parent) {
  IsVisible = visible;
  const auto pool = PoolHolder::Instance();
  if (!visible) {
    // Without a pool the flag still changes; the slot just has no element.
    if (pool && currentElement) pool->Release(currentElement);
    currentElement = nullptr;
  } else {
    if (pool) currentElement = pool->Get(BaseElement, parent, {}, {});
    if (currentElement) currentElement->SetupData(AnchoredPosition, Data);
  }
}

// ---- the list ----

void IFS_Data::OnChecked() {
  if (!scrollRect) scrollRect = Get<ScrollView>();
  if (!scrollRect || !scrollRect->Content()) return;
  TakeOverContent(scrollRect->Content());
  scrollRect->SetAxes(!IsVertical(), IsVertical());
  RectTransform& content = *scrollRect->Content();
  // The content spans the window across and hangs at its leading edge, so position 0 is the start
  // of the list. IsInWindow and PositionFor count on that.
  content.SetAnchors(IsVertical() ? Vector2{0, 1} : Vector2{0, 0}, IsVertical() ? Vector2{1, 1} : Vector2{0, 1});
  content.SetPivot(IsVertical() ? Vector2{0.5f, 1} : Vector2{0, 0.5f});
  content.SetSizeDelta({});
  content.SetAnchoredPosition({});
}
void IFS_Data::OnStarted() { scrollRect->onValueChanged.Add(this, &IFS_Data::OnScroll); }

void IFS_Data::InitData(std::vector<IFS_Slot> placeHolders) {
  ClearData();
  AddDataRange(std::move(placeHolders));
}
void IFS_Data::AddDataRange(std::vector<IFS_Slot> placeHolders) {
  placeHolders_.insert(placeHolders_.end(), placeHolders.begin(), placeHolders.end());
  ReloadData();
}
void IFS_Data::ClearData() {
  // Elements go back to the pool before the slots that refer to them are dropped.
  for (const IFS_Slot& slot : placeHolders_)
    if (slot->IsVisible) slot->SetVisible(false, {});
  placeHolders_.clear();
}

void IFS_Data::ReloadData() {
  if (placeHolders_.empty()) return;
  const float length = IFS_Layout(*this).Place(placeHolders_);
  (IsVertical() ? contentSize_.y : contentSize_.x) = length;
  scrollRect->Content()->SetSizeDelta(contentSize_);
  // UpdateVisible passes over slots whose visibility stays the same, so elements already shown
  // have to be moved here. They are not filled again.
  for (const IFS_Slot& slot : placeHolders_)
    if (slot->currentElement) slot->currentElement->Get<RectTransform>()->SetAnchoredPosition(slot->AnchoredPosition);
  UpdateVisible();
}

bool IFS_Data::IsInWindow(const IFS_PlaceHolder& holder) const {
  const Vector2 corner = holder.AnchoredPosition - holder.Pivot * holder.Size;  // the lower left one
  const Vector2 content = scrollRect->Content()->AnchoredPosition(), window = ViewportSize();
  // With a window 500 high and the content at y 200, the window covers -700 to -200. A slot from
  // -250 up to -150 counts as visible, and so does one that only touches an edge. A horizontal
  // list moves its content towards negative x.
  return IsVertical() ? corner.y + holder.Size.y >= -(content.y + window.y) && corner.y <= -content.y
                      : corner.x <= window.x - content.x && corner.x + holder.Size.x >= -content.x;
}

// Those that leave come first, so that those that enter can have their elements.
void IFS_Data::UpdateVisible() {
  const Ref<SceneObject> parent(scrollRect->Content()->Owner());
  becameVisible_.clear();
  for (const IFS_Slot& slot : placeHolders_) {
    if (slot->IsSpace()) continue;
    const bool visible = IsInWindow(*slot);
    if (visible == slot->IsVisible) continue;
    if (visible)
      becameVisible_.push_back(slot);
    else
      slot->SetVisible(false, parent);
  }
  for (const IFS_Slot& slot : becameVisible_) slot->SetVisible(true, parent);
}

void IFS_Data::OnScroll(Vector2) {
  constexpr float CatchUpSeconds = 0.3f;
  // With frameBreak 2, two events each ask for a check 0.3 seconds later, and the third checks at
  // once and starts the count again. The late checks serve a movement that ends before the count
  // is full. With 0, each event checks at once.
  if (scrollEventCount_ < frameBreak) {
    ++scrollEventCount_;
    CallLater(CatchUpSeconds, &IFS_Data::UpdateVisible);
  } else {
    StopRoutines();
    scrollEventCount_ = 0;
    UpdateVisible();
  }
}

// ---- going to a slot ----

Vector2 IFS_Data::PositionFor(const IFS_PlaceHolder& holder, float part) const {
  const Vector2 present = scrollRect->Content()->AnchoredPosition(), window = ViewportSize();
  const Vector2 lowerLeft = holder.AnchoredPosition - holder.Pivot * holder.Size;
  if (IsVertical()) {
    const float fromTop = -(lowerLeft.y + holder.Size.y);
    // For a slot 1000 below the start, 100 high, in a window of 500, part 0.5 gives 1000 + 0.5 *
    // (100 - 500) = 800; the slot's middle at 1050 is then 250 down the window. The clamp keeps
    // slots near either end from pulling the content past it.
    const float wanted = fromTop + part * (holder.Size.y - window.y);
    return {present.x, std::clamp(wanted, 0.0f, std::max(0.0f, contentSize_.y - window.y))};
  }
  const float wanted = lowerLeft.x + part * (holder.Size.x - window.x);
  return {-std::clamp(wanted, 0.0f, std::max(0.0f, contentSize_.x - window.x)), present.y};
}

void IFS_Data::JumpToIndex(int index, float part) {
  if (index >= 0 && index < static_cast<int>(placeHolders_.size()))
    SetContentAnchor(PositionFor(*placeHolders_[static_cast<size_t>(index)], part));
}

void IFS_Data::JumpToTop() {
  // The two axes count in opposite ways: the start is 1 in a vertical list and 0 in a horizontal
  // one.
  if (IsVertical())
    scrollRect->SetVerticalNormalizedPosition(1);
  else
    scrollRect->SetHorizontalNormalizedPosition(0);
}
void IFS_Data::JumpToBottom() {
  if (IsVertical())
    scrollRect->SetVerticalNormalizedPosition(0);
  else
    scrollRect->SetHorizontalNormalizedPosition(1);
}

}  // namespace game
