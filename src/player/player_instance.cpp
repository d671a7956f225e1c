/*
 * Holds a player character together. On creation it registers itself, fills empty references to
 * its parts and, if it is the primary one, goes to the start position and gives the damage
 * calculator its object and stats. The state has two sources: currentState_ keeps what ChangeState
 * was last told, but CurrentState answers Dead as soon as the health says so. Movement can be held
 * back at creation; being enabled or, for the primary player, a completed scene load sets it
 * going.
 */
#include "player/player_instance.h"

#include <algorithm>

#include "combat/buffs/character_buffs.h"
#include "combat/hits/damage_calculator.h"
#include "combat/stats/character_stats.h"
#include "core/game_events.h"
#include "core/missing_parts.h"
#include "engine/base/register.h"
#include "engine/motion/animator.h"
#include "engine/sound/audio_source.h"
#include "engine/space/collider.h"
#include "kinds/tutorial_type.h"
#include "player/auto_play/player_idle_farm_controller.h"
#include "player/camera/gameplay_camera.h"
#include "player/camera/player_camera_occlusion.h"
#include "player/effects/player_attack_range_visualizer.h"
#include "player/effects/player_effect_handler.h"
#include "player/gameplay_event_manager.h"
#include "player/health/bonfire_regen_detector.h"
#include "player/health/player_health.h"
#include "player/health/player_health_ui.h"
#include "player/movement/player_character_joystick_input_bridge.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_animation_handler.h"
#include "player/player_loader.h"
#include "player/player_registry.h"
#include "player/player_tutorial_controller.h"
#include "player/weapons/auto_attack/player_auto_attack_controller.h"
#include "player/weapons/combo/player_combat_controller.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "player/weapons/targeting/player_targeting_system.h"
#include "playerdata/quests/data_manager_tutorials.h"
#include "world/gameplay_manager.h"

COMPONENT(game::PlayerInstance)
COMPONENT(game::PlayerTutorialController)

namespace game {
namespace {

void SnapCamera() {
  if (const auto camera = GameplayCamera::Instance()) camera->SnapToTarget();
}

bool Has(const std::vector<Ref<Collider>>& colliders, const Ref<Collider>& wanted) {
  return std::ranges::find(colliders, wanted) != colliders.end();
}

}  // namespace

Ref<PlayerInstance> PlayerInstance::Instance() { return PlayerRegistry::GetPrimary(); }

Ref<SceneObject> PlayerInstance::SightPosition() const { return _sightPosition ? _sightPosition : Owner(); }

Ref<Animator> PlayerInstance::PlayerAnimator() const {
  return AnimationHandler ? AnimationHandler->PlayerAnimator : nullptr;
}

Ref<SceneObject> PlayerInstance::GetDamageNotifierTransform() const {
  return HealthUI && HealthUI->DamageNotifierPos ? HealthUI->DamageNotifierPos : Owner();
}

PlayerCharacterState PlayerInstance::CurrentState() const {
  return Health && Health->IsDead() ? PlayerCharacterState::Dead : currentState_;
}

void PlayerInstance::ChangeState(PlayerCharacterState newState) {
  // Compares with the stored state, not with CurrentState. When health has just run out,
  // CurrentState already says Dead while currentState_ may still be Active, so ChangeState(Dead)
  // is still announced.
  if (newState == currentState_) return;
  currentState_ = newState;
  GameplayEventManager::OnPlayerStateChanged(newState);
}

bool PlayerInstance::CanDealDamageTo(Ref<Collider> collider) const {
  const auto isOfAlly = [&](const Ref<PlayerInstance>& ally) { return ally && Has(ally->SelfColliders, collider); };
  // Only rules out its own colliders and those of its allies; a collider that belongs to no
  // character, such as a wall, gets true as well. Empty entries among the allies are skipped.
  return !Has(SelfColliders, collider) && std::ranges::none_of(Allies, isOfAlly);
}

void PlayerInstance::OnCreated() {
  // Asked before registering, while GetPrimary can only mean another player. If there is one
  // already, a second character marked Primary becomes an ordinary one.
  Primary = Primary && !PlayerRegistry::GetPrimary();
  PlayerRegistry::Register(this, Primary);
  // Has to come before the lines below: the damage calculator is given Stats, and SetMoving does
  // nothing without a MovementController.
  FindParts();
  if (Primary) {
    StandAtStart();
    DamageCalculator::PlayerTransform() = Owner();
    DamageCalculator::CharacterStats() = Stats;
    GameEvents::OnLoadSceneComplete.Add(this, &PlayerInstance::LetMove);
  }
  // An object that is switched on gets its movement back in OnEnabled; one that stays switched off
  // keeps still until it is enabled or, if primary, until the scene has loaded.
  if (!ActiveFromTheStart) SetMoving(false);
}

void PlayerInstance::FindParts() {
  FindMissing(*this, Health, Stats, PlayerLoader, BonfireRegenDetector, TargetingSystem, Loadout, AnimationHandler,
              CombatController, TutorialController, AutoAttackController, MovementController, IdleFarmController, Buffs,
              PlayerCameraOcclusion, PlayerCharacterJoystickInputBridge, AudioListener);
  // These three are looked for among the children, even inactive ones.
  if (!AttackRangeVisualizer) AttackRangeVisualizer = GetInChildren<PlayerAttackRangeVisualizer>(Search::WithInactive);
  if (!EffectHandler) EffectHandler = GetInChildren<PlayerEffectHandler>(Search::WithInactive);
  if (!HealthUI) HealthUI = GetInChildren<PLayerHealthUIVer2>(Search::WithInactive);
  // Only an empty list is filled, so a template that names some colliders must name all that
  // CanDealDamageTo should treat as its own.
  if (SelfColliders.empty()) SelfColliders = Owner().GetAllInChildren<Collider>(Search::WithInactive);
}

// New players begin where the tutorial does, until they have found the bonfire.
void PlayerInstance::StandAtStart() {
  if (const auto world = GameplayManager::Instance()) {
    const bool knowsTheGame = DataManager::IsTutorialCompleted(TutorialType::TutBonfire);
    const auto& start =
        knowsTheGame ? world->StartPositionNoTutorialStartGame : world->StartPositionInTutorialStartGame;
    // Without a start position the character stays where it is.
    if (start) Owner().SetPosition(start->Position());
  }
  SnapCamera();
}

void PlayerInstance::OnEnabled() { SetMoving(true); }
// SnapCamera does nothing while there is no camera, so one that appears after OnCreated is caught
// here.
void PlayerInstance::OnStarted() { SnapCamera(); }

void PlayerInstance::OnDestroyed() {
  PlayerRegistry::Unregister(this);
  GameEvents::OnLoadSceneComplete.Remove(this, &PlayerInstance::LetMove);
}

void PlayerInstance::LetMove() { SetMoving(true); }
void PlayerInstance::SetMoving(bool moving) {
  if (MovementController) MovementController->SetActiveMovement(moving);
}

}  // namespace game
