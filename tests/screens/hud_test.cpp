// What the player reaches from the world, by touches.
#include <gmock/gmock.h>

#include "config/assets/battle_pass_config_so.h"
#include "config/assets/system_assets.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "engine/device/preferences.h"
#include "engine/screen/slider.h"
#include "kinds/tutorial_type.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/data_manager_time.h"
#include "playerdata/quests/data_manager_battle_pass.h"
#include "playerdata/quests/data_manager_tutorials.h"
#include "playerdata/wallet/data_manager_chests.h"
#include "progression/battle_pass/battle_pass_manager.h"
#include "progression/tutorials/tutorial_manager.h"
#include "save/records/player_data.h"
#include "screens/hud/interstitial_countdown_view.h"
#include "screens/hud/slot_unlock_prompts.h"
#include "screens/mail/mail_manager.h"
#include "tests/support/test_config.h"
#include "tests/support/test_services.h"
#include "tests/ui/stack_fixture.h"
#include "ui/layer_data.h"

using namespace game;
using testing::ElementsAre;

namespace {

// Touches the buttons of the main screen and checks which layers open, which parts are shown and
// when badges, clocks and counters change. The fixture supplies a store and a small configuration;
// a test then prepares the player's record, calls Begin to open the layers, and finds elements by
// their path with Part and IsShown. Changes reach the screen either by a game event or by letting
// game time run, and the tests depend on which of the two they use. Player data, preferences and
// the store are static, so they are shared with the code under test.
struct Hud : Stack {
  Hud() { TestServices::OpenStore(); }
  // The store is reached through a static pointer, so it is taken out again before the next test
  // begins.
  ~Hud() override { OutsideServices::Now().Store = nullptr; }
  // Whatever the screen should find when it opens, such as player data, server time or changed
  // flags, has to be set before this call. Part needs the layers that it opens.
  void Begin() {
    SceneObject::Make("pass")->Add<BattlePassManager>();
    Open();
    game.Run(0.1);
  }
  static Ref<SceneObject> Part(std::string_view path) {
    return LayerManager::Instance()->GetLayer(LayerType::HUD)->Owner().FindChild(path);
  }
  static bool IsShown(std::string_view path) { return Part(path)->IsActive(); }

  // Made before the constructor's body runs. Pack 201 ties the 90 second offer to a product of the
  // store; slot 3 opens at level 2 and the pets after boss 26. The season lasts from 1000 to
  // 2000001000, and its first level costs 10 points and has a free reward but none on the other
  // track.
  Ref<ConfigHolder> config = MakeConfig(R"({
    "timedOfferConfigSO": {"TimedOfferConfigs": [{"PackId": 201, "DurationSeconds": 90}]},
    "InventorySlotConfigSO": {"weaponSlotConfigs": [{"SlotId": 1}, {"SlotId": 3, "LevelOpen": 2}]},
    "IAPProductSO": {"Products": [{"PackID": 201, "ProductId": "starter"}]},
    "PetSystemConfig": {"BossIdUnlock": 26},
    "BattlePassConfigSO": {"FirstSeasonStartEpoch": 1000, "SeasonGroups": [{"SeasonGroupID": 1, "SeasonDuration": 2000000000, "Tiers": [{"TierID": 1,
      "Levels": [{"ExpRequired": 10, "FreeRewards": [{"RewardType": "Gem", "Quantity": 5}]}, {"ExpRequired": 10}]}]}]}})");
};

// Stands in for the view that tells of new slots and writes down the calls in their order: the
// slot's number for a prompt, -1 when it is to be hidden.
struct SlotPrompts : Component, ISlotUnlockPrompts {
  void QueueInventorySlotUnlockPrompt(int slotId) override { told.push_back(slotId); }
  void HideInventorySlotUnlockPrompt() override { told.push_back(-1); }
  std::vector<int> told;
};

}  // namespace
COMPONENT(SlotPrompts)

TEST_F(Hud, EveryButtonLeadsWhereItSays) {
  DataManager::PlayerData = PlayerData{.MapStage = 4};
  DataManager::ApplyServerTimeSnapshot(Clock::UtcSeconds());
  Begin();
  // The first entry is written out as a pair because the type of the whole list is deduced from
  // it.
  for (const auto& [button, screen] : {std::pair{"Area/Profile", LayerType::ProfileLayer},
                                       {"Area/Side/Mail", LayerType::MailBox},
                                       {"Area/Side/Quests", LayerType::QuestLayer},
                                       {"Area/Side/Settings", LayerType::Setting},
                                       {"Area/StarterPack", LayerType::StarterPack},
                                       {"Area/Main/Shop", LayerType::Shop},
                                       {"Area/Main/Inventory", LayerType::Inventory},
                                       {"Area/Main/MainQuests", LayerType::MainQuest},
                                       {"Area/Main/Modes", LayerType::GameMode},
                                       {"Area/Main/BattlePass", LayerType::BattlePass}}) {
    Tap(Part(button));
    EXPECT_TRUE(Layers().IsLayerActive(screen)) << button;
    // Closed again so that the next button is not covered and its screen cannot be open already.
    Layers().HideLayer(screen);
  }
  // The loop touched MainQuests once, and that single opening was counted.
  EXPECT_EQ(Preferences::GetInt("main_quest_open_count"), 1);
}

TEST_F(Hud, TutorialsOpenShopAndInventory) {
  DataManager::PlayerData = PlayerData{};
  SceneObject::Make("tutorials")->Add<TutorialManager>();
  Begin();
  EXPECT_FALSE(IsShown("Area/Main/Shop") || IsShown("Area/Main/Inventory") || IsShown("Area/StarterPack"));
  // The finished tutorial is what the shop waits for, the preference is what the inventory waits
  // for. Both are stored before the event, and the buttons are looked at only after it.
  DataManager::SetTutorialCompleted(TutorialType::TutOpenChest);
  Preferences::SetInt("UnlockFeature_Inventory", 1);
  GameEvents::OnFeatureUnlocked(LayerType::Inventory);
  EXPECT_TRUE(IsShown("Area/Main/Shop") && IsShown("Area/Main/Inventory"));
}

TEST_F(Hud, WhoChecksTheGameForAStoreFindsEverythingOpenButNoOfferThatNobodySells) {
  DataManager::PlayerData = PlayerData{};
  DataManager::ApplyServerTimeSnapshot(Clock::UtcSeconds());
  SceneObject::Make("tutorials")->Add<TutorialManager>();
  config->FeatureFlagConfigSO.Fill().Data.isStoreChecking = true;
  // A new player would have to reach biome 3 for the pass; with the store check on, it counts as
  // unlocked all the same.
  config->BattlePassConfigSO.Fill().CommonConfig.RequiredBiomeID = 3;
  // Without this entry there is no timed offer, so the starter pack has nothing to show.
  config->timedOfferConfigSO.Remove();
  Begin();
  for (const char* button : {"Shop", "Inventory", "Modes", "BattlePass"})
    EXPECT_TRUE(IsShown(Format("Area/Main/{0}", button))) << button;
  EXPECT_FALSE(IsShown("Area/StarterPack") || IsShown("Area/NoAds"));
  EXPECT_TRUE(BattlePassManager::Instance()->IsBattlePassUnlocked()) << "its tasks would never count";
  // No chest tutorial is done here, yet the gems open the shop. Without the flag the same touch
  // leads nowhere, as the next test shows.
  Tap(Layers().GetLayer(LayerType::Topbar)->Owner().FindChild("Area/Row/Gems"));
  EXPECT_TRUE(Layers().IsLayerActive(LayerType::Shop));
}

TEST_F(Hud, GemsLeadToTheShopOnceItsFirstChestIsOpen) {
  DataManager::PlayerData = PlayerData{};
  SceneObject::Make("tutorials")->Add<TutorialManager>();
  Begin();
  // The announcement alone does not open the way; the gems also ask for the chest tutorial.
  Preferences::SetInt("UnlockFeature_Shop", 1);  // it was announced
  const auto gems = Layers().GetLayer(LayerType::Topbar)->Owner().FindChild("Area/Row/Gems");
  Tap(gems);
  EXPECT_FALSE(Layers().IsLayerActive(LayerType::Shop));
  DataManager::SetTutorialCompleted(TutorialType::TutOpenChest);
  Tap(gems);
  EXPECT_TRUE(Layers().IsLayerActive(LayerType::Shop));
}

TEST_F(Hud, RedDotsComeAndGoWithWhatWaits) {
  DataManager::PlayerData = PlayerData{};
  DataManager::ApplyServerTimeSnapshot(Clock::UtcSeconds());
  SceneObject::Make("mails")->Add<MailManager>()->CurrentMails = {MailData{
      .Id = "gift", .Rewards = {{.RewardType = RewardType::Gem, .Quantity = 1}}, .EndEpoch = Clock::UtcSeconds() + 90}};
  // An owned chest does not light the shop's dot.
  DataManager::AddOwnedChest(1);
  Begin();
  EXPECT_FALSE(IsShown("Area/Main/Shop/Badge")) << "no boost is free";
  EXPECT_TRUE(IsShown("Area/Side/Mail/Badge"));
  // Read but not claimed: the dot follows the waiting reward and not only the unread mail.
  DataManager::PlayerData->MailStates["gift"] = UserMailState{.IsRead = true};
  GameEvents::OnMailUpdated();
  EXPECT_TRUE(IsShown("Area/Side/Mail/Badge")) << "its gift still waits";
  // The mail ends 90 seconds after it was made. The test raises no event here, so the dot has to
  // go out by the passing of time.
  game.Run(92);
  EXPECT_FALSE(IsShown("Area/Side/Mail/Badge")) << "too late";

  EXPECT_FALSE(IsShown("Area/Main/BattlePass/Badge"));
  // Exactly the 10 points that the first level costs, which makes its free reward ready to be
  // claimed.
  DataManager::AddBattlePassExp(10);
  const int level = DataManager::GetOrCreateBattlePassData()->Level;
  EXPECT_EQ(level, 1);
  EXPECT_TRUE(IsShown("Area/Main/BattlePass/Badge"));
  DataManager::TryClaimBattlePassFreeReward(level);
  EXPECT_FALSE(IsShown("Area/Main/BattlePass/Badge")) << "there is nothing on the other track";
}

TEST_F(Hud, ADotGoesWithTheScreenOnWhichItWasSeen) {
  DataManager::PlayerData = PlayerData{};
  Begin();
  EXPECT_FALSE(IsShown("Area/Main/Inventory/Badge"));
  DataManager::RegisterBossKilled(26);  // the first pets are there
  // The test raises no event of its own after the boss, so the screen gets a little over a second
  // to notice.
  game.Run(1.1);
  EXPECT_TRUE(IsShown("Area/Main/Inventory/Badge"));
  Layers().ShowPetLayer();
  // Written while the pet screen is still open. The dot must be gone right after that screen
  // closes, with no time run in between.
  Preferences::SetInt("HasShownPetLayer", 1);
  Layers().HideLayer(LayerType::PetLayer);
  EXPECT_FALSE(IsShown("Area/Main/Inventory/Badge"));
}

TEST_F(Hud, TheOffersClockRunsFromItsFirstSight) {
  DataManager::PlayerData = PlayerData{};
  Begin();
  EXPECT_EQ(Part("Area/StarterPack/Time/Label")->Get<Text>()->GetText(), "00H 01M 30S");
  // 90 seconds less 60 leaves the 30 on the label.
  game.Run(60.4);
  EXPECT_EQ(Part("Area/StarterPack/Time/Label")->Get<Text>()->GetText(), "00H 00M 30S");
  // Now 91.4 seconds have passed, more than the offer's 90. The button goes, but the offer's state
  // stays in the player's record.
  game.Run(31);
  EXPECT_FALSE(IsShown("Area/StarterPack"));
  EXPECT_EQ(DataManager::PlayerData->TimedOfferStates.size(), 1u);
}

TEST_F(Hud, SeldomUsedButtonsFoldAway) {
  Begin();
  EXPECT_TRUE(IsShown("Area/Side/Settings"));
  // Settings folds away within this time, while Mail stays in sight.
  game.Run(5.5);
  EXPECT_FALSE(IsShown("Area/Side/Settings"));
  EXPECT_TRUE(IsShown("Area/Side/Mail"));
  Tap(Part("Area/Side/Expand"));
  // The unfolding gets half a second before Settings is touched.
  game.Run(0.5);
  Tap(Part("Area/Side/Settings"));
  EXPECT_TRUE(Layers().IsLayerActive(LayerType::Setting));
}

TEST_F(Hud, CountsDownToAnAdvert) {
  Begin();
  const auto countdown = Part("Area/AdvertCountdown")->Get<InterstitialCountdownView>();
  const auto bar = Part("Area/AdvertCountdown/Panel/Bar")->Get<Slider>();
  // Zero seconds left shows no panel at all.
  countdown->Show(0);
  EXPECT_FALSE(IsShown("Area/AdvertCountdown/Panel"));
  countdown->Show(5);
  EXPECT_EQ(Part("Area/AdvertCountdown/Panel/Label")->Get<Text>()->GetText(), "Ad in 5");
  // The first number shown counts as the full length, so the bar stays at 1 for 5.
  game.Run(1);
  EXPECT_EQ(bar->Value(), 1);
  Time::SetScale(0);  // it does not wait for a game that stands still
  countdown->Show(4);
  // The bar glides from 5/5 to 4/5 within about a second of real time: half way it is near 0.9,
  // and after 1.1 seconds it rests at 0.8.
  game.Run(0.5);
  EXPECT_NEAR(bar->Value(), 0.9f, 0.02f);
  game.Run(0.6);
  EXPECT_FLOAT_EQ(bar->Value(), 0.8f);
  countdown->Hide();
  EXPECT_FALSE(IsShown("Area/AdvertCountdown/Panel"));
}

TEST_F(Hud, ANewPlaceForEquipmentIsToldOnce) {
  DataManager::PlayerData = PlayerData{};
  Begin();
  DataManager::UnlockMap(2);  // nobody there could tell it yet
  // Added after the map was unlocked, so that it hears only what is announced from here on.
  const auto prompts = Part("Area")->Add<SlotPrompts>();
  GameEvents::OnMapDataChanged(2);
  // The same news again must not prompt a second time: slot 3 is noted once.
  GameEvents::OnMapDataChanged(2);
  EXPECT_THAT(prompts->told, ElementsAre(3));
  // Opening the inventory takes the prompt back, which is the -1 in the list.
  Layers().ShowInventoryLayer({});
  EXPECT_THAT(prompts->told, ElementsAre(3, -1));
}

// ---- the top bar ----

TEST_F(Hud, TheTopBarShowsWhatIsSpentOnTheScreenBelow) {
  DataManager::PlayerData = PlayerData{.Gem = 5, .UpgradeStone = 1005};
  Begin();
  const Ref<LayerBase> bar = Layers().GetLayer(LayerType::Topbar);
  // Joins the names of the active counters in the order in which they stand in the row. A space
  // follows each name, so the expected texts end with one.
  const auto shown = [&] {
    std::string names;
    for (const SceneObject* const counter : bar->Owner().FindChild("Area/Row")->Children())
      if (counter->IsActive()) names += counter->Name() + " ";
    return names;
  };
  EXPECT_EQ(shown(), "Gems ");
  Layers().ShowInventoryLayer({});
  EXPECT_EQ(shown(), "Stones Gems ");
  EXPECT_EQ(TextAt(bar, "Area/Row/Stones/Label"), "1k");
  // Neither of these two changes the counters, when they open or when they close; the bar goes on
  // showing what the inventory below them spends.
  Layers().ShowConfirmationLayer({.Content = "?"});
  Layers().ShowRewardLayer({});
  EXPECT_EQ(shown(), "Stones Gems ");
  Layers().HideLayer(LayerType::Confirmation);
  Layers().HideLayer(LayerType::Reward);
  EXPECT_EQ(shown(), "Stones Gems ");
  Layers().ShowPetLayer();
  EXPECT_EQ(shown(), "PetStones Gems ");
  // Pet stones lead to the layer that tells where they come from, and the bar keeps the pet
  // screen's counters meanwhile. Gems lead to the shop, which has a row of its own.
  Tap(bar->Owner().FindChild("Area/Row/PetStones"));
  EXPECT_TRUE(Layers().IsLayerActive(LayerType::ResourceSource)) << "they are not sold";
  EXPECT_EQ(shown(), "PetStones Gems ");
  Layers().HideLayer(LayerType::ResourceSource);
  Tap(bar->Owner().FindChild("Area/Row/Gems"));
  EXPECT_EQ(shown(), "Stones SkipAds Gems ");
}
