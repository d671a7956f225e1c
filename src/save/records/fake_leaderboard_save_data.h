// A board of made-up rivals who climb the tower a little every day.
#pragma once
#include "core/prelude.h"
#include "engine/base/describe.h"
#include "engine/base/saved.h"

namespace game {

struct FakeBotData {
  int BotId = 0;  // -1 stands for the player in a list
  SavedText Name;
  int CurrentFloor = 0;
  int CharacterId = 0;
  SavedList<int> WeaponIds;
  int64_t ReachedFloorTime = 0;  // Unix seconds
  DESCRIBE(FakeBotData, BotId, Name, CurrentFloor, CharacterId, WeaponIds, ReachedFloorTime)
};

struct FakeLeaderboardSaveData {
  SavedList<Saved<FakeBotData>> Bots;
  int64_t LastUpdateDayIndex = 0;
  DESCRIBE(FakeLeaderboardSaveData, Bots, LastUpdateDayIndex)
};

}  // namespace game
