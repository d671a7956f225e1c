// What ConfigHolder finds records by. Tables are made when they are first asked for.
#pragma once
#include <array>
#include <unordered_map>
#include <vector>

#include "config/assets/derived.h"
#include "config/assets/lookup.h"
#include "config/config_holder.h"
#include "config/game_config_wrapper.h"

namespace game {

// Three views of the same quests, filled together by PlacesOf so that they agree. The pointers own
// nothing and lead into the quest groups.
struct QuestPlaces {
  std::unordered_map<int, const QuestData*> questById;
  std::unordered_map<int, int> groupByQuestId;
  std::unordered_map<int, std::vector<const QuestData*>> sortedQuestsByGroup;
};

struct ShopPlace {
  const BossRaidSubShopConfig* shop;
  const BossRaidShopItem* item;
};

struct ConfigTables {
  // The wrappers hold shared pointers, so an entry kept here keeps its records alive. Removing one
  // could free records that callers still hold by plain pointer.
  std::vector<GameConfigWrapper> applied;  // what getters have handed out stays valid

  // Has to be the same type as EnemyTable in config_holder_world.cpp, whose TableOf fills it, so
  // the size changes in both places or in neither.
  Derived<std::array<const EnemyData*, 101>> enemyById;
  Derived<QuestPlaces> quests;
  Derived<std::unordered_map<int, ShopPlace>> bossRaidShopItemById;
  Derived<ConfigHolder::FloorEnemyIds> enemyIdsByFloor;
  Lookup<&WeaponConfig::Id> remoteWeaponById;
  Lookup<&ArmorConfig::Id> remoteArmorById;
  Lookup<&StatProduct::PackID> remoteStatProductByPackId;
  // Asked only while remote_->BuffConfigs is set; built-in buffs are found through their own
  // asset.
  Lookup<&BuffConfig::Id> remoteBuffById;
  Lookup<&PetConfig::Id> petById;
  Lookup<&RelicConfig::Id> relicById;
  Lookup<&RelicSetConfig::Id> relicSetById;
  Lookup<&RelicGachaConfig::Level> relicGachaByLevel;
  Lookup<&FloorData::FloorNumber> floorByNumber;
  Lookup<&TowerMilestoneRewardConfig::MilestoneFloor> towerMilestoneByFloor;
  Lookup<&BossRaidSeason::Id> bossRaidSeasonById;
  Lookup<&BossRaidMissionConfig::Id> bossRaidMissionById;
  Lookup<&BossRaidSubShopConfig::Id> bossRaidSubShopById;
};

}  // namespace game
