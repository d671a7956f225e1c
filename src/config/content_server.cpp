/*
 * Builds the addresses of files on the content server and downloads them into a string. Address
 * ends its result with a slash, and FileAddress relies on that because it puts nothing between
 * server and version.
 */
#include "config/content_server.h"

#include "engine/base/blanks.h"
#include "engine/base/format.h"
#include "engine/base/log.h"
#include "engine/base/time.h"
#include "engine/device/device.h"
#include "engine/device/http.h"

namespace game {

std::string ContentServer::Address() {
  std::string address = Trimmed(Deployment::Get("ContentServer"));
  if (!address.empty() && !address.ends_with('/')) address += '/';
  return address;
}
std::string ContentServer::FileAddress(std::string_view server, std::string_view version, std::string_view file) {
  return Format("{0}{1}/android/{2}", server, version, file);
}

Task<std::optional<std::string>> ContentServer::Download(std::string address, double timeoutSeconds, size_t most) {
  // The tick count makes the address differ between calls, so a cache that goes by address finds
  // no earlier answer.
  HttpRequest request{.address = Format("{0}?t={1}", address, Clock::UtcTicks()), .timeoutSeconds = timeoutSeconds};
  const auto bytes = request.Gather(most);
  const HttpResponse response = co_await Http::Send(std::move(request));
  if (response.ok) co_return *bytes;
  // A 404 or a status of 0 fails without a log line; a 200 that still failed is logged.
  const bool brokeOff = response.status != 0 && response.status < 400;
  if (brokeOff) Log::Warning("[ContentServer] {0} was not taken: {1}", address, response.error);
  co_return std::nullopt;
}

}  // namespace game
