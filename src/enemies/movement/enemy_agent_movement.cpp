/*
 * Moves the body to where the agent has got to, instead of by the motion of its clips. Pace brings
 * the agent's speed and the gait shown up or down step by step, Turn eases the heading, and
 * MoveBody then takes over the agent's position or crosses a link. When the body is thrown or no
 * speed is asked, the base class moves it.
 */
#include "enemies/movement/enemy_agent_movement.h"

#include "enemies/enemy_base.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/motion/animator.h"
#include "engine/space/nav_agent.h"

COMPONENT(game::EnemyAgentMovement)

namespace game {

void EnemyAgentMovement::OnCreated() {
  EnemyMovement::OnCreated();
  // The base call has just switched root motion on, so this must come after it.
  if (animator) animator->rootMotion = false;
  facing_ = Owner().Forward().Flat();
  if (!agent) return;
  agent->speed = 0;
  agent->autoTraverseLinks = !manualOffMeshLinkTraversal;
}

void EnemyAgentMovement::Pace(float seconds) {
  if (!agent) return;
  const float asked = AskedSpeed();
  // At a rate of 12 a speed of 3 is reached from rest in a quarter of a second.
  const float rate = asked > agent->speed ? animationGateSpeedAcceleration : animationGateSpeedDeceleration;
  agent->speed = smoothAnimationGateSpeedChanges ? MoveTowards(agent->speed, asked, rate * seconds) : asked;
  const bool walks = IsMoving() && !IsHeld() && enemy_ && enemy_->GetCurrentState() != EnemyState::Combat;
  // The step is not scaled by time: at 0.02 the gait needs about 50 frames from 0 to 1.
  ShowGait(MoveTowards(Gait(), !walks ? 0 : IsHunting() ? 1 : 0.5f, animatorVelocityChangesRate));
}

void EnemyAgentMovement::Turn(float seconds) {
  const Vector3 way = WayToFace().Normalized();
  if (way.SquaredLength() == 0) return;
  // An exponential share, so the easing comes out the same at any frame rate: a responsiveness of
  // 12 covers about 18 percent of the turn in a sixtieth of a second. The body then follows
  // facing_ no faster than angularSpeed.
  const float share = 1 - std::exp(-rotationDirectionResponsiveness * seconds);
  facing_ = Slerp(Quaternion::Look(facing_), Quaternion::Look(way), share) * Vector3::Forward();
  SceneObject& body = Owner();
  body.SetRotation(RotateTowards(body.Rotation(), Quaternion::Look(facing_), angularSpeed * seconds));
}

void EnemyAgentMovement::MoveBody(Vector3 thrown) {
  if (agent && agent->IsOnLink() && manualOffMeshLinkTraversal) return CrossLink();
  const bool walks = agent && agent->IsOnMesh() && AskedSpeed() > 0 && thrown.SquaredLength() == 0;
  if (walks)
    Owner().SetPosition(agent->NextPosition() + Vector3::Up() * agent->baseOffset);
  else
    EnemyMovement::MoveBody(thrown);
}

void EnemyAgentMovement::CrossLink() {
  constexpr float There = 0.05f;
  const Vector3 end = agent->LinkEnd() + Vector3::Up() * agent->baseOffset;
  Owner().SetPosition(MoveTowards(Position(), end, AskedSpeed() * Time::Delta()));
  // MoveTowards stops at the end without passing it, so this distance is sure to be met while
  // there is speed.
  if (Distance(Position(), end) < There) agent->CompleteLink();
}

}  // namespace game
