// A letter in the player's mailbox, as the content server offers it.
#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "config/records/reward_item.h"

namespace game {

struct MailData {
  std::string Id;
  // By the name of the language, as the designers' tool calls it; "English" serves all others.
  std::map<std::string, std::string> Title, Content;
  RewardItems Rewards;
  int64_t StartEpoch = 0, EndEpoch = 0;  // Unix seconds, both included; 0 or less: no bound
  DESCRIBE(MailData, Id, Title, Content, Rewards, StartEpoch, EndEpoch)

  bool IsValidAt(int64_t currentEpochUTC) const {
    return (StartEpoch < 1 || currentEpochUTC >= StartEpoch) && (EndEpoch < 1 || currentEpochUTC <= EndEpoch);
  }
  std::string GetTitle() const { return GetLocalizedText(Title); }  // in the player's language
  std::string GetContent() const { return GetLocalizedText(Content); }

 private:
  static std::string GetLocalizedText(const std::map<std::string, std::string>& texts);
};

}  // namespace game
