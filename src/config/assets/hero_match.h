// Enemies that are a match for whoever comes: the stronger he is as he comes, the stronger they are.
#pragma once
#include <cmath>

#include "core/prelude.h"
#include "engine/base/describe.h"

namespace game {

// How many times as strong: (his value / Usual) to the power of Share. With 1 he finds the same fight for ever, with 0 he
// soon outgrows it, and so he does without Usual.
struct HeroMeasure {
  float Usual = 0, Share = 1;
  DESCRIBE(HeroMeasure, Usual, Share)

  float Times(float his) const { return his > 0 && Usual > 0 ? std::pow(his / Usual, Share) : 1; }
};

struct HeroMatch {
  HeroMeasure HealthByDamage;  // what they bear, by what he deals a second
  HeroMeasure AttackByHealth;  // what they deal, by what he bears
  DESCRIBE(HeroMatch, HealthByDamage, AttackByHealth)
};

}  // namespace game
