// The part of a content server that fills the mailbox: with the letters of content/letters.json.
#pragma once
#include <optional>
#include <string>
#include <vector>

#include "devserver/dev_server.h"

namespace game {

struct MailData;

class LetterServer {
 public:
  LetterServer();
  explicit LetterServer(const std::vector<MailData>& letters) { Offer(letters); }
  void Offer(const std::vector<MailData>& letters);  // each other list has another version

  // None for what is no part of the mailbox.
  std::optional<DevServer::Answer> Reply(const std::string& path) const;

  static std::vector<MailData> OwnLetters();

 private:
  std::string version_, list_;
};

}  // namespace game
