/*
 * Takes the dragon through one ramming flight: up from where it stands, a hover above a marked
 * place, a dive onto it and a blow there. The clip event OnStartFly begins it, and from then on
 * OnUpdate moves the body frame by frame as flight_ says, since the movement component is switched
 * off meanwhile. The landing place is chosen once, at the top, so that the warning, the dive and
 * the blow agree. A landing, an interruption and a fall after death all end in StandAt, which
 * gives the body back to the movement component.
 */
#include "enemies/bosses/frost_dragon/frost_dragon_animaton_events.h"

#include <algorithm>

#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "enemies/attacks/enemy_hybrid_combat.h"
#include "enemies/bosses/one_shot_hitbox.h"
#include "enemies/enemy_animation_handler.h"
#include "enemies/enemy_base.h"
#include "enemies/mind/enemy_ai.h"
#include "enemies/mind/enemy_detection.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/picture/particle_effect.h"
#include "engine/sound/audio_source.h"
#include "engine/space/navigation.h"

COMPONENT(game::FrostDragonAnimatonEvents)

namespace game {

static constexpr const char *DiveTrigger = "StartRammingDown", *LandTrigger = "RammingHit";
static constexpr float AnyGround = 50;  // the mesh may be so far away
static constexpr float Gravity = 14;

void FrostDragonAnimatonEvents::OnCreated() {
  BossAnimationEvents::OnCreated();
  detection_ = GetInParents<EnemyDetection>();
}

void FrostDragonAnimatonEvents::SetResting(bool rests) {
  // The clip's end and GiveUp may both ask for the same thing; the exchange passes a pause or its
  // end on once per change.
  if (std::exchange(isResting_, rests) == rests) return;
  enemyMovement->SetPauseMovement(rests);
  if (detection_) detection_->SetPauseChecks(rests);
}

void FrostDragonAnimatonEvents::GiveUp() {
  BossAnimationEvents::GiveUp();
  SetResting(false);
  if (flight_ == Flight::None) return;
  // Without walkable ground within AnyGround of it, the dragon goes back to where it took off.
  const Vector3 ground = Navigation::Nearest(enemyBase->Position(), AnyGround).value_or(takeOff_);
  // A dead dragon still in the scene drops over several frames; otherwise it is put on the ground
  // at once.
  if (enemyBase->IsDead() && enemyBase->Owner().IsActiveInScene()) return Fall(ground);
  StandAt(ground);
  if (enemyAnimator) enemyAnimator->SetTrigger(DiveTrigger);
}

// ---- up ----

void FrostDragonAnimatonEvents::OnStartFly() {
  OnAttackStartEvent();
  SetResting(true);
  enemyMovement->SetEnabled(false);  // it would stay on the ground
  // Kept for the whole flight: the climb is measured from it, and the landing falls back on it.
  takeOff_ = enemyBase->Position();
  flight_ = Flight::Climbing;
  PlayAnew(FlyUpEffect);
}

void FrostDragonAnimatonEvents::OnUpdate() {
  BossAnimationEvents::OnUpdate();
  switch (flight_) {
    case Flight::None: return;
    case Flight::Climbing:
      // With a height of 10 and a speed of 5, the climb takes two seconds.
      if (FlyTo(takeOff_ + Vector3::Up() * StartFlyheight, StartFlySpeed)) MarkLandingPoint();
      return;
    case Flight::Hovering:
      if ((untilDive_ -= Time::Delta()) > 0) return;
      flight_ = Flight::Diving;
      if (enemyAnimator) enemyAnimator->SetTrigger(DiveTrigger);
      return PlayAnew(RamDownEffect);
    case Flight::Diving:
      if (FlyTo(landing_, RamDownSpeed)) Land();
      return;
    case Flight::Falling:
      fallSpeed_ += Gravity * Time::Delta();
      if (FlyTo(landing_, fallSpeed_)) StandAt(landing_);
  }
}

// The step is cut to what is left of the way, so it cannot overshoot, and a speed of zero or less
// covers the whole way in one call. A dive counts as over within 1 of its goal: with 1.3 to go,
// speed 20 and a frame of 0.02 s, the step is 0.4, and the 0.9 left is near enough. Other flights
// go on to within 0.01.
bool FrostDragonAnimatonEvents::FlyTo(Vector3 place, float speed) {
  constexpr float Near = 1;
  SceneObject& body = enemyBase->Owner();
  const Vector3 way = place - body.Position();
  const float step = speed > 0 ? std::min(speed * Time::Delta(), way.Length()) : way.Length();
  body.SetPosition(body.Position() + way.Normalized() * step);
  // Going straight up or down leaves no level direction to look in, so it turns only while the
  // goal is more than Near away across the ground.
  if (const Vector3 ahead = way.Flat(); ahead.Length() > Near)
    body.SetRotation(RotateTowards(body.Rotation(), Quaternion::Look(ahead), RamDownRotationSpeed * Time::Delta()));
  return way.Length() - step < (flight_ == Flight::Diving ? Near : 0.01f);
}

// ---- down ----

void FrostDragonAnimatonEvents::Fall(Vector3 ground) {
  // A second call during the fall changes nothing, or the speed gathered so far would be lost.
  if (std::exchange(flight_, Flight::Falling) == Flight::Falling) return;
  landing_ = ground;
  fallSpeed_ = 0;
  StopAll(FlyUpEffect), StopAll(RamDownEffect);
}

// Nobody reaches it from now on, until it has landed.
void FrostDragonAnimatonEvents::MarkLandingPoint() {
  flight_ = Flight::Hovering;
  untilDive_ = DelayRamDown;
  landing_ = ChooseLandingPoint();
  // The warning lasts through the hover and the dive: 2 s of delay and 10 of distance at speed 20
  // make 2.5 s. A speed of zero adds nothing, as FlyTo then jumps there.
  const float dive = RamDownSpeed > 0 ? Distance(landing_, enemyBase->Position()) / RamDownSpeed : 0;
  WarnAt(landing_, 2 * RammingDownHitboxRadius, DelayRamDown + dive);
  Do(BossMove::Vanish);
}

Vector3 FrostDragonAnimatonEvents::ChooseLandingPoint() const {
  const auto& player = enemyBase->playerTransform;
  // Measured across the ground from the player to the take-off point, so with an offset of 2 the
  // dragon lands 2 from the player on the side it came from. Without a player near enough, it
  // comes down where it took off.
  const Vector3 way = player ? (takeOff_ - player->Position()).Flat() : Vector3();
  const bool isNear = player && way.Length() < enemyBase->enemyAI->GetCurrentLosePlayerDistance();
  const Vector3 place = isNear ? player->Position() + way.Normalized() * TargetOffsetFromPlayer : takeOff_;
  return Navigation::Nearest(place, AnyGround).value_or(place);
}

void FrostDragonAnimatonEvents::Land() {
  constexpr float Shortest = 0.02f;
  StandAt(landing_);
  const auto ram = Combat().TryGetMeleeAttackDefinition(RamDownMeleeAttackIndex);
  if (!ram || !RamDownHitbox) return;
  EnemyBlow blow(enemyBase, ram->attack);
  blow.pushSeconds = ram->attack.staggerDuration;
  // The same width as the mark on the ground, so the blow reaches as far as the warning showed.
  RamDownHitbox->SetScale(2 * RammingDownHitboxRadius);
  RamDownHitbox->StrikeCharacter(blow, std::max(RamDownHitboxActiveDuration, Shortest));
}

void FrostDragonAnimatonEvents::StandAt(Vector3 place) {
  flight_ = Flight::None;
  StopAll(FlyUpEffect), StopAll(RamDownEffect);
  // The movement component has to be on again before it is told where the body stands.
  enemyMovement->SetEnabled(true);
  enemyMovement->SnapPositionTo(place);
  // A dead dragon is set down without coming back into reach and without its landing clip.
  if (!enemyBase->IsAlive()) return;
  Do(BossMove::Return);
  if (enemyAnimator) enemyAnimator->SetTrigger(LandTrigger);
}

void FrostDragonAnimatonEvents::OnSkillEnded() {
  SetResting(false);
  OnAttackEndEvent();
}

}  // namespace game
