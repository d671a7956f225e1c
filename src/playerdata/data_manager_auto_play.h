// How long the character may still play by itself today, in seconds.
#pragma once
#include "core/prelude.h"

namespace game::DataManager {

int GetDailyAutoPlaySeconds();
int GetAutoPlayRemainingTime();  // 0 also while game time is unknown; the first look of a day begins anew
void SetAutoPlayUsedSeconds(int usedSeconds);

}  // namespace game::DataManager
