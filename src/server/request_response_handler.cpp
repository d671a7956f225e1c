/*
 * Builds the posts to the game's server, sends them and turns the answers into records, statuses
 * or lists. The requests here end in SendWebRequestAsync, which settles what a status means, so
 * the methods above it can judge by the number alone. Most bodies go out in the compact form
 * through PostAbout or PostCompactAsync; removals, the search by player id and the second try for
 * nicknames use JSON. Public methods check HasServer before sending, except the building blocks
 * PostCompactAsync, SendWebRequestAsync and FindByNicknameJsonFallbackAsync, whose callers have to
 * do it.
 */
#include "server/request_response_handler.h"

#include "core/game_config.h"
#include "engine/base/binary.h"
#include "engine/base/blanks.h"
#include "engine/base/log.h"
#include "save/player_json.h"
#include "server/requests.h"
#include "server/session_manager.h"

namespace game {
namespace {

constexpr const char* NoServer = "Base address is empty.";
// Reported in place of the server's status when an answer came but could not be used, so that it
// counts as a failure and not as silence, which is 0.
constexpr int64_t Unreadable = 400;

struct PlayerIdBody {
  std::string _id;
  DESCRIBE(PlayerIdBody, _id)
};
struct NicknameBody {
  std::string nickname, Json;
  DESCRIBE(NicknameBody, nickname, Json)
};

std::string PayloadBody(const std::string& deviceId, const std::string& json) {
  return ToBinary(PayloadData{.DeviceId = deviceId, .Json = json});
}

// A compact post about some device, which may be another player's.
HttpRequest PostAbout(std::string_view endpoint, const std::string& deviceId, const std::string& json, Wanted wanted) {
  // Only the sender falls back to this device when the identity is blank; the body carries the
  // identity as it was given. Callers that want both to agree resolve it first, as
  // GetPlayerDataAsync does.
  const std::string sender = RequestResponseHandler::ResolveRequestDeviceId(deviceId);
  return CompactPost(endpoint, PayloadBody(deviceId, json), sender, wanted);
}

// Prefers the transport's own error and falls back to the body, where a server may have put its
// reason.
std::string WhyNot(const HttpResponse& answer) {
  return Trimmed(answer.error).empty() ? std::string(answer.Text()) : answer.error;
}

// False when it failed.
template <class Callback, class Argument>
bool Call(const Callback& callback, Argument&& argument) {
  // A missing callback counts as success; only one that throws gives false. Catching everything
  // keeps a caller's exception out of the request's coroutine.
  try {
    if (callback) callback(std::forward<Argument>(argument));
    return true;
  } catch (...) {
    Log::Exception("[RequestResponseHandler] a callback failed");
    return false;
  }
}

// The body names the record to remove and the header names this device, so the two differ when the
// record is kept under a linked name.
Task<bool> Remove(std::string deviceId) {
  if (!HasServer()) co_return false;
  HttpRequest request = JsonPost("api/player/remove", ToJson(PayloadData{.DeviceId = deviceId}));
  request.headers.push_back({"DeviceId", GameConfig::DeviceId()});  // who asks
  co_return (co_await RequestResponseHandler::SendWebRequestAsync(std::move(request))).ok;
}

// Empty text means no names and is not parsed; text that is not such a list throws JsonError,
// which callers catch.
std::vector<std::string> ReadNames(std::string_view text) {
  if (text.empty()) return {};
  return FromJson<std::vector<std::string>>(text, {.null = JsonReading::Null::Empties});
}

}  // namespace

// ---- what all requests share ----

Task<HttpResponse> RequestResponseHandler::SendWebRequestAsync(HttpRequest request) {
  HttpResponse answer = co_await Http::Send(std::move(request));
  // A 200 whose body was cut off becomes 0, so a caller that looks only at the status does not
  // take a save for stored. A 404 stays 404, since there the server did decide.
  if (!answer.ok && answer.status < 400) answer.status = 0;  // it broke off: nobody may take it for an answer
  co_return answer;
}

std::string RequestResponseHandler::ResolveRequestDeviceId(const std::string& deviceId) {
  const std::string trimmed = Trimmed(deviceId);
  return trimmed.empty() ? GameConfig::DeviceId() : trimmed;
}

// Device "abc" with the account "42" gives "abc_42"; without an account it is plain "abc". The
// provider does not enter the name. RemovePlayerOnServer relies on this form to find the linked
// record.
std::string RequestResponseHandler::BuildLinkedDeviceId(ExternalAuthProvider, const std::string& externalId) {
  return externalId.empty() ? GameConfig::DeviceId() : GameConfig::DeviceId() + "_" + externalId;
}

Task<RequestResponseHandler::CompactAnswer> RequestResponseHandler::PostCompactAsync(std::string path,
                                                                                     std::string body) {
  const HttpResponse answer = co_await SendWebRequestAsync(CompactPost(path, std::move(body), GameConfig::DeviceId()));
  co_return CompactAnswer{std::string(answer.Text()), answer.status, answer.ok, answer.error};
}

template <class T>
Task<> RequestResponseHandler::MakeApiRequest(std::string endpoint, std::string deviceId, std::string jsonData,
                                              std::function<void(Saved<T>)> onDone,
                                              std::function<void(int64_t)> onFail) {
  if (!HasServer()) co_return;
  const HttpResponse answer = co_await SendWebRequestAsync(PostAbout(endpoint, deviceId, jsonData, Wanted::Json));
  // The cast drops the bool of Call, as a Task<> has no result to return.
  if (!answer.ok) co_return void(Call(onFail, answer.status));
  Saved<T> record;
  try {
    record = PlayerFromJson(answer.Text());
  } catch (const JsonError&) {
    co_return void(Call(onFail, Unreadable));
  }
  // A throwing onDone makes onFail run with 400 although the server answered well, so onFail may
  // follow an onDone that did part of its work.
  if (!Call(onDone, record)) Call(onFail, Unreadable);  // nobody took it
}
// The template's body is only in this source file, so each record type that others request needs
// such a line, or linking fails.
template Task<> RequestResponseHandler::MakeApiRequest<PlayerData>(std::string, std::string, std::string,
                                                                   std::function<void(Saved<PlayerData>)>,
                                                                   std::function<void(int64_t)>);

// ---- players ----

Task<RequestResponseHandler::PlayerAnswer> RequestResponseHandler::GetPlayerDataAsync(std::string deviceId) {
  if (!HasServer()) co_return PlayerAnswer{.Error = NoServer};
  const HttpResponse answer =
      co_await SendWebRequestAsync(PostAbout("api/player/get", ResolveRequestDeviceId(deviceId), "", Wanted::Json));
  if (!answer.ok) co_return PlayerAnswer{.Status = answer.status, .Error = WhyNot(answer)};
  try {
    // Ok stays true even when the text holds no record; callers have to check Data before using
    // it.
    co_return PlayerAnswer{
        .Ok = true, .Status = answer.status, .Data = PlayerFromJson(answer.Text(), RoomForOthersRecord)};
  } catch (const JsonError& error) {
    co_return PlayerAnswer{.Status = Unreadable, .Error = error.what()};
  }
}

Task<RequestResponseHandler::PlayerAnswer> RequestResponseHandler::GetPlayerByIdAsync(std::string playerId) {
  if (!HasServer()) co_return PlayerAnswer{.Error = NoServer};
  const PlayerIdBody body{Trimmed(playerId)};
  if (body._id.empty()) co_return PlayerAnswer{.Error = "Player ID is required."};
  const HttpResponse answer = co_await SendWebRequestAsync(JsonPost("api/player/getbyid", ToJson(body)));
  // Text is kept for a refusal and for an answer without a record, but cleared below when parsing
  // fails. Status stays the server's own in each case, unlike in GetPlayerDataAsync, so Ok is what
  // tells success.
  PlayerAnswer result{.Status = answer.status, .Text = std::string(answer.Text())};
  if (!answer.ok) {
    result.Error = WhyNot(answer);
    co_return result;
  }
  try {
    result.Data = PlayerFromJson(answer.Text());
    // Here an absent record is a failure, where GetPlayerDataAsync lets it pass.
    result.Ok = result.Data != nullptr;
    if (!result.Ok) result.Error = "Response could not be deserialized to PlayerData.";
  } catch (const JsonError& error) {
    result.Text.clear(), result.Error = error.what();
  }
  co_return result;
}

Task<int64_t> RequestResponseHandler::SaveToApiWithStatus(std::string endpoint, std::string deviceId,
                                                          std::string jsonData) {
  if (!HasServer()) co_return 0;
  co_return (co_await SendWebRequestAsync(PostAbout(endpoint, deviceId, jsonData, Wanted::Anything))).status;
}

Task<bool> RequestResponseHandler::SaveToApi(std::string endpoint, std::string deviceId, std::string jsonData) {
  const int64_t status = co_await SaveToApiWithStatus(std::move(endpoint), std::move(deviceId), std::move(jsonData));
  // 204 counts as saved; 0, a redirect such as 302 and everything from 400 up do not.
  co_return status >= 200 && status <= 299;
}

Task<Saved<ServerTimeResponse>> RequestResponseHandler::GetServerTimeAsync() {
  if (!HasServer()) co_return Saved<ServerTimeResponse>();
  const HttpResponse answer = co_await SendWebRequestAsync(CompactPost("api/player/time", "", GameConfig::DeviceId()));
  co_return answer.status == 200 && answer.ok ? TryRead<ServerTimeResponse>(answer.Text())
                                              : Saved<ServerTimeResponse>();
}

Task<std::vector<std::string>> RequestResponseHandler::FindByNicknameAsync(std::string nickname) {
  const std::string name = Trimmed(nickname);
  if (!HasServer() || name.empty()) co_return std::vector<std::string>();
  const CompactAnswer answer =
      co_await PostCompactAsync("api/player/find-by-nickname", PayloadBody(GameConfig::DeviceId(), name));
  // Falls back to JSON when the compact request failed or brought no text. An answer of "[]" is
  // text, so it stands as "nobody found" and no second request goes out.
  if (!answer.Ok || answer.Text.empty()) co_return co_await FindByNicknameJsonFallbackAsync(name);
  try {
    co_return ReadNames(answer.Text);
  } catch (const JsonError&) {
    co_return std::vector<std::string>();
  }
}

Task<std::vector<std::string>> RequestResponseHandler::FindByNicknameJsonFallbackAsync(std::string nickname) {
  // Both members carry the name. It is trimmed again because this method can also be called
  // directly.
  const NicknameBody body{Trimmed(nickname), Trimmed(nickname)};
  const HttpResponse answer = co_await SendWebRequestAsync(JsonPost("api/player/find-by-nickname", ToJson(body)));
  try {
    co_return answer.ok ? ReadNames(answer.Text()) : std::vector<std::string>();
  } catch (const JsonError&) {
    co_return std::vector<std::string>();
  }
}

Task<bool> RequestResponseHandler::RemovePlayerOnServer(std::string deviceId) {
  // Not a coroutine itself: the session is looked at when the method is called, so a session that
  // ends while the request is under way no longer changes which record goes.
  if (!SessionManager::IsActive()) return Remove(std::move(deviceId));
  // The given identity is ignored here. The dereference relies on an active session having a
  // provider.
  return Remove(BuildLinkedDeviceId(*SessionManager::LinkedProvider(), SessionManager::LinkedExternalId()));
}

Task<bool> RequestResponseHandler::RemoveGuestPlayerOnServer(std::string guestDeviceId) {
  // Does not look at the session, so a guest's record can be removed by its own identity even
  // while a linked one is active.
  return Remove(std::move(guestDeviceId));
}

}  // namespace game
