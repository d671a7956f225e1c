// Saves that are tied to an account elsewhere.
#include "core/game_config.h"
#include "engine/base/binary.h"
#include "server/request_response_handler.h"
#include "server/requests.h"

namespace game {
namespace {

// Stands for an answer when nothing was sent. It is the HTTP status of a bad request, so a caller
// can't tell it from a 400 that the server gave.
constexpr int64_t NotAsked = 400;

// The text only where the status says that it is a player's record.
RequestResponseHandler::ExternalAnswer WithTextAt(int64_t status, RequestResponseHandler::CompactAnswer answer) {
  // Another status goes on without its text, so that an error message can't be read as a record.
  // With 409 wanted, a 409 keeps its text and a 500 arrives as the bare number.
  if (answer.Status != status) return {.Status = answer.Status, .Text = {}};
  return {.Status = answer.Status, .Text = std::move(answer.Text)};
}

bool IsDone(int64_t status) { return status == 200 || status == 204; }

}  // namespace

Task<RequestResponseHandler::ExternalAnswer> RequestResponseHandler::ExternalSignInAsync(ExternalAuthProvider provider,
                                                                                         std::string externalId) {
  if (!HasServer() || externalId.empty()) co_return ExternalAnswer{.Status = NotAsked, .Text = {}};
  // The device id is built from the account here, whereas linking and unlinking send this device's
  // own.
  const ExternalSignInPayload body{provider, externalId, BuildLinkedDeviceId(provider, externalId)};
  co_return WithTextAt(200, co_await PostCompactAsync("api/player/external-signin", ToBinary(body)));
}

Task<RequestResponseHandler::ExternalAnswer> RequestResponseHandler::ExternalLinkAsync(ExternalAuthProvider provider,
                                                                                       std::string externalId,
                                                                                       bool force) {
  if (!HasServer() || externalId.empty()) co_return ExternalAnswer{.Status = NotAsked, .Text = {}};
  const ExternalLinkPayload body{provider, GameConfig::DeviceId(), externalId, force};
  CompactAnswer answer = co_await PostCompactAsync("api/player/external-link-v2", ToBinary(body));
  // 200 and 204 both become 204, which leaves callers one number to compare for success. Only a
  // 409 brings text along.
  if (IsDone(answer.Status)) co_return ExternalAnswer{.Status = 204, .Text = {}};
  co_return WithTextAt(409, std::move(answer));
}

Task<bool> RequestResponseHandler::ExternalUnlinkAsync(ExternalAuthProvider provider) {
  if (!HasServer()) co_return false;
  const ExternalUnlinkPayload body{provider, GameConfig::DeviceId()};
  co_return IsDone((co_await PostCompactAsync("api/player/external-unlink", ToBinary(body))).Status);
}

Task<int64_t> RequestResponseHandler::ExternalSaveAsync(ExternalAuthProvider provider, std::string externalId,
                                                        std::string playerJson) {
  // 0 is no HTTP status, which sets a missing server apart from an empty id with its 400. When
  // both are missing the result is 0, since the server is checked first.
  if (!HasServer()) co_return 0;
  if (externalId.empty()) co_return NotAsked;
  // externalId is needed twice and so isn't moved; playerJson is used once and is, which spares a
  // copy of the whole save.
  const ExternalSavePayload body{provider, externalId, BuildLinkedDeviceId(provider, externalId),
                                 std::move(playerJson)};
  co_return (co_await PostCompactAsync("api/player/external-save", ToBinary(body))).Status;
}

Task<RequestResponseHandler::ExternalAnswer> RequestResponseHandler::ExternalGetAsync(ExternalAuthProvider provider,
                                                                                      std::string externalId) {
  // Without a server this gives the default answer, not the 400 that signing in gives.
  if (!HasServer()) co_return ExternalAnswer{};
  if (externalId.empty()) co_return ExternalAnswer{.Status = NotAsked, .Text = {}};
  const ExternalGetPayload body{provider, externalId};
  co_return WithTextAt(200, co_await PostCompactAsync("api/player/external-get", ToBinary(body)));
}

}  // namespace game
