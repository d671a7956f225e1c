/*
 * Sends real requests over the loopback interface and checks what comes back as an HttpResponse.
 * The fixture owns a game with the network switched on and a local server with a few routes.
 * Answer starts a request as a task and runs frames until the result has arrived, so most tests
 * read as plain calls. A second, handwritten server breaks connections on purpose, which the first
 * can't do.
 */
#include "engine/device/http.h"

#include <arpa/inet.h>
#include <gmock/gmock.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include "tests/support/local_server.h"
#include "tests/support/stepped_game.h"

using namespace engine;

namespace {

// The letters repeat every 23 bytes. As 300,000 leaves a remainder of 11, a body taken from there
// begins with "i" and not "a", so a wrong offset shows.
const std::string LongBody = [] {
  std::string body(5'000'000, ' ');
  for (size_t i = 0; i < body.size(); ++i) body[i] = static_cast<char>('a' + i * 7 % 23);
  return body;
}();

class RealHttp : public testing::Test {
 protected:
  RealHttp() {
    server_->Post("/echo", [](const httplib::Request& request, httplib::Response& response) {
      response.set_content(request.get_header_value("X-Key") + "|" + request.body, "text/plain");
    });
    server_->Get("/long", [](const httplib::Request&, httplib::Response& response) {
      response.set_content(LongBody, "text/plain");
    });
    server_->Get("/empty", [](const httplib::Request&, httplib::Response&) {});
    server_->Get("/refuse", [](const httplib::Request&, httplib::Response& response) {
      response.status = 403;
      response.set_content("no", "text/plain");
    });
    // Holds its request open until the fixture ends, so a client gets away only by timeout or
    // cancellation.
    server_->Get("/slow", [this](const httplib::Request&, httplib::Response&) {
      while (!ending_) std::this_thread::sleep_for(std::chrono::milliseconds(5));
    });
    game_.UseNetwork();
  }
  // The flag must be set before the members are destroyed, as the server may still have a handler
  // waiting in /slow.
  ~RealHttp() override { ending_ = true; }

  // Takes a path, which it puts behind address_; a test can thus redirect all later requests by
  // changing that member. The result must not be there before a frame has run, because callers may
  // count on Send never finishing inside the call. If no answer comes, the check fails and an
  // empty response is returned, so the test can go on.
  HttpResponse Answer(HttpRequest request) {
    request.address = address_ + request.address;
    std::optional<HttpResponse> answer;
    Start(Keep(std::move(request), &answer));
    EXPECT_FALSE(answer) << "never inside the call";
    EXPECT_TRUE(game_.RunUntil([&] { return answer.has_value(); }));
    return answer.value_or(HttpResponse{});
  }
  // The request is taken by value and so lives in the coroutine across the wait. The pointer's
  // target must outlive the task. It stays empty if the task is cancelled first.
  static Task<> Keep(HttpRequest request, std::optional<HttpResponse>* answer) {
    *answer = co_await Http::Send(std::move(request));
  }

  SteppedGame game_;
  // Declared before the server because members are destroyed in reverse order: the /slow handler
  // reads this flag until the server is gone.
  std::atomic<bool> ending_ = false;
  LocalServer server_;
  // Needs the server to be constructed first, so it has to stay below it.
  std::string address_ = server_.Address();
};

}  // namespace

TEST_F(RealHttp, EveryOutcomeIsAResult) {
  const HttpResponse echo = Answer({.method = HttpRequest::Method::Post,
                                    .address = "/echo",
                                    .headers = {{"X-Key", "k 1"}},
                                    .body = std::string("a\0b", 3)});
  EXPECT_TRUE(echo.ok);
  EXPECT_EQ(echo.status, 200);
  // The explicit length of 7 keeps the null byte and the "b" behind it, which a plain literal
  // would lose.
  EXPECT_EQ(echo.Text(), std::string("k 1|a\0b", 7));
  EXPECT_EQ(echo.error, "");

  const HttpResponse empty = Answer({.address = "/empty"});
  EXPECT_TRUE(empty.ok);
  EXPECT_EQ(empty.body, "") << "an empty body is not none";

  const HttpResponse refused = Answer({.address = "/refuse"});
  EXPECT_FALSE(refused.ok);
  EXPECT_EQ(refused.status, 403);
  EXPECT_EQ(refused.Text(), "no");
  EXPECT_NE(refused.error, "");

  // Status 0 stands for no answer at all, in contrast to the 403 above, where the server did
  // reply.
  const HttpResponse late = Answer({.address = "/slow", .timeoutSeconds = 0.1});
  EXPECT_EQ(late.status, 0);
  EXPECT_FALSE(late.ok || late.body);

  address_ = "http://127.0.0.1:1";  // nobody listens there
  const HttpResponse nobody = Answer({.address = "/"});
  EXPECT_EQ(nobody.status, 0);
  EXPECT_FALSE(nobody.ok || nobody.body || nobody.error.empty());

  EXPECT_FALSE(Answer({.address = "/", .headers = {{"X-Key", "a\r\nX-Other: b"}}}).ok);
}

TEST_F(RealHttp, SendsNoHeaderOfItsOwnAndFollowsRedirectsOnlyWhereItMay) {
  server_->Post("/accept", [](const httplib::Request& request, httplib::Response& response) {
    response.set_content(request.has_header("Accept") ? request.get_header_value("Accept") : "none", "text/plain");
  });
  // The target is only a path, so the client has to resolve it against the address it asked.
  server_->Get("/moved", [](const httplib::Request&, httplib::Response& response) { response.set_redirect("/long"); });
  EXPECT_EQ(Answer({.method = HttpRequest::Method::Post, .address = "/accept"}).Text(), "none");
  EXPECT_EQ(
      Answer({.method = HttpRequest::Method::Post, .address = "/accept", .headers = {{"Accept", "text/plain"}}}).Text(),
      "text/plain");
  EXPECT_EQ(Answer({.address = "/moved"}).Text(), LongBody);
  EXPECT_EQ(Answer({.address = "/moved", .followsRedirects = false}).status, 302);
}

// Answers the first request and keeps the connection open; every later one breaks off without an answer.
class BreakingServer {
 public:
  BreakingServer() : listening_(::socket(AF_INET, SOCK_STREAM, 0)) {
    // The port is left at zero, which lets the system choose a free one; getsockname then tells
    // which.
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {.s_addr = ::htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    EXPECT_EQ(::bind(listening_, reinterpret_cast<sockaddr*>(&address), size), 0);
    ::getsockname(listening_, reinterpret_cast<sockaddr*>(&address), &size);
    port_ = ::ntohs(address.sin_port);
    ::listen(listening_, 8);
    // Place 0 is always the listening socket, and open connections follow it. Once the thread
    // runs, the list belongs to it until the join.
    places_.push_back({.fd = listening_, .events = POLLIN});
    thread_ = std::thread([this] {
      while (!ending_) Serve();
    });
  }
  ~BreakingServer() {
    // The poll in Serve waits at most 10 milliseconds, so the thread soon sees the flag. Sockets
    // may be closed only after the join, when nobody polls them any more.
    ending_ = true;
    thread_.join();
    for (const pollfd& place : places_) ::close(place.fd);
  }
  std::string Address() const { return "http://127.0.0.1:" + std::to_string(port_); }
  int Requests() const { return requests_; }

 private:
  void Serve() {
    constexpr std::string_view Answer = "HTTP/1.1 200 OK\r\nContent-Length: 2\r\n\r\nok";
    ::poll(places_.data(), places_.size(), 10);
    // Runs from the last connection down to index 1, so erasing one doesn't shift those still to
    // be visited, and the listening socket is passed over.
    for (size_t i = places_.size(); i-- > 1;) {
      if (!places_[i].revents) continue;
      char request[4096];
      const bool isRequest = ::recv(places_[i].fd, request, sizeof request, 0) > 0;
      // The order of the conditions matters: whatever arrives is counted first, and only the first
      // request gets an answer and keeps its connection. All else, including a client that hung
      // up, falls through to the close.
      if (isRequest && ++requests_ == 1 && ::send(places_[i].fd, Answer.data(), Answer.size(), 0) > 0) continue;
      ::close(places_[i].fd);
      places_.erase(places_.begin() + static_cast<std::ptrdiff_t>(i));
    }
    if (places_[0].revents) places_.push_back({.fd = ::accept(listening_, nullptr, nullptr), .events = POLLIN});
  }
  const int listening_;
  int port_ = 0;
  std::vector<pollfd> places_;
  std::atomic<int> requests_ = 0;
  std::atomic<bool> ending_ = false;
  std::thread thread_;
};

TEST_F(RealHttp, PostsOnlyOnceWhenTheConnectionBreaks) {
  BreakingServer server;
  address_ = server.Address();
  EXPECT_EQ(Answer({.address = "/"}).Text(), "ok");
  EXPECT_EQ(Answer({.method = HttpRequest::Method::Post, .address = "/"}).status, 0);
  // One GET and one POST make two. A third would mean that the POST was repeated, and a server
  // might then carry out the same order twice.
  EXPECT_EQ(server.Requests(), 2);
}

TEST_F(RealHttp, TakesARangeInPieces) {
  std::string taken;
  int64_t length = 0;
  const HttpResponse answer = Answer({.address = "/long",
                                      .headers = {{"Range", "bytes=300000-"}},
                                      .onPiece = [&](const HttpResponse& head, std::string_view piece) {
                                        EXPECT_EQ(head.status, 206);
                                        // The length is that of the requested range, 5,000,000 -
                                        // 300,000 = 4,700,000, and not of the whole text.
                                        length = head.length, taken += piece;
                                      }});
  EXPECT_TRUE(answer.ok);
  EXPECT_EQ(length, 4'700'000);
  EXPECT_TRUE(taken == LongBody.substr(300'000));
  EXPECT_FALSE(answer.body);
}

TEST_F(RealHttp, ATakerThatFailsEndsTheRequestAndErrorTextsAreNotGivenToIt) {
  const auto full = [](const HttpResponse&, std::string_view) { throw std::runtime_error("the disk is full"); };
  const HttpResponse failed = Answer({.address = "/long", .onPiece = full});
  EXPECT_FALSE(failed.ok);
  EXPECT_EQ(failed.error, "the disk is full");
  // The taker would throw if it were called, so getting "no" as the body shows that the text of a
  // refusal goes around it.
  EXPECT_EQ(Answer({.address = "/refuse", .onPiece = full}).Text(), "no");
}

TEST_F(RealHttp, ManyAtOnceAndEndedOnes) {
  // The vector has its full size from the start, because the tasks hold pointers to its elements
  // and growth would move them.
  std::vector<std::optional<HttpResponse>> answers(16);
  for (size_t i = 0; i < answers.size(); ++i)
    Start(Keep({.method = HttpRequest::Method::Post, .address = address_ + "/echo", .body = std::to_string(i)},
               &answers[i]));
  std::optional<HttpResponse> cancelled, unfinished;
  Task<> slow = Keep({.address = address_ + "/slow"}, &cancelled);
  slow.Cancel();
  EXPECT_TRUE(slow.IsDone());
  game_.RunUntil([&] { return std::ranges::all_of(answers, [](const auto& answer) { return answer.has_value(); }); });
  // No X-Key is sent, so nothing stands before the bar. The number shows that each answer reached
  // its own request.
  for (size_t i = 0; i < answers.size(); ++i) EXPECT_EQ(answers[i]->Text(), "|" + std::to_string(i));

  Start(Keep({.address = address_ + "/slow"}, &unfinished));
  game_.Kill();  // ends the wait, quietly
  EXPECT_FALSE(cancelled || unfinished);
}

TEST(Http, EscapesValuesForTheQueryOfAnAddress) {
  // In a form a space becomes a plus, so a real plus must be escaped. The accented letter is two
  // bytes in UTF-8 and gives two escapes.
  EXPECT_EQ(Http::FormEscape("a b&c=d/é+~_-.9"), "a+b%26c%3Dd%2F%C3%A9%2B~_-.9");
  EXPECT_EQ(Http::UriEscape("a b&c\n"), "a%20b%26c%0A");
}
