/*
 * Opens biomes, travels between them and checks what the game announces and shows in answer. Two
 * things are kept apart throughout: how far the maps are open, which is the saved MapStage, and
 * which biome is current. Events are written down as a word and a number, and TakeHeard empties
 * that list, so an expectation covers what came since the last emptying. Biomes open through a
 * fallen guard, a kill saved earlier or a direct call; the current one changes by a call or by
 * walking over an edge.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "core/game_events.h"
#include "engine/content/layers.h"
#include "engine/content/templates.h"
#include "engine/screen/canvas.h"
#include "engine/screen/text.h"
#include "engine/space/collider.h"
#include "player/player_instance.h"
#include "playerdata/data_manager_progress.h"
#include "save/records/player_data.h"
#include "tests/support/made_object.h"
#include "tests/support/player_game.h"
#include "ui/text_utility.h"
#include "world/biomes/biome_manager.h"

using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

struct Biomes : testing::Test {
  // The members are built before this body runs, so whatever adding the manager may announce is
  // not in the list.
  Biomes() {
    game.Hear(GameEvents::OnMapDataChanged, "map");
    game.Hear(GameEvents::OnBiomeUnlocked, "open");
  }
  // The game stands before the manager because members are built in this order and torn down in
  // reverse: the manager needs a running game at both ends. Map 4 names no guard.
  PlayerGame game{R"({"MapConfigData": {"Maps": [
    {"MapId": 1, "UnlockEnemyId": 5}, {"MapId": 2, "UnlockEnemyId": 7, "BoostDamageType": ["Pierce"], "WeakenDamageType": ["Slash", "Magic", "Strike"]},
    {"MapId": 3, "UnlockEnemyId": 14}, {"MapId": 4}]}})"};
  Ref<BiomeManager> biomes = SceneObject::Make("biomes")->Add<BiomeManager>();
};

}  // namespace

TEST_F(Biomes, OpenWhenTheirGuardHasFallen) {
  // 99 guards nothing, and 0 must not be matched with map 4, which has no guard entry.
  for (const int nobody : {5, 99, 0}) biomes->UnlockBiomeByEnemyID(nobody);  // the first map is open
  EXPECT_THAT(game.heard, IsEmpty());
  // Enemy 14 guards map 3, so the stage jumps from 1 to 3 and takes map 2 along. The map is
  // announced by its number, the opened biomes by index from 0.
  biomes->UnlockBiomeByEnemyID(14);
  EXPECT_EQ(game.Player().MapStage, 3);
  EXPECT_THAT(game.TakeHeard(), ElementsAre("map 3", "open 0", "open 1", "open 2"));
  // The guard of map 2 falls after map 3 is open: the stage must not drop back to 2, nor be
  // announced again.
  biomes->UnlockBiomeByEnemyID(7);
  EXPECT_THAT(game.heard, IsEmpty());
}

TEST_F(Biomes, OpenLaterWhenTheGameEndedBefore) {
  // The kill is only recorded, as if the game had ended before the map opened. The manager catches
  // up on its own between 4 and 5.5 seconds, and opens the map without moving the player there.
  DataManager::RegisterBossKilled(7);
  game.Run(4);
  EXPECT_EQ(game.Player().MapStage, 1);
  game.Run(1.5);
  EXPECT_EQ(game.Player().MapStage, 2);
  EXPECT_EQ(biomes->CurrentBiomeID(), 1);
}

TEST_F(Biomes, OfWhoTravelsAtOnceStays) {
  biomes->SetCurrentBiome(3);
  // Listening starts after the journey, so its own event doesn't count. Six seconds reach past the
  // moment when the manager catches up, which must not send the player back.
  game.Hear(GameEvents::OnBiomeChanged, "biome");
  game.Run(6);
  EXPECT_EQ(biomes->CurrentBiomeID(), 3);
  EXPECT_THAT(game.heard, IsEmpty());
}

TEST_F(Biomes, AreEnteredOnFoot) {
  game.Hear(GameEvents::OnBiomeChanged, "biome");
  const auto edge = Instantiate(Templates::Get("scenery/biome_dunes"));
  const auto hero = engine::MakeObject(
      R"({"layer": "Player", "components": {"SphereCollider": {}, "PlayerInstance": {"Primary": true}}})");
  const auto cross = [&](Vector3 place) {
    // Being moved far off first, with time to notice it, makes the next step a fresh entry even if
    // the hero stood on the edge before.
    hero->SetPosition({0, 0, -30});
    game.Run(0.1);
    hero->SetPosition(place);
    game.Run(0.1);
  };
  cross({0, 0.5f, 0});
  EXPECT_THAT(game.TakeHeard(), ElementsAre("biome 2"));
  // Back in biome 1, entering 2 would be a change again and would be heard; the event of this call
  // itself is thrown away.
  biomes->SetCurrentBiome(1);
  game.TakeHeard();
  // With its width tripled, a place 15 to the side is 5 in the edge's own measure. Crossing there
  // must still change nothing.
  edge->SetLocalScale({3, 1, 1});
  cross({15, 0.5f, 0});
  EXPECT_THAT(game.heard, IsEmpty()) << "too far from its middle";
}

TEST_F(Biomes, ShowWhatTheyHoldOnceTheyAreOpen) {
  const auto linker = engine::MakeObject(
      R"({"components": {"BiomesLinker": {"targetBiomeID": 3, "linkerObjects": ["#Camp"]}}, "children": [{"name": "Camp"}]})");
  const auto camp = linker->FindChild("Camp");
  EXPECT_FALSE(camp->IsActive());
  biomes->UnlockMap(2);
  EXPECT_FALSE(camp->IsActive());
  // Opening 4 skips 3, yet the camp appears: the stage has to reach the target, not equal it.
  biomes->UnlockMap(4);
  EXPECT_TRUE(camp->IsActive());
}

TEST_F(Biomes, AreNamedForAMoment) {
  const auto banner = Instantiate(Templates::Get("widgets/biome_banner"));
  const auto alpha = [&] { return banner->Get<CanvasGroup>()->Alpha(); };
  const auto isShown = [&](const char* icon) { return banner->FindChild(std::string("Types/") + icon)->IsActive(); };
  game.Run(0.1);
  biomes->SetCurrentBiome(3);
  game.Run(0.3);
  // 0.6 after 0.3 seconds means that the banner fades in over half a second.
  EXPECT_NEAR(alpha(), 0.6f, 0.06f);
  biomes->SetCurrentBiome(2);  // the other one is cut off
  game.Frame();
  EXPECT_LT(alpha(), 0.1f);
  // The second showing counts from its own start: still full after 2.4 seconds, gone after 3.1.
  game.Run(2.4);
  EXPECT_EQ(alpha(), 1);
  EXPECT_EQ(banner->FindChild("Name")->Get<Text>()->GetText(), TextUtility::GetI2("biome_2"));
  // Map 2 lists one boosted and three weakened damage types, so the second feared icon stays
  // hidden while the second resisted one shows.
  EXPECT_TRUE(isShown("Feared/First") && !isShown("Feared/Second") && isShown("Resisted/Second"));
  game.Run(0.7);
  EXPECT_EQ(alpha(), 0);
  GameEvents::OnMainSceneReady();  // before that nobody has seen it
  game.Run(1);
  EXPECT_EQ(alpha(), 1);
}
