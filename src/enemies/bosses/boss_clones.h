// Images of a boss that fight beside it. Those that are gone serve again.
//
//   const Ref<BishopClone> clone = clones_.Summon(clonePrefab, *enemyBase, Ref<BossRaidBishopAnimationEvents>(this), place);
#pragma once
#include <algorithm>
#include <vector>

#include "enemies/enemy_base.h"
#include "enemies/spawning/enemy_spawner.h"
#include "engine/content/templates.h"

namespace game {

template <class Clone>  // with its `ThisEnemy`
class BossClones {
 public:
  // As strong as the boss is now, with a share of its health.
  Ref<Clone> Summon(const Ref<Clone>& prefab, const EnemyBase& boss, Ref<IEnemySpawner> spawner, Vector3 place,
                    float healthShare = 1) {
    const auto idle = std::ranges::find_if(clones_, [](const auto& clone) { return !clone->Owner().IsActive(); });
    const Ref<Clone> clone = idle == clones_.end() ? clones_.emplace_back(Instantiate(prefab)) : *idle;
    EnemyData data = *boss.EnemyData();
    for (StatValue& stat : data.BaseStats)
      stat.Value = boss.GetStat(stat.StatType) * (stat.StatType == StatType::MaxHealth ? healthShare : 1);
    clone->ThisEnemy->InitData(&data, {});
    clone->ThisEnemy->PrepareForSpawn(spawner, place, boss.Owner().Rotation());
    return clone;
  }
  int Living() const {
    return static_cast<int>(
        std::ranges::count_if(clones_, [](const auto& clone) { return clone->Owner().IsActive(); }));
  }

  // They die with the boss, and vanish with it.
  void Leave(const EnemyBase& boss) {
    for (const auto& clone : clones_) {
      if (!clone || !clone->Owner().IsActive()) continue;
      if (boss.Owner().IsActive())
        clone->ThisEnemy->Die();
      else
        clone->Owner().SetActive(false);
    }
  }
  void DestroyAll() {
    for (const auto& clone : clones_)
      if (clone) Destroy(Ref<SceneObject>(clone->Owner()));
  }

  auto begin() const { return clones_.begin(); }
  auto end() const { return clones_.end(); }

 private:
  std::vector<Ref<Clone>> clones_;
};

}  // namespace game
