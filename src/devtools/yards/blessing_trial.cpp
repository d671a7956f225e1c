#include "devtools/yards/blessing_trial.h"

#include <algorithm>

#include "combat/buffs/character_buffs.h"
#include "config/config_holder.h"
#include "engine/base/random.h"
#include "engine/base/register.h"
#include "modes/boss_raid/boss_raid_mode.h"
#include "player/player_instance.h"
#include "ui/layer_manager.h"

COMPONENT(game::BlessingTrial)

namespace game {

void BlessingTrial::OnButtonClicked() {
  std::vector<BuffConfig> drawn;
  std::vector<int> ids;
  while (static_cast<int>(drawn.size()) < offers) {
    const std::optional<BuffConfig> buff = DrawOne(ids);
    if (!buff) break;
    drawn.push_back(*buff);
    ids.push_back(buff->Id);
  }
  LayerManager::Instance()->ShowChooseBuffLayer(
      drawn, [this](const BuffConfig& buff) { Receive(buff); },
      [](const BuffConfig&, const std::vector<int>& shown, bool) { return DrawOne(shown); }, rerollCost,
      [this](const std::vector<BuffConfig>& all) {
        ++BossRaidMode::Instance()->ClaimAllBuffUsedCount;
        for (const BuffConfig& buff : all) Receive(buff);
      });
}

std::optional<BuffConfig> BlessingTrial::DrawOne(const std::vector<int>& excludedIds) {
  std::vector<BuffConfig> left = Config().GetAllBuffConfigs();
  std::erase_if(left, [&](const BuffConfig& buff) { return std::ranges::count(excludedIds, buff.Id) > 0; });
  return left.empty() ? std::nullopt : std::optional(Random::Pick(left));
}

void BlessingTrial::Receive(const BuffConfig& buff) {
  BossRaidMode::Instance()->ReceivedBuffs.push_back(buff);
  hero->Buffs->Apply(buff);
}

}  // namespace game
