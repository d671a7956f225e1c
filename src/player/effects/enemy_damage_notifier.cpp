#include "player/effects/enemy_damage_notifier.h"

#include <algorithm>

#include "core/infinity_helper.h"
#include "core/pool_extensions.h"
#include "enemies/enemy_base.h"
#include "engine/base/format.h"
#include "engine/base/register.h"
#include "player/effects/damage_number.h"
#include "player/gameplay_event_manager.h"
#include "player/player_instance.h"

COMPONENT(game::EnemyDamageNotifier)

namespace game {

void EnemyDamageNotifier::OnCreated() {
  constexpr int Prepared = 16;
  for (const Ref<DamageNumber>& original : {normalDmgText, criticalDmgText})
    if (original) PoolExtensions::PrespawnObjectToPool(original, Prepared);
  GameplayEventManager::OnPlayerDealDamage.Add(this, &EnemyDamageNotifier::OnPlayerDealDamage);
  GameplayEventManager::OnGetDisplayDamagePos.Add(this, &EnemyDamageNotifier::SetDisplayDamagePos);
  GameplayEventManager::OnEnemyDealDamage.Add(this, &EnemyDamageNotifier::OnEnemyDealDamage);
  GameplayEventManager::OnPLayerReceiveDamageFromOtherPlayer.Add(
      this, &EnemyDamageNotifier::OnPlayerReceiveDamageFromOtherPlayer);
}

void EnemyDamageNotifier::OnDestroyed() {
  GameplayEventManager::OnPlayerDealDamage.Remove(this, &EnemyDamageNotifier::OnPlayerDealDamage);
  GameplayEventManager::OnGetDisplayDamagePos.Remove(this, &EnemyDamageNotifier::SetDisplayDamagePos);
  GameplayEventManager::OnEnemyDealDamage.Remove(this, &EnemyDamageNotifier::OnEnemyDealDamage);
  GameplayEventManager::OnPLayerReceiveDamageFromOtherPlayer.Remove(
      this, &EnemyDamageNotifier::OnPlayerReceiveDamageFromOtherPlayer);
}

void EnemyDamageNotifier::OnPlayerDealDamage(Ref<IDamageable> target, float damage, bool isCritical, DamageType type) {
  const auto enemy = target.As<EnemyBase>();
  if (!enemy) return;
  const Vector3 told = std::exchange(pendingDisplayPosition_, {});
  const Vector3 place = told == Vector3{} ? enemy->DamageNotifierPosition()->Position() : told;
  const std::string text = TextOf(damage, type, isCritical);
  if (isCritical)
    Show(place, text, true, criticalGradientTop, criticalGradientBottom);
  else
    Show(place, text, false, normalDamageColor, normalDamageColor);
}

void EnemyDamageNotifier::OnEnemyDealDamage(Ref<EnemyBase>, float damage, bool isCritical, DamageType type) {
  ShowOver(PlayerInstance::Instance(), damage, isCritical, type);
}
void EnemyDamageNotifier::OnPlayerReceiveDamageFromOtherPlayer(Ref<IDamageSource>, float damage, bool isCritical,
                                                               DamageType type, Ref<PlayerInstance> victim) {
  ShowOver(victim, damage, isCritical, type);
}

void EnemyDamageNotifier::ShowOver(Ref<PlayerInstance> victim, float damage, bool isCritical, DamageType type) {
  if (victim)
    Show(victim->GetDamageNotifierTransform()->Position(), TextOf(damage, type, false), isCritical, enemyDamageColor,
         enemyDamageColor);
}

void EnemyDamageNotifier::Show(Vector3 place, const std::string& text, bool isCritical, Color top, Color bottom) {
  const Ref<DamageNumber> original = isCritical ? criticalDmgText : normalDmgText;
  if (!original) return;
  const float larger = isCritical && criticalScaleMultiplier > 0 ? criticalScaleMultiplier : 1;
  PoolExtensions::GetFromPool(original, true)
      ->Show(place, text, top, bottom, original->Owner().LocalScale().x * larger);
}

std::string EnemyDamageNotifier::TextOf(float damage, DamageType type, bool isCritical) const {
  const std::string number = InfinityHelper::FormatValueVer2(damage);
  const auto entry = std::ranges::find(damageTypeSpriteEntries, type, &DamageTypeSpriteEntry::damageType);
  if (!enableDamageTypeSprite || type == DamageType::None || entry == damageTypeSpriteEntries.end()) return number;
  const bool hasOwn = isCritical && !entry->critSpriteName.empty();
  const std::string& name = hasOwn ? entry->critSpriteName : entry->spriteName;
  if (name.empty()) return number;
  const std::string sign = Format("<sprite name=\"{0}\">", name);
  switch (damageTypeIconPosition) {
    case DamageIconPosition::Left: return sign + number;
    case DamageIconPosition::Right: return number + sign;
    case DamageIconPosition::Top: return sign + "<br>" + number;
    case DamageIconPosition::Bottom: return number + "<br>" + sign;
  }
  return number;
}

}  // namespace game
