// What clips do to parts of a screen besides moving them: they colour, fade and switch them.
//
//   "Ribbon": {"alpha": [[0, 0], [0.3, 1, "OutQuad"]], "color": [[0, "#ffffff"], [1, "#ffd36b"]]},
//   "Button": {"shown": [[0, false], [1.2, true]]},
//   "Lock": {"alpha": 0.5}                                  // all the time
//
// Colours and opacity are multiplied with those that the part has otherwise, which code may go on changing.
#pragma once
#include <algorithm>
#include <optional>
#include <vector>

#include "engine/base/ease.h"
#include "engine/base/math.h"
#include "engine/base/records.h"

namespace engine {

// A component whose object clips may colour and fade. White leaves it as it is.
class ClipTinted {
 public:
  virtual void SetClipTint(Color tint) = 0;

 protected:
  ~ClipTinted() = default;
};

// A component that puts its object where clips want it, seen from where it would stand otherwise.
class ClipShifted {
 public:
  virtual void SetClipShift(Vector3 shift) = 0;

 protected:
  ~ClipShifted() = default;
};

// Values over time, joined by straight lines or by the easing that a key names for the way to it.
template <class T>
class ValueTrack {
 public:
  bool IsEmpty() const { return keys_.empty(); }
  T At(float time) const {
    const auto next = std::ranges::upper_bound(keys_, time, {}, &Key::time);
    if (next == keys_.begin()) return next->value;
    const Key& before = *std::prev(next);
    if constexpr (!std::is_same_v<T, bool>)
      if (next != keys_.end()) {
        const float part = (time - before.time) / (next->time - before.time);
        return LerpUnclamped(before.value, next->value, Apply(next->ease, part));
      }
    return before.value;
  }

  void ReadJson(const JsonValue& value, JsonReading& how) {
    keys_.assign(1, {});
    if (!value.IsList()) return engine::ReadJson(value, keys_.front().value, how);
    engine::ReadJson(value, keys_, how);
    if (keys_.empty() || std::ranges::adjacent_find(keys_, std::greater_equal(), &Key::time) != keys_.end())
      throw JsonError(": the times of keys must rise");
  }

 private:
  struct Key {
    float time = 0;
    T value{};
    Ease ease = Ease::Linear;
    DESCRIBE(Key, time, value, ease)
  };
  std::vector<Key> keys_;
};

struct PartLook {
  Color tint;
  float switched = 0;  // 1: on, -1: off, 0: as it rests
};

struct LookTrack {
  ValueTrack<Color> color;
  ValueTrack<float> alpha;
  ValueTrack<bool> shown;

  bool Tints() const { return !color.IsEmpty() || !alpha.IsEmpty(); }
  bool Switches() const { return !shown.IsEmpty(); }
  PartLook At(float time) const {
    PartLook look;
    if (!color.IsEmpty()) look.tint = color.At(time);
    if (!alpha.IsEmpty()) look.tint.a *= alpha.At(time);
    if (!shown.IsEmpty()) look.switched = shown.At(time) ? 1 : -1;
    return look;
  }
};

}  // namespace engine
