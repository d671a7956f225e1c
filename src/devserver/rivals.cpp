#include "devserver/rivals.h"

#include <algorithm>

#include "config/config_holder.h"
#include "config/records/equipment.h"
#include "engine/base/format.h"
#include "save/equipment_instance_factory.h"
#include "save/local_database_manager.h"
#include "save/player_json.h"

namespace game {
namespace {

constexpr std::string_view Names[] = {
    "Wrenlight", "MossyOtter", "Tarnholt",   "Saffra",      "OldKettle", "Brindlewick", "Nightjar",    "Ferrowen",
    "PipAndCo",  "Thornmarsh", "Lumi_Lu",    "Quillon",     "EmberVole", "Ashdapple",   "Rookhaven",   "Sunniva",
    "GreyHeron", "Tidewick",   "Marrowmere", "BellsAndFog", "Oakhanna",  "Vesperine",   "Hollowfinch", "Dawnrider"};
constexpr int HighestFloor = 80, CharacterCount = 6, WeaponSlots = 4;

// `progress` is 0 for who has just begun, 1 for the strongest.
void Arm(PlayerData& rival, float progress) {
  const std::vector<WeaponConfig>& weapons = Config().GetWeaponConfigs();
  if (weapons.empty()) return;
  const auto best = static_cast<size_t>(progress * static_cast<float>(weapons.size() - 1));
  rival.OwnedWeapons = Empty, rival.SlotEquipments = Empty;
  for (int slot = 1; slot <= 1 + static_cast<int>(progress * (WeaponSlots - 1)); ++slot) {
    const size_t choice = best - std::min(best, static_cast<size_t>(slot - 1) * 5);
    rival.OwnedWeapons.push_back(EquipmentInstanceFactory::CreateWeapon(weapons[choice].Id));
    const OwnedWeapon& weapon = *rival.OwnedWeapons.back();
    rival.SlotEquipments.push_back(SlotEquipment{weapon.InstanceID, weapon.EquipmentId, slot, 1});
  }
}

void Train(PlayerData& rival, float progress) {
  for (const auto& stat : rival.PlayerStats)
    if (stat->StatType == StatType::MaxHealth || stat->StatType == StatType::Attack) stat->Value *= 1 + 9 * progress;
}

}  // namespace

std::map<std::string, std::string> MakeRivals() {
  std::map<std::string, std::string> rivals;
  for (size_t i = 0; i < std::size(Names); ++i) {
    const float progress = static_cast<float>(i) / static_cast<float>(std::size(Names) - 1);
    const Saved<PlayerData> rival = LocalDatabaseManager::CreateNewAcc();
    if (!rival) return {};
    rival->DeviceId = rival->AccountId = Format("rival-{0}", i + 1);
    rival->NickName = std::string(Names[i]);
    rival->SelectedCharacterId = static_cast<int>(i) % CharacterCount;
    rival->TowerModeData->CurrentFloor = 1 + static_cast<int>(progress * (HighestFloor - 1));
    rival->BossRaidData = BossRaidData{.BestSingleMatchDamage = 2000 + 250'000 * progress * progress};
    rival->ArenaSaveData->ArenaPoint = 900 + static_cast<int>(progress * 600);
    Arm(*rival, progress), Train(*rival, progress);
    rivals[rival->DeviceId] = ToJson(*rival);
  }
  return rivals;
}

}  // namespace game
