// A field with a hero on it, and real enemies with one plain attack.
#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "combat/stats/character_stats.h"
#include "enemies/attacks/enemy_combat.h"
#include "enemies/mind/enemy_ai.h"
#include "engine/content/files.h"
#include "engine/content/templates.h"
#include "engine/space/navigation.h"
#include "player/health/player_health.h"
#include "player/player_instance.h"
#include "tests/enemies/camp.h"
#include "tests/engine/space/space_fixture.h"
#include "tests/support/made_object.h"

namespace game {

// A base for tests with a real enemy and a hero. The hero starts at the origin, and the camp plays
// the spawner. Tests change data before calling Spawn(), as the enemy is given it there.
class HuntingGround : public testing::Test {
 protected:
  HuntingGround() {
    ContentFiles::SetFolders({"content", "tests/content"});
    // The box is 1 m high and centred at -0.5, so its top lies at 0. Navigation is built after it,
    // as there would be no ground to find before.
    engine::MakeBox("field", {0, -0.5f, 0}, {100, 1, 100});
    Navigation::BuildNow();
  }

  // The folders outlive the test, so the next one would otherwise find the test content too.
  ~HuntingGround() override { ContentFiles::SetFolders({"content"}); }

  // Alive at once, and at home at this place.
  Ref<EnemyBase> Spawn(Vector3 place, const char* kind = "enemies/slime") {
    const auto enemy = Instantiate(Templates::Get<EnemyBase>(kind));
    // Set before PrepareForSpawn, so that the enemy does not wait to show up.
    enemy->enemyAI->spawnDelay = 0;
    enemy->PrepareForSpawn(camp, place, {});
    enemy->InitData(&data, {});
    return enemy;
  }
  void PutHero(Vector3 place) { hero->Owner().SetPosition(place); }
  void Strike(const Ref<EnemyBase>& enemy) {
    enemy->ReceiveAttack({.BaseDamage = 1, .DamageType = DamageType::Slash}, hero);
  }
  float ToHero(const Ref<EnemyBase>& enemy) const { return Distance(enemy->Position(), hero->Position()); }
  static bool IsAttacking(const Ref<EnemyBase>& enemy) { return enemy->combatHandler->IsPerformingAttack(); }
  // Until it has begun so many more attacks.
  bool Attacks(const Ref<EnemyBase>& enemy, int times, double within) {
    // Counts beginnings, not attacks under way. If one is running at the call, it has to end and
    // another has to begin before times falls by one.
    bool was = IsAttacking(enemy);
    return engine.RunUntil(
        [&] {
          times -= IsAttacking(enemy) && !was;
          was = IsAttacking(enemy);
          return times <= 0;
        },
        within);
  }

  // Comes first, so that the objects below are made while it exists and are gone before it is.
  engine::SteppedEngine engine;
  static constexpr float Reach = 1.8f;
  game::EnemyData data{
      .BaseStats = {{StatType::MaxHealth, 100}, {StatType::MoveSpeed, 3}, {StatType::Attack, 10}},
      .MeleeAttackDefinitions = {{.AttackConfig = {.AttackCastDelay = 0.8f,
                                                   .CombatFacingMode = CombatFacingMode::AttackStartOnly,
                                                   .Cooldown = 1,
                                                   .MaxRange = Reach}}}};
  Ref<Camp> camp = SceneObject::Make("camp")->Add<Camp>();
  // He has a million health and no pause of invincibility after a hit, so a test can count every
  // wound without him dying.
  Ref<PlayerInstance> hero = MakeObject(R"({
    "layer": "Player", "components": {
      "PlayerInstance": {"_sightPosition": "#Eyes"}, "PlayerHealth": {"maxHealth": 1000000, "invincibleAfterHit": false},
      "PlayerHurtbox": {}, "CapsuleCollider": {"center": [0, 0.75, 0], "radius": 0.3, "height": 1.5}},
    "children": [{"name": "Eyes", "position": [0, 1, 0]}]})")
                                 ->Get<PlayerInstance>();
};

}  // namespace game
