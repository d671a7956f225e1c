// How DataManager finds entries in the lists of the player's record, and makes what an older record lacks.
#pragma once
#include <algorithm>
#include <type_traits>

#include "core/prelude.h"
#include "engine/base/saved.h"

namespace game {

// The first entry whose member has the value:  Find(player.OwnedChests, &ChestSaveData::ChestId, 3)
// Absent without one.
template <class T, class Member, class Value>
Saved<T> Find(const SavedList<Saved<T>>& list, Member T::*member, const Value& value) {
  for (const Saved<T>& entry : list)
    if (entry && (*entry).*member == value) return entry;
  return nullptr;
}

template <std::ranges::range List, class Value>
bool Contains(const List& list, const Value& value) {
  return std::ranges::find(list, value) != std::ranges::end(list);
}

// False when it is there already.
template <std::ranges::range List>
bool AddOnce(List& list, const std::ranges::range_value_t<List>& value) {
  if (Contains(list, value)) return false;
  list.push_back(value);
  return true;
}

// The record, made new when it is absent.
template <class T>
T& Present(Saved<T>& record) {
  if (!record) record = std::make_shared<T>();
  return *record;
}

}  // namespace game
