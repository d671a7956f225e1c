/*
 * Carries a reward in an arc to the ground, lets it lie, flies it to the character and pays it out
 * once. SetRewardData must come first, since it resets the age, the flags and the course of a
 * pooled drop; OnUpdate then places it by age through PlaceAt. Grant may be called on arrival, on
 * disabling or from outside, and `isOwed_` lets only the first call pay. The derived types decide
 * what is seen and how long it lingers.
 */
#include "enemies/rewards/reward_drop.h"

#include <algorithm>

#include "combat/hits/damage_calculator.h"
#include "config/assets/economy_assets.h"
#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "core/pool_extensions.h"
#include "core/sound_manager.h"
#include "enemies/rewards/reward_drop_manager.h"
#include "engine/base/ease.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/time.h"

COMPONENT(game::RewardEquipmentDrop)
COMPONENT(game::RewardGemScrollDrop)
COMPONENT(game::RewardItemDrop)

namespace game {
namespace {

constexpr float DropSeconds = 0.6f, ClaimSeconds = 0.4f;
constexpr float KnockSeconds = 0.25f;  // its sound begins a little before it meets the ground

Vector3 QuadraticBezier(Vector3 p0, Vector3 p1, Vector3 p2, float t) {
  return p0 * ((1 - t) * (1 - t)) + p1 * (2 * (1 - t) * t) + p2 * (t * t);
}

// Without a character the given place stands in, so a drop still runs its course and is granted.
Vector3 CharacterOr(Vector3 place) {
  const Ref<SceneObject>& character = DamageCalculator::PlayerTransform();
  return character ? character->Position() : place;
}

Vector3 Flat(Vector3 way) { return Vector3{way.x, 0, way.z}.Normalized(); }

}  // namespace

void RewardDrop::SetRewardData(const RewardItem& rewardItem, Vector3 position) {
  constexpr float LaunchHeight = 0.4f, LandingHeight = 0.5f;
  reward_ = rewardItem;
  // A drop used again would otherwise announce the equipment of its last flight when it arrives.
  newItem_.clear();
  isOwed_ = true, hasArrived_ = false, age_ = 0;
  start_ = position + Vector3::Up() * LaunchHeight;
  const Vector3 away = Flat(position - CharacterOr(position));
  landing_ = position + away * Random::Between(1.0f, 2.0f) + Vector3::Up() * LandingHeight;
  // How far the flight to the character swings sideways; the sign picks the side, so that drops
  // from one enemy spread out.
  bend_ = Random::Between(0.3f, 0.6f) * (Random::Value() > 0.5f ? 1.0f : -1.0f);
  Guarded(*this, "showing a reward", [&] { Show(rewardItem); });
  Owner().SetPosition(start_);
}

void RewardDrop::Grant() {
  // The new instance is kept, so that a grant in mid-flight can still be announced on arrival.
  if (std::exchange(isOwed_, false)) newItem_ = RewardDropManager::LootReward(reward_);
}

// The character is looked for anew in every frame: it can't run away from what it earned.
Vector3 RewardDrop::PlaceAt(float age) const {
  if (age < DropSeconds) {
    const Vector3 control = (start_ + landing_) / 2 + Vector3::Up() * 1.2f;
    // OutBack passes 1 before it settles, so the drop shoots a little beyond its landing place
    // along the curve and comes back.
    return QuadraticBezier(start_, control, landing_, Apply(Ease::OutBack, age / DropSeconds));
  }
  // With a wait of 1 it lands at 0.6, sets out at 1.6 and arrives at 2.0. At age 1.8 `flown` is
  // 0.5, which InCubic turns into 0.125: it starts slowly and ends fast.
  const float flown = (age - DropSeconds - _waitBeforeClaim) / ClaimSeconds;
  if (flown <= 0) return landing_;
  const Vector3 target = CharacterOr(landing_) + Vector3::Up();
  const Vector3 side = Cross(Vector3::Up(), (target - landing_).Normalized());
  const Vector3 control = (landing_ + target) / 2 + side * bend_ + Vector3::Up() * 1.5f;
  return QuadraticBezier(landing_, control, target, Apply(Ease::InCubic, std::min(flown, 1.0f)));
}

void RewardDrop::OnUpdate() {
  const float arrival = DropSeconds + _waitBeforeClaim + ClaimSeconds;
  Owner().SetPosition(PlaceAt(age_));
  // The exchange lets this run once, though updates go on while the drop lingers. Grant must come
  // before the test, as it may fill `newItem_`; a drop that is only for show has none and
  // announces nothing.
  if (age_ >= arrival && !std::exchange(hasArrived_, true)) {
    Grant();
    if (!newItem_.empty()) RewardDropManager::TellNewEquipment(reward_.RewardType, newItem_);
    OnArrived();
  }
  if (hasArrived_ && age_ >= arrival + SecondsAfterArrival())
    return PoolExtensions::ReturnToPool(Ref<RewardDrop>(this));
  const float before = std::exchange(age_, age_ + Time::Delta());
  // True only in the frame that crosses the mark, such as from 0.24 to 0.26, so the sound plays
  // once in a flight.
  if (before < KnockSeconds && age_ >= KnockSeconds) SoundManager::Play(AudioClipName::DropItem);
}

// ---- what is seen of them ----

void RewardEquipmentDrop::Show(const RewardItem& rewardItem) {
  const auto& models = Config().RewardEquipmentModelSO;
  const Ref<SceneObject> model = models ? models->GetModelPrefab(rewardItem.ItemId) : nullptr;
  // Without a model it flies unseen and is granted all the same.
  if (!model) return;
  modelInstance_ = PoolExtensions::GetFromPool(model, true);
  modelInstance_->SetParent(_modelRoot, Keep::Local);
  modelInstance_->SetLocalPosition({});
  modelInstance_->SetLocalRotation({});
  modelInstance_->SetLocalScale(Vector3::One() * _modelScale);
}
void RewardEquipmentDrop::OnArrived() { PoolExtensions::ReturnToPool(std::exchange(modelInstance_, nullptr)); }

void RewardGemScrollDrop::Show(const RewardItem& rewardItem) {
  const auto& icons = Config().RewardItemSO;
  const Ref<Sprite> icon = icons ? icons->GetIcon(rewardItem.RewardType, rewardItem.ItemId) : nullptr;
  if (icon && _rewardRenderer) _rewardRenderer->SetSprite(icon);
}

void RewardItemDrop::Show(const RewardItem& rewardItem) {
  bool hasSign = false;
  for (const auto& [types, sign] : _signs) {
    const bool isMeant = std::ranges::count(types, rewardItem.RewardType) > 0;
    // An entry that lists the type counts even when its sign is empty; the plain light is for
    // types that no entry lists.
    hasSign |= isMeant;
    if (sign) sign->SetActive(isMeant);
  }
  if (_plainLight) _plainLight->SetActive(!hasSign);
  // OnArrived put it out at the end of the last flight, so a pooled drop must light it again.
  if (_fireballGO) _fireballGO->SetActive(true);
}
void RewardItemDrop::OnArrived() {
  if (_fireballGO) _fireballGO->SetActive(false);
}

}  // namespace game
