// Fights in the arena, from the call of the lobby to the way home.
//   FIGHTS=200 build/test_modes --gtest_filter=ArenaFight.TwinsAreEven     who wins, and by how much
#include <gtest/gtest.h>
#include <malloc.h>

#include "modes/arena/arena_mode.h"
#include "modes/arena/arena_spawner.h"
#include "player/auto_play/player_pvp_farm_controller.h"
#include "player/health/player_health.h"
#include "player/player_registry.h"
#include "playerdata/modes/data_manager_arena.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "tests/support/play_test.h"

using namespace game;
using enum ArenaState;

namespace {

struct ArenaFight : PlayTest {
  ArenaFight() {
    game.PlayAs(1, [](PlayerData& player) { player.MapStage = 3; });
    game.Run(3);
  }

  static ArenaMode& Arena() { return *ArenaMode::Instance(); }
  static PlayerInstance& Hero() { return RunningGame::Hero(); }
  bool Enter(std::any opponent = {}) {
    return GameModeManager::Instance()->EnterMode(GameModeType::Arena, std::move(opponent),
                                                  [] { DataManager::ConsumeArenaTickets(1); }) &&
           game.RunUntil([] { return GameMode::IsInGameMode(); }, 20);
  }
  bool Reach(ArenaState state, double seconds) {
    return game.RunUntil([state] { return Arena().CurrentState() == state; }, seconds);
  }
  static void LetHeroFightByHimself() {
    const auto driver = Hero().Owner().GetOrAdd<PlayerPvPFarmController>();
    driver->SetAssignedOpponent(Arena().Spawner()->Opponent());
    driver->StartFarming();
  }
};

}  // namespace

TEST_F(ArenaFight, TwinsAreEven) {
  const char* const wanted = std::getenv("FIGHTS");
  const int fights = wanted ? std::stoi(wanted) : 4;
  int won = 0;
  for (int fight = 0; fight < fights; ++fight) {
    ASSERT_TRUE(Enter());
    ASSERT_TRUE(Reach(InProgress, 20));
    float dealt = 0, taken = 0;
    Arena().OnPlayerDealDamage.Add(&Hero(), [&](float damage) { dealt = damage; }, 7);
    Arena().OnPlayerTakeDamage.Add(&Hero(), [&](float damage) { taken = damage; }, 7);
    if (!std::getenv("STAND")) LetHeroFightByHimself();
    if (fight == 0)
      for (int i = 0; i < 12; ++i) game.Keep(Format("fight {0:00}", i), 0.35);
    ASSERT_TRUE(Reach(Finished, 200));
    won += Arena().Score() > 0;
    std::printf("%d: dealt %.0f, taken %.0f\n", fight, dealt, taken);
    Arena().OnPlayerDealDamage.Remove(&Hero(), 7);
    Arena().OnPlayerTakeDamage.Remove(&Hero(), 7);
    if (const auto driver = Hero().Get<PlayerPvPFarmController>()) driver->StopFarming();
    Arena().RequestExit();
    game.Run(1);
  }
  std::printf("won %d of %d\n", won, fights);
}
