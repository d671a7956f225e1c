// The way into a mode that has no lobby, as the survival mode: a button below the cards of the others.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"
#include "kinds/game_mode_type.h"

namespace game {

class SurvivalStartButton final : public Component {
 public:
  void OnCreated() override;

 private:
  void StartSurvivalMode();
  GameModeType mode = GameModeType::Survival;
  DESCRIBE(SurvivalStartButton, mode)
};

}  // namespace game
