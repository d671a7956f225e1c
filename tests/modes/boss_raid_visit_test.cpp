// A match of the boss raid as a player sees it: title, countdown, the boss, blessings, the end, the way home.
//   BOSS=91 for another one than this week's
#include <gmock/gmock.h>

#include "config/config_holder.h"
#include "config/records/boss_raid.h"
#include "enemies/attacks/enemy_hybrid_combat.h"
#include "enemies/enemy_base.h"
#include "engine/picture/camera.h"
#include "engine/screen/text.h"
#include "modes/boss_raid/boss_raid_mode.h"
#include "modes/boss_raid/boss_raid_spawner.h"
#include "player/auto_play/auto_play_manager.h"
#include "player/health/player_health.h"
#include "playerdata/modes/data_manager_boss_raid.h"
#include "playerdata/modes/data_manager_seasons.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "tests/modes/mode_visit.h"

using namespace game;
using enum BossRaidState;

namespace {

// Takes a player through the boss raid's lobby, shop, missions, fight and result by tapping scene
// objects as they stand on the screen. The constructor equips a player who can pay and who lasts
// long in a fight, adds tickets and lets the game run before a test begins. One test stays in the
// lobby over two season boundaries; the other plays a match in strict order, since each tap needs
// the screen that the step before it opened.
struct BossRaidVisit : ModeVisit {
  BossRaidVisit()
      : ModeVisit([](PlayerData& player) {
          player.Gem = 500;
          player.SkipAdsTicketCount = 3;
          // Besides health, this raises every stat from StrikeAttack on in the order of the enum,
          // so moving entries of StatType changes who gets the factor of 50.
          for (auto& stat : player.PlayerStats)
            if (stat->StatType == StatType::MaxHealth || stat->StatType >= StatType::StrikeAttack) stat->Value *= 50;
        }) {
    // The boss is written into all seasons, so it doesn't matter which one is current.
    if (const char* const boss = std::getenv("BOSS"))
      for (const BossRaidSeason& season : Config().GetBossRaidSystemConfig()->SeasonConfig->Seasons)
        const_cast<BossRaidSeason&>(season).BossId = std::atoi(boss);
    DataManager::AddBossRaidTickets(3);
    game.Run(5);
  }

  // Valid only while a raid exists, that is after the fight was entered from the lobby.
  static BossRaidMode& Raid() { return *BossRaidMode::Instance(); }
  bool RunUntil(BossRaidState state, double seconds = 20) {
    return game.RunUntil([&] { return Raid().CurrentState() == state; }, seconds);
  }
};

}  // namespace

TEST_F(BossRaidVisit, ALobbyThatStaysOpenKeepsUpWithItsSeason) {
  const auto layers = LayerManager::Instance();
  // Looks the text up anew at each call, so it can be compared before and after the season
  // changes.
  const auto nameOfBoss = [&] {
    return layers->GetLayer(LayerType::BossRaidLayer)->Owner().FindChild("Panel/Hall/Name")->Get<Text>()->GetText();
  };
  // Counts to the end of whatever runs now. The first use below leads from the season into the
  // break, the second from the break into the next season.
  const auto secondsLeft = [] {
    int64_t seconds;
    bool isBreak;
    DataManager::GetCurrentBossRaidSeason(seconds, isBreak);
    return static_cast<double>(seconds);
  };
  layers->ShowBossRaidLayer();
  game.Run(1);
  const std::string boss = nameOfBoss();
  const int tickets = DataManager::GetBossRaidTickets();
  game.Pass(secondsLeft() + 1);
  game.Run(2);
  ASSERT_TRUE(layers->IsLayerActive(LayerType::BossRaidLayer)) << "it counts down to the next one";
  Tap(layers->GetLayer(LayerType::BossRaidLayer)->Owner().FindChild("Panel/Fight"));
  EXPECT_TRUE(layers->IsLayerActive(LayerType::Feedback)) << "nobody can be fought in the break";
  EXPECT_EQ(DataManager::GetBossRaidTickets(), tickets);
  // Cleared away, so that the Feedback expected after the next change must be a new one.
  layers->HideLayer(LayerType::Feedback);

  Tap(layers->GetLayer(LayerType::BossRaidLayer)->Owner().FindChild("Panel/More/Shop"));
  ASSERT_TRUE(layers->IsLayerActive(LayerType::BossRaidShopLayer));
  // Lies over the shop when the season changes: the shop has to close beneath it while the reward
  // stays.
  layers->ShowRewardLayer({{.RewardType = RewardType::Gem, .Quantity = 1}});
  game.Pass(secondsLeft() + 1);
  game.Run(2);
  EXPECT_FALSE(layers->IsLayerActive(LayerType::BossRaidShopLayer)) << "it would sell by the old season's counts";
  EXPECT_THAT(layers->GetActiveLayers(),
              testing::ElementsAre(LayerType::HUD, LayerType::BossRaidLayer, LayerType::Topbar, LayerType::Reward,
                                   LayerType::Feedback))
      << "it covers nothing that he reads";
  // Needs two successive seasons with different bosses.
  EXPECT_NE(nameOfBoss(), boss);
  EXPECT_TRUE(layers->IsLayerActive(LayerType::Feedback));
  game.Keep("new season", 0.3);
}

TEST_F(BossRaidVisit, FromTheTitleToTheWayHome) {
  LayerManager::Instance()->ShowBossRaidLayer();
  game.Keep("00 lobby", 1.5);
  // Waits a second before it looks for the layer, so that one opened by the previous tap has time
  // to come up.
  const auto touch = [this](LayerType screen, std::string_view path) {
    game.Run(1);
    Tap(LayerManager::Instance()->GetLayer(screen)->Owner().FindChild(path));
  };
  touch(LayerType::BossRaidLayer, "Panel/More/Missions");
  game.Keep("00 missions", 1);
  touch(LayerType::BossRaidMissionLayer, "Panel/CloseButton");
  touch(LayerType::BossRaidLayer, "Panel/More/Shop");
  game.Keep("00 shop", 1);
  touch(LayerType::BossRaidShopLayer, "Panel/CloseButton");
  touch(LayerType::BossRaidLayer, "Panel/Fight");
  ASSERT_TRUE(game.RunUntil([] { return GameMode::IsInGameMode(); }, 20));
  game.Keep("01 title", 1.2);
  game.Keep("02 countdown", 1.6);
  ASSERT_TRUE(RunUntil(InProgress));
  EXPECT_FALSE(Part("RaidHud/Banner/News")->IsActive()) << "what the raid is about is still to be read";
  game.Keep("03 start", 0.8);
  // The spawner is found once, when the lambda is made; the boss is asked for each time, because
  // there is none until it has spawned.
  const auto isAttacked = [spawner = FindFirst<BossRaidSpawner>()] {
    return spawner->SpawnedBoss() && spawner->SpawnedBoss()->combatHandler->IsPerformingAttack();
  };
  ASSERT_TRUE(game.RunUntil(isAttacked, 10));
  EXPECT_GT(Camera::Main()->ToViewport(RunningGame::Hero().Position()).y, 0.4f) << "he stands under the thumb";
  game.Keep("04 boss", 0.5);
  // An empty answer means that a finger can reach it; otherwise the text gives the reason.
  EXPECT_EQ(Finger::WhyOutOfReach(Part("RaidHud/AutoPlay/Button")), "");
  AutoPlayManager::Instance()->StartAutoPlay(true);
  // Keeps him alive until the blessings are offered, as a death would finish the raid first.
  RunningGame::Hero().Health->BeginInvincibility();
  game.Keep("05 fight", 6);
  ASSERT_TRUE(RunUntil(ChoosingBuff));
  game.Keep("06 blessings", 2);
  touch(LayerType::ChooseBuff, "Panel/Cards/First/Face");
  game.Keep("07 blessed", 0.5);
  EXPECT_EQ(Raid().CurrentState(), InProgress);
  Touch("RaidHud/Info/Blessings");
  game.Keep("08 received", 0.5);
  Touch("RaidHud/Received/Panel/GoOn");
  EXPECT_FALSE(Raid().IsPaused());
  RunningGame::Hero().Health->BeginInvincibility();
  game.Keep("09 fight", 8);
  EXPECT_GT(Raid().SessionDamage(), 0);
  // Has to come before the blow, which is far beyond even the fifty-fold health.
  RunningGame::Hero().Health->EndInvincibility();
  RunningGame::Hero().Health->ObjectTakeDamage(1e9f, Ref<IDamageSource>());
  ASSERT_TRUE(RunUntil(Finished, 1));
  for (int i = 0; i < 8; ++i) game.Keep(Format("10 end {0}", i), 0.4);
  game.Run(2);
  Touch("RaidEnd/Result/Ways/Leave");
  EXPECT_FALSE(GameMode::IsInGameMode());
  game.Keep("11 lobby", 1);
  EXPECT_GT(DataManager::GetBossRaidTokens(), 0);
}
