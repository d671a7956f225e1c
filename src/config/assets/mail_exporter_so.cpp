/*
 * Turns authored letters into the mailbox's records and supplies the list of languages a letter
 * starts with. On export each list of texts becomes a map by language.
 */
#include "config/assets/mail_exporter_so.h"

#include <algorithm>

namespace game {

LocalizedStrings MailDataAuthoring::GetDefaultLanguages() {
  LocalizedStrings languages;
  // These names themselves become the LanguageCode, so a text under "en" does not count as
  // "English".
  for (const char* name : {"English", "Vietnamese", "Brazil", "Turkish", "German", "Chinese(Simplified)",
                           "Chinese(Traditional)", "Polish", "France", "Indonesian", "Spanish", "Russian", "Korean",
                           "Japanese", "Hindi", "Ukrainian", "Italian", "Thailand"})
    languages.push_back({name, ""});
  return languages;
}

// Rows without a language are dropped, and of two with the same one the later wins. An empty text
// is kept.
static std::map<std::string, std::string> ByLanguage(const LocalizedStrings& texts) {
  std::map<std::string, std::string> result;
  for (const LocalizedStringData& text : texts)
    if (!text.LanguageCode.empty()) result[text.LanguageCode] = text.Text;
  return result;
}

std::vector<MailData> MailExporterSO::ExportToRuntimeData() const {
  std::vector<MailData> mails;
  // Values go by position: Rewards stands before the epochs here, though MailDataAuthoring has it
  // after them.
  for (const MailDataAuthoring& mail : Mails)
    mails.push_back(
        {mail.Id, ByLanguage(mail.Titles), ByLanguage(mail.Contents), mail.Rewards, mail.StartEpoch, mail.EndEpoch});
  return mails;
}

// Works on its own copy: present rows keep their place and text, missing languages follow in the
// default order.
LocalizedStrings MailExporterSO::EnsureLanguages(LocalizedStrings texts) {
  for (LocalizedStringData& language : MailDataAuthoring::GetDefaultLanguages())
    if (!std::ranges::count(texts, language.LanguageCode, &LocalizedStringData::LanguageCode))
      texts.push_back(std::move(language));
  return texts;
}

}  // namespace game
