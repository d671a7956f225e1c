// A whole visit to the tower as a player sees it: waves, a boss, victory, the next floor, death, revival, death, home.
#include <gmock/gmock.h>

#include "config/config_holder.h"
#include "engine/picture/atmosphere.h"
#include "engine/screen/image.h"
#include "modes/game_mode_manager.h"
#include "modes/tower/tower_climbing_mode.h"
#include "modes/tower/tower_climbing_spawner.h"
#include "player/auto_play/auto_play_manager.h"
#include "player/health/player_health.h"
#include "playerdata/modes/data_manager_tower.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "tests/modes/mode_visit.h"
#include "world/ambience/random_snow_weather_controller.h"

using namespace game;
using enum TowerClimbingState;

namespace {

// Enters the tower mode in a running game, steps the clock until the mode reports a wanted state,
// and then looks at the save, the screen, the sky and the enemies. The fixture writes tickets and
// floors into the save and lets the game run a little, so a test starts from these values or
// overwrites them before it enters. Tower() dereferences the mode's instance, which is why the
// tests wait for IsInGameMode before they ask it anything.
struct TowerVisit : ModeVisit {
  TowerVisit()
      : ModeVisit([](PlayerData& player) {
          player.Gem = 500;
          player.SkipAdsTicketCount = 3;
        }) {
    DataManager::AddTowerTickets(3);
    DataManager::SetTowerCurrentFloor(5);
    DataManager::SetTowerMaxRealFloorPlayed(4);
    game.Run(5);
  }

  static TowerClimbingMode& Tower() { return *TowerClimbingMode::Instance(); }
  bool RunUntil(TowerClimbingState state, double seconds = 20) {
    return game.RunUntil([&] { return Tower().CurrentState() == state; }, seconds);
  }
};

}  // namespace

TEST_F(TowerVisit, FromTheFirstWaveToTheWayHome) {
  ASSERT_TRUE(GameModeManager::Instance()->EnterMode(GameModeType::TowerClimbing));
  // The order around && matters: RunUntil reads the tower's instance, so it must not be called
  // before the game is in the mode.
  ASSERT_TRUE(game.RunUntil([] { return GameMode::IsInGameMode(); }, 20) && RunUntil(FloorTransition));
  game.Keep("01 floor", 1);
  ASSERT_TRUE(RunUntil(WaveTransition));
  game.Keep("02 countdown", 0.4);
  ASSERT_TRUE(RunUntil(WaveInProgress));
  game.Keep("03 wave", 0.8);
  game.Keep("04 fight", 5);
  RunningGame::Hero().Health->BeginInvincibility();
  // Both halves are needed: WaveInProgress already holds in the first wave, and the index alone
  // does not tell whether the boss wave has begun.
  ASSERT_TRUE(FightUntil([] { return Tower().CurrentWaveIndex() == 2 && Tower().CurrentState() == WaveInProgress; }));
  game.Keep("05 boss", 0.7);
  game.Keep("05 boss fight", 4);
  ASSERT_TRUE(FightUntil([] { return Tower().CurrentState() == Victory; }));
  game.Keep("06 victory begins", 0.75);
  game.Keep("07 victory", 2.5);
  // The fixture set floor 5, so the victory itself has moved the save on to 6, before Next is
  // touched.
  EXPECT_EQ(DataManager::GetTowerCurrentFloor(), 6);
  Touch("TowerEnd/Victory/Ways/Next");
  ASSERT_TRUE(RunUntil(WaveInProgress));
  game.Run(3);
  FallBefore("TowerEnd/Defeat");
  game.Keep("08 defeat", 2.5);
  Touch("TowerEnd/Defeat/Offers/ForAdvert/Pay");
  // There is no RunUntil here: the revival has to lead straight back into the wave, without
  // another countdown.
  EXPECT_EQ(Tower().CurrentState(), WaveInProgress);
  EXPECT_FALSE(RunningGame::Hero().IsDead());
  game.Keep("09 revived", 0.5);
  EXPECT_NEAR(Part("TowerHud/Info/Health/Left")->Get<engine::Image>()->FillAmount(),
              RunningGame::Hero().Health->GetHealthPercentage(), 0.1f);
  FallBefore("TowerEnd/Defeat");
  game.Keep("10 last defeat", 2.5);
  Touch("TowerEnd/Defeat/Leave");
  EXPECT_FALSE(GameMode::IsInGameMode());
  game.Keep("11 lobby", 1);
}

TEST_F(TowerVisit, TheHigherTheLaterAndAtTheTopItSnows) {
  // A sky changes after 25 floors, so the rows stand on both sides of the first edge (25 and 26)
  // and just past the later ones. The last row goes back to floor 1 to show that the snow does not
  // linger.
  const std::pair<int, const char*> skies[] = {{1, "tower_top"},    {25, "tower_top"},   {26, "tower_noon"},
                                               {51, "tower_dusk"},  {76, "tower_night"}, {101, "tower_snow"},
                                               {130, "tower_snow"}, {1, "tower_top"}};
  for (const auto& [floor, sky] : skies) {
    DataManager::SetTowerCurrentFloor(floor);
    // The min keeps the highest floor played within the configured ones, even for a floor beyond
    // them; floor 1 gives 0.
    DataManager::SetTowerMaxRealFloorPlayed(std::min(floor, Config().GetMaxFloorId()) - 1);
    ASSERT_TRUE(GameModeManager::Instance()->EnterMode(GameModeType::TowerClimbing));
    ASSERT_TRUE(game.RunUntil([] { return GameMode::IsInGameMode(); }, 20));
    game.Run(0.1);
    EXPECT_EQ(Sky::Now().haze, Atmosphere::Load(sky)->light.haze) << floor;
    EXPECT_EQ(FindFirst<RandomSnowWeatherController>() != nullptr, floor > 100);
    // The old visit must be over before the next round, or the wait for IsInGameMode would be
    // satisfied by it at once.
    Tower().AbandonAndExit();
    game.Run(1);
  }
}

// The boss of the last floor can only be struck while it strikes.
TEST_F(TowerVisit, WhoPlaysByHimselfWaitsBesideABossUntilItLiesOpen) {
  const int last = Config().GetMaxFloorId();
  DataManager::SetTowerMaxRealFloorPlayed(last - 1);
  ASSERT_TRUE(GameModeManager::Instance()->EnterMode(GameModeType::TowerClimbing));
  ASSERT_TRUE(game.RunUntil([] { return GameMode::IsInGameMode(); }, 20));
  RunningGame::Hero().Health->BeginInvincibility();
  ASSERT_TRUE(FightUntil([] { return Tower().CurrentWaveIndex() == 2 && Tower().CurrentState() == WaveInProgress; }));
  // False means that bosses are not asked for, and still the hero has to come to this one.
  AutoPlayManager::Instance()->StartAutoPlay(false);
  game.Run(2);
  const auto isBoss = [](const Ref<EnemyBase>& enemy) { return enemy->EnemyData() && IsBoss(enemy->EnemyType()); };
  const auto boss = std::ranges::find_if(EnemyRegistry::AllEnemies(), isBoss);
  ASSERT_NE(boss, EnemyRegistry::AllEnemies().end());
  // The enemy is copied out of the iterator, because the registry may change while the game runs.
  const auto isBeside = [who = *boss] { return Distance(who->Position(), RunningGame::Hero().Position()) < 5; };
  EXPECT_TRUE(game.RunUntil(isBeside, 8));
}
