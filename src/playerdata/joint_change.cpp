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

// With it stands how new a record is that lacks the change: its UpdatedAt, or less.
void JointChange::Begin(std::string_view before) const {
  if (!Preferences::Has(key_))  // else the one before is not stored yet
    Preferences::SetText(key_, Format("{0} {1}", DataManager::PlayerData->UpdatedAt, before));
  Preferences::Flush();
  Start(StoreWithRecord(*this));
}

std::optional<std::string> JointChange::FindUndone() const {
  const std::string text = Preferences::GetText(key_);
  if (text.empty() || !DataManager::PlayerData) return {};
  const size_t gap = std::min(text.find(' '), text.size() - 1);
  int64_t unchanged = 0;
  std::from_chars(text.data(), text.data() + gap, unchanged);
  return DataManager::PlayerData->UpdatedAt <= unchanged ? std::optional(text.substr(gap + 1)) : std::nullopt;
}

void JointChange::Forget() const {
  Preferences::Remove(key_);
  Preferences::Flush();
}

}  // namespace game
