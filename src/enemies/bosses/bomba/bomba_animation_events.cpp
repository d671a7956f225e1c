/*
 * Makes the boss's death its last attack: OnDeath starts a routine that runs it at a player while
 * the fuse burns, then lands a blow around it. The length of the fuse and the width of the blast
 * both come from the melee attack at selfDestructSkillIndex. The mark on the ground is moved along
 * every frame.
 */
#include "enemies/bosses/bomba/bomba_animation_events.h"

#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "enemies/attacks/enemy_blow.h"
#include "enemies/attacks/enemy_combat.h"
#include "enemies/enemy_animation_handler.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_effects_handler.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/picture/particle_effect.h"
#include "engine/sound/audio_source.h"
#include "engine/space/nav_agent.h"
#include "player/player_instance.h"

COMPONENT(game::BombaAnimationEvents)

namespace game {

void BombaAnimationEvents::OnCreated() {
  BossAnimationEvents::OnCreated();
  enemyBase->OnDeath.Add(this, &BombaAnimationEvents::OnBombaDead);
}

void BombaAnimationEvents::OnBombaDead(Ref<PlayerInstance> killer) {
  // Without a known killer it runs after the player instance.
  StartRoutine(BurnDown(killer ? killer : PlayerInstance::Instance()));
}

// Its legs still carry it. The ground shows all the way how far it will burst.
Task<> BombaAnimationEvents::BurnDown(Ref<PlayerInstance> target) {
  // A copy, as it is needed over many frames until the blast. The index must name an existing
  // melee attack, or value() throws.
  const AttackDefinition blast =
      enemyCombatController->TryGetMeleeAttackDefinition(selfDestructSkillIndex).value().attack;
  const float fuse = blast.AttackCastDelay, speed = enemyBase->ChaseSpeed() * selfDestructSpeedMultiplier;
  co_await NextFrame();  // its death has begun
  enemyMovement->agent->SetEnabled(true);
  enemyBase->effectsHandler->PlayFlashing(fuse, flashingFrequently, false);
  PlayAnew(burningRopeVFX);
  PlaySound(enemyAudioSource, burningRopeSFX);
  const auto warning = EnemyAttackIndicatorObject::WarnOf(groundWarning, enemyBase->Position(), blast.damageSize, fuse);
  // A fuse of zero skips the loop and bursts at once.
  for (float burnt = 0; burnt < fuse; burnt += Time::Delta()) {
    if (target) RunAt(target->Position(), speed);
    if (warning) warning->Owner().SetPosition(enemyBase->Position());
    co_await NextFrame();
  }
  Explode(blast);
}

// Its clip runs on the spot, so that it comes to stand where it wants to be.
void BombaAnimationEvents::RunAt(Vector3 place, float speed) {
  constexpr float Close = 1.5f;
  const Vector3 way = (place - enemyBase->Position()).Flat();
  if (way.Length() <= Close) return;
  enemyBase->Owner().SetRotation(Quaternion::Look(way));
  // From 6 away it thrusts 4.5 and so stops 1.5 short. The call is repeated each frame with what
  // is left, so it follows a target that moves.
  enemyMovement->TryThrust(way.Length() - Close, speed, way);
}

void BombaAnimationEvents::Explode(const AttackDefinition& attack) {
  StopAll(burningRopeVFX);
  PlayAnew(selfDestructVFX);
  PlaySound(enemyAudioSource, selfDestructSFX);
  Shake(0.35f);
  enemyBase->effectsHandler->SetEnemyRenderersVisiblity(false);
  EnemyBlow blow(enemyBase, attack);
  blow.pushSeconds = attack.staggerDuration;
  // damageSize is a diameter, as for the warning, and is halved for the blow: 6 reaches 3 to each
  // side.
  blow.LandAround(enemyBase->Owner(), attack.damageSize / 2, targetLayers);
}

}  // namespace game
