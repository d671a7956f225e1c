// Parts of a player character that so far only keep their place. Who builds one gives it files of its own.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class PlayerIdleFarmController : public Component {
 public:
  bool IsFarming() const { return false; }
};

}  // namespace game
