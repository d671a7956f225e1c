// The kinds and rarities of equipment. Saves and downloaded configuration carry the numbers: they never change.
#pragma once
#include "engine/base/describe.h"

namespace game {

enum class EquipmentType { None = 0, Weapon = 1, Armor = 2, Accessory = 3 };
DESCRIBE_ENUM(EquipmentType, None, Weapon, Armor, Accessory)

enum class Rarity { Common = 0, Uncommon = 1, Rare = 2, Epic = 3, Legendary = 4, Prismatic = 5 };
DESCRIBE_ENUM(Rarity, Common, Uncommon, Rare, Epic, Legendary, Prismatic)

enum class WeaponType {
  None = 0,
  Sword = 1,
  Bow = 2,
  Staff = 3,
  DualBlades = 4,
  Axe = 5,
  Gun = 6,
  Hammer = 7,
  Book = 8,
  Scythe = 9,
  Gauntlet = 10,
  Javelin = 11,
  Orb = 12,
  Katana = 13,
  Shuriken = 14,
  Stick = 15,
  Lyre = 16
};
DESCRIBE_ENUM(WeaponType, None, Sword, Bow, Staff, DualBlades, Axe, Gun, Hammer, Book, Scythe, Gauntlet, Javelin, Orb,
              Katana, Shuriken, Stick, Lyre)

enum class ArmorType { Helmet = 0, Chestplate = 1, Leggings = 2, Boots = 3, Gloves = 4, Shield = 5 };
DESCRIBE_ENUM(ArmorType, Helmet, Chestplate, Leggings, Boots, Gloves, Shield)

// How likely a rarity is: a weight among the rates of its list.
struct RarityRate {
  static constexpr bool IsPlainValue = true;
  game::Rarity Rarity{};
  float Rate = 0;
  DESCRIBE(RarityRate, Rarity, Rate)
};

}  // namespace game
