/*
 * Finds the slot where an item would do the most good and shows it against what is worn there.
 * BestPlace::Find ranks the open slots, and its result is what Show expects. Both measure with
 * Strength, at the level of the slot and not of the item. Tell writes each pair of numbers and
 * colours the second by how it compares.
 */
#include "screens/inventory/equipment_comparison.h"

#include <algorithm>

#include "combat/hits/damage_calculator.h"
#include "config/config_holder.h"
#include "engine/base/register.h"
#include "engine/text/local_format.h"
#include "playerdata/equipment/data_manager_slots.h"
#include "save/records/equipment.h"

COMPONENT(game::EquipmentComparison)

namespace game {

namespace {

// Amount and speed stay apart for display, and Total multiplies them for ranking: 100 damage at
// speed 1.5 counts as 150. The speed of 1 leaves an armour's defence as it is.
struct Strength {
  float Amount = 0;       // of damage, or of defence
  float AttackSpeed = 1;  // of armour: 1
  Ref<Sprite> Sign;

  static Strength Of(const OwnedEquipmentData& item, int slotLevel) {
    // What is not armour is looked up as a weapon. An unknown id gives the default strength, with
    // a total of 0.
    if (item.EquipmentType == EquipmentType::Armor) {
      const ArmorConfig* const armor = Config().GetArmorConfig(item.EquipmentId);
      if (!armor) return {};
      return {DamageCalculator::GetArmorDefense(*armor, slotLevel), 1,
              Config().GetStatIcon(armor->DefenseBonus.StatType)};
    }
    const WeaponConfig* const weapon = Config().GetWeaponConfig(item.EquipmentId);
    if (!weapon) return {};
    return {DamageCalculator::GetWeaponDamage(*weapon, slotLevel), weapon->WeaponStat.AttackSpeed,
            Config().GetStatIconByWeaponType(weapon->DamageType)};
  }
  float Total() const { return Amount * AttackSpeed; }
};

}  // namespace

std::optional<BestPlace> BestPlace::Find(const OwnedEquipmentData& item) {
  using Rank = std::pair<int, float>;
  std::optional<BestPlace> best;
  Rank highest;
  for (const int slotId : DataManager::OpenSlotsFor(item)) {
    const auto slot = DataManager::FindSlot(slotId);
    BestPlace place{slotId, slot ? std::max(slot->Level, 1) : 1,
                    slot ? DataManager::GetOwnedEquipment(slot->EquipmentInsId) : nullptr};
    const float gain =
        Strength::Of(item, place.Level).Total() - (place.Worn ? Strength::Of(*place.Worn, place.Level).Total() : 0);
    // The group decides first, then the gain: 2 beats what is worn, 1 is a free slot, 0 is no
    // better. So a gain of 5 over a worn item wins against a free slot with 300, and within group
    // 0 a loss of 2 wins against a loss of 10.
    const Rank rank{!place.Worn ? 1 : gain > 0 ? 2 : 0, gain};
    // Equal ranks don't replace each other, so the slot that was listed first stays.
    if (!best || rank > highest) highest = rank, best = std::move(place);
  }
  return best;
}

void EquipmentComparison::Show(const OwnedEquipmentData& item, const BestPlace& place) {
  const Strength before = place.Worn ? Strength::Of(*place.Worn, place.Level) : Strength();
  const Strength after = Strength::Of(item, place.Level);
  if (place.Worn)
    worn->Show(*place.Worn);
  else
    worn->Clear();
  slotLevel->SetText(Format("Lv.{0}", place.Level));
  damageTypeImage->SetSprite(after.Sign);
  // Cut to whole numbers before they are compared: 12.2 and 12.9 both read 12 and get the colour
  // for alike.
  Tell(damage, std::trunc(before.Amount), std::trunc(after.Amount), "{0:N0}");
  Tell(attackSpeed, before.AttackSpeed, after.AttackSpeed, "{0:0.##}");
  // Hidden for a free slot, where the speed before is just the default of 1 and belongs to no
  // weapon.
  attackSpeed.row->SetActive(place.Worn && item.EquipmentType == EquipmentType::Weapon);
}

void EquipmentComparison::Tell(const Change& change, float before, float after, std::string_view format) const {
  change.before->SetText(FormatLocal(format, before));
  change.after->SetText(FormatLocal(format, after));
  change.after->SetColor(after > before ? better : after < before ? worse : alike);
}

}  // namespace game
