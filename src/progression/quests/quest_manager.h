// Watches over the player's quests. Those of the day and of the week begin anew when the server tells its time.
#pragma once
#include <cstdint>

#include "core/mono_singleton.h"

namespace game {

class QuestManager : public MonoSingleton<QuestManager> {
 protected:
  void OnInstanceCreated() override;

 private:
  void OnServerTimeSynced(int64_t epoch);
};

}  // namespace game
