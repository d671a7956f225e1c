// How a kill pays: things that fly to the player, numbers that rise, and what is told beforehand.
//   PICTURES=/tmp build/test_enemies --gtest_filter=RewardLooks.Pictures
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <cstdlib>

#include "combat/hits/damage_calculator.h"
#include "config/config_holder.h"
#include "enemies/rewards/enemy_reward.h"
#include "enemies/rewards/reward_drop.h"
#include "enemies/rewards/ui_stat_reward.h"
#include "engine/picture/window.h"
#include "engine/screen/image.h"
#include "engine/screen/text.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "save/local_database_manager.h"
#include "save/records/player_data.h"
#include "tests/enemies/wilderness.h"
#include "tests/engine/picture/meadow.h"

using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;
using testing::UnorderedElementsAre;

namespace {

// Type, ID and quantity. The 8.4 is there for the decimal sign, which depends on the language, and
// weapon and armor for the equipment lists.
const RewardItems OneOfEach{{RewardType::Gem, 0, 3},           {RewardType::MaxHealth, 0, 8.4f},
                            {RewardType::Weapon, 111, 1},      {RewardType::Armor, 221, 1},
                            {RewardType::UpgradeStone, 0, 5},  {RewardType::Chest, 1, 1},
                            {RewardType::TeleportTicket, 0, 1}};

// Every test gets a fresh game without regions, so that whatever the player gains comes from the
// drops made here.
struct Rewards : testing::Test {
  std::vector<Ref<RewardDrop>> Drops() { return FindAll<RewardDrop>(); }
  // The usual place lies 5 units ahead of the origin, along z.
  void Drop(const RewardItems& rewards, Vector3 place = {0, 0, 5}) {
    RewardDropManager::Instance()->DropRewards(rewards, place);
  }
  Wilderness game{""};
};

}  // namespace

TEST_F(Rewards, LieBesideTheFallenAndFlyToThePlayer) {
  Drop(OneOfEach);
  game.Run(1.2);
  ASSERT_EQ(Drops().size(), OneOfEach.size());
  for (const auto& drop : Drops()) {
    const Vector3 way = drop->Position() - Vector3{0, 0.5f, 5};
    // They land between about 1 and 2 units behind the place of the kill. A z of 1 in the
    // normalized way leaves nothing for x and y, so they also lie half a unit above the ground.
    EXPECT_NEAR(way.Length(), 1.5f, 0.51f);
    EXPECT_NEAR(way.Normalized().z, 1, 1e-4f) << "straight away from the player, who has to see it";
  }
  game.Go({30, 0, 0});  // it can't run away from them
  // 1.9 s after the drop nothing is paid yet, 0.2 s later it is: the reward counts on arrival.
  game.Run(0.7);
  EXPECT_EQ(game.Player().Gem, 0);
  game.Run(0.2);
  EXPECT_EQ(game.Player().Gem, 3);
  // The things are still there for a moment after they have paid, and gone 1.2 s later.
  for (const auto& drop : Drops()) EXPECT_LT(Distance(drop->Position(), {30, 1, 0}), 0.1f);
  game.Run(1.2);
  EXPECT_THAT(Drops(), IsEmpty());
  EXPECT_EQ(game.Player().UpgradeStone, 5);
}

TEST_F(Rewards, AreGrantedOnce) {
  Drop(OneOfEach);
  // Saves at 0, 0.5, 1, 1.5 and 2 s fall both before the arrival, at about 2 s, and around it. A
  // save may grant what is still in the air, so the arrival must not pay a second time.
  for (int i = 0; i < 5; ++i) {
    DataManager::SaveData();
    game.Run(0.5);
  }
  EXPECT_EQ(game.Player().Gem, 3);
  // These are only for show, so neither the save nor the arrival may add to the 3 gems.
  RewardDropManager::Instance()->DropRewardsVisualOnly(OneOfEach, {0, 0, 5});
  DataManager::SaveData();
  game.Run(4);
  EXPECT_EQ(game.Player().Gem, 3);
}

// Though nothing else waits to be saved: the phone may end the app now, and what still lies there was earned.
TEST_F(Rewards, AreThePlayersWhenTheAppIsPaused) {
  game.Run(1);
  Drop(OneOfEach);
  App::SetPaused(true);
  // Read back from storage, because the player's data in memory would not prove that anything was
  // written.
  const auto stored = LocalDatabaseManager::LoadPlayerData();
  ASSERT_TRUE(stored);
  EXPECT_EQ(stored->Gem, 3);
  EXPECT_EQ(stored->UpgradeStone, 5);
}

// Also when a save has granted it while it was in the air.
TEST_F(Rewards, TellOfNewEquipmentWhenItArrives) {
  game.Hear(GameEvents::OnEnemyWeaponRewardReceived, "weapon");
  game.Hear(GameEvents::OnEnemyArmorRewardReceived, "armor");
  Drop({{RewardType::Armor, 221, 1}, {RewardType::Weapon, 111, 1}});
  DataManager::SaveData();
  // The equipment belongs to the player since the save, but the news has to wait for the thing
  // itself, which arrives at about 2 s.
  game.Run(1.9);
  EXPECT_THAT(game.heard, IsEmpty());
  game.Run(0.2);
  // The one added last is the one from the drop. Both arrive together, so their order is left
  // open.
  EXPECT_THAT(game.heard, UnorderedElementsAre("armor " + game.Player().OwnedArmors.back()->InstanceID,
                                               "weapon " + game.Player().OwnedWeapons.back()->InstanceID));
}

// ---- numbers on the screen ----

TEST_F(Rewards, RiseOneBelowTheOtherAndTheRestWaits) {
  MakeObject(R"({"components": {"RectTransform": {}, "Canvas": {},
    "StatRewardUI": {"_uiStatRewardTemplate": "widgets/stat_reward", "_rewardContainer": "."}}})");
  // One line for each number, with its text and its height rounded to a whole, such as "+4 at
  // -150".
  const auto shown = [] {
    std::vector<std::string> lines;
    for (const auto& number : FindAll<UIStatReward>())
      lines.push_back(Format("{0} at {1:0}", number->GetInChildren<engine::Text>()->GetText(),
                             RectTransform::Of(number->Owner())->AnchoredPosition().y));
    return lines;
  };
  // Six numbers for four places, 50 units apart. 5 and 6 have to wait, and 1500 is shortened to
  // 1.5K.
  for (const float value : {12.0f, 2.5f, 1500.0f, 4.0f, 5.0f, 6.0f})
    GameEvents::OnPlayerRewardStatUI(RewardType::Gem, value);
  EXPECT_THAT(shown(), ElementsAre("<color=#00FF00>+12</color> at 0", "<color=#00FF00>+2.5</color> at -50",
                                   "<color=#00FF00>+1.5K</color> at -100", "<color=#00FF00>+4</color> at -150"));
  // The first four are gone after 2.3 s, and the two that waited are up by 2.6 s.
  game.Run(2.3);
  EXPECT_THAT(shown(), IsEmpty());
  game.Run(0.3);
  EXPECT_EQ(shown().size(), 2u);
}

// ---- over an enemy's head ----

TEST_F(Rewards, AreShownOverWhoCarriesThem) {
  const auto panel = Instantiate(Templates::Get("world/reward_preview"))->Get<EnemyReward>();
  // A space follows each text, hence the one at the end of the expected strings.
  const auto rows = [&] {
    std::string text;
    for (const auto& amount : panel->Owner().GetAllInChildren<engine::Text>()) text += amount->GetText() + " ";
    return text;
  };
  // With nothing to carry the whole panel is hidden, and the next SetReward has to bring it back.
  panel->SetReward({});
  EXPECT_FALSE(panel->Owner().IsActive());
  panel->SetReward(OneOfEach);
  EXPECT_EQ(rows(), "3 8.4 ");  // and a weapon
  Fonts::SetLanguage("de");
  panel->SetReward(OneOfEach);
  EXPECT_EQ(rows(), "3 8,4 ");
  // The language isn't part of this fixture, so it is put back for the tests that follow.
  Fonts::SetLanguage("en");
  // The same panel is filled again, and no row of the longer list may stay behind.
  panel->SetReward({{RewardType::Gem, 0, 250}});
  EXPECT_EQ(rows(), "250 ");
}

// ---- to look at ----

TEST(RewardLooks, Pictures) {
  const char* const folder = std::getenv("PICTURES");
  // Pictures are for people to judge, so an ordinary run without the variable skips this.
  if (!folder) GTEST_SKIP();
  SteppedGame game;
  SceneObject::Make("config")->Add<ConfigHolder>();
  Window::Open({.width = 900, .height = 640, .shown = false});
  Meadow meadow;
  Sky::ChangeTo(Atmosphere::Load("dawn_meadow"), 0);
  const Ref<Scene> stage = Scene::Find("Meadow");
  Scene::SetActive(stage);
  DamageCalculator::PlayerTransform() = meadow.figure;
  const auto drops = MakeObject(R"({"components": {"RewardDropManager": {"_rewardItemTemplate": "rewards/light",
    "_rewardEquipmentDrop": "rewards/weapon", "_rewardGemScrollDrop": "rewards/picture"}}})");
  meadow.camera->Owner().SetPosition({0, 4, -6});
  meadow.camera->Owner().LookAt({0, 0.6f, 1.5f});
  const auto countdown = Instantiate(Templates::Get("world/respawn_countdown"), {-2.5f, 1.4f, 3}, {});
  countdown->GetInChildren<engine::Text>()->SetText("09:41");
  const auto panel = Instantiate(Templates::Get("world/reward_preview"), {2.5f, 1.8f, 3}, {});
  panel->Get<EnemyReward>()->SetReward(OneOfEach);
  // Three more types make ten things in all, for a row that fills the picture.
  RewardItems all = OneOfEach;
  for (const RewardType type : {RewardType::PierceAttack, RewardType::StrikeDefense, RewardType::CritChance})
    all.push_back({type, 0, 1});
  // 0.7 apart, from x = -3.2 for the first to x = 3.1 for the tenth.
  for (size_t i = 0; i < all.size(); ++i)  // side by side
    drops->Get<RewardDropManager>()->DropRewards({all[i]}, {0.7f * static_cast<float>(i) - 3.2f, 0, 1.5f});
  // One picture every 0.44 s, from 0.44 to 2.2 s. That covers the fall, the rest on the ground,
  // and the flight, which ends at about 2 s.
  for (const char* moment : {"a", "b", "c", "d", "e"}) {
    // Frames between the pictures needn't be drawn, which saves time.
    Loop::SetDrawing(false);
    game.Run(0.36);
    Loop::SetDrawing(true);
    game.Run(0.08);  // photos are taken meanwhile
    Window::SavePicture(Format("{0}/reward_{1}.png", folder, moment));
  }
  Window::Close();
}
