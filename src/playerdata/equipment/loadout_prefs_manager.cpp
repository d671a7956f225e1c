/*
 * Keeps several named sets of worn equipment in the device's preferences, one collection per
 * player. EnsureInitialized loads the collection on first use and subscribes to the equipment
 * events; from then on each such event copies what is worn into the active loadout. ApplyLoadout
 * goes the other way and puts a stored set on, with that copying paused meanwhile. All state sits
 * in `store`, and ResetRuntimeState ends both the state and the subscriptions.
 */
#include "playerdata/equipment/loadout_prefs_manager.h"

#include <algorithm>
#include <optional>

#include "config/equipment_slot_catalog.h"
#include "core/game_config.h"
#include "core/game_events.h"
#include "engine/base/blanks.h"
#include "engine/base/log.h"
#include "engine/base/per_run.h"
#include "engine/base/records.h"
#include "engine/device/preferences.h"
#include "playerdata/data_manager.h"
#include "playerdata/equipment/data_manager_equipment.h"
#include "playerdata/equipment/data_manager_slots.h"
#include "playerdata/names.h"
#include "save/records/loadout_data.h"
#include "save/records/player_data.h"
#include "ui/text_utility.h"

namespace game {

namespace {

struct Store {
  // Absent until EnsureInitialized has run with a player.
  std::optional<LoadoutCollectionData> loadouts;
  std::string key;
  bool isListening = false;
  // While set, SnapshotActiveLoadout does nothing.
  bool isApplying = false;
  bool isFlushDue = false;
};
PerRun<Store> store;

bool IsIndex(int index) { return index >= 0 && index < LoadoutPrefsManager::MaxLoadouts; }

std::string KeyOfPlayer() {
  const std::string& device = DataManager::PlayerData->DeviceId;
  return "rpg_loadouts_v1_" + (IsBlank(device) ? GameConfig::DeviceId() : device);
}

// Once for a whole turn: who puts on the best of everything changes a dozen items.
Task<> FlushSoon() {
  co_await NextPass();
  // Cleared before the flush, so that a later Save starts a new task.
  store->isFlushDue = false;
  Preferences::Flush();
}
void Save() {
  Preferences::SetText(store->key, ToJson(*store->loadouts));
  // The text is set at once and only the flush waits. The first Save of a turn starts the task;
  // the others find the flag set.
  if (!std::exchange(store->isFlushDue, true)) Start(FlushSoon());
}

std::vector<LoadoutEquipmentData> WornNow() {
  std::vector<LoadoutEquipmentData> worn;
  for (const auto& slot : DataManager::PlayerData->SlotEquipments) {
    if (!slot || IsBlank(slot->EquipmentInsId)) continue;
    if (EquipmentSlotCatalog::IsWeaponSlot(slot->SlotID) || EquipmentSlotCatalog::IsArmorSlot(slot->SlotID))
      worn.push_back({slot->SlotID, slot->EquipmentId, slot->EquipmentInsId});
  }
  return worn;
}

// Whatever was stored: five loadouts with names, and one item for a slot.
void Normalize(LoadoutCollectionData& data) {
  data.Version = 1;
  // Shorter lists are filled up with empty loadouts, longer ones are cut. After this and the clamp
  // below, the active index can be used without a check; a stored 7 becomes 4.
  data.Loadouts.resize(LoadoutPrefsManager::MaxLoadouts);
  data.ActiveLoadoutIndex = std::clamp(data.ActiveLoadoutIndex, 0, LoadoutPrefsManager::MaxLoadouts - 1);
  for (int i = 0; i < LoadoutPrefsManager::MaxLoadouts; ++i) {
    LoadoutData& loadout = data.Loadouts[static_cast<size_t>(i)];
    if (IsBlank(loadout.Name)) loadout.Name = LoadoutPrefsManager::GetDefaultName(i);
    std::vector<LoadoutEquipmentData> kept;
    // The first entry for a slot is kept: of (1, a), (1, b), (2, c) remain (1, a) and (2, c).
    for (const LoadoutEquipmentData& item : loadout.Equipment)
      if (item.SlotID >= 0 && !IsBlank(item.InstanceID) &&
          std::ranges::find(kept, item.SlotID, &LoadoutEquipmentData::SlotID) == kept.end())
        kept.push_back(item);
    loadout.Equipment = std::move(kept);
  }
}

// The player's record is stored by itself. When the app ended between the two, the active loadout is the one that is
// worn: the next change would be written over another.
void ActivateWhatIsWorn(LoadoutCollectionData& data) {
  const std::vector<LoadoutEquipmentData> worn = WornNow();
  // Compares without regard to order, since the slots in the player's record may stand in another
  // order than the stored items.
  const auto isWorn = [&](const LoadoutData& loadout) { return std::ranges::is_permutation(loadout.Equipment, worn); };
  // The active one is asked first, so that among equal loadouts, such as several empty ones, the
  // choice does not jump to an earlier one.
  if (isWorn(data.Loadouts[static_cast<size_t>(data.ActiveLoadoutIndex)])) return;
  const auto found = std::ranges::find_if(data.Loadouts, isWorn);
  if (found != data.Loadouts.end()) data.ActiveLoadoutIndex = static_cast<int>(found - data.Loadouts.begin());
}

std::optional<LoadoutCollectionData> Load(const std::string& key) {
  const std::string text = Preferences::GetText(key);
  if (IsBlank(text)) return {};
  try {
    return FromJson<LoadoutCollectionData>(text, {.null = JsonReading::Null::Empties});
  } catch (...) {
    Log::Exception("the loadouts could not be read; they begin anew");
    return {};
  }
}

// A template, so that one body fits the differing signatures of the events.
template <class... News>
void OnEquipmentChanged(News...) {
  LoadoutPrefsManager::SnapshotActiveLoadout();
}

// Calls act(event, listener) for all that changes what is worn.
template <class Act>
void ForEachEvent(Act act) {
  // Adding and removing both go through this list, so each event gets the same function for both.
  act(GameEvents::OnWeaponEquiped, &OnEquipmentChanged<const WeaponEquipData&>);
  act(GameEvents::OnWeaponUnEquip, &OnEquipmentChanged<int, const std::string&>);
  act(GameEvents::OnArmorEquiped, &OnEquipmentChanged<const ArmorEquipData&>);
  act(GameEvents::OnArmorUnEquip, &OnEquipmentChanged<const std::string&>);
  act(GameEvents::OnMergeEquipment, &OnEquipmentChanged<>);
}

}  // namespace

// ---- coming and going ----

void LoadoutPrefsManager::EnsureInitialized() {
  if (!DataManager::PlayerData) return;
  const std::string key = KeyOfPlayer();
  // Runs again when the player's key has changed, so one player's loadouts don't end up under
  // another's key.
  if (!store->loadouts || store->key != key) {
    store->key = key;
    store->loadouts = Load(key);
    // A fresh start puts what is worn into the first loadout; Normalize adds the others and the
    // names. The Save below then replaces a text that could not be read.
    if (!store->loadouts) store->loadouts = LoadoutCollectionData{.Loadouts = {{.Equipment = WornNow()}}};
    Normalize(*store->loadouts);
    ActivateWhatIsWorn(*store->loadouts);
    Save();
  }
  // Nearly every call to this class comes through here; the flag keeps the listeners from being
  // added again.
  if (std::exchange(store->isListening, true)) return;
  ForEachEvent([](auto& event, auto listener) { event.Add(listener); });
}

void LoadoutPrefsManager::ResetRuntimeState() {
  // Before the store is emptied, as that clears isListening too; listeners left behind would be
  // added a second time at the next start.
  if (store->isListening) ForEachEvent([](auto& event, auto listener) { event.Remove(listener); });
  *store = {};
}

// ---- reading ----

const LoadoutCollectionData* LoadoutPrefsManager::GetData() {
  EnsureInitialized();
  // Points into the store, so don't keep it beyond ResetRuntimeState or a change of player.
  return store->loadouts ? &*store->loadouts : nullptr;
}
const LoadoutData* LoadoutPrefsManager::GetLoadout(int index) {
  const LoadoutCollectionData* const data = GetData();
  return data && IsIndex(index) ? &data->Loadouts[static_cast<size_t>(index)] : nullptr;
}
const LoadoutData* LoadoutPrefsManager::FindWith(const std::string& instanceId) {
  const LoadoutCollectionData* const data = GetData();
  if (!data) return nullptr;
  const auto found = std::ranges::find_if(data->Loadouts, [&](const LoadoutData& loadout) {
    return std::ranges::count(loadout.Equipment, instanceId, &LoadoutEquipmentData::InstanceID) > 0;
  });
  return found == data->Loadouts.end() ? nullptr : &*found;
}
bool LoadoutPrefsManager::IsApplying() { return store->isApplying; }

std::string LoadoutPrefsManager::GetDefaultName(int index) {
  // Counts from 1 for the player: index 0 ends in _1.
  return Format("{0}_{1}", TextUtility::GetI2("Loadout"), index + 1);
}
bool LoadoutPrefsManager::IsValidName(std::string_view name) { return IsAllowedName(name); }

// ---- changing ----

void LoadoutPrefsManager::SnapshotActiveLoadout() {
  EnsureInitialized();
  // Loadouts may still be loaded when the player is gone, and WornNow needs the player's record.
  if (!store->loadouts || !DataManager::PlayerData || store->isApplying) return;
  LoadoutData& active = store->loadouts->Loadouts[static_cast<size_t>(store->loadouts->ActiveLoadoutIndex)];
  // One change of equipment can send several events; those that find nothing new don't write.
  if (std::vector<LoadoutEquipmentData> worn = WornNow(); worn != active.Equipment) {
    active.Equipment = std::move(worn);
    Save();
  }
}

bool LoadoutPrefsManager::RenameLoadout(int index, std::string_view newName) {
  const std::string name = Trimmed(newName);
  // GetLoadout also loads the store, which the next line relies on.
  if (!GetLoadout(index) || !IsValidName(name)) return false;
  store->loadouts->Loadouts[static_cast<size_t>(index)].Name = name;
  Save();
  return true;
}

bool LoadoutPrefsManager::ApplyLoadout(int targetIndex) {
  if (!GetLoadout(targetIndex)) return false;
  // Stores the present outfit in the loadout being left, while it is still the active one.
  SnapshotActiveLoadout();
  const std::vector<LoadoutEquipmentData> wishes = GetLoadout(targetIndex)->Equipment;  // the active one changes below
  // Taking items off and putting them on sends events one by one. Without the pause they would
  // overwrite the loadout being left with the new outfit. The destructor ends the pause on the
  // early return and on an exception as well.
  struct Applying {
    Applying() { store->isApplying = true; }
    ~Applying() { store->isApplying = false; }
  };
  {
    const Applying applying;
    if (!DataManager::ApplyLoadoutEquipment(wishes)) return false;
  }
  // Must come before the snapshot, which writes to the active loadout, and after the block, since
  // a snapshot during the pause is skipped. Items that are no longer owned thereby drop out of the
  // target.
  store->loadouts->ActiveLoadoutIndex = targetIndex;
  SnapshotActiveLoadout();  // what was really put on
  // The snapshot saves only when the items differ; the new index has to be stored in either case.
  Save();
  return true;
}

}  // namespace game
