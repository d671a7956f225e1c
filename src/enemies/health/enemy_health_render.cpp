/*
 * Hands an enemy's health to the overhead bar as a number and as a share, at the start and at each
 * change, and puts the bar away at death.
 */
#include "enemies/health/enemy_health_render.h"

#include "core/number_texts.h"
#include "enemies/enemy_base.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"

COMPONENT(game::EnemyHealthRender)

namespace game {

void EnemyHealthRender::OnCreated() {
  OverheadHealthBar::OnCreated();
  if (!_enemyBase) _enemyBase = GetInParents<EnemyBase>();
  if (!_enemyBase) return;
  _enemyBase->OnHealthChanged.Add(this, &EnemyHealthRender::UpdateHealthBar);
  _enemyBase->OnDeath.Add(this, &EnemyHealthRender::HandleDeath);
}

void EnemyHealthRender::OnStarted() {
  // Shows the health that is already there, without waiting for a first change.
  if (_enemyBase) UpdateHealthBar(_enemyBase->CurrentHealth());
}

void EnemyHealthRender::UpdateHealthBar(float health) {
  const bool isThere = _enemyBase->IsAlive();  // until then its spawner puts it in order
  // A maximum of 0 gives a share of 0.
  const float share = DivideOrZero(health, _enemyBase->MaxHealth());
  _healthBarContainer->SetActive(isThere);
  // Halves go to the even neighbour: 2.5 shows 2, 3.5 shows 4.
  ShowNumber(RoundHalfToEven<int64_t>(health));
  if (isThere)
    ShowShare(share);
  else
    ShowShareAtOnce(share);
}

void EnemyHealthRender::HandleDeath(Ref<PlayerInstance>) {
  // Effects end before their container is switched off.
  EndEffects();
  _healthBarContainer->SetActive(false);
}

std::string EnemyHealthRender::WriteNumber(int64_t health) const {
  return InfinityHelper::FormatValueVer2(static_cast<float>(health));
}

}  // namespace game
