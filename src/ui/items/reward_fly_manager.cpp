/*
 * Carries rewards, one icon each, to the place where their kind is kept. FlyRewardsAsync staggers
 * the flights, and FlySingleAsync asks Expect for the place, lets a pooled icon fly there and
 * reports to Receive. The bag is the fallback place; a count of the flights towards it decides
 * when it comes up and when it goes. Whoever calls Expect must therefore hand the same target to
 * Receive once the thing has landed.
 */
#include "ui/items/reward_fly_manager.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "core/pool_extensions.h"
#include "core/sound_manager.h"
#include "engine/base/register.h"
#include "engine/base/waiting.h"
#include "ui/items/reward_places.h"
#include "ui/layer_manager.h"
#include "ui/widgets/press_effects.h"

COMPONENT(game::RewardFlyIcon)
COMPONENT(game::RewardFlyManager)

namespace game {

// ---- one of them ----

Task<> RewardFlyIcon::FlyAsync(Vector3 from, Ref<RectTransform> target) {
  SceneObject& icon = Owner();
  icon.SetPosition(from);
  const TweenHandle growth =
      Tween(_spawnScale, 1.0f, _scaleUpDuration).With(_scaleUpEase).Unscaled().EndsWith(this).Run([&icon](float size) {
        icon.SetLocalScale(Vector3::One() * size);
      });
  co_await growth.Ended();
  // Without a target, or when it went while the icon grew, the icon has only grown and the flight
  // is left out.
  if (!target) co_return;
  const Vector3 to = target->WorldCenter();
  // The arc is given in the parent's units: 120 at a scale of 0.5 rises 60 in the world.
  const float height = _arcHeight * icon.Parent()->Scale().y;
  const TweenHandle flight =
      Tween(0.0f, 1.0f, _flyDuration).Unscaled().EndsWith(this).Run([this, &icon, from, to, height](float t) {
        // The sine is 0 at both ends and 1 at t = 0.5, so the arc bends the way but moves neither
        // the start nor the landing. Different eases for x and y bend it further.
        const float arc = std::sin(std::numbers::pi_v<float> * t) * height;
        icon.SetPosition({std::lerp(from.x, to.x, Apply(_easeX, t)), std::lerp(from.y, to.y, Apply(_easeY, t)) + arc,
                          std::lerp(from.z, to.z, t)});
      });
  co_await flight.Ended();
}

// ---- all of them ----

Task<> RewardFlyManager::FlyRewardsAsync(std::vector<RewardFlight> flights) {
  // Taken before the first wait and given to each of them, as the loop goes on to use members of
  // this object.
  const CancelToken end = EndOf(*this);
  for (const RewardFlight& flight : flights) {
    if (flight.Reward.RewardType == RewardType::None) continue;
    Start(FlySingleAsync(flight));
    // The last flight is known by its address, so nothing is waited for after it: three flights at
    // 0.08 seconds take 0.16 to leave.
    if (&flight != &flights.back()) co_await RealSeconds(_staggerDelay, end);
  }
}

Task<> RewardFlyManager::FlySingleAsync(RewardFlight flight) {
  if (flight.Reward.RewardType == RewardType::None) co_return;
  const Ref<RewardFlyManager> self(this);
  // Asked once and kept for Receive. Screens may open or close during the flight, and a second
  // question could give another place and upset the count of the bag.
  const Ref<RectTransform> target = Expect(flight.Reward.RewardType);
  const Ref<RewardFlyIcon> icon = PoolExtensions::GetFromPool(_iconTemplate, true);
  icon->Owner().SetParent(Owner(), Keep::Local);
  icon->SetReward(flight.Reward);
  co_await icon->FlyAsync(flight.From, target);
  PoolExtensions::ReturnToPool(icon);
  if (self) Receive(target);
}

// ---- where they are kept ----

Ref<RectTransform> RewardFlyManager::GetTarget(RewardType rewardType) const {
  const auto layers = LayerManager::Instance();
  if (!layers) return bag;
  // A layer that counts for the top bar hides the HUD's places: then only the top bar can offer
  // one, and otherwise the bag takes the reward.
  const bool isWorldSeen = !layers->GetLastLayerForTopbar();
  for (const LayerType type : {LayerType::Topbar, LayerType::HUD}) {
    const Ref<LayerBase> screen = layers->GetLayer(type);
    const Ref<IRewardPlaces> places = screen ? screen->Get<IRewardPlaces>() : nullptr;
    const Ref<RectTransform> place = places ? places->PlaceOf(rewardType) : nullptr;
    if (place && place->Owner().IsActiveInScene() && (isWorldSeen || type == LayerType::Topbar)) return place;
  }
  return bag;
}

Ref<RectTransform> RewardFlyManager::Expect(RewardType rewardType) {
  const Ref<RectTransform> target = GetTarget(rewardType);
  // The old count is compared, so only the first of several overlapping flights brings the bag up.
  // Flights to other places do not touch the count.
  if (target && target == bag && flightsToBag_++ == 0) ShowBag(true);
  return target;
}
void RewardFlyManager::Receive(const Ref<RectTransform>& target) {
  SoundManager::Play(landing);
  if (!target) return;
  BumpTarget(Ref<SceneObject>(target->Owner()));
  // The counterpart of Expect: with three flights to the bag the count goes 3, 2, 1, 0, and only
  // the last landing sends it away.
  if (target == bag && --flightsToBag_ == 0) ShowBag(false);
}

// What is touched, or hit again before it has settled, goes back to its own size all the same.
void RewardFlyManager::BumpTarget(const Ref<SceneObject>& target) {
  constexpr float Jolt = 1.15f, Settling = 0.15f;
  // Comes before the size is read below, or a pressed button would have its pressed size taken for
  // its own.
  if (const auto touched = target->Get<ButtonScale>()) touched->ResetScale();
  std::erase_if(bumps_, [&](const Bump& bump) { return !bump.motion.IsActive() && bump.target != target; });
  auto bump = std::ranges::find(bumps_, target, &Bump::target);
  if (bump == bumps_.end()) bump = bumps_.insert(bump, {target, target->LocalScale(), {}});
  // The size is read only while nothing moves it. Read in the middle of a jolt, say at 1.1 instead
  // of 1, it would make the next jolt start at 1.265 and leave the target too large.
  if (!bump->motion.IsActive()) bump->rest = target->LocalScale();
  bump->motion.Cancel();
  bump->motion = Tween(bump->rest * Jolt, bump->rest, Settling)
                     .With(Ease::OutBack)
                     .Unscaled()
                     .EndsWith(target)
                     .Run([object = target.Get()](Vector3 scale) { object->SetLocalScale(scale); });
}

void RewardFlyManager::ShowBag(bool shown) {
  constexpr float Coming = 0.2f, Staying = 0.35f;
  // A bag that is about to leave is stopped here when a new flight needs it, and it grows again
  // from whatever size it has.
  bagMotion_.Cancel();
  bag->Owner().Parent()->SetActive(true);
  const Ref<SceneObject> holder = bag->Owner().Parent();
  bagMotion_ = Tween(holder->LocalScale(), Vector3::One() * (shown ? 1.0f : 0.0f), Coming)
                   .With(shown ? Ease::OutBack : Ease::InBack)
                   .After(shown ? 0 : Staying)
                   .Unscaled()
                   .EndsWith(holder)
                   .OnEnd([holder, shown] { holder->SetActive(shown); })
                   .Run([object = holder.Get()](Vector3 scale) { object->SetLocalScale(scale); });
}

}  // namespace game
