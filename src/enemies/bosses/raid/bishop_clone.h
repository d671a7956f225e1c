// An image of the Bishop: it fights as he does, and breaks after a few hits, however hard they are.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class BossRaidBishopAnimationEvents;
class EnemyBase;

class BishopClone final : public Component {
 public:
  void Setup(int maxHit, int phase);  // it has come; in a moment it wakes up

  void OnCreated() override;

  Ref<EnemyBase> ThisEnemy;
  Ref<BossRaidBishopAnimationEvents> ThisEnemyAnimationEvents;
  DESCRIBE(BishopClone, ThisEnemy, ThisEnemyAnimationEvents)

 private:
  void OnCloneTakedDamage();
  void WakeUp();

  int hitsLeft_ = 1;
};

}  // namespace game
