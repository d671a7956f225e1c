#include "ui/items/reward_effect_manager.h"

#include <vector>

#include "core/pool_extensions.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/base/tween.h"

COMPONENT(game::RewardEffectManager)

namespace game {

constexpr float ScatterRadius = 100, LongestPause = 0.35f;

Task<> RewardEffectManager::PlayExplosionAnimAsync(Ref<RectTransform> original, Vector3 startPos, Vector3 endPos,
                                                   Ref<SceneObject> parentContainer, int count) {
  if (!original || !parentContainer) co_return;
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
  const Vector2 aside = Random::InsideCircle() * (ScatterRadius * scale);
  const TweenHandle scatter = MoveTo(sign, start + Vector3{aside.x, aside.y, 0}, 0.3f, Ease::OutQuad);
  co_await scatter.Ended();
  co_await Seconds(Random::Between(0.0f, LongestPause));
  if (!sign) co_return;
  const TweenHandle flight = MoveTo(sign, end, 0.65f, Ease::InCubic);
  co_await flight.Ended();
  PoolExtensions::ReturnToPool(sign);
}

}  // namespace game
