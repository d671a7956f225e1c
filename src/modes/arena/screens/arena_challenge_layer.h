// Whom the player may challenge, and what he goes into the fight with. After each look at new opponents some time has to
// pass.
#pragma once
#include <functional>
#include <vector>

#include "modes/arena/screens/competitor_ui.h"
#include "modes/boards/leader_board_weapon_preview.h"
#include "ui/layer_base.h"

namespace game {

class ArenaChallengeLayer : public LayerBase {
 public:
  void InitLayer(const std::vector<ArenaOpponentData>& opponents, float playerCombatPower,
                 std::function<void()> onResetOpponents);

  static constexpr float RefreshCooldownDuration = 30;  // seconds of real time
  static bool IsCooldownActive() { return RemainingCooldownSeconds() > 0; }
  static float RemainingCooldownSeconds();
  static void SetCooldown(float duration);

  void OnCreated() override;
  void RegisterEvents() override { EverySecond(&ArenaChallengeLayer::ShowCountdown); }
  void UnRegisterEvents() override;

 private:
  void ShowCountdown();
  void OnResetClicked();

  std::vector<Ref<CompetitorUI>> _competitorUis;
  Ref<Text> _playerCombatPowerText, _refreshCountdownText;
  Ref<Button> _resetOpponentsButton;
  Ref<LeaderBoardWeaponPreview> _weapons;  // a template
  DESCRIBE_MORE(ArenaChallengeLayer, LayerBase, _competitorUis, _playerCombatPowerText, _refreshCountdownText,
                _resetOpponentsButton, _weapons)
  Ref<LeaderBoardWeaponPreview> ownWeapons_;
  std::function<void()> onResetOpponents_;
};

}  // namespace game
