#include "screens/mail/mail_manager.h"

#include <algorithm>

#include "engine/base/time.h"
#include "playerdata/data_manager.h"
#include "save/records/player_data.h"

namespace game {
namespace {

bool IsValidNow(const MailData& mail) {
  const int64_t now = Clock::UtcSeconds();
  return (mail.StartEpoch < 1 || now >= mail.StartEpoch) && (mail.EndEpoch < 1 || now <= mail.EndEpoch);
}

// It needs nothing more from the player.
bool IsDone(const MailData& mail) {
  if (!DataManager::PlayerData) return false;
  const auto& states = DataManager::PlayerData->MailStates;
  const auto state = states.find(mail.Id);
  if (state == states.end() || !state->second) return false;
  return state->second->IsDeleted || (mail.Rewards.empty() ? state->second->IsRead : state->second->IsClaimed);
}

}  // namespace

std::vector<MailData> MailManager::GetActiveMails() {
  std::vector<MailData> active;
  std::ranges::copy_if(*CurrentMails, std::back_inserter(active), IsValidNow);
  return active;
}

bool MailManager::HasUnreadOrUnclaimedMail() {
  return std::ranges::any_of(*CurrentMails, [](const MailData& mail) { return IsValidNow(mail) && !IsDone(mail); });
}

}  // namespace game
