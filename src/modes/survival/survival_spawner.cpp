/*
 * Spawns survival enemies in waves until its token is cancelled. Each round waits, draws a kind by
 * chance, picks ids from those unlocked for it and places them around the hero. An enemy gets the
 * growth that the mode reports at the moment of its spawn.
 */
#include "modes/survival/survival_spawner.h"

#include <algorithm>
#include <map>

#include "combat/buffs/buff_kinds.h"
#include "combat/buffs/character_buffs.h"
#include "config/assets/survival_config.h"
#include "config/config_holder.h"
#include "config/records/skills.h"
#include "enemies/enemy_base.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "engine/space/navigation.h"
#include "modes/survival/survival_mode.h"
#include "player/player_instance.h"
#include "playerdata/data_manager_progress.h"

COMPONENT(game::SurvivalSpawner)

namespace game {

// Of a place beyond the edge, the nearest ground may be where the hero stands: then it is one on his other side.
static Vector3 SomewhereAround(Vector3 hero, float nearest, float farthest) {
  constexpr float Reach = 25;
  const Quaternion turn = Quaternion::Euler(0, Random::Between(0.0f, 360.0f), 0);
  const Vector3 way = turn * Vector3::Forward() * Random::Between(nearest, farthest);
  const Vector3 place = Navigation::Nearest(hero + way, Reach).value_or(hero + way);
  // With nearest 10, a point 18 away may lie off the map and be moved to ground 6 from the hero.
  // Then the opposite point is tried, and the first place is kept if no ground is found there.
  return Distance(place, hero) < nearest ? Navigation::Nearest(hero - way, Reach).value_or(place) : place;
}

void SurvivalSpawner::StartContinuousSpawning() {
  MeasureHero(Config().SurvivalConfig->Match);
  // StopAllSpawning cancels through the same running_, which is how the loop is ended from
  // outside.
  Start(KeepSpawning(running_.Renew()));
}

Task<> SurvivalSpawner::KeepSpawning(CancelToken run) {
  // This reference is held across every wait, so the config must stay loaded while the loop runs.
  const SurvivalConfig& rules = *Config().SurvivalConfig;
  std::map<EnemyType, std::vector<int>> unlocked;  // for the whole run
  for (const EnemyType kind : {EnemyType::Normal, EnemyType::Elite, EnemyType::Boss})
    unlocked[kind] = rules.GetUnlockedEnemyIds(kind, DataManager::GetCurrentLevel());
  // The loop has no exit of its own; it ends when one of its waits is cancelled through the token.
  while (true) {
    co_await Seconds(rules.SpawnInterval, run);
    const EnemyType kind = rules.RarityAt(Random::Between(0.0f, 100.0f));
    const std::vector<int>& ids = unlocked[kind];
    const RaritySpawnSetting& setting = rules.SettingOf(kind);
    // With no unlocked ids the count is 0, so Pick is not called on an empty list.
    int count = ids.empty() ? 0 : Random::Between(setting.MinCount, setting.MaxCount);
    // Bosses ignore the limit. With a limit of 30 and 29 alive, a wave of 3 normal enemies stops
    // once 30 are counted, and the rest are dropped, not saved for later.
    for (; count > 0 && (IsBoss(kind) || AliveEnemyCount() < rules.MaxActiveEnemies); --count) {
      SpawnEnemy(std::max(Random::Pick(ids), 1));
      co_await NextPicture(run);  // none has to make more than one
    }
  }
}

void SurvivalSpawner::SpawnEnemy(int enemyId) {
  constexpr float ForGood = -1;
  const auto hero = PlayerInstance::Instance();
  // Without a hero there is no place to measure from, and nothing is spawned.
  const auto enemy =
      hero ? Spawn(enemyId, SomewhereAround(hero->Position(), minSpawnRadius, maxSpawnRadius), {}) : nullptr;
  const std::vector<SkillModifierData>& growth = SurvivalMode::Instance()->GetCurrentScalingModifiers();
  // Before the first scaling period has passed the list is empty, and the enemy gets no buff.
  if (enemy && !growth.empty() && enemy->characterBuffs)
    enemy->characterBuffs->Apply<ConfigurableStatModifierBuff>(ForGood, [&](auto& buff) { buff.Configure(growth); });
}

}  // namespace game
