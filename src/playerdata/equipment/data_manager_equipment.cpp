/*
 * Manages the items that the player owns, and the marks on those not yet looked at. The saved
 * weapon and armor lists are the source; owned is a joint cache of them, rebuilt on the next read
 * after it was forgotten or PlayerData was replaced. Gaining an item updates both and marks it as
 * new, while removal changes the lists and drops the cache. The marks live in newItems and are
 * written to Preferences, apart from the player's save. Events go out after the data they speak of
 * has changed.
 */
#include "playerdata/equipment/data_manager_equipment.h"

#include <algorithm>
#include <set>
#include <string_view>
#include <unordered_map>

#include "analytics/tracking_service.h"
#include "core/game_events.h"
#include "engine/base/log.h"
#include "engine/base/per_run.h"
#include "engine/base/records.h"
#include "engine/device/preferences.h"
#include "playerdata/data_manager.h"
#include "playerdata/equipment/equipment_changes.h"
#include "playerdata/saved_lists.h"
#include "save/equipment_instance_factory.h"
#include "save/records/player_data.h"

namespace game {
namespace {

// What the player owns, as one list that finds each item by its instance.
class OwnedItems {
 public:
  // Hands out the list itself, not a copy: gaining an item or a rebuild changes it, so don't do
  // either while walking through it.
  const std::vector<OwnedItem>& All() { return Refresh(), items_; }
  OwnedItem Find(std::string_view instanceId) {
    Refresh();
    const auto found = byInstance_.find(instanceId);
    return found == byInstance_.end() ? nullptr : found->second;
  }

  void Add(EquipmentType type, int id, const std::string& instanceId) {
    // Items without an instance can't be looked up and are left out; of two with the same instance
    // the first stays.
    if (instanceId.empty() || byInstance_.contains(instanceId)) return;
    const OwnedItem item = OwnedEquipmentData{id, type, instanceId};
    // The key is a view of the item's own InstanceID. The map holds the item and so keeps that
    // text alive, but the text must not be changed while it is cached.
    byInstance_[item->InstanceID] = item;
    const bool isWeapon = type == EquipmentType::Weapon;
    // Weapons stay ahead of armors in the order they were gained. With 2 weapons and 3 armors, a
    // new weapon goes to index 2 and the armors move up to 3 to 5.
    items_.insert(isWeapon ? items_.begin() + weapons_++ : items_.end(), item);
  }
  // Comparing the player as well makes the cache stale by itself when another PlayerData is put in
  // place.
  bool IsFresh() const { return isFresh_ && player_ == DataManager::PlayerData; }
  void Forget() { isFresh_ = false; }

 private:
  void Refresh() {
    if (IsFresh()) return;
    byInstance_.clear(), items_.clear(), weapons_ = 0;
    player_ = DataManager::PlayerData, isFresh_ = true;
    // Without a player the empty list counts as fresh until one is set.
    if (!player_) return;
    for (const auto& weapon : player_->OwnedWeapons)
      if (weapon) Add(EquipmentType::Weapon, weapon->EquipmentId, weapon->InstanceID);
    for (const auto& armor : player_->OwnedArmors)
      if (armor) Add(EquipmentType::Armor, armor->EquipmentId, armor->InstanceID);
  }

  bool isFresh_ = false;
  Saved<PlayerData> player_;  // whose they are
  std::vector<OwnedItem> items_;
  ptrdiff_t weapons_ = 0;  // so many items come first
  std::unordered_map<std::string_view, OwnedItem> byInstance_;
};
PerRun<OwnedItems> owned;

template <class Item>
bool Own(SavedList<Saved<Item>>& items, const Item& item, EquipmentType type) {
  items.push_back(item);
  // A stale cache is left alone, since its next rebuild reads the item from the saved list anyway.
  // A fresh one must be updated before the events below, or their listeners wouldn't find the
  // item.
  if (owned->IsFresh()) owned->Add(type, item.EquipmentId, item.InstanceID);
  DataManager::MarkOwnedEquipmentAsNew(item.InstanceID);
  GameEvents::OnOwnedEquipmentChanged();
  return true;
}

template <class Item>
void Remove(SavedList<Saved<Item>>& items, std::span<const std::string> instanceIds) {
  const auto isAmongThem = [&](const Saved<Item>& item) {
    // Empty entries and items without an instance are kept, even if an empty text is among the
    // ids.
    return item && !item->InstanceID.empty() && Contains(instanceIds, item->InstanceID);
  };
  std::erase_if(static_cast<std::vector<Saved<Item>>&>(items), isAmongThem);
}

}  // namespace

const std::vector<OwnedItem>& DataManager::GetOwnedEquipments() { return owned->All(); }
OwnedItem DataManager::GetOwnedEquipment(const std::string& equipmentInsId) { return owned->Find(equipmentInsId); }

int DataManager::GetEquipmentIdByInsID(const std::string& equipmentInsId) {
  const OwnedItem item = GetOwnedEquipment(equipmentInsId);
  return item ? item->EquipmentId : -1;
}

std::vector<int> DataManager::GetOwnedEquipmentIds() {
  std::vector<int> ids;
  std::set<int> known;
  for (const OwnedItem& item : GetOwnedEquipments())
    if (known.insert(item->EquipmentId).second) ids.push_back(item->EquipmentId);
  return ids;
}

std::string DataManager::NewEquipmentInstanceId() {
  std::string id = EquipmentInstanceFactory::CreateInstanceId();
  while (GetOwnedEquipment(id)) id = EquipmentInstanceFactory::CreateInstanceId();
  return id;
}

// Needed after changing the saved lists other than through Own, because the cache can't notice
// that itself.
void DataManager::InvalidateOwnedEquipmentCache() { owned->Forget(); }

// ---- getting and losing items ----

bool DataManager::TryOwnWeapon(int configId, const std::string& source) {
  // Ids start at 1, and a source is required because it goes into the tracking event.
  if (configId < 1 || !PlayerData || source.empty()) return false;
  Own(PlayerData->OwnedWeapons, OwnedWeapon{configId, NewEquipmentInstanceId()}, EquipmentType::Weapon);
  TrackingService::TrackEarnWeapon(configId, source);
  return true;
}
bool DataManager::TryOwnArmor(int configId, const std::string& source) {
  if (configId < 1 || !PlayerData || source.empty()) return false;
  Own(PlayerData->OwnedArmors, OwnedArmor{configId, NewEquipmentInstanceId()}, EquipmentType::Armor);
  TrackingService::TrackEarnArmor(configId, source);
  return true;
}

void DataManager::OnOwnWeapon(int configId, const std::string& source) {
  // TryOwnWeapon leaves saving to its caller; this variant saves at once.
  if (TryOwnWeapon(configId, source)) SaveData();
}
void DataManager::OnOwnArmor(int configId, const std::string& source) {
  if (TryOwnArmor(configId, source)) SaveData();
}

bool DataManager::RemoveOwnedEquipments(std::span<const std::string> instanceIds) {
  const auto isOwned = [](const std::string& id) { return GetOwnedEquipment(id) != nullptr; };
  // One owned item is enough to go on, and unknown ids are ignored. This also stops when there is
  // no PlayerData, as nothing is owned then.
  if (std::ranges::none_of(instanceIds, isOwned)) return false;
  EquipmentChanges changes;
  // Must run while the items are still in the lists. Its news is held back until Tell, after the
  // removal has been saved.
  changes.TakeOff(instanceIds);
  Remove(PlayerData->OwnedWeapons, instanceIds);
  Remove(PlayerData->OwnedArmors, instanceIds);
  // The lists were changed directly, so the cache still has the removed items; it must be dropped
  // before listeners ask for them.
  InvalidateOwnedEquipmentCache();
  SaveData();
  MarkOwnedEquipmentsAsSeen(instanceIds);
  changes.Tell();
  GameEvents::OnOwnedEquipmentChanged();
  return true;
}

// ---- marks on new items ----

namespace {

constexpr const char* MarksKey = "owned_equipment_notify_list";
constexpr const char* OlderMarkKey = "owned_equipment_notify_";  // and the instance: 1

struct OwnedEquipmentNotifySaveData {
  SavedList<std::string> InstanceIds;
  DESCRIBE(OwnedEquipmentNotifySaveData, InstanceIds)
};
PerRun<std::set<std::string, std::less<>>> newItems;

void StoreMarks() {
  // An empty set is stored as no entry at all, which ReadMarks reports as none.
  if (newItems->empty()) return Preferences::Remove(MarksKey);
  OwnedEquipmentNotifySaveData marks;
  marks.InstanceIds.assign(newItems->begin(), newItems->end());
  Preferences::SetText(MarksKey, ToJson(marks));
}

std::optional<OwnedEquipmentNotifySaveData> ReadMarks() try {
  const std::string text = Preferences::GetText(MarksKey);
  if (text.empty()) return {};
  auto marks = FromJson<OwnedEquipmentNotifySaveData>(text);
  // A missing list gives none, like missing or unreadable text, and sends the caller to the older
  // marks. An empty list is a valid answer and doesn't.
  return marks.InstanceIds.IsAbsent() ? std::nullopt : std::optional(std::move(marks));
} catch (const JsonError&) {
  Log::Exception("[DataManager] the marks on new items can't be read");
  return {};
}

// Each item had a value of its own once.
void TakeOlderMarks() {
  for (const OwnedItem& item : DataManager::GetOwnedEquipments()) {
    const std::string key = OlderMarkKey + item->InstanceID;
    if (Preferences::GetInt(key) != 1) continue;
    newItems->insert(item->InstanceID);
    // The older entry is removed once its mark is in the set, so it is taken over a single time.
    Preferences::Remove(key);
  }
  if (!newItems->empty()) StoreMarks();
}

}  // namespace

bool DataManager::IsOwnedEquipmentNew(const std::string& equipmentInsId) {
  return PlayerData && newItems->contains(equipmentInsId);
}
bool DataManager::HasAnyNewOwnedEquipment() { return PlayerData && !newItems->empty(); }

void DataManager::MarkOwnedEquipmentAsNew(const std::string& equipmentInsId) {
  MarkOwnedEquipmentsAsNew({&equipmentInsId, 1});
}

void DataManager::MarkOwnedEquipmentsAsNew(std::span<const std::string> instanceIds) {
  if (!PlayerData) return;
  std::vector<std::string> marked;
  for (const std::string& instanceId : instanceIds)
    if (!instanceId.empty() && newItems->insert(instanceId).second) marked.push_back(instanceId);
  if (marked.empty()) return;
  // Stored before the events, and all marks in one write, so listeners find every mark of the call
  // in place.
  StoreMarks();
  for (const std::string& instanceId : marked) GameEvents::OnOwnedEquipmentNotifyChanged(instanceId, true);
}

bool DataManager::MarkOwnedEquipmentAsSeen(const std::string& equipmentInsId) {
  // The result tells whether the item was still marked as new.
  if (!IsOwnedEquipmentNew(equipmentInsId)) return false;
  MarkOwnedEquipmentsAsSeen({&equipmentInsId, 1});
  return true;
}

void DataManager::MarkOwnedEquipmentsAsSeen(std::span<const std::string> instanceIds) {
  std::vector<std::string> seen;
  for (const std::string& instanceId : instanceIds)
    if (newItems->erase(instanceId) > 0) seen.push_back(instanceId);
  if (seen.empty()) return;
  StoreMarks();
  for (const std::string& instanceId : seen) GameEvents::OnOwnedEquipmentNotifyChanged(instanceId, false);
}

bool DataManager::MarkAllOwnedEquipmentsAsSeen() {
  if (!HasAnyNewOwnedEquipment()) return false;
  // The copy is needed because the callee erases from newItems while it goes through the ids.
  MarkOwnedEquipmentsAsSeen(std::vector<std::string>(newItems->begin(), newItems->end()));
  return true;
}

void DataManager::LoadNewOwnedEquipmentStateFromPrefs() {
  newItems->clear();
  if (!PlayerData) return;
  const std::optional<OwnedEquipmentNotifySaveData> marks = ReadMarks();
  if (!marks) return TakeOlderMarks();
  for (const std::string& instanceId : marks->InstanceIds)
    if (GetOwnedEquipment(instanceId)) newItems->insert(instanceId);
  // A smaller set means that some were dropped, so the shorter list is written back: 3 stored
  // marks with 1 item gone leave 2 < 3. Loading raises no events.
  if (newItems->size() < marks->InstanceIds.size()) StoreMarks();
}

}  // namespace game
