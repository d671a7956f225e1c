/*
 * Resolves buff ids one by one; an id given twice yields its buff twice.
 */
#include "config/assets/system_assets.h"

namespace game {

std::vector<const BuffConfig*> BuffConfigSO::GetBuffConfigs(const std::vector<int>& ids) const {
  std::vector<const BuffConfig*> buffs;
  for (const int id : ids)
    if (const BuffConfig* buff = GetBuffConfig(id)) buffs.push_back(buff);
  return buffs;
}

}  // namespace game
