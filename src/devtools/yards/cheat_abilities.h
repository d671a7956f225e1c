// Powers for whoever tries things out: each is a button, or a key, and needs a moment before it works again. Beside the
// button's own component:
//   "DashCheat": {"movementController": "#Hero", "shortcutKey": "Q"}, "Button": {"onClick": [{"target": ".", "call": "DashCheat.TryExecute"}]}
#pragma once
#include <string>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/base/wired_event.h"

namespace engine {
class Graphic;
}

namespace game {

class PlayerCharacterPureMovementController;
class PlayerHealth;

class CheatAbilityBase : public Component {
 public:
  void TryExecute();
  bool IsOnCooldown() const;

  void OnCreated() override { AutoFindTargetGraphic(); }
  void OnUpdate() override;

 protected:
  virtual void UpdateVisuals();
  virtual bool CanExecute() const { return true; }
  virtual void ExecuteAbility() = 0;

 private:
  void AutoFindTargetGraphic();

  std::string shortcutKey;  // empty: none
  float cooldownTime = 1;   // seconds
  WiredEvent<> onExecute;
  Ref<Graphic> targetGraphic;  // none: what the button shows
  Color NormalColor, CooldownColor{0.5f, 0.5f, 0.5f, 1};
  DESCRIBE(CheatAbilityBase, shortcutKey, cooldownTime, onExecute, targetGraphic, NormalColor, CooldownColor)
  CALLABLE(CheatAbilityBase, TryExecute)

  double lastUse_ = -1000;
};

class DashCheat final : public CheatAbilityBase {
  bool CanExecute() const override { return static_cast<bool>(movementController); }
  void ExecuteAbility() override;

  Ref<PlayerCharacterPureMovementController> movementController;
  float dashDistance = 10, dashDuration = 0.2f;
  DESCRIBE_MORE(DashCheat, CheatAbilityBase, movementController, dashDistance, dashDuration)
};

// Afterwards its speed is what it was before, whoever has changed it meanwhile.
class FastSprintCheat final : public CheatAbilityBase {
  bool CanExecute() const override { return movementController && !isBusy_; }
  void ExecuteAbility() override { Start(Sprint()); }
  Task<> Sprint();

  Ref<PlayerCharacterPureMovementController> movementController;
  float sprintSpeedMultiplier = 1.5f, sprintDuration = 5;
  DESCRIBE_MORE(FastSprintCheat, CheatAbilityBase, movementController, sprintSpeedMultiplier, sprintDuration)
  bool isBusy_ = false;
};

class InvincibilityCheat final : public CheatAbilityBase {
  bool CanExecute() const override { return playerHealth && !isBusy_; }
  void ExecuteAbility() override { Start(Protect()); }
  Task<> Protect();

  Ref<PlayerHealth> playerHealth;
  float invincibleDuration = 5;
  DESCRIBE_MORE(InvincibilityCheat, CheatAbilityBase, playerHealth, invincibleDuration)
  bool isBusy_ = false;
};

class QuickHealCheat final : public CheatAbilityBase {
  bool CanExecute() const override { return static_cast<bool>(playerHealth); }
  void ExecuteAbility() override;

  Ref<PlayerHealth> playerHealth;
  float healPercentage = 0.5f;
  DESCRIBE_MORE(QuickHealCheat, CheatAbilityBase, playerHealth, healPercentage)
};

}  // namespace game
