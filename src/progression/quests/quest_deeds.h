// What the player does, as quests count it.
#pragma once
#include "config/records/quests.h"
#include "core/prelude.h"

namespace engine {
class Object;
}

namespace game {

class IDeedCounter {
 public:
  // A target or a map of -1 fits every quest.
  virtual void UpdateProgressByType(QuestType questType, int targetId, int mapId, int count) = 0;

 protected:
  enum class Deeds { Kills, All };
  // For as long as the listener lives.
  void CountDeeds(Object* listener, Deeds deeds);
};

}  // namespace game
