/*
 * Builds the copy of a player's record that others get to see. It starts from a fresh record and
 * fills in chosen fields only, so whatever isn't named here keeps its default. The lists go
 * through one filter, which drops holes and repeated keys, caps the length and limits each entry.
 * Entries are copied before they are limited, so the player's own record stays as it was.
 */
#include "save/seen_by_others.h"

#include <algorithm>
#include <set>

#include "config/characters.h"
#include "engine/text/readable.h"
#include "save/records/player_data.h"

namespace game {
namespace {

constexpr size_t MostOfAKind = 200;
// Nobody comes near them, and with them the numbers of a fight stay finite.
constexpr int HighestLevel = 500;
constexpr float HighestStat = 1e9f;
constexpr int LastPetSlot = 3;

// Each thing once, as the game finds them by their number.
template <class Record, class Key>
SavedList<Saved<Record>> Each(const SavedList<Saved<Record>>& records, Key Record::*key, auto limit) {
  SavedList<Saved<Record>> seen = Empty;
  std::set<Key> known;
  for (const Saved<Record>& record : records) {
    // Counts what was kept: holes and repeats don't use up the room.
    if (seen.size() == MostOfAKind) break;
    // The first entry with a key wins: of two with SlotID 2 the later is dropped, whatever its
    // level. The test for a hole must come first, since the key is read through the pointer.
    if (!record || !known.insert((*record).*key).second) continue;
    seen.push_back(Record(*record));
    limit(*seen.back());
  }
  return seen;
}

constexpr auto LimitLevel = [](auto& record) { record.Level = std::clamp(record.Level, 0, HighestLevel); };
// Written so that NaN fails the comparison and becomes 0, as negative values do; infinity becomes
// HighestStat.
void LimitStat(PlayerStat& stat) { stat.Value = stat.Value > 0 ? std::min(stat.Value, HighestStat) : 0; }

PetSaveData PetsOf(const PetSaveData& pets) {
  PetSaveData seen{.PetSlots = Each(pets.PetSlots, &PetSlotData::SlotID, [](PetSlotData&) {}),
                   .OwnPets = Each(pets.OwnPets, &PetData::PetID, LimitLevel)};
  // Runs after Each, which has removed the holes, so a slot can be read without a check.
  std::erase_if(seen.PetSlots, [](const auto& slot) { return slot->SlotID < 1 || slot->SlotID > LastPetSlot; });
  return seen;
}

}  // namespace

std::string NameForOthers(std::string_view name) { return engine::ReadableName(name, 24); }

PlayerData SeenByOthers(const PlayerData& player) {
  // Without any characters the upper bound for SelectedCharacterId would be -1, below the lower
  // one, which std::clamp doesn't allow; the inner max keeps it at 0.
  PlayerData seen{.DeviceId = player.DeviceId,
                  .NickName = NameForOthers(player.NickName),
                  .MapStage = player.MapStage,
                  .SlotEquipments = Each(player.SlotEquipments, &SlotEquipment::SlotID, LimitLevel),
                  .PlayerStats = Each(player.PlayerStats, &PlayerStat::StatType, &LimitStat),
                  .SelectedCharacterId = std::clamp(player.SelectedCharacterId, 0, std::max(CountCharacters() - 1, 0)),
                  .UpdatedAt = player.UpdatedAt};
  if (player.PetSaveData) seen.PetSaveData = PetsOf(*player.PetSaveData);
  if (player.RelicSaveData)
    seen.RelicSaveData =
        RelicSaveData{.RelicDatas = Each(player.RelicSaveData->RelicDatas, &RelicData::Id, LimitLevel)};
  return seen;
}

}  // namespace game
