// The timetable of the battle pass: its seasons follow one another with their pauses, and then begin again, for ever.
#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "config/records/battle_pass.h"

namespace game {

// One season on the calendar. Times are Unix seconds; the end is no longer part of it.
struct SeasonInfo {
  const BattlePassSeasonGroup* Group = nullptr;
  int64_t Start = 0, End = 0;
};

class BattlePassConfigSO {
 public:
  int64_t FirstSeasonStartEpoch = 0;
  BattlePassCommonConfig CommonConfig;
  std::vector<BattlePassSeasonGroup> SeasonGroups;
  DESCRIBE(BattlePassConfigSO, FirstSeasonStartEpoch, CommonConfig, SeasonGroups)

  // Seconds of one pass through all seasons; none when a season has no length or a pause a negative one.
  std::optional<int64_t> CycleDuration() const;
  std::optional<int64_t> CycleStart(int64_t epoch) const;  // none before the first season
  std::optional<SeasonInfo> SeasonAt(int64_t epoch) const;
  // In which a pass was begun; none once it is over. It lasts as it was announced, whatever an update made of the
  // timetable since. Another version of the game may have brought a group that is not known here: then the first serves.
  std::optional<SeasonInfo> SeasonOfPass(int groupId, int64_t start, int64_t epoch) const;
  // When the next one begins; none while one runs.
  std::optional<int64_t> NextSeasonStart(int64_t epoch) const;

 private:
  const BattlePassSeasonGroup* GroupOfPass(int groupId) const;
  // The season that runs or ran last before the moment.
  std::optional<SeasonInfo> LatestSeason(int64_t epoch) const;
};

}  // namespace game
