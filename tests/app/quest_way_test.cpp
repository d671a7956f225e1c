/*
 * Checks where a touch on the running quest leads: to a place that the camera shows, or to a page.
 * Each test first builds a player whose earlier quests are done, with PlayFrom for a quest's
 * number or PlayLegend for a type from the last group. TouchQuest then taps the quest on the HUD
 * and lets the game run, and the checks compare the seen place with the hero's or look into the
 * layers. The loops kill the game before they start the next player.
 */
#include <gmock/gmock.h>

#include "config/records/economy.h"
#include "config/records/quests.h"
#include "core/game_mode.h"
#include "culling/distance_cullable_object.h"
#include "enemies/enemy_base.h"
#include "enemies/spawning/enemies_monitor.h"
#include "engine/base/time.h"
#include "engine/screen/canvas.h"
#include "engine/screen/text.h"
#include "player/camera/gameplay_camera.h"
#include "playerdata/data_manager_stats.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/quests/data_manager_quests.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "save/records/quest_save_data.h"
#include "tests/app/rich_player.h"
#include "tests/support/finger.h"
#include "tests/support/play_test.h"
#include "ui/layer_manager.h"
#include "world/biomes/biome_ui.h"

using namespace game;

namespace {

struct QuestWay : PlayTest {
  // Quests count as done from 101 up to the one before: PlayFrom(114) completes and claims 101 to
  // 113, which leaves 114 as the next.
  void PlayFrom(int quest) {
    game.PlayAs(1, [quest](PlayerData& player) {
      player.MainQuestData = QuestSaveData{.Progresses = Empty};
      for (int done = 101; done < quest; ++done)
        player.MainQuestData->Progresses.push_back(
            QuestProgressData{.ID = done, .IsClaimedNormal = true, .IsCompleted = true});
    });
    game.Run(3);  // until the loading picture has gone
  }
  void PlayLegend(QuestType type) {
    game.PlayAs(4, [&](PlayerData& player) {
      const auto& legends = Config().GetQuestGroups().back().Quests;
      MakeVeteran(player);
      player.MainQuestData = QuestSaveData{.Progresses = Empty};
      Config().ForEachQuest([&](const QuestData& quest) {
        // Whatever has a lower number than the first legend of this type is done, in other groups
        // too. The type has to occur in the last group, since the result of the search is used
        // unchecked.
        if (quest.ID < std::ranges::find(legends, type, &QuestData::QuestType)->ID)
          player.MainQuestData->Progresses.push_back(
              QuestProgressData{.ID = quest.ID, .IsClaimedNormal = true, .IsCompleted = true});
      });
    });
    game.Run(3);
  }
  void TouchQuest() {
    Tap(LayerManager::Instance()->GetLayer(LayerType::HUD)->Owner().FindChild("Area/Quest/Running"));
    // The checks read the camera and the layers right after this, so the touch needs time to take
    // effect.
    game.Run(1.8);
  }
  static Vector3 Seen() { return GameplayCamera::Instance()->SeenPlace(); }
  static bool IsAnybodySeen() {
    // Being near is not enough: an enemy hidden by its distance doesn't count. One without the
    // culling component can't be hidden by it and counts as visible.
    return std::ranges::any_of(EnemiesMonitor::Instance()->GetEnemiesInMap(1), [](const Ref<EnemyBase>& enemy) {
      const auto culled = enemy->Get<DistanceCullableObject>();
      return (!culled || culled->IsVisible()) && Distance(enemy->Position(), Seen()) < 15;
    });
  }
};

}  // namespace

TEST_F(QuestWay, ATouchShowsEnemiesOnTheOtherSideOfTheLand) {
  PlayFrom(114);
  TouchQuest();
  EXPECT_GT(Distance(Seen(), game.Hero().Position()), 100);
  EXPECT_TRUE(IsAnybodySeen());
  game.Keep("far");
  game.Run(4);
  // The look is a short one: after four more seconds the camera has to be back at the hero.
  EXPECT_LT(Distance(Seen(), game.Hero().Position()), 10);
}

TEST_F(QuestWay, ToALandThatIsNotThereYetLeadsThroughItsGate) {
  PlayFrom(201);
  TouchQuest();
  EXPECT_GT(Seen().z, 95);
  // The camera has to look at solid ground, not beyond the edge of the land.
  EXPECT_TRUE(Ground::Below(Seen()));
  game.Keep("gate");
}

TEST_F(QuestWay, EggsAndTheGroundLieBeforeWhoeverIsSentToThem) {
  for (const auto& [quest, screen, part] : {std::tuple{202, LayerType::PetLayer, "Panel/Page/Eggs"},
                                            std::tuple{215, LayerType::RelicLayer, "Panel/Page/Ground"}}) {
    PlayFrom(quest);
    TouchQuest();
    EXPECT_TRUE(LayerManager::Instance()->GetLayer(screen)->Owner().FindChild(part)->IsActiveInScene()) << quest;
    game.Kill();
  }
}

TEST_F(QuestWay, WithoutANetworkHePlaysByHand) {
  PlayLegend(QuestType::PlayTimeMinutes);
  TouchQuest();
  EXPECT_TRUE(IsAnybodySeen());
}

// He would spend his gems on what stands there instead.
TEST_F(QuestWay, WhoTookTheFreeBoostsIsToldWhenThereAreNewOnes) {
  PlayLegend(QuestType::BuyFreeShopStat);
  DataManager::ApplyServerTimeSnapshot(Clock::UtcSeconds());
  // Claims whatever is free, so that the touch finds nothing left to take. The server's time is
  // set before, as the claims and the countdown are about time.
  for (const StatProduct& product : Config().GetStatProducts()) DataManager::TryClaimFreeStatProduct(product.PackID);
  TouchQuest();
  const auto layers = LayerManager::Instance();
  EXPECT_FALSE(layers->IsLayerActive(LayerType::Shop));
  const auto told = layers->GetLayer(LayerType::Feedback)->Owner().FindChild("Panel/Content")->Get<Text>();
  EXPECT_THAT(told->GetText(), testing::StartsWith("New free boosts in 23:59"));
}

// Both have the same place on the screen.
TEST_F(QuestWay, TheNameOfAModeIsNotWrittenOverThatOfTheLand) {
  PlayLegend(QuestType::PlayPetEvent);
  DataManager::SetEssenceHuntTickets(1);
  TouchQuest();
  Tap(LayerManager::Instance()->GetLayer(LayerType::EssenceHuntLayer)->Owner().FindChild("Panel/Ways/Hunt"));
  ASSERT_TRUE(game.RunUntil(&GameMode::IsInGameMode, 5));
  game.Run(0.5);
  game.Keep("mode");
  // The land's name still exists but is fully transparent, so the mode's name can use the place.
  EXPECT_EQ(FindFirst<BiomeUI>()->Get<CanvasGroup>()->Alpha(), 0);
}

// After the last land they ask for something of each page and mode.
TEST_F(QuestWay, EveryLegendLeadsSomewhere) {
  using enum QuestType;
  for (const QuestType type : {PlayTower, KillAnyEnemy, PlayPetEvent, BuyFreeShopStat, KillAnyBoss, Merge,
                               PlayTimeMinutes, OpenChestShop, UpgradeSlot}) {
    PlayLegend(type);
    game.Phone().isOnline = true;
    DataManager::ApplyServerTimeSnapshot(Clock::UtcSeconds());
    // Counted before the touch, because some layers are open anyway; a page shows as one more than
    // that.
    const size_t open = LayerManager::Instance()->GetActiveLayers().size();
    TouchQuest();
    game.Keep(NameOf(type));
    const bool opensAPage = LayerManager::Instance()->GetActiveLayers().size() > open;
    // Either answer will do: a page opens, or the camera looks at a place more than 10 away from
    // the hero.
    EXPECT_TRUE(opensAPage || Distance(Seen(), game.Hero().Position()) > 10) << NameOf(type);
    game.Kill();
  }
}
