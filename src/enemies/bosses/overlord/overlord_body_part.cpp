/*
 * Takes one piece of the Overlord from whole to broken and back. Initialize revives it with its
 * own health and leaves it shut, SetAllowToDamaged opens and shuts it to blows, and Die hides it
 * until Initialize is called again. Destroyed and isOpen_ remember the state, so that asking twice
 * for the same change does nothing.
 */
#include "enemies/bosses/overlord/overlord_body_part.h"

#include <algorithm>

#include "combat/stats/character_stats.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_effects_handler.h"
#include "enemies/enemy_hurtbox.h"
#include "engine/base/register.h"
#include "engine/picture/particle_effect.h"

COMPONENT(game::OverlordBodyPart)

namespace game {

void OverlordBodyPart::OnCreated() {
  if (!ThisEnemy) ThisEnemy = Get<EnemyBase>();
  ThisEnemy->AssignSpawner(Ref<OverlordBodyPart>(this));
}

// What hurts the Overlord hurts all of it.
void OverlordBodyPart::Initialize(const EnemyBase& overlord, float maxHealth) {
  Destroyed = false;
  Owner().SetActive(true);
  ThisEnemy->Initialize();
  if (overlord.EnemyData()) ThisEnemy->SetBaseStats(overlord.EnemyData()->BaseStats);
  if (ThisEnemy->characterStats) ThisEnemy->characterStats->SetBaseValue(StatType::MaxHealth, maxHealth);
  ThisEnemy->SetOverrideHealth(std::max(maxHealth, 0.0f));
  // Marked open first, so that the next call sees a change and really shuts the piece. Were it
  // false already, that call would return early and SetDamageable would not be reached.
  isOpen_ = true;
  SetAllowToDamaged(false);
  SetColliderActive(true);
  for (const auto& bar : HPBars) bar->SetActive(true);
}

void OverlordBodyPart::SetAllowToDamaged(bool allow) {
  if (std::exchange(isOpen_, allow) == allow) return;
  ThisEnemy->SetDamageable(allow);
  allow ? PlayAnew(OpenVFXs) : StopAll(OpenVFXs);
}

void OverlordBodyPart::SetColliderActive(bool active) {
  for (const auto& hurtbox : Hurtboxs) hurtbox->SetActive(active);
}

void OverlordBodyPart::Die() {
  if (std::exchange(Destroyed, true)) return;
  ThisEnemy->effectsHandler->SetEnemyRenderersVisiblity(false);
  SetColliderActive(false);
  StopAll(OpenVFXs);
  PlayAnew(DestroyedVFXs);
  for (const auto& bar : HPBars) bar->SetActive(false);
}

}  // namespace game
