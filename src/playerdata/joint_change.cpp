#include "playerdata/joint_change.h"

#include <algorithm>
#include <charconv>

#include "engine/base/format.h"
#include "engine/base/waiting.h"
#include "engine/device/preferences.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"

namespace game {
namespace {

Task<> StoreWithRecord(JointChange change) {
  Start(DataManager::SavePlayerDataImmediately());
  co_await NextPass();  // in which the record is stored, unless the disk is full
  co_await Until(&DataManager::IsPlayerDataStored);
  change.Forget();
}

}  // namespace

// With it stand the UpdatedAt of the record that lacks the change, and of the first one that has it: "5/6 {...}". The
// phone's clock may have been set back between them.
void JointChange::Begin(std::string_view before) const {
  const int64_t unchanged = DataManager::PlayerData->UpdatedAt;
  Start(StoreWithRecord(*this));  // whose first step is to tell the time of the change
  if (!Preferences::Has(key_))    // else the one before is not stored yet
    Preferences::SetText(key_, Format("{0}/{1} {2}", unchanged, DataManager::PlayerData->UpdatedAt, before));
  Preferences::Flush();
}

std::optional<std::string> JointChange::FindUndone() const {
  const std::string text = Preferences::GetText(key_);
  if (text.empty() || !DataManager::PlayerData) return {};
  const size_t gap = std::min(text.find(' '), text.size() - 1);
  int64_t unchanged = 0, changed = 0;
  const char* const end = text.data() + gap;
  const char* const slash = std::from_chars(text.data(), end, unchanged).ptr;
  if (slash < end) std::from_chars(slash + 1, end, changed);
  const int64_t found = DataManager::PlayerData->UpdatedAt;
  return found == unchanged || found < changed ? std::optional(text.substr(gap + 1)) : std::nullopt;
}

void JointChange::Forget() const {
  Preferences::Remove(key_);
  Preferences::Flush();
}

}  // namespace game
