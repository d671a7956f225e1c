/*
 * Keeps a group of pooled enemies around one spot: it brings the first ones at the start, and each
 * enemy handed back to DespawnEnemy returns to the pool and has a successor brought after
 * respawnSeconds.
 */
#include "devtools/yards/enemy_camp.h"

#include "config/config_holder.h"
#include "core/pool_extensions.h"
#include "enemies/enemy_base.h"
#include "engine/base/random.h"
#include "engine/base/register.h"

COMPONENT(game::EnemyCamp)

namespace game {

void EnemyCamp::OnStarted() {
  for (int i = 0; i < count; ++i) BringOne();
}

void EnemyCamp::BringOne() {
  const auto one = PoolExtensions::GetFromPool<EnemyBase>(enemy, true);
  const Vector2 offset = Random::InsideCircle() * radius;
  // The circle's second coordinate becomes z, so enemies spread over the ground at the camp's own
  // height.
  one->PrepareForSpawn(Ref<EnemyCamp>(this), Position() + Vector3{offset.x, 0, offset.y},
                       Quaternion::Euler(0, Random::Between(0.0f, 360.0f), 0));
  one->InitData(Config().GetConfig(enemyId), {});
}

void EnemyCamp::DespawnEnemy(Ref<EnemyBase> one) {
  PoolExtensions::ReturnToPool(one);
  CallLater(respawnSeconds, &EnemyCamp::BringOne);
}

}  // namespace game
