#include "player/weapons/combo/combo_chain.h"

#include <algorithm>
#include <cmath>

#include "engine/base/time.h"

using engine::Time;

namespace game {

void ComboChain::Forge(int length) {
  lastTimes_.assign(static_cast<size_t>(length), -INFINITY);
  Reset();
}

void ComboChain::Reset() {
  step_ = next_ = 0;
  windowLeft_ = delayLeft_ = restLeft_ = 0;
}

// Also a blow on its way becomes the first one when its time runs out; the next was settled as it began.
void ComboChain::Advance(float seconds) {
  for (float* left : {&windowLeft_, &delayLeft_, &restLeft_}) *left = std::max(*left - seconds, 0.0f);
  if (windowLeft_ <= 0) step_ = 0;
}

bool ComboChain::IsReady(float interval) const {
  return IsReady() && Time::Now() >= lastTimes_[static_cast<size_t>(step_)] + interval;
}

void ComboChain::End(bool mayRest, const Pace& pace) {
  lastTimes_[static_cast<size_t>(step_)] = Time::Now();
  const bool rests = mayRest && step_ + 1 == Length();
  restLeft_ = rests ? pace.rest : 0;
  delayLeft_ = rests ? 0 : pace.delay;
  windowLeft_ = rests ? 0 : pace.window;
  step_ = rests ? 0 : next_;
}

}  // namespace game
