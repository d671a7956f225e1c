// Which tutorial is shown when, and that none of them locks a screen. tests/app/lessons_test.cpp plays them for real.
#include "combat/records/equip_data.h"
#include "core/game_events.h"
#include "core/game_mode.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/quests/data_manager_tutorials.h"
#include "progression/tutorials/tutorial_layer.h"
#include "progression/tutorials/tutorial_manager.h"
#include "save/records/player_data.h"
#include "tests/screens/screen_game.h"
#include "tests/support/author.h"

using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;
using enum TutorialType;

namespace {

struct Tutorials : ScreenGame {
  // Starts from an empty record, so nothing that ScreenGame may have put there has a say in which
  // tutorial is due.
  Tutorials() { DataManager::PlayerData = PlayerData{}; }

  // Takes the rules as a JSON array and puts them into a manager that is made once the screens are
  // open. The listeners come last, so a test hears what happens after its setup.
  void Begin(std::string_view rules) {
    OpenScreens();
    manager = SceneObject::Make("tutorials")->Add<TutorialManager>();
    Author(*manager, Format(R"({{"tutorialRules": {0}}})", rules));
    game.Hear(GameEvents::OnTutorialStarted, "started");
    game.Hear(GameEvents::OnTutorialCompleted, "completed");
  }
  // Writes to the player's record alone. The manager learns of it through NotifyTutorialCompleted,
  // so a test that wants the next tutorial must call both, this one first.
  static void Learn(std::initializer_list<TutorialType> types) {
    for (const TutorialType type : types) DataManager::SetTutorialCompleted(type);
  }

  Ref<TutorialManager> manager;
};

}  // namespace

TEST_F(Tutorials, TheMostImportantOneOfThoseWhoseTimeHasComeIsShown) {
  Begin(R"([{"TutorialType": "TutMerge", "Priority": 9, "RequiredCompletedTutorials": ["TutArena"]},
            {"TutorialType": "TutTeleport", "Priority": 1}, {"TutorialType": "TutAttack", "Priority": 5},
            {"TutorialType": "TutMove", "Priority": 5}])");
  Layers().ShowSettingLayer();
  // TutMerge has the highest priority but needs TutArena, and TutBonfire has no rule. That leaves
  // TutMove and TutAttack level at 5, and TutAttack wins: it stands first in the rules although it
  // is triggered later.
  for (const TutorialType type : {TutTeleport, TutMove, TutMerge, TutAttack, TutBonfire})
    manager->NotifyTutorialTrigger(type);
  EXPECT_THAT(game.TakeHeard(), IsEmpty()) << "another screen is open";
  Layers().HideLayer(LayerType::Setting);
  EXPECT_THAT(game.TakeHeard(), ElementsAre("started 2"));
  EXPECT_TRUE(IsOpen(LayerType::Tutorial) && manager->IsInStartGameTutorial());

  // Withdrawing a trigger stops the running tutorial without marking it as learned. TutMove with 5
  // then goes before TutTeleport with 1.
  manager->SetTutorialTriggerState(TutAttack, false);
  EXPECT_THAT(game.TakeHeard(), ElementsAre("started 1")) << "the next one follows";
  EXPECT_FALSE(DataManager::IsTutorialCompleted(TutAttack));
}

TEST_F(Tutorials, EachLeadsToTheNextWhenItIsOver) {
  Begin(R"([{"TutorialType": "TutMove", "Priority": 2}, {"TutorialType": "TutAttack", "Priority": 1}])");
  // Neither tutorial has been triggered by name; this check finds by itself that one is due and
  // starts the one with priority 2.
  manager->CheckTutorialTriggerState();
  Learn({TutMove});
  manager->NotifyTutorialCompleted(TutMove);
  EXPECT_THAT(game.TakeHeard(), ElementsAre("started 1", "started 2"));
  Learn({TutAttack});
  manager->NotifyTutorialCompleted(TutAttack);
  EXPECT_THAT(game.TakeHeard(), IsEmpty());
  EXPECT_FALSE(IsOpen(LayerType::Tutorial) || manager->IsTutorialActive());
  manager->CheckTutorialTriggerState();
  EXPECT_FALSE(manager->IsTutorialActive()) << "each only once";
}

TEST_F(Tutorials, SomeWaitUntilThePlayerHasPlayedForAWhile) {
  Begin(R"([{"TutorialType": "TutMove"}, {"TutorialType": "TutTeleport", "CanWait": true}])");
  for (const TutorialType type : {TutMove, TutTeleport}) manager->NotifyTutorialTrigger(type);
  Learn({TutMove});
  manager->NotifyTutorialCompleted(TutMove);
  // TutTeleport was triggered together with TutMove but may wait, so the end of TutMove does not
  // start it. It comes somewhere between 30 and 45 seconds later.
  game.Run(30);
  EXPECT_THAT(game.TakeHeard(), ElementsAre("started 1"));
  game.Run(15);
  EXPECT_THAT(game.TakeHeard(), ElementsAre("started 8"));
}

TEST_F(Tutorials, NoneRunsWhereTheHudIsNot) {
  Begin(R"([{"TutorialType": "TutMove"}])");
  manager->CheckTutorialTriggerState();
  // Taking the HUD away stops the tutorial but does not complete it, so it starts a second time
  // when the HUD is back. Hence the same event twice.
  Layers().HideLayer(LayerType::HUD);
  EXPECT_FALSE(IsOpen(LayerType::Tutorial) || manager->IsTutorialActive());
  Layers().ShowHUDLayer();
  EXPECT_THAT(game.TakeHeard(), ElementsAre("started 1", "started 1"));
}

TEST_F(Tutorials, NoneLeadsOutOfAHallToWhatLiesInTheWorld) {
  struct Modes : GameMode {
    using GameMode::SetActive;
  };
  Begin(R"([{"TutorialType": "TutMove"}])");
  manager->CheckTutorialTriggerState();
  // The tutorial gives way while the mode is active and the top bar is gone. Both are put back
  // before it may begin again from its start.
  Modes::SetActive(GameModeType::Survival);
  Layers().HideTopBarLayer();  // as every fight there does
  EXPECT_FALSE(IsOpen(LayerType::Tutorial) || manager->IsTutorialActive());
  Modes::SetActive(GameModeType::None);
  Layers().ShowTopbarLayer();
  EXPECT_THAT(game.TakeHeard(), ElementsAre("started 1", "started 1"));
}

TEST_F(Tutorials, OneThatNobodyWroteIsLeftOut) {
  Begin(R"([{"TutorialType": "TutMove", "Priority": 2}, {"TutorialType": "TutAttack", "Priority": 1}])");
  // The layer is shown once so that it exists and its step can be taken out; the search includes
  // inactive objects because the layer is hidden.
  Layers().ShowLayer(LayerType::Tutorial, true);
  Destroy(FindFirst<TutorialLayer>(Search::WithInactive)->Owner().FindChild("Steps/Move"));
  Learn({TutMerge});
  manager->NotifyTutorialTrigger(TutMove);
  EXPECT_FALSE(manager->IsTutorialActive() || IsOpen(LayerType::Tutorial));
  // TutMove has the higher priority, was triggered and is not learned, yet without its step it
  // must not block TutAttack.
  manager->NotifyTutorialTrigger(TutAttack);
  EXPECT_EQ(manager->CurrentTutorialType, TutAttack);
}

TEST_F(Tutorials, WhoDoesItUntaughtNeedsNoLesson) {
  // There are no rules, so nothing here is started; the completions come from what the player
  // does.
  Begin("[]");
  // The second round is silent, since a learned tutorial is not reported again. Equipping a main
  // weapon completes nothing; it takes a floating one, below.
  for (int again = 0; again < 2; ++again) {
    GameEvents::OnMergeEquipment();
    GameEvents::OnWeaponEquiped({.MountMode = WeaponMountMode::MainEquipped});
  }
  EXPECT_THAT(game.TakeHeard(), ElementsAre("completed 5"));
  GameEvents::OnWeaponEquiped({.MountMode = WeaponMountMode::FloatingEquipped});
  Layers().ShowTeleportLayer();
  EXPECT_THAT(game.TakeHeard(), ElementsAre("completed 7", "completed 8"));
  for (const TutorialType type : {TutMerge, TutEquipWeapon, TutTeleport})
    EXPECT_TRUE(DataManager::IsTutorialCompleted(type));
}

// ---- the only one that keeps fingers off the rest ----

namespace {

// Plays the chest tutorial in an open shop with a plain button in the chest's place. While it
// runs, touches reach the chest and not the shop's close button, and the tests check when that
// hold must let go.
struct FirstChest : Tutorials {
  // With the shop open it begins at the chest.
  void Begin() {
    Tutorials::Begin(R"([{"TutorialType": "TutOpenChest"}])");
    Layers().ShowShopLayer();
    Layers().ShowTutorial(TutOpenChest);
    chest = Instantiate(Templates::Get("widgets/button"), Part(LayerType::Shop, "Panel"));
    // Tells the tutorial which rectangle to leave free, so the button must exist before this.
    GameEvents::OnTutorialChestSpawned(chest->Get<RectTransform>());
    game.Run(0.6);
  }
  static bool IsChestFree() {
    // Without a tutorial layer the chest counts as not free.
    const auto layer = Layers().GetLayer(LayerType::Tutorial).As<TutorialLayer>();
    return layer && layer->CanClaimOpenChestTutorialReward();
  }
  // An empty text means that the button can be touched; otherwise it holds the reason why not.
  static std::string WhyNotClosed() { return Finger::WhyOutOfReach(Part(LayerType::Shop, "Panel/CloseButton")); }

  Ref<SceneObject> chest;
};

}  // namespace

TEST_F(FirstChest, IsFreeAndAllThatCanBeTouched) {
  Begin();
  EXPECT_TRUE(IsChestFree());
  EXPECT_EQ(Finger::WhyOutOfReach(chest), "");
  EXPECT_NE(WhyNotClosed(), "");
  GameEvents::OnTutorialChestOpened();
  EXPECT_TRUE(DataManager::IsTutorialCompleted(TutOpenChest));
  // The tutorial is learned at once, but the hold on the screen is checked a frame later.
  game.Frame();
  EXPECT_FALSE(IsChestFree());
  EXPECT_EQ(WhyNotClosed(), "");
}

TEST_F(FirstChest, HoldsNobodyWhenItIsOutOfReach) {
  Begin();
  // Far off the screen the chest cannot be touched, and holding the rest back would leave the
  // player stuck. The hold is lifted, returns with the chest, and ends again when the chest is
  // destroyed.
  chest->Get<RectTransform>()->SetAnchoredPosition({5000, 0});
  game.Frame();
  EXPECT_EQ(WhyNotClosed(), "");
  chest->Get<RectTransform>()->SetAnchoredPosition({});
  game.Frame();
  EXPECT_NE(WhyNotClosed(), "");
  Destroy(chest);
  game.Frame();
  EXPECT_EQ(WhyNotClosed(), "");
}

TEST_F(FirstChest, WaitsForWhoLeavesTheShop) {
  Begin();
  // Leaving the shop suspends the tutorial without counting it as learned, so the same chest is
  // free again on return.
  Layers().HideLayer(LayerType::Shop);
  EXPECT_FALSE(IsChestFree());
  Layers().ShowShopLayer();
  EXPECT_TRUE(IsChestFree());
  EXPECT_FALSE(DataManager::IsTutorialCompleted(TutOpenChest));
}
