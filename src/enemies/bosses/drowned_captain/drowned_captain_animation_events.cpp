/*
 * Ties a fleet of cannons to the life of its boss. The fleet is instantiated once, at creation,
 * and from then on only shown, hidden and mended. Every spawn docks it, mends what was destroyed
 * and hands out attack and health; a clip event then passes the boss's target to the cannons,
 * together or in turn. Death and disabling both end in OnDeath, which halts a running salvo before
 * it takes the cannons away.
 */
#include "enemies/bosses/drowned_captain/drowned_captain_animation_events.h"

#include "core/game_mode.h"
#include "culling/distance_cullable_object.h"
#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "enemies/attacks/enemy_combat.h"
#include "enemies/bosses/drowned_captain/ghost_ship.h"
#include "enemies/bosses/drowned_captain/ghost_ship_cannon.h"
#include "enemies/enemy_animation_handler.h"
#include "enemies/enemy_base.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/register.h"
#include "engine/content/templates.h"
#include "engine/picture/particle_effect.h"
#include "engine/sound/audio_source.h"
#include "player/player_instance.h"

COMPONENT(game::DrownedCaptainAnimationEvents)

namespace game {

void DrownedCaptainAnimationEvents::OnCreated() {
  BossAnimationEvents::OnCreated();
  enemyBase->OnSpawn.Add(this, &DrownedCaptainAnimationEvents::OnSpawn);
  enemyBase->OnDeath.Add(this, &DrownedCaptainAnimationEvents::OnDeath);
  if (const auto cullable = enemyBase->Get<DistanceCullableObject>())
    cullable->VisibilityChanged.Add(this, &DrownedCaptainAnimationEvents::OnCullVisibilityChanged);
  if (!fleet) return;
  shipTransform = Instantiate(fleet);
  shipFloating = shipTransform->Get<GhostShip>();
  // Destroyed cannons are inactive, and this list is never gathered again, so inactive ones must
  // be in it from the start.
  ShipCannons = shipTransform->GetAllInChildren<GhostShipCannon>(Search::WithInactive);
}

void DrownedCaptainAnimationEvents::OnDestroyed() {
  BossAnimationEvents::OnDestroyed();
  if (shipTransform) Destroy(shipTransform);
}

// ---- he comes, and goes ----

void DrownedCaptainAnimationEvents::OnSpawn() {
  // Runs on the first start as well as on every spawn event, so it has to bear being repeated.
  // Without a fleet there is nothing to dock.
  if (!shipTransform) return;
  const SceneObject& dock = shipDockPosition ? *shipDockPosition : enemyBase->Owner();
  shipTransform->SetPlace(dock.Position(), dock.Rotation());
  shipTransform->SetActive(true);
  // Only after SetPlace: AssignShipTransform takes the present place as the middle of all
  // floating, and would otherwise keep the ship rocking around its previous one.
  if (shipFloating) {
    shipFloating->AssignShipTransform(shipTransform);
    shipFloating->Respawn();
  }
  for (const auto& cannon : ShipCannons)
    if (cannon && cannon->Destroyed) cannon->Respawn();
  InitSkillAttacks();
}

void DrownedCaptainAnimationEvents::InitSkillAttacks() {
  const auto attack = enemyCombatController->TryGetProjectileAttackDefinition(cannonSkillIndex);
  if (!attack) return;
  // The share is of the boss's maximum: with 0.05 and 2000 health, each cannon gets 100.
  for (const auto& cannon : ShipCannons)
    if (cannon) cannon->Initialize(*attack, cannonHealth * enemyBase->MaxHealth());
}

void DrownedCaptainAnimationEvents::OnDeath(Ref<PlayerInstance> killer) {
  // Must come first. A salvo that went on would find its next cannon destroyed, and Order would
  // mend it after the captain's death.
  salvo_.Stop();
  if (shipFloating) shipFloating->Dead();
  for (const auto& cannon : ShipCannons)
    if (cannon) cannon->Destroy(killer);
}

void DrownedCaptainAnimationEvents::OnDisabled() {
  BossAnimationEvents::OnDisabled();
  if (GameMode::IsInGameMode()) OnDeath({});
}

void DrownedCaptainAnimationEvents::OnCullVisibilityChanged(bool visible) {
  // Once he is dead, culling no longer decides, so it can't bring back a ship that has sunk.
  if (shipFloating && !enemyBase->IsDead()) shipTransform->SetActive(visible);
}

// ---- his orders ----

void DrownedCaptainAnimationEvents::OnDrownedCaptainOrderCannonAttack() {
  const auto target = enemyBase ? enemyBase->playerTransform : nullptr;
  if (!target) return;
  if (ShootStyle == CannonsShootStyle::AllAtOnce)
    FireAllCannons(target);
  else
    salvo_ = StartRoutine(FireCannonsOneByOneRoutine(target));
}

// A destroyed cannon spends the order on its return and shoots at the next one.
bool DrownedCaptainAnimationEvents::Order(const Ref<GhostShipCannon>& cannon, const Ref<SceneObject>& target) {
  if (!cannon->Destroyed) return cannon->OrderToShootAtTarget(enemyBase, target), true;
  cannon->Respawn();
  return false;
}

void DrownedCaptainAnimationEvents::FireAllCannons(Ref<SceneObject> target) {
  for (const auto& cannon : ShipCannons)
    if (cannon) Order(cannon, target);
}

// Waits only after a cannon that took the order, and not after the last. With four cannons, the
// second destroyed and a delay of 0.5, the first is ordered at 0, the second mended and the third
// ordered at 0.5, and the fourth at 1.
Task<> DrownedCaptainAnimationEvents::FireCannonsOneByOneRoutine(Ref<SceneObject> target) {
  for (size_t i = 0; i < ShipCannons.size(); ++i) {
    const bool hasFired = ShipCannons[i] && Order(ShipCannons[i], target);
    if (hasFired && i + 1 < ShipCannons.size()) co_await Seconds(oneByOneDelay);
  }
}

}  // namespace game
