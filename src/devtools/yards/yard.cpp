/*
 * Drives a hunter, its bite and a gate. The hunter follows its prey and starts a snap within
 * reach; events of the animation then open the jaws and end the snap.
 */
#include "devtools/yards/yard.h"

#include <cmath>

#include "combat/hits/combat_shared_attributes.h"
#include "engine/base/ease.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/motion/animator.h"
#include "engine/space/collider.h"
#include "engine/space/nav_agent.h"

COMPONENT(game::PackHunter)
COMPONENT(game::Bite)
COMPONENT(game::SlidingGate)

namespace game {

void PackHunter::OnStarted() {
  agent_ = Get<NavAgent>();
  animator_ = GetInChildren<Animator>();
  if (jaws) jaws->SetEnabled(false);
}

void PackHunter::OnUpdate() {
  if (!prey) return;
  const Vector3 way = (prey->Position() - Position()).Flat();
  if (!isSnapping_ && way.Length() < reach) {
    isSnapping_ = true;
    animator_->SetTrigger("Attack");
  }
  // It stands while it snaps. Only OnAttackEndEvent clears the flag, so the animation must send it
  // before the hunter can run again.
  agent_->SetStopped(isSnapping_);
  agent_->SetDestination(prey->Position());
  if (isSnapping_) Owner().SetForward(way);
  animator_->SetFloat("vel", agent_->Velocity().Length() / agent_->speed);
}

void PackHunter::OnAttackHitEvent() {
  if (!jaws) return;
  jaws->SetEnabled(true);
  CallLater(Time::FixedStep(), &PackHunter::CloseJaws);
}
void PackHunter::CloseJaws() { jaws->SetEnabled(false); }

void Bite::OnContactEntered(Ref<Collider> other) {
  const CachedDamageTarget target = CombatSharedAttributes::TryResolveDamageTarget(other);
  if (!target.IsResolved) return;
  ++count_;
  target.Damageable->ReceiveAttack({.BaseDamage = damage}, GetInParents<IDamageSource>());
}

void SlidingGate::OnCreated() { closed_ = Owner().LocalPosition(); }
void SlidingGate::OnUpdate() {
  const float way = PingPong(static_cast<float>(std::fmod(Time::Now() / seconds, 2)), 1);
  // way * 3 - 1 passes from 0 to 1 in the middle third of each way: with 4 seconds, between about
  // 1.33 s and 2.67 s on the way up.
  Owner().SetLocalPosition(closed_ + Vector3::Up() * (height * SmoothStep(way * 3 - 1)));
}

}  // namespace game
