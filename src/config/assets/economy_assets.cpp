/*
 * Searches sounds by a part of their name in any case, and brings a level past the configured list
 * back into the part that repeats.
 */
#include "config/assets/economy_assets.h"

#include <algorithm>
#include <cctype>

namespace game {

static std::string LowerCase(std::string_view text) {
  std::string result(text);
  std::ranges::transform(result, result.begin(), [](unsigned char c) { return std::tolower(c); });
  return result;
}

std::vector<SoundData> SoundDataSO::GetSoundDataByName(std::string_view search) const {
  std::vector<SoundData> found;
  // An empty search is found in every name, so it gives all sounds.
  const std::string part = LowerCase(search);
  for (const SoundData& sound : soundDataList)
    if (LowerCase(NameOf(sound.Name)).find(part) != std::string::npos) found.push_back(sound);
  return found;
}

int LevelConfigSO::GetLevelToLoad(int level) const {
  const int count = static_cast<int>(LevelConfigDataList.size());
  const int period = count + 1 - LevelStartLoopCampaign;
  // A loop that starts right after the last level has period 0, which must not reach the division.
  if (level <= count || period == 0) return level;
  // With 10 levels and a loop from 4 the period is 7: 17 gives 10, 18 gives 4.
  return level - (level - LevelStartLoopCampaign) / period * period;
}

}  // namespace game
