/*
 * Opens a hitbox for a set time and deals out one blow through it. Strike and StrikeCharacter
 * differ in onOthers_: if it is set, the box stays open for other enemies after the character is
 * hit, and if not, it closes on that hit. A timer closes it in either case.
 */
#include "enemies/bosses/one_shot_hitbox.h"

#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_hurtbox.h"
#include "engine/base/register.h"
#include "engine/space/collider.h"
#include "player/player_instance.h"

COMPONENT(game::OneShotHitbox)

namespace game {

void OneShotHitbox::Strike(const EnemyBlow& blow, const AttackDefinition& onOthers, float seconds) {
  onOthers_ = onOthers;
  Open(blow, seconds);
}

void OneShotHitbox::StrikeCharacter(const EnemyBlow& blow, float seconds) {
  onOthers_.reset();
  Open(blow, seconds);
}

void OneShotHitbox::Open(const EnemyBlow& blow, float seconds) {
  // A timer left from the last blow would close this one too early.
  closing_.Stop();
  blow_ = blow;
  hasStruck_ = false;
  others_.Clear();
  Activate({this, &OneShotHitbox::OnTouched});
  closing_ = CallLater(seconds, &OneShotHitbox::Close);
}

void OneShotHitbox::Close() { Deactivate({this, &OneShotHitbox::OnTouched}); }

// Who it meets before it has struck a character gets away.
void OneShotHitbox::OnTouched(Ref<Collider> touched, Vector3 where, Hitbox&) {
  if (hasStruck_) return StrikeOther(touched);
  const auto character = EnemyBlow::FindCharacter(touched);
  if (!character || !blow_.attacker) return;
  hasStruck_ = true;
  blow_.Land(character, where, blow_.attacker->Owner());
  if (!onOthers_) Close();
}

void OneShotHitbox::StrikeOther(const Ref<Collider>& touched) {
  const auto hurtbox = touched->Get<EnemyHurtbox>();
  const Ref<EnemyBase> other = hurtbox ? hurtbox->enemy : nullptr;
  // Add comes last, so an enemy is noted as struck only if it can be: the attacker itself is
  // passed over, and whoever is noted already is not hit again.
  if (other && onOthers_ && other != blow_.attacker && others_.Add(other.GetIdentity()))
    EnemyBlow::LandOnEnemy(blow_.attacker, *onOthers_, other, 1);
}

}  // namespace game
