// A hero without a figure or weapons, for tests of a mode's rules.
#pragma once
#include "player/player_instance.h"
#include "tests/support/made_object.h"

namespace game {

inline Ref<PlayerInstance> MakeHero() {
  return engine::MakeObject(
             R"({"layer": "Player", "tag": "Player", "components": {"CharacterStats": {"_database": "player"},
      "CharacterBuffs": {}, "PlayerHealth": {"invincibleAfterHit": false}, "PlayerInstance": {"Primary": true},
      "PlayerCharacterPureMovementController": {}, "CharacterMover": {}, "PlayerHurtbox": {},
      "CapsuleCollider": {"center": [0, 0.75, 0], "radius": 0.3, "height": 1.5}}})")
      ->Get<PlayerInstance>();
}

}  // namespace game
