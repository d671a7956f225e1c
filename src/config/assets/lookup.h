// Finds the row of a list by its key in one access.
//
//   std::vector<WeaponConfig> WeaponConfigs;
//   Lookup<&WeaponConfig::Id> byId_;
//   const WeaponConfig* sword = byId_.Find(WeaponConfigs, 111);
//
// The table is made at the first question, and again when the list has become another. The key is a member or a
// function of the row; a function may answer std::optional and leave a row out with it.
#pragma once
#include <cstdint>
#include <functional>
#include <optional>
#include <unordered_map>
#include <vector>

namespace game {

enum class Repeated { FirstCounts, LastCounts };  // of several rows with one key

namespace detail {
template <class Key>
struct RowOf;
template <class Row, class Value>
struct RowOf<Value Row::*> {
  using Type = Row;
};
template <class Value, class Row>
struct RowOf<Value (*)(const Row&)> {
  using Type = Row;
};
}  // namespace detail

template <auto Key, Repeated repeated = Repeated::FirstCounts>
class Lookup {
 public:
  using Row = typename detail::RowOf<decltype(Key)>::Type;

  template <class Value>
  const Row* Find(const std::vector<Row>& rows, Value key) const {
    if (rows.data() != rows_ || rows.size() != count_) Rebuild(rows);
    const auto found = places_.find(static_cast<int64_t>(key));
    return found == places_.end() ? nullptr : &rows[found->second];
  }

  // What a row names: its picture, its template. Nothing without such a row.
  template <class Value, class Asset>
  auto Load(const std::vector<Row>& rows, Value key, Asset Row::*asset) const {
    const Row* const row = Find(rows, key);
    return row ? (row->*asset).Load() : nullptr;
  }

  // For rows that were changed in place.
  void Rebuild(const std::vector<Row>& rows) const {
    places_.clear();
    rows_ = rows.data(), count_ = rows.size();
    for (size_t i = 0; i < rows.size(); ++i) {
      const std::optional key = std::invoke(Key, rows[i]);
      if (!key) continue;
      if constexpr (repeated == Repeated::FirstCounts)
        places_.try_emplace(static_cast<int64_t>(*key), i);
      else
        places_[static_cast<int64_t>(*key)] = i;
    }
  }

 private:
  mutable std::unordered_map<int64_t, size_t> places_;
  mutable const Row* rows_ = nullptr;
  mutable size_t count_ = 0;
};

}  // namespace game
