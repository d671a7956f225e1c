// A view's own stock of rows or icons, for redrawing:
//
//   pool.BeginSetup();
//   for (const RowData& row : rows) pool.Get(true)->SetData(row);
//   pool.EndSetup();                    // hides those that this redraw did not need
//
// Nothing in the game calls InitPool, InitPoolAsync, GetFromHolder, GetAsync, ReleasePool, AddRangeData, ReleaseItem
// and RePoolItem yet.
#pragma once
#include <algorithm>
#include <functional>
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

template <class T>
class MonoPool {
 public:
  MonoPool() = default;
  MonoPool(Ref<T> original, Ref<SceneObject> parent) : original_(original), parent_(parent) {}

  // Makes `count` more, switched off, when it owns fewer than that.
  void InitPool(int count) {
    if (static_cast<int>(holder_.size()) >= count) return;
    for (int i = 0; i < count; ++i) MakeAhead();
  }
  Task<> InitPoolAsync(int count) {  // one a picture
    if (static_cast<int>(holder_.size()) >= count) co_return;
    for (int i = 0; i < count; ++i) {
      MakeAhead();
      co_await NextPicture();
    }
  }

  void BeginSetup() {
    data_.clear();
    available_.assign(holder_.rbegin(), holder_.rend());
  }
  // An owned item that this redraw has not used, else a new one; empty when there is no template to make it from.
  Ref<T> Get(bool isActive, Ref<SceneObject> parent = {}) {
    Ref<T> item = Reuse(available_, parent);
    if (!item && (item = Make(parent))) holder_.push_back(item);
    return HandOut(item, isActive);
  }
  // The item leaves the pool, until RePoolItem.
  Ref<T> GetFromHolder(bool isActive, Ref<SceneObject> parent = {}) {
    const Ref<T> item = Reuse(holder_, parent);
    return HandOut(item ? item : Make(parent), isActive);
  }
  // A reused item stays where it is; a new one is shown a frame later.
  Task<Ref<T>> GetAsync(bool isActive, Ref<SceneObject> parent = {}) {
    Ref<T> item = Pop(available_);
    if (!item) {
      item = Instantiate(original_, ParentFor(parent));
      holder_.push_back(item);
      co_await NextFrame();
    }
    co_return HandOut(item, isActive);
  }
  void EndSetup() { SwitchOff(available_); }
  void ReleasePool() { SwitchOff(holder_); }

  void Invoke(const std::function<void(const Ref<T>&)>& action) const {  // an empty action does nothing
    if (!action) return;
    for (const Ref<T>& item : data_) action(item);
  }
  void AddRangeData(const std::vector<Ref<T>>& items) {
    holder_.insert(holder_.end(), items.begin(), items.end());
    data_.insert(data_.end(), items.begin(), items.end());
  }
  // The pool forgets it. What was owned last comes first from now on.
  void ReleaseItem(const Ref<T>& item) {
    std::erase(holder_, item);
    std::ranges::reverse(holder_);
    std::erase(data_, item);
  }
  void RePoolItem(const Ref<T>& item) {
    item->Owner().SetActive(false);
    holder_.push_back(item);
  }
  void Dispose() { holder_.clear(), available_.clear(), data_.clear(); }  // the items stay as they are

  const std::vector<Ref<T>>& Holder() const { return holder_; }  // all that it owns, the latest last
  const std::vector<Ref<T>>& Data() const { return data_; }      // handed out since BeginSetup, in order

 private:
  using Items = std::vector<Ref<T>>;

  Ref<SceneObject> ParentFor(const Ref<SceneObject>& wanted) const { return wanted ? wanted : parent_; }
  void MakeAhead() {
    const Ref<T> item = Instantiate(original_, parent_);
    item->Owner().SetActive(false);
    holder_.push_back(item);
  }
  static Ref<T> Pop(Items& items) {
    while (!items.empty()) {
      const Ref<T> item = items.back();
      items.pop_back();
      if (item) return item;
    }
    return {};
  }
  Ref<T> Reuse(Items& items, const Ref<SceneObject>& wantedParent) {
    const Ref<T> item = Pop(items);
    if (item) item->Owner().SetParent(ParentFor(wantedParent), Keep::World);
    return item;
  }
  Ref<T> Make(const Ref<SceneObject>& wantedParent) const {
    return original_ ? Instantiate(original_, ParentFor(wantedParent)) : Ref<T>();
  }
  Ref<T> HandOut(const Ref<T>& item, bool isActive) {
    if (!item) return {};
    data_.push_back(item);
    item->Owner().SetActive(isActive);
    return item;
  }
  static void SwitchOff(const Items& items) {
    for (const Ref<T>& item : items)
      if (item) item->Owner().SetActive(false);
  }

  Ref<T> original_;
  Ref<SceneObject> parent_;
  Items holder_, available_, data_;
};

}  // namespace game
