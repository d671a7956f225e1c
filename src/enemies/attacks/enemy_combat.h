// How an enemy attacks. What others need to know of it.
#pragma once
#include "engine/base/component.h"

namespace game {

class EnemyCombat : public engine::Component {
 public:
  virtual bool IsPerformingAttack() = 0;
};

}  // namespace game
