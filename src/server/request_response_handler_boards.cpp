// Leaderboards and the rewards of the arena's ranks.
#include "engine/base/blanks.h"
#include "engine/base/format.h"
#include "server/request_response_handler.h"
#include "server/requests.h"

namespace game {
namespace {

// For the reward queries. The boards are read with the default of Ask, which is Empties.
constexpr JsonReading::Null NullIsNothing = JsonReading::Null::KeepsValue;

const char* Flag(bool value) { return value ? "true" : "false"; }

// Begins with "&", so it has to follow a first parameter. An empty date leaves the parameter out
// instead of sending it without a value.
std::string DatePart(const std::string& date) {
  return date.empty() ? std::string() : "&date=" + Http::FormEscape(date);
}

// No server, a failed request and an unreadable answer all come back as an absent record, so
// callers can't tell them apart. The path is taken by value because callers hand the task on
// without awaiting it: a reference to their temporary string could dangle by the time the
// coroutine runs.
template <class T>
Task<Saved<T>> Ask(std::string path, JsonReading::Null null = JsonReading::Null::Empties) {
  if (!HasServer()) co_return Saved<T>();
  HttpRequest request = Query(path);
  request.headers.push_back({"DeviceId", RequestResponseHandler::ResolveRequestDeviceId("")});  // who is "I" on a board
  const HttpResponse answer = co_await RequestResponseHandler::SendWebRequestAsync(std::move(request));
  co_return answer.ok ? TryRead<T>(answer.Text(), null) : Saved<T>();
}

// Sends its parameters in the path and an empty body. By value for the same reason as in Ask.
Task<RequestResponseHandler::ActionAnswer> Act(std::string path) {
  using Answer = RequestResponseHandler::ActionAnswer;
  if (!HasServer()) co_return Answer{false, "Base address is empty."};
  const HttpResponse answer = co_await RequestResponseHandler::SendWebRequestAsync(JsonPost(path, ""));
  // The body is preferred even when the request failed, as it may say why; the error is used only
  // when there is no body.
  co_return Answer{answer.ok, answer.body ? *answer.body : answer.error};
}

}  // namespace

Task<Saved<LeaderboardResponse>> RequestResponseHandler::GetLeaderboardTowerAsync(int top, bool refresh,
                                                                                  int cacheMinutes) {
  // For top 100, no refresh and 5 minutes the path is
  // "api/leaderboard/tower?top=100&refresh=false&cacheMinutes=5".
  return Ask<LeaderboardResponse>(
      Format("api/leaderboard/tower?top={0}&refresh={1}&cacheMinutes={2}", top, Flag(refresh), cacheMinutes));
}

Task<Saved<LeaderboardResponse>> RequestResponseHandler::GetLeaderboardBossRaidAsync(int top, bool refresh,
                                                                                     int cacheMinutes) {
  return Ask<LeaderboardResponse>(
      Format("api/leaderboard/bossraid?top={0}&refresh={1}&cacheMinutes={2}", top, Flag(refresh), cacheMinutes));
}

Task<Saved<LeaderboardResponse>> RequestResponseHandler::GetLeaderboardBossRaidSeasonAsync(int top, int currentSeason,
                                                                                           bool refresh,
                                                                                           int cacheMinutes) {
  // The route is the one of the board without a season; only the season parameter differs.
  return Ask<LeaderboardResponse>(Format("api/leaderboard/bossraid?top={0}&season={1}&refresh={2}&cacheMinutes={3}",
                                         top, currentSeason, Flag(refresh), cacheMinutes));
}

Task<Saved<LeaderboardResponse>> RequestResponseHandler::GetLeaderboardArenaAsync(int rankType, int currentSeason,
                                                                                  int top, bool refresh,
                                                                                  int cacheMinutes) {
  // Rank and season come before top here, unlike on the other boards. All are plain ints, so a
  // swapped pair would still compile.
  return Ask<LeaderboardResponse>(
      Format("api/leaderboard/arena?rank={0}&season={1}&top={2}&refresh={3}&cacheMinutes={4}", rankType, currentSeason,
             top, Flag(refresh), cacheMinutes));
}

Task<Saved<RewardResponse>> RequestResponseHandler::GetArenaRewardRankAsync(std::string deviceId, std::string date,
                                                                            int currentSeason) {
  // The player whose reward is asked for. The header that Ask adds names the one who asks, and the
  // two may differ.
  const std::string player = Http::FormEscape(ResolveRequestDeviceId(deviceId));
  return Ask<RewardResponse>(
      "api/arena/reward/rank?deviceId=" + player + DatePart(date) + Format("&season={0}", currentSeason),
      NullIsNothing);
}

Task<Saved<ArenaRewardCacheDaily>> RequestResponseHandler::GetArenaRewardListAsync(int arenaRank, int season,
                                                                                   std::string date) {
  // A date of nothing but blanks is trimmed to an empty one, and its parameter drops out.
  return Ask<ArenaRewardCacheDaily>(
      Format("api/arena/reward/list?arenaRank={0}&season={1}", arenaRank, season) + DatePart(Trimmed(date)),
      NullIsNothing);
}

Task<RequestResponseHandler::ActionAnswer> RequestResponseHandler::PostArenaRewardBackfillAsync(std::string date) {
  // Checked only when there is a server, so that without one the caller gets the message of Act
  // about the address.
  if (HasServer() && Trimmed(date).empty()) co_return ActionAnswer{false, "Date is empty."};
  ActionAnswer answer = co_await Act("api/arena/reward/backfill?date=" + Http::FormEscape(Trimmed(date)));
  if (!answer.Ok) co_return answer;
  try {
    // A successful request isn't enough: the Ok inside the answer has the last word. An empty
    // answer or a JSON null has none, and the request's success stands.
    if (const auto done = ReadAnswer<ArenaRewardBackfillResponse>(answer.Text)) answer.Ok = done->Ok;
  } catch (const JsonError&) {  // it is done all the same
  }
  co_return answer;
}

Task<RequestResponseHandler::ActionAnswer> RequestResponseHandler::PostArenaRewardPurgeAsync() {
  // Without filters the path has no query at all, so nothing narrows the purge.
  return PostArenaRewardPurgeByFilterAsync();
}

Task<RequestResponseHandler::ActionAnswer> RequestResponseHandler::PostArenaRewardPurgeDryRunAsync() {
  return Act("api/arena/reward/purge?dryRun=true");
}

Task<RequestResponseHandler::ActionAnswer> RequestResponseHandler::PostArenaRewardPurgeByFilterAsync(
    std::optional<int> season, std::optional<int> arenaRank) {
  std::string path = "api/arena/reward/purge";
  if (season) path += Format("?season={0}", *season);
  // The separator depends on whether a season came first: season 3 and rank 2 give
  // "?season=3&arenaRank=2", rank 2 alone gives "?arenaRank=2". Presence is tested, not the
  // number, so a 0 is sent too.
  if (arenaRank) path += Format("{0}arenaRank={1}", season ? "&" : "?", *arenaRank);
  return Act(path);
}

}  // namespace game
