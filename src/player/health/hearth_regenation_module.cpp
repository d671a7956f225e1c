/*
 * Gathers healing by frame time at the rate of HealthRegen and passes it to PlayerHealth once it
 * comes to a point or more.
 */
#include "player/health/hearth_regenation_module.h"

#include <utility>

#include "combat/stats/character_stats.h"
#include "core/missing_parts.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "player/health/player_health.h"

COMPONENT(game::HearthRegenationModule)

namespace game {

void HearthRegenationModule::OnCreated() {
  FindMissing(*this, playerHealth, characterStats);
  if (!characterStats) return;
  characterStats->Subscribe(StatType::HealthRegen, this, &HearthRegenationModule::HandleRegenChanged);
  // Read once by hand, so that the rate is right before the stat first changes.
  HandleRegenChanged(characterStats->GetStat(StatType::HealthRegen));
}

void HearthRegenationModule::OnDestroyed() {
  if (characterStats) characterStats->UnsubscribeAll(this);
}

void HearthRegenationModule::SetRegenerationState(bool isEnabled) {
  regenerationEnabled = isEnabled;
  if (playerHealth) playerHealth->OnRegenationActive(isEnabled);
}

void HearthRegenationModule::OnUpdate() {
  if (!regenerationEnabled || !playerHealth) return;
  if (playerHealth->GetCurrentHealth() >= playerHealth->GetMaxHealth()) return Announce(false);
  pendingHeal_ += healPerTick * Time::Delta();
  if (pendingHeal_ < 1) return;
  // The whole sum goes, fraction included: at 2 a second and frames of 0.3 seconds it grows to
  // 0.6, then 1.2, and 1.2 is healed.
  playerHealth->Heal(std::exchange(pendingHeal_, 0.0f));
  Announce(true);
}

// OnUpdate calls this again and again; listeners hear of changes alone.
void HearthRegenationModule::Announce(bool isRegenerating) {
  if (std::exchange(isRegenerating_, isRegenerating) != isRegenerating)
    playerHealth->OnRegenationActive(isRegenerating);
}

}  // namespace game
