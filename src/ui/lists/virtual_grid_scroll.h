// A long grid of equal cells with few views: only the visible rows and two more have one, and they show other records
// as the player scrolls. It stands beside the ScrollView of a widgets/scroll_list.
//
//   class MailItemUI : public Component, public IGridItem<MailData> { void SetData(const MailData& mail) override; };
//   class MailBoxVirtualGridScroll : public VirtualGridScroll<MailData, MailItemUI> {};
//
//   co_await grid->Initialize(mails);    // again, with all records, whenever the list changed
//
// The grid keeps the list as it was given. Records that change while they are shown belong into it as pointers.
#pragma once
#include <algorithm>
#include <vector>

#include "core/prelude.h"
#include "engine/base/task.h"
#include "engine/screen/scroll_view.h"

namespace game {

template <class T>
struct IGridItem {
  virtual void SetData(const T& data) = 0;
};

// What needs no knowledge of the records.
class VirtualGrid : public Component {
 public:
  void OnChecked() override;

  void JumpTo(int index);  // the nearest one there is
  Ref<RectTransform> TryGetItemRectByIndex(
      int dataIndex) const;  // the view that shows the record; empty when none does
  virtual void UpdateVisibleItems(bool isInit);
  virtual int DataCount() const = 0;

 protected:
  Task<> ShowAll();  // makes the missing views over some frames, then listens to the scroll view
  virtual void AddItem(const Ref<RectTransform>& view) = 0;
  virtual void SetItem(size_t view, int index) = 0;
  // Of the first view, while that row is the first that can be seen.
  virtual int FirstIndexAt(int firstRow) const { return firstRow * columns; }

  float CellHeight() const { return cellHeight_; }
  Ref<ScrollView> scrollRect;  // by default the one beside it
  Ref<RectTransform> content, itemPrefab;
  int columns = 3;
  Vector2 spacing{10, 10};
  int visibleRows = 3;  // at least; a longer window gets what it needs
  float paddingTop = 0;
  DESCRIBE(VirtualGrid, scrollRect, content, itemPrefab, columns, spacing, visibleRows, paddingTop)

 private:
  void OnScrolled(Vector2);
  void MakeView();
  int RowsInView() const;
  size_t ViewsNeeded() const;
  float ContentHeight() const;
  float CenteringOffset() const;
  std::vector<Ref<RectTransform>> views_;
  size_t activeCount_ = 0;  // how many of them the present records use
  Vector2 cellSize_{100, 100};
  float cellHeight_ = 110;  // with the room below it
  int lastFirstRow_ = -1;
};

template <class T, class TItem>
class VirtualGridScroll : public VirtualGrid {
 public:
  Task<> Initialize(std::vector<T> records) {
    scrollRect->StopMovement();
    dataList_ = std::move(records);
    co_await ShowAll();
  }
  const T* GetDataByIndex(int index) const {
    return index >= 0 && index < DataCount() ? &dataList_[static_cast<size_t>(index)] : nullptr;
  }
  int DataCount() const override { return static_cast<int>(dataList_.size()); }
  const std::vector<Ref<TItem>>& PoolItems() const { return items_; }
  // The view that shows such a record at this moment, by its CurrentData; empty when none does.
  template <class Choice>
  Ref<TItem> FindVisible(Choice isMeant) const {
    for (const Ref<TItem>& view : items_)
      if (view && view->Owner().IsActiveInScene() && isMeant(view->CurrentData())) return view;
    return {};
  }

 protected:
  void AddItem(const Ref<RectTransform>& view) override { items_.push_back(view->template Get<TItem>()); }
  void SetItem(size_t view, int index) override { items_[view]->SetData(dataList_[static_cast<size_t>(index)]); }

 private:
  std::vector<T> dataList_;
  std::vector<Ref<TItem>> items_;
};

}  // namespace game
