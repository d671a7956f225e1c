// The time of a visit to a mode. Its steps end with it, and stand still while it is held.
//
//   Start(CountDown(clock_.Begin()));        // whatever went on before ends here
//
//   Task<> Hunt::CountDown(CancelToken run) {
//     co_await clock_.Pass(2, run);
//     OnGameStarted();
//     run.ThrowIfCancelled();                // whoever heard it may have ended the run
//     ...
#pragma once
#include "core/prelude.h"
#include "engine/base/task.h"

namespace game {

class MatchClock {
 public:
  CancelToken Begin() { return isHeld_ = false, run_.Renew(); }
  void End() { run_.Cancel(); }
  void Hold() { isHeld_ = true; }
  void GoOn() { isHeld_ = false; }
  bool IsHeld() const { return isHeld_; }

  Task<> Pass(float seconds, CancelToken run) const;  // a frame at least

 private:
  CancelSource run_;
  bool isHeld_ = false;
};

}  // namespace game
