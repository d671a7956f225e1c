// What clips can do to a part of a screen, told as interfaces: the part's components take them on.
#pragma once
#include "engine/base/math.h"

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

}  // namespace engine
