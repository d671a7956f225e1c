// What comes of one event of a boss's clips: a row of its template. In this order: what its fight hears, what it does
// with its body, and what is seen, heard and felt.
#pragma once
#include <string>
#include <vector>

#include "combat/launched/effects.h"

namespace game {

// How far its attack has come.
enum class FightStep {
  None,
  Start,  // the ground warns of it
  Hit,
  HitAgain,  // all that it touches, once more
  StopHitting,
  End
};
DESCRIBE_ENUM(FightStep, None, Start, Hit, HitAgain, StopHitting, End)

enum class BossMove {
  None,
  LockTarget,    // the blow will land where its target is now, and the ground warns there
  AimAtIt,       // the same, and what it shoots goes there
  Leap,          // there, by the time of the blow
  Appear,        // there, at once
  WarnOfCharge,  // the lane is as long as the attack reaches
  Charge,        // until it has come so far
  StopCharging,  // and goes on with its clip
  Vanish,
  Return  // nobody can strike it in between
};
DESCRIBE_ENUM(BossMove, None, LockTarget, AimAtIt, Leap, Appear, WarnOfCharge, Charge, StopCharging, Vanish, Return)

struct BossMoment {
  std::string event;
  FightStep tells{};
  BossMove does{};
  Effects effects, ends;  // those that begin, and those that fade
  Ref<SoundClip> sound;
  float volume = 1;
  float shake = 0;  // how far the camera swings
  DESCRIBE(BossMoment, event, tells, does, effects, ends, sound, volume, shake)
};

}  // namespace game
