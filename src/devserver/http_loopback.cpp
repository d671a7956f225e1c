#include "devserver/http_loopback.h"

// As Debian builds the library: its classes differ without these.
#define CPPHTTPLIB_OPENSSL_SUPPORT
#define CPPHTTPLIB_ZLIB_SUPPORT
#define CPPHTTPLIB_BROTLI_SUPPORT
#include <httplib.h>

#include <stdexcept>
#include <thread>

namespace game {
namespace {

DevServer::Request Translated(const httplib::Request& request) {
  return {.path = request.path,
          .query = {request.params.begin(), request.params.end()},
          .key = request.get_header_value("X-API-Key"),
          .device = request.get_header_value("DeviceId"),
          .isJson = request.get_header_value("Content-Type") == "application/json",
          .body = request.body};
}

// Promises 1000 bytes and provides none: the false makes the library give up, so the client sees
// an answer cut short and no error status.
void BreakOff(httplib::Response& response) {
  response.set_content_provider(1000, "text/plain", [](size_t, size_t, httplib::DataSink&) { return false; });
}

}  // namespace

struct HttpLoopback::Listener {
  explicit Listener(Replies replies) {
    const auto reply = [replies = std::move(replies)](const httplib::Request& request, httplib::Response& response) {
      const std::optional<DevServer::Answer> answer = replies(Translated(request));
      if (!answer) return BreakOff(response);
      response.status = answer->status;
      if (!answer->text.empty()) response.set_content(answer->text, "application/json");
    };
    server.Get(".*", reply);
    server.Post(".*", reply);
    server.set_payload_max_length(16 << 20);
    server.new_task_queue = [] { return new httplib::ThreadPool(16); };
    server.set_keep_alive_max_count(1);  // an idle connection would hold a thread
    server.set_keep_alive_timeout(2);
    // Bound before the thread starts, so that the port is known and a failure can be thrown while
    // there is no thread to join.
    port = server.bind_to_any_port("127.0.0.1");
    if (port <= 0) throw std::runtime_error("no port is free for a game server");
    thread = std::thread([this] { server.listen_after_bind(); });
    while (!server.is_running()) std::this_thread::yield();
  }
  ~Listener() {
    // Makes listen_after_bind() return; without it the join would wait forever.
    server.stop();
    thread.join();
  }

  httplib::Server server;
  int port = 0;
  std::thread thread;
};

HttpLoopback::HttpLoopback(Replies replies) : listener_(std::make_unique<Listener>(std::move(replies))) {}
HttpLoopback::~HttpLoopback() = default;
std::string HttpLoopback::Address() const { return "http://127.0.0.1:" + std::to_string(listener_->port) + "/"; }

}  // namespace game
