/*
 * Reads keyed values from JSON and samples them at a time; a LookTrack joins its three tracks into
 * one PartLook. Sampling relies on what reading ensures: at least one key, and times that rise.
 */
#include "engine/motion/part_look.h"

#include <algorithm>

#include "engine/base/records.h"

namespace engine {

template <class T>
T ValueTrack<T>::At(float time) const {
  const auto next = std::ranges::upper_bound(keys_, time, {}, &Key::time);
  // Before the first key its value holds, as the last one's does after the end.
  if (next == keys_.begin()) return next->value;
  const Key& before = *std::prev(next);
  if constexpr (!std::is_same_v<T, bool>)
    if (next != keys_.end()) {
      const float part = (time - before.time) / (next->time - before.time);
      return LerpUnclamped(before.value, next->value, Apply(next->ease, part));
    }
  return before.value;
}

template <class T>
void ValueTrack<T>::ReadJson(const JsonValue& value, JsonReading& how) {
  // A plain value becomes a single key, which holds at all times.
  keys_.assign(1, {});
  if (!value.IsList()) return engine::ReadJson(value, keys_.front().value, how);
  engine::ReadJson(value, keys_, how);
  // Equal times are refused too, as At divides by the time between two keys.
  if (keys_.empty() || std::ranges::adjacent_find(keys_, std::greater_equal(), &Key::time) != keys_.end())
    throw JsonError(": the times of keys must rise");
}

template class ValueTrack<Color>;
template class ValueTrack<float>;
template class ValueTrack<bool>;

PartLook LookTrack::At(float time) const {
  PartLook look;
  if (!color.IsEmpty()) look.tint = color.At(time);
  if (!alpha.IsEmpty()) look.tint.a *= alpha.At(time);
  if (!shown.IsEmpty()) look.switched = shown.At(time) ? 1 : -1;
  return look;
}

}  // namespace engine
