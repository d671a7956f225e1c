// The first manager: lives from the start scene to the end of the run, and owns what belongs to no scene.
#pragma once
#include "core/mono_singleton.h"

namespace game {

class GameManager : public MonoSingleton<GameManager> {
 public:
  void OnStarted() override;
  void OnDestroyed() override;
};

}  // namespace game
