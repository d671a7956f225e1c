// Base of the modes that are played against time. Where a run would end, because he fell or his time is up, the player may
// be offered to go on: once each, and only where the mode's scene says so. Until he has decided the run stands still.
//
//   if (!HasChance(EndReason::TimeUp)) return EndGame(EndReason::TimeUp);
//   Ask(EndReason::TimeUp);
//
// His end screen asks him (timed_end_screen.h).
#pragma once
#include <algorithm>
#include <optional>
#include <vector>

#include "modes/match/match_mode.h"

namespace game {

template <class Mode, class EndReason>
class TimedMode : public MatchMode<Mode> {
 public:
  float TimeRemaining() const { return timeLeft_; }  // seconds

  // ---- what he decides. Whoever wasn't asked has nothing to decide ----
  void Revive(float healthPercent) {  // 1: whole
    if (question_ != EndReason::PlayerDied) return;
    EndQuestion();
    this->hero_.Revive(healthPercent);
    OnGameResumed();
  }
  void ExtendTime(float seconds) {
    if (question_ != EndReason::TimeUp) return;
    timeLeft_ = std::max(timeLeft_, 0.0f) + seconds;
    EndQuestion();
    OnGameResumed();
  }
  void GiveUp() {
    if (question_) EndGame(*question_);
  }

  Event<> OnPlayerDiedRequestRevive, OnTimeUpRequestExtendTime;
  Event<> OnGameResumed;  // he goes on

 protected:
  void BeginTime(float seconds) {
    timeLeft_ = seconds;
    asked_.clear();
  }

  // Who falls in the last seconds would pay for none.
  bool HasChance(EndReason reason) const {
    constexpr float WorthRising = 5;
    return offersSecondChance && !std::ranges::count(asked_, reason) &&
           (reason != EndReason::PlayerDied || timeLeft_ >= WorthRising);
  }
  void Ask(EndReason reason) {
    asked_.push_back(reason);
    question_ = reason;
    StandStill(true);
    (reason == EndReason::PlayerDied ? OnPlayerDiedRequestRevive : OnTimeUpRequestExtendTime)();
  }
  bool IsAsked() const { return question_.has_value(); }
  void EndQuestion() {  // with whatever ends the run, too
    if (std::exchange(question_, std::nullopt)) StandStill(false);
  }

  void StandStill(bool isStill) {
    isStill ? this->clock_.Hold() : this->clock_.GoOn();
    isStill ? this->hero_.Hold() : this->hero_.LetGo();
    PauseEnemies(isStill);
  }
  virtual void PauseEnemies(bool isPaused) = 0;
  virtual void EndGame(EndReason reason) = 0;

  float timeLeft_ = 0;

 private:
  bool offersSecondChance = false;
  DESCRIBE(TimedMode, offersSecondChance)

  std::vector<EndReason> asked_;  // in this run
  std::optional<EndReason> question_;
};

}  // namespace game
