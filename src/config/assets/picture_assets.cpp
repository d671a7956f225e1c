#include "config/assets/picture_assets.h"

#include <algorithm>

namespace game {
namespace {

// Adds a row without a picture for every value of the enumeration that has none, and sorts all rows by it.
template <class Row, class Value>
void SyncRows(std::vector<Row>& rows, Value Row::*key, auto isWanted) {
  for (const auto& [name, value] : EnumNames(Value{}))
    if (isWanted(value) && !std::ranges::count(rows, value, key)) rows.emplace_back().*key = value;
  std::ranges::stable_sort(rows, {}, key);
}
constexpr auto Every = [](auto) { return true; };

}  // namespace

void RaritySO::SyncEnumValues() { SyncRows(raritySprites, &RaritySpriteData::Rarity, Every); }

void EquipmentBadgeConfigSO::SyncEnumValues() {
  SyncRows(rarityBadgeSprites, &RarityBadgeSpriteData::Rarity, Every);
  SyncRows(damageTypeBadgeSprites, &DamageTypeBadgeSpriteData::DamageType,
           [](DamageType type) { return type != DamageType::None; });
}

void EquipmentBadgeConfigSO::SyncArmorTypeEntries() {
  SyncRows(armorTypeBadgeSprites, &ArmorTypeBadgeSpriteData::ArmorType, Every);
}

}  // namespace game
