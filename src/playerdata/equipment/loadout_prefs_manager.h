// Five named sets of equipment that the player switches between. The active one always is what the character wears.
// They are kept on this device, for each account its own.
// Nothing in the game calls IsApplying yet.
#pragma once
#include <string>
#include <string_view>

namespace game {

struct LoadoutCollectionData;
struct LoadoutData;

class LoadoutPrefsManager {
 public:
  static constexpr int MaxLoadouts = 5;

  static void EnsureInitialized();  // once the player's record is settled
  static void ResetRuntimeState();  // when it is gone; what is stored stays

  // Null without a player, or without such a loadout.
  static const LoadoutCollectionData* GetData();
  static const LoadoutData* GetLoadout(int index);
  static const LoadoutData* FindWith(const std::string& instanceId);  // the first one that has this item

  // Both are false when nothing came of it.
  static bool RenameLoadout(int index, std::string_view newName);
  // What is no more owned stays off, and an empty one takes off everything.
  static bool ApplyLoadout(int targetIndex);
  static bool IsApplying();

  static void SnapshotActiveLoadout();
  static bool IsValidName(std::string_view name);  // as those of players
  static std::string GetDefaultName(int index);
};

}  // namespace game
