/*
 * Resolves an item to its id, type and rarity, then draws its icon, rarity frame and badge. Show
 * asks EquipmentDisplayData first, Draw sets the two pictures, and the badge view finds its own
 * sprites from the same id.
 */
#include "ui/items/equipment_picture.h"

#include "config/config_holder.h"
#include "config/records/equipment.h"
#include "engine/base/register.h"
#include "save/records/equipment.h"

COMPONENT(game::EquipmentPicture)

namespace game {

std::optional<EquipmentDisplayData> EquipmentDisplayData::Of(EquipmentType type, int equipmentId) {
  if (type == EquipmentType::Weapon) {
    if (const WeaponConfig* weapon = Config().GetWeaponConfig(equipmentId)) return {{weapon->Id, type, weapon->Rarity}};
  } else if (type == EquipmentType::Armor) {
    if (const ArmorConfig* armor = Config().GetArmorConfig(equipmentId)) return {{armor->Id, type, armor->Rarity}};
  }
  // Unknown ids end here, and so does any type other than weapon and armour.
  return {};
}
std::optional<EquipmentDisplayData> EquipmentDisplayData::Of(const OwnedEquipmentData& item) {
  return Of(item.EquipmentType, item.EquipmentId);
}

void EquipmentPicture::Draw(const Ref<Sprite>& photo, const Ref<Sprite>& frame) {
  if (icon) {
    icon->SetSprite(photo);
    // Without a photo the icon is disabled, while the frame stays and falls back to emptyFrame.
    icon->SetEnabled(static_cast<bool>(photo));
  }
  if (quality) quality->SetSprite(frame ? frame : emptyFrame);  // it takes the cell's touches, too
}

bool EquipmentPicture::Show(EquipmentType type, int equipmentId) {
  const auto item = EquipmentDisplayData::Of(type, equipmentId);
  // The comma clears the cell first, then returns false.
  if (!item) return Clear(), false;
  Draw(Config().GetEquipmentIcon(type, item->Id), Config().GetRaritySprite(item->Rarity));
  // A known item may lack a badge; the badge view then hides itself and Show still returns true.
  if (badgeView) badgeView->Show(type, item->Id);
  return true;
}
bool EquipmentPicture::Show(const OwnedEquipmentData& item) { return Show(item.EquipmentType, item.EquipmentId); }

void EquipmentPicture::HideBadge() {
  if (badgeView) badgeView->Clear();
}
void EquipmentPicture::Clear() {
  Draw({}, {});
  HideBadge();
}

}  // namespace game
