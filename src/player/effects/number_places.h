// Finds each new number a place where the player sees it beside the others, not over them. Places are taken once, as
// a number comes, and are free again after a while.
#pragma once
#include <array>

#include "core/prelude.h"
#include "engine/base/math.h"

namespace game {

class NumberPlaces {
 public:
  // The free place nearest to the wanted one. `size`: of the number, in units.
  Vector3 Take(Vector3 wanted, Vector2 size, float seconds);
  void KeepFree(Vector3 place, Vector2 size) { kept_ = {place, size}; }  // for all that come from now on: a face
  // How large the next one may be, 1 or less: in a storm of blows all of them are written smaller.
  float SizeInCrowd() const;

 private:
  struct Taken {
    Vector3 place;
    Vector2 size;
    double until = 0;
  };
  std::array<Taken, 24> taken_;
  Taken kept_;
  size_t next_ = 0;
};

}  // namespace game
