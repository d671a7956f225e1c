// What the account tool gives, and the numbers that it sets.
#include <algorithm>

#include "combat/stats/character_stats.h"
#include "config/config_holder.h"
#include "config/records/equipment.h"
#include "config/records/pets.h"
#include "config/records/relics.h"
#include "core/game_events.h"
#include "devtools/account/runtime_account_tool.h"
#include "devtools/account/typed_number.h"
#include "engine/base/numbers.h"
#include "player/player_instance.h"
#include "playerdata/collection/data_manager_pets.h"
#include "playerdata/data_manager.h"
#include "playerdata/data_manager_teleports.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "playerdata/wallet/data_manager_currencies.h"
#include "playerdata/wallet/data_manager_rewards.h"
#include "playerdata/wallet/data_manager_tickets.h"
#include "save/records/player_data.h"

namespace game {
namespace {

// Null until there is a ConfigHolder. Config() is asked only after this check, so that the tool
// can report a missing configuration.
const ConfigHolder* Configuration() { return ConfigHolder::HasInstance() ? &Config() : nullptr; }

// Also null when the configuration has no relic system; GiveAll() reports both cases alike.
const std::vector<RelicConfig>* AllRelics() {
  const RelicSystemConfig* const relics = Configuration() ? Config().GetRelicSystemConfig() : nullptr;
  return relics ? &relics->RelicConfigs : nullptr;
}

// Makes an empty record at gacha level 1 and leaves an existing one as it is. It reads through
// DataManager::PlayerData, so ValidateRuntime() has to come first, as it does in each caller here.
void EnsureRelicRecord() {
  if (!DataManager::PlayerData->RelicSaveData)
    DataManager::PlayerData->RelicSaveData =
        RelicSaveData{.RelicDatas = Empty, .MinigameData = MinigameData{}, .GachaLevel = 1};
}

}  // namespace

// ---- items ----

template <class List, class Give>
void RuntimeAccountTool::GiveAll(const List* list, std::string_view name, std::string_view source, Give give) {
  // Null stands for a missing configuration or section, and an empty list is reported in the same
  // way.
  if (!list || list->empty()) return Fail("ConfigHolder or {0} is missing.", source);
  int given = 0;
  // Entries whose Id is 0 or less are passed over and not counted: Ids 0, 3 and 7 make two gifts.
  // The number told is that of the calls to give, whether or not the player had the item before.
  for (const auto& item : *list)
    if (item.Id > 0) give(item.Id), ++given;
  Tell("Da them {0} {1} vao inventory.", given, name);
}

void RuntimeAccountTool::AddAllWeapons() {
  if (!ValidateRuntime()) return;
  const auto* const all = Configuration() ? &Config().GetWeaponConfigs() : nullptr;
  GiveAll(all, "weapon", "WeaponConfigs", [](int id) { DataManager::OnOwnWeapon(id); });
}
void RuntimeAccountTool::AddAllArmors() {
  if (!ValidateRuntime()) return;
  const auto* const all = Configuration() ? &Config().GetArmorConfigs() : nullptr;
  GiveAll(all, "armor", "ArmorConfigs", [](int id) { DataManager::OnOwnArmor(id); });
}
void RuntimeAccountTool::AddAllPets() {
  if (!ValidateRuntime()) return;
  const auto* const all = Configuration() ? &Config().GetAllPetConfigs() : nullptr;
  GiveAll(all, "pet", "PetConfigs", [](int id) { DataManager::AddPet(id); });
}
void RuntimeAccountTool::AddAllRelics() {
  if (!ValidateRuntime()) return;
  EnsureRelicRecord();
  GiveAll(AllRelics(), "relic", "RelicConfigs", [](int id) { DataManager::AddRelic(id); });
}

// Runs the action at once with the number in the field, or reports that there is none. It checks
// no range, so an action that needs one must check for itself.
void RuntimeAccountTool::WithNumber(const Ref<InputField>& field, std::string_view name,
                                    const std::function<void(int)>& action) {
  if (const std::optional<int> number = Typed::Whole(field)) return action(*number);
  Fail("Invalid {0} value.", name);
}

// Only reads the field. The overload with the id calls ValidateRuntime(), so a field without a
// number is reported before the runtime is looked at.
void RuntimeAccountTool::AddRelicById() {
  WithNumber(_relicIdInputField, "Relic ID", [this](int id) { AddRelicById(id); });
}
void RuntimeAccountTool::AddRelicById(int id) {
  if (!ValidateRuntime()) return;
  // Looked up before anything is changed, so an unknown id does not even leave an empty relic
  // record behind.
  const RelicConfig* const relic = Configuration() ? Config().GetRelicConfig(id) : nullptr;
  if (!relic) return Fail("Relic with ID {0} not found in config.", id);
  EnsureRelicRecord();
  DataManager::AddRelic(id);
  Tell("Da them Relic ID {0} ({1}) vao inventory.", id, relic->Name);
}

// ---- numbers ----

void RuntimeAccountTool::AddGem(int amount) {
  // A total that reaches 100000 falls back to 99000, not to just below the limit: 90000 + 9500
  // stays 99500, but 90000 + 10000 becomes 99000.
  constexpr int TooMany = 100'000, Most = 99'000;
  if (!ValidateRuntime()) return;
  if (amount < 1) return Fail("Gem amount must be greater than 0.");
  // A plain sum could overflow an int and so slip past the comparison below; a saturated one stays
  // large and is cut to Most.
  const int total = SaturatingAdd(DataManager::PlayerData->Gem, amount);
  DataManager::PlayerData->Gem = total >= TooMany ? Most : total;
  // Raised after the new total is in place, so that a listener who reads Gem finds it.
  GameEvents::OnGemChange();
  DataManager::SavePlayerDataByCooldown();
  // Tells the amount asked for beside the total that was kept; after a cut the two need not add
  // up.
  Tell("Da them {0} gem. Tong: {1}", amount, DataManager::PlayerData->Gem);
}

// Validates before it reads the field, since the lambda goes straight to DataManager and there is
// no overload with a check of its own.
void RuntimeAccountTool::SetPetStoneCount() {
  if (!ValidateRuntime()) return;
  WithNumber(_petStoneInputField, "Pet Stone", [this](int count) {
    DataManager::SetPetStoneCount(count);
    Tell("Da set Pet Stone thanh {0}", count);
  });
}
void RuntimeAccountTool::SetPetEggCount() {
  if (!ValidateRuntime()) return;
  WithNumber(_petEggInputField, "Pet Egg", [this](int count) {
    DataManager::SetPetEggCount(count);
    Tell("Da set Pet Egg thanh {0}", count);
  });
}

void RuntimeAccountTool::SetRelicShovel() {
  WithNumber(_relicShovelInputField, "Relic Shovel", [this](int count) { SetRelicShovel(count); });
}
void RuntimeAccountTool::SetRelicShovel(int count) {
  if (!ValidateRuntime()) return;
  // A player without relics gets the record first, so that there is one when the count is set.
  EnsureRelicRecord();
  DataManager::SetDiggingShovelCount(count);
  Tell("Da set Relic Shovel thanh {0}", count);
}

void RuntimeAccountTool::SetRelicDust() {
  WithNumber(_relicDustInputField, "Relic Dust", [this](int count) { SetRelicDust(count); });
}
void RuntimeAccountTool::SetRelicDust(int count) {
  if (!ValidateRuntime()) return;
  EnsureRelicRecord();
  DataManager::SetRelicDustCount(count);
  Tell("Da set Relic Dust thanh {0}", count);
}

void RuntimeAccountTool::SetTeleportCounts() {
  if (!ValidateRuntime()) return;
  PlayerData& player = *DataManager::PlayerData;
  // Counts every free teleport as used, so that none is left and the purchased ones can be tried.
  player.TeleportFreeUsedCount = DataManager::GetFreeTeleportTotal();
  // Unlike the other numbers, a field without a whole number is no failure here but counts as 0,
  // and a negative one is raised to 0: -5 gives 0, and 3 gives 3.
  player.TeleportPurchasedCount = std::max(Typed::Whole(_teleportPurchasedCountInputField).value_or(0), 0);
  DataManager::SavePlayerDataByCooldown();
  Tell("TeleportFreeUsedCount = {0} (het luot free), TeleportPurchasedCount = {1}", player.TeleportFreeUsedCount,
       player.TeleportPurchasedCount);
}

// ---- the hero ----

void RuntimeAccountTool::SetMaxHP() { SetStat(_maxHpInputField, StatType::MaxHealth, "MaxHP"); }
void RuntimeAccountTool::SetSlash() { SetStat(_slashInputField, StatType::SlashAttack, "Slash"); }
void RuntimeAccountTool::SetPierce() { SetStat(_pierceInputField, StatType::PierceAttack, "Pierce"); }
void RuntimeAccountTool::SetStrike() { SetStat(_strikeInputField, StatType::StrikeAttack, "Strike"); }
void RuntimeAccountTool::SetMagic() { SetStat(_magicInputField, StatType::MagicAttack, "Magic"); }
void RuntimeAccountTool::SetMoveSpeed() { SetStat(_moveSpeedInputField, StatType::MoveSpeed, "MoveSpeed"); }

// Sets the number in two places: in the saved data, and as the base value of the hero in play, if
// there is one with stats. A missing field ends it without a message, while a field without a
// readable number is reported.
void RuntimeAccountTool::SetStat(const Ref<InputField>& field, StatType stat, std::string_view name) {
  if (!field) return;
  const std::optional<float> value = Typed::Decimal(field);
  if (!value) return Fail("Invalid {0} value.", name);
  SetStatDirectly(stat, *value);
  if (const auto hero = PlayerInstance::Instance(); hero && hero->Stats) hero->Stats->SetBaseValue(stat, *value);
}

// Changes the first entry of this type, or adds one if there is none, so that repeated calls do
// not pile up entries. The list may hold null entries, which the search passes over.
void RuntimeAccountTool::SetStatDirectly(StatType stat, float value) {
  if (!ValidateRuntime()) return;
  SavedList<Saved<PlayerStat>>& stats = DataManager::PlayerData->PlayerStats;
  const auto found = std::ranges::find_if(stats, [&](const auto& each) { return each && each->StatType == stat; });
  if (found != stats.end()) {
    (*found)->Value = value;
  } else {
    stats.push_back(PlayerStat{.StatType = stat, .Value = value});
  }
  // Comes after the change and before the save is asked for, so that the check sees the new value.
  DataManager::ValidatePlayerData();
  DataManager::SavePlayerDataByCooldown();
  Tell("Set stat {0} to {1}", NameOf(stat), value);
}

void RuntimeAccountTool::SetSelectedCharacterId() {
  if (!ValidateRuntime()) return;
  // Any whole number is passed on; whether a character has this id is not asked here, unlike in
  // AddRelicById().
  WithNumber(_selectedCharacterIdInputField, "Character Id", [this](int id) {
    DataManager::SetSelectedCharacterId(id);
    Tell("Da set SelectedCharacterId thanh {0}", id);
  });
}

}  // namespace game
