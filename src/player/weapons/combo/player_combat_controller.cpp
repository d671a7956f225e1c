/*
 * Plays one attack of the main weapon at a time, from Begin to CompleteCurrentAttack or
 * ResetCombatRuntimeState, both of which go through Forget. Begin picks a target, the attack of
 * the chain's current step and a setup, then sets off the clip; from there the clip's events drive
 * effects, hitboxes and payloads. Hits come back through OnHit, which sorts them by layer and lets
 * a target be struck once for each opening of the hitboxes. The chain times the next blow, while
 * OnUpdate keeps the character facing its target during an attack and, on guard, after it.
 */
#include "player/weapons/combo/player_combat_controller.h"

#include <algorithm>
#include <cmath>

#include "combat/hits/attack_vfx.h"
#include "combat/hits/combat_shared_attributes.h"
#include "combat/records/weapon_runtime_data.h"
#include "combat/stats/character_stats.h"
#include "engine/base/numbers.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/motion/animator.h"
#include "engine/space/collider.h"
#include "player/effects/player_attack_range_visualizer.h"
#include "player/gameplay_event_manager.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_animation_handler.h"
#include "player/player_instance.h"
#include "player/weapons/auto_attack/player_auto_attack_controller.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "player/weapons/player_blow.h"
#include "player/weapons/player_hitbox.h"
#include "player/weapons/player_weapon_instance.h"
#include "player/weapons/targeting/player_targeting_system.h"
#include "world/cuttable_object.h"

COMPONENT(game::PlayerCombatController)

namespace game {
namespace {

// Stands for a missing setup, so that setup_ can be followed without a null check.
const PlayerAttackTriggers NoSetup{.rotationMode = AttackRotationMode::NoLock};

AttackRotationMode ModeOf(const PlayerAttackTriggers& setup) {
  // UseLegacy leaves the choice to the flag below: locked on the target, or not locked at all.
  if (setup.rotationMode != AttackRotationMode::UseLegacy) return setup.rotationMode;
  return setup.lockRotationDuringAttack ? AttackRotationMode::LockTargetRotation : AttackRotationMode::NoLock;
}

template <class Effects>
void Play(const Effects& effects) {
  for (const auto& effect : effects)
    if (effect) effect->Play();
}
template <class Effects>
void Stop(const Effects& effects) {
  for (const auto& effect : effects)
    if (effect) effect->Stop();
}

void Close(const PlayerAttackTriggers& setup) {
  for (const Ref<PlayerHitbox>& hitbox : setup.hitboxes)
    if (hitbox) hitbox->Deactivate();
}

}  // namespace

// ---- its life ----

void PlayerCombatController::OnCreated() {
  if (!ThisPlayer) ThisPlayer = Get<PlayerInstance>();
  // Has to be set before the first Forget, which reads it; a change of loadout leads there.
  setup_ = &NoSetup;
  if (ThisPlayer && ThisPlayer->Loadout)
    ThisPlayer->Loadout->LoadoutChanged.Add(this, &PlayerCombatController::TakeUpWeapon);
  GameplayEventManager::OnPlayerDeath.Add(this, &PlayerCombatController::OnPlayerDeath);
}

void PlayerCombatController::OnDestroyed() {
  GameplayEventManager::OnPlayerDeath.Remove(this, &PlayerCombatController::OnPlayerDeath);
}

void PlayerCombatController::OnPlayerDeath(Ref<PlayerInstance> player) {
  if (player == ThisPlayer) ResetCombatRuntimeState();
}

void PlayerCombatController::OnUpdate() {
  chain_.Advance(Time::Delta());
  if (isPerformingAttack_) return Face();
  if (isOnGuard_) Watch();
}

// ---- the weapon ----

std::shared_ptr<WeaponRuntimeData> PlayerCombatController::MainWeapon() const {
  const auto weapon = ThisPlayer && ThisPlayer->Loadout ? ThisPlayer->Loadout->CurrentMainWeapon : nullptr;
  return weapon ? weapon->RuntimeData : nullptr;
}

void PlayerCombatController::TakeUpWeapon() {
  constexpr float LeastWindow = 0.35f;
  const auto weapon = MainWeapon();
  const int steps = weapon ? weapon->GetMaxAttackIndex(WeaponMountMode::MainEquipped) : 0;
  chain_.Forge(steps);
  Forget();
  comboStepDelay = weapon ? weapon->GetAttackRate() : 0;
  if (steps == 0) return;
  // Delay and window both run from the end of a blow: a rate of 0.5 gives a window of 0.85, which
  // leaves 0.35 seconds to go on in the chain after the wait.
  comboWindow = LeastWindow + std::max(comboStepDelay, 0.0f);

  const auto trigger = [&](int step, bool isSkill) {
    return CombatSharedAttributes::GetAnimationTriggerForWeapon(weapon->Config->WeaponType, step, isSkill);
  };
  stepTriggers_.clear();
  for (int step = 0; step < steps; ++step) stepTriggers_.emplace_back(trigger(step, false));
  skillTrigger_ = trigger(0, true);
}

float PlayerCombatController::AttackSpeed() const {
  return ThisPlayer && ThisPlayer->Stats ? ThisPlayer->Stats->GetStat(StatType::AttackSpeed) : 1;
}

float PlayerCombatController::AttackInterval() const {
  constexpr float LeastSpeed = 1.25f;
  // Forget leaves attack_ in place, so this goes by the attack begun last and is 0 before the
  // first. A cooldown of 1 gives 0.8 at speed 1, since speed counts as at least 1.25.
  return attack_ ? attack_->Cooldown / std::max(AttackSpeed(), LeastSpeed) : 0;
}

// ---- an attack begins ----

bool PlayerCombatController::CanBeginAttack() const { return !isPerformingAttack_ && chain_.IsReady(AttackInterval()); }

bool PlayerCombatController::IsCurrentMainComboAttack(const std::shared_ptr<AutoAttackDefinition>& attack) const {
  const auto weapon = MainWeapon();
  // Compares pointers, not contents: the schedule has to hold the weapon's own definition object.
  return attack && weapon && attack == weapon->GetAttackDefinition(WeaponMountMode::MainEquipped, chain_.Step());
}

bool PlayerCombatController::TryBeginManualAttack() { return Begin(nullptr, nullptr, nullptr); }
bool PlayerCombatController::TryBeginAutoAttack(const Entry& entry) { return Begin(entry, nullptr, nullptr); }

bool PlayerCombatController::TryBeginAutoAttackForRuntimeAttack(const std::shared_ptr<AutoAttackDefinition>& attack,
                                                                WeaponRuntimeGroup group) {
  // For other groups true means just that there is an attack; nothing begins here.
  if (!attack || group != WeaponRuntimeGroup::MainWeapon) return attack != nullptr;
  // Begin refuses while an attack is under way, so for one that needs no animation the current
  // attack is dropped first, if the chain's waits are over.
  if (!attack->RequiresAnimation && isPerformingAttack_ && chain_.IsReady(AttackInterval())) Forget();
  return Begin(nullptr, nullptr, nullptr);
}

bool PlayerCombatController::TryBeginAnimatedRuntimeAttack(const Entry& entry, const Ref<IDamageable>& target) {
  const bool isGesture =
      entry && entry->Attack && entry->Attack->RequiresAnimation && entry->Group == WeaponRuntimeGroup::MainWeapon;
  // Passing the entry twice makes it the animated one as well, whose payload LetGoOfPayload
  // releases at the hit event.
  if (!isGesture || !Begin(entry, entry, target)) return false;
  if (const auto& schedule = ThisPlayer->AutoAttackController) schedule->NotifyWeaponAttackStartTriggered(entry);
  return true;
}

bool PlayerCombatController::Begin(const Entry& entry, const Entry& animated, const Ref<IDamageable>& wanted) {
  const auto animation = ThisPlayer ? ThisPlayer->AnimationHandler : nullptr;
  if (!CanBeginAttack() || (animation && !animation->AnimatorReady)) return false;
  const Ref<IDamageable> target = TargetOr(wanted);
  if (!target) return false;

  isPerformingAttack_ = true;
  entry_ = entry, animated_ = animated, target_ = target;
  // MainWeapon() is there because a ready chain has steps, and TakeUpWeapon forges steps for a
  // weapon alone. FindSetup below reads animated_ and the chain's step, so both must be in place
  // by then.
  attack_ = MainWeapon()->GetAttackDefinition(WeaponMountMode::MainEquipped, chain_.Step());
  setup_ = &FindSetup();
  // Scales the blows to the attack's reach: a range of 3 with a blowsReach of 2 gives 1.5.
  if (blows && CombatSharedAttributes::IsMeleeAttack(PlayedAttack()))
    blows->SetLocalScale(Vector3::One() * (PlayedAttack().Range / blowsReach));
  // Settles what follows but leaves Step() at this blow, so PlayClip still finds its trigger.
  if (!PlaysSkill()) chain_.Begin();
  PlayClip();
  facing_.Begin(ModeOf(*setup_), Owner(), NearestPartOf(target, Owner()), AttackSpeed());
  Face();
  if (const auto& circle = ThisPlayer->AttackRangeVisualizer) circle->NotifyAttackActivity();
  return true;
}

const PlayerAttackTriggers& PlayerCombatController::FindSetup() const {
  const auto found = PlaysSkill() ? std::ranges::find(allSkillSetups, animated_->Attack->WeaponAttackType,
                                                      &PlayerAttackTriggers::attackType)
                                  : std::ranges::find(allBlows, NameOfStep(), &PlayerAttackTriggers::name);
  return found != (PlaysSkill() ? allSkillSetups : allBlows).end() ? *found : NoSetup;
}

// Empty when its kind of weapon has no blows of its own.
std::string_view PlayerCombatController::NameOfStep() const {
  const auto combo = std::ranges::find(combos, MainWeapon()->Config->WeaponType, &WeaponCombo::WeaponType);
  const auto step = static_cast<size_t>(chain_.Step());
  return combo != combos.end() && step < combo->Blows.size() ? combo->Blows[step] : std::string_view();
}

// Triggers that were called and not yet used would play later.
void PlayerCombatController::PlayClip() const {
  const auto animator = ThisPlayer->PlayerAnimator();
  if (!animator) return;
  for (const AnimatorParameter step : stepTriggers_) animator->ResetTrigger(step);
  animator->ResetTrigger(skillTrigger_);
  animator->SetTrigger(PlaysSkill() ? skillTrigger_ : stepTriggers_[static_cast<size_t>(chain_.Step())]);
}

// ---- an attack ends ----

void PlayerCombatController::CompleteCurrentAttack(bool allowComboCooldown) {
  if (!isPerformingAttack_) return;
  // At speed 2 a delay of 0.6 becomes 0.3, while the window stays as it is, so a quick fighter
  // gets more time to go on.
  chain_.End(allowComboCooldown, {.rest = DivideOrZero(comboCooldownAfterFullChain, AttackSpeed()),
                                  .delay = comboStepDelay / std::max(AttackSpeed(), 1.0f),
                                  .window = std::max(comboWindow, 0.0f)});
  Forget();
  // Must follow Forget, which clears it; from here Watch looks after the facing until the next
  // attack.
  isOnGuard_ = true;
}

void PlayerCombatController::ResetCombatRuntimeState() {
  // Unlike after a completed attack, no end is recorded and no wait is left; the chain is back at
  // its first blow.
  chain_.Reset();
  Forget();
}

void PlayerCombatController::DeativeAllHitboxes() { std::ranges::for_each(allBlows, Close); }

void PlayerCombatController::Forget() {
  Close(*setup_);
  heldUntil_ = 0;
  isPerformingAttack_ = isLetGo_ = isOnGuard_ = false;
  entry_ = animated_ = nullptr;
  target_ = nullptr;
  struck_.Clear();
  if (!ThisPlayer) return;
  facing_.End(ThisPlayer->MovementController);
  if (ThisPlayer->Loadout) ThisPlayer->Loadout->SetCurrentMainWeaponRenderer(true);  // it may have been thrown
}

// ---- whom it strikes, and where it looks ----

Ref<IDamageable> PlayerCombatController::TargetOr(const Ref<IDamageable>& wanted) const {
  // A target is kept for as long as it can be struck, even if another comes nearer.
  if (CanBeStruck(wanted)) return wanted;
  return ThisPlayer && ThisPlayer->TargetingSystem ? ThisPlayer->TargetingSystem->TryGetClosestTarget(INFINITY)
                                                   : nullptr;
}

void PlayerCombatController::Face() {
  const auto movement = ThisPlayer->MovementController;
  if (!movement) return;
  if (DisableAutoAttackFacing) return movement->ResetFacingOverride();
  // May choose a new target in the middle of an attack. A facing lock doesn't go along with it:
  // the followed target changes through UpdateLockedFacingTarget.
  target_ = TargetOr(target_);
  facing_.Apply(Owner(), NearestPartOf(target_, Owner()), movement);
}

// Whom the next blow will meet, or nearly: who follows is soon in reach again. Else it looks where it goes.
void PlayerCombatController::Watch() {
  constexpr float Beyond = 1;
  const auto weapon = MainWeapon();
  const auto next = weapon ? weapon->GetAttackDefinition(WeaponMountMode::MainEquipped, chain_.Step()) : nullptr;
  const auto& targeting = ThisPlayer->TargetingSystem;
  const auto target =
      next && targeting && !DisableAutoAttackFacing ? targeting->TryGetClosestTarget(next->Range + Beyond) : nullptr;
  // Guard ends in the first frame without a target. Apply then gets null and, as Forget has ended
  // any lock, resets the facing override.
  isOnGuard_ = target != nullptr;
  facing_.Apply(Owner(), NearestPartOf(target, Owner()), ThisPlayer->MovementController);
}

void PlayerCombatController::UpdateLockedFacingTarget(const Ref<SceneObject>& target) {
  facing_.Retarget(Owner(), target, ThisPlayer->MovementController);
}

// ---- events of its clips ----

void PlayerCombatController::OnAttackStartEvent() {
  if (isPerformingAttack_) Play(setup_->startEffects);
}

void PlayerCombatController::OnAttackHitEvent() {
  // The order matters, because LetGoOfPayload acts as it is asked. Once the payload is away the
  // rest is skipped, as the schedule has told of it itself; a melee attack has none and goes on to
  // the hitboxes.
  if (!isPerformingAttack_ || LetGoOfPayload() || !CombatSharedAttributes::IsMeleeAttack(PlayedAttack())) return;
  Play(setup_->hitEffects);
  OnCurrentMeleeAttackCheckHitbox();
  if (const auto& schedule = ThisPlayer->AutoAttackController) schedule->NotifyWeaponAttackExecuteTriggered(entry_);
}

bool PlayerCombatController::LetGoOfPayload() {
  const auto& schedule = ThisPlayer->AutoAttackController;
  if (!animated_ || isLetGo_ || !schedule) return false;
  // A clip with several hit events releases one payload; a failed release leaves isLetGo_ false,
  // so the next event may try again.
  return isLetGo_ = schedule->TryExecuteRuntimeAttackPayload(animated_, TargetOr(target_));
}

void PlayerCombatController::OnCurrentMeleeAttackCheckHitbox() {
  if (!isPerformingAttack_) return;
  // Each opening starts a new count, so a clip that opens its hitboxes twice can strike the same
  // target twice.
  struck_.Clear();
  for (const Ref<PlayerHitbox>& hitbox : setup_->hitboxes) {
    if (!hitbox) continue;
    hitbox->SetOwner(ThisPlayer);
    hitbox->Activate({this, &PlayerCombatController::OnHit});
  }
}

void PlayerCombatController::OnCurrentMeleeAttackStopCheckHitbox() { Close(*setup_); }

void PlayerCombatController::OnAttackEndEvent() {
  if (!isPerformingAttack_) return;
  Stop(setup_->hitEffects);
  Stop(setup_->startEffects);
  Play(setup_->endEffects);
  CompleteCurrentAttack(chain_.IsOver());
}

// ---- hits ----

void PlayerCombatController::OnHit(Ref<Collider> touched, Vector3 where, Hitbox&) {
  if (!isPerformingAttack_) return;
  const int layer = touched->Owner().Layer();
  // Cuttable things are cut on every touch and don't count as struck, so they don't take the place
  // of the first hit.
  if (cuttableLayers.Has(layer)) {
    if (const auto cuttable = touched->Get<CuttableObject>()) cuttable->Cut();
    return;
  }
  if (!hittableLayers.Has(layer)) return;
  const CachedDamageTarget target = CombatSharedAttributes::TryResolveDamageTarget(touched);
  // Two colliders that lead to the same target give one blow in an opening, as its identity is
  // already in the list for the second.
  if (target.IsResolved && struck_.Add(target.Target.GetIdentity())) Strike(target, where);
}

void PlayerCombatController::Strike(const CachedDamageTarget& target, Vector3 where) {
  const AutoAttackDefinition& attack = PlayedAttack();
  // Asked before the blow lands: should landing end the attack, Forget would empty the list.
  const bool isFirst = struck_.Count() == 1;
  const PlayerBlow blow{.attacker = ThisPlayer,
                        .payload = CombatSharedAttributes::GeneratePlayerAttackPayload(
                            ThisPlayer->Stats, MainWeapon().get(), PlaysSkill()),
                        .from = Position(),
                        .knockBackForce = attack.CauseKnockBack ? attack.KnockBackForce : 0,
                        .weapon = ThisPlayer->Loadout->CurrentMainWeapon->Instance,
                        .attackType = attack.WeaponAttackType};
  const DamageResult result = blow.Land(target, where);
  // Of those struck in one opening the first alone holds the blade, and only if it was hurt. A
  // bladeHold of 0.1 becomes 0.05 at speed 2, and stays 0.1 below speed 1.
  if (result.FinalDamage > 0 && isFirst && isPerformingAttack_)
    heldUntil_ = Time::Now() + bladeHold / std::max(AttackSpeed(), 1.0f);
}

bool PlayerCombatController::IsBladeHeld() const { return Time::Now() < heldUntil_; }

}  // namespace game
