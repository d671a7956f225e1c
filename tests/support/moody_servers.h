// The game's servers, inside the test and without sockets: the same seed meets the same answers at the same moment.
//
//   const auto servers = MoodyServers::Begin();      // Serve() in each further run of the game
//   servers->mood = MoodyServers::Mood::Silent;
#pragma once
#include <array>
#include <charconv>

#include "config/records/mail.h"
#include "devserver/analytics_desk.h"
#include "devserver/letters.h"
#include "devserver/rivals.h"
#include "engine/base/describe.h"
#include "engine/base/format.h"
#include "engine/base/time.h"
#include "engine/device/device.h"
#include "engine/device/http.h"

namespace game {

// Stands in for the network: Send takes each request of the game, lets the mood decide whether it
// is carried out and what comes back, and Late holds the response until its time has come.
// Answered turns the request into the form the development servers read and offers it to
// analytics, then letters, then the game server. Their state lives in this object, so it lasts
// through changes of mood. Begin installs it as the transport and points the settings at its
// address.
class MoodyServers : public Http::Transport {
 public:
  enum class Mood {
    Well,
    Slow,
    Jumbled,
    Fails,
    Rubbish,
    Empty,
    Silent,
    LosesAnswer
  };  // jumbled: later answers overtake
  // Must stay equal to the number of values in Mood.
  static constexpr int Moods = 8;
  Mood mood = Mood::Well;
  bool toldRubbish = false;             // which the game may mention in its log
  bool isHurried = false;               // nothing takes time
  std::function<int64_t()> utcSeconds;  // the true time, whatever the phone says

  static std::shared_ptr<MoodyServers> Begin() {
    auto servers = std::make_shared<MoodyServers>();
    servers->utcSeconds = &Clock::UtcSeconds;
    Http::SetTransport(servers);
    Serve();
    return servers;
  }
  static void Serve() {
    for (const char* server : {"GameServer", "ContentServer"}) Deployment::Set(server, Address);
    Deployment::Set("AnalyticsServer", std::string(Address) + "analytics/");
    Deployment::Set("GameServerKey", Key);
  }

  // Being offline goes before the mood. Silent, Fails and Empty return without asking the servers,
  // so nothing is done there; Rubbish and LosesAnswer spoil the response only after the request
  // has taken effect, which is what a repeated request then meets.
  Task<HttpResponse> Send(HttpRequest request) override {
    if (!Device::IsOnline()) return Late(0.1, {.error = "could not connect"});
    if (mood == Mood::Silent) return Late(request.timeoutSeconds, {.error = "timed out"});
    if (mood == Mood::Fails) return Late(0.1, {.status = 500, .error = "status 500"});
    toldRubbish |= mood == Mood::Rubbish || mood == Mood::Empty;
    DevServer::Answer answer = mood == Mood::Empty ? DevServer::Answer() : Answered(request);
    if (mood == Mood::LosesAnswer) return Late(1, {.error = "the answer broke off"});
    if (mood == Mood::Rubbish) answer.text = "<html>";
    HttpResponse response{.ok = answer.status < 400, .status = answer.status, .body = std::move(answer.text)};
    if (!response.ok) response.error = Format("status {0}", response.status);
    // Jumbled waits 0, 5, 10, 2, 7, 12 seconds and so on: of requests sent together, the fourth
    // overtakes the second and third. As 5 and 13 share no factor, 13 answers in a row have
    // different delays.
    const double seconds = mood == Mood::Slow ? 4 : mood == Mood::Jumbled ? (answers_++ * 5 % 13) : 0.1;
    return Late(seconds, std::move(response), std::move(request.onPiece));
  }

 private:
  static constexpr const char *Address = "https://servers.test/", *Key = "11111111-2222-3333-4444-555555555555";

  Task<HttpResponse> Late(double seconds, HttpResponse response,
                          std::function<void(const HttpResponse&, std::string_view)> onPiece = {}) {
    const double due = Time::RealNow() + seconds;
    // Asked anew at each check, so setting isHurried also releases the responses that already
    // wait.
    const auto isDue = [this, due] { return isHurried || Time::RealNow() >= due; };
    co_await Until(isDue);
    if (!response.ok || !onPiece) co_return response;
    // A caller who wants pieces gets the whole body as one, and the response comes back without
    // it. If onPiece throws, the response turns into a failure with that message.
    const std::string body = std::exchange(response.body, std::nullopt).value_or("");
    try {
      onPiece(response, body);
    } catch (const std::exception& error) {
      response.ok = false, response.error = error.what();
    }
    co_return response;
  }

  DevServer::Answer Answered(const HttpRequest& request) {
    const std::string_view address = std::string_view(request.address).substr(std::string_view(Address).size() - 1);
    const size_t end = std::min(address.find('?'), address.size());
    DevServer::Request asked{.path = std::string(address.substr(0, end)), .body = request.body};
    for (const HttpHeader& header : request.headers) {
      if (header.name == "X-API-Key") asked.key = header.value;
      if (header.name == "DeviceId") asked.device = header.value;
      if (header.name == "Content-Type") asked.isJson = header.value == "application/json";
    }
    std::string_view query = address.substr(std::min(end + 1, address.size()));
    while (!query.empty()) {
      const std::string_view pair = query.substr(0, query.find('&'));
      // Skips the '&' too; after the last pair there is none, hence the min.
      query.remove_prefix(std::min(pair.size() + 1, query.size()));
      const size_t equals = std::min(pair.find('='), pair.size());
      // A pair without '=' gets an empty value, and a repeated name keeps the last one. Only
      // values are unescaped.
      asked.query[std::string(pair.substr(0, equals))] = Plain(pair.substr(std::min(equals + 1, pair.size())));
    }
    if (const auto taken = analytics_.Reply(asked)) return *taken;
    if (const auto letter = letters_.Reply(asked.path)) return *letter;
    rivals_.KeepUp(server_);
    // Set for each request, so the server's clock follows utcSeconds when a test moves it.
    server_.key = Key, server_.epoch = utcSeconds();
    return server_.Reply(asked);
  }

  // Undoes the escapes of a query: "%41+b" becomes "A b". A '%' without two characters after it
  // stays as it is.
  static std::string Plain(std::string_view escaped) {
    std::string text;
    for (size_t i = 0; i < escaped.size(); ++i) {
      if (escaped[i] == '%' && i + 2 < escaped.size()) {
        int code = 0;
        std::from_chars(&escaped[i + 1], &escaped[i + 1] + 2, code, 16);
        text += static_cast<char>(code), i += 2;
      } else {
        text += escaped[i] == '+' ? ' ' : escaped[i];
      }
    }
    return text;
  }

  DevServer server_;
  Rivals rivals_;
  AnalyticsDesk analytics_;
  LetterServer letters_{LetterServer::OwnLetters()};
  // Advances only in the Jumbled mood, so time spent in other moods doesn't shift its delays.
  int answers_ = 0;
};
DESCRIBE_ENUM(MoodyServers::Mood, Well, Slow, Jumbled, Fails, Rubbish, Empty, Silent, LosesAnswer)

}  // namespace game
