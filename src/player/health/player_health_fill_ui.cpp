/*
 * Shows a PlayerHealth in two ways. The fill component polls health and maximum every frame: it
 * sets its fills directly when enabled and moves them when either value differs from the last one
 * seen. The bar component redraws on events instead, from the health itself and from the MaxHealth
 * stat. Both fall back on the first PlayerHealth found in the scene.
 */
#include "player/health/player_health_fill_ui.h"

#include "combat/stats/character_stats.h"
#include "engine/base/format.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "player/health/player_health.h"
#include "player/player_instance.h"

COMPONENT(game::PlayerHealthFillUI)
COMPONENT(game::LeagueHealthBar)

namespace game {

void PlayerHealthFillUI::ForceRefreshImmediate() {
  if (!playerHealth) playerHealth = FindFirst<PlayerHealth>();
  if (!playerHealth) return;
  // Remembering both values keeps the next OnUpdate from taking them for a change and moving fills
  // that were just set.
  lastHealth_ = playerHealth->GetCurrentHealth(), lastMaxHealth_ = playerHealth->GetMaxHealth();
  SetFills(ShareOf(lastHealth_, lastMaxHealth_));
}

// Not every change is told: the greatest health changes with what the character wears.
void PlayerHealthFillUI::OnUpdate() {
  if (!playerHealth) return;
  const float health = playerHealth->GetCurrentHealth(), mostHealth = playerHealth->GetMaxHealth();
  if (!ApproximatelyEqual(health, lastHealth_) || !ApproximatelyEqual(mostHealth, lastMaxHealth_)) {
    lastHealth_ = health, lastMaxHealth_ = mostHealth;
    MoveFills(ShareOf(health, mostHealth));
  }
  StepFills();
}

void LeagueHealthBar::OnCreated() {
  if (!playerHealth) playerHealth = FindFirst<PlayerHealth>();
  if (!playerHealth) return;
  playerHealth->OnCurrentHealthChanged.Add(this, &LeagueHealthBar::Refresh);
  if (const auto player = playerHealth->ThisPlayer; player && player->Stats)
    player->Stats->Subscribe(StatType::MaxHealth, this, &LeagueHealthBar::Refresh);
}

void LeagueHealthBar::OnDestroyed() {
  if (const auto player = playerHealth ? playerHealth->ThisPlayer : nullptr; player && player->Stats)
    player->Stats->UnsubscribeAll(this);
}

void LeagueHealthBar::Refresh(float) {
  const float mostHealth = playerHealth ? playerHealth->GetMaxHealth() : 0;
  if (mostHealth <= 0) return;
  const float health = playerHealth->GetCurrentHealth();
  if (healthFillImage) healthFillImage->SetFillAmount(health / mostHealth);
  // Rounded up, so that 0.4 points left read as 1 and a living character never shows 0.
  if (healthText) healthText->SetText(Format("{0} / {1}", RoundUp<int64_t>(health), RoundUp<int64_t>(mostHealth)));
  // A maximum of 1250 at 100 a segment makes the part 12.5 wide; the check keeps a segment of 0
  // out of the division.
  if (separatorOverlay && healthPerSegment > 0) separatorOverlay->SetPart({0, 0, mostHealth / healthPerSegment, 1});
}

}  // namespace game
