// A real HTTP server on this machine only, for as long as the object lives.
//
//   LocalServer server;
//   server->Get("/version.txt", [](const httplib::Request&, httplib::Response& response) { response.set_content("7",
//   "text/plain"); }); Deployment::Set("GameServer", server.Address() + "/");
#pragma once
// As Debian builds the library: its classes differ without these.
#define CPPHTTPLIB_OPENSSL_SUPPORT
#define CPPHTTPLIB_ZLIB_SUPPORT
#define CPPHTTPLIB_BROTLI_SUPPORT
#include <httplib.h>

#include <string>
#include <thread>

class LocalServer {
 public:
  LocalServer() : port_(server_.bind_to_any_port("127.0.0.1")) {
    server_.new_task_queue = [] { return new httplib::ThreadPool(24); };
    server_.set_keep_alive_max_count(1);  // an idle connection would hold a thread
    thread_ = std::thread([this] { server_.listen_after_bind(); });
    while (!server_.is_running()) std::this_thread::yield();
  }
  ~LocalServer() {
    server_.stop();
    thread_.join();
  }
  LocalServer(const LocalServer&) = delete;

  httplib::Server* operator->() { return &server_; }
  std::string Address() const { return "http://127.0.0.1:" + std::to_string(port_); }

 private:
  httplib::Server server_;
  const int port_;
  std::thread thread_;
};
