// Stands beside the character's animator and leads the events of its attacks to who strikes with them.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class PlayerAttackVFX;
class PlayerCombatController;
class PlayerHitbox;
class PlayerInstance;

class PlayerAnimationEventBridge : public Component {
 public:
  void OnCreated() override;

 private:
  void OnAttackStartEvent();
  void OnAttackHitEvent();
  void OnAttackEndEvent();
  void OnCheckHitboxCollide();
  void OnStopCheckHitboxCollide();

  // A whirl in the air, and the smash that ends it: each hurts with a hitbox of its own.
  void OnStartSpiningOnAir();
  void OnHitSpiningOnAir();
  void OnFinishSpiningStart();
  void OnFinishSpiningHit();

  // While it flies it is in no hand; when the throw came to nothing, it is.
  void HideJavelin();
  void ShowJavelin() { ShowWeapon(true); }

  void ShowWeapon(bool show);
  void StrikeWith(const Ref<PlayerHitbox>& hitbox, const Ref<PlayerHitbox>& other);

  Ref<PlayerInstance> ThisPlayer;
  Ref<PlayerCombatController> combatController;
  Ref<PlayerHitbox> spinningOnAirHitbox;
  Ref<PlayerAttackVFX> spinningOnAirStartVfx;
  Ref<PlayerHitbox> spinningSmashHitbox;
  Ref<PlayerAttackVFX> spinningSmashStartVfx, spinningSmashHitVfx;
  DESCRIBE(PlayerAnimationEventBridge, ThisPlayer, combatController, spinningOnAirHitbox, spinningOnAirStartVfx,
           spinningSmashHitbox, spinningSmashStartVfx, spinningSmashHitVfx)
  CALLABLE(PlayerAnimationEventBridge, OnAttackStartEvent, OnAttackHitEvent, OnAttackEndEvent, OnCheckHitboxCollide,
           OnStopCheckHitboxCollide, OnStartSpiningOnAir, OnHitSpiningOnAir, OnFinishSpiningStart, OnFinishSpiningHit,
           HideJavelin, ShowJavelin)
};

}  // namespace game
