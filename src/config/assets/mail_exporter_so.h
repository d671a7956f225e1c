// Letters as designers write them, a text for each language, and their way to the mailbox.
// Nothing in the game calls EnsureLanguages yet.
#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "config/records/mail.h"

namespace game {

struct LocalizedStringData {
  std::string LanguageCode = "en";
  std::string Text;
  DESCRIBE(LocalizedStringData, LanguageCode, Text)
};
using LocalizedStrings = std::vector<LocalizedStringData>;

struct MailDataAuthoring {
  std::string Id;
  LocalizedStrings Titles = GetDefaultLanguages();
  LocalizedStrings Contents = GetDefaultLanguages();
  int64_t StartEpoch = 0, EndEpoch = 0;
  RewardItems Rewards;
  DESCRIBE(MailDataAuthoring, Id, Titles, Contents, StartEpoch, EndEpoch, Rewards)

  static LocalizedStrings GetDefaultLanguages();
};

struct MailExporterSO {
  std::vector<MailDataAuthoring> Mails;
  DESCRIBE(MailExporterSO, Mails)

  std::vector<MailData> ExportToRuntimeData() const;
  static LocalizedStrings EnsureLanguages(LocalizedStrings texts);  // adds those that are missing, without a text
};

}  // namespace game
