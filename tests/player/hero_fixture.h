// A character on a meadow, and what may happen to it there.
#pragma once
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "combat/stats/character_stats.h"
#include "engine/space/character_mover.h"
#include "player/gameplay_event_manager.h"
#include "player/health/player_health.h"
#include "player/player_instance.h"
#include "tests/engine/space/space_fixture.h"
#include "tests/support/made_enemy.h"
#include "tests/support/test_config.h"

namespace game {

// Holds the world that a hero needs. The members are built in the order they are declared: the
// engine before the ground that is made in it, and the definitions before the reference built from
// them. Keep that order.
class HeroTest : public testing::Test {
 protected:
  // The box is 1 high with its centre at -0.5, so its top lies at height 0. It reaches 100 units
  // to each side; whoever is put farther out has no ground.
  HeroTest() : ground(engine::MakeBox("ground", {0, -0.5f, 0}, {200, 1, 200})) {}

  // With these parts, in the middle, ready to go.
  template <class... Parts>
  Ref<PlayerInstance> MakeHero(const char* name = "hero", Vector3 place = {}) {
    const auto body = SceneObject::Make(name);
    // Inactive until the flags, the stat database and the parts are in place, so that nothing
    // starts on a half-built hero.
    body->SetActive(false);
    body->SetPosition(place);
    body->SetLayer(Layers::Number("Player"));
    const auto player = body->Add<PlayerInstance>();
    player->Primary = player->ActiveFromTheStart = true;
    body->Add<CharacterStats>()->_database = stats;
    (body->Add<Parts>(), ...);
    body->SetActive(true);
    return player;
  }

  engine::SteppedEngine engine;
  StatDefinitionDatabase definitions{{{.StatType = StatType::MaxHealth, .BaseValue = 100},
                                      {.StatType = StatType::HealthRegen, .BaseValue = 2},
                                      {.StatType = StatType::MoveSpeed, .BaseValue = 1},
                                      {.StatType = StatType::StrikeDefense, .BaseValue = 0}}};
  Ref<StatDefinitionDatabase> stats{definitions};
  Ref<Collider> ground;
};

}  // namespace game
