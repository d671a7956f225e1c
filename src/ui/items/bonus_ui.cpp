/*
 * Fills one line with a stat's icon, translated name and ready-made value text, then switches it
 * on.
 */
#include "ui/items/bonus_ui.h"

#include "config/config_holder.h"
#include "engine/base/register.h"
#include "ui/items/equipment_stat_bonus_formatter.h"
#include "ui/text_utility.h"

COMPONENT(game::BonusUI)

namespace game {

void BonusUI::Show(StatType stat, std::string_view value) {
  const Ref<Sprite> icon = Config().GetStatIcon(stat);
  // Without an icon for the stat the image keeps its sprite.
  if (StatImage && icon) StatImage->SetSprite(icon);
  if (StatNameText) StatNameText->SetText(TextUtility::GetI2(EquipmentStatBonusFormatter::GetStatName(stat)));
  if (StatValueText) StatValueText->SetText(value);
  Owner().SetActive(true);
}

}  // namespace game
