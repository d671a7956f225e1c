/*
 * Keeps a list per run of the gates that are enabled, measures whether the player stands within
 * reach of one, and switches its indicator.
 */
#include "world/teleports/teleport_tutorial_gate.h"

#include "engine/base/per_run.h"
#include "engine/base/register.h"
#include "player/player_instance.h"

COMPONENT(game::TeleportTutorialGate)

namespace game {

static PerRun<std::vector<Ref<TeleportTutorialGate>>> gates;

const std::vector<Ref<TeleportTutorialGate>>& TeleportTutorialGate::ActiveGates() { return *gates; }

void TeleportTutorialGate::OnEnabled() { gates->emplace_back(this); }
void TeleportTutorialGate::OnDisabled() {
  // Takes out this gate and, on the same pass, references whose gate is gone.
  std::erase_if(*gates, [this](const Ref<TeleportTutorialGate>& gate) { return !gate || gate.Get() == this; });
}

bool TeleportTutorialGate::IsPlayerInside() const {
  const auto player = PlayerInstance::Instance();
  // The edge is outside: at the default reach of 3, a distance of exactly 3 doesn't count.
  return player && Distance(player->Position(), Position()) < Radius();
}

void TeleportTutorialGate::ToggleTutorialIndicator(bool on) {
  if (tutorialIndicator) tutorialIndicator->SetActive(on);
}

}  // namespace game
