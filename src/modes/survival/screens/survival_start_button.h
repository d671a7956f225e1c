// The way into a mode that has no lobby, as the survival mode: a button below the cards of the others.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"
#include "kinds/game_mode_type.h"

namespace game {

class SurvivalStartButton final : public Component {
 public:
  void OnCreated() override;
  void OnEnabled() override { ShowWhetherNew(); }

 private:
  void StartSurvivalMode();
  void ShowWhetherNew();
  GameModeType mode = GameModeType::Survival;
  Ref<SceneObject> newSign;  // until he has been there once
  DESCRIBE(SurvivalStartButton, mode, newSign)
};

}  // namespace game
