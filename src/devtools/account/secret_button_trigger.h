// A button that does more than it shows: whoever taps it often enough, and quickly, opens the account tool.
#pragma once
#include <vector>

#include "core/prelude.h"
#include "engine/base/component.h"
#include "engine/base/wired_event.h"

namespace engine {
class Button;
}

namespace game {

class SecretButtonTrigger final : public Component {
 public:
  void TriggerSecretAction();
  void ResetClicks();

  void OnChecked() override;
  void OnCreated() override;
  void OnDestroyed() override;

 private:
  void OnTap();

  Ref<Button> _triggerButton;
  int _clicksRequired = 7;
  float _timeWindow = 3;    // seconds from the first of them to the last
  WiredEvent<> _onTrigger;  // before the tool opens or closes
  DESCRIBE(SecretButtonTrigger, _triggerButton, _clicksRequired, _timeWindow, _onTrigger)

  std::vector<double> taps_;  // the latest, the oldest first
};

}  // namespace game
