// What every mode does with the hero in its hall. How he gets there and back is up to the GameModeManager.
//
//   hero_.Enter(arenaCenter, {{StatType::MaxHealth, StatModifierType::PercentMultiply, 0.2f}});
//   hero_.Revive(0.5f);
//   hero_.Leave();
#pragma once
#include <memory>
#include <vector>

#include "config/records/stat_bonus.h"
#include "core/prelude.h"
#include "engine/base/scene_object.h"

namespace game {

class BuffBase;

class MatchHero {
 public:
  // He stands there, fresh, and has the mode's bonus until he leaves.
  void Enter(const Ref<SceneObject>& place, const std::vector<EquipmentStatBonus>& bonuses);
  void Refresh(float health = 1);  // as if he had not fought, with that share of his health
  void Revive(float health);       // among his enemies, who give way
  void Protect();                  // nothing hurts him any more until he is refreshed
  void Hold();                     // he stands there, and nothing happens to him, until he is let go
  void LetGo();
  void Leave();

 private:
  void TakeBonus();

  std::shared_ptr<BuffBase> bonus_;
};

}  // namespace game
