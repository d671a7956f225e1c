// What players see of a buff, wherever one is shown.
// Nothing in the game calls GetDescription yet.
#pragma once
#include <span>
#include <string>

#include "config/records/combat.h"
#include "engine/picture/sprite.h"
#include "ui/items/bonus_ui.h"

namespace game {

class BuffTexts {
 public:
  static Ref<Sprite> GetIcon(const BuffConfig& buff);
  static std::string GetValue(const BuffConfig& buff);        // "12.5%", "5% HP/s (10s)"
  static std::string GetDescription(const BuffConfig& buff);  // every bonus in a line of its own

  // What all of them add up to, stat by stat, as far as there are rows. The other rows are hidden.
  static void ShowTotal(std::span<const BuffConfig> buffs, std::span<const Ref<BonusUI>> rows);
};

}  // namespace game
