// Owns the player's state: every screen and mode reads and changes it through here.
#pragma once
#include "core/prelude.h"
#include "engine/base/saved.h"
#include "engine/base/task.h"

namespace game {

struct MapStateData;
struct OneTimeEnemySaveData;
struct PlayerData;
enum class TutorialType;

class DataManager {
 public:
  // The live records, shared with every caller. Absent before the start, and after the account's removal.
  static Saved<game::PlayerData> PlayerData;
  static Saved<game::MapStateData> MapStateData;
  static Saved<game::OneTimeEnemySaveData> OneTimeEnemySaveData;

  // Set while the server lacks what this device has stored.
  static constexpr const char* PendingServerSaveKey = "PendingServerSave_FN";

  // Makes it the live record; a new account's when it is absent.
  static void SetPlayerDataOverride(Saved<game::PlayerData> playerData, bool saveLocalData);

  static Task<> SavePlayerData();               // here and on the server
  static Task<> SavePlayerDataForce();          // the same at once, whatever else is being saved
  static Task<> FlushPendingServerSaveAsync();  // when the server lacks something

  static int GetCurrentLevel();  // the highest map reached; 1 without a player

  static bool IsTutorialCompleted(TutorialType type);
  static void SetTutorialCompleted(TutorialType type);
};

}  // namespace game
