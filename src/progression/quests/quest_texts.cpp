/*
 * Turns a quest's config into the text, picture and count that the player sees. The description is
 * localised first, then the quest's type decides what fills its placeholder: a monster's name, a
 * stat's name or a number of minutes. Pictures and counts have special cases for kill and stat
 * quests and a general path for the others.
 */
#include "progression/quests/quest_texts.h"

#include "config/assets/picture_assets.h"
#include "config/assets/world_assets.h"
#include "config/config_holder.h"
#include "engine/base/numbers.h"
#include "engine/text/local_format.h"
#include "kinds/stat_type.h"
#include "playerdata/data_manager_stats.h"
#include "ui/text_utility.h"

namespace game {
namespace {

// The -1 for an empty list is passed on to the lookups as if it were an ID.
int FirstTarget(const QuestData& quest) { return quest.TargetIDs.empty() ? -1 : quest.TargetIDs[0]; }

const MonsterSpawnData* MonsterOf(const QuestData& quest) {
  return quest.QuestType == QuestType::KillEnemy ? Config().GetMonsterSpawnInfo(quest.MapID, FirstTarget(quest))
                                                 : nullptr;
}

}  // namespace

std::string GameHelper::GetMonsterName(int mapId, int regionId) {
  const MonsterSpawnData* const monster = Config().GetMonsterSpawnInfo(mapId, regionId);
  return monster ? TextUtility::GetI2(monster->monsterName) : "";
}

std::string GameHelper::FormatKillEnemyDescription(const std::string& description, int mapId, int regionId) {
  return TryFormat(description, GetMonsterName(mapId, regionId));
}

std::string GameHelper::FormatFarmStatDescription(const std::string& description, int statType) {
  // Without the name table the argument is empty, and TryFormat then hands back the description
  // unfilled.
  const auto& names = Config().StatTypeNameSo;
  return TryFormat(description,
                   names ? TextUtility::GetI2(names->GetRewardTypeName(static_cast<StatType>(statType))) : "");
}

std::string GameHelper::TryFormat(const std::string& format, const std::string& argument) {
  const FormatArgument arguments[] = {argument};
  std::string filled;
  // The result of the formatting is used only when it succeeds, so a half-filled text is dropped
  // in favour of the format itself.
  return !argument.empty() && TryFormatAll(filled, format, arguments, LocalForm()) ? filled : format;
}

std::string DescriptionOf(const QuestData& quest) {
  const std::string text = TextUtility::GetI2(quest.Des);
  switch (quest.QuestType) {
    case QuestType::KillEnemy: return GameHelper::FormatKillEnemyDescription(text, quest.MapID, FirstTarget(quest));
    case QuestType::FarmStat: return GameHelper::FormatFarmStatDescription(text, FirstTarget(quest));
    // The number becomes text by the local rules first, as TryFormat takes a string.
    case QuestType::PlayTimeMinutes: return GameHelper::TryFormat(text, FormatLocal("{0}", quest.TargetCount));
    default: return text;
  }
}

Ref<Sprite> PictureOf(const QuestData& quest) {
  const MonsterSpawnData* const monster = MonsterOf(quest);
  // A monster without a sprite falls through to the icon below, like a quest that has no monster.
  if (monster && monster->monsterSprite) return monster->monsterSprite.Load();
  // Stat quests look up their icon by the stat, so two quests for the same stat share one; other
  // quests use their own ID.
  return Config().GetQuestIcon(quest.QuestType, quest.QuestType == QuestType::FarmStat ? FirstTarget(quest) : quest.ID);
}

int ProgressOf(const QuestData& quest, int counted) {
  // Other quests, and a stat quest that names no stat, show what was counted.
  if (quest.QuestType != QuestType::FarmStat || quest.TargetIDs.empty()) return counted;
  return Truncate(DataManager::GetPlayerStat(static_cast<StatType>(quest.TargetIDs[0])));
}

}  // namespace game
