#include "player/weapons/floating/attachment_follower.h"

#include <cmath>

#include "combat/hits/combat_shared_attributes.h"
#include "engine/base/register.h"
#include "engine/base/time.h"
#include "engine/motion/animator.h"
#include "player/player_instance.h"
#include "player/weapons/auto_attack/player_auto_attack_controller.h"
#include "player/weapons/player_weapon_instance.h"
#include "player/weapons/projectiles/projectile_volleys.h"

COMPONENT(game::AttachmentFollower)

namespace game {

void AttachmentFollower::OnCreated() {
  if (!animator) animator = GetInChildren<Animator>(Search::WithInactive);
}

void AttachmentFollower::SnapToFollowTarget() {
  if (followTarget_) Owner().SetPlace(followTarget_->Position(), followTarget_->Rotation());
}

void AttachmentFollower::OnLateUpdate() {
  if (!followTarget_) return;
  const auto part = [](float sharpness) { return 1 - std::exp(-sharpness * Time::Delta()); };
  Owner().SetPosition(Lerp(Position(), followTarget_->Position(), part(followSharpness)));
  Owner().SetRotation(Slerp(Owner().Rotation(), followTarget_->Rotation(), part(rotationSharpness)));
}

void AttachmentFollower::SetEnable(bool enable) {
  SetEnabled(enable);
  SetAnimatorEnabled(enable);
}

void AttachmentFollower::SetAnimatorEnabled(bool enabled) {
  if (animator) animator->SetEnabled(enabled);
}

bool AttachmentFollower::TriggerRemoteSkillAnimation(bool) {
  if (animator) animator->SetTrigger(PlayerAnimationHash::MeleeRemoteSkill);
  return true;
}

bool AttachmentFollower::TryAttackTarget(const Ref<IDamageable>& target, const Entry& entry) {
  const auto shooter = entry->WeaponInstance->OwnerPlayer;
  const float away = followTarget_ ? Distance(followTarget_->Position(), shooter->Position()) : 0;
  const ProjectileVolleys volleys{
      .shooter = shooter, .entry = entry, .muzzle = entry->WeaponInstance->FirePoint(0), .extraRange = away};
  if (!volleys.Fire(*this, target)) return false;
  if (animator && !entry->IsSkill) animator->SetTrigger(PlayerAnimationHash::MeleeRemoteAttack);
  shooter->AutoAttackController->NotifyWeaponAttackStartTriggered(entry);
  shooter->AutoAttackController->NotifyWeaponAttackExecuteTriggered(entry);
  return true;
}

}  // namespace game
