// The shots of one attack, one after another, from its muzzles in turn. It goes on when the attack has ended, but not
// when its shooter has.
#pragma once
#include "enemies/attacks/attack_definition.h"
#include "engine/base/component.h"

namespace game {

class EnemyBase;

class ProjectileBurst {
 public:
  // A burst that is under way ends. Without a pool nothing happens, and false is returned.
  bool Start(Component& owner, const Ref<EnemyBase>& shooter, const ProjectileAttackDefinition& attack);
  void Stop() { routine_.Stop(); }

 private:
  bool Fire(int shot) const;

  Ref<EnemyBase> shooter_;
  ProjectileAttackDefinition attack_;
  Routine routine_;
};

}  // namespace game
