/*
 * Serves the mailbox as two texts made in advance: the list of letters as zipped JSON, and a
 * manifest with its version. Offer() makes both from the same JSON, and Reply() picks one by how
 * the path ends.
 */
#include "devserver/letters.h"

#include "config/assets/mail_exporter_so.h"
#include "config/game_config_exporter.h"
#include "engine/content/files.h"
#include "engine/device/gzip.h"

namespace game {

LetterServer::LetterServer() { Offer(OwnLetters()); }

std::vector<MailData> LetterServer::OwnLetters() {
  MailExporterSO letters;
  JsonReading how;
  const JsonDocument document = ContentFiles::ReadJson("letters.json");
  ReadJson(document.Root(), letters, how);
  return letters.ExportToRuntimeData();
}

void LetterServer::Offer(const std::vector<MailData>& letters) {
  const std::string text = ToJson(letters);
  // A hash of the list's JSON, so the same letters keep their version within a run. The mask drops
  // the sign bit, which leaves 0 to 2147483647.
  version_ = ToJson(VersionManifest{.configVersion = static_cast<int>(std::hash<std::string>()(text) & 0x7fffffff)});
  list_ = Gzip(text);
}

std::optional<DevServer::Answer> LetterServer::Reply(const std::string& path) const {
  if (path.ends_with("/Mail/MailVersion.txt")) return DevServer::Answer{.text = version_};
  if (path.ends_with("/Mail/Mails.bytes")) return DevServer::Answer{.text = list_};
  return std::nullopt;
}

}  // namespace game
