// What developers see on top of the running game: what a frame costs, stage by stage, and where the hero is. Buttons
// change how fast time goes.
//
//   DebugOverlay::StartOverlay();
//   if (const auto overlay = DebugOverlay::Instance()) overlay->ShowPanel();
#pragma once
#include "core/prelude.h"
#include "engine/base/component.h"

namespace game {

class DebugOverlay final : public Component {
 public:
  static constexpr const char* Name = "DebugOverlay";
  static void StartOverlay();  // hidden at first; harmless when it was started
  static Ref<DebugOverlay> Instance();

  bool IsPanelShown() const { return isPanelShown_; }
  void ShowPanel() { isPanelShown_ = true; }
  void HidePanel() { isPanelShown_ = false; }
  void SetTriggerEnabled(bool enabled) { hasTrigger_ = enabled; }  // a small button that opens and closes the panel

  void OnLateUpdate() override;

 private:
  void DrawPanel(float unit);

  bool isPanelShown_ = false, hasTrigger_ = false;
};

}  // namespace game
