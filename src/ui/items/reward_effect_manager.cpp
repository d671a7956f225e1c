/*
 * Sends pooled signs across the screen in two ways. PlayExplosionAnimAsync scatters several signs
 * around one point, and each pauses for a random time before it goes on to a shared end. PlayAnim,
 * registered for the kind of each configured row, sends a single sign to the counter of its kind.
 * Screens set the counter and canvas of a row through Find, and PlayAnim reads the same row, so a
 * kind flies only once its target has been set.
 */
#include "ui/items/reward_effect_manager.h"

#include <algorithm>
#include <ranges>

#include "core/object_action_manager.h"
#include "core/pool_extensions.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/tween.h"
#include "ui/widgets/raised_canvas.h"

COMPONENT(game::RewardEffectManager)

namespace game {

constexpr float ScatterRadius = 100, LongestPause = 0.35f;

Task<> RewardEffectManager::PlayExplosionAnimAsync(Ref<RectTransform> original, Vector3 startPos, Vector3 endPos,
                                                   Ref<SceneObject> parentContainer, int count) {
  if (!original || !parentContainer) co_return;
  // The scatter is in world units, so it has to follow the size of the container.
  const float scale = parentContainer->Scale().x;
  std::vector<Task<>> flights;
  for (int i = 0; i < count; ++i) {
    const Ref<RectTransform> sign = PoolExtensions::GetFromPool(original, true);
    sign->Owner().SetParent(parentContainer, Keep::Local);
    sign->Owner().MoveToFront();
    flights.push_back(Fly(Ref<SceneObject>(sign->Owner()), startPos, endPos, scale));
  }
  for (Task<>& flight : flights) co_await std::move(flight);
}

Task<> RewardEffectManager::Fly(Ref<SceneObject> sign, Vector3 start, Vector3 end, float scale) {
  sign->SetPosition(start);
  // The random offset is multiplied by 100 times the scale: in a container of scale 0.5 the factor
  // is 50, and the burst keeps its look.
  const Vector2 aside = Random::InsideCircle() * (ScatterRadius * scale);
  const TweenHandle scatter = MoveTo(sign, start + Vector3{aside.x, aside.y, 0}, 0.3f, Ease::OutQuad);
  co_await scatter.Ended();
  co_await Seconds(Random::Between(0.0f, LongestPause));
  // The sign may have gone during the scatter or the pause, so it is tested before a new tween
  // takes hold of it.
  if (!sign) co_return;
  const TweenHandle flight = MoveTo(sign, end, 0.65f, Ease::InCubic);
  co_await flight.Ended();
  PoolExtensions::ReturnToPool(sign);
}

// ---- to the counter of their kind ----

void RewardEffectManager::OnInstanceCreated() {
  for (const RewardFlyEffectData& way : RewardEffectDataList)
    ObjectActionManager<Ref<RectTransform>>::Instance().Append(static_cast<int>(way.RewardType),
                                                               {this, &RewardEffectManager::PlayAnim});
}

RewardFlyEffectData* RewardEffectManager::Find(RewardType rewardType) {
  // Searching from the back makes the last row of a kind win: with rows of kinds A, B, A a search
  // for A gives the third. The pointer leads into the list itself, so the setters change the
  // stored row.
  const auto latest = std::views::reverse(RewardEffectDataList);
  const auto way = std::ranges::find(latest, rewardType, &RewardFlyEffectData::RewardType);
  return way == latest.end() ? nullptr : &*way;
}
void RewardEffectManager::SetEndKey(RewardType rewardType, Ref<RectTransform> endRect) {
  if (RewardFlyEffectData* const way = Find(rewardType)) way->target = endRect;
}
void RewardEffectManager::SetCanvasParent(RewardType rewardType, Ref<Canvas> canvas) {
  if (RewardFlyEffectData* const way = Find(rewardType)) way->canvasParent = canvas;
}

void RewardEffectManager::PlayAnim(int rewardType, Ref<RectTransform> source) {
  const RewardFlyEffectData* const way = Find(static_cast<RewardType>(rewardType));
  // All of this is tested before a sign is taken from the pool, so a call that is turned down
  // leaves nothing to give back.
  if (!way || !source || !way->target || !way->original) return;
  const Ref<SceneObject> sign(PoolExtensions::GetFromPool(way->original, true)->Owner());
  sign->SetParent(Owner(), Keep::Local);
  // The row is passed by value: a setter called during the flight changes the next flight, not
  // this one.
  Start(FlyToCounter(*way, sign, source->WorldCenter()));
}

Task<> RewardEffectManager::FlyToCounter(RewardFlyEffectData way, Ref<SceneObject> sign, Vector3 start) {
  constexpr double Settling = 1;  // the counter is still looked at
  // Lives in the coroutine's frame, so it is held through the flight and also through the wait of
  // one second after it.
  const RaisedCanvas above(way.canvasParent, 900);
  const TweenHandle flight =
      Tween(0.0f, 1.0f, way.duration)
          .With(Ease::InOutCubic)
          .Unscaled()
          .EndsWith(sign)
          .Run([sign, start, end = way.target->WorldCenter(), from = way.scaleStart, to = way.scaleEnd](float part) {
            // The end was read once at the start, so a counter that moves meanwhile is not
            // followed. Place and size share one eased part: at 0.5 the default sizes 1.2 and 1
            // give 1.1.
            sign->SetPosition(Lerp(start, end, part));
            sign->SetLocalScale(Vector3::One() * Lerp(from, to, part));
          });
  co_await flight.Ended();
  PoolExtensions::ReturnToPool(sign);
  co_await RealSeconds(Settling);
}

}  // namespace game
