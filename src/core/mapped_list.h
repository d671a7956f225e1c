// Records of a list, found by a key that each carries. Building one fails on a key that stands twice.
//
//   const MappedList<AdsType, AdUnit> units(config.AdUnits, [](const AdUnit& unit) { return unit.Type; });
//   units[AdsType::Banner].Id;                                  // throws when there is none
//   if (const AdUnit* unit = units.TryGetValue(type)) ...
//
// Nothing in the game calls ContainsKey and CopyTo yet.
#pragma once
#include <algorithm>
#include <functional>
#include <map>
#include <ranges>
#include <span>
#include <stdexcept>
#include <utility>

#include "core/prelude.h"
#include "engine/base/format.h"

namespace game {

template <class Key, class T>
class MappedList {
 public:
  using Pair = std::pair<Key, T>;

  MappedList() = default;
  template <class List>
  MappedList(const List& list, const std::function<Key(const T&)>& keySelector) {
    if (!keySelector) throw std::invalid_argument("Key selector cannot be null");
    for (const T& item : list) {
      const Key key = keySelector(item);
      if (!items_.try_emplace(key, item).second) throw std::invalid_argument(Format("Duplicate key found: {0}", key));
    }
  }

  // Replaces a record as well, but never adds one.
  T& operator[](const Key& key) { return const_cast<T&>(std::as_const(*this)[key]); }
  const T& operator[](const Key& key) const {
    if (const T* found = TryGetValue(key)) return *found;
    throw std::out_of_range(Format("Key '{0}' not found in the mapped list.", key));
  }
  const T* TryGetValue(const Key& key) const {
    const auto found = items_.find(key);
    return found == items_.end() ? nullptr : &found->second;
  }
  bool ContainsKey(const Key& key) const { return items_.contains(key); }
  bool Contains(const Pair& pair) const {
    const T* const found = TryGetValue(pair.first);
    return found && *found == pair.second;
  }
  size_t Count() const { return items_.size(); }
  static constexpr bool IsReadOnly() { return false; }
  auto Keys() const { return std::views::keys(items_); }  // both follow later changes
  auto Values() const { return std::views::values(items_); }

  void Add(const Key& key, T value) {
    if (!items_.try_emplace(key, std::move(value)).second)
      throw std::invalid_argument(Format("Key '{0}' already exists in the mapped list.", key));
  }
  void Add(const Pair& pair) { Add(pair.first, pair.second); }
  bool Remove(const Key& key) { return items_.erase(key) > 0; }
  bool Remove(const Pair& pair) { return Contains(pair) && Remove(pair.first); }  // not another record of that key
  void Clear() { items_.clear(); }

  void CopyTo(std::span<Pair> array, int arrayIndex) const {
    if (arrayIndex < 0 || static_cast<size_t>(arrayIndex) + Count() > array.size())
      throw std::out_of_range("Invalid array index");
    std::ranges::copy(items_, array.begin() + arrayIndex);
  }
  auto begin() const { return items_.begin(); }  // pairs of key and record
  auto end() const { return items_.end(); }

 private:
  std::map<Key, T> items_;
};

}  // namespace game
