// The bosses of all maps, fought for real by players of average skill, as they come to them. To see each fight:
//   KINDS="king_slime mudbristle" build/test_config --gtest_filter=MapBosses.*
#include "combat/records/weapon_runtime_data.h"
#include "core/game_events.h"
#include "engine/base/random.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "tests/config/balance_player.h"
#include "tests/enemies/wary_hero.h"

namespace game {
namespace {

// Puts the weapons and stats of a simulated player on the real hero, then plays the fight frame by
// frame against the real boss.
struct MapBosses : WaryHero {
  struct Fight {
    double seconds = 0, lowestHealth = 1;
    bool isWon = false;
  };

  void Equip(const BalancePlayer& player) {
    auto& loadout = *hero->Loadout;
    // Takes the front one until none is left, since each removal changes the list that a loop
    // would walk over.
    while (!loadout.EquippedWeapons().empty())
      loadout.RemoveEquippedWeapon(loadout.EquippedWeapons().front()->RuntimeData);
    int slot = 0;
    for (const WeaponConfig* const config : player.Weapons()) {
      const auto weapon = std::make_shared<WeaponRuntimeData>();
      // Slots count from 1, and the step up happens here, so the code below sees the new number. A
      // slot that was never upgraded has no entry and gives its weapon level 1.
      const auto level = player.SlotLevels().find(++slot);
      weapon->SetData(*config, *Config().GetWeaponDefinition(config->Id),
                      level == player.SlotLevels().end() ? 1 : level->second);
      loadout.EquipWeaponToLoadout(
          weapon, slot == 1 ? WeaponMountMode::MainEquipped : WeaponMountMode::FloatingEquipped, std::to_string(slot));
    }
    for (const StatType stat :
         {StatType::MaxHealth, StatType::HealthRegen, StatType::StrikeAttack, StatType::SlashAttack,
          StatType::PierceAttack, StatType::MagicAttack, StatType::StrikeDefense, StatType::PierceDefense,
          StatType::SlashDefense, StatType::MagicDefense})
      hero->Stats->SetBaseValue(stat, player.Stat(stat));
    // Comes after the stats, so that health is filled by the new maximum and no damage is left
    // from the fight before.
    hero->Health->ResetHealth();
  }

  Fight Against(const std::string& name, const BalancePlayer& player, bool dodgesHalf) {
    constexpr double Frame = 1.0 / 30, Longest = 180;
    yard->Choose(name);
    Equip(player);
    const auto boss = yard->Boss();
    Fight fight;
    bool wasAttacking = false;
    // Runs in steps of a thirtieth of a second until one of the two is dead or 180 seconds are
    // over.
    for (int blows = 0; fight.seconds < Longest && !boss->IsDead() && !hero->IsDead(); fight.seconds += Frame) {
      const bool isAttacking = boss->combatHandler->IsPerformingAttack();
      // Counts a blow only in the frame in which it begins, however long it lasts. The first has
      // number 1 and is taken, the second is dodged, the third taken again, and the choice holds
      // for the whole blow.
      blows += isAttacking && !wasAttacking;
      wasAttacking = isAttacking;
      Play(Frame, dodgesHalf && isAttacking && blows % 2 == 0);
      fight.lowestHealth = std::min(fight.lowestHealth, double{hero->Health->GetHealthPercentage()});
    }
    // Running out of time therefore counts as not won, even if the hero still lives.
    fight.isWon = boss->IsDead();
    if (kinds)
      std::printf("%s, dodges: %d: %s after %.0f s, at worst with %.0f %% health\n", name.c_str(), dodgesHalf,
                  fight.isWon ? "won" : "lost", fight.seconds, fight.lowestHealth * 100);
    return fight;
  }
};

// Each seed gives one simulated player, who fights the same boss twice: first dodging every second
// blow, then none.
TEST_F(MapBosses, AreBeatenByWhoDodgesHalfOfTheirBlowsAndFearedByWhoDodgesNone) {
  constexpr int Players = 8;
  struct Boss {
    const char* name;
    int number, map;
    double shortest, longest;  // seconds
  };
  constexpr Boss bosses[] = {{"king_slime", 4, 1, 30, 55},      {"mudbristle", 7, 1, 55, 85},
                             {"antlion", 11, 2, 50, 85},        {"sun_king", 14, 2, 55, 85},
                             {"tower_guardian", 25, 3, 30, 55}, {"old_sentinel", 19, 3, 30, 55},
                             {"chimera", 24, 3, 55, 85}};
  ASSERT_NO_FATAL_FAILURE(Enter());
  for (const Boss& boss : bosses) {
    SCOPED_TRACE(boss.name);
    // The stage is set before the event goes out, so that whoever hears it and looks into the
    // player's data finds the new map.
    DataManager::PlayerData = PlayerData{.MapStage = boss.map};
    GameEvents::OnBiomeUnlocked(boss.map);
    int won = 0;
    double seconds = 0, health = 0, healthOfTheCareless = 0;
    for (int seed = 1; seed <= Players; ++seed) {
      Random::Seed(static_cast<uint64_t>(seed));
      BalancePlayer player(Config());
      // For a boss of map 3 he first beats maps 1 and 2, and so comes with what he has earned
      // there.
      for (int before = 1; before < boss.map; ++before) player.BeatMap(before, 400);
      player.PlayUntilBoss(boss.map, boss.number);
      const Fight fight = Against(boss.name, player, true);
      won += fight.isWon, seconds += fight.seconds / Players, health += fight.lowestHealth / Players;
      // Equip fills his health again before this second fight. Only the lowest health counts here;
      // whether he wins is left open.
      healthOfTheCareless += Against(boss.name, player, false).lowestHealth / Players;
    }
    // One of the eight may lose. The limits below are for averages, so a single fight may lie
    // outside of them.
    EXPECT_GE(won, Players - 1);
    EXPECT_GT(seconds, boss.shortest);
    EXPECT_LT(seconds, boss.longest);
    EXPECT_GT(health, 0.35);
    EXPECT_LT(health, 0.8);
    EXPECT_LT(healthOfTheCareless, 0.5);
  }
}

}  // namespace
}  // namespace game
