/*
 * Runs three kinds of attacks under one numbering and sends each event to the code for its kind.
 * Starting an attack copies its definition, and for areas picks the places; the hit event then
 * opens hitboxes, fires a projectile burst or starts a burst of zones. Overrides of the current
 * attack change that copy, while changes by index reach the configured lists. Area bursts keep
 * their own copies and run on after their attack, until they are over or the combat state is
 * reset.
 */
#include "enemies/attacks/enemy_hybrid_combat.h"

#include <algorithm>

#include "combat/launched/in_turn.h"
#include "enemies/attacks/enemy_area_damage_zone.h"
#include "enemies/attacks/enemy_area_damage_zone_pool.h"
#include "enemies/attacks/enemy_hitbox.h"
#include "enemies/attacks/enemy_projectile_pool.h"
#include "enemies/enemy_animation_handler.h"
#include "enemies/enemy_base.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/picture/particle_effect.h"

COMPONENT(game::EnemyHybridCombat)

namespace game {

using enum HybridAttackKind;

// None outside.
template <class Attack>
static auto* At(std::vector<Attack>& attacks, int index) {
  return index >= 0 && index < static_cast<int>(attacks.size()) ? &attacks[static_cast<size_t>(index)] : nullptr;
}
template <class Attack>
static const Attack* At(const std::vector<Attack>& attacks, int index) {
  // The cast lets both forms share one bounds check; the pointer comes back as const, so nothing
  // can be written through it.
  return At(const_cast<std::vector<Attack>&>(attacks), index);
}

// ---- its attacks ----

void EnemyHybridCombat::SetCombatData(const EnemyData& data) {
  EnemyMeleeCombat::SetCombatData(data);
  ConfigureAll(projectileAttacks, data.ProjectileAttackDefinitions);
  ConfigureAll(areaAttacks, data.AreaAttackDefinitions);
}

HybridAttackKind EnemyHybridCombat::KindOf(int index) const {
  // With 3 melee, 2 projectile and 2 area attacks, 0 to 2 are melee, 3 and 4 projectiles, 5 and 6
  // areas; -1 and 7 are None.
  if (index < 0 || index >= GetAttackCount()) return None;
  return index < MeleeCount() ? Melee : index < GetAreaAttackStartIndex() ? Projectile : Area;
}

const AttackDefinition* EnemyHybridCombat::FindAttack(int index) const {
  switch (KindOf(index)) {
    case Melee: return EnemyMeleeCombat::FindAttack(index);
    // KindOf() has checked the range already, so At() cannot give null here.
    case Projectile: return &At(projectileAttacks, index - MeleeCount())->attack;
    case Area: return &At(areaAttacks, index - GetAreaAttackStartIndex())->attack;
    case None: break;
  }
  return nullptr;
}

// Unlike in FindAttack(), the index counts within the projectiles alone: 0 is the first of them,
// whatever the number of melee attacks. The area version below counts in the same way.
std::optional<ProjectileAttackDefinition> EnemyHybridCombat::TryGetProjectileAttackDefinition(int index) const {
  const auto* const attack = At(projectileAttacks, index);
  return attack ? std::optional(*attack) : std::nullopt;
}
std::optional<AreaAttackDefinition> EnemyHybridCombat::TryGetAreaAttackDefinition(int index) const {
  const auto* const attack = At(areaAttacks, index);
  return attack ? std::optional(*attack) : std::nullopt;
}

const AttackDefinition* EnemyHybridCombat::TryGetCurrentAttackDefinition() const {
  // Reads the running copies, not the lists, so overrides made during the attack are seen here.
  switch (GetCurrentAttackType()) {
    case Melee: return &currentMeleeAttack_.attack;
    case Projectile: return &currentProjectileAttack_.attack;
    case Area: return &currentAreaAttack_.attack;
    case None: break;
  }
  return nullptr;
}

float EnemyHybridCombat::GetFallbackAttackRange() const {
  return projectileAttacks.empty() && areaAttacks.empty() ? EnemyMeleeCombat::GetFallbackAttackRange() : 10;
}

// ---- which one ----

int EnemyHybridCombat::SelectAttackIndex() const {
  int best = -1;
  const auto offer = [&](int index) {
    // Only a strictly higher priority replaces the best so far, so the order of the three loops
    // below decides between equals. Checking best < 0 first keeps FindAttack(-1), which is null,
    // from being read.
    if (IsEligible(index) && (best < 0 || FindAttack(index)->Priority > FindAttack(best)->Priority)) best = index;
  };
  for (int i = GetAreaAttackStartIndex(); i < GetAttackCount(); ++i) offer(i);
  for (int i = MeleeCount(); i < GetAreaAttackStartIndex(); ++i) offer(i);
  // Offered in turn order, so among melee attacks of equal priority the one whose turn is nearest
  // wins.
  for (int i = 0; i < MeleeCount(); ++i) offer(NextMeleeAttack(i));
  return best;
}

// With nothing to do it comes nearer.
bool EnemyHybridCombat::TrySelectAndStartAttack() {
  if (EnemyMeleeCombat::TrySelectAndStartAttack()) return true;
  if (movement && !CanStillAttackAtThisDistance()) movement->MoveTo(Target()->Position(), enemyBase->ChaseSpeed());
  return false;
}

// ---- an attack ----

void EnemyHybridCombat::OnAttackStarted() {
  // The base handles melee alone and returns early for other numbers; the two copies below are the
  // counterpart for projectiles and areas.
  EnemyMeleeCombat::OnAttackStarted();
  burstStarted_ = false;
  cachedAoePositions_.clear();
  if (GetCurrentAttackType() == Projectile)
    currentProjectileAttack_ = *At(projectileAttacks, currentAttackIndex_ - MeleeCount());
  if (GetCurrentAttackType() != Area) return;
  currentAreaAttack_ = *At(areaAttacks, currentAttackIndex_ - GetAreaAttackStartIndex());
  // Places are picked now rather than at the hit event, so whoever moves on in the meantime can
  // get away from them.
  ChoosePlaces(currentAreaAttack_);
}

void EnemyHybridCombat::HandleAttackHitEvent() {
  switch (GetCurrentAttackType()) {
    case Melee: return EnemyMeleeCombat::HandleAttackHitEvent();
    case Projectile:
      // Further hit events of the same attack do not fire again once a burst has started. If
      // Start() says false the flag stays down, and the next event tries again.
      if (!burstStarted_) burstStarted_ = burst_.Start(*this, enemyBase, currentProjectileAttack_);
      return;
    case Area: return StartAreaBurst(currentAreaAttack_);
    case None: return;
  }
}

// What is on the ground already stays.
void EnemyHybridCombat::OnAttackCancelled() {
  EnemyMeleeCombat::OnAttackCancelled();
  // The area bursts are left running here, so their remaining zones still come as long as
  // PlaceZone() lets them.
  burst_.Stop();
}

void EnemyHybridCombat::ResetCombatState() {
  burst_.Stop();
  // Unlike a cancelled attack, a reset also ends the area bursts.
  for (AreaBurst& burst : areaBursts_) burst.routine.Stop();
  EnemyMeleeCombat::ResetCombatState();
}

void EnemyHybridCombat::HandleStateChanged(EnemyState state) {
  EnemyMeleeCombat::HandleStateChanged(state);
  if (state == EnemyState::Return) ResetCombatState();
}

// ---- zones ----

// The first one meets its target; the others fall around it.
void EnemyHybridCombat::ChoosePlaces(const AreaAttackDefinition& attack) {
  cachedAoePositions_.clear();
  EnsureHasTarget();
  const auto target = attack.attachTargetOverride ? attack.attachTargetOverride : Target();
  const bool isScattered = attack.spawnPattern != AreaSpawnPattern::OneByOne;
  // One by one without a locked position leaves the list empty, and PlaceZone() then looks up the
  // target anew for each zone.
  if (!target || (!isScattered && !attack.lockTargetPositionOnStart)) return;
  // At least one place is made, even for a spawnCount of 0. With 3 scattered zones the first gets
  // no random shift and the other two are moved in x and z, scaled by randomRadius; unscattered
  // ones all share the same spot.
  for (int i = 0; i == 0 || i < attack.spawnCount; ++i) {
    const Vector2 aside = isScattered && i > 0 ? Random::InsideCircle() * attack.randomRadius : Vector2();
    cachedAoePositions_.push_back(target->Position() + attack.localOffset + Vector3{aside.x, 0, aside.y});
  }
}

void EnemyHybridCombat::StartAreaBurst(const AreaAttackDefinition& attack) {
  // A finished burst is taken over before a new one is added. Running routines hold a reference to
  // their entry, which stays valid because adding at the end of a deque does not move its
  // elements; a vector could break this.
  const auto idle = std::ranges::find_if(areaBursts_, [](const AreaBurst& one) { return !one.routine.IsRunning(); });
  AreaBurst& burst = idle == areaBursts_.end() ? areaBursts_.emplace_back() : *idle;
  burst.attack = attack;
  // A copy, since the next attack clears cachedAoePositions_ while this burst may still be placing
  // zones.
  burst.places = cachedAoePositions_;
  const float pause = attack.spawnPattern == AreaSpawnPattern::RandomAllAtOnce ? 0 : attack.spawnInterval;
  burst.routine =
      StartRoutine(InTurn(attack.spawnCount, pause, [this, &burst](int number) { return PlaceZone(burst, number); }));
}

bool EnemyHybridCombat::PlaceZone(const AreaBurst& burst, int number) {
  // Asked again for each zone, because the enemy may die or be switched off between two of them.
  if (!enemyBase || !enemyBase->IsAlive() || !enemyBase->IsBehaviourActive()) return false;
  EnsureHasTarget();
  const auto& [attack, places, routine] = burst;
  // A target given by override is exempt: whether the enemy's own target has left does not matter
  // to it.
  if (!attack.attachTargetOverride && HasTargetLeft()) return false;
  const auto target = attack.attachTargetOverride ? attack.attachTargetOverride : Target();
  const auto zone = target && attack.areaPoolOverride ? attack.areaPoolOverride->TrySpawn() : nullptr;
  if (!zone) return false;
  const size_t place = static_cast<size_t>(number);
  zone->Owner().SetRotation(target->Rotation());
  // Numbers beyond the chosen places fall where the target is now, plus the offset.
  zone->Launch(enemyBase, attack, target,
               place < places.size() ? places[place] : target->Position() + attack.localOffset);
  return true;
}

// ---- for bosses ----

void EnemyHybridCombat::SetActiveMeleeAttack(int index, bool active) {
  // Marks the entry in the list; a copy that is already running keeps its own flag.
  if (auto* const attack = At(meleeAttacks, index)) attack->attack.deactivated = !active;
}
void EnemyHybridCombat::SetActiveProjectileAttack(int index, bool active) {
  if (auto* const attack = At(projectileAttacks, index)) attack->attack.deactivated = !active;
}
void EnemyHybridCombat::SetActiveAoEAttack(int index, bool active) {
  if (auto* const attack = At(areaAttacks, index)) attack->attack.deactivated = !active;
}

void EnemyHybridCombat::OverrideMeleeAttackHitbox(std::vector<Ref<EnemyHitbox>> hitboxes) {
  // Must come before the exchange: CloseHitboxes() goes through the current list, so the old
  // hitboxes would otherwise stay open with nobody to close them.
  CloseHitboxes();
  currentMeleeAttack_.hitboxes = std::move(hitboxes);
}
void EnemyHybridCombat::OverrideMeleeAttackHitbox(int index, std::vector<Ref<EnemyHitbox>> hitboxes) {
  auto* const attack = At(meleeAttacks, index);
  if (!attack) return;
  // Copied into the list first, because the next line moves the argument away.
  attack->hitboxes = hitboxes;
  OverrideMeleeAttackHitbox(std::move(hitboxes));
}
void EnemyHybridCombat::OverrideCurrentProjectileAttackFirePos(Ref<SceneObject> muzzle) {
  currentProjectileAttack_.projectileFirePoints = {muzzle};
}
void EnemyHybridCombat::OverrideCurrentAoEAttackTarget(Ref<SceneObject> target) {
  // Meant for bursts still to start: running ones hold their own copy. Places already chosen are
  // not chosen anew, so the zones still fall there.
  currentAreaAttack_.attachTargetOverride = target;
}
void EnemyHybridCombat::OverrideAoEAttackRadius(int index, float radius) {
  if (auto* const attack = At(areaAttacks, index)) attack->attack.damageSize = radius;
}

void EnemyHybridCombat::FireProjectileAttackManually(int index) {
  const auto* const attack = At(projectileAttacks, index);
  // Raising the flag keeps the next hit event of a projectile attack from firing a second burst on
  // top.
  if (attack && burst_.Start(*this, enemyBase, *attack)) burstStarted_ = true;
}
void EnemyHybridCombat::PrepareTargetsForAoeAttack(int index) {
  const auto* const attack = At(areaAttacks, index);
  if (!attack || !attack->areaPoolOverride) return;
  CloseHitboxes();
  burstStarted_ = false;
  // Leaves the places in cachedAoePositions_, where LaunchAoEAttackManually() picks them up. Call
  // this first, or the launch uses whatever an earlier attack left there.
  ChoosePlaces(*attack);
}
void EnemyHybridCombat::LaunchAoEAttackManually(int index) {
  const auto* const attack = At(areaAttacks, index);
  if (attack && attack->areaPoolOverride) StartAreaBurst(*attack);
}

}  // namespace game
