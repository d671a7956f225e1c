// The odds that players are shown, against what they get.
#include <gtest/gtest.h>

#include <map>

#include "collection/pets/screens/pet_summoner.h"
#include "config/assets/economy_assets.h"
#include "config/config_holder.h"
#include "config/records/relics.h"
#include "economy/odds/drop_rate_data_builder.h"
#include "engine/base/random.h"
#include "playerdata/chests/chest_roll_manager.h"
#include "playerdata/collection/data_manager_digging.h"
#include "playerdata/data_manager.h"
#include "playerdata/wallet/data_manager_chests.h"
#include "save/records/chest_roll_save_data.h"
#include "save/records/player_data.h"
#include "tests/support/stepped_game.h"

using namespace game;

namespace {

constexpr int Draws = 100'000;

using Thing = std::pair<RewardType, int>;  // and which
using Shares = std::map<Thing, double>;

// Turns percent into shares of 1, so 5 percent becomes 0.05. A thing listed in more than one
// category gets the sum of its rates.
Shares Shown(const GenericDropRatePopupData& popup) {
  Shares shares;
  const auto add = [&](const DropRateCategoryData& category) {
    for (const DropRateItemData& item : category.Items)
      shares[{item.Reward.RewardType, item.Reward.ItemId}] += item.DropRate / 100;
  };
  for (const DropRateCategoryData& category : popup.Categories) add(category);
  if (popup.UpgradeStoneCategory) add(*popup.UpgradeStoneCategory);
  return shares;
}

// `drawn`: how often each came. Chance alone leaves this range once in some millions of tries.
void ExpectSame(const std::map<Thing, int>& drawn, const Shares& shown) {
  double sum = 0;
  for (const auto& [thing, share] : shown) {
    const auto found = drawn.find(thing);
    const double count = found == drawn.end() ? 0 : found->second;
    // Allows 5.5 times the root of the expected count: a share of 0.01 should come 1000 times,
    // give or take 174. A thing that was not drawn counts as 0, and so fails if more than about 30
    // of it were expected.
    EXPECT_NEAR(count, share * Draws, 5.5 * std::sqrt(share * Draws)) << NameOf(thing.first) << " " << thing.second;
    sum += share;
  }
  EXPECT_NEAR(sum, 1, 0.0001);
  // The other way round: the loop above goes by what is shown, so a rare thing that comes without
  // being listed could slip through it.
  for (const auto& [thing, count] : drawn)
    EXPECT_TRUE(shown.contains(thing)) << NameOf(thing.first) << " " << thing.second << " came " << count << " times";
}

struct Odds : testing::Test {
  SteppedGame game;
  Ref<ConfigHolder> config = SceneObject::Make("config")->Add<ConfigHolder>();
};

}  // namespace

TEST_F(Odds, OfChestsAreWhatComesOutOfThem) {
  struct Row {
    int map, chest;
    Vector2Int moreItems;  // in some bags than in others
  };
  // The bonus differs between rows and can be negative in the last one, so the shown odds have to
  // hold for bags whose number of items varies.
  for (const Row& row : {Row{1, 1, {1, 2}}, Row{4, 2, {1, 2}}, Row{2, 1, {-2, 3}}}) {
    SCOPED_TRACE(Format("chest {0} on map {1}", row.chest, row.map));
    DataManager::PlayerData = PlayerData{.MapStage = row.map};
    // A copy is changed, since the config itself serves all rows.
    ChestRollConfig bags = *config->ChestRollConfig;
    bags.EquipmentBonusRange = row.moreItems;
    DataManager::ChestRollManager = std::make_unique<ChestRollManager>(bags, *config->ChestDataSO);
    DataManager::ChestRollManager->Initialize(nullptr);
    std::map<Thing, int> drawn;
    for (const ChestRollResult& result : DataManager::ChestRollManager->RollBatch(row.chest, Draws))
      ++drawn[{result.RewardType, result.ItemId}];
    const ChestData& chest = *config->ChestDataSO->GetChestDataByID(row.chest);
    ExpectSame(drawn, Shown(DropRateDataBuilder::BuildChestDropRateData(chest)));
    DataManager::ChestRollManager = nullptr;  // before what it reads
  }
}

TEST_F(Odds, OfEggsAndBoardsAreWhatIsDrawn) {
  DataManager::PlayerData = PlayerData{.PetSaveData = PetSaveData{.GachaLevel = 4}};
  // Level 4 is set in the player data before the odds are taken, and the same 4 is given to the
  // builder below, so both sides speak of one level.
  const PetSummoner::Odds eggs = PetSummoner::Odds::Now();
  std::map<Thing, int> drawn;
  for (int i = 0; i < Draws; ++i) ++drawn[{RewardType::Pet, eggs.PickRandomPetByRarity(eggs.RollRarity())}];
  ExpectSame(drawn, Shown(DropRateDataBuilder::BuildPetDropRateData(4, eggs.AsList())));

  const RelicGachaConfig& board = *config->GetRelicGachaConfig(3);
  drawn.clear();
  for (int i = 0; i < Draws; ++i) {
    // Drawn in two steps, first the rarity and then one relic of it, so the share shown for a
    // relic has to account for both.
    const auto relics = config->GetRelicConfigsByRarity(DataManager::RollRarity(&board));
    ++drawn[{RewardType::Relic, Random::Pick(relics)->Id}];
  }
  ExpectSame(drawn, Shown(DropRateDataBuilder::BuildRelicDropRateData(3, board.RarityRates)));
}
