/*
 * Fills one row of a stat list with icon, name and value. The value text is put together from the
 * base value, the coloured difference that worn things make and, for movement speed alone, the
 * resulting speed with its bonus. Each widget is optional, but without a reward entry for the stat
 * the row keeps what it showed before.
 */
#include "ui/items/stat_item.h"

#include <algorithm>
#include <cmath>

#include "config/assets/economy_assets.h"
#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "config/records/combat.h"
#include "core/fight_formulas.h"
#include "core/number_texts.h"
#include "engine/base/register.h"
#include "engine/text/local_format.h"
#include "ui/text_utility.h"

COMPONENT(game::StatItem)

namespace game {

namespace {

// "25 (+10)": what is worn adds so much.
std::string ValueText(float base, float final, bool isPercent) {
  constexpr float Noticeable = 0.01f;
  const float scale = isPercent ? 100 : 1;
  const std::string text = InfinityHelper::FormatValue(base * scale, isPercent);
  // A final value of 0 stands for the base, so the change becomes 0 and no bracket follows. For a
  // percentage, base 0.25 and final 0.3 give a change of 5.
  const float change = ((final == 0 ? base : final) - base) * scale;
  if (std::abs(change) <= Noticeable) return text;
  const bool isMore = change > 0;
  // Only a gain gets its sign here; a loss already carries the minus of its number.
  return Format("{0} <color={1}>({2}{3})</color>", text, isMore ? "#256e18" : "#b8261c", isMore ? "+" : "",
                InfinityHelper::FormatValue(change, isPercent));
}

// How fast that is, in units a second, and what everybody gets on top.
std::string SpeedText(float stat) {
  constexpr float Slowest = 4, Fastest = 10;
  const CombatGlobalAttribute* const combat = Config().GetCombatGlobalAttribute();
  if (!combat) return "";
  const float bonus = InfinityHelper::CalculateBonusSpeed(stat - 1, combat->MoveSpeedK, combat->MoveSpeedC);
  // The limits hold for the speed before the gift, which is shown apart from it.
  const std::string speed = InfinityHelper::FormatValue(std::clamp(combat->BaseMoveSpeed + bonus, Slowest, Fastest), 1);
  const BonusMultiplierConfigSO* const gifts = Config().BonusMultiplierConfigSO.Get();
  // The config holds a multiplier: 1.2 leaves 0.2 and reads as +20%. Zero or less counts as no
  // gift.
  const float gift = gifts && gifts->MoveSpeedBonus > 0 ? gifts->MoveSpeedBonus - 1 : 0;
  return gift == 0 ? Format(" ({0})", speed)
                   : FormatLocal(" ({0}) <color=#256e18>(+{1:0.##}%)</color>", speed, gift * 100);
}

}  // namespace

void StatItem::SetData(StatType stat, float baseValue, float finalValue, bool isPercent) {
  const RewardItemSO* const signs = Config().RewardItemSO.Get();
  // The icon is looked up by the stat's number, so both enums must agree on it.
  const auto kind = static_cast<RewardType>(stat);
  if (!signs || !signs->GetRewardItem(kind, 0)) return;
  if (_statIcon) _statIcon->SetSprite(signs->GetIcon(kind, 0));
  if (const StatTypeNameSO* const names = Config().StatTypeNameSo.Get(); names && _statName)
    _statName->SetText(TextUtility::GetI2(names->GetRewardTypeName(stat)));
  if (!_statValue) return;
  std::string value = ValueText(baseValue, finalValue, isPercent);
  if (stat == StatType::MoveSpeed) value += SpeedText(finalValue == 0 ? baseValue : finalValue);
  _statValue->SetText(value);
}

}  // namespace game
