/*
 * Fills the cells that relic lists and the page of a relic are built from. A relic's card listens
 * to game events and draws itself anew, while the rows are filled by their list through SetData
 * and cast the record to the type they expect, so a list must pair each cell with its own kind of
 * row. Set bonuses and level bonuses share NamedBonus for their wording. Whether a set bonus is
 * active isn't stored but counted from the owned relics each time its row is filled.
 */
#include "collection/relics/screens/relic_cells.h"

#include <algorithm>

#include "config/config_holder.h"
#include "config/records/relics.h"
#include "core/game_events.h"
#include "engine/base/register.h"
#include "engine/text/local_format.h"
#include "engine/text/unicode.h"
#include "playerdata/collection/data_manager_relics.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "save/records/relic_save_data.h"
#include "ui/items/equipment_stat_bonus_formatter.h"
#include "ui/layer_manager.h"
#include "ui/lists/row_records.h"
#include "ui/text_utility.h"

COMPONENT(game::RelicInfo)
COMPONENT(game::RelicElementsScroll)
COMPONENT(game::RarityPanelScroll)
COMPONENT(game::RelicSetContentScroll)
COMPONENT(game::RelicSetBonusScroll)
COMPONENT(game::RelicLevelStatBonusUI)

namespace game {

namespace {

// Relics call some stats by names of their own, which end with these.
struct RelicStatName {
  StatType stat;
  std::string_view ending;
};
constexpr RelicStatName RelicStatNames[] = {
    {StatType::MaxHealth, "hp"},
    {StatType::HealthRegen, "hp_regen"},
    {StatType::StrikeAttack, "strike_damage"},
    {StatType::PierceAttack, "pierce_damage"},
    {StatType::SlashAttack, "slash_damage"},
    {StatType::MagicAttack, "magic_damage"},
    {StatType::StrikeDefense, "strike_def"},
    {StatType::PierceDefense, "pierce_def"},
    {StatType::SlashDefense, "slash_def"},
    {StatType::MagicDefense, "magic_def"},
};

// Puts the beginning before the relics' own ending: MaxHealth with "ui_relic_bonus_" becomes
// "ui_relic_bonus_hp". A stat that isn't in the table goes by its general name, and the beginning
// is ignored.
std::string StatTerm(StatType stat, const char* beginning) {
  const auto* const own = std::ranges::find(RelicStatNames, stat, &RelicStatName::stat);
  return own == std::end(RelicStatNames) ? EquipmentStatBonusFormatter::GetStatName(stat)
                                         : Format("{0}{1}", beginning, own->ending);
}

// "Slash attack 20%"
std::string NamedBonus(const EquipmentStatBonus& bonus, const char* beginning) {
  // Percentages are kept as fractions, so 0.2 is shown as 20%; other values are shown as they are.
  // Both have two decimals at most.
  const bool isPercent = bonus.ModifierType == StatModifierType::PercentAdd;
  return FormatLocal(isPercent ? "{0} {1:0.##}%" : "{0} {1:0.##}",
                     TextUtility::GetI2(StatTerm(bonus.StatType, beginning)), bonus.Value * (isPercent ? 100 : 1));
}

// Counts the owned relics of the set that have reached the tier's level. A tier that asks for 3
// relics of level 5 stays inactive with levels 4, 5 and 7, as only two count. Empty entries and
// relics unknown to the config count for nothing.
bool IsActive(const RelicSetBonusConfig& tier, int setId) {
  const auto counts = [&](const Saved<RelicData>& relic) {
    const RelicConfig* const config = relic ? Config().GetRelicConfig(relic->Id) : nullptr;
    return config && config->RelicSetId == setId && relic->Level >= tier.Level;
  };
  return std::ranges::count_if(DataManager::GetOwnedRelics(), counts) >= tier.Count;
}

std::string TierText(const RelicSetBonusConfig& tier) {
  // A tier without a level of its own names only the number of relics.
  const std::string condition = tier.Level < 1 ? TextUtility::GetI2Format("ui_set_bonus", tier.Count)
                                               : TextUtility::GetI2Format("ui_set_level_bonus", tier.Count, tier.Level);
  // Only the first bonus is told, and there must be one; RelicSetBonusScroll checks that before it
  // calls.
  return Format("[{0}] {1}", ToUpper(condition), NamedBonus(tier.StatsBonus.front(), "ui_relic_set_bonus_"));
}

}  // namespace

// ---- RelicInfo ----

void RelicInfo::OnEnabled() {
  heard_.Add(GameEvents::OnRelicAdded, this, &RelicInfo::UpdateUI);
  heard_.Add(GameEvents::OnRelicFragmentAdded, this, &RelicInfo::UpdateUI);
  heard_.Add(GameEvents::OnRelicUpgraded, this, &RelicInfo::UpdateUI);
  // Dust belongs to no single relic, but it decides whether this one can be upgraded.
  heard_.Add(GameEvents::OnRelicDustChange, this, &RelicInfo::UpdateUI);
  UpdateUI();  // dust may have been dug meanwhile
}

void RelicInfo::UpdateUI() {
  const RelicConfig* const relic = Config().GetRelicConfig(Id());
  if (!relic) return;
  const Growth growth = Growth::OfRelic(Id());
  // Having exactly the cost is enough.
  ShowGrowth(growth, _relicIcon, RewardType::Relic, DataManager::GetRelicDustCount() >= growth.StoneCost);
  _rarityIcon->SetSprite(Config().GetRarityRelicSprite(relic->Rarity));
  _nameText->SetText(TextUtility::GetI2(relic->Name));
}

void RelicInfo::OnClickOpenInfo() { LayerManager::Instance()->ShowRelicInfoLayer(Id()); }

// ---- rows ----

void RelicElementsScroll::SetData(const IRecyclerData& row) { ShowRowOfFour(_relicInfos, row); }

void RarityPanelScroll::SetData(const IRecyclerData& row) {
  const Rarity rarity = static_cast<const RaritySimple&>(row).Rarity;
  _rarityText->SetText(TextUtility::GetI2(NameOf(rarity)));
  _rarityImage->SetSprite(Config().GetRarityTitleSprite(rarity));
  // Owned ones first, then all that the config has of this rarity, such as 3/12.
  _relicText->SetText(
      Format("{0}/{1}", DataManager::GetOwnedRelicCountByRarity(rarity), Config().GetRelicCountByRarity(rarity)));
}

void RelicSetContentScroll::SetData(const IRecyclerData& row) {
  const RelicSetConfig* const set = Config().GetRelicSetConfig(static_cast<const ContentIdRow&>(row).Id);
  _relicSetText->SetText(set ? TextUtility::GetI2(set->Name) : "");
}

void RelicSetBonusScroll::SetData(const IRecyclerData& row) {
  const RelicSetConfig* const set = Config().GetRelicSetConfig(static_cast<const SimpleIdRow&>(row).Id);
  if (!set) return;
  const std::vector<RelicSetBonusConfig>& tiers = set->RelicSetBonusConfigs;
  // Goes through the texts and not the tiers: texts without a tier are hidden, and tiers beyond
  // the last text aren't shown.
  for (size_t i = 0; i < _relicSetTextBonus.size(); ++i) {
    const bool isThere = i < tiers.size() && !tiers[i].StatsBonus.empty();
    // Set both ways, because a row that is used again may have had fewer or more tiers before.
    _relicSetTextBonus[i]->Owner().SetActive(isThere);
    // Also keeps TierText from a tier that has no bonus to name.
    if (!isThere) continue;
    _relicSetTextBonus[i]->SetText(TierText(tiers[i]));
    _relicSetTextBonus[i]->SetColor(IsActive(tiers[i], set->Id) ? _activeColor : _inactiveColor);
  }
}

void RelicLevelStatBonusUI::SetData(const LevelStatBonus& levelStatBonus, bool isUnlocked) {
  _levelText->SetText(Format("{0}", levelStatBonus.Level));
  _statBonusText->SetText(NamedBonus(levelStatBonus.StatBonus, "ui_relic_bonus_"));
  _lockImage->SetActive(!isUnlocked);
}

}  // namespace game
