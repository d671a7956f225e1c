// How a character rides its pet.
#include "collection/pets/pet_controller.h"
#include "collection/pets/pet_movement.h"
#include "engine/motion/animator.h"
#include "engine/screen/input.h"
#include "engine/space/character_mover.h"
#include "engine/space/nav_agent.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/movement/player_enemy_overlap_resolver.h"
#include "player/player_animation_handler.h"
#include "player/player_instance.h"
#include "player/weapons/combo/player_combat_controller.h"

namespace game {

namespace {

constexpr float Fade = 0.15f;  // seconds, from one pose to the next

// False once somebody has put it elsewhere, as gates and portals do.
bool Sits(const PlayerInstance& rider, const SceneObject& saddle) {
  constexpr float Least = 0.5f;
  return Distance(rider.Position(), saddle.Position()) < Least;
}

void SitDown(PlayerInstance& rider, Ref<SceneObject> saddle) {
  if (!saddle) return;
  rider.Owner().SetParent(saddle);  // as large as before, however large the pet is
  rider.Owner().SetPlace(saddle->Position(), saddle->Rotation());
}

Vector3 BesideOf(const SceneObject& pet) {
  constexpr float Aside = 1.5f, Near = 3;
  const Vector3 beside = pet.Position() + pet.Right() * Aside;
  return Navigation::Nearest(beside, Near).value_or(beside);
}

// In the saddle it neither walks nor falls, and nobody pushes it; but it can still be hit, and zones still notice it.
void SetWalking(PlayerInstance& rider, bool walks) {
  if (const auto legs = rider.MovementController) {
    legs->UseGravity = walks;
    legs->SetEnabled(walks);
  }
  if (const auto resolver = rider.Get<PlayerEnemyOverlapResolver>()) resolver->SetEnabled(walks);
  if (rider.CombatController) rider.CombatController->DisableAutoAttackFacing = !walks;
}

// A blow ends in standing: then it sits down again. Nobody falls asleep on the way.
void ShowRiding(const PlayerInstance& rider, const std::string& sitting, bool moves) {
  const auto animator = rider.PlayerAnimator();
  if (animator && !sitting.empty() && animator->IsIn("Move")) animator->CrossFade(sitting, Fade);
  if (rider.AnimationHandler && moves) rider.AnimationHandler->WakeUp();
}

void StepDown(PlayerInstance& rider, const PetController& pet) {
  const bool sits = !pet.saddleSocket || Sits(rider, *pet.saddleSocket);
  rider.Owner().SetParent(nullptr);
  if (sits && rider.MovementController)
    rider.MovementController->TeleportTo(BesideOf(pet.Owner()), pet.Owner().Rotation());
  SetWalking(rider, true);
  if (rider.IsDead()) return;
  rider.ChangeState(PlayerCharacterState::Active);
  if (rider.AnimationHandler) rider.AnimationHandler->WakeUp();
  if (const auto animator = rider.PlayerAnimator(); animator && animator->IsIn(pet.riderSittingAnimationName))
    animator->CrossFade("Move", Fade);
}

}  // namespace

void PetController::Mount(Ref<PlayerInstance> player) {
  if (!isMountable || currentState_ == PetState::Mounted) return;
  returning_.Stop();  // it has been found
  look_.Restore();
  SetPlayerTransform(player->Transform());
  ChangeState(PetState::Mounted);
}

void PetController::Dismount() {
  if (currentState_ == PetState::Mounted) ChangeState(PetState::Idle);
}

void PetController::EnterMountedState() {
  if (const auto rider = PlayerInstance::Instance()) {
    SetWalking(*rider, false);
    SitDown(*rider, saddleSocket);
  }
  if (!movement) return;
  movement->SetMountedMode(true);
  movement->Stop();
}

void PetController::UpdateMountedState() {
  const auto rider = PlayerInstance::Instance();
  if (rider && saddleSocket && !Sits(*rider, *saddleSocket)) return ChangeState(PetState::Idle);
  const bool canSteer = rider && rider->MovementController;
  const Vector3 direction = canSteer ? rider->MovementController->CurrentMoveDirection() : Vector3{};
  if (rider) ShowRiding(*rider, riderSittingAnimationName, direction.SquaredLength() > 0);
  if (!movement) return;
  const auto body = Get<CharacterMover>();
  if (Input::WasPressed("Space") && body && body->IsGrounded()) movement->Jump();
  movement->DirectMove(direction, mountSpeed);
}

void PetController::ExitMountedState() {
  if (movement) movement->SetMountedMode(false);
  if (const auto rider = PlayerInstance::Instance()) StepDown(*rider, *this);
  if (movement) movement->Stop();
}

}  // namespace game
