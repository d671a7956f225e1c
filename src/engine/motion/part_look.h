// What clips do to parts of a screen besides moving them: they colour, fade and switch them.
//
//   "Ribbon": {"alpha": [[0, 0], [0.3, 1, "OutQuad"]], "color": [[0, "#ffffff"], [1, "#ffd36b"]]},
//   "Button": {"shown": [[0, false], [1.2, true]]},
//   "Lock": {"alpha": 0.5}                                  // all the time
//
// Colours and opacity are multiplied with those that the part has otherwise, which code may go on changing.
#pragma once
#include <vector>

#include "engine/base/ease.h"
#include "engine/base/math.h"

namespace engine {

class JsonValue;
struct JsonReading;

// Values over time, joined by straight lines or by the easing that a key names for the way to it.
template <class T>
class ValueTrack {
 public:
  bool IsEmpty() const { return keys_.empty(); }
  T At(float time) const;
  void ReadJson(const JsonValue& value, JsonReading& how);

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
  PartLook At(float time) const;
};

}  // namespace engine
