/*
 * Opens the choice of buffs on start and on each click. One chosen buff or all of them pass
 * through Receive, which notes each in the raid mode and applies it to the hero.
 */
#include "devtools/yards/blessing_trial.h"

#include "combat/buffs/character_buffs.h"
#include "engine/base/register.h"
#include "modes/boss_raid/blessings.h"
#include "modes/boss_raid/boss_raid_mode.h"
#include "player/player_instance.h"
#include "ui/layer_manager.h"

COMPONENT(game::BlessingTrial)

namespace game {

void BlessingTrial::OnButtonClicked() {
  LayerManager::Instance()->ShowChooseBuffLayer(
      Blessings::Draw({}, offers), [this](const BuffConfig& buff) { Receive(buff); },
      [](const BuffConfig&, const std::vector<int>& shown, bool) { return Blessings::DrawOne({}, shown); }, rerollCost,
      [this](const std::vector<BuffConfig>& all) {
        // Counts once for each claim, however many buffs it brings.
        ++BossRaidMode::Instance()->ClaimAllBuffUsedCount;
        for (const BuffConfig& buff : all) Receive(buff);
      });
}

void BlessingTrial::Receive(const BuffConfig& buff) {
  BossRaidMode::Instance()->ReceivedBuffs.push_back(buff);
  hero->Buffs->Apply(buff);
}

}  // namespace game
