// Knows every teleport point of the world.
#pragma once
#include "core/mono_singleton.h"

namespace game {

class TeleportManager : public MonoSingleton<TeleportManager> {
 public:
  void ActiveTeleportContainer() {}  // all of them show whether they are open
};

}  // namespace game
