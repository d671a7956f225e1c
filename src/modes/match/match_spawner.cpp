/*
 * Brings enemies from the pool into a mode, with health and attack fitted to the hero, and gives
 * them back. MeasureHero sets the factors that each later Spawn multiplies in, so it belongs
 * before the first one. enemies_ lists who is out; each way back to the pool takes an enemy off it
 * first, so none is returned twice.
 */
#include "modes/match/match_spawner.h"

#include <algorithm>
#include <utility>

#include "combat/hits/damage_calculator.h"
#include "config/assets/hero_match.h"
#include "config/assets/world_assets.h"
#include "config/config_holder.h"
#include "core/pool_extensions.h"
#include "enemies/enemy_base.h"
#include "modes/game_mode_manager.h"
#include "modes/match/spawn_point_manager.h"
#include "player/health/player_health.h"
#include "player/player_instance.h"

namespace game {

constexpr int OfNoMap = -1;

static Ref<EnemyBase> TemplateOf(int enemyId) {
  const EnemyMapping* const enemies = Config().EnemyMappingGameMode.Get();
  return enemies ? enemies->GetPrefabForTypeAsEnemyBase(enemyId) : nullptr;
}

void MatchSpawner::MeasureHero(const HeroMatch& match) {
  const auto hero = PlayerInstance::Instance();
  if (!hero || !hero->Health) return;
  // Crossed on purpose: their health follows from his damage, their attack from his health. The
  // factors stay as they are until he is measured again, whatever he gains meanwhile.
  match_ = {.health = match.HealthByDamage.Times(DamageCalculator::CalculateDps()),
            .attack = match.AttackByHealth.Times(hero->Health->GetMaxHealth())};
}

Ref<EnemyBase> MatchSpawner::Spawn(int enemyId, Vector3 place, Strength strength) {
  const auto hero = PlayerInstance::Instance();
  // Without a hero nobody is spawned, as the enemy is turned towards him below.
  const Ref<EnemyBase> original = hero ? TemplateOf(enemyId) : nullptr;
  if (!original) return nullptr;
  const Ref<EnemyBase> enemy = PoolExtensions::GetFromPool(original, true);
  enemies_.push_back(enemy);
  // With the manager it outlives the hall and all maps, and so does its pool.
  if (const auto modes = GameModeManager::Instance()) enemy->Owner().SetParent(modes->Owner());
  // The base values have to be there before they are scaled. A match factor of 2 and a strength of
  // 1.5 make 3 times the health.
  enemy->InitData(Config().GetConfig(enemyId), {});
  enemy->SetRegionID(regionId_, OfNoMap);
  enemy->ScaleStatBaseValue(StatType::MaxHealth, match_.health * strength.health);
  enemy->ScaleStatBaseValue(StatType::Attack, match_.attack * strength.attack);
  // Flattened, so that an enemy doesn't tilt when the hero stands higher or lower.
  enemy->PrepareForSpawn(Ref<MatchSpawner>(this), place, Quaternion::Look((hero->Position() - place).Flat()));
  return enemy;
}

Vector3 MatchSpawner::PlaceAround(int pointId, float nearest, float farthest) const {
  // Without a manager both distances are ignored, and the spawner's own position serves.
  return spawnPointManager ? spawnPointManager->GetRandomizedSpawnPosition(pointId, nearest, farthest) : Position();
}

void MatchSpawner::DespawnEnemy(Ref<EnemyBase> enemy) {
  // Off the list before the event is raised: a listener that despawns the same enemy, or all of
  // them, no longer finds it here.
  if (!enemy || std::erase(enemies_, enemy) == 0) return;
  OnEnemyGone(*enemy);
  PoolExtensions::ReturnToPool(enemy);
}

// Goes back without OnEnemyGone, so nobody counts it as gone.
void MatchSpawner::PutAway(Ref<EnemyBase> enemy) {
  if (std::erase(enemies_, enemy) > 0) PoolExtensions::ReturnToPool(enemy);
}

void MatchSpawner::DespawnAllActiveEnemies() {
  // The list is emptied before the first return, so whatever that sets off can't change what is
  // being walked through. OnEnemyGone isn't raised here either.
  for (const Ref<EnemyBase>& enemy : std::exchange(enemies_, {})) PoolExtensions::ReturnToPool(enemy);
}

}  // namespace game
