// All requests to the game's server. Each is sent once and answers a result: it never throws, retries or logs.
//
// The deployment's settings say where the server is ("GameServer") and hold its key ("GameServerKey"). Without an
// address the game plays offline, and every request answers its failure at once.
// Nothing in the game calls GetPlayerByIdAsync, SaveToApi and FindByNicknameAsync yet.
#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/task.h"
#include "server/records/answers.h"
#include "server/records/payloads.h"

namespace engine {
struct HttpRequest;
struct HttpResponse;
}  // namespace engine

namespace game {

struct PlayerData;

class RequestResponseHandler {
 public:
  struct CompactAnswer {
    std::string Text;    // empty when there is none
    int64_t Status = 0;  // 0: no answer came
    bool Ok = false;     // the answer came whole, with a status below 400
    std::string Error;
  };
  struct PlayerAnswer {
    bool Ok = false;
    int64_t Status = 0;
    Saved<PlayerData> Data;  // may be absent although all went well
    std::string Text;        // as the server sent it; only of GetPlayerByIdAsync
    std::string Error;
  };
  struct ExternalAnswer {
    int64_t Status = 0;               // 0: no answer came
    std::optional<std::string> Text;  // a player's record as JSON
  };
  struct ActionAnswer {
    bool Ok = false;
    std::string Text;
  };

  // ---- players ----

  // The record kept for a device; this one's when no identity is given.
  static Task<PlayerAnswer> GetPlayerDataAsync(std::string deviceId);
  static Task<PlayerAnswer> GetPlayerByIdAsync(std::string playerId);
  // The status; 0 when no answer came.
  static Task<int64_t> SaveToApiWithStatus(std::string endpoint, std::string deviceId, std::string jsonData);
  static Task<bool> SaveToApi(std::string endpoint, std::string deviceId, std::string jsonData);
  static Task<Saved<ServerTimeResponse>> GetServerTimeAsync();
  static Task<std::vector<std::string>> FindByNicknameAsync(std::string nickname);
  static Task<std::vector<std::string>> FindByNicknameJsonFallbackAsync(std::string nickname);
  // Each device removes what is its own, and nobody else's: the server sees to that. The first removes the linked
  // account's record while a session is active.
  static Task<bool> RemovePlayerOnServer(std::string deviceId);
  static Task<bool> RemoveGuestPlayerOnServer(std::string guestDeviceId);

  // ---- accounts elsewhere that a save is tied to ----

  static Task<ExternalAnswer> ExternalSignInAsync(ExternalAuthProvider provider,
                                                  std::string externalId);  // 404: not tied
  // 204: done. 409: the account holds another save, which comes along; `force` takes the account all the same.
  static Task<ExternalAnswer> ExternalLinkAsync(ExternalAuthProvider provider, std::string externalId, bool force);
  static Task<bool> ExternalUnlinkAsync(ExternalAuthProvider provider);
  // 200 or 204: stored. 401: another device took the session over.
  static Task<int64_t> ExternalSaveAsync(ExternalAuthProvider provider, std::string externalId, std::string playerJson);
  static Task<ExternalAnswer> ExternalGetAsync(ExternalAuthProvider provider, std::string externalId);

  // ---- leaderboards: absent when the load failed ----

  static Task<Saved<LeaderboardResponse>> GetLeaderboardTowerAsync(int top = 100, bool refresh = false,
                                                                   int cacheMinutes = 5);
  static Task<Saved<LeaderboardResponse>> GetLeaderboardBossRaidAsync(int top = 100, bool refresh = false,
                                                                      int cacheMinutes = 5);
  static Task<Saved<LeaderboardResponse>> GetLeaderboardBossRaidSeasonAsync(int top = 100, int currentSeason = 1,
                                                                            bool refresh = false, int cacheMinutes = 5);
  static Task<Saved<LeaderboardResponse>> GetLeaderboardArenaAsync(int rankType = 1, int currentSeason = 1,
                                                                   int top = 100, bool refresh = false,
                                                                   int cacheMinutes = 5);

  // ---- rewards of the arena's ranks; a date is a day as "yyyy-MM-dd", or nothing ----

  static Task<Saved<RewardResponse>> GetArenaRewardRankAsync(std::string deviceId = {}, std::string date = {},
                                                             int currentSeason = 1);
  static Task<Saved<ArenaRewardCacheDaily>> GetArenaRewardListAsync(int arenaRank = 1, int season = 1,
                                                                    std::string date = {});
  // For whoever looks after the server.
  static Task<ActionAnswer> PostArenaRewardBackfillAsync(std::string date);
  static Task<ActionAnswer> PostArenaRewardPurgeAsync();
  static Task<ActionAnswer> PostArenaRewardPurgeDryRunAsync();
  static Task<ActionAnswer> PostArenaRewardPurgeByFilterAsync(std::optional<int> season = {},
                                                              std::optional<int> arenaRank = {});

  // ---- what they are made of ----

  static Task<CompactAnswer> PostCompactAsync(std::string path, std::string body);
  // Hands a good answer to `onDone` and a failure's status to `onFail`, also when `onDone` itself fails; each may be left
  // out. Without a server neither runs. For PlayerData.
  template <class T>
  static Task<> MakeApiRequest(std::string endpoint, std::string deviceId, std::string jsonData = {},
                               std::function<void(Saved<T>)> onDone = {}, std::function<void(int64_t)> onFail = {});
  static Task<HttpResponse> SendWebRequestAsync(HttpRequest request);

  static std::string ResolveRequestDeviceId(const std::string& deviceId);  // this device's when it is blank
  // Names the save of this device under an account elsewhere.
  static std::string BuildLinkedDeviceId(ExternalAuthProvider provider, const std::string& externalId);
};

}  // namespace game
