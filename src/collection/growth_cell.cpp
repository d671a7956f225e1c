/*
 * Fills the cells in the lists of pets and relics, and the rows that tell what a level brings.
 * SetData keeps the id and then calls UpdateUI of the derived class, which can pass a Growth on to
 * ShowGrowth.
 */
#include "collection/growth_cell.h"

#include "config/assets/picture_assets.h"
#include "config/config_holder.h"
#include "engine/base/register.h"
#include "engine/text/local_format.h"
#include "ui/items/equipment_stat_bonus_formatter.h"
#include "ui/text_utility.h"

COMPONENT(game::LevelStatBonusUI)

namespace game {

void GrowthCell::OnCreated() {
  if (_btnOpenInfo) _btnOpenInfo->onClick.Add(this, &GrowthCell::OnClicked);
}

void GrowthCell::OnClicked() {
  // The id is 0 until SetData has been called, and a touch does nothing until then.
  if (id_ > 0) OnClickOpenInfo();
}

void GrowthCell::SetData(int id) {
  id_ = id;
  UpdateUI();
}

void GrowthCell::ShowGrowth(const Growth& growth, const Ref<Image>& icon, RewardType kind, bool canRise) {
  const auto& pictures = Config().RewardItemSO;
  // The picture is looked up by id_, so that has to be set first. If none is found, the icon keeps
  // the sprite it had.
  if (const auto picture = pictures ? pictures->GetIcon(kind, id_) : nullptr) icon->SetSprite(picture);
  icon->SetColor(growth.IsOwned ? Color() : unknownColor);
  _level->SetText(Format("Lv.{0}", growth.Level));
  _level->Owner().SetActive(growth.IsOwned);
  // IsAtTop has to be asked too: with a cost of -1 at the top, HasFragments is true even for 0
  // fragments.
  _upgradeIcon->SetActive(growth.IsOwned && !growth.IsAtTop && growth.HasFragments() && canRise);
}

void LevelStatBonusUI::SetData(const IRecyclerData& row) {
  // The cast is unchecked, so the list must hold rows of this type.
  const auto& bonus = static_cast<const PetLevelBonusRow&>(row);
  SetData(bonus.LevelStatBonus, bonus.IsUnlocked);
}

void LevelStatBonusUI::SetData(const LevelStatBonus& levelStatBonus, bool isUnlocked) {
  const EquipmentStatBonus& bonus = levelStatBonus.StatBonus;
  const bool isPercent = bonus.ModifierType == StatModifierType::PercentAdd;
  _levelText->SetText(Format("{0}", levelStatBonus.Level));
  _statBonusText->SetText(FormatLocal(isPercent ? "{0:0.##}% {1}" : "{0:0.##} {1}", bonus.Value * (isPercent ? 100 : 1),
                                      TextUtility::GetI2(EquipmentStatBonusFormatter::GetStatName(bonus.StatType))));
  _lockImage->SetActive(!isUnlocked);
}

}  // namespace game
