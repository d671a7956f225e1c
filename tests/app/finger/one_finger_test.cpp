// Who knows the game reaches all of it by touches.
#include "tests/app/finger/one_finger.h"

#include <gmock/gmock.h>

#include "config/records/quests.h"
#include "devserver/letters.h"
#include "playerdata/data_manager_teleports.h"
#include "playerdata/quests/data_manager_quests.h"
#include "tests/app/rich_player.h"
#include "tests/support/game_server.h"
#include "tests/support/play_test.h"

using namespace game;

namespace {

// His quests are on the third map, and he stands on the first.
void HaveMuchToDo(PlayerData& player) {
  // Health is multiplied by both, 20 * 20 = 400, and the other stats by 20 alone.
  constexpr float AsStrongAsThere = 20, UntilTheRaidsBlessings = 20;
  MakeRich(player);
  player.Gem = 3000;
  DataManager::SetDiggingShovelCount(20);
  // The modes open with bosses, so these count as killed from the start.
  for (const int boss : {Config().GetIdBossUnlockPet(), Config().GetIdBossUnlockArena(),
                         Config().GetIdBossUnlockBossRaid(), Config().GetIdBossUnlockTower()})
    player.KilledBosses.push_back(boss);
  for (const auto& stat : player.PlayerStats)
    stat->Value *= AsStrongAsThere * (stat->StatType == StatType::MaxHealth ? UntilTheRaidsBlessings : 1);
  for (const int land : {2, 3}) DataManager::ActivateTeleportBiome(land);
  for (const QuestGroupData& chapter : Config().GetQuestGroups())
    for (const QuestData& quest : chapter.Quests) {
      // Chapters 1 and 2 are finished, which leaves the third as the first with open quests.
      // Progress is filled up before the claim, quest by quest.
      if (chapter.GroupID >= 3) continue;
      DataManager::SetMainQuestProgressToValue(quest.ID, quest.TargetCount, quest.TargetCount);
      DataManager::TryClaimMainQuestReward(quest.ID, false);
    }
}

// What `met` has to contain in the end. Matches::Enter notes a match as "match " and the first
// word of its name, so a match called "Tower FLOOR 7" counts as "match Tower". The other entries
// are names of pages, noted by Pages::Meet when they come up. A page that gets another name has to
// be changed here too, or the test waits out its whole time for the old one.
constexpr std::string_view Everything[] = {"match Tower",
                                           "match EssenceHunt",
                                           "match BossRaid",
                                           "match Arena",
                                           "ArenaHistoryLayer",
                                           "ArenaShopLayer",
                                           "BattlePass",
                                           "BossRaidMissionLayer",
                                           "BossRaidShopLayer",
                                           "ChangeNameLayer",
                                           "ChooseBuff",
                                           "DropRateLayer",
                                           "Forge",
                                           "InventoryEquipment",
                                           "LeaderBoardLayer",
                                           "LoadoutLayer",
                                           "MailDetail",
                                           "MainQuest",
                                           "MergeEquipment",
                                           "MileStoneTower",
                                           "OpenChest",
                                           "OpenEggPet",
                                           "PetInfoLayer",
                                           "PetSummonRate",
                                           "PlayerStatInfo",
                                           "ProfileLayer",
                                           "QuestLayer/Third",
                                           "RankingRewards",
                                           "RelicDiggingRate",
                                           "RelicInfoLayer",
                                           "RelicLayer/Sets",
                                           "SettingLanguage",
                                           "Shop/Stats",
                                           "SoulOrbGuide",
                                           "Teleport"};

// The views point at the literals above, so the result doesn't depend on how long the player
// lives.
std::vector<std::string_view> Missing(const OneFinger& player) {
  std::vector<std::string_view> missing;
  for (const std::string_view what : Everything)
    if (!player.met.contains(std::string(what))) missing.push_back(what);
  return missing;
}

// A strong player with a long list of things to do, on a phone that is online and has servers to
// talk to.
struct WholeGame : PlayTest {
  WholeGame() {
    game.UseNetwork();
    game.Phone().isOnline = true;
    game.PlayAs(4, &HaveMuchToDo);
    // The game is quit after the player is prepared and started again below. In between the server
    // begins to serve and the address for letters is set, so the run under test has both from its
    // first moment.
    game.Quit();
    server.Serve();
    Deployment::Set("ContentServer", post.Address());
    game.Start();
    player.isExperienced = true;
  }
  GameServer server;
  LetterServer letters;
  // It answers out of `letters` and so is declared after it: members are built in this order and
  // destroyed in reverse. A path without a letter gets a 404.
  HttpLoopback post{[this](const DevServer::Request& request) {
    return letters.Reply(request.path).value_or(DevServer::Answer{.status = 404});
  }};
  OneFinger player{game};
};

}  // namespace

TEST_F(WholeGame, IsMetWithinTwentyFiveMinutes) {
  // He stops as soon as nothing is missing; the 1500 seconds are only the most he may take, by his
  // own clock.
  player.PlayUntil([this] { return Missing(player).empty(); }, 25 * 60);
  EXPECT_THAT(Missing(player), testing::IsEmpty());
  // Checked apart from the list, because he can meet everything and still have been stuck
  // somewhere on the way.
  EXPECT_THAT(player.puzzles, testing::IsEmpty());
  if (HasFailure())
    for (const std::string& deed : player.deeds) std::puts(deed.c_str());
}

TEST_F(WholeGame, PlaysOnByItselfWhileNobodyLooks) {
  EXPECT_TRUE(player.LeaveItPlaying());
  const Vector3 place = RunningGame::Hero().Position();
  // The game runs here without the player's loop, so no habit of his can move the hero. More than
  // 5 units within 60 seconds must come from auto play.
  EXPECT_TRUE(game.RunUntil([&] { return Distance(RunningGame::Hero().Position(), place) > 5; }, 60));
  player.TakeBack();
  // The first second after taking back isn't measured. Over the next three the hero has to stay
  // within half a unit.
  game.Run(1);
  const Vector3 there = RunningGame::Hero().Position();
  game.Run(3);
  EXPECT_LT(Distance(RunningGame::Hero().Position(), there), 0.5f);
}
