/*
 * Runs the Bishop's slashes, teleport and clones from the events of his clips. A slash attack
 * places reusable hitboxes, hands them to the melee attack, shows them striking and hides them at
 * its end. The teleport is barred until enough attacks, or enough time near the player, allow it;
 * its start picks the destination, its execution summons clones and moves him, and its end bars it
 * again. Clones run this class too, but isClone keeps them from earning a teleport.
 */
#include "enemies/bosses/raid/boss_raid_bishop_animation_events.h"

#include <algorithm>

#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "enemies/attacks/enemy_hitbox.h"
#include "enemies/attacks/enemy_hybrid_combat.h"
#include "enemies/bosses/raid/bishop_clone.h"
#include "enemies/bosses/raid/bishop_slash_hitbox.h"
#include "enemies/enemy_animation_handler.h"
#include "enemies/enemy_base.h"
#include "enemies/mind/enemy_ai.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/content/templates.h"
#include "engine/picture/particle_effect.h"
#include "engine/sound/audio_source.h"
#include "player/player_instance.h"

COMPONENT(game::BossRaidBishopAnimationEvents)

namespace game {

void BossRaidBishopAnimationEvents::OnCreated() {
  RaidBossAnimationEvents::OnCreated();
  enemyBase->OnPauseEnemy.Add(this, &BossRaidBishopAnimationEvents::PauseClones);
}

void BossRaidBishopAnimationEvents::OnEnabled() {
  RaidBossAnimationEvents::OnEnabled();
  AllowTeleport(false);
}

void BossRaidBishopAnimationEvents::Leave() {
  // Slashes are only hidden here, to be used again; OnDestroyed is where they are destroyed.
  for (const auto& slash : slashes_)
    if (slash) slash->Owner().SetActive(false);
  clones_.Leave(*enemyBase);
}

void BossRaidBishopAnimationEvents::OnDestroyed() {
  RaidBossAnimationEvents::OnDestroyed();
  for (const auto& slash : slashes_)
    if (slash) Destroy(Ref<SceneObject>(slash->Owner()));
  clones_.DestroyAll();
}

// ---- slashes ----

static Quaternion AnyHeading() { return Quaternion::Euler(0, Random::Between(0.0f, 360.0f), 0); }

void BossRaidBishopAnimationEvents::OnSlashAttackStartEvent() {
  PlaceSlashes();
  OnAttackStartEvent();
}

void BossRaidBishopAnimationEvents::PlaceSlashes() {
  if (!slashPrefab) return;
  // The pool grows but does not shrink: with 3 slashes there and 5 wanted, 2 are made. When fewer
  // are wanted, the rest are left out of the hitbox list.
  const auto count = static_cast<size_t>(OnSecondPhase() ? slashMeleeNumbers_Phase2 : slashMeleeNumbers_Phase1);
  while (slashes_.size() < count) slashes_.push_back(Instantiate(slashPrefab));
  const auto target = enemyBase->playerTransform;
  const Vector3 size = OnSecondPhase() ? slashSize_Phase2 : slashSize_Phase1;
  std::vector<Ref<EnemyHitbox>> hitboxes;
  for (size_t i = 0; i < count; ++i) {
    SceneObject& slash = slashes_[i]->Owner();
    const Vector2 aside = Random::InsideCircle() * slashSpawnRadius;
    // The first slash lands on the player. The others, and the first one too when there is no
    // target, fall around the Bishop.
    const bool isAimed = i == 0 && target;
    slash.SetPlace(isAimed ? target->Position() : enemyBase->Position() + Vector3{aside.x, 0, aside.y}, AnyHeading());
    slash.SetActive(true);
    slashes_[i]->HitBox->SetScale(size);
    hitboxes.push_back(slashes_[i]->HitBox);
  }
  Combat().OverrideMeleeAttackHitbox(std::move(hitboxes));
}

void BossRaidBishopAnimationEvents::OnSlashAttackHitEvent() {
  for (const auto& slash : slashes_)
    if (slash && slash->Owner().IsActive()) slash->Active();
  OnAttackHitEvent();
}

void BossRaidBishopAnimationEvents::OnSlashAttackEndEvent() {
  // The hit check stops first, so that no hitbox is hidden while the attack is still checking it.
  OnStopCheckHitBoxEvent();
  for (const auto& slash : slashes_)
    if (slash) slash->Owner().SetActive(false);
  OnAttackEndEvent();
}

// ---- teleport ----

void BossRaidBishopAnimationEvents::AllowTeleport(bool allowed) {
  Combat().SetActiveMeleeAttack(teleportAttackIndex, allowed);
  // Both counts start over on each call, also when the teleport is being allowed. If the player
  // stays near, the time fills up again and merely allows it once more.
  secondsNearby_ = 0;
  attacksSinceTeleport_ = 0;
}

void BossRaidBishopAnimationEvents::OnUpdate() {
  RaidBossAnimationEvents::OnUpdate();
  const auto player = isClone ? nullptr : PlayerInstance::Instance();
  if (!player) return;
  const bool isNearby = Distance(player->Position(), Position()) <= playerNearbyThreshold;
  secondsNearby_ = isNearby ? secondsNearby_ + Time::Delta() : 0;
  if (secondsNearby_ >= teleportAfterPlayerNearby) AllowTeleport(true);
}

void BossRaidBishopAnimationEvents::OnAttackEndEvent() {
  RaidBossAnimationEvents::OnAttackEndEvent();
  if (!isClone && ++attacksSinceTeleport_ >= teleportAfterAttacks) AllowTeleport(true);
}

void BossRaidBishopAnimationEvents::OnStartTeleportAttack() {
  OnAttackStartEvent();
  teleportDestination_ = ChooseTeleportPosition();
}

// Far enough that he gains something by it, if there is room.
Vector3 BossRaidBishopAnimationEvents::ChooseTeleportPosition() const {
  constexpr int Tries = 10;
  constexpr float Least = 7;
  Vector3 place;
  // The first try needs no comparison, as place holds nothing chosen yet. Up to nine more follow
  // while the place is nearer than 7; if none is far enough, the last one stands.
  for (int i = 0; i < Tries && (i == 0 || Distance(place, enemyBase->Position()) < Least); ++i)
    place = PlaceWithin(teleportRange);
  return place;
}

void BossRaidBishopAnimationEvents::OnTeleportExecute() {
  SummonClones();
  enemyMovement->SnapPositionTo(teleportDestination_);
}

void BossRaidBishopAnimationEvents::OnTeleportEnd() {
  OnAttackEndEvent();
  // Must follow OnAttackEndEvent, which counts the teleport itself as an attack and may allow the
  // next. The other way round, he would set out with one attack already counted.
  AllowTeleport(false);
}

// ---- clones ----

void BossRaidBishopAnimationEvents::SummonClones() {
  if (!clonePrefab || !enemyBase->EnemyData() || enemyBase->IsDead()) return;
  // Only the missing clones are made: with 1 living and 3 wanted, i takes 1 and 2, and two come.
  for (int i = clones_.Living(); i < (OnSecondPhase() ? clonesCountPhase2 : clonesCountPhase1); ++i) SpawnClone();
}

void BossRaidBishopAnimationEvents::SpawnClone() {
  constexpr float Nearest = 0.25f;
  // With a teleportRange of 20, the range drawn lies between 5 and 20.
  const Vector3 place = PlaceWithin(Random::Between(Nearest, 1.0f) * teleportRange);
  const Ref<BishopClone> clone =
      clones_.Summon(clonePrefab, *enemyBase, Ref<BossRaidBishopAnimationEvents>(this), place);
  clone->Setup(OnSecondPhase() ? cloneMaxHitPhase2 : cloneMaxHitPhase1, OnSecondPhase() ? 2 : 1);
  if (enemyBase->playerTransform) clone->ThisEnemy->enemyAI->ForceDetectPlayer(enemyBase->playerTransform);
  if (!enemyBase->enemyAI->IsEnabled()) clone->ThisEnemy->SetPauseEnemy(true);  // the match stands still
}

void BossRaidBishopAnimationEvents::DespawnEnemy(Ref<EnemyBase> enemy) {
  // Switched off and not destroyed, so its entry in clones_ can still be used; PauseClones passes
  // over it while it is inactive.
  if (enemy) enemy->Owner().SetActive(false);
}

void BossRaidBishopAnimationEvents::PauseClones(bool pause) {
  for (const auto& clone : clones_)
    if (clone->Owner().IsActive()) clone->ThisEnemy->SetPauseEnemy(pause);
}

}  // namespace game
