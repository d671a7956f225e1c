// Strikes with the weapon in the character's hands: a chain of blows, each a clip whose events open and close the
// hitboxes. When to strike is up to others:
//
//   if (combat->TryBeginAutoAttack(entry)) ...      // a blow is on its way
//
// A projectile or a zone that waits for the character's gesture begins with TryBeginAnimatedRuntimeAttack, and is let
// go by the clip's hit event.
// Nothing in the game calls TryBeginManualAttack, TryBeginAutoAttackForRuntimeAttack and DeativeAllHitboxes yet.
#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "combat/hits/hitbox.h"
#include "combat/hits/struck.h"
#include "combat/records/combat_runtime.h"
#include "engine/content/layers.h"
#include "engine/motion/animator_controller.h"
#include "player/weapons/combo/attack_facing.h"
#include "player/weapons/combo/combo_chain.h"

namespace game {

class PlayerInstance;
struct CachedDamageTarget;

// The blows of a kind of weapon, by their names, in the order of its attacks.
struct WeaponCombo {
  game::WeaponType WeaponType = game::WeaponType::None;
  std::vector<std::string> Blows;
  DESCRIBE(WeaponCombo, WeaponType, Blows)
};

class PlayerCombatController : public Component {
 public:
  using Entry = std::shared_ptr<RuntimeAttackEntry>;

  bool IsPerformingAttack() const { return isPerformingAttack_; }
  bool IsBladeHeld() const;  // it has met something: for a moment it goes no further
  bool CanBeginAttack() const;
  bool IsCurrentMainComboAttack(const std::shared_ptr<AutoAttackDefinition>& attack) const;  // the next of the chain

  // ---- begin an attack: true when it is on its way ----
  bool TryBeginManualAttack();
  bool TryBeginAutoAttack(const Entry& entry);
  // Only the main weapon's attacks need a blow of the hand; what doesn't wait for a gesture also breaks one off.
  bool TryBeginAutoAttackForRuntimeAttack(const std::shared_ptr<AutoAttackDefinition>& attack,
                                          WeaponRuntimeGroup group);
  bool TryBeginAnimatedRuntimeAttack(const Entry& entry, const Ref<IDamageable>& target);

  // ---- end it ----
  void CompleteCurrentAttack(bool allowComboCooldown);
  void ResetCombatRuntimeState();  // as if it had never struck
  void DeativeAllHitboxes();       // of all blows

  // ---- where it looks meanwhile ----
  void UpdateLockedFacingTarget(const Ref<SceneObject>& target);
  bool DisableAutoAttackFacing = false;  // whoever rides looks where the mount goes

  // ---- events of its clips ----
  void OnAttackStartEvent();
  void OnAttackHitEvent();
  void OnCurrentMeleeAttackCheckHitbox();
  void OnCurrentMeleeAttackStopCheckHitbox();
  void OnAttackEndEvent();

  void OnCreated() override;
  void OnUpdate() override;
  void OnDestroyed() override;

 private:
  void TakeUpWeapon();
  void OnPlayerDeath(Ref<PlayerInstance> player);
  std::shared_ptr<WeaponRuntimeData> MainWeapon() const;
  float AttackSpeed() const;
  float AttackInterval() const;  // the least between two runs of the same step

  bool Begin(const Entry& entry, const Entry& animated, const Ref<IDamageable>& wanted);
  const PlayerAttackTriggers& FindSetup() const;
  std::string_view NameOfStep() const;
  const AutoAttackDefinition& PlayedAttack() const { return animated_ ? *animated_->Attack : *attack_; }
  bool PlaysSkill() const { return animated_ && animated_->IsSkill; }
  void PlayClip() const;
  void Forget();
  Ref<IDamageable> TargetOr(const Ref<IDamageable>& wanted) const;
  void Face();
  void Watch();

  bool LetGoOfPayload();
  void OnHit(Ref<Collider> touched, Vector3 where, Hitbox&);
  void Strike(const CachedDamageTarget& target, Vector3 where);

  Ref<PlayerInstance> ThisPlayer;
  LayerMask hittableLayers = LayerMask::All();
  LayerMask cuttableLayers;
  std::vector<WeaponCombo> combos;
  std::vector<PlayerAttackTriggers> allBlows;
  std::vector<PlayerAttackTriggers> allSkillSetups;  // by their kind of attack
  Ref<SceneObject> blows;                 // their hitboxes and effects, which grow with the reach of an attack
  float blowsReach = 1;                   // for which they were made
  float comboCooldownAfterFullChain = 1;  // seconds, as all of these
  float comboStepDelay = 0;               // the main weapon's own, once there is one
  float comboWindow = 0.4f;               // as well
  float bladeHold = 0.06f;                // how long a blade stops in what it meets first
  DESCRIBE(PlayerCombatController, ThisPlayer, hittableLayers, cuttableLayers, combos, allBlows, allSkillSetups, blows,
           blowsReach, comboCooldownAfterFullChain, comboStepDelay, comboWindow, bladeHold)

  ComboChain chain_;
  std::vector<AnimatorParameter> stepTriggers_;
  AnimatorParameter skillTrigger_ = 0;

  // ---- of the attack on its way ----
  bool isPerformingAttack_ = false;
  Entry entry_;                                   // that began it
  Entry animated_;                                // whose gesture it is: a skill, or what flies off at the hit
  bool isLetGo_ = false;                          // it has flown off
  std::shared_ptr<AutoAttackDefinition> attack_;  // the blow of the chain, also the last one
  const PlayerAttackTriggers* setup_;             // never none
  Ref<IDamageable> target_;
  AttackFacing facing_;
  Struck struck_;         // since the hitboxes were opened
  double heldUntil_ = 0;  // the blade

  bool isOnGuard_ = false;  // between two blows: who backs off doesn't turn his back on his enemy
};

}  // namespace game
