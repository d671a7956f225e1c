// Popups that the game opens by itself, and small ones that others open.
#include <gmock/gmock.h>

#include "config/assets/economy_assets.h"
#include "core/game_events.h"
#include "engine/device/preferences.h"
#include "kinds/tutorial_type.h"
#include "player/camera/gameplay_camera.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/quests/data_manager_tutorials.h"
#include "progression/tutorials/tutorial_layer.h"
#include "save/records/player_data.h"
#include "screens/popups/loading_layer.h"
#include "screens/popups/ui_auto_trigger_manager.h"
#include "tests/support/test_config.h"
#include "tests/support/test_services.h"
#include "tests/ui/stack_fixture.h"
#include "ui/layer_data.h"
#include "ui/text_utility.h"
#include "world/biomes/biome_manager.h"
#include "world/gates/cutscene_camera_manager.h"

using namespace game;

namespace {

// The tests start popups through Layers() or by raising GameEvents, move the game on by frames or
// by time, and then ask which layers are active and what their parts show. Config is a member, so
// it is in place before the constructor body opens the store. The destructor clears the shared
// store pointer so that it does not outlast the test.
struct Popups : Stack {
  Popups() { TestServices::OpenStore(); }
  ~Popups() override { OutsideServices::Now().Store = nullptr; }
  static bool IsOpen(LayerType type) { return Layers().IsLayerActive(type); }
  // The layer is used without a check, so it must exist before a part of it is asked for.
  static Ref<SceneObject> Part(LayerType type, std::string_view path) {
    return Layers().GetLayer(type)->Owner().FindChild(path);
  }
  // Counts frames, unlike game.Run: Wait(2) calls game.Frame() twice, and zero or less does
  // nothing.
  void Wait(int frames) {
    while (frames-- > 0) game.Frame();
  }
  // The ids tie the entries together: pack 201 is both the timed offer and the product "starter",
  // enemy 7 unlocks map 2, and enemy 25 is the boss that unlocks the tower.
  Ref<ConfigHolder> config = MakeConfig(R"({
    "timedOfferConfigSO": {"TimedOfferConfigs": [{"PackId": 201, "DurationSeconds": 900000}]}, "IAPProductSO": {"Products": [{"PackID": 201, "ProductId": "starter"}]},
    "MapConfigData": {"Maps": [{"MapId": 1}, {"MapId": 2, "UnlockEnemyId": 7}]},
    "EnemyDatas": [{"ID": 7, "EnemyName": "Mudbristle"}, {"ID": 25, "EnemyName": "Old Guard"}], "OpenerConfigSO": {"BossIdUnlockTower": 25}})");
};

// Claims that it can trigger and then throws, so the manager has to survive a failing action and
// still reach those waiting behind it.
struct Idle : ITriggerAction {
  std::string Name() const override { return "idle"; }
  int Priority() const override { return 1; }
  bool CanTrigger() override { return true; }
  void Execute() override { throw std::runtime_error("nothing to show"); }
};

}  // namespace

TEST_F(Popups, WaitForTheirTurnTheMostUrgentFirst) {
  DataManager::PlayerData = PlayerData{};
  Open();
  UIAutoTriggerManager::Instance()->RegisterTrigger(std::make_shared<Idle>());
  // An open layer holds the queue back: even after 20 neither popup may show, though both have
  // been asked for by then.
  Layers().ShowSettingLayer();
  DataManager::SetTutorialCompleted(TutorialType::TutMerge);
  GameEvents::OnTutorialCompleted(TutorialType::TutMerge);
  GameEvents::OnBossFirstKill(7);
  game.Run(20);
  EXPECT_FALSE(IsOpen(LayerType::StarterPack) || IsOpen(LayerType::Rating));
  Layers().HideLayer(LayerType::Setting);
  Wait(2);
  EXPECT_TRUE(IsOpen(LayerType::StarterPack)) << "who has nothing to show is passed over";
  EXPECT_FALSE(IsOpen(LayerType::Rating));
  Layers().HideLayer(LayerType::StarterPack);
  // Two frames were enough for the starter pack once the settings closed, but the rating needs the
  // longer run below.
  Wait(2);
  EXPECT_FALSE(IsOpen(LayerType::Rating)) << "only who stands about is asked";
  game.Run(2);
  EXPECT_TRUE(IsOpen(LayerType::Rating));
  // The exception from Idle must be reported, not swallowed. Idle stays registered, so problems
  // are taken once more at the end.
  EXPECT_FALSE(game.TakeProblems().empty());

  Layers().HideLayer(LayerType::Rating);
  GameEvents::OnMainSceneReady();
  EXPECT_FALSE(IsOpen(LayerType::StarterPack)) << "once a day";
  // 86400 seconds are one day, which makes the pack due again. The offer lasts 900000 seconds, a
  // little over ten days, so it is still running.
  game.Pass(86400);
  GameEvents::OnMainSceneReady();
  EXPECT_TRUE(IsOpen(LayerType::StarterPack));
  game.TakeProblems();
}

TEST_F(Popups, AskForARatingAfterTheGateHasOpenedAndNeverAgainOnceGiven) {
  DataManager::PlayerData = PlayerData{};
  Open();
  const auto biomes = SceneObject::Make("biomes")->Add<BiomeManager>();
  const auto cutscenes = SceneObject::Make("cutscenes")->Add<CutsceneCameraManager>();
  SceneObject::Make("eye")->Add<GameplayCamera>()->target = SceneObject::Make("player");
  Instantiate(Templates::Get("scenery/gate_to_dunes"));
  game.Frame();
  // Enemy 7 is the UnlockEnemyId of map 2, so this opens the gate and starts the cutscene, while
  // the event below is what leads to the rating.
  biomes->UnlockBiomeByEnemyID(7);
  GameEvents::OnBossFirstKill(7);
  game.Run(1);
  ASSERT_TRUE(cutscenes->IsPlayingCutscene());
  EXPECT_TRUE(game.RunUntil([&] { return !cutscenes->IsPlayingCutscene(); }, 10));
  EXPECT_FALSE(IsOpen(LayerType::Rating)) << "the victory is enjoyed first";
  game.Run(10);
  ASSERT_TRUE(IsOpen(LayerType::Rating));

  game.Run(0.5);
  Tap(Part(LayerType::Rating, "Panel/Rate"));
  EXPECT_EQ(game.Phone().opened.size(), 1u);
  EXPECT_FALSE(IsOpen(LayerType::Rating));
  // The player data is not reset before the second start, so the given rating has to be
  // remembered. Boss 14 is a new first kill, so a repeated boss cannot be why the question stays
  // away.
  game.Quit();
  Open();
  GameEvents::OnBossFirstKill(14);
  game.Run(15);
  EXPECT_FALSE(IsOpen(LayerType::Rating));
}

TEST_F(Popups, ASecondTapDoesNotAnswerTheQuestionThatTheFirstOneOpened) {
  Open();
  int answers = 0;
  Layers().ShowConfirmationLayer({.Content = "ui_unlink_noti", .OnYes = [&] { ++answers; }, .OnNo = {}});
  game.Frame();
  const auto yes = Part(LayerType::Confirmation, "Panel/Buttons/Yes");
  yes->Get<Button>()->Click();
  // One click comes directly and one is posted to the main loop, both right after the question
  // appeared. Neither may count, and the question must stay open.
  PostToMain([&] { yes->Get<Button>()->Click(); });
  game.Frame(1);  // it was about to be shown
  EXPECT_TRUE(answers == 0 && IsOpen(LayerType::Confirmation)) << "nobody has read it yet";
  game.Run(0.6);
  Tap(yes);
  EXPECT_EQ(answers, 1);
}

TEST_F(Popups, ATapBesideThemClosesAllButQuestions) {
  Open();
  // Waits first, so that a tap is not ignored merely because the popup is new, then presses and
  // releases one finger at the same point near the edge of the screen.
  const auto tapBeside = [&] {
    game.Run(1);
    for (const auto phase : {TouchEvent::Phase::Pressed, TouchEvent::Phase::Released})
      Window::Touched()({.phase = phase, .finger = 1, .position = {540, 20}});
    game.Frame();
  };
  Layers().ShowSettingLayer();
  Layers().ShowConfirmationLayer({});
  tapBeside();
  EXPECT_TRUE(IsOpen(LayerType::Confirmation));
  Layers().HideLayer(LayerType::Confirmation);
  tapBeside();
  EXPECT_FALSE(IsOpen(LayerType::Setting));
}

TEST_F(Popups, RewardsGoAtATouchAndManyAreScrolled) {
  Open();
  Layers().ShowRewardLayer({{.RewardType = RewardType::Gem, .Quantity = 3}});
  game.Run(0.6);
  const float small = Part(LayerType::Reward, "Panel")->Get<RectTransform>()->Height();
  Tap(Part(LayerType::Reward, "Panel/Ok"));
  EXPECT_FALSE(IsOpen(LayerType::Reward));
  // Opens a list of 100 rewards and returns the first entry, whose height on the screen shows how
  // far the list is scrolled.
  const auto showMany = [&] {
    Layers().ShowRewardLayer(std::vector<RewardItem>(100, {.RewardType = RewardType::Gem, .Quantity = 3}));
    game.Run(3);
    return Part(LayerType::Reward, "Panel/Room/View/Rewards/Reward");
  };
  const Ref<SceneObject> first = showMany();
  const float large = Part(LayerType::Reward, "Panel")->Get<RectTransform>()->Height();
  // The panel grows with its content, but only up to a limit; beyond that the list scrolls inside
  // it.
  EXPECT_GT(large, small + 500);
  EXPECT_LT(large, 1700);
  const float place = first->Position().y;
  Drag(Part(LayerType::Reward, "Panel/Room"), {0, 600});
  // Half of the 600 dragged is enough to prove scrolling without fixing the exact distance.
  EXPECT_GT(first->Position().y, place + 300);
  Tap(Part(LayerType::Reward, "Panel/Ok"));
  EXPECT_FALSE(IsOpen(LayerType::Reward));
  EXPECT_NEAR(showMany()->Position().y, place, 1) << "another list is seen from its beginning";
}

TEST_F(Popups, RewardsThatComeMeanwhileAreSeenNext) {
  Open();
  // Nobody closes a list between these calls, so the later two have to wait instead of replacing
  // the first.
  for (const int gems : {3, 4, 5}) Layers().ShowRewardLayer({{.RewardType = RewardType::Gem, .Quantity = gems * 1.0f}});
  std::string seen;
  // The limit of five ends the loop even if the layer never closes; the comparison below then
  // fails instead of the test hanging.
  for (int lists = 0; IsOpen(LayerType::Reward) && lists < 5; ++lists) {
    game.Run(1);
    seen += Part(LayerType::Reward, "Panel/Room/View/Rewards/Reward/Count")->Get<Text>()->GetText() + " ";
    Tap(Part(LayerType::Reward, "Panel/Ok"));
  }
  EXPECT_EQ(seen, "3 4 5 ");
}

TEST_F(Popups, ANewFeatureFliesToItsButton) {
  DataManager::PlayerData = PlayerData{};
  Open();
  Layers().ShowUnlockFeatureLayer(LayerType::PetLayer);
  game.Run(0.3);
  Tap(Part(LayerType::UnlockFeature, "Panel"));  // by a thumb that was steering
  EXPECT_TRUE(IsOpen(LayerType::UnlockFeature)) << "nobody has read it yet";
  game.Run(0.6);
  // Searches anew at each call, because the sign appears when the popup closes and is gone after
  // its flight.
  const auto signs = [] { return Layers().Owner().FindChild("Sign"); };
  EXPECT_FALSE(signs());
  Tap(Part(LayerType::UnlockFeature, "Panel"));
  EXPECT_FALSE(IsOpen(LayerType::UnlockFeature));
  ASSERT_TRUE(signs());
  // At 0.9 the sign is within 60 of the inventory button, and by 1.1 it has been removed.
  game.Run(0.9);
  const Vector3 bag = Part(LayerType::HUD, "Area/Main/Inventory")->Get<RectTransform>()->WorldCenter();
  EXPECT_LT(Distance(signs()->Position(), bag), 60);
  game.Run(0.2);
  EXPECT_FALSE(signs());
  Layers().ShowUnlockFeatureLayer(LayerType::Shop);
  Layers().HideLayer(LayerType::UnlockFeature);
  EXPECT_FALSE(signs()) << "it has no place to fly to";
}

TEST_F(Popups, ALoadingScreenGoesByItself) {
  Open();
  // With a duration of 0.5 the screen is still there at 0.4 and gone at 0.6.
  Layers().ShowLayer(LayerType::Loading).As<LoadingLayer>()->InitLayer(0.5f);
  game.Run(0.4);
  EXPECT_TRUE(IsOpen(LayerType::Loading));
  game.Run(0.2);
  EXPECT_FALSE(IsOpen(LayerType::Loading));
}

TEST_F(Popups, AChestTellsItsOdds) {
  Open();
  // The two rates add up to 0.625, and the stones get the remaining 0.375, shown as 37.5%. Rare is
  // given before common, so rows are matched by rarity and not by order. Epic has no rate, so its
  // row is hidden.
  Layers().ShowInfoChestLayer({.RarityRates = {{Rarity::Rare, 0.125f}, {Rarity::Common, 0.5f}}});
  EXPECT_EQ(Part(LayerType::InfoChest, "Panel/Common/Amount")->Get<Text>()->GetText(), "50%");
  EXPECT_EQ(Part(LayerType::InfoChest, "Panel/Rare/Amount")->Get<Text>()->GetText(), "12.5%");
  EXPECT_EQ(Part(LayerType::InfoChest, "Panel/Stones/Amount")->Get<Text>()->GetText(), "37.5%");
  EXPECT_FALSE(Part(LayerType::InfoChest, "Panel/Epic")->IsActive());
}

// ---- game modes ----

TEST_F(Popups, AModeOpensWhenItsBossFell) {
  DataManager::PlayerData = PlayerData{};
  Open();
  Layers().ShowGameModeLayer();
  game.Run(0.1);
  const Ref<SceneObject> tower = Part(LayerType::GameMode, "Panel/Modes/Tower");
  EXPECT_TRUE(tower->FindChild("Lock")->IsActive());
  Tap(tower);
  // The name comes from the config: BossIdUnlockTower is 25, and enemy 25 is "Old Guard".
  EXPECT_EQ(TextAt(Layers().GetLayer(LayerType::Feedback), "Panel/Content"), "Defeat Old Guard first.");
  Layers().HideLayer(LayerType::Feedback);
  // No frame runs before the next check, so the open layer must drop its lock as soon as the kill
  // is registered.
  DataManager::RegisterBossKilled(25);
  EXPECT_FALSE(tower->FindChild("Lock")->IsActive());
  Tap(tower);
  EXPECT_TRUE(IsOpen(LayerType::TowerClimbingMode));
}

// ---- what tutorials point with ----

TEST_F(Popups, ATutorialFramesAButtonAndLetsFingersThroughOnlyThere) {
  DataManager::PlayerData = PlayerData{};
  Open();
  Layers().ShowTutorial(TutorialType::None);
  EXPECT_FALSE(IsOpen(LayerType::Tutorial)) << "there is no such tutorial";

  // Shown directly, so that the test itself decides what is framed and blocked.
  const auto tutorial = Layers().ShowLayer(LayerType::Tutorial).As<TutorialLayer>();
  const Ref<SceneObject> bag = Part(LayerType::HUD, "Area/Main/Inventory"),
                         mail = Part(LayerType::HUD, "Area/Side/Mail");
  game.Frame();
  ASSERT_TRUE(tutorial->TryFocusRect(bag->Get<RectTransform>()));
  // Comparing two corners, each within 0.1, checks the size of the frame as well as its place.
  const auto corners = tutorial->Owner().FindChild("Focus")->Get<RectTransform>()->WorldCorners();
  EXPECT_LT(Distance(corners[0], bag->Get<RectTransform>()->WorldCorners()[0]), 0.1f);
  EXPECT_LT(Distance(corners[2], bag->Get<RectTransform>()->WorldCorners()[2]), 0.1f);
  tutorial->TryBlockInput(bag->Get<RectTransform>());
  EXPECT_EQ(Finger::WhyOutOfReach(bag), "");
  EXPECT_NE(Finger::WhyOutOfReach(mail), "");
  // This also closes the gap left for the bag. Disabling the blocking afterwards frees the mail
  // button, which had been out of reach since the first block.
  tutorial->TryBlockAllInput();
  EXPECT_NE(Finger::WhyOutOfReach(bag), "");
  tutorial->DisableInputBlocking();
  EXPECT_EQ(Finger::WhyOutOfReach(mail), "");
}
