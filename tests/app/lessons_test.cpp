// The tutorials, learnt by touches in the running game. To look at each of them, also on other phones and in other
// languages:
//   PICTURES=/tmp SPEAKS=de WIDTH=540 HEIGHT=960 build/test_app --gtest_filter=Lessons.*
#include <gmock/gmock.h>

#include <array>
#include <set>

#include "combat/bonfire_regen_zone.h"
#include "config/records/equipment.h"
#include "core/game_events.h"
#include "engine/screen/text.h"
#include "player/health/player_health.h"
#include "playerdata/data_manager_progress.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "playerdata/equipment/data_manager_slots.h"
#include "playerdata/quests/data_manager_quests.h"
#include "playerdata/quests/data_manager_tutorials.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "progression/features.h"
#include "progression/tutorials/tutorial_manager.h"
#include "save/records/quest_save_data.h"
#include "tests/app/finger/one_finger.h"
#include "tests/support/play_test.h"
#include "ui/layer_data.h"
#include "ui/layer_manager.h"
#include "ui/text_utility.h"
#include "world/teleports/teleport_tutorial_gate.h"

using namespace game;
using enum TutorialType;

namespace {

// Plays with a finger that follows what the tutorial says and remembers the words in player.told.
// The tests then compare that list with the lessons expected, in order.
struct Lessons : PlayTest {
  Lessons() {
    const auto setting = [](const char* name, const char* otherwise) {
      const char* const value = std::getenv(name);
      return std::string(value ? value : otherwise);
    };
    game.Phone().language = setting("SPEAKS", "en");
    // Without the variables it is a tall phone of 540 by 1170.
    const Vector2Int size{std::stoi(setting("WIDTH", "540")), std::stoi(setting("HEIGHT", "1170"))};
    // The window is closed first so that it can come back in the wanted size, and it is opened
    // again only when pictures are to be taken. Otherwise the shape alone is set, which the
    // layouts can still follow.
    Window::Close();
    if (RunningGame::TakesPictures())
      Window::Open({.width = size.x, .height = size.y, .shown = false});
    else
      Window::SetShape({.size = size});
    // The two-digit number in front keeps the pictures in the order in which the lessons came.
    player.onNews = [this](const std::string& what) { game.Keep(Format("{0:D2} {1}", ++pictures, what), 0.3); };
  }

  // Looks the terms up as the game does, "move" under "tutorial_move", so the comparison holds in
  // whichever language is set.
  static std::vector<std::string> Words(std::initializer_list<const char*> terms) {
    std::vector<std::string> words;
    for (const char* const term : terms) words.push_back(TextUtility::GetI2(Format("tutorial_{0}", term)));
    return words;
  }

  // Declared here, it is built after the game of the base class, which it needs.
  OneFinger player{game};
  int pictures = 0;
};

constexpr std::initializer_list<const char*> Opening{"move",     "attack",     "news_at_fire",
                                                     "open_bag", "tap_weapon", "upgrade"};

}  // namespace

TEST_F(Lessons, WhoFollowsThemFellsTheFirstBoss) {
  constexpr double TenMinutes = 600;
  game.Start();
  EXPECT_TRUE(player.PlayUntil([] { return DataManager::IsBossKilled(4); }, TenMinutes));
  // The whole list is compared, so a lesson told twice, left out or out of turn fails as well.
  EXPECT_EQ(player.told, Words(Opening));
  player.told.clear();
  // Felling the boss makes the chest lesson due, and it too begins with the news at the fire.
  EXPECT_TRUE(player.PlayUntil([] { return DataManager::IsTutorialCompleted(TutOpenChest); }, 120));
  EXPECT_EQ(player.told, Words({"news_at_fire", "open_shop", "open_chest"}));
}

TEST_F(Lessons, EachBeginsAnewWhenTheAppWasKilledInItsMiddle) {
  player.isCurious = false;  // else he finds out by himself
  game.Start();
  game.Run(1);
  // Each turn waits for one lesson, kills the app half a second into it and starts again. The next
  // words can come only if the interrupted lesson is taken up anew and followed to its end.
  for (const std::string& words : Words(Opening)) {
    SCOPED_TRACE(words);
    // Cleared on each turn, so that words heard before the last kill do not count.
    player.told.clear();
    EXPECT_TRUE(player.PlayUntil([&] { return std::ranges::count(player.told, words) > 0; }, 60));
    game.Run(0.5);
    game.Kill();
    game.Start();
  }
  // The last kill came in the middle of the upgrade, which must still be finished.
  EXPECT_TRUE(player.PlayUntil([] { return DataManager::IsTutorialCompleted(TutUpgradeSlot); }, 60));
}

TEST_F(Lessons, WhoWillNotBeTaughtPlaysOnInTheLight) {
  game.PlayAs(1);
  for (const TutorialType type : {TutMove, TutAttack}) DataManager::SetTutorialCompleted(type);
  DataManager::TryOwnUpgradeStone(1000, "quest");
  // A part counts as shown only if the tutorial layer is there and the part is visible in the
  // scene; no layer means false.
  const auto isShown = [](const char* part) {
    const auto screen = LayerManager::Instance()->GetLayer(LayerType::Tutorial);
    return screen && screen->Owner().FindChild(part)->IsActiveInScene();
  };
  const auto findsTheBag = [&] { return isShown("Focus/Hand"); };
  player.isCurious = false;
  ASSERT_TRUE(player.PlayUntil(findsTheBag, 60));
  // From here on time passes without a touch. The dark and the speech are there after 1 and gone
  // after 12 more, while the hand stays as a hint.
  game.Run(1);
  EXPECT_TRUE(isShown("Focus/Dark") && isShown("Speech"));
  game.Run(12);
  EXPECT_FALSE(isShown("Focus/Dark") || isShown("Speech"));
  EXPECT_TRUE(isShown("Focus/Hand"));
}

TEST_F(Lessons, WhoTakesHisWeaponOffIsLedBackToIt) {
  constexpr int InHand = 1;
  game.PlayAs(1);
  for (const TutorialType type : {TutMove, TutAttack}) DataManager::SetTutorialCompleted(type);
  DataManager::TryOwnUpgradeStone(1000, "quest");
  player.isCurious = false;
  // The emptiness is checked first, because back() on an empty vector is undefined.
  ASSERT_TRUE(
      player.PlayUntil([&] { return !player.told.empty() && player.told.back() == Words({"upgrade"}).front(); }, 60));
  Tap(LayerManager::Instance()->GetLayer(LayerType::InventoryEquipment)->Owner().FindChild("Panel/Actions/TakeOff"));
  // The lesson was left without its weapon, and the words followed from here have to lead to it
  // again.
  EXPECT_TRUE(player.PlayUntil([] { return DataManager::IsTutorialCompleted(TutUpgradeSlot); }, 20));
  // Completing the upgrade is not enough: the slot itself must hold a weapon again.
  EXPECT_FALSE(DataManager::FindSlot(InHand)->EquipmentInsId.empty());
}

// The screen the lesson would lead to is already open when the hero reaches the fire. The lesson
// must then skip the steps that open it and begin at the one that fits.
TEST_F(Lessons, WhoseHeroComesToTheFireAloneGoesOnWhereHeIs) {
  for (const auto& [screen, says] : {std::pair{LayerType::Inventory, "tap_weapon"}, {LayerType::Shop, "open_chest"}}) {
    game.PlayAs(1, [isForShop = screen == LayerType::Shop](PlayerData& beginner) {
      for (const TutorialType type : {TutMove, TutAttack}) DataManager::SetTutorialCompleted(type);
      beginner.UpgradeStone = 1000;
      // The felled boss makes the chest lesson due; without it the stones call for the upgrade.
      if (isForShop) beginner.KilledBosses = {4};
    });
    Features::Unlock(screen);  // by one that was broken off
    game.Run(1);
    const auto layers = LayerManager::Instance();
    screen == LayerType::Shop ? layers->ShowShopLayer() : layers->ShowInventoryLayer({});
    GameEvents::GoToAtkTab();
    game.GoTo(BonfireRegenZone::ActiveZones().front()->Position());
    game.Run(1);
    const auto lesson = layers->GetLayer(LayerType::Tutorial);
    ASSERT_TRUE(lesson);
    // For the bag this is "tap_weapon", the third step of the opening and not "news_at_fire", its
    // first. For the shop it is "open_chest" without "open_shop".
    EXPECT_EQ(lesson->Owner().FindChild("Speech/Card/Words")->Get<Text>()->GetText(), Words({says}).front());
    EXPECT_TRUE(lesson->Owner().FindChild("Focus")->IsActive()) << "it points there";
    // Ends this beginner, so that the second round starts with a fresh one.
    game.Kill();
  }
}

// His third quest wants a bag, which waits by the fire.
TEST_F(Lessons, WhoFoughtOnInsteadIsToldWhereHisQuestOpens) {
  game.PlayAs(1, [](PlayerData&) {
    // With the first two claimed, the third is the one running when the quest on the HUD is
    // tapped.
    for (const int quest : {101, 102}) DataManager::GetOrCreateMainQuestProgress(quest)->IsClaimedNormal = true;
    for (const TutorialType type : {TutMove, TutAttack}) DataManager::SetTutorialCompleted(type);
    DataManager::TryOwnUpgradeStone(1000, "quest");
  });
  game.Run(2);
  const auto layers = LayerManager::Instance();
  Tap(layers->GetLayer(LayerType::HUD)->Owner().FindChild("Area/Quest/Running"));
  game.Run(0.5);
  // A tap on the quest gets a message and does not open the bag itself.
  EXPECT_TRUE(layers->IsLayerActive(LayerType::Feedback));
  EXPECT_FALSE(layers->IsLayerActive(LayerType::Inventory));
}

// ---- those that come later ----

namespace {

// The first common weapon of that kind in the configs, so repeated calls give the same id and the
// weapons won are alike. Gives 0 if there is none.
int CommonWeapon(DamageType type) {
  for (const WeaponConfig& weapon : Config().GetWeaponConfigs())
    if (weapon.DamageType == type && weapon.Rarity == Rarity::Common) return weapon.Id;
  return 0;
}
void Win(DamageType type) { DataManager::OnOwnWeapon(CommonWeapon(type)); }

// The type that has to end up completed, what makes it due, and the words expected on the way. A
// plain function pointer is enough, as the preparations capture nothing.
struct Lesson {
  TutorialType type;
  void (*prepare)();
  std::initializer_list<const char*> says;
};
// Played in this order in one game, so each builds on what those before it left: the equip lesson
// wins one weapon and the merge lesson two more, which makes the three it asks for. An empty list
// means that the lesson must complete without a word.
const Lesson Later[] = {
    {TutBonfire,
     [] {
       PlayerHealth& health = *RunningGame::Hero().Health;
       // Takes 60 of every 100 health he has left, so he is hurt but lives to go to the fire.
       health.Suffer(health.GetCurrentHealth() * 0.6f);
     },
     {"bonfire"}},
    {TutTeleport,
     [] {
       RunningGame::GoTo(TeleportTutorialGate::ActiveGates().front()->WorldPosition() + Vector3{-4, 0, -4});
       TutorialManager::Instance()->NotifyTutorialTrigger(TutTeleport);
     },
     {"portal"}},
    {TutEquipWeapon,
     [] { Win(DamageType::Strike); },
     {"news_at_fire", "open_bag", "pick_weapon", "equip", "into_hand", "pick_second", "equip", "beside_hero"}},
    {TutMerge,
     [] { Win(DamageType::Strike), Win(DamageType::Strike); },
     {"news_at_fire", "open_bag", "open_merge", "pick_three", "merge"}},
    {TutOpenChest,
     [] {
       RunningGame::GoTo(BonfireRegenZone::ActiveZones().front()->Position());  // else he is sent there first
       DataManager::RegisterBossKilled(4);
     },
     {"open_shop", "open_chest"}},
    {TutPetSystem, [] { DataManager::RegisterBossKilled(7); }, {}},
    {TutEssenceHunt, [] {}, {}},
};

}  // namespace

TEST_F(Lessons, TheLaterOnesCanBeFollowedToo) {
  game.PlayAs(1);
  game.Run(5);  // the land's name comes first
  player.isCurious = false;
  // Counts the opening lessons as learnt, so they do not come up among the later ones.
  for (const TutorialType type : {TutMove, TutAttack, TutUpgradeSlot}) DataManager::SetTutorialCompleted(type);
  for (const Lesson& lesson : Later) {
    SCOPED_TRACE(NameOf(lesson.type));
    player.told.clear();
    lesson.prepare();
    // Asked for after the preparation, so that the new state is looked at without waiting for
    // something else to prompt it.
    TutorialManager::Instance()->CheckTutorialTriggerState();
    EXPECT_TRUE(player.PlayUntil([&] { return DataManager::IsTutorialCompleted(lesson.type); }, 60));
    EXPECT_EQ(player.told, Words(lesson.says));
  }
}

// ---- whatever comes between ----

namespace {

// What may come between, picked in turn by the last test: death, a popup, an hour asleep, another
// lesson falling due, and all layers hidden for a while.
void (*const Interruptions[])(RunningGame& game) = {
    [](RunningGame&) { RunningGame::Hero().Health->Suffer(1e9f); },
    [](RunningGame&) {
      LayerManager::Instance()->ShowConfirmationLayer({.Content = "ui_no_internet", .Mode = ConfirmationLayerMode::OK});
    },
    [](RunningGame& game) {  // the phone sleeps
      App::SetPaused(true);
      game.Pass(3600);
      App::SetPaused(false);
    },
    [](RunningGame&) {  // another one is due
      DataManager::RegisterBossKilled(7);
      // Felling this boss makes the pet lesson due while another one is still running.
      TutorialManager::Instance()->CheckTutorialTriggerState();
    },
    [](RunningGame& game) {  // a journey into another world, and back
      LayerManager::Instance()->HideAllLayer();
      game.Run(1);
      LayerManager::Instance()->ShowHUDLayer();
    },
};

}  // namespace

TEST_F(Lessons, GoOnWhateverComesBetween) {
  // Ends the play only when the four lessons made due below are over, in whatever order they come.
  const auto areAllOver = [] {
    return std::ranges::all_of(std::array{TutOpenChest, TutUpgradeSlot, TutEquipWeapon, TutMerge},
                               DataManager::IsTutorialCompleted);
  };
  game.PlayAs(1);
  player.isCurious = false;
  for (const TutorialType type : {TutMove, TutAttack}) DataManager::SetTutorialCompleted(type);
  DataManager::TryOwnUpgradeStone(1000, "quest");
  // Three alike, as many as the merge lesson asks for.
  for (int item = 0; item < 3; ++item) Win(DamageType::Strike);
  DataManager::RegisterBossKilled(4);
  std::set<std::string> interrupted;
  // Replaces the fixture's picture taking. News seen for the first time sets off an interruption
  // and repeats do not, or a lesson that starts over would be disturbed for ever. The count before
  // the insertion picks which: the first news gets number 0, the sixth starts again at 0.
  player.onNews = [&](const std::string& what) {
    const size_t count = interrupted.size();
    if (interrupted.insert(what).second) Interruptions[count % std::size(Interruptions)](game);
  };
  TutorialManager::Instance()->CheckTutorialTriggerState();
  EXPECT_TRUE(player.PlayUntil(areAllOver, 400));
  // At least 15 different news with five interruptions, so each of them came at least three times.
  EXPECT_GT(interrupted.size(), 14u);
}
