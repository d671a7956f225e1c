// A character that somebody else plays than the player: whom it goes for, how it gets there, and who it gives way to.
#include "core/game_events.h"
#include "engine/picture/window.h"
#include "engine/space/nav_agent.h"
#include "player/auto_play/auto_play_manager.h"
#include "player/auto_play/player_idle_farm_controller.h"
#include "player/auto_play/player_pvp_farm_controller.h"
#include "player/movement/player_character_joystick_input_bridge.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"
#include "tests/player/hero_fixture.h"
#include "tests/support/author.h"
#include "tests/support/made_object.h"

using namespace game;

namespace {

// Puts heroes with a driver component among foes and walls and watches where they walk. Most tests
// place the scene first, build the navigation over it, then make the hero and give it a frame
// before farming starts. One driver hunts enemies for the player and obeys the auto play events;
// the other, in the derived fixture, fights one assigned opponent and ignores them. Walking is
// judged by distance within a time limit, so a failed chase shows as a timeout.
class AutoPlayTest : public HeroTest {
 protected:
  AutoPlayTest() {
    MakeConfig();
    engine.Frame();
  }
  // Heroes differ only in their driver; movement, joystick input, health and navigation are the
  // same, so player and opponent are equally fast and both could hear the keys.
  template <class Driver>
  Ref<PlayerInstance> MakePlayed(const char* name = "hero", Vector3 place = {}) {
    return MakeHero<CharacterMover, PlayerHealth, PlayerCharacterPureMovementController,
                    PlayerCharacterJoystickInputBridge, NavAgent, Driver>(name, place);
  }
  // Walls around a place are an island where nobody gets to.
  void MakeWall(Vector3 middle, Vector3 size) { engine::MakeBox("wall", middle, size, "Scenery"); }
  // Makes an ordinary target and gives it new data, so that rank and maximum health can be chosen
  // per test.
  Ref<EnemyBase> MakeFoe(Vector3 place, EnemyType rank = EnemyType::Normal, float health = 100) {
    const auto foe = MakeTarget(place);
    EnemyData data;
    data.ID = 1, data.EnemyType = rank, data.BaseStats = {{StatType::MaxHealth, health}};
    foe->InitData(&data, {});
    return foe;
  }
  // Counts as arrival what lies within 3.1 units, and gives false when the time runs out first.
  bool Reaches(const PlayerInstance& hero, const Ref<EnemyBase>& foe, double seconds) {
    return engine.RunUntil([&] { return Distance(hero.Position(), foe->Position()) < 3.1f; }, seconds);
  }
  // Sends a key through the window's own handler, so the input takes the same path as a real key
  // press.
  static void Key(const char* key, bool pressed) { Window::KeyChanged()({.key = key, .pressed = pressed}); }
};

}  // namespace

// ---- the player's own ----

TEST_F(AutoPlayTest, ItGoesToTheOneWithTheShortestWayRoundWhatIsInBetween) {
  MakeWall({0, 1, 4}, {24, 2, 1});
  // The foe behind the wall is nearer in a straight line, 8 against 12, but the way round either
  // end of a wall 24 wide is about 25 long.
  const auto behindTheWall = MakeFoe({0, 0, 8}), inTheOpen = MakeFoe({0, 0, -12});
  Navigation::BuildNow();
  const auto hero = MakePlayed<PlayerIdleFarmController>();
  engine.Frame();
  hero->IdleFarmController->StartFarming();
  EXPECT_TRUE(Reaches(*hero, inTheOpen, 4));
  engine.Run(1);
  EXPECT_EQ(hero->MovementController->CurrentMoveAmount(), 0) << "it stands and fights";
  // The foe lies behind the hero's starting direction, so it has to have turned round to face it.
  EXPECT_GT(Dot(hero->Owner().Forward(), -Vector3::Forward()), 0.9f);
  inTheOpen->Die();
  EXPECT_TRUE(Reaches(*hero, behindTheWall, 9));
}

TEST_F(AutoPlayTest, BossesAreForThoseWhoWantThem) {
  // The boss is the nearer one, so distance alone would choose it in both rounds.
  const auto boss = MakeFoe({0, 0, 6}, EnemyType::Boss), slime = MakeFoe({0, 0, -12});
  Navigation::BuildNow();
  for (const bool wantsBosses : {false, true}) {
    const auto hero = MakePlayed<PlayerIdleFarmController>();
    engine.Frame();
    GameplayEventManager::OnToggleAutoFarmModeTest(true, wantsBosses);
    EXPECT_TRUE(Reaches(*hero, wantsBosses ? boss : slime, 4));
    // Each round needs a fresh hero at the origin, and the event must not reach the one from the
    // round before.
    Destroy(Ref<SceneObject>(hero->Owner()));
  }
}

// Neither one that no way leads to, nor one that no blow hurts.
TEST_F(AutoPlayTest, ItGivesUpWhomItCanNotFight) {
  // Four walls close a box around the foe at 8, which would otherwise be the nearest.
  MakeWall({0, 1, 5}, {6, 2, 1}), MakeWall({0, 1, 11}, {6, 2, 1});
  MakeWall({-3, 1, 8}, {1, 2, 7}), MakeWall({3, 1, 8}, {1, 2, 7});
  MakeFoe({0, 0, 8});
  const auto farther = MakeFoe({0, 0, -14}), farthest = MakeFoe({14, 0, -14});
  Navigation::BuildNow();
  const auto hero = MakePlayed<PlayerIdleFarmController>();
  engine.Frame();
  hero->IdleFarmController->StartFarming();
  EXPECT_TRUE(Reaches(*hero, farther, 4));
  // The foe at -14 is not killed here, so the hero has to leave it of its own accord to get to the
  // last one.
  EXPECT_TRUE(Reaches(*hero, farthest, 16));
}

// A boss would only win again.
TEST_F(AutoPlayTest, ItBreaksOffAFightThatItIsLosingAndComesBackWhole) {
  for (const EnemyType rank : {EnemyType::Normal, EnemyType::Boss}) {
    const auto foe = MakeFoe({0, 0, 12}, rank);
    Navigation::BuildNow();
    const auto hero = MakePlayed<PlayerIdleFarmController>("hero", {0, 0, -13});
    engine.Frame();
    // Bosses are asked for, so when the hero later stays away from one, the lost fight is the
    // reason and not the setting.
    GameplayEventManager::OnToggleAutoFarmModeTest(true, true);
    ASSERT_TRUE(Reaches(*hero, foe, 8));
    hero->Health->ObjectTakeDamage(80, nullptr);
    engine.Run(6);
    // It stood within 3.1 units a moment ago, so this distance can only come from running away.
    EXPECT_GT(Distance(hero->Position(), foe->Position()), 15);
    EXPECT_TRUE(hero->IdleFarmController->IsResting());
    hero->Health->ResetHealth();
    // Whole again, it returns to the normal enemy but not to the boss; for the boss the full 8
    // seconds pass without an arrival.
    EXPECT_EQ(Reaches(*hero, foe, 8), rank == EnemyType::Normal);
    Destroy(Ref<SceneObject>(hero->Owner()));
    Destroy(Ref<SceneObject>(foe->Owner()));
  }
}

// Until it has grown, or nobody else is left.
TEST_F(AutoPlayTest, AfterALostFightItPrefersWeakerEnemies) {
  const auto strong = MakeFoe({0, 0, 12}, EnemyType::Normal, 200);
  Navigation::BuildNow();
  const auto hero = MakePlayed<PlayerIdleFarmController>("hero", {0, 0, -13});
  engine.Frame();
  GameplayEventManager::OnToggleAutoFarmModeTest(true, false);
  ASSERT_TRUE(Reaches(*hero, strong, 8));
  hero->Health->ObjectTakeDamage(80, nullptr);
  engine.Run(6);
  // The weaker foe, 100 health against 200, appears while the hero is away, so the choice is made
  // anew after the lost fight.
  const auto weak = MakeFoe({20, 0, 12});
  hero->Health->ResetHealth();
  EXPECT_TRUE(Reaches(*hero, weak, 9));
  // With the weak one gone the strong one is all that is left, and the hero goes back to it.
  weak->Die();
  EXPECT_TRUE(Reaches(*hero, strong, 6));
}

// However soon enemies are back.
TEST_F(AutoPlayTest, ItDoesNotHuntInOnePlaceAllDay) {
  // The hill, 60 units off, is the roaming point to move on to; being there is the sign that the
  // hero has left its hunting ground.
  const auto hill = engine::MakeObject(R"({"components": {
    "EnemiesMonitorNew": {"RoamingPoints": [{"MapID": -1, "RoamingPoints": ["#Hill"]}]}},
    "children": [{"name": "Hill", "position": [0, 0, -60]}]})")
                        ->FindChild("Hill");
  Ref<EnemyBase> foe = MakeFoe({0, 0, 8});
  Navigation::BuildNow();
  const auto hero = MakePlayed<PlayerIdleFarmController>();
  // Set before the first frame, so that the driver begins with a hunt of 30 seconds.
  Author(*hero->IdleFarmController, R"({"huntDuration": 30})");
  engine.Frame();
  hero->IdleFarmController->StartFarming();
  const auto huntsFor = [&](double seconds) {
    return engine.RunUntil(
        [&] {
          // Whatever the hero reaches dies, and a new foe appears on the opposite side, from 8 to
          // -8 and back. Prey never runs out, so only the time limit can drive the hero away.
          if (Distance(hero->Position(), foe->Position()) < 3.1f) foe->Die(), foe = MakeFoe(foe->Position() * -1);
          return Distance(hero->Position(), hill->Position()) < 4;
        },
        seconds);
  };
  EXPECT_FALSE(huntsFor(29));
  // The 29 seconds before count too: the hunt ends just after them, and the rest is for the walk
  // to the hill.
  EXPECT_TRUE(huntsFor(20));
}

TEST_F(AutoPlayTest, ThePlayerTakesOverInTheSameFrame) {
  const auto autoPlay = SceneObject::Make("auto play")->Add<AutoPlayManager>();
  // The manager keeps its used time in this record, so it has to exist before the session starts.
  DataManager::PlayerData = PlayerData{.AutoPlayData = AutoPlaySaveData{}};
  MakeFoe({0, 0, 20});
  Navigation::BuildNow();
  const auto hero = MakePlayed<PlayerIdleFarmController>();
  engine.Frame();
  const auto& movement = *hero->MovementController;
  autoPlay->StartAutoPlay(false);
  engine.Run(0.5);
  // The foe is 20 units away, so after half a second the hero is still on its way.
  EXPECT_GT(movement.CurrentMoveDirection().z, 0.9f);
  Key("Right", true);
  engine.Frame();
  EXPECT_GT(movement.CurrentMoveDirection().x, 0.9f);
  EXPECT_FALSE(autoPlay->IsAutoPlaying());
  Key("Right", false);
  engine.Frame();
  // Letting go of the key does not hand the hero back: the session is over and it stands still.
  EXPECT_EQ(movement.CurrentMoveAmount(), 0);
}

TEST_F(AutoPlayTest, ItGoesOnAfterADeathAndAfterAPause) {
  // Far enough that the hero is still walking whenever the test looks.
  MakeFoe({0, 0, 25});
  Navigation::BuildNow();
  const auto hero = MakePlayed<PlayerIdleFarmController>();
  engine.Frame();
  const auto driver = hero->IdleFarmController;
  driver->StartFarming();
  hero->ChangeState(PlayerCharacterState::Inactive);
  engine.Run(0.1);
  EXPECT_FALSE(driver->IsFarming());
  // Nobody calls StartFarming again; being active is enough to resume.
  hero->ChangeState(PlayerCharacterState::Active);
  engine.Run(0.1);
  EXPECT_TRUE(driver->IsFarming());

  hero->Health->ObjectTakeDamage(1e6f, nullptr);
  engine.Run(0.1);
  EXPECT_FALSE(driver->IsFarming());
  // Health and state are restored before the revival is announced. Farming alone would not prove
  // much, so the hero must also be moving.
  const auto comesBack = [&] {
    hero->Health->ResetHealth();
    hero->ChangeState(PlayerCharacterState::Active);
    GameplayEventManager::OnPlayerRevive(hero);
    engine.Run(0.1);
    return driver->IsFarming() && hero->MovementController->CurrentMoveAmount() > 0;
  };
  EXPECT_TRUE(comesBack());

  driver->StopFarming();
  hero->Health->ObjectTakeDamage(1e6f, nullptr);
  // The start comes while the hero is dead. It has to be remembered and take effect at the
  // revival.
  driver->StartFarming();  // somebody is in a hurry
  engine.Run(0.1);
  EXPECT_TRUE(comesBack());
}

// ---- an opponent ----

namespace {

class OpponentTest : public AutoPlayTest {
 protected:
  // The members below are already made when this body runs. The frame lets them start up before
  // the driver gets its opponent, which it needs before farming begins.
  OpponentTest() {
    engine.Frame();
    driver->SetAssignedOpponent(player);
    driver->StartFarming();
  }
  float Apart() const { return Distance(opponent->Position(), player->Position()); }

  Ref<PlayerInstance> player = MakePlayed<PlayerIdleFarmController>("player");
  Ref<PlayerInstance> opponent = MakePlayed<PlayerPvPFarmController>("opponent", {0, 0, 12});
  // It reads the opponent, so it has to stay declared after it.
  Ref<PlayerPvPFarmController> driver = opponent->Owner().Get<PlayerPvPFarmController>();
};

}  // namespace

TEST_F(OpponentTest, ItClosesInAndThenNeverStandsStillForLong) {
  ASSERT_TRUE(engine.RunUntil([&] { return Apart() < 2; }, 20));
  Vector3 last = opponent->Position();
  float farthest = 0;
  // Half a minute, looked at every 1.5 seconds: each time the opponent must have moved a little
  // since the last look, and at no look may it be 5 units away.
  for (int i = 0; i < 20; ++i) {
    engine.Run(1.5);
    farthest = std::max(farthest, Apart());
    EXPECT_GT(Distance(std::exchange(last, opponent->Position()), opponent->Position()), 0.02f);
  }
  EXPECT_LT(farthest, 5);
}

// It cuts the corner: both are equally fast.
TEST_F(OpponentTest, ItCatchesWhoRunsInCircles) {
  const Vector3 middle{0, 0, 10};
  const auto run = [&] {
    const Vector3 out = (player->Position() - middle).Flat();
    const Vector3 around{out.z, 0, -out.x};
    // The first part runs along the circle, the second corrects the radius: at 9 from the middle
    // it pushes outwards by 1, at 11 inwards by 1. The player starts at exactly 10.
    player->MovementController->ApplyExternalMoveDirection(around.Normalized() +
                                                           out.Normalized() * (10 - out.Length()));
  };
  double within = 0;
  // The condition steers the player on each frame, adds up the time spent close, and ends in false
  // so that the run lasts its full 20 seconds.
  engine.RunUntil([&] { return run(), within += Apart() < 2.2f ? Time::Delta() : 0, false; }, 20);
  EXPECT_GT(within, 12);
}

TEST_F(OpponentTest, BadlyWoundedItBacksOffForAMomentAndNotAgainSoon) {
  ASSERT_TRUE(engine.RunUntil([&] { return Apart() < 2; }, 20));
  opponent->Health->ObjectTakeDamage(80, nullptr);
  // The retreat is short: under way after 0.6 seconds, over after 1.6.
  engine.Run(0.6);
  EXPECT_TRUE(driver->IsRetreating());
  EXPECT_GT(Apart(), 3);
  engine.Run(1);
  EXPECT_FALSE(driver->IsRetreating());
  EXPECT_LT(Apart(), 7);
  // Nothing heals it here, so it is the pause between retreats that holds it in the fight for
  // these 9 seconds. It then has 3 more to back off again.
  for (int i = 0; i < 18; ++i) {
    engine.Run(0.5);
    EXPECT_FALSE(driver->IsRetreating());
  }
  EXPECT_TRUE(engine.RunUntil([&] { return driver->IsRetreating(); }, 3));
}

TEST_F(OpponentTest, ThePlayersAutoPlayIsNoneOfItsBusiness) {
  // These events start and stop the player's own driver; the second would end this one's farming
  // if it listened.
  GameplayEventManager::OnToggleAutoFarmModeTest(true, false);
  GameplayEventManager::OnToggleAutoFarmModeTest(false, false);
  EXPECT_TRUE(driver->IsFarming());
  player->Health->ObjectTakeDamage(1e6f, nullptr);
  engine.Run(0.5);
  EXPECT_TRUE(driver->IsFarming()) << "it wanders, and waits for the next fight";
  // Without farming nothing drives the opponent, so any movement after the key would come from its
  // own input bridge.
  driver->StopFarming();
  engine.Frame();
  Key("Up", true);
  engine.Frame();
  EXPECT_EQ(opponent->MovementController->CurrentMoveAmount(), 0) << "the keys are the player's";
  // The key goes through a static window, so it should not stay pressed after the test.
  Key("Up", false);
}
