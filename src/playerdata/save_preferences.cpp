/*
 * Swaps the preferences that belong to a save when another player's save comes into play. GiveTo
 * compares the owner noted under OwnerKey with the new one, puts the old owner's entries away
 * under a prefix, and takes the prefix off those that the new owner left earlier.
 */
#include "playerdata/save_preferences.h"

#include <algorithm>
#include <string>

#include "config/game_constant.h"
#include "core/prelude.h"
#include "engine/base/format.h"
#include "engine/device/preferences.h"
#include "save/records/player_data.h"

namespace game {
namespace {

constexpr std::string_view Beginnings[] = {"BossRaid_",
                                           "HexFogState",
                                           "UnlockFeature_",
                                           "inventory_slot_unlock_notify",
                                           "owned_equipment_notify_",
                                           "rpg_loadouts_",
                                           GameConstant::AutoPlayCountKey,
                                           GameConstant::HasShownPetLayerKey,
                                           GameConstant::QuestStartPlaytimeKey};

constexpr const char* OwnerKey = "save_owner";

// Begins the names of what another player left behind.
std::string KeptFor(const std::string& owner) { return Format("of {0}: ", owner); }

bool BelongsToSave(std::string_view key) {
  // A name that was put away already keeps the owner it has.
  if (key.starts_with("of ")) return false;
  return std::ranges::any_of(Beginnings, [&](std::string_view part) { return key.starts_with(part); });
}

// With the creation time in it, a save begun later on the same device counts as another owner.
std::string OwnerOf(const PlayerData& player) { return Format("{0} {1}", player.DeviceId, player.CreateTimeString); }

}  // namespace

void SavePreferences::GiveTo(const PlayerData& player) {
  const std::string owner = OwnerOf(player), before = Preferences::GetText(OwnerKey);
  if (owner == before) return;
  Preferences::SetText(OwnerKey, owner);
  if (before.empty()) return;  // they were this player's before anybody asked
  const std::string away = KeptFor(before), back = KeptFor(owner);
  // Putting away comes first: entries brought back before it would match Beginnings too and leave
  // with the old owner's. For the owner "A 1", HexFogState becomes "of A 1: HexFogState".
  for (const std::string& key : Preferences::Keys())
    if (BelongsToSave(key)) Preferences::Rename(key, away + key);
  for (const std::string& key : Preferences::Keys())
    if (key.starts_with(back)) Preferences::Rename(key, key.substr(back.size()));
  Preferences::Flush();
}

}  // namespace game
