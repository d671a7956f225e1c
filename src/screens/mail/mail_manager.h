// The mailbox: letters that the content server has for all players, and what this player did with them.
//
//   if (const auto mails = MailManager::Instance()) mails->MarkAsRead(mail.Id);
//
// The list is fetched when the server has a new one and kept on this device, so that the mailbox is there at once and
// without a network. What was read, claimed and deleted stands in the save, by the letter's identifier. Whoever claims
// grants the rewards, in the same turn: then a save holds the gift and its mark, or neither.
// Nothing in the game calls GetNearestUnreadMailExpirationEpoch yet.
#pragma once
#include <string>
#include <vector>

#include "config/records/mail.h"
#include "core/mono_singleton.h"
#include "engine/base/event.h"
#include "engine/base/task.h"

namespace game {

struct UserMailState;

class MailManager : public MonoSingleton<MailManager> {
 public:
  std::vector<MailData> CurrentMails;            // all that are known, also those of other days
  std::vector<MailData> GetActiveMails() const;  // of now

  bool IsMailRead(const std::string& mailId) const;
  bool IsMailClaimed(const std::string& mailId) const;
  bool IsMailDeleted(const std::string& mailId) const;
  bool IsDone(const MailData& mail) const;  // it needs nothing more from the player

  void MarkAsRead(const std::string& mailId);
  void MarkAsClaimed(const std::string& mailId);  // grants nothing
  void DeleteMail(const std::string& mailId);     // with its rewards, claimed or not

  std::vector<RewardItem> ClaimAllMails();  // for the caller to grant
  void DeleteAllReadAndClaimedMails();

  bool HasUnreadOrUnclaimedMail() const;
  int64_t GetNearestUnreadMailExpirationEpoch() const;  // of those that need the player; -1 without one

  Event<> OnMailUpdated;  // the list, or what was done with a letter; GameEvents tells it as well
  DESCRIBE(MailManager, cacheFileName)

 protected:
  void OnInstanceCreated() override { Start(InitializeAsync()); }

 private:
  Task<> InitializeAsync();
  bool LoadLocalCache();
  Task<> FetchRemoteMailsAsync(bool isStored);
  void SaveToLocalCache(const std::string& list, const std::string& version) const;
  void CleanupGarbageState() const;
  static void UpdateLocalState(const std::string& mailId, const UserMailState& news);
  void TellUpdated();
  std::vector<const MailData*> WaitingMails() const;

  std::string cacheFileName = "CachedMails.json";
};

}  // namespace game
