/*
 * Passes equipment and upgrade stones to the player's data on a click, either the single ids set
 * on the component or whole lines of them. The methods share no state beyond those settings and
 * can be called in any order.
 */
#include "devtools/yards/fake_equipment_action.h"

#include "engine/base/register.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "playerdata/wallet/data_manager_currencies.h"

COMPONENT(game::FakeEquipmentAction)

namespace game {

// Identifiers are made of a kind, a line and a rarity: 111 to 116, 211 to 216 ... 411 to 416.
template <class Give>
static void ForAllOfLine(int line, Give give) {
  for (int kind = 1; kind <= 4; ++kind)
    for (int rarity = 1; rarity <= 6; ++rarity) give(kind * 100 + line * 10 + rarity);
}

void FakeEquipmentAction::EarnEquipmentClick() {
  if (weaponID > 0) DataManager::OnOwnWeapon(weaponID);
}
void FakeEquipmentAction::EarnArmor() {
  if (armorID > 0) DataManager::OnOwnArmor(armorID);
}
void FakeEquipmentAction::EarnUpgradeStone() {
  if (UpgradeStone > 0) DataManager::OnOwnUpgradeStone(0, UpgradeStone);
}

void FakeEquipmentAction::EarnAllWeapon() {
  ForAllOfLine(1, [](int id) { DataManager::OnOwnWeapon(id); });
}
void FakeEquipmentAction::EarnAllArmor() {
  // Armor has two lines, so 48 pieces are given: 111 to 116, 121 to 126 and so on up to 426.
  for (const int line : {1, 2}) ForAllOfLine(line, [](int id) { DataManager::OnOwnArmor(id); });
}

}  // namespace game
