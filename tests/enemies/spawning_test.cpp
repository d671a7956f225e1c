/*
 * Plays whole small games around one or a few regions described in JSON, and checks when their
 * enemies appear, stay away and return. A test makes a Wilderness, waits for an enemy, slays it,
 * then lets time pass, moves the player or starts the game again. What must outlast a restart is
 * kept in the map state and, for bosses, also in the player's save, so many tests look into both
 * or tamper with them. Later ones cover what a death tells and pays to others, enemies placed by
 * hand, and the sign on the minimap.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "enemies/spawning/placed_enemy_respawn_monitor.h"
#include "enemies/spawning/region_state.h"
#include "enemies/spawning/ui_minimap_item_display.h"
#include "engine/screen/text.h"
#include "playerdata/data_manager_time.h"
#include "progression/quests/quest_manager.h"
#include "save/records/map_state_data.h"
#include "tests/enemies/wilderness.h"
#include "world/minimap/static_minimap_controller.h"
#include "world/minimap/static_minimap_item.h"

using namespace game;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// In ticks, the unit in which the times of return are stored.
constexpr int64_t Hour = 3600 * TicksPerSecond;
// Region 3 of map 1, the one that Region() describes. The map state files its enemies under this
// number, one slot for each.
constexpr int Key = RegionState::CompositeRegionKey(1, 3);

// Region 3 with an ordinary enemy, and whatever else a test wants of it.
std::string Region(const std::string& more = "") {
  // What is added has to begin with a comma. It stands after the defaults, and a field given again
  // replaces the earlier one: with "spawnCount": 3 added there are three enemies.
  return R"({"regionId": 3, "enemyId": 1, "spawnCount": 1, "pointCooldown": 8, "Rewards": [
    {"RewardType": "Gem", "Quantity": 1}, {"RewardType": "Gem", "Quantity": 100}])" +
         more + "}";
}
std::string BossRegion(const std::string& more = "") {
  // Replaces the enemy and its time in the same way, and `more` can replace them once again, as
  // with a pointCooldown of 600.
  return Region(R"(, "enemyId": 4, "pointCooldown": 3600)" + more);
}

bool ShowsCountdown() {
  const auto text = FindFirst<engine::Text>();
  // A time such as "59:58" has five characters, so an empty or shorter text doesn't count.
  return text && text->GetText().size() >= 5;
}

}  // namespace

TEST(Regions, ComeToLifeWhenThePlayerIsNear) {
  // With the region at x = 60 the player is 50.1 units away and then 49.9, just on either side of
  // the 50 at which it comes to life.
  for (const auto& [place, enemies] : {std::pair{9.9f, 0u}, {10.1f, 3u}}) {
    Wilderness game(Region(R"(, "position": {"x": 60, "y": 0, "z": 0}, "spawnCount": 3, "pointType": "Dynamic")"));
    game.Go({place, 0, 0});
    game.Run(3);
    EXPECT_EQ(game.Enemies().size(), enemies);
    // Enemies of a "Dynamic" region are scattered, but not farther than this from its middle.
    for (const auto& enemy : game.Enemies()) EXPECT_LE(Distance(enemy->Position(), {60, 0, 0}), 7);
  }
}

TEST(Regions, HaveARareEnemyWhereTheMapShowsIt) {
  // One enemy with 300 s between its lives stands in the very middle, though the region is
  // "Dynamic".
  Wilderness game(Region(R"(, "position": {"x": 20, "y": 0, "z": 0}, "pointType": "Dynamic", "pointCooldown": 300)"));
  ASSERT_TRUE(game.RunUntil([&] { return game.TheEnemy() != nullptr; }));
  EXPECT_LT(Distance(game.TheEnemy()->Position(), {20, 0, 0}), 0.2f);
}

// Two at a look, so that a crowd doesn't come in one frame.
TEST(Regions, ComeToLifeAFewAtATime) {
  std::string regions = Region();
  // The doubled braces are how Format writes a single one.
  for (int i = 4; i < 8; ++i) regions += Format(R"(, {{"regionId": {0}, "enemyId": 1, "spawnCount": 1}})", i);
  Wilderness game(regions);
  game.RunUntil([&] { return game.TheEnemy() != nullptr; });
  ASSERT_EQ(game.Enemies().size(), 2u);
  EXPECT_EQ(game.TheEnemy()->RegionID, 3);
  // Five regions need three looks: two enemies, two more, and the last one.
  game.Run(2.1);
  EXPECT_EQ(game.Enemies().size(), 5u);
}

TEST(Regions, WhoseEnemyHasNoTemplateStandEmpty) {
  // An enemy that can't be made must not keep the next region from getting its own.
  Wilderness game(Region(R"(, "enemyId": 99)") + ", " + Region(R"(, "regionId": 4)"));
  game.Run(4);
  EXPECT_EQ(game.Enemies().size(), 1u);
}

TEST(Regions, HaveAnEnemyBackAfterItsTime) {
  Wilderness game(Region());
  const Vector3 place = game.AwaitEnemy()->SpawnPosition();
  EXPECT_EQ(game.TheEnemy()->RewardItems().size(), 2u);
  EXPECT_EQ(game.TheEnemy()->K, 50);
  game.Slay(game.TheEnemy());
  // The 8 s of pointCooldown lie between the two looks, at 7 and 9.1 s.
  game.Run(7);
  EXPECT_EQ(game.TheEnemy(), nullptr);
  game.Run(2.1);
  ASSERT_NE(game.TheEnemy(), nullptr);
  EXPECT_FALSE(game.TheEnemy()->IsDead());
  EXPECT_EQ(game.TheEnemy()->SpawnPosition(), place);
  EXPECT_EQ(game.TheEnemy()->RewardItems().size(), 1u);  // any one of them, from now on
  game.Slay(game.TheEnemy());
  game.BeginAgain(PlayerGame::Ending::Quit);  // short absences end with the game
  // Back without the 8 s of waiting, but it is remembered that this isn't its first life, or both
  // rewards would be there again.
  ASSERT_NE(game.AwaitEnemy(), nullptr);
  EXPECT_EQ(game.TheEnemy()->RewardItems().size(), 1u) << "a new start pays no more than playing on";
}

TEST(Regions, AreNotEmptyForHoursBecauseTheClockWasWrong) {
  Wilderness game(Region());
  game.Slay(game.AwaitEnemy());
  game.Run(3);
  // The true time turns out to be two hours earlier. If the moment of return were left as it was,
  // the place would stay empty for two hours more, instead of the 5 s that remain.
  DataManager::ApplyServerTimeSnapshot(Clock::UtcSeconds() - 2 * 3600);
  game.Run(9);
  EXPECT_NE(game.TheEnemy(), nullptr);
}

// A phone whose clock was a month ahead for a while, without a network. Nobody stays away longer than he ever does.
TEST(Regions, LoseNobodyToAClockThatWasAhead) {
  constexpr int Month = 30 * 86400;
  // Two kinds of long absence: a boss that is away for 600 s, and an enemy that can be slain once
  // a day and so is missing for a day at most.
  for (const bool isBoss : {false, true}) {
    SCOPED_TRACE(isBoss);
    Wilderness game(isBoss ? BossRegion(R"(, "pointCooldown": 600)") : Region(R"(, "SpawnMaxPerDay": 1)"));
    // Taken before the clock runs ahead, as this is what the server will say later.
    const int64_t truth = Clock::UtcSeconds();
    game.AwaitEnemy();
    game.Pass(Month);
    game.Run(1.1);
    // This death is recorded with the wrong date, so its time of return lies a month ahead as
    // well.
    game.Slay(game.AwaitEnemy());
    game.Run(3);
    DataManager::ApplyServerTimeSnapshot(truth);
    game.Run(1.1);
    // Nobody may be away longer than his own time, counted from the corrected present.
    const int64_t latest = RegionState::GetCurrentTicks() + (isBoss ? 600 : 86400) * TicksPerSecond;
    EXPECT_LE(RegionState::GetRespawnTicks(Key, 0), latest);
    EXPECT_LE(DataManager::GetBossRespawnCooldown(Key), latest) << "the player's save says so, too";
    game.Pass(600);
    DataManager::ApplyServerTimeSnapshot(truth + 610);
    game.Run(1.1);
    EXPECT_NE(game.AwaitEnemy(), nullptr);
  }
}

TEST(Regions, BringNobodyBackForAPhoneClockSetAhead) {
  Wilderness game(BossRegion(R"(, "pointCooldown": 600)"));
  // Has to be set before the new start, so that this start already goes without the true time.
  game.knowsTime = false;
  game.BeginAgain(PlayerGame::Ending::Quit);
  game.Slay(game.AwaitEnemy());
  game.Run(3);
  // Only the clock of the device jumps here. A day seems to have gone by, far more than the 600 s,
  // and still nobody may come, while Pass below lets the time really go by.
  game.TurnClock(86400);
  game.Run(20);
  EXPECT_EQ(game.TheEnemy(), nullptr);
  game.Pass(600);
  EXPECT_NE(game.AwaitEnemy(), nullptr);
}

// On this device, or else in the player's save; and also while the game is closed.
TEST(Regions, HaveABossBackAfterItsTime) {
  Wilderness game(BossRegion());
  game.Slay(game.AwaitEnemy());
  game.Run(3);
  EXPECT_EQ(FindFirst<engine::Text>()->GetText(), "59:58");
  for (const bool isMapStateLost : {false, true}) {
    // The file and its backup both go, so in the second round only the player's save can tell that
    // the boss is away.
    if (isMapStateLost) game.Disk().Remove("mapStateData.dat"), game.Disk().Remove("mapStateData.dat.bak");
    game.BeginAgain(PlayerGame::Ending::Killed);
    game.Run(3);
    EXPECT_EQ(game.TheEnemy(), nullptr);
    EXPECT_TRUE(ShowsCountdown());
  }
  game.Pass(3600);
  game.BeginAgain(PlayerGame::Ending::Killed);
  EXPECT_NE(game.AwaitEnemy(), nullptr);
  EXPECT_FALSE(ShowsCountdown());
  // 0 stands for nobody being away, so the old time is cleared once the boss is back.
  EXPECT_EQ(RegionState::GetRespawnTicks(Key, 0), 0);
}

TEST(Regions, RememberWhoIsAway) {
  Wilderness game(Region(R"(, "spawnCount": 3, "isOfflineReviveEnabled": true)"));
  const int64_t now = Clock::UtcTicks();
  // Slot 0 was never away, slot 1 is away for another hour, and the time of slot 2 is over, which
  // makes two enemies. No region belongs to 77, so its entry is dropped.
  DataManager::MapStateData->RegionRespawnTicks = {{Key, {0, now + Hour, now - Hour}}, {77, {now - Hour}}};
  game.Run(4);
  EXPECT_EQ(game.Enemies().size(), 2u);
  EXPECT_EQ(DataManager::MapStateData->RegionRespawnTicks.size(), 1u);
  // One is missing, but a countdown is only for a region where nobody is left.
  EXPECT_FALSE(ShowsCountdown());
}

TEST(Regions, TakeOverWhatOlderVersionsRemembered) {
  Wilderness game(Region(R"(, "spawnCount": 4, "isOfflineReviveEnabled": true)"));
  const int64_t now = Clock::UtcTicks();
  // The old list mixes two kinds of numbers: 600 is a rest in seconds, the next two are moments in
  // ticks, and the last is far beyond any real date.
  DataManager::MapStateData->RegionEnemyCooldowns = {{Key, {600, now + Hour, now - Hour, INT64_MAX / 2}}};
  game.Run(0.1);
  EXPECT_TRUE(DataManager::MapStateData->RegionEnemyCooldowns.empty());
  // The seconds become a moment counted from now, a moment still to come is kept, and one that has
  // passed becomes 0.
  EXPECT_EQ(RegionState::GetRespawnTicks(Key, 0), now + 600 * TicksPerSecond);
  EXPECT_EQ(RegionState::GetRespawnTicks(Key, 1), now + Hour);
  EXPECT_EQ(RegionState::GetRespawnTicks(Key, 2), 0);
}

// Three enemies, twice a day. At midnight all are back.
TEST(Regions, LoseOnlySoManyEnemiesADay) {
  Wilderness game(Region(R"(, "spawnCount": 3, "SpawnMaxPerDay": 2)"));
  for (int day = 0; day < 2; ++day) {
    SCOPED_TRACE(day);
    for (int kills = 0; kills < 6; ++kills) {
      // One that has just appeared can't be hurt yet, and a blow at it would be lost without a
      // kill.
      const auto isAlive = [](const Ref<EnemyBase>& enemy) { return !enemy->IsDead() && enemy->IsDamageable(); };
      ASSERT_TRUE(game.RunUntil([&] { return std::ranges::any_of(game.Enemies(), isAlive); }, 20)) << kills;
      // Held in a variable, so that what find_if returns points into a list that still exists.
      const auto enemies = game.Enemies();
      game.Slay(*std::ranges::find_if(enemies, isAlive));
    }
    // Far longer than the 8 s of an ordinary return: after 3 times 2 kills the day is used up.
    game.Run(30);
    EXPECT_EQ(game.Enemies().size(), 0u);
    EXPECT_TRUE(ShowsCountdown());
    game.BeginAgain(PlayerGame::Ending::Quit);
    // About 99 units away, where the region is asleep. The minimap has to know that it is empty
    // all the same.
    game.Go({70, 0, 70});
    game.Run(2);
    EXPECT_LT(FindFirst<StaticMinimapItem>()->IconColor.r, 0.9f) << "from afar the region seems to be full";
    game.Go({});
    game.Run(5);
    EXPECT_EQ(game.Enemies().size(), 0u);
    game.Pass(24 * 3600);
    game.Run(3);
    EXPECT_EQ(game.Enemies().size(), 3u);
  }
}

TEST(Regions, KeepTheWoundsAndTheEndOfWhoLivesOnce) {
  Wilderness game(Region(R"(, "spawnRule": "OneTimeOnly")"));
  game.AwaitEnemy()->ObjectTakeDamage(50, game.hero);
  game.TheEnemy()->Heal(30);
  game.BeginAgain(PlayerGame::Ending::Quit);
  // 100 - 50 + 30 = 80, which has to come through the restart.
  EXPECT_EQ(game.AwaitEnemy()->CurrentHealth(), 80);
  game.TheEnemy()->ObjectTakeDamage(10, game.hero);
  game.Go({70, 0, 0});
  // At 70 units the enemy is taken away. Its 80 - 10 = 70 must be there when the player returns.
  game.Run(2);
  EXPECT_EQ(game.TheEnemy(), nullptr);
  game.Go({});
  EXPECT_EQ(game.AwaitEnemy()->CurrentHealth(), 70);
  game.Slay(game.TheEnemy());
  game.Run(0.1);
  game.BeginAgain(PlayerGame::Ending::Killed);
  game.Run(12);
  EXPECT_EQ(game.TheEnemy(), nullptr);
  // The region exists, so the call succeeds, but it doesn't raise one who lives only once.
  EXPECT_TRUE(EnemiesMonitor::Instance()->ForceRespawnRegion(1, 3));
  EXPECT_EQ(game.TheEnemy(), nullptr);
}

TEST(Regions, LetABossKeepItsRewardUntilItIsEarned) {
  Wilderness game(BossRegion());
  const RewardItems carried = game.AwaitEnemy()->RewardItems();
  // One of the two rewards in the list is chosen when the boss appears. A new choice at each start
  // would let the player try until he likes it.
  ASSERT_EQ(carried.size(), 1u);
  for (int i = 0; i < 2; ++i) {
    game.BeginAgain(PlayerGame::Ending::Quit);
    EXPECT_EQ(game.AwaitEnemy()->RewardItems(), carried);
  }
  // The stored number points beyond the two rewards there are, so a valid one has to be chosen
  // instead.
  DataManager::MapStateData->RegionActiveRewardIndices[Key][0] = 7;  // of a list that was longer
  game.BeginAgain(PlayerGame::Ending::Quit);
  EXPECT_EQ(game.AwaitEnemy()->RewardItems().size(), 1u);
  game.Slay(game.TheEnemy());
  // -1 means that nothing is chosen, so the next boss gets a reward of its own.
  EXPECT_EQ(RegionState::GetActiveReward(Key, 0), -1);
}

TEST(Regions, AreFilledWhenTheirQuestBegins) {
  Wilderness game(Region());
  // The first quest is done by a single merge. The second then wants kills in region 3.
  FindFirst<ConfigHolder>()->Read(R"({"QuestConfigSO": {"Groups": [{"GroupID": 1, "Quests": [
      {"ID": 1, "QuestType": "Merge", "TargetCount": 1},
      {"ID": 2, "QuestType": "KillEnemy", "MapID": 1, "TargetIDs": [3], "TargetCount": 5}]}]}})");
  SceneObject::Make("quests")->Add<QuestManager>();
  game.Slay(game.AwaitEnemy());
  game.Run(3);
  EXPECT_EQ(game.TheEnemy(), nullptr);
  GameEvents::OnMergeEquipment();
  // No time has run since the merge: the quest fills the region within the event, only 3 s into
  // the 8 s of waiting.
  EXPECT_NE(game.TheEnemy(), nullptr);
}

TEST(Regions, CanBeFilledForAQuest) {
  Wilderness game(BossRegion(R"(, "position": {"x": 53, "y": 0, "z": 0})"));  // farther than where it comes by itself
  game.Run(2);
  const auto monitor = EnemiesMonitor::Instance();
  // There is no region 4 here, and the caller is told so.
  EXPECT_FALSE(monitor->ForceRespawnRegion(1, 4));
  // The second round fills it again after a kill, long before the hour of the boss is over.
  for (int i = 0; i < 2; ++i) {  // also where nobody has been yet
    EXPECT_TRUE(monitor->ForceRespawnRegion(1, 3));
    const auto boss = monitor->GetClosestActiveEnemyByRegion(3, {}, 1);
    ASSERT_NE(boss, nullptr);
    EXPECT_EQ(monitor->GetClosestActiveEnemy(4, {}), boss);
    game.Slay(game.AwaitEnemy());
    // The fallen boss may still lie there, but it no longer counts as active.
    EXPECT_EQ(monitor->GetClosestActiveEnemyByRegion(3, {}, -1), nullptr);
    game.Run(3);
    EXPECT_EQ(game.TheEnemy(), nullptr);
  }
  // The place of the region is known even while no enemy stands in it.
  EXPECT_EQ(monitor->GetClosestRegionPosition(4, {}), (Vector3{53, 0, 0}));
  EXPECT_EQ(monitor->GetRegionPositionByRegionId(3, {}, 2), std::nullopt);
}

TEST(Regions, FilledForAQuestBeforeTheirLandIsThereAreNotEmptyAfterARestart) {
  Wilderness game(BossRegion(R"(, "position": {"x": 500, "y": 0, "z": 0})"));
  // Written to the player's save alone. The new start has to read it from there, hence the check
  // that the region is empty at first.
  DataManager::SetBossRespawnCooldown(Key, RegionState::GetCurrentTicks() + Hour);
  game.BeginAgain(PlayerGame::Ending::Quit);
  game.Run(2);
  EXPECT_TRUE(EnemiesMonitor::Instance()->IsEmptyFor(10, 1, 3));
  EnemiesMonitor::Instance()->ForceRespawnRegion(1, 3);
  game.BeginAgain(PlayerGame::Ending::Quit);
  game.Run(2);
  // At 500 units no enemy has been made, so only the stored times can be cleared, and the one in
  // the player's save has to go as well.
  EXPECT_FALSE(EnemiesMonitor::Instance()->IsEmptyFor(10, 1, 3));
}

TEST(Regions, HurryForDevelopers) {
  Wilderness game(BossRegion());
  game.Slay(game.AwaitEnemy());
  game.Run(2);
  EnemiesMonitor::Instance()->SetRespawnDelayOverride(true);
  // About 4 s in place of an hour, and also for a boss that was already waiting when the switch
  // was turned.
  game.Run(4.1);
  EXPECT_NE(game.TheEnemy(), nullptr);
}

TEST(Regions, KeepOnlyTheirNeighbourhoodAlive) {
  Wilderness game(Region(R"(, "spawnRule": "OneTimeOnly")") + ", " + Region(R"(, "regionId": 4)"));
  game.AwaitEnemy();
  game.Run(1);
  for (const auto& enemy : game.Enemies()) enemy->ObjectTakeDamage(30, game.hero);
  // Coming and going have different limits, so that a player on the edge doesn't make enemies
  // flicker. At 54 both stay, at 56 they go, at 52 they are still away, and below 50 they return.
  for (const auto& [place, enemies] : {std::pair{54.0f, 2u}, {56.0f, 0u}, {52.0f, 0u}, {49.0f, 2u}}) {
    game.Go({place, 0, 0});
    game.Run(3);
    EXPECT_EQ(game.Enemies().size(), enemies) << place;
  }
  // Only who lives once keeps its wounds. The one of region 4 comes back healthy.
  for (const auto& enemy : game.Enemies()) EXPECT_EQ(enemy->CurrentHealth() < 95, enemy->RegionID == 3);
  game.Slay(EnemiesMonitor::Instance()->GetClosestActiveEnemyByRegion(4, {}, 1));
  game.Go({70, 0, 0});
  game.Run(2);
  game.Go({});
  game.Run(3);
  // Some 5 s have passed since the death, less than the 8 s it takes, so only the one of region 3
  // is there.
  EXPECT_EQ(game.Enemies().size(), 1u);  // going away brings nobody back early
}

// ---- what a death means to others ----

TEST(Regions, TellWhoFellButNotWhoFled) {
  Wilderness game(BossRegion(R"(, "enemyId": 7)"));
  game.Hear(GameEvents::OnAnyMonsterKilled, "any");
  game.Hear(GameEvents::OnRegionMonsterKilled, "region");
  game.Hear(GameEvents::OnNormalMonsterKilled, "normal");
  game.Hear(GameEvents::OnBossFirstKill, "first");
  game.Hear(GameEvents::OnBossKilled, "boss");
  game.Hear(GameEvents::OnMapDataChanged, "map");
  // It leaves without having been killed: no event may be heard, and yet the place is empty
  // afterwards.
  game.AwaitEnemy()->DespawnWithoutDeath();
  game.Run(3);
  EXPECT_THAT(game.TakeHeard(), ElementsAre());
  EXPECT_EQ(game.TheEnemy(), nullptr);
  EnemiesMonitor::Instance()->ForceRespawnRegion(1, 3);
  game.Slay(game.AwaitEnemy());
  EXPECT_THAT(game.TakeHeard(), ElementsAre("any 7", "region 3 1", "first 7", "boss"));
  game.Run(3);
  // The map is told of it later than the kill, and once.
  EXPECT_THAT(game.TakeHeard(), ElementsAre("map 2"));
}

TEST(Regions, PayTheFirstVictoryOnce) {
  const std::string bonus = R"(, "spawnCount": 2, "Rewards": [{"RewardType": "Gem", "Quantity": 1}],
                                "FirstBonusRewards": [{"RewardType": "Gem", "Quantity": 40}])";
  Wilderness game(BossRegion(bonus));
  game.AwaitEnemy();
  game.Run(1.2);
  // Goes through a copy, so that the kills can't change the list under the loop.
  for (const auto& boss : std::vector(game.Enemies())) game.Slay(boss);
  game.Run(4);
  EXPECT_EQ(game.Player().Gem, 41);
}

TEST(Regions, BringBackWhoWasPlacedByHand) {
  // The region lies about 85 units away and stays asleep, so that the guard is the only enemy.
  Wilderness game(Region(R"(, "position": {"x": 60, "y": 0, "z": 60})"), "PlacedEnemyRespawnMonitor");
  const auto guard = Instantiate(Templates::Get("enemies/slime"), {3, 0, 3}, {}, game.world)->Get<EnemyBase>();
  game.Hear(GameEvents::OnAnyMonsterKilled, "any");
  game.Run(0.1);
  game.Slay(guard);
  // Placed by hand, it has no enemy ID to tell, hence -1.
  EXPECT_THAT(game.heard, ElementsAre("any -1"));
  game.Run(4);
  EXPECT_FALSE(guard->Owner().IsActive());
  game.Run(4);
  // The same object is switched on again, which is why the old reference can still be used.
  EXPECT_TRUE(guard->Owner().IsActive());
  EXPECT_FALSE(guard->IsDead());

  const auto monitor = EnemiesMonitor::Instance().As<PlacedEnemyRespawnMonitor>();
  monitor->RegisterEnemy(guard, 1, 1);  // once more
  // Registered anew with these numbers, it comes back after the first death within 6 s, and after
  // the second no more.
  for (const bool comesBack : {true, false}) {
    game.Slay(guard);
    game.Run(6);
    EXPECT_EQ(guard->Owner().IsActive(), comesBack);
  }
}

// ---- on the minimap ----

TEST(Regions, ShowOnTheMinimapWhoIsThere) {
  Wilderness game(BossRegion());
  MakeObject(R"({"components": {"RectTransform": {}, "Canvas": {}, "StaticMinimapController": {
    "IconPrefab": "#Icon", "IconsHolder": ".", "IconsHolderCustom": "."}},
    "children": [{"name": "Icon", "active": false, "components": {"RectTransform": {}, "Image": {}}}]})");
  game.Run(0.1);
  const auto sign = FindFirst<StaticMinimapItem>();
  ASSERT_NE(sign, nullptr);
  const auto widget = sign->InstantiatedUI;
  ASSERT_NE(widget, nullptr);
  const auto time = widget->FindChild("Cooldown");
  game.AwaitEnemy()->Owner().SetPosition({5, 0, 5});
  game.Run(0.1);
  // While the boss lives its sign goes where it goes, not where the region is.
  EXPECT_EQ(sign->Position(), (Vector3{5, 0, 5}));
  EXPECT_FALSE(time->IsActive());
  game.Slay(game.TheEnemy());
  game.Run(2);
  EXPECT_TRUE(time->IsActive());
  // Cut short on purpose: any time from 59:50 to 59:59 will do.
  EXPECT_THAT(time->GetInChildren<engine::Text>()->GetText(), HasSubstr("59:5"));
  // With the boss gone, the sign is back at the place of the region, here the origin.
  EXPECT_EQ(sign->Position(), Vector3{});
}
