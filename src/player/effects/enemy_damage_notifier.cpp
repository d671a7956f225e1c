/*
 * Turns damage events into floating numbers. The handlers choose place, colors and sign; Write
 * puts the text into the shared text_, and Show passes it to a pooled DamageNumber, so Write has
 * to run first. The signs are built once, when the component is created, and each blow only picks
 * one. All numbers share one NumberPlaces, which keeps them apart and makes them smaller when
 * there are many.
 */
#include "player/effects/enemy_damage_notifier.h"

#include <algorithm>

#include "core/number_texts.h"
#include "core/pool_extensions.h"
#include "enemies/enemy_base.h"
#include "engine/base/format.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "player/effects/damage_number.h"
#include "player/gameplay_event_manager.h"
#include "player/player_instance.h"

COMPONENT(game::EnemyDamageNotifier)

namespace game {

void EnemyDamageNotifier::OnCreated() {
  MakeSigns();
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
  // Mirrors OnCreated: a handler that is added there needs its removal here.
  GameplayEventManager::OnPlayerDealDamage.Remove(this, &EnemyDamageNotifier::OnPlayerDealDamage);
  GameplayEventManager::OnGetDisplayDamagePos.Remove(this, &EnemyDamageNotifier::SetDisplayDamagePos);
  GameplayEventManager::OnEnemyDealDamage.Remove(this, &EnemyDamageNotifier::OnEnemyDealDamage);
  GameplayEventManager::OnPLayerReceiveDamageFromOtherPlayer.Remove(
      this, &EnemyDamageNotifier::OnPlayerReceiveDamageFromOtherPlayer);
}

void EnemyDamageNotifier::OnPlayerDealDamage(Ref<IDamageable> target, float damage, bool isCritical, DamageType type) {
  // Taken and reset before the first return, so that a place told for this blow cannot stick to a
  // later one, even when the target is no enemy.
  const Vector3 told = std::exchange(pendingDisplayPosition_, {});
  const auto enemy = target.As<EnemyBase>();
  if (!enemy) return;
  const Vector3 place = told == Vector3{} ? enemy->DamageNotifierPosition()->Position() : told;
  // The pointer to a member tells Write which of the ready signs to use.
  Write(damage, type, isCritical ? &Signs::critical : &Signs::normal);
  const float size = SizeFor(damage);
  if (isCritical)
    Show(place, true, criticalGradientTop, criticalGradientBottom, size);
  else
    Show(place, false, normalDamageColor, normalDamageColor, size);
}

float EnemyDamageNotifier::SizeFor(float damage) {
  constexpr float Forgotten = 0.95f, Slight = 0.4f, Small = 0.7f;
  // The measure drops by 5% with each blow and rises at once to a stronger one. After a blow of
  // 100, one of 30 is held against 95 * 0.4 = 38 and written small. If more blows of 30 follow,
  // the sixth meets a limit of about 29.4 and has full size again.
  strongest_ = std::max(damage, strongest_ * Forgotten);
  return damage < strongest_ * Slight ? Small : 1;
}

void EnemyDamageNotifier::OnEnemyDealDamage(Ref<EnemyBase>, float damage, bool isCritical, DamageType type) {
  // This event does not name a victim, so the number goes over the instance that PlayerInstance
  // returns.
  ShowOver(PlayerInstance::Instance(), damage, isCritical, type);
}
void EnemyDamageNotifier::OnPlayerReceiveDamageFromOtherPlayer(Ref<IDamageSource>, float damage, bool isCritical,
                                                               DamageType type, Ref<PlayerInstance> victim) {
  ShowOver(victim, damage, isCritical, type);
}

void EnemyDamageNotifier::ShowOver(Ref<PlayerInstance> victim, float damage, bool isCritical, DamageType type) {
  if (!victim) return;
  Write(damage, type, &Signs::suffered);
  // Leaves the size at 1: blows against players are not passed to SizeFor, so they neither shrink
  // by it nor change what counts as strong for blows against enemies.
  Show(victim->GetDamageNotifierTransform()->Position(), isCritical, enemyDamageColor, enemyDamageColor);
}

void EnemyDamageNotifier::Show(Vector3 place, bool isCritical, Color top, Color bottom, float size) {
  const Ref<DamageNumber> original = isCritical ? criticalDmgText : normalDmgText;
  if (!original) return;
  constexpr Vector2 Head{0.9f, 0.9f};
  // Set again for each number, because the character moves. Without a character the place kept
  // last remains.
  if (const auto hero = PlayerInstance::Instance()) places_.KeepFree(hero->Position() + Vector3::Up() * 1.25f, Head);
  // A multiplier of zero or less counts as 1, so that a critical number does not vanish or turn
  // over.
  const float larger = isCritical && criticalScaleMultiplier > 0 ? criticalScaleMultiplier : 1;
  // All factors multiply: for a template of scale 1, a weak critical blow gets 1.3 * 0.7 = 0.91
  // while there are few numbers. SizeInCrowd is evaluated before Show takes a place, so it has to
  // add the new number to its count itself.
  PoolExtensions::GetFromPool(original, true)
      ->Show(place, places_, text_, top, bottom,
             original->Owner().LocalScale().x * larger * size * places_.SizeInCrowd());
}

void EnemyDamageNotifier::MakeSigns() {
  const auto sign = [](const std::string& name, const std::string& color = {}) {
    // No name gives an empty sign, which Write leaves out, rather than a tag without a sprite.
    return name.empty() ? name : Format("<sprite name=\"{0}\"{1}>", name, color);
  };
  // Turns a share from 0 to 1 into a byte: 0.25 gives 63.75, rounded to 64 and written as 40, so
  // the default color becomes #FF4040FF.
  const auto channel = [](float value) { return RoundHalfToEven(value * 255); };
  const Color& red = enemyDamageColor;
  const std::string inRed =
      Format(" color=#{0:X2}{1:X2}{2:X2}{3:X2}", channel(red.r), channel(red.g), channel(red.b), channel(red.a));
  for (const DamageTypeSpriteEntry& entry : damageTypeSpriteEntries)
    signs_.push_back({.type = entry.damageType,
                      .normal = sign(entry.spriteName),
                      .critical = sign(entry.critSpriteName.empty() ? entry.spriteName : entry.critSpriteName),
                      .suffered = sign(entry.spriteName, inRed)});
}

void EnemyDamageNotifier::Write(float damage, DamageType type, std::string Signs::*kind) {
  text_.clear();  // and keeps its room, which not every library leaves it when it is replaced
  text_ += InfinityHelper::FormatValueVer2(damage);
  // If several entries have the same type, the first one counts.
  const auto signs = std::ranges::find(signs_, type, &Signs::type);
  // From here on each early return leaves the bare number in text_, which is still shown.
  if (!enableDamageTypeSprite || type == DamageType::None || signs == signs_.end()) return;
  const std::string& sign = (*signs).*kind;
  if (sign.empty()) return;
  switch (damageTypeIconPosition) {
    case DamageIconPosition::Left: return void(text_.insert(0, sign));
    case DamageIconPosition::Right: return void(text_.append(sign));
    // Inserted from back to front: first the break before the number, then the sign before the
    // break.
    case DamageIconPosition::Top: return void(text_.insert(0, "<br>").insert(0, sign));
    case DamageIconPosition::Bottom: return void(text_.append("<br>").append(sign));
  }
}

}  // namespace game
