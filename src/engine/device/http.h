// Requests to servers. Any number may be under way; each is sent once, in the background.
//
//   HttpRequest request{.address = address, .timeoutSeconds = 5};
//   const HttpResponse answer = co_await Http::Send(std::move(request));
//   if (answer.ok) Read(answer.Text());
//
// What goes wrong on the way is a result, never an exception. Cancelling the task ends the request.
#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/task.h"

namespace engine {

struct HttpHeader {
  std::string name, value;
};

struct HttpResponse {
  bool ok = false;                    // it arrived whole, with a status below 400
  int64_t status = 0;                 // 0: no answer came
  int64_t length = -1;                // of the body, as the server announced it; -1: it did not
  std::optional<std::string> body{};  // none without an answer, and when the request took the pieces itself
  std::string error{};                // why it is not ok

  std::string_view Text() const { return body ? std::string_view(*body) : std::string_view(); }
};

struct HttpRequest {
  enum class Method : uint8_t { Get, Post };

  Method method = Method::Get;
  std::string address{};
  std::vector<HttpHeader> headers{};  // a part of a file: {"Range", "bytes=300000-"}, answered by status 206
  std::string body{};                 // posted, also when it is empty
  double timeoutSeconds = 15;         // for the whole request
  bool followsRedirects = true;       // its headers go along: not for requests that carry a key

  // Takes the body of a good answer piece by piece on the main thread. `head` has status and length.
  // An exception ends the request, and is its error.
  std::function<void(const HttpResponse& head, std::string_view piece)> onPiece{};
  // Gathers the pieces here, unless they are more than that.
  std::shared_ptr<const std::string> Gather(size_t mostBytes);
};

class Http {
 public:
  static Task<HttpResponse> Send(HttpRequest request);

  // A value inside the query of an address: UTF-8, "a b&c" becomes "a+b%26c".
  static std::string FormEscape(std::string_view value);
  // The same for addresses that know no forms, such as mailto: "a b&c" becomes "a%20b%26c".
  static std::string UriEscape(std::string_view value);

  struct Transport {
    virtual ~Transport() = default;
    virtual Task<HttpResponse> Send(HttpRequest request) = 0;
  };
  static void SetTransport(std::shared_ptr<Transport> transport);  // none: the network
  static std::shared_ptr<Transport> Network();
};

}  // namespace engine
