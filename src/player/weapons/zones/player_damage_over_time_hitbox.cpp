/*
 * Hurts whatever stays inside a hitbox, beat by beat. Touches enter fire_ through OnTouched and
 * leave it through OnContactLeft, and on each due beat Burn goes through what is inside. Setup
 * belongs before Begin, because Begin passes the owner on to the hitbox.
 */
#include "player/weapons/zones/player_damage_over_time_hitbox.h"

#include "engine/base/register.h"
#include "engine/picture/particle_effect.h"
#include "player/player_instance.h"
#include "player/weapons/player_blow.h"
#include "player/weapons/player_hitbox.h"

COMPONENT(game::PlayerDamageOverTimeHitbox)

namespace game {

void PlayerDamageOverTimeHitbox::OnCreated() {
  if (!playerHitbox) playerHitbox = Get<PlayerHitbox>();
}

void PlayerDamageOverTimeHitbox::Setup(float elapsed, const AttackPayload& payload, Ref<PlayerInstance> owner) {
  fire_.GoOnFrom(elapsed, interval);
  attackPayload_ = payload;
  thisPlayer = owner;
}

void PlayerDamageOverTimeHitbox::Begin() {
  // Ends here when it burns already, so that effects and hitbox aren't started a second time.
  if (!fire_.Begin(interval)) return;
  PlayAnew(activeVFX);
  // Without a hitbox the effects still play and the lifetime still runs.
  if (!playerHitbox) return;
  playerHitbox->SetOwner(thisPlayer);
  playerHitbox->Activate({this, &PlayerDamageOverTimeHitbox::OnTouched});
}

void PlayerDamageOverTimeHitbox::Stop() {
  if (!fire_.End()) return;
  StopAll(activeVFX);
  if (playerHitbox) playerHitbox->Deactivate();
}

void PlayerDamageOverTimeHitbox::SetSize(Vector3 size) {
  Burning::SetSize(playerHitbox ? playerHitbox->Owner() : Owner(), Owner(), size);
}
void PlayerDamageOverTimeHitbox::SetSizeX(float length) {
  const Vector3 scale = Owner().LocalScale();
  Owner().SetLocalScale({length, scale.y, scale.z});
}
void PlayerDamageOverTimeHitbox::SetSizeY(float length) {
  const Vector3 scale = Owner().LocalScale();
  Owner().SetLocalScale({scale.x, length, scale.z});
}
void PlayerDamageOverTimeHitbox::SetSizeZ(float length) {
  const Vector3 scale = Owner().LocalScale();
  Owner().SetLocalScale({scale.x, scale.y, length});
}

void PlayerDamageOverTimeHitbox::OnUpdate() {
  // The end is checked first, so no beat lands in the update that finds the lifetime over.
  if (fire_.IsOver(lifetime)) return Stop();
  if (fire_.IsDue(interval)) Burn();
}

void PlayerDamageOverTimeHitbox::Burn() {
  // Built anew from the stored payload on each beat, so the multiplier doesn't add up: a base
  // damage of 10 with a multiplier of 1.5 is 15 every time.
  PlayerBlow blow{.attacker = thisPlayer, .payload = attackPayload_, .from = Position()};
  blow.payload.BaseDamage *= damageMultiplier;
  fire_.ForEachInside([&](const Ref<Collider>& touched) {
    blow.Land(CombatSharedAttributes::TryResolveDamageTarget(touched), touched->ClosestPoint(Position()));
  });
}

}  // namespace game
