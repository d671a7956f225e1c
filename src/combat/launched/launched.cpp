/*
 * Drives a launched object through its stages: Work runs each frame until EndWork starts a
 * countdown, and when that has run out the object returns to its pool.
 */
#include "combat/launched/launched.h"

#include "core/pool_extensions.h"
#include "engine/base/time.h"
#include "engine/picture/particle_effect.h"

namespace game {

void Launched::OnUpdate() {
  if (stage_ == Stage::AtWork)
    Work(Time::Delta());
  else if (stage_ == Stage::Ending && (endsIn_ -= Time::Delta()) <= 0)
    ReturnToPool();
}

void Launched::EndWork(const Ref<ParticleEffect>& lastEffect, float seconds) {
  stage_ = Stage::Ending;
  endsIn_ = seconds;
  if (lastEffect) lastEffect->Restart();
}

void Launched::ReturnToPool() {
  // Idle stops OnUpdate from working or counting down until BeginWork is called again.
  stage_ = Stage::Idle;
  Owner().SetParent(nullptr);  // it may still ride on who sent it
  PoolExtensions::ReturnToPool(Ref<Launched>(this));
}

}  // namespace game
