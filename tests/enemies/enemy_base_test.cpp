/*
 * Follows one enemy from its spawning through blows and death to its return to the spawner, and
 * checks the registry, the state machine and the hitboxes beside it. A fixture holds a stepped
 * engine, the enemy's data, a camp that acts as the spawner, a player and the enemy, which is not
 * alive before a test spawns it. Events, states and the camp write down what happens as short
 * words, and the tests compare these in order. Reading such notes also empties them, so each check
 * sees only what came since the last one. Time passes only when a test runs the engine.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "config/config_holder.h"
#include "enemies/attacks/enemy_hitbox.h"
#include "enemies/enemy_registry.h"
#include "enemies/mind/enemy_state_machine.h"
#include "engine/base/register.h"
#include "player/gameplay_event_manager.h"
#include "player/player_instance.h"
#include "tests/enemies/camp.h"
#include "tests/engine/space/space_fixture.h"
#include "tests/support/author.h"
#include "tests/support/made_enemy.h"
#include "tests/support/stepped_engine.h"

COMPONENT(game::NotedMind)
COMPONENT(game::NotedMovement)

using namespace game;
using testing::ElementsAre;

namespace {

// Writes "+Name " when entered and "-Name " when left. The note is written before onEnter runs, so
// it is there even if onEnter throws or changes the state again. The string is only referred to
// and must outlive the machine, which is why tests declare it first.
class NotedState : public EnemyStateBehaviour {
 public:
  NotedState(EnemyState state, std::string& notes, std::function<void()> onEnter = {})
      : state_(state), notes_(notes), onEnter_(std::move(onEnter)) {}
  EnemyState StateType() const override { return state_; }
  void Enter() override {
    notes_ += Format("+{0} ", NameOf(state_));
    if (onEnter_) onEnter_();
  }
  void Exit() override { notes_ += Format("-{0} ", NameOf(state_)); }

 private:
  EnemyState state_;
  std::string& notes_;
  std::function<void()> onEnter_;
};

}  // namespace
COMPONENT(game::Camp)

namespace {

class EnemyTest : public testing::Test {
 protected:
  EnemyTest() {
    // With half of all slash damage resisted, a Strike(60) takes 30 of the 50 health.
    data.BaseStats = {{StatType::MaxHealth, 50}, {StatType::Attack, 7}, {StatType::SlashResistance, 0.5f}};
    data.ID = 8;
  }
  void Spawn(float delay = 0) {
    // The delay has to be set before PrepareForSpawn, as the wait depends on it. With 0 the enemy
    // is there at once.
    enemy->enemyAI->spawnDelay = delay;
    enemy->PrepareForSpawn(camp, {3, 0, 4}, {});
    enemy->InitData(&data, {});
  }
  void Strike(float damage) { enemy->ReceiveAttack({.BaseDamage = damage, .DamageType = DamageType::Slash}, player); }

  // Members are made from top to bottom and destroyed the other way round, so the engine is there
  // before the scene objects and outlasts them.
  engine::SteppedEngine engine;
  game::EnemyData data;
  Ref<Camp> camp = SceneObject::Make("camp")->Add<Camp>();
  Ref<PlayerInstance> player = SceneObject::Make("player")->Add<PlayerInstance>();
  Ref<EnemyBase> enemy = MakeEnemy();
};

}  // namespace

TEST_F(EnemyTest, TheLastBlowIsSettledBeforeItIsTold) {
  Spawn();
  std::vector<std::string> notes;
  // Asks IsDead() at the moment of the event, so the notes show whether death was already settled
  // when each listener was called.
  const auto note = [&](const char* what) { notes.push_back(Format("{0}{1}", what, enemy->IsDead() ? ", dead" : "")); };
  enemy->OnHealthChanged.Add(&*camp, [&](float left) { note(Format("{0} left", left).c_str()); });
  enemy->OnTakenDamage.Add(&*camp, [&](float damage, DamageType) { note(Format("took {0}", damage).c_str()); });
  enemy->OnDeath.Add(&*camp, [&](Ref<PlayerInstance> killer) { note(killer == player ? "killed" : "died"); });
  GameplayEventManager::OnEnemyKilledByPlayer.Add(
      &*camp, [&](Ref<EnemyBase>, Ref<PlayerInstance> killer) { note(killer == player ? "counted" : "?"); });
  Strike(60);  // half of it goes through
  EXPECT_THAT(std::exchange(notes, {}), ElementsAre("20 left", "took 30"));
  Strike(60);
  // Only 20 health was left, yet the damage is told as the full 30. All four events already find
  // the enemy dead, and the killer is named before the kill is counted.
  EXPECT_THAT(std::exchange(notes, {}), ElementsAre("0 left, dead", "took 30, dead", "killed, dead", "counted, dead"));
  // Neither a blow, nor healing, nor a second Die() may tell anything once it is dead. Otherwise a
  // kill would count twice.
  Strike(60);
  enemy->Heal(5);
  enemy->Die();
  EXPECT_TRUE(notes.empty());
}

TEST_F(EnemyTest, GoesBackToItsSpawnerAfterItsDeathWhateverFails) {
  Spawn();
  enemy->enemyAI->returnToPoolDelay = 2;
  std::string notes;
  EnemyStateMachine machine(enemy);
  // The failure on entering Dead must end up among the engine's problems and must not stop the way
  // back to the spawner.
  machine.RegisterState(
      std::make_unique<NotedState>(EnemyState::Dead, notes, [] { throw std::runtime_error("no grave"); }));
  enemy->Die();
  EXPECT_THAT(engine.TakeProblems(), ElementsAre(testing::HasSubstr("no grave")));
  EXPECT_TRUE(camp->Take().empty());
  // The delay is 2 s: at 1.9 s the body still lies there, at 2.1 s it is gone.
  engine.Run(1.9);
  EXPECT_TRUE(enemy->Owner().IsActive());
  engine.Run(0.2);
  EXPECT_THAT(camp->Take(), ElementsAre("gone"));
  // Reuses the same object as a pool would. Death and lost health must not carry over into the
  // next life.
  enemy->Owner().SetActive(true);
  Spawn();
  EXPECT_FALSE(enemy->IsDead());
  EXPECT_EQ(enemy->CurrentHealth(), 50);
  enemy->DespawnWithoutDeath();
  EXPECT_THAT(camp->Take(), ElementsAre("escaped", "gone"));
}

// A whole world may be switched off for a while, as it is for a game mode.
TEST_F(EnemyTest, LeavesNoCorpseWhenItWasSwitchedOffMeanwhile) {
  Spawn();
  enemy->enemyAI->returnToPoolDelay = 2;
  Strike(1000);
  engine.Run(0.5);
  // Only 0.5 of the 2 s have passed, so the return is still pending. While switched off, nothing
  // is reported, even after 5 s.
  enemy->Owner().SetActive(false);
  engine.Run(5);
  EXPECT_TRUE(camp->Take().empty());
  enemy->Owner().SetActive(true);
  // The remaining 1.5 s are not waited for: it goes as soon as it is switched on again.
  engine.Run(0.1);
  EXPECT_THAT(camp->Take(), ElementsAre("gone"));
}

// What its spawner says before it has shown up holds afterwards, and nobody can strike it until then.
TEST_F(EnemyTest, ShowsUpLaterAsItWasLeft) {
  int respawns = 0;
  enemy->OnRespawn.Add(&*camp, [&] { ++respawns; });
  Spawn(1);
  // Said during the wait of 1 s. The value must survive the coming, which would otherwise fill the
  // health up to 50.
  enemy->RestoreHealthState(30);
  Strike(100);
  EXPECT_EQ(enemy->CurrentHealth(), 30);
  engine.Run(0.5);
  // The wait goes on across the switch: 0.5 s before it and 0.6 s after it make 1.1 s, and
  // OnRespawn is told once, not twice.
  enemy->Owner().SetActive(false);  // as culling does
  enemy->Owner().SetActive(true);
  engine.Run(0.6);
  EXPECT_EQ(respawns, 1);
  EXPECT_EQ(enemy->CurrentHealth(), 30);
  // Now blows count: half of 20 is 10, which leaves 20 of the 30.
  Strike(20);
  EXPECT_EQ(enemy->CurrentHealth(), 20);
}

TEST_F(EnemyTest, BlowsThrowItAndWakeItsMind) {
  Spawn();
  const auto mind = enemy->Get<NotedMind>();
  Strike(2);
  EXPECT_EQ(mind->provocations, 1);
  EXPECT_EQ(mind->seen, player->Transform());
  enemy->ApplyKnockBack({}, 3);
  EXPECT_THAT(PushesOf(enemy), ElementsAre(3));
  // Immortal does not refuse damage but stops it at 1 health, while SetDamageable(false) below
  // turns the whole blow into 0.
  enemy->Immortal = true;
  Strike(1000);
  EXPECT_EQ(enemy->CurrentHealth(), 1);
  enemy->SetDamageable(false);
  EXPECT_EQ(enemy->ReceiveAttack({.BaseDamage = 5}, player).FinalDamage, 0);
}

TEST_F(EnemyTest, TheRegistryKnowsWhoIsThere) {
  // It stands 1 m from the origin, while Spawn() puts the other at (3, 0, 4), which is 5 m away.
  // Once dead, the nearer one is passed over, and only its destruction takes it off the list.
  const auto near = MakeEnemy({0, 0, 1});
  Spawn();
  EXPECT_EQ(EnemyRegistry::AllEnemies().size(), 2u);
  EXPECT_EQ(EnemyRegistry::GetNearestEnemy({}), near);
  near->Die();
  EXPECT_EQ(EnemyRegistry::GetNearestEnemy({}), enemy);
  Destroy(Ref<SceneObject>(near->Owner()));
  EXPECT_EQ(EnemyRegistry::AllEnemies().size(), 1u);
}

// A missing one would read as 0, whatever the configuration says.
TEST_F(EnemyTest, AllStatsOfAllEnemiesAreDefined) {
  const auto config = SceneObject::Make("config")->Add<ConfigHolder>();
  const auto definitions = StatDefinitionDatabase::Load("enemy");
  int enemies = 0;
  // Ids have gaps, and an id without a configuration gives null and is skipped. The count
  // afterwards keeps the test from passing on an empty configuration.
  for (int id = 0; id <= 100; ++id)
    if (const game::EnemyData* const kind = config->GetConfig(id)) {
      ++enemies;
      for (const StatValue& stat : kind->BaseStats)
        EXPECT_TRUE(definitions->HasDefinition(stat.StatType)) << NameOf(stat.StatType);
    }
  EXPECT_GT(enemies, 10);
}

TEST_F(EnemyTest, GoesFromStateToState) {
  using enum EnemyState;
  std::string notes;
  EnemyStateMachine machine(enemy);
  const auto can = [&](EnemyState state, std::function<void()> onEnter = {}) {
    machine.RegisterState(std::make_unique<NotedState>(state, notes, std::move(onEnter)));
  };
  // Chase changes to Dead from within its own Enter(), so one change happens inside another that
  // is not finished.
  can(Idle), can(Dead), can(Chase, [&] { machine.ChangeState(Dead); });
  machine.OnStateChanged.Add(&*camp, [&](EnemyState state) { notes += Format("={0} ", NameOf(state)); });
  // Makes the change, then hands out the notes and leaves them empty for the next line.
  const auto after = [&](auto change) { return change(), std::exchange(notes, {}); };
  EXPECT_EQ(after([&] { machine.ChangeState(Idle); }), "+Idle =Idle ");
  EXPECT_EQ(after([&] { machine.ChangeState(Idle); }), "");
  // ChangeState to the current state does nothing, but ForceState leaves it and enters it anew.
  EXPECT_EQ(after([&] { machine.ForceState(Idle); }), "-Idle +Idle =Idle ");
  // No Flee was registered, so Idle is not even left.
  EXPECT_EQ(after([&] { machine.ChangeState(Flee); }), "") << "it can't";
  // Listeners hear only of the state that lasts: Chase is entered and left, but never told.
  EXPECT_EQ(after([&] { machine.ChangeState(Chase); }), "-Idle +Chase -Chase +Dead =Dead ") << "told once";
  EXPECT_EQ(enemy->GetCurrentState(), Dead);
}

// ---- claws ----

namespace {

class Victim : public Component {
 public:
  void OnHit(Ref<Collider>, Vector3, Hitbox&) { ++hits; }
  int hits = 0;
};

}  // namespace
COMPONENT(Victim)

TEST_F(EnemyTest, AClawBelowItsHitboxTouchesForIt) {
  const auto paw = SceneObject::Make("paw"), claw = SceneObject::Make("claw", paw);
  const auto victim = engine::MakeBall("victim", {}, 0.5f, false, "Player")->Owner().Add<Victim>();
  // The collider sits on the child while the hitbox sits on the parent, so the relay has to pass
  // the touch upwards.
  claw->SetLayer(Layers::Number("EnemyHitbox"));
  claw->Add<SphereCollider>();
  const auto hitbox = paw->Add<EnemyHitbox>();
  claw->Add<EnemyHitboxTriggerRelay>();
  engine.Run(0.1);
  EXPECT_EQ(victim->hits, 0);
  hitbox->Activate({&*victim, &Victim::OnHit});
  engine.Run(0.1);
  // Several frames pass while they touch, but one activation hits the same victim only once.
  EXPECT_EQ(victim->hits, 1);
  hitbox->Deactivate({&*victim, &Victim::OnHit});
  EXPECT_FALSE(claw->Get<Collider>()->IsEnabled());

  Author(*hitbox, R"({"lockScaleY": true})");
  hitbox->SetScale(3);
  EXPECT_EQ(paw->LocalScale(), (Vector3{3, 1, 3}));
  // A scale of 0 would flatten the hitbox to nothing, so it counts as no scaling, and the locked
  // height is 1 either way.
  hitbox->SetScale(0);
  EXPECT_EQ(paw->LocalScale(), Vector3::One());
}
