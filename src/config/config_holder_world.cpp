/*
 * Answers questions about maps, enemies and combat from two sources: the records in remote_ and
 * the built-in assets. How the two combine differs by record, so check each getter before changing
 * it: enemies and buffs come from one source as a whole, while the search for a map by its enemy
 * goes through both. Enemies by ID, and remote buffs, are found through tables_.
 */
#include <algorithm>

#include "config/assets/system_assets.h"
#include "config/assets/world_assets.h"
#include "config/config_answers.h"
#include "config/config_tables.h"

namespace game {

// ---- maps ----

const MapConfigData* ConfigHolder::GetMapConfigData() const {
  return Current(remote_->MapConfigData, MapConfigDataSO, &game::MapConfigDataSO::MapConfigData);
}
const std::vector<MapSpawnData>& ConfigHolder::GetMaps() const {
  return ListOf(GetMapConfigData(), &MapConfigData::Maps);
}

// Remote maps are searched first, then the built-in ones, so an enemy that the remote maps don't
// mention can still be found. The first match in a list wins, and -1 means that neither list has
// one.
int ConfigHolder::GetMapUnlockIdByEnemyId(int enemyId) const {
  const MapConfigData* builtIn = MapConfigDataSO ? &MapConfigDataSO->MapConfigData : nullptr;
  // The cast gives both elements the same const pointer type, without which the braced list has no
  // type to deduce.
  for (const MapConfigData* maps : {static_cast<const MapConfigData*>(remote_->MapConfigData.get()), builtIn}) {
    const auto& list = ListOf(maps, &MapConfigData::Maps);
    const auto map = std::ranges::find(list, enemyId, &MapSpawnData::UnlockEnemyId);
    if (map != list.end()) return map->MapId;
  }
  return -1;
}

// ---- enemies ----

const std::vector<EnemyData>& ConfigHolder::Enemies() const {
  // An empty remote list counts as none, so the built-in enemies stay in use.
  if (remote_->EnemyDatas && !remote_->EnemyDatas->empty()) return *remote_->EnemyDatas;
  return ListOf(EnemyConfig.Get(), &game::EnemyConfig::EnemyDatas);
}
using EnemyTable = std::array<const EnemyData*, 101>;  // by ID
// The 101 slots take IDs 0 to 100. Enemies with other IDs are left out, unused slots stay null,
// and of two enemies with the same ID the later one wins. The pointers lead into `enemies`.
static EnemyTable TableOf(const std::vector<EnemyData>& enemies) {
  EnemyTable table{};
  for (const EnemyData& enemy : enemies)
    if (enemy.ID >= 0 && enemy.ID < static_cast<int>(table.size())) table[static_cast<size_t>(enemy.ID)] = &enemy;
  return table;
}
// Null for an ID without an enemy and for one outside the table, such as -1 or 101.
const EnemyData* ConfigHolder::GetConfig(int enemyId) const {
  const EnemyTable& table = tables_->enemyById.From(Enemies(), TableOf);
  return enemyId >= 0 && enemyId < static_cast<int>(table.size()) ? table[static_cast<size_t>(enemyId)] : nullptr;
}
const MonsterSpawnData* ConfigHolder::GetMonsterSpawnInfo(int biomeId, int regionId) const {
  return MonsterSpawnConfigSO ? MonsterSpawnConfigSO->GetMonsterInfo(biomeId, regionId) : nullptr;
}

// ---- fights ----

const CombatGlobalAttribute* ConfigHolder::GetCombatGlobalAttribute() const {
  return Current(remote_->CombatGlobalAttribute, CombatGlobalAttributeConfig,
                 &game::CombatGlobalAttributeConfig::CombatGlobalAttribute);
}
const PlayerRespawnConfig* ConfigHolder::GetPlayerRespawnConfig() const {
  return Current(remote_->PlayerRespawnConfig, PlayerRespawnConfigSO, &game::PlayerRespawnConfigSO::config);
}

const std::vector<BuffConfig>& ConfigHolder::GetAllBuffConfigs() const {
  return ListOf(Current(remote_->BuffConfigs, BuffConfigSO, &game::BuffConfigSO::BuffConfigs));
}
// Once there are remote buffs, they alone decide: an ID missing from them is not looked up in the
// built-in asset.
const BuffConfig* ConfigHolder::GetBuffConfig(int id) const {
  if (remote_->BuffConfigs) return tables_->remoteBuffById.Find(*remote_->BuffConfigs, id);
  return BuffConfigSO ? BuffConfigSO->GetBuffConfig(id) : nullptr;
}
// Unknown IDs are skipped, so positions need not match those in `ids`: {1, 99, 2} gives two buffs
// when only 99 is unknown.
std::vector<const BuffConfig*> ConfigHolder::GetBuffConfigs(const std::vector<int>& ids) const {
  std::vector<const BuffConfig*> buffs;
  for (const int id : ids)
    if (const BuffConfig* buff = GetBuffConfig(id)) buffs.push_back(buff);
  return buffs;
}
// This is the built-in asset itself, without the remote buffs that GetBuffConfig prefers.
const BuffConfigSO* ConfigHolder::GetBuffConfigSO() const { return BuffConfigSO.Get(); }

}  // namespace game
