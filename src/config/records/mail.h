// A letter in the player's mailbox, as the content server offers it.
#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "config/records/reward_item.h"

namespace game {

struct MailData {
  std::string Id;
  std::map<std::string, std::string> Title, Content;  // by the name of the language; "English" serves all others
  RewardItems Rewards;
  int64_t StartEpoch = 0, EndEpoch = 0;  // Unix seconds; 0 or less: no bound
  DESCRIBE(MailData, Id, Title, Content, Rewards, StartEpoch, EndEpoch)
};

}  // namespace game
