// A place that hurts again and again all that is inside it, each of its colliders by itself. It pushes nobody.
//
//   fire->Setup(0, payload, player);
//   fire->Begin();                     // until its lifetime is over, or Stop()
#pragma once
#include "combat/launched/burning.h"
#include "combat/launched/effects.h"
#include "combat/records/attack_payload.h"
#include "engine/base/component.h"

namespace game {

class Hitbox;
class PlayerHitbox;
class PlayerInstance;

class PlayerDamageOverTimeHitbox : public Component {
 public:
  // One that burns goes on as if it had done so for `elapsed` seconds. Begin counts anew.
  void Setup(float elapsed, const AttackPayload& payload, Ref<PlayerInstance> owner);
  void Begin();  // harmless when it burns already
  void Stop();
  void SetSize(Vector3 size);   // of its shape
  void SetSizeX(float length);  // these scale it
  void SetSizeY(float length);
  void SetSizeZ(float length);  // how far it reaches forward

  void OnCreated() override;
  void OnUpdate() override;
  void OnContactLeft(Ref<Collider> other) override { fire_.Leave(other); }

 private:
  void OnTouched(Ref<Collider> other, Vector3, Hitbox&) { fire_.Enter(other); }
  void Burn();

  Ref<PlayerInstance> thisPlayer;
  Ref<PlayerHitbox> playerHitbox;  // none: that of its object
  float lifetime = 5;              // seconds; 0: until it is stopped
  float interval = 0.5f, damageMultiplier = 1;
  Effects activeVFX;
  DESCRIBE(PlayerDamageOverTimeHitbox, thisPlayer, playerHitbox, lifetime, interval, damageMultiplier, activeVFX)

  AttackPayload attackPayload_;
  Burning fire_;
};

}  // namespace game
