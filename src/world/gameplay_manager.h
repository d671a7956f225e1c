// The scene in which the character lives: where it begins.
#pragma once
#include "core/mono_singleton.h"

namespace game {

class GameplayManager : public MonoSingleton<GameplayManager> {
 public:
  static constexpr int CreationOrder = -100;  // characters ask it for their place when they are created

  Ref<SceneObject> StartPositionInTutorialStartGame;
  Ref<SceneObject> StartPositionNoTutorialStartGame;
  DESCRIBE(GameplayManager, StartPositionInTutorialStartGame, StartPositionNoTutorialStartGame)
};

}  // namespace game
