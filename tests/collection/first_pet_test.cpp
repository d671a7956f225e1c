// A player's first pet, from the HUD to the meadow: hatched, taken along, and beside its hero.
//   PICTURES=/tmp build/test_collection --gtest_filter=FirstPet.*
#include "collection/pets/pet_controller.h"
#include "engine/screen/text.h"
#include "playerdata/collection/data_manager_pets.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "save/records/pet_save_data.h"
#include "tests/support/finger.h"
#include "tests/support/play_test.h"
#include "ui/layer_manager.h"

namespace game {
namespace {

// Starts from a save in which the boss that unlocks pets is dead and the lessons up to TutArena
// are done, so the way to the pets is open and those lessons are not pending. The second in each
// Touch gives the next screen time to open.
struct FirstPet : PlayTest {
  FirstPet() {
    game.PlayAs(1, [](PlayerData& player) {
      player.KilledBosses.push_back(Config().GetIdBossUnlockPet());
      player.MapStage = 2;
      player.Gem = 25;
      for (int lesson = 1; lesson <= static_cast<int>(TutorialType::TutArena); ++lesson)
        player.TutorialProgresses.push_back(
            TutorialProgressData{.TutorialType = static_cast<TutorialType>(lesson), .State = TutorialState::Completed});
    });
    game.Run(2);
  }
  void Touch(LayerType screen, std::string_view path, Finger::Place place = Finger::Place::current()) {
    const auto layer = LayerManager::Instance()->GetLayer(screen);
    // ASSERT_TRUE leaves only this method: a screen that isn't open fails the test, but the taps
    // after it are still tried.
    ASSERT_TRUE(layer) << path;
    Tap(layer->Owner().FindChild(path), place);
    game.Run(1);
  }
};

TEST_F(FirstPet, HatchesAndComesAlong) {
  Touch(LayerType::HUD, "Area/Main/Inventory");
  Touch(LayerType::Inventory, "Panel/Ways/Pets");
  game.Keep("none yet");
  Touch(LayerType::PetLayer, "Panel/Tabs/Eggs");
  Touch(LayerType::PetLayer, "Panel/Page/Eggs/One");
  game.Keep("hatched");
  Touch(LayerType::OpenEggPet, "Touch");
  Touch(LayerType::Reward, "Panel/Ok");
  Touch(LayerType::PetLayer, "Panel/Tabs/Collection");
  Touch(LayerType::PetLayer, "Panel/Page/Collection/Viewport/Content/Row/First/Frame");
  game.Keep("met");
  // Equipping takes two taps on two screens: this one chooses the pet, the next the slot it goes
  // to.
  Touch(LayerType::PetInfoLayer, "Panel/Actions/Equip");
  Touch(LayerType::PetLayer, "Panel/Stage/Slots/Second");
  game.Keep("chosen");
  Touch(LayerType::PetLayer, "Panel/CloseButton");

  // The first egg is hatched by now, so these two are new, and the inventory must show its mark
  // and their number without being opened again.
  DataManager::ClaimReward({.RewardType = RewardType::EggPet, .Quantity = 2}, "found");
  const auto eggs =
      LayerManager::Instance()->GetLayer(LayerType::Inventory)->Owner().FindChild("Panel/Ways/Pets/Waiting");
  EXPECT_TRUE(eggs->IsActiveInScene()) << "no dot leads there any more";
  EXPECT_EQ(eggs->FindChild("Label")->Get<Text>()->GetText(), std::to_string(DataManager::GetRemainingPetEggCount()));
  game.Keep("more eggs");
  Touch(LayerType::Inventory, "Panel/CloseButton");
  const auto pets = FindAll<PetController>();
  // Must stop the test if it fails, since pets[0] is read next. One controller also means that the
  // pet was not brought along twice.
  ASSERT_EQ(pets.size(), 1u);
  EXPECT_LT(pets[0]->GetDistanceToPlayer(), 6);
  game.Keep("along");
}

}  // namespace
}  // namespace game
