// Keeps a character on ground that it can walk on: it gets it out of pits, and back for a fall below the world.
//
// A pit is a place between rocks and steep ground that one slides into and can't leave on foot. Whoever was steered for
// a second there, in vain, scrambles out over whatever holds it, to the nearest ground from which ways lead on.
#pragma once
#include <optional>

#include "core/prelude.h"
#include "engine/base/math.h"

namespace engine {
class CharacterMover;
}

namespace game {

class Footing {
 public:
  // Once a frame, with where it is steered. Returns the way that it took instead, a step out of a pit; mostly none.
  std::optional<Vector3> LeadOut(CharacterMover& mover, Vector3 direction, float speed);
  // For who fell there: the ground above or below, else where it last stood, else the nearest ground of all.
  std::optional<Vector3> FindGround(Vector3 place) const;
  void GoBack(Vector3 place);    // from there to the ways, as out of a pit
  void Forget() { *this = {}; }  // it was put elsewhere

 private:
  bool IsHeld(CharacterMover& mover, Vector3 direction);
  Vector3 Scramble(CharacterMover& mover, float speed);

  std::optional<Vector3> mark_;  // where it stood
  float steeredFor_ = 0;         // seconds, without getting away from the mark
  std::optional<Vector3> goal_;  // of its scramble
  float scrambledFor_ = 0;
};

}  // namespace game
