/*
 * Moves the player character each frame and takes in what others do to it. OnUpdate first rescues
 * it from a fall, then works out gravity, picks a direction, lets the footing lead it out if need
 * be, turns it, and otherwise walks. Walk joins stride, push and fall into one move, so their
 * state is kept between frames in units a second. Speed comes from the MoveSpeed stat by
 * subscription. Staggers, pushes and teleports only change that state or the place; the next
 * frames carry on from there.
 */
#include "player/movement/player_character_pure_movement_controller.h"

#include <algorithm>
#include <array>

#include "combat/stats/character_stats.h"
#include "config/assets/economy_assets.h"
#include "config/config_holder.h"
#include "config/records/combat.h"
#include "core/fight_formulas.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_hurtbox.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/motion/animator.h"
#include "engine/picture/camera.h"
#include "engine/picture/material.h"
#include "engine/space/character_mover.h"
#include "engine/space/queries.h"
#include "player/camera/gameplay_camera.h"
#include "player/gameplay_event_manager.h"
#include "player/movement/player_character_joystick_input_bridge.h"
#include "player/movement/steering.h"
#include "player/player_instance.h"
#include "player/weapons/combo/player_combat_controller.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "player/weapons/targeting/player_targeting_system.h"

COMPONENT(game::PlayerCharacterPureMovementController)

namespace game {
namespace {

// Compared with squared lengths, so a direction must be longer than 0.01 to count.
constexpr float LeastSquare = 0.0001f;  // of a direction that counts
constexpr size_t MostFound = 256;

bool IsDirection(Vector3 direction) { return direction.SquaredLength() > LeastSquare; }

}  // namespace

// ---- its life ----

void PlayerCharacterPureMovementController::OnCreated() {
  if (!ThisPlayer) ThisPlayer = Get<PlayerInstance>();
  if (!characterController) characterController = Get<CharacterMover>();
  if (characterController) {
    characterController->SetBlocksOthers(false);
    characterController->Touched.Add(this, &PlayerCharacterPureMovementController::PushEnemy);
  }
  // Room for as many colliders as one search can find, so that the list need not grow while
  // walking.
  ignoredColliders_.reserve(MostFound);
  if (!ThisPlayer || !ThisPlayer->Stats) return;
  ThisPlayer->Stats->Subscribe(StatType::MoveSpeed, this, &PlayerCharacterPureMovementController::HandleMoveSpeed);
  // Called by hand once, so that the speed fits the stat from the start and not only after its
  // first change.
  HandleMoveSpeed(ThisPlayer->Stats->GetStat(StatType::MoveSpeed));
}

void PlayerCharacterPureMovementController::OnStarted() {
  const auto camera = Camera::Main();
  if (!cameraTransform) cameraTransform = camera ? camera->Owner() : Owner();
  StandStill();  // but whoever leads it already goes on
  BendGrass();
}

void PlayerCharacterPureMovementController::OnDisabled() {
  stride_ = {};
  // These values are shared by all materials and would outlast the character, leaving the grass
  // bent where it last stood.
  Material::SetForAll(looks::GrassInteractor, {});
  Material::SetForAll(looks::GrassBend, {});
}

void PlayerCharacterPureMovementController::OnDestroyed() {
  if (ThisPlayer && ThisPlayer->Stats) ThisPlayer->Stats->UnsubscribeAll(this);
}

void PlayerCharacterPureMovementController::HandleMoveSpeed(float stat) {
  constexpr float UsualSpeed = 5, Slowest = 4, Fastest = 10;
  const CombatGlobalAttribute* const combat = Config().GetCombatGlobalAttribute();
  // Without the config the speed is a flat 5, and nobody is told of it.
  if (!combat) return void(moveSpeed = UsualSpeed);
  const float bonus = InfinityHelper::CalculateBonusSpeed(stat - 1, combat->MoveSpeedK, combat->MoveSpeedC);
  // The limits hold before the multiplier, not after it: a speed held at 10 with a multiplier of
  // 1.2 ends at 12.
  moveSpeed = std::clamp(combat->BaseMoveSpeed + bonus, Slowest, Fastest);
  if (const auto* const bonuses = Config().BonusMultiplierConfigSO.Get(); bonuses && bonuses->MoveSpeedBonus > 0)
    moveSpeed *= bonuses->MoveSpeedBonus;
  // Only another player's character keeps quiet; a controller without a ThisPlayer still reports
  // its speed.
  const bool isRival = ThisPlayer && ThisPlayer != PlayerInstance::Instance();
  if (!isRival) GameplayEventManager::OnPlayerMoveSpeedChanged(moveSpeed);
}

void PlayerCharacterPureMovementController::SetActiveMovement(bool active) {
  UseGravity = active;
  // Its root may ask before this component was created.
  if (const auto mover = characterController ? characterController : Get<CharacterMover>()) mover->SetEnabled(active);
}

// Leaves preferExternalInput as it was, so a character led from outside stands afterwards and does
// not fall back to the keyboard.
void PlayerCharacterPureMovementController::ResetRuntimeMotionState() {
  ResetExternalMoveDirection();
  ResetFacingOverride();
  UnlockFacingDirection();
  StandStill();
}

void PlayerCharacterPureMovementController::StandStill() {
  staggered_ = false;
  stride_ = {};
  verticalVelocity_ = 0;
  pushbackTimeLeft_ = 0;
  // Zero lets the very next frame check for a fall.
  nextFallCheckTime_ = 0;
}

// ---- directions ----

void PlayerCharacterPureMovementController::ApplyExternalMoveDirection(Vector3 moveDirection) {
  preferExternalInput = true;
  externalMoveDirection_ = Steering::Level(moveDirection);
}
void PlayerCharacterPureMovementController::ResetExternalMoveDirection() { externalMoveDirection_ = {}; }
void PlayerCharacterPureMovementController::SetExternalInputPreference(bool value) {
  preferExternalInput = value;
  if (!value) ResetExternalMoveDirection();
}

Vector3 PlayerCharacterPureMovementController::CurrentMoveDirection() const {
  const Vector3 direction = preferExternalInput ? externalMoveDirection_ : KeyboardDirection();
  // With binary movement a push of 0.3 becomes 1, so it walks at full speed. Anything too short to
  // count is left as it is, which also keeps a zero vector from being normalized.
  return useBinaryMoveState && IsDirection(direction) ? direction.Normalized() : direction;
}

Vector3 PlayerCharacterPureMovementController::KeyboardDirection() const {
  return Steering::ByKeys(moveBasedOnCameraDirection ? cameraTransform : nullptr);
}

float PlayerCharacterPureMovementController::CurrentMoveAmount() const {
  if (!characterController || !characterController->IsEnabled()) return 0;
  return std::min(CurrentMoveDirection().Flat().Length(), 1.0f);
}

float PlayerCharacterPureMovementController::StridePace() const {
  // The lesser of what the feet want and what the mover achieves. Against a wall, a stride of 5
  // with a velocity of 0 gives 0; a push while it stands gives 0 as well, as the stride is then
  // zero.
  return characterController ? std::min(stride_.Length(), characterController->Velocity().Flat().Length()) : 0;
}

float PlayerCharacterPureMovementController::StrideWay() const {
  return IsDirection(stride_) ? SignedAngle(Owner().Forward().Flat(), stride_, Vector3::Up()) : 0;
}

void PlayerCharacterPureMovementController::ApplyFacingOverrideDirection(Vector3 direction) {
  facingOverrideDirection_ = Steering::Facing(direction);
}
void PlayerCharacterPureMovementController::LockFacingDirection(Vector3 direction, float haste) {
  lockedFacingDirection_ = Steering::Facing(direction);
  facingHaste_ = haste;
}

// ---- every frame ----

void PlayerCharacterPureMovementController::OnUpdate() {
  // A dead character returns before everything else: it neither falls nor turns here, and a push
  // does not run down.
  if (ThisPlayer && ThisPlayer->IsDead()) return void(stride_ = {});
  // Comes before Fall, because a rescue sets the fall speed to zero and this frame's gravity has
  // to start from there.
  RecoverFromFall();
  Fall();
  const Vector3 direction = staggered_ ? Vector3{} : CurrentMoveDirection();
  // While the footing gives a way out, the character looks along it and Walk is left out, and with
  // it the stride, the push and the fall of that frame.
  const auto wayOut = characterController ? footing_.LeadOut(*characterController, direction, moveSpeed) : std::nullopt;
  TurnTowards(wayOut.value_or(direction));
  if (!wayOut) Walk(direction);
  if (Time::Frame() % 2 == 0 && ThisPlayer && ThisPlayer->IsActive()) BendGrass();
}

void PlayerCharacterPureMovementController::Fall() {
  if (!UseGravity) return void(verticalVelocity_ = 0);
  if (characterController && characterController->IsGrounded() && verticalVelocity_ < 0)
    verticalVelocity_ = groundedVerticalVelocity;
  else
    verticalVelocity_ += gravity * Time::Delta();
}

void PlayerCharacterPureMovementController::TurnTowards(Vector3 direction) {
  if (IsDirection(facingOverrideDirection_)) direction = facingOverrideDirection_;
  const bool isLocked = IsDirection(lockedFacingDirection_);
  // Checked last, so the lock wins over the override. Haste counts for the lock alone: a
  // rotationSpeed of 10 with a haste of 3 turns at 30.
  if (isLocked) direction = lockedFacingDirection_;
  Steering::TurnTowards(Owner(), direction, rotationSpeed * (isLocked ? facingHaste_ : 1) * Time::Delta());
}

void PlayerCharacterPureMovementController::Walk(Vector3 direction) {
  if (!characterController) return;
  const Vector3 wanted = IsDirection(direction) ? direction * moveSpeed : Vector3{};
  // With an acceleration of 10 and a frame of 0.02 s the stride changes by at most 0.2, so
  // reaching 5 from standing takes half a second. The same limit holds for slowing down.
  stride_ = acceleration > 0 ? MoveTowards(stride_, wanted, acceleration * Time::Delta()) : wanted;
  // TakePush also uses up the time of the push, so it may be called only once a frame.
  const Vector3 level = stride_ * Time::Delta() + TakePush();
  const Vector3 down = Vector3::Up() * (verticalVelocity_ * Time::Delta());

  // The colliders are ignored for this one move and given back right after it. Every path between
  // the two calls must reach the second.
  IgnoreWhatItStandsIn(true);
  if (level != Vector3{})
    characterController->Move(level + down);
  else if (StandsOnGround())
    characterController->Move({});
  else if (UseGravity)
    characterController->Move(down);
  IgnoreWhatItStandsIn(false);
}

bool PlayerCharacterPureMovementController::StandsOnGround() const {
  return Space::AnyInSphere(Position(), characterController->Radius() / 2, groundMask, Triggers::Ignored);
}

// What moves and came upon the character does not hold it.
void PlayerCharacterPureMovementController::IgnoreWhatItStandsIn(bool ignored) {
  if (ignored && collisionHotFix) {
    // Being static, it still holds colliders from earlier calls; only the first count entries
    // belong to this one.
    static std::array<Ref<Collider>, MostFound> found;
    const float radius = characterController->Radius();
    const Vector3 foot = Position() - Vector3::Up() * (characterController->Height() - radius);
    const size_t count = Space::OverlapCapsule(foot, Position(), radius, found, checkMoveColliderMask);
    for (const Ref<Collider>& collider : std::span(found).first(count))
      if (!collider->IsStatic()) ignoredColliders_.push_back(collider);
  }
  // The call with false frees exactly what the call with true collected, even if collisionHotFix
  // was switched off in between.
  for (const Ref<Collider>& collider : ignoredColliders_) characterController->SetIgnored(collider, ignored);
  if (!ignored) ignoredColliders_.clear();
}

void PlayerCharacterPureMovementController::BendGrass() const {
  const Vector3 place = grassBenderPivot ? grassBenderPivot->Position() : Position();
  // The fourth number is the switch for the bending: 1 on, 0 off.
  Material::SetForAll(looks::GrassInteractor, {place.x, place.y, place.z, enableGrassBend ? 1.0f : 0.0f});
  Material::SetForAll(looks::GrassBend, {std::max(grassBendRadius, 0.01f), std::max(grassBendStrength, 0.0f)});
}

// ---- put elsewhere ----

void PlayerCharacterPureMovementController::RecoverFromFall() {
  constexpr float ShortestInterval = 0.1f;
  if (!enableFallRecovery || Time::Now() < nextFallCheckTime_) return;
  // The interval never gets shorter than 0.1 s, even if it is set to 0.
  nextFallCheckTime_ = Time::Now() + std::max(fallCheckInterval, ShortestInterval);
  const Vector3 place = Position();
  if (place.y >= respawnBelowY) return;
  verticalVelocity_ = 0;
  pushbackTimeLeft_ = 0;
  // Ground known to the footing comes first. Without any, it is set at respawnY above the same
  // spot: from {3, -12, 4} to {3, 5, 4} with the default height.
  PutAt(footing_.FindGround(place).value_or(Vector3{place.x, respawnY, place.z}), Owner().Rotation());
}

void PlayerCharacterPureMovementController::ReturnToWays() { footing_.GoBack(Position()); }

// Sets the place directly instead of through Move, so nothing between here and there can stop it.
void PlayerCharacterPureMovementController::PutAt(Vector3 position, Quaternion rotation) {
  if (characterController) characterController->SetEnabled(false);
  Owner().SetPlace(position, rotation);
  if (characterController) characterController->SetEnabled(true);
}

void PlayerCharacterPureMovementController::TeleportTo(Vector3 worldPosition) {
  TeleportTo(worldPosition, Owner().Rotation());
}
void PlayerCharacterPureMovementController::TeleportTo(Vector3 worldPosition, Quaternion worldRotation) {
  // The old motion and footing are dropped before the move; weapons, targets and camera follow
  // after it, since they need the new place.
  ResetRuntimeMotionState();
  footing_.Forget();
  PutAt(worldPosition, worldRotation);
  if (ThisPlayer && ThisPlayer->Loadout) ThisPlayer->Loadout->SnapSecondaryWeaponsToPlayer();
  // Else it would strike at who was near it there.
  if (ThisPlayer && ThisPlayer->TargetingSystem) ThisPlayer->TargetingSystem->ForceScanTargets();
  const auto camera = GameplayCamera::Instance();
  if (camera && camera->target == Owner()) camera->SnapToTarget();
}

// ---- pushes ----

void PlayerCharacterPureMovementController::ApplyPushback(Vector3 sourcePosition, float pushForce, float duration) {
  // A negative force is allowed here and pulls towards the source; the overload below ignores it.
  // Only this one levels the direction.
  if (pushForce != 0) BeginPush((Position() - sourcePosition).Flat(), pushForce, duration);
}
void PlayerCharacterPureMovementController::ApplyPushback(float pushForce, float duration, Vector3 direction) {
  if (pushForce > 0) BeginPush(direction, pushForce, duration);
}

void PlayerCharacterPureMovementController::BeginPush(Vector3 direction, float force, float duration) {
  constexpr float Shortest = 0.01f;
  // If the source is on the same spot there is no direction, and it is pushed backwards from where
  // it looks.
  pushbackVelocity_ = (IsDirection(direction) ? direction : -Owner().Forward()).Normalized() * force;
  // The least duration keeps TakePush from dividing by zero.
  pushbackTimeLeft_ = pushbackDuration_ = std::max(duration, Shortest);
}

// How far it is pushed in this frame.
Vector3 PlayerCharacterPureMovementController::TakePush() {
  if (pushbackTimeLeft_ <= 0) return {};
  // Fades evenly from 1 to 0. A force of 6 for 0.5 s starts at 6 units a second, is at 3 halfway,
  // and carries it about 1.5 units in all.
  const float strength = pushbackTimeLeft_ / pushbackDuration_;
  pushbackTimeLeft_ -= Time::Delta();
  return pushbackVelocity_ * (strength * Time::Delta());
}

void PlayerCharacterPureMovementController::ApplyStagger(float duration) { Start(Stagger(duration)); }

// A thumb that lay still meanwhile steers on.
Task<> PlayerCharacterPureMovementController::Stagger(float duration) {
  staggered_ = true;
  ResetExternalMoveDirection();
  if (const auto animator = ThisPlayer ? ThisPlayer->PlayerAnimator() : nullptr) animator->Rebind();
  if (ThisPlayer && ThisPlayer->CombatController) ThisPlayer->CombatController->CompleteCurrentAttack(false);
  // Cut to whole milliseconds: 0.2507 s waits 0.25 s.
  co_await Seconds(Truncate(duration * 1000) / 1000.0);
  staggered_ = false;
  // The reset above emptied only this controller's direction; the bridge still remembers the
  // thumb's, and SteerOn hands it over again.
  if (const auto stick = ThisPlayer ? ThisPlayer->PlayerCharacterJoystickInputBridge : nullptr) stick->SteerOn();
}

// ---- enemies in the way ----

void PlayerCharacterPureMovementController::PushEnemy(const MoverHit& hit) {
  // A staggered character pushes nobody, though the mover may still report touches.
  const auto hurtbox = staggered_ ? nullptr : hit.collider->Get<EnemyHurtbox>();
  const auto enemy = hurtbox ? hurtbox->enemy : nullptr;
  if (enemy && enemy->CanBePushed() && enemy->movementHandler)
    enemy->movementHandler->TryPush(Position(), enemy->MovementPushForce(), enemyPushLockDuration, false);
}

void PlayerCharacterPureMovementController::PushEnemyAroundAway(float radius, float force) {
  std::array<Ref<Collider>, MostFound> found;
  std::vector<Ref<EnemyBase>> pushed;
  const size_t count = Space::OverlapSphere(Position(), radius, found);
  for (const Ref<Collider>& collider : std::span(found).first(count)) {
    const auto hurtbox = collider ? collider->GetInParents<EnemyHurtbox>() : nullptr;
    const auto enemy = hurtbox ? hurtbox->enemy : nullptr;
    // An enemy may be found by several of its colliders; the list sees to it that it is pushed
    // once. Unlike PushEnemy, this does not ask CanBePushed.
    if (!enemy || enemy->IsDead() || !enemy->movementHandler || std::ranges::find(pushed, enemy) != pushed.end())
      continue;
    pushed.push_back(enemy);
    enemy->movementHandler->TryPush(Position(), force, enemyPushLockDuration, true);
  }
}

}  // namespace game
