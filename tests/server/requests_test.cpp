/*
 * Calls the request handler against a scripted server and compares what was sent, and what became
 * of the answer, with fixed texts, bytes and values. The fixture sets the address and the key, and
 * its helpers run a task to its result and then read the latest recorded request. Answers must be
 * scripted before the call: Once serves a single request, On the ones after it. The later tests
 * cover callbacks, requests that are refused before they are sent, and accounts of other
 * providers.
 */
#include <gmock/gmock.h>

#include "core/game_config.h"
#include "save/records/player_data.h"
#include "server/request_response_handler.h"
#include "server/session_manager.h"
#include "tests/support/results.h"

using namespace game;
using testing::ElementsAre;
using Server = RequestResponseHandler;

namespace {

constexpr const char* Address = "https://game.test/";

class Requests : public testing::Test {
 protected:
  // Set before each test because some tests empty the address to play a game without a server.
  Requests() {
    Deployment::Set("GameServer", Address);
    Deployment::Set("GameServerKey", "the-key");
  }

  template <class T>
  T Result(Task<T> task) {
    return ResultOf(game_, std::move(task));
  }

  // "POST https://... X-API-Key:the-key ..." of the latest request.
  std::string LastHead() {
    // A request must have gone out before this is called, as back() needs an element. The headers
    // keep the order in which they were sent, so a comparison with the whole text also fixes their
    // order.
    const HttpRequest& request = game_.Servers().requests.back();
    std::string head = request.method == HttpRequest::Method::Post ? "POST " : "GET ";
    head += request.address;
    for (const HttpHeader& header : request.headers) head += " " + header.name + ":" + header.value;
    return head;
  }
  const std::string& LastBody() { return game_.Servers().requests.back().body; }

  SteppedGame game_;
};

// Negative numbers become the bytes of a signed number: -5, -1, -1, -1 is -5 in four bytes, lowest
// first. The braces choose the constructor from a range, which narrows each int to a char.
std::string Bytes(std::initializer_list<int> bytes) { return {bytes.begin(), bytes.end()}; }

}  // namespace

TEST_F(Requests, HaveTheHeadersOfTheirKind) {
  const std::string compact = " Content-Type:application/x-lumenfell-record";
  Result(Server::GetServerTimeAsync());
  EXPECT_EQ(LastHead(), "POST https://game.test/api/player/time X-API-Key:the-key" + compact + " DeviceId:device-1");
  EXPECT_EQ(LastBody(), "");

  // The blanks around a device's name are cut off for the header; a name of blanks alone counts as
  // none, and the device's own is sent.
  Result(Server::GetPlayerDataAsync(" other "));
  EXPECT_EQ(LastHead(), "POST https://game.test/api/player/get X-API-Key:the-key" + compact +
                            " Accept:application/json DeviceId:other");
  Result(Server::GetPlayerDataAsync("  "));
  EXPECT_THAT(LastHead(), testing::HasSubstr("DeviceId:device-1"));

  Result(Server::SaveToApiWithStatus("api/player/save", " abc", ""));
  EXPECT_EQ(LastHead(), "POST https://game.test/api/player/save X-API-Key:the-key" + compact + " DeviceId:abc");
  // Each text that isn't empty follows two four-byte numbers, minus its length minus one and its
  // length: " abc" has 4 bytes, so -5 and 4. The empty text is four zero bytes. The header has the
  // trimmed name while the body keeps the blank.
  EXPECT_EQ(LastBody(), Bytes({2, -5, -1, -1, -1, 4, 0, 0, 0, ' ', 'a', 'b', 'c', 0, 0, 0, 0})) << "the blank is kept";

  // This request goes out as JSON and names no device in its headers; the id in the body is
  // trimmed.
  Result(Server::GetPlayerByIdAsync(" 7 "));
  EXPECT_EQ(LastHead(),
            "POST https://game.test/api/player/getbyid X-API-Key:the-key Content-Type:application/json "
            "Accept:application/json");
  EXPECT_EQ(LastBody(), R"({"_id":"7"})");
}

TEST_F(Requests, AskTheirAddresses) {
  // Sends the request and gives back its address without the common beginning, so that path and
  // query can be compared. The key directly followed by Accept shows that no Content-Type is sent.
  const auto asked = [&](auto task) {
    Result(std::move(task));
    EXPECT_THAT(LastHead(), testing::HasSubstr(" X-API-Key:the-key Accept:application/json"));
    return game_.Servers().requests.back().address.substr(std::string_view(Address).size());
  };
  EXPECT_EQ(asked(Server::GetLeaderboardTowerAsync()), "api/leaderboard/tower?top=100&refresh=false&cacheMinutes=5");
  EXPECT_EQ(asked(Server::GetLeaderboardBossRaidAsync(50, true)),
            "api/leaderboard/bossraid?top=50&refresh=true&cacheMinutes=5");
  EXPECT_EQ(asked(Server::GetLeaderboardBossRaidSeasonAsync(100, 4, true)),
            "api/leaderboard/bossraid?top=100&season=4&refresh=true&cacheMinutes=5");
  EXPECT_EQ(asked(Server::GetLeaderboardArenaAsync(3, 2, 100, true, 5)),
            "api/leaderboard/arena?rank=3&season=2&top=100&refresh=true&cacheMinutes=5");
  // An empty device is replaced by the own one, whereas an empty date is left out of the query.
  EXPECT_EQ(asked(Server::GetArenaRewardRankAsync("", "", 3)), "api/arena/reward/rank?deviceId=device-1&season=3");
  // The name must be encoded: a bare & would end deviceId and begin another parameter, and the
  // blank becomes a plus.
  EXPECT_EQ(asked(Server::GetArenaRewardRankAsync("a b&c", "2026-01-31", 3)),
            "api/arena/reward/rank?deviceId=a+b%26c&date=2026-01-31&season=3");
  EXPECT_EQ(asked(Server::GetArenaRewardListAsync(2, 3, " 2026-01-31 ")),
            "api/arena/reward/list?arenaRank=2&season=3&date=2026-01-31");
}

TEST_F(Requests, TellEveryAnswerApart) {
  struct Case {
    ScriptedHttp::Answer answer;
    bool ok;
    int64_t status;
    int stage;  // of the record; 0 without one
  };
  // Names of members match in any case, so "mapstage" gives stage 3. An empty body and "null" are
  // successes without a record. A body that can't be read as a player is turned into 400 although
  // the server said 200, and so is an object that holds only an error. An answer after 15.5
  // seconds comes too late and counts like no answer, status 0.
  for (const Case& each : std::vector<Case>{{{.body = R"({"deviceid":"a","updatedat":1,"mapstage":3})"}, true, 200, 3},
                                            {{.body = ""}, true, 200, 0},
                                            {{.body = "null"}, true, 200, 0},
                                            {{.body = "<html>"}, false, 400, 0},
                                            {{.body = R"({"MapStage":null})"}, false, 400, 0},
                                            {{.body = R"({"error":"maintenance"})"}, false, 400, 0},
                                            {{.status = 404, .body = "who?"}, false, 404, 0},
                                            {{.status = 0}, false, 0, 0},
                                            {{.body = "{}", .afterSeconds = 15.5}, false, 0, 0}}) {
    game_.Servers().Forget();
    game_.Servers().On("api/player/get", each.answer);
    const auto answer = Result(Server::GetPlayerDataAsync("x"));
    EXPECT_EQ(answer.Ok, each.ok) << each.answer.body;
    EXPECT_EQ(answer.Status, each.status) << each.answer.body;
    // A missing record is compared as 0, since Data may be null even when Ok is true.
    EXPECT_EQ(answer.Data ? answer.Data->MapStage : 0, each.stage) << each.answer.body;
    // The error text is filled exactly when the request failed.
    EXPECT_EQ(answer.Error.empty(), each.ok) << each.answer.body;
  }
}

namespace {

// The coroutine holds only the pointer to the notes, so the caller must keep them alive until
// "end" has been written. Both callbacks are locals of the coroutine and so outlive the wait for
// the answer.
Task<> AskOwn(std::vector<std::string>* notes, bool callbackFails) {
  const std::function<void(Saved<PlayerData>)> onDone = [=](Saved<PlayerData> player) {
    notes->push_back(player ? "stage " + std::to_string(player->MapStage) : "nothing");
    // Thrown after the note is written, so the notes show both that the callback ran and what its
    // failure led to.
    if (callbackFails) throw std::runtime_error("the caller stumbled");
  };
  const std::function<void(int64_t)> onFail = [=](int64_t status) {
    notes->push_back("failed " + std::to_string(status));
  };
  co_await Server::MakeApiRequest<PlayerData>("api/player/get", "x", "", onDone, onFail);
  notes->push_back("end");
}

}  // namespace

TEST_F(Requests, TellTheirCallbacksWhatBecameOfThem) {
  // The scripted answers come at once, so a tenth of a second lets the task end before the local
  // notes go out of scope.
  const auto notesFor = [&](const ScriptedHttp::Answer& answer, bool callbackFails) {
    game_.Servers().Once("api/player/get", answer);
    std::vector<std::string> notes;
    Start(AskOwn(&notes, callbackFails));
    game_.Run(0.1);
    return notes;
  };
  const std::string save = R"({"DeviceId":"a","UpdatedAt":1,"MapStage":3})";
  EXPECT_THAT(notesFor({.body = save}, false), ElementsAre("stage 3", "end"));
  EXPECT_THAT(notesFor({.body = ""}, false), ElementsAre("nothing", "end"));
  EXPECT_THAT(notesFor({.body = "?"}, false), ElementsAre("failed 400", "end"));
  EXPECT_THAT(notesFor({.status = 503}, false), ElementsAre("failed 503", "end"));
  EXPECT_TRUE(game_.Problems().empty());
  // An exception from the first callback is treated like an unreadable answer: the second one is
  // called with 400, and the request still ends normally. One problem is reported, whereas the
  // failures of the server before it reported none.
  EXPECT_THAT(notesFor({.body = save}, true), ElementsAre("stage 3", "failed 400", "end"));
  EXPECT_EQ(game_.TakeProblems().size(), 1u);
  Deployment::Set("GameServer", "");
  // Without an address neither callback is called, so a caller can't count on hearing from one of
  // them; only the end of the task is certain.
  EXPECT_THAT(notesFor({.body = "{}"}, false), ElementsAre("end")) << "the game has no server";
}

TEST_F(Requests, ReadTimesNamesAndStandings) {
  ScriptedHttp& servers = game_.Servers();
  // Members that the record doesn't know, here "serverTime" and the list, are skipped without harm
  // to the epoch.
  servers.Once("time", {.body = R"({"serverTime":"x","epoch":1767225600,"more":[1]})"});
  EXPECT_EQ(Result(Server::GetServerTimeAsync())->Epoch, 1767225600);
  // A 204 gives no time even though its body could be read.
  servers.Once("time", {.status = 204, .body = R"({"Epoch":5})"});
  EXPECT_EQ(Result(Server::GetServerTimeAsync()), nullptr);

  // The 500 is used up by the first request, so the list can only have come from a second one; the
  // last body is that second request's, with the name trimmed.
  servers.Once("nickname", {.status = 500});
  servers.On("nickname", {.body = R"(["a","b"])"});
  EXPECT_THAT(Result(Server::FindByNicknameAsync(" Ann ")), ElementsAre("a", "b"));
  EXPECT_EQ(LastBody(), R"({"nickname":"Ann","Json":"Ann"})") << "asked again in the other form";

  // A null for a number is read as 0 and doesn't spoil the rest of the record.
  servers.Once("rank", {.body = R"({"InTop":true,"Rank":null,"ArenaRank":2})"});
  const auto standing = Result(Server::GetArenaRewardRankAsync());
  EXPECT_TRUE(standing->InTop && standing->Rank == 0 && standing->ArenaRank == 2);
  servers.Once("tower", {.body = R"({"Type":0})"});
  // The record itself is there and only its list is absent, which differs from the null result of
  // an unreadable answer. Callers have to check both.
  EXPECT_TRUE(Result(Server::GetLeaderboardTowerAsync())->Entries.IsAbsent());
}

TEST_F(Requests, LookAfterTheArenasRewards) {
  // Once is enough for each call here, because a backfill that fails isn't asked again with
  // another answer.
  const auto backfill = [&](const ScriptedHttp::Answer& answer) {
    game_.Servers().Once("backfill", answer);
    return Result(Server::PostArenaRewardBackfillAsync("2026-01-31"));
  };
  EXPECT_TRUE(backfill({.body = "done"}).Ok);
  EXPECT_TRUE(backfill({.body = R"({"Ok":true})"}).Ok);
  // A readable answer with Ok false is a refusal despite status 200, while plain text such as
  // "done" counts as success.
  const auto refused = backfill({.body = R"({"Ok":false})"});
  EXPECT_FALSE(refused.Ok);
  EXPECT_EQ(refused.Text, R"({"Ok":false})");
  // The server's empty text is passed on as it is; only without any answer is a text supplied
  // here.
  EXPECT_EQ(backfill({.status = 500, .body = ""}).Text, "");
  EXPECT_NE(backfill({.status = 0}).Text, "");
  EXPECT_EQ(Result(Server::PostArenaRewardBackfillAsync(" ")).Text, "Date is empty.");

  Result(Server::PostArenaRewardPurgeByFilterAsync({}, 2));
  // LastHead puts a blank before the first header, so the blank at the end proves that the query
  // stops there and no empty season is added.
  EXPECT_THAT(LastHead(), testing::HasSubstr("api/arena/reward/purge?arenaRank=2 "));
  Result(Server::PostArenaRewardPurgeByFilterAsync(4, 2));
  EXPECT_THAT(LastHead(), testing::HasSubstr("api/arena/reward/purge?season=4&arenaRank=2 "));
  Result(Server::PostArenaRewardPurgeAsync());
  EXPECT_THAT(LastHead(), testing::HasSubstr("api/arena/reward/purge "));
}

TEST_F(Requests, RemoveAPlayerByTheRightOfHisDevice) {
  game_.Servers().On("remove", {});
  EXPECT_TRUE(Result(Server::RemovePlayerOnServer("x")));
  EXPECT_THAT(LastBody(), testing::HasSubstr(R"("DeviceId":"x")"));
  // The header names the device that asks, whoever is to be removed; the body names the record.
  EXPECT_THAT(LastHead(), testing::HasSubstr("DeviceId:device-1"));
  // From here on the session decides: the name passed in is ignored and the record becomes device,
  // underscore and account, "device-1_g1". The guest variant below still removes the one it is
  // given.
  SessionManager::EnableSession(ExternalAuthProvider::Google, "g1");
  Result(Server::RemovePlayerOnServer("x"));
  EXPECT_THAT(LastBody(), testing::HasSubstr(R"("DeviceId":"device-1_g1")")) << "the linked account's record";
  Result(Server::RemoveGuestPlayerOnServer("x"));
  EXPECT_THAT(LastBody(), testing::HasSubstr(R"("DeviceId":"x")"));
}

// ---- accounts elsewhere ----

TEST_F(Requests, ToExternalAccountsFoldTheirAnswers) {
  constexpr auto Google = ExternalAuthProvider::Google;
  using Kind = std::function<Task<Server::ExternalAnswer>()>;
  const Kind signIn = [] { return Server::ExternalSignInAsync(Google, "g1"); };
  const Kind link = [] { return Server::ExternalLinkAsync(Google, "g1", false); };
  const Kind get = [] { return Server::ExternalGetAsync(Google, "g1"); };
  struct Case {
    // Only a reference, so the three functions above must outlive the table.
    const Kind& kind;
    int status;
    std::string body;
    int resultStatus;
    std::optional<std::string> resultText;
  };
  // A sign-in passes its body on with 200, even an empty one, and drops it otherwise. A link has
  // one form of success, so 200 becomes 204 without text; its body matters only with 409, where it
  // is the save that stands in the way.
  for (const Case& each : std::vector<Case>{{signIn, 200, "{}", 200, "{}"},
                                            {signIn, 200, "", 200, ""},
                                            {signIn, 404, "no", 404, {}},
                                            {signIn, 0, "", 0, {}},
                                            {link, 200, "x", 204, {}},
                                            {link, 204, "", 204, {}},
                                            {link, 409, "{}", 409, "{}"},
                                            {link, 500, "x", 500, {}},
                                            {get, 200, "", 200, ""},
                                            {get, 404, "x", 404, {}}}) {
    game_.Servers().Once("external", {.status = each.status, .body = each.body});
    const auto answer = Result(each.kind());
    EXPECT_EQ(answer.Status, each.resultStatus) << each.status << each.body;
    // Compared as optionals, so an empty save and no save at all are different results.
    EXPECT_EQ(answer.Text, each.resultText) << each.status << each.body;
  }
}

TEST_F(Requests, ToExternalAccountsNameTheLinkedSave) {
  constexpr auto GameCenter = ExternalAuthProvider::GameCenter;
  game_.Servers().On("external", {.status = 204});
  EXPECT_EQ(Result(Server::ExternalSaveAsync(GameCenter, "c", "{}")), 204);
  EXPECT_THAT(LastHead(), testing::HasSubstr("DeviceId:device-1"));
  const std::string linked = "device-1_c";
  // The save goes under the linked name, ten characters and therefore -11 and 10, while the header
  // keeps the plain device. Unlinking below sends the plain device in the body too.
  EXPECT_EQ(LastBody(), Bytes({4, 1, 0, 0, 0, -2, -1, -1, -1, 1, 0, 0, 0, 'c', -11, -1, -1, -1, 10, 0, 0, 0}) + linked +
                            Bytes({-3, -1, -1, -1, 2, 0, 0, 0, '{', '}'}));
  EXPECT_TRUE(Result(Server::ExternalUnlinkAsync(GameCenter)));
  EXPECT_EQ(LastBody(), Bytes({2, 1, 0, 0, 0, -9, -1, -1, -1, 8, 0, 0, 0}) + "device-1");

  // Emptied so that the last check of the test sees only the calls from here on, none of which may
  // reach the network.
  game_.Servers().requests.clear();
  EXPECT_EQ(Result(Server::ExternalSaveAsync(GameCenter, "", "{}")), 400);
  // Without a server the calls report it differently: saving and getting give 0, signing in gives
  // 400 and unlinking false.
  Deployment::Set("GameServer", "");
  EXPECT_EQ(Result(Server::ExternalSaveAsync(GameCenter, "c", "{}")), 0);
  EXPECT_EQ(Result(Server::ExternalSignInAsync(GameCenter, "c")).Status, 400);
  EXPECT_EQ(Result(Server::ExternalGetAsync(GameCenter, "c")).Status, 0);
  EXPECT_FALSE(Result(Server::ExternalUnlinkAsync(GameCenter)));
  EXPECT_TRUE(game_.Servers().requests.empty());
}
