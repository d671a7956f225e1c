// A field with a hero who notes each wound, and enemies that a test attacks with by hand.
#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "enemies/attacks/enemy_combat.h"
#include "enemies/enemy_base.h"
#include "engine/content/templates.h"
#include "engine/space/collider.h"
#include "player/health/player_health.h"
#include "player/player_instance.h"
#include "tests/engine/space/space_fixture.h"
#include "tests/support/made_enemy.h"
#include "tests/support/made_object.h"

namespace game {

// Time moves only when a test runs the engine. A test makes an enemy with Make, lets it decide
// with Choose and plays the part of its attack clip with Finish, so no animation is needed. Wounds
// are noted as times since the start or the last StartWatch.
class Duel : public testing::Test {
 protected:
  Duel() {
    hero->Health->OnTakenDamage.Add(&*hero->Health, [this](float) { wounds.push_back(Since()); });
    start_ = Time::Now();
  }

  // Its attacks are as written, its target is the hero.
  Ref<EnemyBase> Make(const std::string& combat, Vector3 place = {}, const std::string& children = "") {
    // The texts are pasted into JSON: combat is one or more members without outer braces, children
    // the inside of a list. Both may be wrong only at the cost of the whole object.
    const auto enemy =
        MakeObject(
            R"({"layer": "Enemy", "components": {"CharacterStats": {"_database": "enemy"}, "EnemyBase": {}, "NotedMind": {},
      "CapsuleCollider": {"center": [0, 0.5, 0], "radius": 0.5, "height": 1}, "EnemyHurtbox": {}, )" +
            combat + "}, \"children\": [" + children + "]}")
            ->Get<EnemyBase>();
    enemy->ignoreMonitor = true;
    enemy->Owner().SetPosition(place);
    enemy->SetBaseStats({{StatType::MaxHealth, 100}, {StatType::Attack, 10}});
    enemy->RestoreTarget();
    engine.Frame();
    return enemy;
  }
  // The name of the attack that it begins; none: "-".
  std::string Choose(const Ref<EnemyBase>& enemy) {
    EnemyCombat& combat = *enemy->combatHandler;
    // One decision by hand. An attack already under way is still the current one, so call Finish
    // or cancel it before asking again.
    combat.UpdateCombat();
    return combat.IsPerformingAttack() ? combat.CurrentAttack().triggerName : "-";
  }
  // As its clip would tell: it hits, and it ends.
  void Finish(const Ref<EnemyBase>& enemy) {
    // The claw is open for 0.1 s, and another 0.2 s pass after the end: 0.3 s in all, which tests
    // of cooldowns count on.
    enemy->combatHandler->OnAttackHitEvent();
    engine.Run(0.1);
    enemy->combatHandler->OnAttackDoneCheckHitEvent();
    enemy->combatHandler->OnAttackEndEvent();
    engine.Run(0.2);
  }
  double Since() const { return Time::Now() - start_; }
  void StartWatch() { start_ = Time::Now(), wounds.clear(); }
  void PutHero(Vector3 place) { hero->Owner().SetPosition(place); }

  // Stands first because the field and the hero are made in it, and members are made in this
  // order.
  engine::SteppedEngine engine;
  // One high and centred at -0.5, so its surface lies at y = 0.
  Ref<BoxCollider> field = MakeBox("field", {0, -0.5f, 0}, {100, 1, 100});
  std::vector<double> wounds;  // when
  Ref<PlayerInstance> hero = MakeObject(R"({
    "layer": "Player", "position": [0, 0, 5], "components": {
      "PlayerInstance": {"Primary": true, "_sightPosition": "#Chest"}, "PlayerHealth": {"invincibleAfterHit": false, "maxHealth": 1000},
      "PlayerHurtbox": {}, "CharacterMover": {"center": [0, 0.75, 0], "radius": 0.3, "height": 1.5}},
    "children": [{"name": "Chest", "position": [0, 0.9, 0]}]})")
                                 ->Get<PlayerInstance>();

 private:
  double start_ = 0;
};

}  // namespace game
