// What kinds of rewards are called, and what they are good for.
#pragma once
#include <algorithm>
#include <string>

#include "config/records/reward_item.h"
#include "ui/text_utility.h"

namespace game {

inline std::string RewardTerm(std::string beginning, RewardType type) {
  std::ranges::transform(NameOf(type), std::back_inserter(beginning), [](char letter) {
    return letter >= 'A' && letter <= 'Z' ? static_cast<char>(letter - 'A' + 'a') : letter;
  });
  return beginning;
}
inline std::string RewardName(RewardType type) { return TextUtility::GetI2(RewardTerm("ui_name_", type)); }
std::string RewardName(const RewardItem& reward);   // equipment, pets, relics and chests have names of their own
std::string ArrivalText(const RewardItem& reward);  // of a pet or relic: that it is new, or how many fragments came
inline std::string RewardDescription(RewardType type) { return TextUtility::GetI2(RewardTerm("ui_des_", type)); }

}  // namespace game
