// Offers a hero buffs to choose, as the boss raid does, and gives it what was chosen:
//   ./play --content tests/content --scene Blessing
#pragma once
#include "config/records/combat.h"
#include "ui/widgets/action_buttons.h"

namespace game {

class PlayerInstance;

class BlessingTrial final : public ButtonBase {
 public:
  void OnButtonClicked() override;
  void OnStarted() override { OnButtonClicked(); }

 private:
  void Receive(const BuffConfig& buff);

  Ref<PlayerInstance> hero;
  int offers = 3, rerollCost = 50;
  DESCRIBE(BlessingTrial, hero, offers, rerollCost)
};

}  // namespace game
