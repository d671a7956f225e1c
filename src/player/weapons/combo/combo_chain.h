// Which blow of a chain comes next, and when. Who goes on in time goes on in the chain; who waits too long begins anew.
#pragma once
#include <vector>

namespace game {

class ComboChain {
 public:
  // For a weapon with that many blows.
  void Forge(int length);
  void Reset();  // to the first blow, without waiting for anything

  int Length() const { return static_cast<int>(lastTimes_.size()); }
  int Step() const { return step_; }          // the next blow, or that which is on its way
  bool IsOver() const { return next_ == 0; }  // no blow follows in this chain

  void Advance(float seconds);
  // `interval`: the least time from the end of a step to the next beginning of the same.
  bool IsReady() const { return Length() > 0 && restLeft_ <= 0 && delayLeft_ <= 0; }
  bool IsReady(float interval) const;

  void Begin() { next_ = (step_ + 1) % Length(); }  // a skill is no blow of the chain, and doesn't begin one

  struct Pace {
    float rest;    // after a whole chain, in seconds, as all
    float delay;   // before the next blow
    float window;  // in which it still belongs to the chain
  };
  void End(bool mayRest, const Pace& pace);

 private:
  std::vector<double> lastTimes_;  // when each step ended last
  int step_ = 0, next_ = 0;
  float windowLeft_ = 0, delayLeft_ = 0, restLeft_ = 0;
};

}  // namespace game
