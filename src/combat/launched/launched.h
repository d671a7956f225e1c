// What fighters let loose: projectiles and zones. It comes from a pool, does its work, and goes back by itself when the
// last of it was seen.
#pragma once
#include "combat/launched/effects.h"
#include "engine/base/component.h"

namespace game {

class Launched : public Component {
 public:
  bool IsAtWork() const { return stage_ == Stage::AtWork; }

  void OnUpdate() override;

 protected:
  virtual void Work(float seconds) = 0;  // every frame, from BeginWork to EndWork

  void BeginWork() { stage_ = Stage::AtWork; }
  // Its last effect begins, and has so many seconds.
  void EndWork(const Ref<ParticleEffect>& lastEffect, float seconds);
  virtual void ReturnToPool();

 private:
  enum class Stage { Idle, AtWork, Ending };
  Stage stage_ = Stage::Idle;
  float endsIn_ = 0;
};

}  // namespace game
