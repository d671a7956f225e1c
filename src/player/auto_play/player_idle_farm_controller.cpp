#include "player/auto_play/player_idle_farm_controller.h"

#include "combat/bonfire_regen_zone.h"
#include "enemies/enemy_base.h"
#include "enemies/enemy_registry.h"
#include "enemies/spawning/enemies_monitor.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/space/nav_agent.h"
#include "player/auto_play/auto_play_manager.h"
#include "player/gameplay_event_manager.h"
#include "player/health/player_health.h"
#include "player/movement/joystick_controller.h"
#include "player/movement/player_character_joystick_controller.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/movement/steering.h"
#include "player/player_instance.h"
#include "player/player_registry.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "player/weapons/targeting/player_targeting_system.h"

COMPONENT(game::PlayerIdleFarmController)

namespace game {
namespace {

constexpr float OutOfReach = 10, OutOfSight = 18;  // of enemies
constexpr float UntilItIsStronger = 600;           // seconds

bool IsPeaceful(Vector3 place, float distance) {
  const auto nearest = EnemyRegistry::GetNearestEnemy(place);
  return !nearest || Distance(nearest->Position(), place) > distance;
}

}  // namespace

void PlayerIdleFarmController::OnCreated() {
  CharacterDriver::OnCreated();
  GameplayEventManager::OnToggleAutoFarmModeTest.Add(this, &PlayerIdleFarmController::HandleAutoPlay);
  if (const auto autoPlay = AutoPlayManager::Instance())
    autoPlay->OnAutoPlayChanged.Add(this, &PlayerIdleFarmController::HandleAutoPlay);
}

// Opponents in the arena are made from the same templates. Where its player starts it anew, it is meant to fight.
void PlayerIdleFarmController::HandleAutoPlay(bool isAutoPlaying, bool targetsBosses) {
  if (player_ != PlayerInstance::Instance()) return;
  avoidsUntil_ = 0;
  OnAutoFarmModeToggled(isAutoPlaying, targetsBosses);
}

bool PlayerIdleFarmController::GivesWay() {
  const bool isSteered = Steering::ByKeys(nullptr) != Vector3{} || JoystickController::IsPointerInputActive() ||
                         PlayerCharacterJoystickController::IsPointerInputActive();
  if (!isSteered) return false;
  if (const auto autoPlay = AutoPlayManager::Instance()) autoPlay->StopAutoPlay("manual_move");
  return true;
}

void PlayerIdleFarmController::Forget() {
  lockedTarget = nullptr, roamingPoint_ = nullptr, refuge_.reset();
  movesOnAt_ = Time::Now() + huntDuration;
}

// ---- choosing ----

bool PlayerIdleFarmController::IsWorthwhile(const Ref<EnemyBase>& enemy) const {
  return enemy && CanBeFought(enemy) && IsWithin(enemy->Position(), searchRadius);
}

void PlayerIdleFarmController::RefreshTarget() {
  if (FindRival()) return Forget();
  if (IsPeaceful(Position(), OutOfSight)) lastPeace_ = Position();
  const bool wasResting = refuge_.has_value();
  refuge_ = NeedsRest() ? FindRefuge() : std::nullopt;
  if (refuge_ && !wasResting) AvoidSuchEnemies();
  if (refuge_) return BreakOff();
  if (MovesOn() || (IsWorthwhile(lockedTarget) && CanReach(lockedTarget->Position()))) return;
  LockNearest();
  if (lockedTarget || roamingPoint_) return;
  roamingPoint_ = FindRoamingPoint(true);
  roamsSince_ = Time::Now();
  if (roamingPoint_) return;
  avoidsUntil_ = 0;  // there is nobody else
  LockNearest();
  if (!lockedTarget && movement_) movement_->ReturnToWays();  // it may stand where none begins
}

// Another hero is only ever met in the arena. From him nobody runs away.
Ref<PlayerInstance> PlayerIdleFarmController::FindRival() const {
  const auto& all = PlayerRegistry::AllPlayers();
  const auto rival = std::ranges::find_if(all, [this](const auto& each) { return each && each != player_; });
  return rival == all.end() ? nullptr : *rival;
}

// Two camps side by side would do for the whole day: each is back when the other has fallen.
bool PlayerIdleFarmController::MovesOn() {
  movesOn_ = movesOn_ && roamingPoint_;
  if (movesOn_ || Time::Now() < movesOnAt_ || lockedTarget) return movesOn_;
  movesOnAt_ = Time::Now() + huntDuration;
  roamsSince_ = Time::Now();
  roamingPoint_ = FindRoamingPoint(false);
  return movesOn_ = roamingPoint_ != nullptr;
}

void PlayerIdleFarmController::LockNearest() {
  ConsiderEnemies();
  const auto nearest = TakeNearest();
  lockedTarget = nearest ? nearest->Get<EnemyBase>() : nullptr;
  if (!lockedTarget) return;
  foeHealth_ = lockedTarget->MaxHealth();
  roamingPoint_ = nullptr;
}

bool PlayerIdleFarmController::IsTooStrong(float enemyHealth) const {
  return Time::Now() < avoidsUntil_ && enemyHealth >= tooMuchHealth_;
}
bool PlayerIdleFarmController::Avoids(const EnemyBase& enemy) const { return IsTooStrong(enemy.MaxHealth()); }

// Else it would come back to the same camp from each rest.
void PlayerIdleFarmController::AvoidSuchEnemies() {
  if (!IsTooStrong(foeHealth_)) tooMuchHealth_ = foeHealth_;
  avoidsUntil_ = Time::Now() + UntilItIsStronger;
}

// Not from an enemy who is worse off. Who has sat down gets up nearly whole.
bool PlayerIdleFarmController::NeedsRest() const {
  constexpr float NearlyWhole = 0.8f;
  const float health = player_->Health ? player_->Health->GetHealthPercentage() : 1;
  if (refuge_) return health < NearlyWhole;
  return health < restHealth && (!lockedTarget || lockedTarget->CurrentHealth() > health * lockedTarget->MaxHealth());
}

// The nearest fire; else back to where it came from. None while enemies are there: then it fights on.
std::optional<Vector3> PlayerIdleFarmController::FindRefuge() {
  std::optional<Vector3> best;
  float shortest = searchRadius;
  const auto consider = [&](Vector3 place) {
    if (!IsPeaceful(place, OutOfReach)) return;
    const float length = LengthOfWay(place).value_or(INFINITY);
    if (length < shortest) shortest = length, best = place;
  };
  for (const Ref<BonfireRegenZone>& fire : BonfireRegenZone::ActiveZones()) consider(fire->WorldPosition());
  if (!best && lastPeace_) consider(*lastPeace_);
  return best;
}

// A boss heals meanwhile, and would win again.
void PlayerIdleFarmController::BreakOff() {
  if (lockedTarget && IsBoss(lockedTarget->EnemyType())) pursuit_.GiveUp(UntilItIsStronger);
  pursuit_.Interrupt();
  lockedTarget = nullptr, roamingPoint_ = nullptr;
}

// The farthest, or any that isn't here.
Ref<SceneObject> PlayerIdleFarmController::FindRoamingPoint(bool farthest) {
  const auto monitor = EnemiesMonitor::Instance();
  const auto* const points = monitor ? monitor->GetRoamingPoints(CurrentBiome()) : nullptr;
  if (!points) return {};
  Ref<SceneObject> found;
  float best = 0;
  for (const Ref<SceneObject>& point : *points) {
    if (!point || IsTooStrong(monitor->GetHealthOfEnemiesAt(point->Position(), CurrentBiome()))) continue;
    const float length = LengthOfWay(point->Position()).value_or(0);
    const float worth = farthest ? length : length > searchRadius ? Random::Value() : 0;
    if (worth > best) best = worth, found = point;
  }
  return found;
}

// ---- leading ----

void PlayerIdleFarmController::Drive() {
  constexpr float Beside = 2;
  if (const auto rival = FindRival()) return Fight(rival->Position());
  if (refuge_) return IsWithin(*refuge_, Beside) ? Stand() : GoTowards(*refuge_);
  if (lockedTarget)
    CheckTarget();
  else if (roamingPoint_)
    CheckRoamingPoint();
  if (!lockedTarget && !roamingPoint_) return Stand();
  Fight((lockedTarget ? lockedTarget->Transform() : roamingPoint_)->Position());
}

void PlayerIdleFarmController::Fight(Vector3 goal) {
  if (!FightsFromHere(goal)) return GoTowards(goal);
  Stand();
  const auto struck = FindStruck();
  Face(struck ? struck->Transform()->Position() : goal);
}

// A fight takes as long as it takes; but whoever stays unhurt can't be reached with this weapon.
void PlayerIdleFarmController::CheckTarget() {
  if (!IsWorthwhile(lockedTarget)) return void(lockedTarget = nullptr);
  const Ref<SceneObject> target = lockedTarget->Transform();
  const bool isInFight = FightsFromHere(target->Position()) && !lockedTarget->IsFullHealth();
  if (!pursuit_.TakesTooLong(target, isInFight, maxTravelTime)) return;
  pursuit_.GiveUp(targetExcludeCooldown);
  lockedTarget = nullptr;
  RefreshTarget();
}

void PlayerIdleFarmController::CheckRoamingPoint() {
  const bool isOver = IsWithin(roamingPoint_->Position(), stopDistance) || Time::Now() - roamsSince_ > maxTravelTime;
  if (!isOver) return;
  roamingPoint_ = nullptr;
  RefreshTarget();
}

// A short blade, or a slope between them, may ask for a few more steps.
bool PlayerIdleFarmController::FightsFromHere(Vector3 enemy) const {
  return IsWithin(enemy, stopDistance) && (WeaponRange() <= 0 || !player_->TargetingSystem || FindStruck());
}

float PlayerIdleFarmController::WeaponRange() const {
  return player_->Loadout ? player_->Loadout->GetCurrentMainWeaponRange() : 0;
}

// The weapon goes for the nearest, whoever the target is.
Ref<IDamageable> PlayerIdleFarmController::FindStruck() const {
  return player_->TargetingSystem ? player_->TargetingSystem->TryGetClosestTarget(WeaponRange()) : nullptr;
}

void PlayerIdleFarmController::GoTowards(Vector3 goal) {
  if (!FollowsWays()) return Go((goal - Position()).Flat());
  RenewDestination(goal);
  if (agent_->IsPathPending()) return;  // it goes on as before
  if (!agent_->HasPath()) {
    roamingPoint_ = nullptr;
    return RefreshTarget();
  }
  const Vector3 way = agent_->DesiredVelocity();
  Go(way != Vector3{} ? way : goal - Position());
}

}  // namespace game
