/*
 * Collects the enemies configured for a floor, orders them by rank and repeats the ordinary ones
 * until the stage is full. A floor without any known enemy hides the preview instead.
 */
#include "modes/tower/tower_enemy_preview.h"

#include <algorithm>

#include "config/config_holder.h"
#include "config/records/enemies.h"
#include "engine/base/register.h"

COMPONENT(game::TowerEnemyPreview)

namespace game {
namespace {

EnemyType RankOf(int enemyId) { return Config().GetConfig(enemyId)->EnemyType; }

std::vector<int> EnemiesOn(int floor) {
  const ConfigHolder::FloorEnemyIds* const floors = Config().GetFloorEnemyIdsCache();
  // A negative floor, one past the end or a missing cache gives an empty list.
  const bool isKnown = floors && floor >= 0 && static_cast<size_t>(floor) < floors->size();
  std::vector<int> enemies =
      isKnown ? (*floors)[static_cast<size_t>(floor)].value_or(std::vector<int>()) : std::vector<int>();
  // This has to happen before any sorting, since RankOf uses the config without a check.
  std::erase_if(enemies, [](int id) { return !Config().GetConfig(id); });
  return enemies;
}

// The strongest come first; of ordinary ones there are always enough.
void FillStage(std::vector<int>& enemies, size_t places) {
  std::ranges::stable_sort(enemies, std::greater(), RankOf);
  const auto ordinary = std::ranges::find(enemies, EnemyType::Normal, RankOf);
  // A copy, because enemies grows while the crowd is read. With 9 a boss, 1 and 2 ordinary and
  // five places, the stage gets 9, 1, 2, 1, 2. Without ordinary ones nothing is added.
  const std::vector<int> crowd(ordinary, enemies.end());
  for (size_t i = 0; !crowd.empty() && enemies.size() < places; ++i) enemies.push_back(crowd[i % crowd.size()]);
}

}  // namespace

void TowerEnemyPreview::ShowPreview(int floor) {
  std::vector<int> enemies = EnemiesOn(floor);
  if (enemies.empty()) return HidePreview();
  FillStage(enemies, Places());
  ShowEnemies(enemies);
}

}  // namespace game
