/*
 * Turns a buff's numbers into the icon and texts that the screens show. GetIcon, GetValue and
 * GetDescription deal with one buff and branch on its type; ShowTotal adds up the stat bonuses of
 * many through Sum and writes them into given rows. Percentages are stored as fractions and
 * multiplied by 100 on the way out.
 */
#include "modes/boss_raid/screens/buff_texts.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "core/number_texts.h"
#include "engine/base/format.h"
#include "ui/items/equipment_stat_bonus_formatter.h"
#include "ui/text_utility.h"

namespace game {

namespace {

// PercentAdd is read as a fraction: 0.05 gives "5% HP", if that is how HP is translated. Any other
// kind is a flat amount, so 20 gives "20 HP".
std::string HealText(float amount, StatModifierType kind) {
  const std::string health = TextUtility::GetI2("HP");
  return kind == StatModifierType::PercentAdd ? Format("{0:0.##}% {1}", amount * 100, health)
                                              : Format("{0:0.##} {1}", amount, health);
}

std::string HealOverTimeText(const BuffConfig& buff) {
  const std::string text = HealText(buff.HealPerSecond, buff.HealOverTimeType) + "/s";
  // A duration of zero or less is left out, leaving just the amount per second.
  return buff.HealDuration > 0 ? Format("{0} ({1:0.##}s)", text, buff.HealDuration) : text;
}

std::string BonusText(const EquipmentStatBonus& bonus) {
  return EquipmentStatBonusFormatter::IsPercent(bonus) ? Format("{0:0.##}%", bonus.Value * 100)
                                                       : Format("{0:0.##}", bonus.Value);
}

// Merges bonuses that share both stat and modifier type, so +0.1 and +0.2 of one kind become 0.3,
// while a flat bonus to that stat stays separate. Heals are skipped. The sums keep the order in
// which each kind first appeared.
std::vector<EquipmentStatBonus> Sum(std::span<const BuffConfig> buffs) {
  std::vector<EquipmentStatBonus> sums;
  for (const BuffConfig& buff : buffs) {
    if (buff.Type != BuffType::StatBuff) continue;
    for (const EquipmentStatBonus& bonus : buff.StatsBonus) {
      const auto same = std::ranges::find_if(sums, [&](const EquipmentStatBonus& sum) {
        return sum.StatType == bonus.StatType && sum.ModifierType == bonus.ModifierType;
      });
      if (same == sums.end())
        sums.push_back(bonus);
      else
        same->Value += bonus.Value;
    }
  }
  return sums;
}

}  // namespace

// Heals share the icon for health regeneration, and a stat buff takes that of its first bonus. If
// that yields none, the icon configured for the buff's id is used; without that config the result
// is an empty Ref, which callers must expect.
Ref<Sprite> BuffTexts::GetIcon(const BuffConfig& buff) {
  Ref<Sprite> icon;
  if (buff.Type != BuffType::StatBuff)
    icon = Config().GetStatIcon(StatType::HealthRegen);
  else if (!buff.StatsBonus.empty())
    icon = Config().GetStatIcon(buff.StatsBonus.front().StatType);
  const IconConfigById* const icons = Config().BuffIconConfig.Get();
  return icon || !icons ? icon : icons->GetSprite(buff.Id);
}

std::string BuffTexts::GetValue(const BuffConfig& buff) {
  switch (buff.Type) {
    // Just the first bonus is shown; GetDescription is the one that lists them all.
    case BuffType::StatBuff: return buff.StatsBonus.empty() ? "" : BonusText(buff.StatsBonus.front());
    case BuffType::InstantHeal: return HealText(buff.HealAmount, buff.HealType);
    case BuffType::HealOverTime: return HealOverTimeText(buff);
  }
  return {};
}

std::string BuffTexts::GetDescription(const BuffConfig& buff) {
  if (buff.Type == BuffType::InstantHeal) return TextUtility::GetI2Format("Heal {0}", GetValue(buff));
  if (buff.Type == BuffType::HealOverTime) return GetValue(buff);
  std::string lines;
  for (const EquipmentStatBonus& bonus : buff.StatsBonus)
    lines += (lines.empty() ? "" : "\n") + EquipmentStatBonusFormatter::Format(bonus);
  return lines;
}

void BuffTexts::ShowTotal(std::span<const BuffConfig> buffs, std::span<const Ref<BonusUI>> rows) {
  // Hidden first, so that rows left from a longer list don't stay in view.
  for (const Ref<BonusUI>& row : rows) row->Hide();
  const std::vector<EquipmentStatBonus> sums = Sum(buffs);
  // Sums beyond the number of rows are dropped: six sums and four rows show the first four.
  for (size_t i = 0; i < std::min(sums.size(), rows.size()); ++i) {
    const bool isPercent = EquipmentStatBonusFormatter::IsPercent(sums[i]);
    // Rounds to two decimals of a percent: 0.12346 becomes 1234.6, then 1235, then 12.35. Flat
    // values pass unchanged.
    const float value = isPercent ? std::round(sums[i].Value * 10000) / 100 : sums[i].Value;  // 30 %, not 30.000002
    rows[i]->Show(sums[i].StatType, InfinityHelper::FormatValue(value, isPercent));
  }
}

}  // namespace game
