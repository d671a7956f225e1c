/*
 * Keeps one list of enemies for each run and answers questions by walking through all of it.
 */
#include "enemies/enemy_registry.h"

#include <algorithm>

#include "config/records/enemies.h"
#include "enemies/enemy_base.h"
#include "engine/base/per_run.h"

namespace game {

static PerRun<std::vector<Ref<EnemyBase>>> enemies;

void EnemyRegistry::Register(Ref<EnemyBase> enemy) { enemies->push_back(enemy); }
void EnemyRegistry::Unregister(Ref<EnemyBase> enemy) { std::erase(*enemies, enemy); }

const std::vector<Ref<EnemyBase>>& EnemyRegistry::AllEnemies() { return *enemies; }

// Gives null when no enemy qualifies. Squares are enough for comparing: 3 and 4 along two axes
// make 25, and no root is needed. At equal distance the earlier registered enemy stays.
Ref<EnemyBase> EnemyRegistry::GetNearestEnemy(Vector3 position) {
  Ref<EnemyBase> nearest;
  float least = INFINITY;
  for (const Ref<EnemyBase>& enemy : *enemies) {
    if (enemy->IsDead() || !enemy->IsDamageable() || !enemy->IsBehaviourActive()) continue;
    const float distance = (enemy->Position() - position).SquaredLength();
    if (distance < least) nearest = enemy, least = distance;
  }
  return nearest;
}

// A boss counts only while alive and in Chase or Combat.
bool EnemyRegistry::IsBossHunting() {
  return std::ranges::any_of(*enemies, [](const Ref<EnemyBase>& enemy) {
    const EnemyState state = enemy->GetCurrentState();
    return IsBoss(enemy->EnemyType()) && enemy->IsAlive() &&
           (state == EnemyState::Chase || state == EnemyState::Combat);
  });
}

}  // namespace game
