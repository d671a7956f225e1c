#include "ui/items/equipment_picture.h"

#include "config/config_holder.h"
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
  return {};
}
std::optional<EquipmentDisplayData> EquipmentDisplayData::Of(const OwnedEquipmentData& item) {
  return Of(item.EquipmentType, item.EquipmentId);
}

static void ShowOn(const Ref<Image>& image, const Ref<Sprite>& sprite) {
  if (!image) return;
  image->SetSprite(sprite);
  image->SetEnabled(static_cast<bool>(sprite));
}

bool EquipmentPicture::Show(EquipmentType type, int equipmentId) {
  const auto item = EquipmentDisplayData::Of(type, equipmentId);
  if (!item) return Clear(), false;
  ShowOn(icon, Config().GetEquipmentIcon(type, item->Id));
  ShowOn(quality, Config().GetRaritySprite(item->Rarity));
  if (badgeView) badgeView->Show(type, item->Id);
  return true;
}
bool EquipmentPicture::Show(const OwnedEquipmentData& item) { return Show(item.EquipmentType, item.EquipmentId); }

void EquipmentPicture::Clear() {
  ShowOn(icon, {});
  ShowOn(quality, emptyFrame);
  if (badgeView) badgeView->Clear();
}

}  // namespace game
