// Hands out the item of the highest number first, and of equal ones the oldest. PriorityQueue<Popup, std::less<>>
// begins with the lowest.
#pragma once
#include <algorithm>
#include <deque>
#include <functional>
#include <map>
#include <stdexcept>

namespace game {

template <class T, class Before = std::greater<>>
class PriorityQueue {
 public:
  void Enqueue(T item, int priority) { buckets_[priority].push_back(std::move(item)), ++count_; }
  T Dequeue() {
    if (count_ == 0) throw std::logic_error("Queue is empty");
    const auto first = buckets_.begin();
    T item = std::move(first->second.front());
    first->second.pop_front();
    if (first->second.empty()) buckets_.erase(first);
    --count_;
    return item;
  }
  bool Contains(const T& item) const {
    return std::ranges::any_of(
        buckets_, [&](const auto& bucket) { return std::ranges::find(bucket.second, item) != bucket.second.end(); });
  }
  int Count() const { return count_; }

 private:
  std::map<int, std::deque<T>, Before> buckets_;  // none is empty
  int count_ = 0;
};

}  // namespace game
