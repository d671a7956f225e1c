// Quests as players read and see them.
#pragma once
#include <string>

#include "config/records/quests.h"
#include "core/prelude.h"
#include "engine/picture/sprite.h"

namespace game {

// Fills descriptions that are localised already. Where there is no name, or the text is no good, it stays as it is.
struct GameHelper {
  static std::string GetMonsterName(int mapId, int regionId);  // empty when nobody lives there
  static std::string FormatKillEnemyDescription(const std::string& description, int mapId, int regionId);
  static std::string FormatFarmStatDescription(const std::string& description, int statType);
  static std::string TryFormat(const std::string& format, const std::string& argument);
};

std::string DescriptionOf(const QuestData& quest);
Ref<Sprite> PictureOf(const QuestData& quest);
// How far it has come. For a stat that is the stat's own value, also when no deed was counted yet.
int ProgressOf(const QuestData& quest, int counted);

}  // namespace game
