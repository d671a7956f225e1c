/*
 * Builds the requests to the game's server without sending them. The two kinds of POST and the GET
 * share one base that sets address, timeout and key, and then add their own headers and body.
 * Address and key are looked up anew for each request, and callers are expected to check first
 * that there is an address.
 */
#include "server/requests.h"

#include "engine/base/blanks.h"
#include "engine/device/device.h"

namespace game {
namespace {

constexpr double Timeout = 15;
constexpr const char* Json = "application/json";

HttpRequest Request(HttpRequest::Method method, std::string_view path) {
  // A redirect comes back as the answer itself, so the key isn't carried on to another address.
  HttpRequest request{
      .method = method, .address = ServerAddress().append(path), .timeoutSeconds = Timeout, .followsRedirects = false};
  request.headers.push_back({"X-API-Key", Deployment::Get("GameServerKey")});
  return request;
}

}  // namespace

std::string ServerAddress() {
  std::string address = Trimmed(Deployment::Get("GameServer"));
  // Paths such as "api/player/external-get" begin without a slash and are simply appended. An
  // empty address stays empty, because HasServer tests for just that.
  if (!address.empty() && address.back() != '/') address += '/';
  return address;
}

HttpRequest CompactPost(std::string_view path, std::string body, const std::string& deviceId, Wanted wanted) {
  HttpRequest request = Request(HttpRequest::Method::Post, path);
  request.body = std::move(body);
  request.headers.push_back({"Content-Type", Deployment::Get("CompactMediaType", "application/x-lumenfell-record")});
  if (wanted == Wanted::Json) request.headers.push_back({"Accept", Json});
  request.headers.push_back({"DeviceId", deviceId});
  return request;
}

HttpRequest JsonPost(std::string_view path, std::string body) {
  HttpRequest request = Request(HttpRequest::Method::Post, path);
  request.body = std::move(body);
  request.headers.push_back({"Content-Type", Json});
  request.headers.push_back({"Accept", Json});
  return request;
}

HttpRequest Query(std::string_view path) {
  HttpRequest request = Request(HttpRequest::Method::Get, path);
  request.headers.push_back({"Accept", Json});
  return request;
}

}  // namespace game
