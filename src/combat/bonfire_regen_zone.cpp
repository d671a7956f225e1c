/*
 * Keeps the list of bonfires that are switched on, to which each adds itself when enabled and from
 * which it goes when disabled.
 */
#include "combat/bonfire_regen_zone.h"

#include "engine/base/per_run.h"
#include "engine/base/register.h"

COMPONENT(game::BonfireRegenZone)

namespace game {
namespace {

PerRun<std::vector<Ref<BonfireRegenZone>>> activeZones;

}  // namespace

const std::vector<Ref<BonfireRegenZone>>& BonfireRegenZone::ActiveZones() { return *activeZones; }

void BonfireRegenZone::ToggleTutorialIndicator(bool isActive) {
  if (tutorialIndicator) tutorialIndicator->SetActive(isActive);
}

void BonfireRegenZone::OnEnabled() { activeZones->emplace_back(this); }
// Erasing keeps the others in the order in which they were switched on.
void BonfireRegenZone::OnDisabled() { std::erase(*activeZones, Ref<BonfireRegenZone>(this)); }

}  // namespace game
