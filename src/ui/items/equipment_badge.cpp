/*
 * Looks up the rarity and type sprites of a weapon or armour and puts them on its badge. The
 * resolver turns type and id into two sprites, and the view's Show accepts them only as a pair: if
 * either is missing, it clears both.
 */
#include "ui/items/equipment_badge.h"

#include "config/config_holder.h"
#include "config/records/equipment.h"
#include "engine/base/register.h"
#include "save/records/equipment.h"

COMPONENT(game::EquipmentBadgeView)

namespace game {

bool EquipmentBadgeResolver::TryResolve(EquipmentType type, int equipmentId, Ref<Sprite>& raritySprite,
                                        Ref<Sprite>& typeSprite) {
  // Sprites that the caller still holds from an earlier item must not pass for this one's.
  raritySprite = {}, typeSprite = {};
  const ConfigHolder& config = Config();
  if (type == EquipmentType::Weapon) {
    if (const WeaponConfig* weapon = config.GetWeaponConfig(equipmentId)) {
      raritySprite = config.GetEquipmentBadgeRaritySprite(weapon->Rarity);
      typeSprite = config.GetDamageTypeBadgeSprite(weapon->DamageType);
    }
  } else if (type == EquipmentType::Armor) {
    if (const ArmorConfig* armor = config.GetArmorConfig(equipmentId)) {
      raritySprite = config.GetEquipmentBadgeRaritySprite(armor->Rarity);
      // An armour's second sign follows the stat of its defence bonus, where a weapon's follows
      // its damage type.
      typeSprite = config.GetArmorTypeBadgeSprite(armor->DefenseBonus.StatType);
    }
  }
  // One sprite may be set even when this is false, so go by the result and not by the outputs.
  return raritySprite && typeSprite;
}
bool EquipmentBadgeResolver::TryResolve(const OwnedEquipmentData& item, Ref<Sprite>& raritySprite,
                                        Ref<Sprite>& typeSprite) {
  return TryResolve(item.EquipmentType, item.EquipmentId, raritySprite, typeSprite);
}

static void ShowOn(const Ref<Image>& image, const Ref<Sprite>& sprite) {
  if (!image) return;
  image->SetSprite(sprite);
  image->SetEnabled(static_cast<bool>(sprite));
}

void EquipmentBadgeView::SetBadge(const Ref<Sprite>& raritySprite, const Ref<Sprite>& typeSprite) {
  // Without a root object each image is still switched by its own sprite below.
  if (rootObject) rootObject->SetActive(raritySprite && typeSprite);
  ShowOn(rarityImage, raritySprite);
  ShowOn(typeImage, typeSprite);
}

void EquipmentBadgeView::Show(EquipmentType type, int equipmentId) {
  Ref<Sprite> raritySprite, typeSprite;
  if (EquipmentBadgeResolver::TryResolve(type, equipmentId, raritySprite, typeSprite))
    SetBadge(raritySprite, typeSprite);
  else
    Clear();
}

}  // namespace game
