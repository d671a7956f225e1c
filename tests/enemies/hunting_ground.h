// A field with a hero on it, and real enemies that fight with one plain attack.
#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "combat/stats/character_stats.h"
#include "enemies/mind/enemy_ai.h"
#include "engine/content/files.h"
#include "engine/content/templates.h"
#include "engine/space/navigation.h"
#include "player/player_instance.h"
#include "tests/enemies/camp.h"
#include "tests/engine/space/space_fixture.h"
#include "tests/support/made_object.h"
#include "tests/support/plain_combat.h"

namespace game {

class HuntingGround : public testing::Test {
 protected:
  HuntingGround() {
    ContentFiles::SetFolders({"content", "tests/content"});
    engine::MakeBox("field", {0, -0.5f, 0}, {100, 1, 100});
    Navigation::BuildNow();
    for (const char* kind : {"enemies/slime", "hunt/raider"}) Templates::Get(kind)->Add<PlainCombat>();
  }

  ~HuntingGround() override { ContentFiles::SetFolders({"content"}); }

  // Alive at once, and at home at this place.
  Ref<EnemyBase> Spawn(Vector3 place, const char* kind = "enemies/slime") {
    const auto enemy = Instantiate(Templates::Get<EnemyBase>(kind));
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
  static PlainCombat& FightOf(const Ref<EnemyBase>& enemy) { return *enemy->Get<PlainCombat>(); }

  engine::SteppedEngine engine;
  game::EnemyData data{.BaseStats = {{StatType::MaxHealth, 100}, {StatType::MoveSpeed, 3}}};
  Ref<Camp> camp = SceneObject::Make("camp")->Add<Camp>();
  Ref<PlayerInstance> hero = MakeObject(R"({
    "layer": "Player", "components": {"PlayerInstance": {"_sightPosition": "#Eyes"}},
    "children": [{"name": "Eyes", "position": [0, 1, 0]}]})")
                                 ->Get<PlayerInstance>();
};

}  // namespace game
