#include "devserver/rivals.h"

#include <algorithm>
#include <cmath>

#include "combat/hits/combat_shared_attributes.h"
#include "combat/hits/damage_calculator.h"
#include "config/assets/slot_assets.h"
#include "config/characters.h"
#include "config/config_holder.h"
#include "config/records/equipment.h"
#include "config/records/pets.h"
#include "config/records/relics.h"
#include "engine/base/format.h"
#include "save/equipment_instance_factory.h"
#include "save/local_database_manager.h"
#include "save/player_json.h"

namespace game {
namespace {

constexpr std::string_view Names[] = {
    "Wrenlight",   "MossyOtter",  "Tarnholt",     "Saffra",      "OldKettle",   "Brindlewick", "Nightjar",
    "Ferrowen",    "PipAndCo",    "Thornmarsh",   "Lumi_Lu",     "Quillon",     "EmberVole",   "Ashdapple",
    "Rookhaven",   "Sunniva",     "GreyHeron",    "Tidewick",    "Marrowmere",  "BellsAndFog", "Oakhanna",
    "Vesperine",   "Hollowfinch", "Dawnrider",    "Juniper7",    "SaltyMarten", "Kestrelle",   "Fennimore",
    "TinyAnvil",   "Corrowyn",    "Mothlamp",     "Bramblejack", "Isolde_K",    "Wickerman",   "Larkspur",
    "StoneSoup",   "Perrywinkle", "Duskwater",    "HazelAndHob", "Torvinne",    "Nettlecap",   "Old_Osric",
    "Silverbirch", "Quickthorn",  "MarshWisp",    "Elowen",      "Grimbald",    "TeaAtSix",    "Foxglove99",
    "Haldane",     "Windrush",    "Copperkettle", "Yarrowind",   "BadgerKing",  "Stormpetrel", "Ravenna",
    "Ironmoss",    "Sableheart",  "Frostwyrm",    "TheLastLamp"};

constexpr int LowestPoints = 800, HighestPoints = 2500;
constexpr int StepsInTheTower = 100;
constexpr float MostDamage = 4e8f;  // in one match against the boss of a season

// How far somebody of these points has come: each land doubles it, and so do 150 points. All that a hero has grows with
// it, as docs/balance.md tells. Who has 1000 is as strong as those who fight on the third map. It is steep: whoever
// outgrows his rivals finds others a few victories later, and a month of play is worth some 400 points. Nobody has played
// for longer than a year.
float ProgressAt(int points) { return std::min(4 * std::exp2(static_cast<float>(points - 1000) / 150), 200.0f); }

// Each strikes best in one way, and is hardest to hurt in another: so it matters whom one chooses.
struct Likes {
  DamageType Blow, Armor;
  explicit Likes(int number) : Blow(Kind(number)), Armor(Kind(number / Kinds + number + 1)) {}
  bool IsBlow(StatType stat) const { return stat == DamageCalculator::GetStatDamageType(Blow); }
  bool IsArmor(StatType stat) const { return stat == CombatSharedAttributes::GetDefenseStat(Armor); }

 private:
  static constexpr int Kinds = 4;
  static DamageType Kind(int number) { return static_cast<DamageType>(1 + number % Kinds); }
};

float GrowthOf(StatType stat, float progress, const Likes& likes) {
  const float growth = progress * progress;
  switch (stat) {
    case StatType::MaxHealth: return 3 * growth;
    case StatType::StrikeAttack:
    case StatType::PierceAttack:
    case StatType::SlashAttack:
    case StatType::MagicAttack: return growth * (likes.IsBlow(stat) ? 1.15f : 0.9f);
    case StatType::StrikeDefense:
    case StatType::PierceDefense:
    case StatType::SlashDefense:
    case StatType::MagicDefense: return 0.75f * growth * (likes.IsArmor(stat) ? 1.6f : 0.8f);
    default: return 1;
  }
}

// One of those of a rarity, another for each number.
template <class Item>
const Item* Choose(const std::vector<Item>& items, int rarity, int number, auto mayBe) {
  std::vector<const Item*> choice;
  for (const Item& item : items)
    if (item.Rarity == static_cast<Rarity>(std::min(rarity, 5)) && mayBe(item)) choice.push_back(&item);
  return choice.empty() ? nullptr : choice[static_cast<size_t>(number) % choice.size()];
}

void Arm(PlayerData& rival, float progress, int number, const Likes& likes) {
  const auto& slots = Config().InventorySlotConfigSO;
  const int level = 1 + static_cast<int>(18.5f * std::log2(progress));
  const int rarity = progress < 8 ? 2 : progress < 16 ? 3 : 4;  // of most things; what he holds is better
  rival.SlotEquipments = Empty;
  const auto wear = [&](int slotId, const auto* item) {
    if (item)
      rival.SlotEquipments.push_back(
          SlotEquipment{EquipmentInstanceFactory::CreateInstanceId(), item->Id, slotId, level});
  };
  for (const WeaponSlotConfigData& slot : slots->GetWeaponSlotConfigs()) {
    if (!slots->IsSlotUnlocked(&slot, &rival)) continue;
    const bool isHeld = rival.SlotEquipments.empty();
    const auto choose = [&](auto mayBe) {
      return Choose(Config().GetWeaponConfigs(), rarity + isHeld, 5 * number + 3 * slot.SlotId, mayBe);
    };
    const WeaponConfig* const favourite =
        isHeld ? choose([&](const WeaponConfig& weapon) { return weapon.DamageType == likes.Blow; }) : nullptr;
    wear(slot.SlotId, favourite ? favourite : choose([](const WeaponConfig&) { return true; }));
  }
  for (const ArmorSlotConfigData& slot : slots->GetArmorSlotConfigs()) {
    const auto fits = [&](const ArmorConfig& armor) {
      return (!slot.HasArmorTypeRestriction || armor.ArmorType == slot.AllowedArmorType) &&
             likes.IsArmor(armor.DefenseBonus.StatType);
    };
    if (slots->IsSlotUnlocked(&slot, &rival))
      wear(slot.SlotId, Choose(Config().GetArmorConfigs(), rarity, number, fits));
  }
}

void GiveCompany(PlayerData& rival, float progress, int number) {
  constexpr int Pets = 3;
  constexpr float RelicsEachDoubling = 1.5f;
  const int rarity = progress < 8 ? 0 : progress < 16 ? 1 : progress < 64 ? 2 : 3;
  rival.PetSaveData->PetSlots = Empty;
  for (int slot = 1; slot <= Pets; ++slot)
    if (const PetConfig* const pet =
            Choose(Config().GetAllPetConfigs(), rarity, number + slot, [](const PetConfig&) { return true; }))
      rival.PetSaveData->PetSlots.push_back(PetSlotData{.SlotID = slot, .PetID = pet->Id});

  const auto relics = static_cast<size_t>(RelicsEachDoubling * std::log2(progress));
  rival.RelicSaveData->RelicDatas = Empty;
  for (int each = 0; each <= rarity + 1; ++each)
    for (const RelicConfig* const relic : Config().GetRelicConfigsByRarity(static_cast<Rarity>(each)))
      if ((relic->Id + number) % 2 == 0 && rival.RelicSaveData->RelicDatas.size() < relics)
        rival.RelicSaveData->RelicDatas.push_back(RelicData{.Id = relic->Id, .Level = 1});
}

Saved<PlayerData> MakeRival(int number, float place) {  // 0 is the lowest, 1 the highest
  constexpr int LandOfTheArena = 3;
  const Saved<PlayerData> rival = LocalDatabaseManager::CreateNewAcc();
  const int points = LowestPoints + static_cast<int>(place * (HighestPoints - LowestPoints));
  const float progress = ProgressAt(points);
  rival->DeviceId = rival->AccountId = Format("rival-{0}", number + 1);
  rival->NickName = std::string(Names[number]);
  rival->SelectedCharacterId = number % CountCharacters();
  rival->MapStage = progress < 8 ? LandOfTheArena : LandOfTheArena + 1;
  rival->TowerModeData->CurrentFloor = 1 + static_cast<int>(place * (StepsInTheTower - 1));
  rival->BossRaidData = BossRaidData{.BestSingleMatchDamage = MostDamage * (0.01f + place * place)};
  rival->ArenaSaveData->ArenaPoint = points;
  const Likes likes(number);
  for (const auto& stat : rival->PlayerStats) stat->Value *= GrowthOf(stat->StatType, progress, likes);
  Arm(*rival, progress, number, likes);
  GiveCompany(*rival, progress, number);
  return rival;
}

}  // namespace

std::map<std::string, std::string> MakeRivals() {
  std::map<std::string, std::string> rivals;
  constexpr int Count = std::size(Names);
  for (int number = 0; number < Count; ++number) {
    const auto rival = MakeRival(number, static_cast<float>(number) / (Count - 1));
    rivals[rival->DeviceId] = ToJson(*rival);
  }
  return rivals;
}

}  // namespace game
