/*
 * Checks how a hero loses, regains and scales its health, and how it returns from death. Blows go
 * straight into PlayerHealth, while a Diary turns the resulting events into text, so that one
 * comparison covers both what was told and in which order. A blow that hurts leaves the hero
 * invincible for about a second, so a test that strikes twice has to wait or end that state first.
 * The respawn tests add a monitor that watches the hero and brings it back after a countdown, on
 * request, or not at all while a mode is active.
 */
#include "combat/bonfire_regen_zone.h"
#include "combat/hits/combat_shared_attributes.h"
#include "enemies/enemy_hurtbox.h"
#include "engine/base/register.h"
#include "modes/game_mode_manager.h"
#include "player/health/bonfire_regen_detector.h"
#include "player/health/hearth_regenation_module.h"
#include "player/health/player_hurtbox.h"
#include "player/health/player_respawn_monitor.h"
#include "player/movement/player_character_pure_movement_controller.h"
#include "playerdata/data_manager.h"
#include "playerdata/quests/data_manager_tutorials.h"
#include "progression/tutorials/tutorial_manager.h"
#include "save/records/player_data.h"
#include "tests/player/hero_fixture.h"
#include "tests/support/author.h"
#include "world/gameplay_manager.h"

using namespace game;
using enum PlayerCharacterState;
using testing::ElementsAre;

namespace {

// Notes what is told, in its order.
class Diary : public Component {
 public:
  // Hit is not bound here because its event belongs to a single PlayerHealth; a test that wants
  // those notes adds it itself.
  void OnCreated() override {
    GameplayEventManager::OnPlayerDeath.Add(this, &Diary::Die);
    GameplayEventManager::OnPlayerStateChanged.Add(this, &Diary::Change);
    GameplayEventManager::OnEnemyDealDamage.Add(this, &Diary::Suffer);
    GameplayEventManager::OnPlayerEnterABonfire.Add(this, &Diary::Warm);
    GameplayEventManager::OnPlayerRevive.Add(this, &Diary::Revive);
  }
  void Die(Ref<PlayerInstance>) { notes.push_back("died"); }
  void Change(PlayerCharacterState state) { notes.push_back(Format("is {0}", NameOf(state))); }
  void Hit(Vector3, Vector3) { notes.push_back("hit"); }
  void Suffer(Ref<EnemyBase>, float damage, bool, DamageType) { notes.push_back(Format("suffered {0}", damage)); }
  void Warm(bool isWarm) { notes.push_back(isWarm ? "warm" : "cold"); }
  void Revive(Ref<PlayerInstance>) { notes.push_back("revived"); }
  // Empties the notes too, so the next expectation covers just what came since.
  std::vector<std::string> Take() { return std::exchange(notes, {}); }
  std::vector<std::string> notes;
};

// Its callbacks are empty, so a dead player who returns under this mode was brought back by
// somebody else.
class Mode : public Component, public IGameMode {
 public:
  GameModeType ModeType() const override { return GameModeType::BossRaid; }
  void OnModeEnter() override {}
  void OnModeUpdate() override {}
  void OnPlayerDied() override {}
  void OnModeExit() override {}
};

}  // namespace
COMPONENT(Diary)
COMPONENT(Mode)

namespace {

class HealthTest : public HeroTest {
 protected:
  AttackPayload Blow(float damage) { return {.BaseDamage = damage, .DamageType = DamageType::Strike, .K = 50}; }

  // Members are made in this order: the diary listens before the hero exists, and health needs
  // player to be there.
  Ref<Diary> diary = SceneObject::Make("diary")->Add<Diary>();
  Ref<EnemyBase> enemy = MakeEnemy();
  Ref<PlayerInstance> player = MakeHero<PlayerHealth, HearthRegenationModule, BonfireRegenDetector>();
  PlayerHealth& health = *player->Health;
};

}  // namespace

TEST_F(HealthTest, ArmourAbsorbsItsShareOfABlow) {
  struct Case {
    float defense, armorConstant, damage;
  };
  // The first three rows fit damage * K / (K + defense): 20 * 50 / (50 + 150) = 5. With K at 0 the
  // formula gives no usable share: without armour the full 20 gets through, and with armour 1
  // point is still dealt.
  for (const Case& each : {Case{0, 50, 20}, {50, 50, 10}, {150, 50, 5}, {0, 0, 20}, {10, 0, 1}}) {
    SCOPED_TRACE(each.defense);
    health.ResetHealth();
    player->Stats->SetBaseValue(StatType::StrikeDefense, each.defense);
    AttackPayload blow = Blow(20);
    blow.K = each.armorConstant;
    // The blow of the previous row left the hero invincible, and this one would count 0.
    health.EndInvincibility();
    EXPECT_EQ(health.ReceiveAttack(blow, enemy).FinalDamage, each.damage);
    EXPECT_EQ(health.GetCurrentHealth(), 100 - each.damage);
  }
}

TEST_F(HealthTest, TheLastBlowKillsBeforeItIsTold) {
  health.OnHitWithPositionAndDirection.Add(&*diary, &Diary::Hit);
  health.ReceiveAttack(Blow(60), enemy);
  EXPECT_THAT(diary->Take(), ElementsAre("hit", "suffered 60"));
  engine.Run(1.1);
  // Just 40 points are left, yet the full 60 is reported. Death and the change of state are told
  // ahead of the hit itself.
  health.ReceiveAttack(Blow(60), enemy);
  EXPECT_THAT(diary->Take(), ElementsAre("died", "is Dead", "hit", "suffered 60"));
  EXPECT_EQ(health.ReceiveAttack(Blow(60), enemy).FinalDamage, 0);
  health.Heal(50);
  EXPECT_EQ(health.GetCurrentHealth(), 0);
}

// Whoever hears of the last blow meets a dead character, and may bring it back at once.
TEST_F(HealthTest, DeathIsSettledBeforeAnybodyHearsOfIt) {
  // Notes the state as a listener finds it at that moment: it is already Dead here, although the
  // event for the state change comes later.
  health.OnCurrentHealthChanged.Add(&*diary, [this](float left) {
    diary->notes.push_back(Format("{0} left, {1}", left, NameOf(player->CurrentState())));
  });
  health.ReceiveAttack(Blow(100), enemy);
  EXPECT_THAT(diary->Take(), ElementsAre("0 left, Dead", "died", "is Dead", "suffered 100"));

  const auto revive = [this](Ref<PlayerInstance>) { health.ResetHealth(), player->ChangeState(Active); };
  revive({});
  diary->Take();
  GameplayEventManager::OnPlayerDeath.Add(&*diary, revive);
  health.ReceiveAttack(Blow(100), enemy);
  // The listener revives the hero inside the death event, so neither "is Dead" nor "is Active" is
  // told afterwards. "died" still comes first because the diary was bound before the reviver.
  EXPECT_THAT(diary->Take(), ElementsAre("0 left, Dead", "died", "100 left, Active", "suffered 100"));
  EXPECT_TRUE(player->IsActive());
}

TEST_F(HealthTest, NoBlowLeavesItInvulnerableForGood) {
  health.ReceiveAttack(Blow(10), enemy);
  EXPECT_TRUE(health.IsInvincible());
  EXPECT_EQ(health.ReceiveAttack(Blow(10), enemy).FinalDamage, 0);
  engine.Run(1.1);
  EXPECT_EQ(health.ReceiveAttack(Blow(10), enemy).FinalDamage, 10);
  // The blow just above started a timed invincibility as well. Its end, about a second later, must
  // not end the one begun by hand.
  health.BeginInvincibility();  // who begins it so ends it
  engine.Run(5);
  EXPECT_TRUE(health.IsInvincible());
  health.EndInvincibility();
  EXPECT_FALSE(health.IsInvincible());
}

TEST_F(HealthTest, SomeBlowsDoNotCount) {
  // Without an attacker ReceiveAttack just works out the damage. It grants no invincibility
  // either, or the blow of 500 below would not land.
  EXPECT_EQ(health.ReceiveAttack(Blow(30), nullptr).FinalDamage, 30);  // only asked
  EXPECT_EQ(health.GetCurrentHealth(), 100);
  health.IsImmortal = true;
  health.ReceiveAttack(Blow(500), enemy);
  EXPECT_EQ(health.GetCurrentHealth(), 1);
  EXPECT_TRUE(player->IsActive());
}

TEST_F(HealthTest, KeepsItsShareWhenTheMaximumChanges) {
  health.ObjectTakeDamage(50, enemy);
  // Half of the health is left, and that half is kept: 100 of 200, then 50 of 100. A maximum of 0
  // counts as 1, which gives 0.5 and lets the share survive until the maximum returns.
  const std::pair<float, float> cases[] = {{200, 100}, {0, 0.5f}, {100, 50}};
  for (const auto& [maximum, current] : cases) {
    player->Stats->SetBaseValue(StatType::MaxHealth, maximum);
    EXPECT_EQ(health.GetCurrentHealth(), current);
  }
}

TEST_F(HealthTest, WhoGetsItsStatsLateIsWellThen) {
  StatDefinitionDatabase none{{{.StatType = StatType::MaxHealth, .BaseValue = 0}}};
  stats = Ref<StatDefinitionDatabase>(none);
  const auto late = MakeHero<PlayerHealth>("late");
  EXPECT_EQ(late->Health->GetHealthPercentage(), 0);
  // A hero whose maximum was 0 has no share to keep, so its first real maximum fills it up.
  late->Stats->SetBaseValue(StatType::MaxHealth, 300);
  EXPECT_EQ(late->Health->GetCurrentHealth(), 300);
  Destroy(Ref<SceneObject>(late->Owner()));
}

TEST_F(HealthTest, HealsInWholePoints) {
  health.ObjectTakeDamage(10, enemy);
  // At 2 points a second a quarter of a second earns 0.5, which is saved up and not yet shown; the
  // second quarter completes a whole point.
  engine.Frame(0.25);
  EXPECT_EQ(health.GetCurrentHealth(), 90);
  engine.Frame(0.25);
  EXPECT_EQ(health.GetCurrentHealth(), 91);
  engine.Run(10);
  EXPECT_EQ(health.GetCurrentHealth(), 100);
}

TEST_F(HealthTest, TheBestBonfireInReachHelps) {
  const auto light = [](const char* name, float x, float bonus) {
    const auto fire = SceneObject::Make(name);
    fire->SetPosition({x, 0, 0});
    Author(*fire->Add<BonfireRegenZone>(), Format(R"({{"regenBonus": {0}}})", bonus));
    return fire;
  };
  const auto regeneration = [&] { return player->Stats->GetStat(StatType::HealthRegen); };
  light("small", 3, 5);
  const auto great = light("great", -3, 8);
  engine.Run(0.2);
  // Bonuses don't add up: the base of 2 plus the better 8 makes 10, not 15. Both fires are equally
  // far from x = 0, so the bonus decides and not the distance.
  EXPECT_EQ(regeneration(), 10);
  great->SetActive(false);
  engine.Run(0.2);
  EXPECT_EQ(regeneration(), 7);
  player->Owner().SetPosition({50, 0, 0});
  engine.Run(0.2);
  EXPECT_EQ(regeneration(), 2);
  // Changing from one fire to another is told as leaving and entering, hence the pair in the
  // middle.
  EXPECT_THAT(diary->Take(), ElementsAre("warm", "cold", "warm", "cold"));
}

TEST_F(HealthTest, FindingABonfireCompletesItsTutorial) {
  DataManager::PlayerData = PlayerData{};
  SceneObject::Make("fire")->Add<BonfireRegenZone>();
  engine.Run(0.2);
  EXPECT_TRUE(DataManager::IsTutorialCompleted(TutorialType::TutBonfire));
}

TEST_F(HealthTest, AHurtboxLeadsToIt) {
  const auto part = SceneObject::Make("head", player->Owner());
  part->Add<PlayerHurtbox>();
  // The collider sits on a child, but the damage must reach the hero's health, and the target is
  // the hero's transform, not that of the head.
  const auto target = CombatSharedAttributes::TryResolveDamageTarget(part->Add<SphereCollider>());
  EXPECT_TRUE(target.IsResolved);
  EXPECT_EQ(target.Damageable, Ref<IDamageable>(health));
  EXPECT_EQ(target.Target, player->Transform());
}

// ---- after death ----

namespace {

class RespawnTest : public HealthTest {
 protected:
  RespawnTest() { monitor->SetPlayerInstance(player); }
  // Also drops the notes of the dying, so that a test sees just those of the return.
  void Kill() {
    health.EndInvincibility();
    health.ObjectTakeDamage(1000, enemy);
    diary->Take();
  }
  Ref<PlayerRespawnMonitor> monitor = SceneObject::Make("monitor")->Add<PlayerRespawnMonitor>();
};

}  // namespace

TEST_F(RespawnTest, ComesBackWhenTheCountdownIsOver) {
  MakeConfig(R"({"PlayerRespawnConfig": {"delayRespawn": 3}})");
  Kill();
  engine.Run(2.9);
  EXPECT_TRUE(player->IsDead());
  engine.Run(0.2);
  EXPECT_TRUE(player->IsActive());
  EXPECT_EQ(health.GetCurrentHealth(), 100);
  EXPECT_THAT(diary->Take(), ElementsAre("is Active", "revived"));
}

TEST_F(RespawnTest, WhoIsBackAlreadyDoesNotComeBackAgain) {
  for (GameEvent<>* const request :
       {&GameplayEventManager::RevivePlayerOnSpot, &GameplayEventManager::SkipRespawnCountdown,
        &GameplayEventManager::RespawnPlayer}) {
    Kill();
    engine.Run(0.5);
    (*request)();
    EXPECT_TRUE(player->IsActive());
    diary->Take();
    // Gives the countdown that began with the death time to run out; it must not revive the hero a
    // second time.
    engine.Run(5);
    EXPECT_THAT(diary->Take(), ElementsAre());
  }
}

TEST_F(RespawnTest, AModeBringsBackItsOwnPlayers) {
  const auto modes = SceneObject::Make("modes")->Add<GameModeManager>();
  modes->SetActiveMode(SceneObject::Make("raid")->Add<Mode>());
  Kill();
  engine.Run(10);
  EXPECT_TRUE(player->IsDead());
}

TEST_F(RespawnTest, BeginnersComeBackToTheirLesson) {
  const auto world = SceneObject::Make("world")->Add<GameplayManager>();
  world->StartPositionInTutorialStartGame = SceneObject::Make("school");
  world->StartPositionInTutorialStartGame->SetPosition({7, 0, 7});
  const auto tutorials = SceneObject::Make("tutorials")->Add<TutorialManager>();
  const auto pupil = MakeHero<PlayerHealth, CharacterMover, PlayerCharacterPureMovementController>("pupil", {1, 0, 1});
  monitor->SetPlayerInstance(pupil);
  // The lesson that leaves the pupil at x = 1 comes first, since the other one moves it to the
  // school at x = 7.
  for (const auto& [lesson, x] : {std::pair{TutorialType::TutMerge, 1.0f}, {TutorialType::TutAttack, 7.0f}}) {
    tutorials->CurrentTutorialType = lesson;
    pupil->Health->ObjectTakeDamage(1000, enemy);
    GameplayEventManager::SkipRespawnCountdown();
    EXPECT_EQ(pupil->Position().x, x);
  }
}
