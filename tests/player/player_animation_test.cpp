/*
 * Puts a complete hero through simulated time and checks what its animation makes of events: sleep
 * after idleness, waking, the controller that goes with a weapon, step speeds, death and revival.
 * The fixture builds the hero, listens for sleep changes and lets one frame pass. A test then acts
 * through movement, health, loadout or a global event, advances the engine and reads the player's
 * state and the animator.
 */
#include "combat/records/weapon_runtime_data.h"
#include "core/game_mode.h"
#include "engine/motion/animator.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "player/player_animation_handler.h"
#include "player/weapons/combo/player_combat_controller.h"
#include "player/weapons/loadout/player_weapon_loadout_controller.h"
#include "tests/player/hero_fixture.h"
#include "tests/support/author.h"

using namespace game;
using testing::ElementsAre;

namespace {

class AnimationTest : public HeroTest {
 protected:
  // Members with initialisers are made before this body runs, so the listener can be tied to a
  // finished hero.
  AnimationTest() {
    GameplayEventManager::OnPlayerSleepStateChanged.Add(&*player, [this](bool sleeps) { told.push_back(sleeps); });
    engine.Frame();
  }
  bool ShowsSleep() const { return animator->GetBool("Sleep"); }

  std::vector<bool> told;  // whether it sleeps
  Ref<PlayerInstance> player =
      MakeHero<CharacterMover, PlayerHealth, PlayerCharacterPureMovementController, PlayerCombatController,
               PlayerWeaponLoadoutController, Animator, PlayerAnimationHandler>();
  Ref<Animator> animator = player->Get<Animator>();
  PlayerAnimationHandler& handler = *player->AnimationHandler;
};

}  // namespace

TEST_F(AnimationTest, FallsAsleepAndWakes) {
  animator->controller = AnimatorController::Load("hero");
  // Auto play has to come last: it stays switched on, and a round after it would meet a hero that
  // no longer falls asleep.
  const std::pair<const char*, std::function<void()>> alarms[] = {
      {"a step",
       [&] {
         player->MovementController->ApplyExternalMoveDirection({0, 0, 1});
       }},
      {"a blow", [&] { player->Health->ObjectTakeDamage(1, nullptr); }},
      {"playing by itself", [] { GameplayEventManager::OnAutoFarmModeChanged(true); }},
  };
  for (const auto& [name, ring] : alarms) {
    SCOPED_TRACE(name);
    // The limit lies between the two runs: still awake after 2.9 idle seconds, asleep by 2.9 + 1.5
    // = 4.4.
    engine.Run(2.9);
    EXPECT_TRUE(player->IsActive());
    engine.Run(1.5);
    EXPECT_TRUE(player->IsInactive());
    EXPECT_TRUE(ShowsSleep());
    ring();
    engine.Frame();
    EXPECT_TRUE(player->IsActive());
    EXPECT_FALSE(ShowsSleep());
    EXPECT_THAT(std::exchange(told, {}), ElementsAre(true, false));
    // The step of the first round would otherwise lead the hero on, while the next round needs it
    // at rest.
    player->MovementController->ResetExternalMoveDirection();
  }
  engine.Run(5);
  EXPECT_TRUE(player->IsActive());  // it still plays by itself
}

TEST_F(AnimationTest, StaysAwakeInAGameModeAlsoAfterAutoPlay) {
  // Leaving the scope puts the mode back to None, so the last part of the test runs outside a
  // mode.
  struct Away : GameMode {
    Away() { SetActive(GameModeType::BossRaid); }
    ~Away() { SetActive(GameModeType::None); }
  };
  {
    const Away away;
    for (const bool isOn : {true, false}) GameplayEventManager::OnAutoFarmModeChanged(isOn);
    engine.Run(5);
    EXPECT_TRUE(player->IsActive());
  }
  engine.Run(3.5);
  EXPECT_TRUE(player->IsInactive());
}

TEST_F(AnimationTest, TakesTheControllerOfItsWeapon) {
  Author(handler, R"({"defaultAnimatorController": "hero",
                      "weaponAnimatorControllers": [{"WeaponType": "Book", "Controller": "pet"}]})");
  WeaponConfig config;
  const auto weapon = std::make_shared<EquippedWeaponRuntime>();
  // The runtime data holds the address of config, so a type written there in the loop changes the
  // weapon already in hand.
  weapon->RuntimeData = std::make_shared<WeaponRuntimeData>(WeaponRuntimeData{.Config = &config});
  player->Loadout->CurrentMainWeapon = weapon;
  const std::tuple<WeaponType, const char*, bool> cases[] = {
      {WeaponType::Sword, "hero", true}, {WeaponType::Book, "pet", false}, {WeaponType::Axe, "hero", true}};
  for (const auto& [type, controller, readyAtOnce] : cases) {
    config.WeaponType = type;
    player->Loadout->LoadoutChanged();
    EXPECT_EQ(animator->controller->Name(), controller);
    EXPECT_EQ(handler.AnimatorReady, readyAtOnce);
    player->Owner().SetActive(false);  // a short absence stops nothing
    engine.Frame();
    player->Owner().SetActive(true);
    EXPECT_TRUE(handler.AnimatorReady);
  }
}

TEST_F(AnimationTest, ItsStepsFollowTheGround) {
  animator->controller = AnimatorController::Load("hero");
  player->MovementController->ApplyExternalMoveDirection({0, 0, 0.5f});
  engine.Run(1);
  EXPECT_NEAR(animator->GetFloat("pace"), 2.5f, 0.05f);
  EXPECT_NEAR(animator->GetFloat("vel"), 0.5f, 0.01f);
  MakeBox("wall", player->Position() + Vector3{0, 0, 2}, {9, 5, 1});
  player->MovementController->ApplyExternalMoveDirection({0, 0, 1});
  engine.Run(2);
  // At the wall it covers no ground although full input goes on: pace is the real speed (0.5 * 5 =
  // 2.5 before), vel the input.
  EXPECT_NEAR(animator->GetFloat("pace"), 0, 0.05f);
  EXPECT_NEAR(animator->GetFloat("vel"), 1, 0.01f);
}

TEST_F(AnimationTest, DiesAndRises) {
  animator->controller = AnimatorController::Load("hero");
  player->Health->ObjectTakeDamage(1000, nullptr);
  engine.Run(2);
  EXPECT_TRUE(animator->IsIn("Die"));
  // State first, then event: the same order in which the respawn monitor's return is told.
  player->ChangeState(PlayerCharacterState::Active);
  GameplayEventManager::OnPlayerRevive(player);
  engine.Run(0.5);
  EXPECT_TRUE(animator->IsIn("Revive"));
  engine.Run(2);
  EXPECT_TRUE(animator->IsIn("Move"));
}
