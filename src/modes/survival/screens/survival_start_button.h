// The way into the survival mode, which has no lobby: a button below the cards of the others.
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class SurvivalStartButton final : public Component {
 public:
  void OnCreated() override;

 private:
  void StartSurvivalMode();
  DESCRIBE(SurvivalStartButton)
};

}  // namespace game
