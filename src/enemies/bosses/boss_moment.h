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
  // ---- at a place ----
  LockTarget,   // the blow will land where its target is now, and the ground warns there
  LockLanding,  // the same, or as far as a leap gets it
  AimAtIt,      // the same, and what it shoots goes there: the ground warns until that has arrived
  Leap,         // there, by the time of the blow
  Appear,       // there, at once
  // ---- straight ahead ----
  WarnOfCharge,  // a lane as long as the attack reaches, or until the first wall
  WarnOfThrow,   // the same, over all walls
  Charge,        // until it has come so far
  StopCharging,  // and goes on with its clip
  // ---- where it stands ----
  Warn,    // of its claws' next blow
  Reload,  // what it shoots, it shoots again at the next hit
  Vanish,
  Return,  // nobody can strike it in between
};
DESCRIBE_ENUM(BossMove, None, LockTarget, LockLanding, AimAtIt, Leap, Appear, WarnOfCharge, WarnOfThrow, Charge,
              StopCharging, Warn, Reload, Vanish, Return)

struct BossMoment {
  std::string event;
  FightStep tells{};
  float nextBlow = 0;  // seconds of the clip until then, where an attack has several
  BossMove does{};
  int rests = -1;         // another attack that has to wait now, as if it had just ended
  Effects effects, ends;  // those that begin, and those that fade
  Ref<SoundClip> sound;
  float volume = 1;
  static constexpr float UsualShake = 0.22f;
  float shake = 0, shakeSeconds = UsualShake;  // how far the camera swings, and how long
  std::vector<Ref<SceneObject>> shows, hides;  // hidden claws don't strike
  Ref<SceneObject> muzzle;                     // from now on its attack shoots from there
  DESCRIBE(BossMoment, event, tells, nextBlow, does, rests, effects, ends, sound, volume, shake, shakeSeconds, shows,
           hides, muzzle)
};

}  // namespace game
