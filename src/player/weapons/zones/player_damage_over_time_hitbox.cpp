#include "player/weapons/zones/player_damage_over_time_hitbox.h"

#include "engine/base/register.h"
#include "engine/picture/particle_effect.h"
#include "engine/space/collider.h"
#include "player/player_instance.h"
#include "player/weapons/player_blow.h"
#include "player/weapons/player_hitbox.h"

COMPONENT(game::PlayerDamageOverTimeHitbox)

namespace game {

void PlayerDamageOverTimeHitbox::OnCreated() {
  if (!playerHitbox) playerHitbox = Get<PlayerHitbox>();
}

void PlayerDamageOverTimeHitbox::Setup(const AttackPayload& payload, Ref<PlayerInstance> owner) {
  attackPayload_ = payload;
  thisPlayer = owner;
}

void PlayerDamageOverTimeHitbox::Begin() {
  if (std::exchange(isActive_, true)) return;
  elapsed_ = 0;
  ticks_.Start(interval);
  PlayAnew(activeVFX);
  if (!playerHitbox) return;
  playerHitbox->SetOwner(thisPlayer);
  playerHitbox->Activate({this, &PlayerDamageOverTimeHitbox::OnTouched});
}

void PlayerDamageOverTimeHitbox::Stop() {
  if (!std::exchange(isActive_, false)) return;
  StopAll(activeVFX);
  if (playerHitbox) playerHitbox->Deactivate();
  touching_.clear();
}

void PlayerDamageOverTimeHitbox::SetSizeZ(float length) {
  const Vector3 scale = Owner().LocalScale();
  Owner().SetLocalScale({scale.x, scale.y, length});
}

void PlayerDamageOverTimeHitbox::OnUpdate() {
  if (!isActive_) return;
  elapsed_ += Time::Delta();
  if (lifetime > 0 && elapsed_ >= lifetime) return Stop();
  if (ticks_.IsDue(interval)) Burn();
}

void PlayerDamageOverTimeHitbox::Burn() {
  std::erase_if(touching_, [](const Ref<Collider>& collider) { return !collider || !collider->IsRunning(); });
  PlayerBlow blow{.attacker = thisPlayer, .payload = attackPayload_, .from = Position()};
  blow.payload.BaseDamage *= damageMultiplier;
  for (size_t i = 0; i < touching_.size(); ++i)  // a blow may end it all
    blow.Land(CombatSharedAttributes::TryResolveDamageTarget(touching_[i]), touching_[i]->ClosestPoint(Position()));
}

}  // namespace game
