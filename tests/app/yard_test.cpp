// The yard of ./play --content tests/content --scene Yard: ten wolves hunt a hero who stands still.
#include <gtest/gtest.h>

#include "combat/stats/character_stats.h"
#include "devtools/yards/yard.h"
#include "engine/content/files.h"
#include "engine/content/scenes.h"
#include "engine/space/navigation.h"
#include "player/health/player_health.h"
#include "player/player_instance.h"
#include "tests/support/stepped_engine.h"

using namespace game;

TEST(Yard, ThePackFindsTheHeroAndEverySnapBitesOnce) {
  engine::SteppedEngine engine;
  ContentFiles::SetFolders({"content", "tests/content"});
  Loop::SetDrawing(false);
  const auto yard = Scenes::Load("Yard");
  // The navigation is built only once loading has reached 1, so that the whole yard is there to be
  // walked on.
  EXPECT_TRUE(engine.RunUntil([&] { return yard->Progress() == 1; }));
  Navigation::BuildNow();
  // ResetHealth comes after the new maximum, so that the hero starts full at 100,000 and a single
  // bite shows below it.
  PlayerInstance::Instance()->Stats->SetBaseValue(StatType::MaxHealth, 100'000);
  PlayerInstance::Instance()->Health->ResetHealth();
  engine.Run(8);
  int biting = 0;
  // Eight seconds hold 8 / 1.4 = 5.7 snaps, so a wolf begins six at most; a seventh bite would
  // mean that one snap counted twice.
  for (const auto& bite : FindAll<Bite>(Search::WithInactive)) {
    biting += bite->Count() > 0;
    EXPECT_LE(bite->Count(), 6);  // a snap takes 1.4 seconds
  }
  EXPECT_GE(biting, 5);
  EXPECT_LT(PlayerInstance::Instance()->Health->GetCurrentHealth(), 100'000);
  // These settings are static and outlast the test, so they are put back for whatever runs next.
  ContentFiles::SetFolders({"content"});
  Loop::SetDrawing(true);
}
