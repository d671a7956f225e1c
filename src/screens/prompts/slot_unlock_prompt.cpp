#include "screens/prompts/slot_unlock_prompt.h"

#include <algorithm>

#include "config/assets/slot_assets.h"
#include "config/config_holder.h"
#include "config/equipment_slot_catalog.h"
#include "engine/base/register.h"

COMPONENT(game::InventorySlotUnlockPromptView)

namespace game {

Ref<Sprite> InventorySlotUnlockPromptView::TryResolveIcon(int slotId) const {
  if (EquipmentSlotCatalog::IsWeaponSlot(slotId)) return weaponIcon;
  const InventorySlotConfigSO* const rules = Config().InventorySlotConfigSO.Get();
  if (!rules) return {};
  const auto& rows = rules->GetArmorSlotConfigs();
  const auto row = std::ranges::find(rows, slotId, &ArmorSlotConfigData::SlotId);
  if (row == rows.end()) return {};
  if (!row->HasArmorTypeRestriction || row->AllowedArmorType == ArmorType::Chestplate) return chestplateIcon;
  return row->AllowedArmorType == ArmorType::Helmet ? helmetIcon : nullptr;
}

Task<> InventorySlotUnlockPromptView::ShowAndAnimateAsync(int slotId, CancelToken cancellation) {
  const Ref<Sprite> icon = TryResolveIcon(slotId);
  if (!icon) co_return;
  iconImage->SetSprite(icon);
  rootObject->SetActive(true);
  co_await itemRewardAnimator->PlayRewardAnimationAsync(cancellation);
  HidePrompt();
}

}  // namespace game
