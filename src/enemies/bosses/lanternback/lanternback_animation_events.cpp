/*
 * Gives the boss a lantern that leaves an image of him where it breaks, and a second later lets
 * the two change places. The lantern is allowed while he has fewer living images than clonesCount,
 * and an image may not throw it at all. The start of the throw picks the aim, the lantern reports
 * its hit through OnLanternHitGround, and that summons the image and sets the timer for
 * SwapPosition. newestClone_ links the last two steps.
 */
#include "enemies/bosses/lanternback/lanternback_animation_events.h"

#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "enemies/attacks/enemy_hybrid_combat.h"
#include "enemies/bosses/lanternback/lanternback_clone.h"
#include "enemies/enemy_animation_handler.h"
#include "enemies/enemy_base.h"
#include "enemies/mind/enemy_ai.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/picture/particle_effect.h"
#include "engine/sound/audio_source.h"
#include "engine/space/navigation.h"
#include "player/player_instance.h"

COMPONENT(game::LanternbackAnimationEvents)

namespace game {

void LanternbackAnimationEvents::OnDestroyed() {
  BossAnimationEvents::OnDestroyed();
  clones_.DestroyAll();
}

void LanternbackAnimationEvents::Leave() {
  // The waiting swap goes first, so that it cannot move him after his images have left.
  swap_.Stop();
  newestClone_ = nullptr;
  clones_.Leave(*enemyBase);
}

// ---- the lantern ----

void LanternbackAnimationEvents::AllowLantern() {
  // Asked when he is enabled and after an attack, so the loss of an image counts from the next of
  // these moments. With a count of 3, two living images leave room and three do not.
  Combat().SetActiveProjectileAttack(teleportAttackIndex, !isClone && clones_.Living() < clonesCount);
}

void LanternbackAnimationEvents::OnAttackEndEvent() {
  AllowLantern();
  BossAnimationEvents::OnAttackEndEvent();
}

void LanternbackAnimationEvents::OnCloneSkillAttackStart() {
  OnAttackStartEvent();
  AimAt(ChooseTeleportPosition());
}

// Far enough that he gains something by it, if there is room.
Vector3 LanternbackAnimationEvents::ChooseTeleportPosition() const {
  constexpr int Tries = 10;
  constexpr float Least = 7;
  const auto player = PlayerInstance::Instance();
  if (!player) return enemyBase->Position();
  Vector3 place;
  // The first place is drawn in any case, and drawing stops once one is at least 7 from him. If
  // ten tries bring none, the last is used although it is too near.
  for (int i = 0; i < Tries && (i == 0 || Distance(place, enemyBase->Position()) < Least); ++i) {
    const Vector3 wanted = player->Position() + Random::InsideSphere() * teleportRange;
    place = enemyMovement->TryResolveScriptedMovementTarget(player->Position(), wanted).value_or(wanted);
  }
  return place;
}

void LanternbackAnimationEvents::OnLanternHitGround(Vector3 point) {
  constexpr float UntilTheySwap = 1;
  // The lantern may still be in the air when he dies or is switched off.
  if (enemyBase->IsDead() || !enemyBase->Owner().IsActive()) return;
  SummonClone(point);
  PlaySound(enemyAudioSource, summonSFX);
  // A further hit starts the second anew, so one swap at most is waiting. If no image could be
  // made, newestClone_ is still the earlier one, and he changes places with that.
  swap_.Stop();
  swap_ = CallLater(UntilTheySwap, &LanternbackAnimationEvents::SwapPosition);
}

// ---- his images ----

// As strong as he is, but more easily put out.
void LanternbackAnimationEvents::SummonClone(Vector3 point) {
  constexpr float Near = 5;
  // Counted again here, because the number of images may have changed since the lantern was
  // allowed.
  if (!clonePrefab || !enemyBase->EnemyData() || clones_.Living() >= clonesCount) return;
  newestClone_ = clones_.Summon(clonePrefab, *enemyBase, Ref<LanternbackAnimationEvents>(this),
                                Navigation::Nearest(point, Near).value_or(point), cloneHealthPercentages);
  if (enemyBase->playerTransform)
    newestClone_->ThisEnemy->enemyAI->ForceDetectPlayer(PlayerInstance::Instance()->Transform());
}

void LanternbackAnimationEvents::SwapPosition() {
  if (!newestClone_ || !newestClone_->Owner().IsActive()) return;
  const EnemyBase& image = *newestClone_->ThisEnemy;
  // Both places are read before anybody moves; after the first snap, his own would be lost.
  const Vector3 here = enemyBase->Position(), there = image.Position();
  PlayTeleportVFX();
  PlaySound(enemyAudioSource, teleportSFX);
  enemyMovement->SnapPositionTo(there);
  image.movementHandler->SnapPositionTo(here);
  newestClone_->ThisEnemyAnimationEvents->PlayTeleportVFX();
}

void LanternbackAnimationEvents::PlayTeleportVFX() const {
  if (teleportVFX) teleportVFX->Restart();
}

void LanternbackAnimationEvents::DespawnEnemy(Ref<EnemyBase> enemy) {
  // The image is switched off here, not destroyed.
  if (enemy) enemy->Owner().SetActive(false);
}

}  // namespace game
