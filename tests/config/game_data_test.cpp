// The game's own configuration is whole: it keeps to the rules for every configuration (config/check), its pictures,
// templates and texts are there, and it has all that a player should find.
#include <gmock/gmock.h>

#include <algorithm>
#include <functional>
#include <map>
#include <set>
#include <typeinfo>

#include "config/assets/battle_pass_config_so.h"
#include "config/assets/economy_assets.h"
#include "config/assets/equipment_assets.h"
#include "config/assets/opener_assets.h"
#include "config/assets/pet_mapping_so.h"
#include "config/assets/picture_assets.h"
#include "config/assets/quest_assets.h"
#include "config/assets/service_assets.h"
#include "config/assets/slot_assets.h"
#include "config/assets/survival_config.h"
#include "config/assets/system_assets.h"
#include "config/assets/world_assets.h"
#include "config/characters.h"
#include "config/check/config_check.h"
#include "config/check/config_walk.h"
#include "config/config_holder.h"
#include "config/game_config_wrapper.h"
#include "config/map_growth.h"
#include "config/records/arena.h"
#include "config/records/battle_pass.h"
#include "config/records/boss_raid.h"
#include "config/records/combat.h"
#include "config/records/essence_hunt.h"
#include "config/records/pets.h"
#include "config/records/relics.h"
#include "config/records/tower.h"
#include "engine/content/files.h"
#include "engine/sound/sound.h"
#include "save/records/player_stats_config.h"
#include "tests/support/stepped_game.h"
#include "ui/localization.h"

namespace game {
namespace {

class GameData : public testing::Test {
 protected:
  // Members are built in this order and destroyed in reverse, so the game stands before the config
  // is made and until after it is gone.
  SteppedGame game;
  Ref<ConfigHolder> config = SceneObject::Make("config")->Add<ConfigHolder>();

  // Calls visit(value, path) for every value of the type that it takes.
  template <class Visitor>
  void WalkAll(Visitor visit) {
    // std::function deduces its signature from the lambda, and ShowAll takes T from that. So a
    // visitor needs one plain call operator that returns void and takes (const T&, const
    // std::string&); a lambda with auto parameters does not compile here.
    ShowAll(std::function{visit});
  }
  template <class T>
  void ShowAll(const std::function<void(const T&, const std::string&)>& visit) {
    // Types must match exactly: a visitor for a base class gets no derived values. The match is
    // also what makes the cast from void* valid.
    for (const Held& held : All())
      if (*held.type == typeid(T)) visit(*static_cast<const T*>(held.value), held.path);
  }

  // Gives null for an id that no map has, which is how EveryMapCanBePlayed notices the last map.
  const MapSpawnData* FindMap(int mapId) {
    const auto& maps = config->GetMaps();
    const auto found = std::ranges::find(maps, mapId, &MapSpawnData::MapId);
    return found == maps.end() ? nullptr : &*found;
  }

 private:
  // One walk for all visitors: going through all types anew for each would take the compiler minutes.
  struct Held {
    // Points into the config or records_ and owns nothing, so neither may change while all_ is in
    // use.
    const std::type_info* type;
    const void* value;
    std::string path;
  };
  const std::vector<Held>& All() {
    // An empty list means that the walk is still to come; each test has its own fixture and so
    // walks at most once.
    if (!all_.empty()) return all_;
    const auto note = [&](const auto& value, const Place& place) {
      all_.push_back({&typeid(value), &value, place.Text()});
    };
    // The cast makes Walk see the value as ConfigAssets and not as the ConfigHolder that it
    // belongs to.
    Walk(static_cast<const ConfigAssets&>(*config), {}, note);
    Walk(records_, {}, note);
    return all_;
  }
  // A member and not a local of All(), because all_ keeps addresses inside it. It is initialised
  // from config and so has to be declared after it.
  GameConfigWrapper records_ = config->GetRecords();
  std::vector<Held> all_;
};

// FindFaults gives a list, and the matcher prints what is in it when the test fails.
TEST_F(GameData, LoadsWithoutAComplaint) { EXPECT_THAT(FindFaults(*config), testing::IsEmpty()); }

TEST_F(GameData, EquipmentMergesUpToTheHighestRarity) {
  // Each number is the base of a chain of six ids, one for each rarity: 110 stands for 111 to 116.
  constexpr int Weapons[] = {110, 210, 310, 410, 120, 220, 320, 420, 130, 230, 330, 430, 140, 240, 340, 440},
                Armors[] = {110, 210, 310, 410, 120, 220, 320, 420};
  for (const int chain : Weapons)
    for (int rarity = 0; rarity < 6; ++rarity) {
      const int id = chain + rarity + 1;
      const WeaponConfig* weapon = config->GetWeaponConfig(id);
      // Asserted, since the next lines read through the pointer; a missing weapon ends the whole
      // test.
      ASSERT_TRUE(weapon) << id;
      EXPECT_EQ(weapon->Rarity, static_cast<Rarity>(rarity)) << id;
      // Within a chain each id leads to the next, as 111 to 112, and the last, 116, leads to 0.
      EXPECT_EQ(weapon->NextRarityWeaponID, rarity < 5 ? id + 1 : 0) << id;
      EXPECT_NE(weapon->DamageType, DamageType::None) << id;
      EXPECT_TRUE(config->GetWeaponDefinition(id)) << id;
      EXPECT_TRUE(config->RewardItemSO->GetRewardItem(RewardType::Weapon, id)) << id;
    }
  for (const int chain : Armors)
    for (int rarity = 0; rarity < 6; ++rarity) {
      const int id = chain + rarity + 1;
      const ArmorConfig* armor = config->GetArmorConfig(id);
      ASSERT_TRUE(armor) << id;
      EXPECT_EQ(armor->NextRarityArmorID, rarity < 5 ? id + 1 : 0) << id;
      EXPECT_GT(armor->DefenseBonus.Value, 0) << id;
      EXPECT_TRUE(config->RewardItemSO->GetRewardItem(RewardType::Armor, id)) << id;
    }
}

TEST_F(GameData, EveryKindOfWeaponIsFoundAndEveryWayOfStrikingServes) {
  // None is put in beforehand, as EnumNames counts it too. Then the two sizes are equal only if
  // the maps together unlock every other kind.
  std::set<WeaponType> kinds{WeaponType::None};
  for (const MapSpawnData& map : config->GetMaps())
    for (const WeaponType kind : map.EquipmentUnlockData->UnlockedWeaponTypes) kinds.insert(kind);
  EXPECT_EQ(kinds.size(), EnumNames(WeaponType{}).size());

  // Works like the set of kinds above: the two that no weapon has to use are there from the start,
  // and the definitions must supply the rest.
  std::set<AttackType> ways{AttackType::None, AttackType::AreaPulse};  // which never strike
  for (const WeaponDefinition& weapon : config->WeaponDefinitionSO->WeaponDefinitions) {
    ways.insert(weapon.SkillAttack.WeaponAttackType);
    for (const auto& attacks : {weapon.EquippedAttacks, weapon.FloatingAttacks})
      for (const AutoAttackDefinitionShorten& attack : attacks) ways.insert(attack.WeaponAttackType);
    const WeaponConfig* own = config->GetWeaponConfig(weapon.WeaponId);
    ASSERT_TRUE(own) << weapon.WeaponId;
    // Compares both ways: an Epic weapon whose skill is not active fails, and so does a Rare one
    // whose skill is.
    EXPECT_EQ(weapon.SkillAttack.Active, own->Rarity >= Rarity::Epic) << weapon.WeaponId;
    // Asked of inactive skills as well, so the definition of a Common weapon also has to name a
    // kind of attack that has a visual.
    EXPECT_TRUE(config->SkillVisualConfigSO->GetSkillVisualConfig(weapon.SkillAttack.WeaponAttackType))
        << weapon.WeaponId;
  }
  EXPECT_EQ(ways.size(), EnumNames(AttackType{}).size());
}

TEST_F(GameData, EveryMapCanBePlayed) {
  int number = 0;
  for (const MapSpawnData& map : config->GetMaps()) {
    // Adds the map's name to every failure inside the loop body, those without a message included.
    SCOPED_TRACE(map.MapName);
    ++number;
    // Asserted because the equipment list and the weakened kinds are needed for all that follows;
    // a failure also leaves the later maps untested.
    ASSERT_TRUE(map.WeakenDamageType && map.EquipmentUnlockData);
    EXPECT_GE(map.SpawnRegions.size(), 8u);
    EXPECT_LE(map.SpawnRegions.size(), 14u);

    // Sets of ids, so a monster that lives in several regions counts once. Eight regions with four
    // different normal monsters are too few for the five asked below.
    std::map<EnemyType, std::set<int>> kinds;
    for (const SpawnPointData& region : map.SpawnRegions) {
      EXPECT_FALSE(region.Rewards.empty()) << region.regionName;
      kinds[config->GetConfig(region.enemyId)->EnemyType].insert(region.enemyId);
    }
    EXPECT_GE(kinds[EnemyType::Normal].size() + kinds[EnemyType::Elite].size(), 5u);
    EXPECT_GE(kinds[EnemyType::MiniBoss].size(), 1u);
    EXPECT_EQ(kinds[EnemyType::Boss].size(), 1u);
    const int boss = *kinds[EnemyType::Boss].begin();
    // The boss of a map opens the one with the next id. The last map has no successor and is left
    // out.
    if (FindMap(map.MapId + 1)) {
      EXPECT_EQ(config->GetMapUnlockIdByEnemyId(boss), map.MapId + 1);
    }

    // Random equipment is picked from these lists, so for each map none of the four rarities may
    // come out empty. The two highest rarities are not asked for.
    for (const Rarity rarity : {Rarity::Common, Rarity::Uncommon, Rarity::Rare, Rarity::Epic}) {
      EXPECT_FALSE(
          InfinityHelper::GetListWeaponByRarity(rarity, config->GetWeaponConfigs(), map.MapId, config->GetMaps())
              .empty());
      EXPECT_FALSE(InfinityHelper::GetListArmorByRarity(rarity, config->GetArmorConfigs(), map.MapId, config->GetMaps())
                       .empty());
    }
    for (const RewardType stat : map.StatsUnlocked)
      for (const int price : {49, 249}) {
        // The cast drops the fraction, so a price of 49.99 counts as 49.
        const auto sells = [&](const StatProduct& p) {
          return p.Reward.RewardType == stat && static_cast<int>(p.RealPrice) == price;
        };
        // Exactly one: a stat without an offer at this price fails, and so does one with two.
        EXPECT_EQ(std::ranges::count_if(config->GetStatProducts(), sells), 1) << NameOf(stat) << " for " << price;
      }
  }
  // Without this an empty list of maps would pass, as the loop would check nothing.
  EXPECT_GE(number, 3);
}

TEST_F(GameData, EveryRewardHasAPicture) {
  int seen = 0;
  // Takes rewards wherever they are held, in assets and records alike, so a new table with rewards
  // is covered without a change here.
  WalkAll([&](const RewardItem& reward, const std::string& path) {
    ++seen;
    EXPECT_TRUE(config->RewardItemSO->GetRewardItem(reward.RewardType, reward.ItemId)) << path;
  });
  // Guards against a walk that finds little or nothing and so passes without checking.
  EXPECT_GT(seen, 300);
}

TEST_F(GameData, EveryKindOfQuestHasASign) {
  // Goes through the enum itself, so a newly added kind of quest fails here until it has an icon.
  // Only None may lack one.
  for (const auto& [name, type] : EnumNames(QuestType{}))
    EXPECT_TRUE(type == QuestType::None || config->GetQuestIcon(type, 0)) << name;
}

TEST_F(GameData, PicturesAndSoundsAreThere) {
  int pictures = 0;
  WalkAll([&](const Address<Sprite>& picture, const std::string& path) {
    // A picture may be left out, but one that is named has to load. Only named ones count towards
    // the minimum below.
    if (!picture) return;
    ++pictures;
    EXPECT_TRUE(picture.Load()) << path;
  });
  // Empty addresses are not passed over here, unlike with pictures: Load has to give something for
  // each.
  WalkAll([&](const Address<SoundClip>& sound, const std::string& path) { EXPECT_TRUE(sound.Load()) << path; });
  EXPECT_GT(pictures, 150);
  for (const auto& [name, stat] : EnumNames(StatType{})) {
    EXPECT_TRUE(config->GetStatIcon(stat)) << name;
    EXPECT_FALSE(config->StatTypeNameSo->GetRewardTypeName(stat).empty()) << name;
  }
}

// A template that is not there yet is missed as soon as others of its folder are.
// While fewer templates are made than the tables name, what is missing may still come.
TEST_F(GameData, TemplatesAreThere) {
  // Groups addresses by all that stands before the last slash: "pets/wolf" goes to
  // "templates/pets". A set, because an address named twice must count once when compared with the
  // number of files.
  std::map<std::string, std::set<std::string>> namedByFolder;
  const auto note = [&](const std::string& address) {
    if (!address.empty()) namedByFolder["templates/" + address.substr(0, address.rfind('/'))].insert(address);
  };
  // Values are found by exact type, so each kind of template address needs its own walk. One of a
  // further type would have to be added here.
  WalkAll([&](const Address<SceneObject>& address, const std::string&) { note(address.text); });
  WalkAll([&](const Address<PlayerWeaponInstance>& address, const std::string&) { note(address.text); });
  ASSERT_FALSE(namedByFolder.empty());
  for (const auto& [folder, addresses] : namedByFolder) {
    // With five templates named and three files in the folder nothing is checked yet; from five
    // files on, each of the five has to exist.
    if (ContentFiles::List(folder, ".json").size() < addresses.size()) continue;
    for (const std::string& address : addresses) EXPECT_TRUE(Templates::Exists(address)) << address;
  }
}

TEST_F(GameData, TermsHaveAnEnglishText) {
  // An empty term passes, as many texts are optional. Where one is required, the caller has to ask
  // for that itself, as is done for quests below.
  const auto isTerm = [](const std::string& term) { return term.empty() || !Localization::Translate(term).empty(); };
  for (const WeaponConfig& weapon : config->GetWeaponConfigs()) EXPECT_TRUE(isTerm(weapon.Name)) << weapon.Name;
  for (const ArmorConfig& armor : config->GetArmorConfigs()) EXPECT_TRUE(isTerm(armor.Name)) << armor.Name;
  for (const MapSpawnData& map : config->GetMaps()) EXPECT_TRUE(isTerm(map.MapName)) << map.MapName;
  WalkAll([&](const EnemyData& enemy, const std::string& path) { EXPECT_TRUE(isTerm(enemy.EnemyName)) << path; });
  WalkAll([&](const PetConfig& pet, const std::string& path) { EXPECT_TRUE(isTerm(pet.Name)) << path; });
  WalkAll([&](const RelicConfig& relic, const std::string& path) { EXPECT_TRUE(isTerm(relic.Name)) << path; });
  WalkAll([&](const RelicSetConfig& set, const std::string& path) { EXPECT_TRUE(isTerm(set.Name)) << path; });
  WalkAll([&](const BuffConfig& buff, const std::string& path) {
    EXPECT_TRUE(isTerm(buff.BuffName) && isTerm(buff.BuffDescription)) << path;
  });
  // A quest must have a description; isTerm alone would let an empty one pass.
  WalkAll([&](const QuestData& quest, const std::string& path) {
    EXPECT_TRUE(!quest.Des.empty() && isTerm(quest.Des)) << path;
  });
  WalkAll([&](const BossRaidMissionConfig& mission, const std::string& path) {
    EXPECT_TRUE(isTerm(mission.TitleKey)) << path;
  });
  WalkAll([&](const StatTypeName& stat, const std::string& path) { EXPECT_TRUE(isTerm(stat.Name)) << path; });
  WalkAll(
      [&](const SkillVisualConfig& skill, const std::string& path) { EXPECT_TRUE(isTerm(skill.Description)) << path; });
  WalkAll([&](const MonsterSpawnData& monster, const std::string& path) {
    EXPECT_TRUE(isTerm(monster.monsterName)) << path;
  });
  WalkAll([&](const Tarnwick::Entry& notice, const std::string& path) {
    EXPECT_TRUE(isTerm(notice._titleI2Key) && isTerm(notice._descriptionI2Key)) << path;
  });
  WalkAll([&](const ChestData& chest, const std::string& path) {
    EXPECT_TRUE(isTerm(chest.ChestName) && isTerm(chest.ChestDescription) && isTerm(chest.ChestInfoTextI2)) << path;
  });
}

// ---- modes ----

TEST_F(GameData, ModesAreComplete) {
  int floor = 0;
  // Floors have to be listed in order from 1 without gaps: 1, 2, 4 fails at the third, where 3 is
  // expected.
  for (const FloorData& data : config->GetActiveTowerData()->Floors) EXPECT_EQ(data.FloorNumber, ++floor);
  EXPECT_EQ(config->GetEssenceHuntSystemConfig()->DifficultyConfigs.size(), 4u);
  EXPECT_EQ(config->GetArenaSystemConfig()->RankConfigs.size(), 8u);
  // Tries the first place, places further down and one very far down, so that a rank whose rewards
  // end at some place is noticed.
  for (const RankConfig& rank : config->GetArenaSystemConfig()->RankConfigs)
    for (const int place : {1, 3, 101, 100000}) EXPECT_TRUE(rank.GetRewardConfig(place)) << place;
  // On every map, the first included, a survival run needs monsters of each of these kinds to
  // choose from. Mini bosses are not asked for.
  for (const MapSpawnData& map : config->GetMaps())
    for (const EnemyType kind : {EnemyType::Normal, EnemyType::Elite, EnemyType::Boss})
      EXPECT_FALSE(config->SurvivalConfig->GetUnlockedEnemyIds(kind, map.MapId).empty()) << map.MapName;
}

// Those who open features for a player are bosses.
TEST_F(GameData, EveryBossHasASkill) {
  // Compares by the order of EnemyType, where MiniBoss and all after it count as bosses. A new
  // kind of monster has to be placed in the enum with that in mind.
  for (const int opener :
       {config->GetIdBossUnlockPet(), config->GetIdBossUnlockRelic(), config->GetIdBossUnlockArena(),
        config->GetIdBossUnlockBossRaid(), config->GetIdBossUnlockTower(), config->GetIdBossUnlockShop()})
    EXPECT_GE(config->GetConfig(opener)->EnemyType, EnemyType::MiniBoss) << opener;
  WalkAll([&](const EnemyData& enemy, const std::string& path) {
    if (enemy.EnemyType < EnemyType::MiniBoss) return;
    // The three lists hold different types, and the area attacks keep their settings under another
    // member name. So the member is passed in as a pointer.
    const auto hasSkill = [](const auto& attacks, auto part) {
      return std::ranges::any_of(attacks, [&](const auto& attack) { return (attack.*part).IsSkill; });
    };
    // One skill in any of the three lists is enough.
    EXPECT_TRUE(hasSkill(enemy.MeleeAttackDefinitions, &MeleeAttackDefinitionConfig::AttackConfig) ||
                hasSkill(enemy.ProjectileAttackDefinitions, &ProjectileAttackDefinitionConfig::AttackConfig) ||
                hasSkill(enemy.AreaAttackDefinitions, &AreaAttackDefinitionConfig::Attack))
        << path;
  });
}

// ---- quests and seasons ----

TEST_F(GameData, QuestsPay) {
  WalkAll([&](const QuestData& quest, const std::string& path) {
    EXPECT_FALSE(quest.NormalRewards.empty() || quest.VipRewards.empty()) << path;
  });
  // Points are added up anew for each milestone. If the quests give 20, 20 and 10, and the 10 is
  // for opening an egg, the sum is 40 and a milestone at 50 fails.
  for (const MilestoneRewardData& milestone : config->DailyQuestConfigSO->MilestoneRewards) {
    int points = 0;  // without the quests that need pets
    for (const QuestData& quest : config->DailyQuestConfigSO->Quests)
      if (quest.QuestType != QuestType::OpenPetEgg) points += quest.ActivityPointReward;
    EXPECT_LE(milestone.RequiredPoints, points);
  }
}

// It names the monster and no place. So a player kills those at hand, and may miss nothing by that.
TEST_F(GameData, AKillCountsAndPaysAlikeWhereverItsMonsterLives) {
  int many = 0;
  WalkAll([&](const QuestData& quest, const std::string& path) {
    if (quest.QuestType != QuestType::KillEnemy) return;
    // Looks the monster up by the first region that the quest names; at() throws on a quest
    // without any, which fails the test.
    const MonsterSpawnData* const monster = config->GetMonsterSpawnInfo(quest.MapID, quest.TargetIDs.at(0));
    ASSERT_TRUE(monster) << path;
    // The order does not matter, but the regions do: for a monster in 2 and 5, {5, 2} passes and
    // {2} fails.
    EXPECT_THAT(quest.TargetIDs, testing::UnorderedElementsAreArray(monster->regionIds)) << path;
    many += monster->regionIds.size() > 1;
  });
  // Some monster has to live in more than one region, or the comparison above would say nothing
  // about several places.
  EXPECT_GT(many, 0);
  for (const MapSpawnData& map : config->GetMaps()) {
    std::map<int, std::set<RewardType>> stats;
    for (const SpawnPointData& region : map.SpawnRegions) {
      std::set<RewardType> own;
      for (const RewardItem& reward : region.Rewards)
        if (reward.RewardType != RewardType::Weapon && reward.RewardType != RewardType::Armor)
          own.insert(reward.RewardType);
      // The first region of a monster stores its set and is compared with itself; each later one
      // is compared with that first set. Only the kinds of reward count, not their amounts, and
      // equipment may differ.
      EXPECT_EQ(stats.try_emplace(region.enemyId, own).first->second, own) << region.regionName;
    }
  }
}

TEST_F(GameData, NoMonsterIsAllThatThereIsToHunt) {
  constexpr int Most = 3;  // quests in a row
  for (const QuestGroupData& group : config->QuestConfigSO->Groups) {
    int inARow = 0;
    // Starts anew for each group, so a row does not run on from one group into the next.
    const QuestData* last = nullptr;
    for (const QuestData& quest : group.Quests) {
      // Three hunts for the same targets count 1, 2, 3 and pass; a fourth makes 4 and fails. A
      // quest that is no hunt sets the count back to 1.
      const bool isAgain = last && quest.QuestType == QuestType::KillEnemy && quest.TargetIDs == last->TargetIDs;
      inARow = isAgain ? inARow + 1 : 1;
      EXPECT_LE(inARow, Most) << "quest " << quest.ID;
      last = &quest;
    }
  }
}

// Else he waits for three of a kind from chests, which may take an hour. Whoever has all maps behind him has enough of them.
TEST_F(GameData, WhoShallMergeHasJustHuntedWhatLeavesEquipment) {
  const auto isEquipment = [](const RewardItem& reward) {
    return reward.RewardType == RewardType::Weapon || reward.RewardType == RewardType::Armor;
  };
  // Starts at the second quest, because each Merge is judged by the one before it. With three
  // maps, groups 1 to 3 are checked and group 4 is passed over.
  for (const QuestGroupData& group : config->QuestConfigSO->Groups)
    for (size_t i = 1; i < group.Quests.size() && group.GroupID <= std::ssize(config->GetMaps()); ++i) {
      if (group.Quests[i].QuestType != QuestType::Merge) continue;
      const QuestData& hunt = group.Quests[i - 1];
      // Map ids start at 1 and the list at 0, so this needs the maps in the order of their ids.
      // The quest's targets are positions in SpawnRegions.
      const auto& regions = config->GetMaps()[static_cast<size_t>(hunt.MapID - 1)].SpawnRegions;
      ASSERT_EQ(hunt.QuestType, QuestType::KillEnemy);
      // Each region has to leave equipment and not just one of them, since the player may do all
      // his hunting in any.
      for (const int region : hunt.TargetIDs)
        EXPECT_TRUE(std::ranges::any_of(regions[static_cast<size_t>(region)].Rewards, isEquipment)) << hunt.ID;
    }
}

TEST_F(GameData, ASeasonRunsNowAndItsTasksCanBeDone) {
  ASSERT_TRUE(config->BattlePassConfigSO->CycleDuration());
  // The answer hangs on the time that Clock gives as well as on the data.
  EXPECT_TRUE(config->BattlePassConfigSO->SeasonAt(Clock::UtcSeconds()));
  WalkAll([&](const BattlePassLevelConfig& level, const std::string& path) {
    EXPECT_FALSE(level.FreeRewards.empty() || level.EliteRewards.empty()) << path;
  });
  WalkAll([&](const BattlePassData& tier, const std::string& path) {
    // The ranges do not overlap, so the id of a task tells its tier. Pointers keep the lists from
    // being copied into the tuples.
    for (const auto& [tasks, first, last] :
         {std::tuple{&tier.NoviceTasks, 0, 1999}, {&tier.MasterTasks, 2000, 2999}, {&tier.HeroicTasks, 3000, 99999}}) {
      EXPECT_GE(tasks->size(), 4u) << path;
      for (const BattlePassTaskConfig& task : *tasks) EXPECT_TRUE(first <= task.TaskID && task.TaskID <= last) << path;
    }
  });
}

TEST_F(GameData, ANewAccountHasEveryStatOnce) {
  std::set<StatType> stats;
  // insert gives false for a stat that is already there, so a duplicate fails at once. The size
  // below then shows that none is missing.
  for (const StatValue& stat : config->PlayerStatsConfig->BaseStats) EXPECT_TRUE(stats.insert(stat.StatType).second);
  EXPECT_EQ(stats.size(), EnumNames(StatType{}).size());
  EXPECT_TRUE(std::ranges::any_of(config->GetStatProducts(), &StatProduct::IsDailyFree));
}

}  // namespace
}  // namespace game
