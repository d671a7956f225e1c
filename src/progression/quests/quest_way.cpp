/*
 * Finds the point in the world that a quest should lead the player to. PlaceOf walks through the
 * spawn regions of every map in the config, keeps those that LeadsTo accepts and picks the best by
 * emptiness, map and distance. FirstStepTo then shortens this to a portal or the visible part of
 * the way. Nothing is stored between calls, so each answer follows the player's position and the
 * enemies of that moment.
 */
#include "progression/quests/quest_way.h"

#include <algorithm>
#include <tuple>

#include "config/config_holder.h"
#include "config/records/quests.h"
#include "enemies/enemy_base.h"
#include "enemies/spawning/enemies_monitor.h"
#include "player/player_instance.h"
#include "playerdata/data_manager_progress.h"
#include "world/loading/nearby_maps.h"
#include "world/teleports/portal_way.h"

namespace game {
namespace {

Vector3 PlayerPosition() {
  // With no player the distances are measured from a default Vector3.
  const auto player = PlayerInstance::Instance();
  return player ? player->Position() : Vector3();
}

// Where its enemies live; for a stat, and for whoever falls, those in the open maps who count.
bool LeadsTo(const QuestData& quest, const MapSpawnData& map, const SpawnPointData& region) {
  using enum QuestType;
  const bool isAskedFor = (quest.MapID < 0 || quest.MapID == map.MapId) &&
                          (quest.TargetIDs.empty() || std::ranges::count(quest.TargetIDs, region.regionId) > 0);
  // A kill quest has to name its region; with an empty list it leads nowhere. It returns before
  // the level check below, so a named region counts even in a map beyond the current level.
  if (quest.QuestType == KillEnemy) return isAskedFor && !quest.TargetIDs.empty();
  if (map.MapId > DataManager::GetCurrentLevel()) return false;
  // Reading the first target needs a list that is not empty, which IsDoneInTheWorld ensures before
  // PlaceOf gets here. The quest's own map plays no part for stats.
  if (quest.QuestType == FarmStat)
    return std::ranges::count(region.Rewards, static_cast<RewardType>(quest.TargetIDs[0]), &RewardItem::RewardType) > 0;
  const EnemyData* const enemy = Config().GetConfig(region.enemyId);
  const bool isSecret = region.spawnRule == SpawnPointRule::OneTimeOnly;  // to be found, not shown
  // KillAnyBoss accepts bosses alone, while KillAnyEnemy and PlayTimeMinutes accept the regions of
  // ordinary enemies.
  return isAskedFor && enemy && !isSecret && IsBoss(enemy->EnemyType) == (quest.QuestType == KillAnyBoss);
}

bool IsDoneInTheWorld(const QuestData& quest) {
  using enum QuestType;
  constexpr QuestType AmongEnemies[] = {KillEnemy, KillAnyEnemy, KillAnyBoss, PlayTimeMinutes};
  return std::ranges::count(AmongEnemies, quest.QuestType) > 0 ||
         (quest.QuestType == FarmStat && !quest.TargetIDs.empty());
}

}  // namespace

// Of a region where somebody lives, the nearest enemy.
std::optional<Vector3> QuestWay::PlaceOf(const QuestData& quest) {
  constexpr float Patience = 15;  // seconds
  const auto monitor = EnemiesMonitor::Instance();
  if (!monitor || !IsDoneInTheWorld(quest)) return {};
  const Vector3 here = PlayerPosition();
  const SpawnPointData* best = nullptr;
  int itsMap = 0;
  std::tuple<bool, int, float> least;  // first whether it is empty, at last how far away
  for (const MapSpawnData& map : Config().GetMaps())
    for (const SpawnPointData& region : map.SpawnRegions) {
      if (!LeadsTo(quest, map, region)) continue;
      // Negated so that the smaller value wins: map 5 gives -5 and comes before map 2 with -2,
      // whatever the distance.
      const int lands = quest.QuestType == QuestType::FarmStat ? -map.MapId : 0;  // newer ones give more of it
      // Tuples compare from left to right and false is less than true, so {false, 0, 80} beats
      // {true, 0, 10}: a farther region with enemies goes before a near empty one.
      const std::tuple way{monitor->IsEmptyFor(Patience, map.MapId, region.regionId), lands,
                           Distance(here, region.position)};
      // Until a first region is taken, least holds no real candidate, hence the test of best
      // before the comparison.
      if (!best || way < least) best = &region, itsMap = map.MapId, least = way;
    }
  if (!best) return {};
  const auto enemy = monitor->GetClosestActiveEnemyByRegion(best->regionId, here, itsMap);
  // When no active enemy is found, the region's own position serves as the goal.
  return enemy ? enemy->Owner().Position() : best->position;
}

std::optional<Vector3> QuestWay::FirstStepTo(const QuestData& quest) {
  const std::optional<Vector3> place = PlaceOf(quest);
  if (!place) return {};
  // A portal takes precedence over the way on foot.
  if (const auto portal = PortalWay::Find(PlayerPosition(), *place)) return portal;
  const auto maps = NearbyMaps::Instance();
  return maps ? maps->VisiblePartOfWayTo(*place) : *place;
}

}  // namespace game
