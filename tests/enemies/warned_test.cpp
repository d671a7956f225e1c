// Whoever steps out of what an attack marks on the ground is safe, and nobody else is, with every creature.
#include "config/assets/world_assets.h"
#include "config/config_holder.h"
#include "enemies/attacks/enemy_attack_indicator_object.h"
#include "tests/enemies/hunting_ground.h"

namespace game {
namespace {

struct Warned : HuntingGround {
  Warned() {
    SceneObject::Make("config")->Add<ConfigHolder>();
    hero->Health->OnTakenDamage.Add(&*hero->Health, [this](float) { ++wounds; });
  }
  int wounds = 0;
};

TEST_F(Warned, ClawsStrikeWithinTheirMarks) {
  constexpr float Body = 0.3f, Bit = 0.1f;  // the hero's own width, and a little
  // Seen from the middle of the mark, in halves of its size.
  const struct {
    Vector3 way;
    float further;
    bool isHurt;
  } places[] = {{{0, 0, 1}, -Bit, true},        {{1, 0, 0}, -Bit, true},        {{-1, 0, 0.8f}, -Bit, true},
                {{0, 0, 1}, Body + Bit, false}, {{1, 0, 0}, Body + Bit, false}, {{-1, 0, 0}, Body + Bit, false}};
  int creatures = 0;
  for (const EnemyPoolConfig& row : Config().EnemyMappingGameMode->EnemyPrefabMappings) {
    data = *Config().GetConfig(row.enemyId);
    if (IsBoss(data.EnemyType)) continue;
    const auto original = Templates::Get<EnemyBase>(row.prefab.text);
    if (!original->GetInChildren<EnemyAttackIndicatorObject>(Search::WithInactive)) continue;
    ++creatures;
    data.ProjectileAttackDefinitions.clear(), data.AreaAttackDefinitions.clear();
    for (const auto& [way, further, isHurt] : places) {
      PutHero({0, 0, 1.6f});
      const auto enemy = Spawn({}, row.prefab.text.c_str());
      SCOPED_TRACE(Format("{0} at {1} {2}", row.prefab.text, way.x, way.z));
      enemy->Owner().SetRotation({});
      ASSERT_TRUE(Attacks(enemy, 1, 3));
      engine.Run(0.2);
      const SceneObject& mark = enemy->GetInChildren<EnemyAttackIndicatorObject>()->Owner();
      const Vector3 half = mark.Scale() / 2;
      const Vector3 edge = mark.Right() * (way.x * (half.x + further)) + mark.Forward() * (way.z * (half.z + further));
      wounds = 0;
      PutHero((mark.Position() + edge).Flat());
      engine.RunUntil([&] { return !IsAttacking(enemy); }, 3);
      EXPECT_EQ(wounds, isHurt ? 1 : 0);
      Destroy(Ref<SceneObject>(enemy->Owner()));
    }
  }
  EXPECT_GT(creatures, 8);
}

}  // namespace
}  // namespace game
