// The root of a player character: its state, and the way from there to everything else of the character.
//
//   if (const auto player = PlayerInstance::Instance()) player->Health->Heal(10);
//
// What the template leaves empty is found on the character itself; a character may lack any of its parts.
// Nothing in the game calls IsInactive yet.
#pragma once
#include <vector>

#include "combat/hits/damageable.h"
#include "engine/base/component.h"
#include "player/player_character_state.h"

namespace engine {
class Animator;
class AudioListener;
}  // namespace engine

namespace game {

class BonfireRegenDetector;
class CharacterBuffs;
class CharacterStats;
class PLayerHealthUIVer2;
class PlayerAnimationHandler;
class PlayerAttackRangeVisualizer;
class PlayerAutoAttackController;
class PlayerCameraOcclusion;
class PlayerCharacterJoystickInputBridge;
class PlayerCharacterPureMovementController;
class PlayerCombatController;
class PlayerEffectHandler;
class PlayerHealth;
class PlayerIdleFarmController;
class PlayerLoader;
class PlayerTargetingSystem;
class PlayerTutorialController;
class PlayerWeaponLoadoutController;

class PlayerInstance : public Component, public IDamageSource {
 public:
  static constexpr int CreationOrder = -40;  // its parts reach one another through it

  static Ref<PlayerInstance> Instance();  // the player's own character

  Ref<SceneObject> Transform() override { return Owner(); }
  Ref<SceneObject> SightPosition() const;  // where it looks from, and where it is aimed at
  Ref<Animator> PlayerAnimator() const;
  Ref<SceneObject> GetDamageNotifierTransform() const;  // where its damage numbers appear

  // Who has no health left is dead from that moment on, whoever has heard of it yet.
  PlayerCharacterState CurrentState() const;
  void ChangeState(PlayerCharacterState newState);
  bool IsActive() const { return CurrentState() == PlayerCharacterState::Active; }
  bool IsInactive() const { return !IsActive(); }
  bool IsDead() const { return CurrentState() == PlayerCharacterState::Dead; }

  // Not itself, nor its allies.
  bool CanDealDamageTo(Ref<Collider> collider) const;

  void OnCreated() override;
  void OnEnabled() override;
  void OnStarted() override;
  void OnDestroyed() override;

  bool Primary = false;  // the player's own; there is only one
  Ref<PlayerHealth> Health;
  Ref<CharacterStats> Stats;
  Ref<game::PlayerLoader> PlayerLoader;
  Ref<PLayerHealthUIVer2> HealthUI;
  Ref<PlayerEffectHandler> EffectHandler;
  Ref<game::BonfireRegenDetector> BonfireRegenDetector;
  Ref<PlayerTargetingSystem> TargetingSystem;
  Ref<PlayerWeaponLoadoutController> Loadout;
  Ref<PlayerAnimationHandler> AnimationHandler;
  Ref<PlayerCombatController> CombatController;
  Ref<PlayerTutorialController> TutorialController;
  Ref<PlayerAutoAttackController> AutoAttackController;
  Ref<PlayerAttackRangeVisualizer> AttackRangeVisualizer;
  Ref<PlayerCharacterPureMovementController> MovementController;
  Ref<PlayerIdleFarmController> IdleFarmController;
  Ref<CharacterBuffs> Buffs;
  Ref<game::PlayerCameraOcclusion> PlayerCameraOcclusion;
  Ref<game::PlayerCharacterJoystickInputBridge> PlayerCharacterJoystickInputBridge;
  Ref<engine::AudioListener> AudioListener;
  std::vector<Ref<Collider>> SelfColliders;
  std::vector<Ref<PlayerInstance>> Allies;
  bool ActiveFromTheStart =
      false;  // else a character that is created switched off can't move before the world is there
  DESCRIBE(PlayerInstance, Primary, Health, Stats, PlayerLoader, HealthUI, EffectHandler, BonfireRegenDetector,
           TargetingSystem, Loadout, AnimationHandler, CombatController, TutorialController, AutoAttackController,
           AttackRangeVisualizer, MovementController, IdleFarmController, Buffs, PlayerCameraOcclusion,
           PlayerCharacterJoystickInputBridge, AudioListener, SelfColliders, Allies, ActiveFromTheStart, _sightPosition)

 private:
  void FindParts();
  void StandAtStart();
  void LetMove();
  void SetMoving(bool moving);

  Ref<SceneObject> _sightPosition;
  PlayerCharacterState currentState_ = PlayerCharacterState::Active;  // as last told
};

}  // namespace game
