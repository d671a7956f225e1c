// An enemy lives again and again, and nothing of one life is left in the next, in whatever order its spawner speaks.
#include "combat/buffs/buff_kinds.h"
#include "combat/buffs/character_buffs.h"
#include "core/pool_extensions.h"
#include "enemies/movement/enemy_movement.h"
#include "engine/base/register.h"
#include "engine/motion/animator.h"
#include "modes/game_mode_manager.h"
#include "tests/enemies/hunting_ground.h"

namespace game {

// A mode whose hooks do nothing, enough for the manager to have an active one while the enemies
// are spawned.
struct AMode : Component, IGameMode {
  GameModeType ModeType() const override { return GameModeType::Survival; }
  void OnModeEnter() override {}
  void OnModeUpdate() override {}
  void OnPlayerDied() override {}
  void OnModeExit() override {}
};

namespace {

enum class Step { Data, Scale, Buff, Place };

struct Lives : HuntingGround {
  Lives() { PutHero({0, 0, 6}); }
  // Nothing here takes the mode away again, so the round without one has to come first.
  void Enter(bool inMode) {
    if (!inMode) return;
    SceneObject::Make("modes")->Add<GameModeManager>()->SetActiveMode(SceneObject::Make("mode")->Add<AMode>());
  }
  // PercentAdd counts in parts of the base, so 2 adds twice the base and comes to the same three
  // times as scaling by 3.
  void Strengthen(float by) {
    const std::vector<EquipmentStatBonus> changes{{StatType::MaxHealth, StatModifierType::PercentAdd, by}};
    enemy->characterBuffs->Apply<ConfigurableStatModifierBuff>(-1, [&](auto& buff) { buff.Configure(changes); });
  }
  void Take(Step step) {
    switch (step) {
      case Step::Data: return enemy->InitData(&data, {});
      case Step::Scale: return enemy->ScaleStatBaseValue(StatType::MaxHealth, 3);
      case Step::Buff: return Strengthen(2);
      case Step::Place: return enemy->PrepareForSpawn(camp, {}, {});
    }
  }
  Ref<EnemyBase> enemy;
};

TEST_F(Lives, BeginCleanAwakeAndWhole) {
  using enum Step;
  // Data comes before Scale or Buff in each row, but Place may stand anywhere, so the
  // strengthening is tried both before and after the enemy is placed.
  const std::vector<Step> orders[] = {{Data, Scale, Place}, {Data, Place, Scale}, {Place, Data, Scale},
                                      {Data, Buff, Place},  {Data, Place, Buff},  {Place, Data, Buff}};
  for (const bool inMode : {false, true}) {
    Enter(inMode);
    for (size_t order = 0; order < std::size(orders); ++order) {
      SCOPED_TRACE(Format("in a mode: {0}, order {1}", inMode, order));
      enemy = PoolExtensions::GetFromPool(Templates::Get<EnemyBase>("enemies/slime"), order % 2 == 0);
      for (const Step step : orders[order]) Take(step);
      const auto figure = enemy->GetInChildren<Animator>();
      while (!enemy->IsAlive()) {
        engine.Frame();
        EXPECT_EQ(enemy->Position(), Vector3()) << "it goes on with its last dash";
        EXPECT_TRUE(figure->IsIn("Move")) << "it goes on with its last blow";
      }
      // Were the Strengthen(1) of an earlier life still there, a base of 100 would give 400 with
      // the buff and 600 with the scaling.
      EXPECT_EQ(enemy->MaxHealth(), 300);
      EXPECT_EQ(enemy->CurrentHealth(), 300);
      ASSERT_TRUE(Attacks(enemy, 1, 6));
      engine.Run(0.3);
      // It is put away in the middle of all that can be the matter with an enemy.
      Strengthen(1);
      enemy->movementHandler->TryThrust(4, 3, {1, 0, 0});
      enemy->movementHandler->SetPauseMovement(true);
      enemy->SetPauseEnemy(true);
      // Orders 1 and 4 go back to the pool dead, the other four alive, and the next life has to
      // begin the same after either.
      if (order % 3 == 1) enemy->Die();
      PoolExtensions::ReturnToPool(enemy);
      engine.Run(0.1);
    }
  }
}

}  // namespace
}  // namespace game
COMPONENT(game::AMode)
