// The letters to the player. What was read, claimed and deleted is kept in the save, by the letter's identifier.
#pragma once
#include <vector>

#include "config/records/mail.h"
#include "core/prelude.h"
#include "engine/base/per_run.h"

namespace game {

class MailManager {
 public:
  static inline PerRun<std::vector<MailData>> CurrentMails;  // all that are known, also those of other days
  static std::vector<MailData> GetActiveMails();             // of today

  static bool HasUnreadOrUnclaimedMail();
};

}  // namespace game
