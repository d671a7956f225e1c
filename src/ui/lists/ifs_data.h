// A list of slots of mixed kinds, in rows or columns of as many as fit. Only slots that can be seen have an element,
// which comes from the PoolHolder.
//
//   std::vector<IFS_Slot> slots;
//   slots.push_back(IFS_PlaceHolder::Make(headerTemplate, std::string("Rare")));
//   for (int id : ids) slots.push_back(IFS_PlaceHolder::Make(itemTemplate, id));
//   slots.push_back(IFS_PlaceHolder::Space(40));
//   list->InitData(std::move(slots));
//
// Nothing in the game calls GetPlaceholderTopAnchorPosition, GetPlaceholderBottomAnchorPosition,
// GetPlaceholderMiddleAnchorPosition, JumpToPlaceholderTop, JumpToPlaceholderBottom, JumpToPlaceholderMiddle,
// JumpToTopElementIndex, JumpToBottomElementIndex, JumpToMiddleElementIndex, JumpToTop, JumpToBottom and ScrollType
// yet.
#pragma once
#include <any>
#include <memory>
#include <string>
#include <vector>

#include "core/prelude.h"
#include "engine/screen/scroll_view.h"

namespace game {

enum class IFS_ElementType { Flexible = 0, Fixed = 1 };  // as many in a row as fit, or numberFixed at most
DESCRIBE_ENUM(IFS_ElementType, Flexible, Fixed)

struct Vector4D {
  int left = 0, right = 0, top = 0, bottom = 0;
  DESCRIBE(Vector4D, left, right, top, bottom)
};

// Fills an element: a component beside it.
struct IDataLoader {
  virtual Task<> SetupData(std::any data) = 0;
};

class IFS_Element : public Component {
 public:
  int NumberFixed() const { return numberFixed; }
  IFS_ElementType ElementType() const { return elementType; }
  void SetupData(Vector2 anchoredPosition, const std::any& data);
  void OnChecked() override;

 private:
  IFS_ElementType elementType = IFS_ElementType::Flexible;
  int numberFixed = 1;
  DESCRIBE(IFS_Element, elementType, numberFixed)
};

class IFS_PlaceHolder;
using IFS_Slot = std::shared_ptr<IFS_PlaceHolder>;

class IFS_PlaceHolder {
 public:
  static IFS_Slot Make(Ref<IFS_Element> baseElement, std::any data);
  static IFS_Slot Space(float spacing);  // breaks the row, and leaves more room before the next

  bool IsSpace() const { return BaseElement.IsUnset(); }
  // Where the element's upper left corner goes, from that of the content; y grows upwards.
  void SetPositionData(Vector2 corner);
  void SetVisible(bool visible, Ref<SceneObject> parent);  // takes an element, or gives it back

  Ref<IFS_Element> BaseElement, currentElement;
  std::any Data;
  float Spacing = 0;
  Vector2 Size, Pivot, RootAnchoredPosition, AnchoredPosition;
  bool IsStretchWidth = false, IsStretchHeight = false;
  bool IsVisible = false;
};

class IFS_Data : public Component {
 public:
  void InitData(std::vector<IFS_Slot> placeHolders);
  void AddDataRange(std::vector<IFS_Slot> placeHolders);
  void ClearData();  // the content keeps its size until the next layout
  void ReloadData();
  void SetPadding(Vector4D value) { padding = value, ReloadData(); }
  void SetSpacing(Vector2 value) { spacing = value, ReloadData(); }

  // ---- going to a slot: its leading edge, its end or its middle comes to that of the window ----
  // (in a horizontal list "top" is the left edge and "bottom" the right one)
  Vector2 GetPlaceholderTopAnchorPosition(const IFS_PlaceHolder& holder) const { return PositionFor(holder, 0); }
  Vector2 GetPlaceholderBottomAnchorPosition(const IFS_PlaceHolder& holder) const { return PositionFor(holder, 1); }
  Vector2 GetPlaceholderMiddleAnchorPosition(const IFS_PlaceHolder& holder) const { return PositionFor(holder, 0.5f); }
  void JumpToPlaceholderTop(const IFS_PlaceHolder& holder) { SetContentAnchor(PositionFor(holder, 0)); }
  void JumpToPlaceholderBottom(const IFS_PlaceHolder& holder) { SetContentAnchor(PositionFor(holder, 1)); }
  void JumpToPlaceholderMiddle(const IFS_PlaceHolder& holder) { SetContentAnchor(PositionFor(holder, 0.5f)); }
  void JumpToTopElementIndex(int index) { JumpToIndex(index, 0); }  // spaces count
  void JumpToBottomElementIndex(int index) { JumpToIndex(index, 1); }
  void JumpToMiddleElementIndex(int index) { JumpToIndex(index, 0.5f); }
  void JumpToTop();
  void JumpToBottom();
  void SetContentAnchor(Vector2 position) { scrollRect->Content()->SetAnchoredPosition(position); }

  Axis ScrollType() const { return scrollType; }
  Vector2 Spacing() const { return spacing; }
  Vector4D Padding() const { return padding; }
  bool IsVertical() const { return scrollType == Axis::Vertical; }
  Vector2 ContentSize() const { return contentSize_; }
  Vector2 ViewportSize() const { return scrollRect->Viewport()->Size(); }
  const std::vector<IFS_Slot>& PlaceHolders() const { return placeHolders_; }
  Ref<ScrollView> ScrollRect() const { return scrollRect; }

  void OnChecked() override;
  void OnStarted() override;

 private:
  friend class IFS_Layout;
  void OnScroll(Vector2);
  void UpdateVisible();
  bool IsInWindow(const IFS_PlaceHolder& holder) const;
  // Where the content stands when that part of the slot, from 0 to 1, is at the same part of the window.
  Vector2 PositionFor(const IFS_PlaceHolder& holder, float part) const;
  void JumpToIndex(int index, float part);

  Ref<ScrollView> scrollRect;
  Axis scrollType = Axis::Vertical;
  Vector4D padding;
  Vector2 spacing;
  int frameBreak = 2;  // so many scroll events wait a moment before the list looks again
  DESCRIBE(IFS_Data, scrollRect, scrollType, padding, spacing, frameBreak)
  std::vector<IFS_Slot> placeHolders_, becameVisible_;
  Vector2 contentSize_;
  int scrollEventCount_ = 0;
};

}  // namespace game
